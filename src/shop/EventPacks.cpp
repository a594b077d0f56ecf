/*
 * Fills the lists and popups that sell event packs, and hands out the Halloween rewards. A sale
 * row gets its pack and a check from its owner, and that check decides between the buy button and
 * the bought mark. The monthly and Halloween lists answer it from a setting per pack, the event
 * popups from the purchase limit. When a purchase reports back, the row asks its check again. Rows
 * must be set up before they are updated or clicked, as they work on the pack given there.
 */
#include "shop/EventPacks.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/RewardRecords.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerOffers.h"
#include "profile/PlayerTimers.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "shop/ProductIDs.h"
#include "shop/PurchaseWatch.h"
#include "shop/Purchaser.h"
#include "ui/base/Deadline.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(EventSalePackUI)
REGISTER(InAppEventSale)
REGISTER(InAppHalloweenSale)
REGISTER(HalloweenSaleRewardPackUI)
REGISTER(RewardHalloweenSale)
REGISTER(EventPackScreen)
REGISTER(PopupEventIAPShop)
REGISTER(PopupBlackFriday)
REGISTER(PopupGoldenTicket)

namespace {

// A limit of 3 with 1 bought leaves 2, and with 4 bought leaves 0, not -1. An unlimited pack, with
// limit -1, also yields 0 here, so callers must test for -1 first.
int PurchasesLeft(const IAPPackage& pack) {
  return std::max(pack.limit - ProfileManager::Instance()->GetBoughtLimitedPackageTime(pack.productID), 0);
}

bool IsGoodToBuyPack(const IAPPackage& pack) { return pack.limit == -1 || PurchasesLeft(pack) > 0; }

std::string ClaimKey(const HalloweenRewardPack& pack) { return "halloween_reward_claim_" + pack.packID; }

}

// The row keeps the address of the pack, not a copy, so the pack must outlive the row.
void EventSalePackUI::Setup(const IAPPackage& pack, const std::string& boughtKey, Check checkPack) {
  package = &pack;
  m_BoughtKey = boughtKey;
  isGoodToBuy = std::move(checkPack);
  ShowContents(m_Rewards, rewardUIPrefab, pack.GetItemPacks(), "");
  txtVipAmount->Set(VipPointText(pack));
  btnBuy->Show(pack.GetCurrentPrice());
  // Comes last because it needs the package and the check set above. A row with an empty check is
  // shown as bought.
  UpdateStatus();
}

void EventSalePackUI::ShowBought(bool isBought) {
  txtLimit->SetActive(package->limit != -1);
  txtLimit->Set(GameText(616) + std::to_string(PurchasesLeft(*package)));
  btnBuy->SetActive(!isBought);
  boughtObj->SetActive(isBought);
}

// Hides the parts without recording anything, so a later UpdateStatus or Setup brings them back.
void EventSalePackUI::StopEventSale() {
  for (Object* part : {txtLimit->GetObject(), btnBuy->GetObject(), boughtObj.Get()}) part->SetActive(false);
}

void EventSalePackUI::OnBuy() {
  // Registered before the purchase starts, so the key is known by the time it completes. Rows
  // without a key rely on the purchase count instead.
  if (!m_BoughtKey.empty()) Purchaser::MarkWhenBought(package->productID, m_BoughtKey);
  PurchaseWatch::Buy(this, package->productID, [this] { UpdateStatus(); });
}

void InAppEventSale::Created() {
  EventManager::StartListening("reset_eventsale_month", this, &InAppEventSale::ResetEventSale);
}

void InAppEventSale::LoadMonthSale() {
  const auto& packs = Catalogue().GetMonthlyPackages(1);
  FillList(listPackUI, packUIPrefab, packs.size(), [&](EventSalePackUI& row, int i) {
    const IAPPackage& pack = *packs[size_t(i)];
    row.Setup(pack, KeyOf(pack), [this](const IAPPackage& offered) { return IsGoodToBuyPack(offered); });
  });
  PopRows(packUIPrefab->GetObject()->Parent(), 0.1, 0.1);
}

// Pack 7 gives "eventsale_isbought_7" here and "halloween_sale_isbought_7" in the derived list, so
// buying it in one list does not mark it in the other.
std::string InAppEventSale::KeyOf(const IAPPackage& pack) const { return m_Key + std::to_string(pack.packID); }
bool InAppEventSale::IsGoodToBuyPack(const IAPPackage& pack) const { return Settings::GetInt(KeyOf(pack)) == 0; }

// The profile hears it, too, and forgets what was bought.
void InAppEventSale::ResetEventSale() {
  // Rows are redrawn as unbought without asking their check, so it does not matter whether the
  // profile has cleared the settings yet.
  for (const Ref<EventSalePackUI>& row : listPackUI) row->ResetBoughtEventSale();
}

void InAppEventSale::EachFrame() {
  txtTime->Set(GameText(1842) + " " + MyTimers().GetTimeToNextEventSale_Month());
  if (Hub().IsDeveloper() && Input::HasKeyBegun("R")) EventManager::TriggerEvent("reset_eventsale_month");
}

// Does not call the base method, so these rows do not listen for the monthly reset.
void InAppHalloweenSale::Created() {
  EventManager::StartListening("halloween_sale_stop", this, &InAppHalloweenSale::StopEventSale);
}

void InAppHalloweenSale::StopEventSale() {
  for (const Ref<EventSalePackUI>& row : listPackUI) row->StopEventSale();
}

void HalloweenSaleRewardPackUI::Setup(const HalloweenRewardPack& pack) {
  m_Pack = &pack;
  ShowContents(m_Rewards, rewardUIPrefab, pack.rewards, "");
  UpdateStatus();
}

void HalloweenSaleRewardPackUI::UpdateStatus() {
  // Old records have no count, only what the player still holds.
  const int gathered = Settings::GetInt(HalloweenRewardPack::kGathered);
  // The larger number counts: 120 gathered with 30 left gives 120, while an old record with no
  // count and 40 held gives 40.
  const int pumpkins = std::max(gathered, MyWallet().GetEventItem(GAME_EVENT_TYPE::HALLOWEEN));
  const bool isClaimed = Settings::GetInt(ClaimKey(*m_Pack)) == 1, isReached = pumpkins >= m_Pack->require;
  boughtObj->SetActive(isClaimed);
  btnClaim->SetActive(isReached && !isClaimed);
  txtProcess->SetActive(!isClaimed);
  // Progress is capped at the requirement, so 150 pumpkins for a tier of 100 read "100/100".
  txtProcess->Set(std::to_string(std::min(pumpkins, m_Pack->require)) + "/" + std::to_string(m_Pack->require));
}

void HalloweenSaleRewardPackUI::OnClaim() {
  // UpdateStatus shows the button only for a tier that is reached and unclaimed, so its state
  // serves as the check here.
  if (!btnClaim->GetObject()->IsSelfActive()) return;
  // Marked before the rewards go out, so a refresh set off while they are given already finds the
  // tier claimed.
  ProfileManager::Instance()->Mark(ClaimKey(*m_Pack));
  for (const auto& reward : m_Pack->rewards) GiveReward(*reward, PACK_SOURCE::IAP_PACKAGE, btnClaim->Position());
  UpdateStatus();
}

void RewardHalloweenSale::LoadPackages() {
  const auto& tiers = Catalogue().GetHalloweenRewardPackages();
  FillList(listPackUI, packUIPrefab, tiers.size(),
           [&tiers](HalloweenSaleRewardPackUI& row, int i) { row.Setup(*tiers[size_t(i)]); });
  PopRows(packUIPrefab->GetObject()->Parent(), 0.1, 0.1);
}

void RewardHalloweenSale::EachFrame() {
  // For developers, R makes the tiers claimable again. Rewards already given stay, and the rows
  // are redrawn because they still show the old state.
  if (!Hub().IsDeveloper() || !Input::HasKeyBegun("R")) return;
  for (const auto& tier : Catalogue().GetHalloweenRewardPackages()) Settings::SetInt(ClaimKey(*tier), 0);
  for (const Ref<HalloweenSaleRewardPackUI>& row : listPackUI) row->UpdateStatus();
}

void EventPackScreen::Show(const std::vector<std::shared_ptr<IAPPackage>>& packs) {
  // The empty key leaves the decision to the purchase count: a limit of 2 ends the sale after two
  // purchases, and -1 never ends it.
  FillList(m_EventSalePackUIs, m_EventSalePackPrefab, packs.size(),
           [&](EventSalePackUI& row, int i) { row.Setup(*packs[size_t(i)], {}, IsGoodToBuyPack); });
}

void PopupEventIAPShop::Setup(int season) {
  const GameData& data = Catalogue();
  CloseAfter(static_cast<GAME_EVENT_TYPE>(season));
  switch (static_cast<GAME_EVENT_TYPE>(season)) {
    case GAME_EVENT_TYPE::HALLOWEEN: return Show(data.GetHalloweenSalePackage());
    case GAME_EVENT_TYPE::DARK_RISE: return Show(data.GetDarkMetalSalePackage());
    case GAME_EVENT_TYPE::LOST_RING: return Show(data.GetLostRingSalePackage());
    // A season without packs of its own gets an empty list.
    default: return Show({});
  }
}

void PopupEventIAPShop::SetupLostRingTickets() {
  CloseAfter(GAME_EVENT_TYPE::LOST_RING);
  Show(Catalogue().GetLostRingTicketPackage());
}

void PopupEventIAPShop::CloseAfter(GAME_EVENT_TYPE season) {
  // The season is captured by value because the condition is asked again after this method has
  // returned.
  CloseWhenOver(*this, [season] { return GameEventManager::Instance()->IsServerEventEnd(season); });
}

void PopupBlackFriday::Setup() {
  // The watch is set only while the sale runs; opened at another time, the popup would meet the
  // closing condition from the start.
  if (MyOffers().IsOnBlackFridayServer()) CloseWhenOver(*this, [] { return !MyOffers().IsOnBlackFridayServer(); });
  Show(GameManager::GameData().GetBlackFridayPackages());
  Tick(m_TextTime, [] { return MyOffers().GetBlackFridayCooldownTime(); });
}

void PopupGoldenTicket::OnStartOpen() {
  UICanvas::OnStartOpen();
  const IAPPackage* golden = Catalogue().GetIAPPackageByProductID(kProductIDGoldenTicket1);
  if (!golden) return;
  const IAPPackage& pack = *golden;
  // The label shows the amount of the first item, so the pack must hold at least one: at(0) throws
  // on an empty list.
  m_LabelAmount->Set("+" + std::to_string(pack.GetItemPacks().at(0)->GetAmount()) + " " + GameText(407));
  m_LabelDiemVip->Set(VipPointText(pack));
  m_ButtonBuy->Show(pack.GetCurrentPrice());
}

void PopupGoldenTicket::OnBuy() {
  const auto onBought = [this] {
    Hub().ShowGoldenTicketEffect(100, Scene::Find("TextGoldenTicketAmount")); // and gives as many gems
    OnClose();
  };
  // Both callbacks close the popup, but only the first plays the effect.
  PurchaseWatch::Buy(this, std::string(kProductIDGoldenTicket1), onBought, [this] { OnClose(); });
}
