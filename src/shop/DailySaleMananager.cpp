/*
 * Chooses the offer that the menu button shows, counts down its time and opens the popup that
 * belongs to it. UpdateAllSale goes by rank: Black Friday, a sale from the server, the starter
 * packs, then the sale of the day. EachFrame and the click handler keep to that order, and Black
 * Friday has a button of its own. The starter pack on offer is kept as an index in the settings,
 * which CheckerStarterPack writes and the getters read.
 */
#include "shop/DailySaleMananager.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/DateTimeManager.h"
#include "profile/OfferCalendar.h"
#include "profile/PlayerProfile.h"
#include "shop/PackRecords.h"
#include "shop/PopupSpecialOffer.h"
#include "shop/StarterPack.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"

REGISTER(DailySaleMananager)

namespace {

constexpr const char* kStarterIndex = "IndexStarterPack"; // from 1; -1 when all are bought

// Loaded anew at each call, so a change to a calendar object is lost unless it is saved.
OfferCalendar Calendar() { return OfferCalendar::Load(DateTimeManager::Now()); }

}

void DailySaleMananager::Created() {
  EventManager::StartListening("UpdateOfferPack", this, &DailySaleMananager::UpdateAllSale);
  GUIManager::AddClickEvent(_ButtonStarterPack, [this] { ShowOffer(); });
  GUIManager::AddClickEvent(_ButtonBlackFriday, [] { OpenPopup(UIID::POPUP_BLACK_FRIDAY, {}, false); });
}

void DailySaleMananager::UpdateAllSale() {
  PlayerProfile& profile = Profile();
  profile.DisActiveBlackFriday();
  profile.DisActiveSaleByServer();
  profile.DisActiveEventSaleByServer();
  const bool isBlackFriday = profile.IsOnBlackFridayServer();
  _ButtonStarterPack->SetActive(!isBlackFriday && Tutorials().IsGoodToUnlockSideButton());
  _ButtonBlackFriday->SetActive(isBlackFriday);
  if (isBlackFriday) return;
  const GameData& data = Catalogue();
  if (profile.IsCheckSaleServer()) {
    ShowIcon(data.GetSuperSaleIAPPackageByProductID(profile.GetProductIdSaleServer()));
    // A refresh during such a sale also opens its popup, and Enabled refreshes too.
    return ShowDailySaleServer();
  }
  if (Calendar().IsStarterPack()) return CheckerStarterPack();
  const int sale = profile.GetSaleIdCurrent();
  ShowIcon(data.GetIAPPackageSaleByID(sale));
  // Comes after ShowIcon so that this picture wins even if the catalogue has a pack for the id.
  if (sale == PlayerOffers::kDoubleGemSale) m_DailySaleIcon->SetPicture(Picture("img-x2gem"));
}

// Without a pack the icon keeps its previous picture.
void DailySaleMananager::ShowIcon(const IAPPackage* pack) {
  if (pack) m_DailySaleIcon->SetPicture(SpriteManager::GetItemPackageSprite(pack->spriteName));
}

void DailySaleMananager::EachFrame() {
  PlayerProfile& profile = Profile();
  if (profile.IsCheckEventSaleServer()) profile.GetSuperEventSaleCooldownTime(); // ends it in time
  // An empty text means that the time is up, and the offer is then chosen again.
  const auto count = [this](const Ref<Text>& label, const std::string& left) {
    label->Set(left);
    if (left.empty()) UpdateAllSale();
  };
  if (profile.IsOnBlackFridayServer()) return count(_TxtCoolDownBlackFriday, profile.GetBlackFridayCooldownTime());
  if (profile.IsCheckSaleServer()) return count(_TxtCoolDownStarterPack, profile.GetSuperSaleCooldownTime());
  const DateTime now = DateTimeManager::Now();
  // Offers are advanced before the calendar is loaded, so the label counts down the phase that
  // holds now. Both use the same moment.
  profile.AdvanceOffers(now);
  _TxtCoolDownStarterPack->Set(OfferCalendar::Load(now).TimeLeft(now));
}

// The packs come in their order. Who has paid before gets the first one only while it is new.
void DailySaleMananager::CheckerStarterPack() {
  const auto& packs = Catalogue().GetStarterPackages();
  const auto isBought = [](const auto& pack) { return Profile().IsBoughtPack(pack->packID); };
  OfferCalendar calendar = Calendar();
  auto next = std::ranges::find_if_not(packs, isBought);
  // With three packs, none bought, a VIP rank of 2 and the STARTER phase, next moves from the
  // first pack to the second and the index saved is 2. Once any pack is bought, nothing is
  // skipped.
  if (calendar.phase == OfferCalendar::STARTER && Profile().GetVipRank() > 0 && std::ranges::none_of(packs, isBought))
    ++next;
  if (next != packs.end()) {
    Settings::SetInt(kStarterIndex, int(next - packs.begin()) + 1);
    return ShowIcon(next->get());
  }
  Settings::SetInt(kStarterIndex, -1);
  // This method is public and can be called outside the starter phases, when the calendar must not
  // be pushed on.
  if (!calendar.IsStarterPack()) return;
  const DateTime now = DateTimeManager::Now();
  calendar.Enter(calendar.phase + 1, now);
  // Saved before the profile advances its offers, because the step to the next phase exists only
  // in this local object until then.
  calendar.Save();
  Profile().AdvanceOffers(now); // with the day's sale
}

// The index counts from 1, so 1 gives packs[0], which is also the default before a choice is
// stored. The range check turns -1, or an index beyond a catalogue that has become shorter, into
// null.
const IAPPackage* DailySaleMananager::GetStarterPackCurrent() {
  const auto& packs = Catalogue().GetStarterPackages();
  const int index = Settings::GetInt(kStarterIndex, 1);
  return index >= 1 && index <= int(packs.size()) ? packs[size_t(index - 1)].get() : nullptr;
}

const IAPPackage* DailySaleMananager::GetStarterPackOnOffer() {
  const IAPPackage* pack = Calendar().IsStarterPack() ? GetStarterPackCurrent() : nullptr;
  // The stored index changes only when CheckerStarterPack runs, so it can still name a pack that
  // was bought since.
  return pack && !Profile().IsBoughtPack(pack->packID) ? pack : nullptr;
}

const IAPPackage* DailySaleMananager::GetSaleOnOffer() {
  const int sale = Profile().GetSaleIdCurrent();
  return sale == PlayerOffers::kDoubleGemSale ? nullptr : Catalogue().GetIAPPackageSaleByID(sale);
}

void DailySaleMananager::ShowOffer() {
  if (Profile().IsCheckSaleServer()) return ShowDailySaleServer();
  if (Calendar().IsStarterPack()) return ShowStarterPack();
  if (Profile().GetSaleIdCurrent() == PlayerOffers::kDoubleGemSale) return EventManager::TriggerEvent("OpenIAPGem");
  ShowDailySaleOffer();
}

void DailySaleMananager::ShowPack() {
  if (Calendar().IsStarterPack()) return ShowStarterPack();
  if (GetSaleOnOffer()) ShowDailySaleOffer();
}

void DailySaleMananager::ShowStarterPack() {
  const IAPPackage* pack = GetStarterPackCurrent();
  auto* popup = GUIManager::Instance()->Get<StarterPack>(UIID::IAPStarterPack);
  if (!pack || !popup) return;
  popup->InitPack();
  popup->SelectPack(*pack, Calendar().phase == OfferCalendar::FIRST_STARTER);
  GUIManager::Instance()->ShowUIPopup(popup, false);
  AnalyticsManager::LogScene("StarterPack1");
}

void DailySaleMananager::ShowDailySaleOffer() {
  auto* popup = GUIManager::Instance()->Get<PopupSpecialOffer>(UIID::SpecialOffer);
  if (!popup) return;
  popup->LoadPack();
  GUIManager::Instance()->ShowUIPopup(popup, false);
}

void DailySaleMananager::ShowDailySaleServer() {
  auto* popup = GUIManager::Instance()->Get<PopupSpecialOffer>(UIID::SpecialOffer);
  if (!popup) return;
  // The sale of the day uses this same popup; the load call made before it is shown decides which
  // contents it gets.
  popup->LoadSuperPack();
  GUIManager::Instance()->ShowUIPopup(popup, false);
}
