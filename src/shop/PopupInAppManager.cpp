/*
 * Runs the main screen of the shop. Setup refills the page from the profile, the catalogue and the
 * current offers, and the events registered in Created call it again, so that a purchase or a
 * changed offer shows without reopening. EachFrame keeps the offers and the countdown for free
 * gems going. The time of the last video lives in Settings: OnVideoSuccess writes it, FreeGemWait
 * reads it, and EachFrame turns the wait into either the button or the countdown.
 */
#include "shop/PopupInAppManager.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "online/ports/StorePort.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/DailySaleMananager.h"
#include "shop/PackRecords.h"
#include "shop/PopupInvestPack.h"
#include "shop/PopupSpecialPack.h"
#include "shop/PopupVipRank.h"
#include "shop/ProductIDs.h"
#include "shop/Purchaser.h"
#include "shop/StarterPack.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupMessage.h"

REGISTER(PopupInAppManager)

namespace {

constexpr const char* kLastVideo = "TimeWatchVideoLast";
constexpr int kFreeGems = 50;

// The rows appear in this order. Each id has to be in the catalogue, or PackOf throws and Setup
// stops halfway.
constexpr const char* kItemPacks[] = {"devicebox_1",
                                      "devicebox_2",
                                      "devicebox_3",
                                      "com.quillor.iap.epicbox2",
                                      "com.quillor.iap.normalbox1",
                                      "com.quillor.iap.normalbox2",
                                      "com.quillor.iap.epicbox1",
                                      "com.quillor.iap.spinticket1",
                                      "com.quillor.iap.spinticket2"};

const IAPPackage& PackOf(std::string_view productID) {
  const IAPPackage* pack = Catalogue().GetIAPPackageByProductID(productID);
  // Callers get a reference and don't check it, so an unknown id ends here, with its name in the
  // message.
  if (!pack) throw std::out_of_range("The shop has no " + std::string(productID));
  return *pack;
}

}

void PopupInAppManager::Created() {
  MainPopup::Created();
  for (const char* event : {"BuyIAPSuccess", "UpdateOfferPack", "UpdateSeason"})
    EventManager::StartListening(event, this, &PopupInAppManager::Setup);
  EventManager::StartListening("TurnOnLoading", this, &PopupInAppManager::TurnOnLoading);
  EventManager::StartListening("TurnOffLoading", this, &PopupInAppManager::TurnOffLoading);
  _btRestorePurchase->SetActive(StorePort::Get().CanRestore());
}

void PopupInAppManager::Enabled() {
  MainPopup::Enabled();
  if (!IsInMenu()) GUIManager::Instance()->ShowPanelMainButtons(true);
}

// The width goes both into the grid's cell and into each tab's own rectangle, which keeps its
// height.
void PopupInAppManager::WidenTabs(double width) {
  const Object& row = *m_Tabs->GetObject();
  Need<Grid>(row).Cell.x = width;
  for (const Object* tab : row.Children()) Need<Rect>(*tab).SetSize({width, Need<Rect>(*tab).Size().y});
}

void PopupInAppManager::Setup() {
  const PlayerProfile& profile = Profile();
  const FirebaseManager* online = FirebaseManager::Instance();
  // Until the remote values have loaded, the cooldown stays as it is.
  if (online && online->IsLoaded)
    m_WatchVideoFreeGemCooldown = online->GetConfigValue("watch_video_free_gem").Number(m_WatchVideoFreeGemCooldown);
  // A successful purchase leads here through its event, so this also ends the loading state.
  TurnOffLoading();
  const bool isHalloween = GameEventManager::Instance()->IsInHalloweenEvent();
  m_TabHalloween->SetActive(isHalloween);
  WidenTabs(isHalloween ? 250 : 324); // four of them or three

  // A super sale pushes the starter pack aside. Without a pack the view is hidden and not filled.
  const IAPPackage* starter = profile.IsCheckSaleServer() ? nullptr : DailySaleMananager::GetStarterPackOnOffer();
  m_UIIAPPackagePrefab->SetActive(starter);
  if (starter) m_UIIAPPackagePrefab->SetView(*starter);

  m_UIPrivilegeCard->SetActive(!profile.IsUsingPrivilegeCard());
  // The cards are shown without a sale and without a line about their contents.
  m_UIPrivilegeCard->Show(PackOf(kProductIDPrivilegeCard30D), nullptr, "");
  m_UISeniorPrivilegeCard->SetActive(!profile.IsUsingSeniorPrivilegeCard());
  m_UISeniorPrivilegeCard->Show(PackOf(kProductIDSeniorPrivilegeCard30D), nullptr, "");
  const int invest = profile.GetInvestPackState();
  // State 1 shows the row until the offer is over, with its remaining time; state 2 shows it
  // without a time. Other states hide it.
  m_UIInvestPack->SetActive((invest == 1 && !PopupInvestPack::IsOver()) || invest == 2);
  m_UIInvestPack->ActiveRemainingTime(invest == 1);

  m_IAPDoubleCoinPack->SetActive(!profile.IsHasDoubleGoldEver());
  m_IAPDoubleCoinPack->SetView(PackOf(kProductIDDoubleGold));
  FillList(m_ItemRows, m_UIIAPPackage2Prefab, std::size(kItemPacks),
           [](UIItemIAPPackage& row, int i) { row.Setup(PackOf(kItemPacks[i])); });

  const auto& gems = Catalogue().GetGemPackages(); // the largest first; here the smallest is
  // Counts from the back: of six packs, row 0 gets gems[5] and row 5 gets gems[0].
  FillList(m_TradingGemDesposits, m_TradingGemPrefab, gems.size(),
           [&gems](IAPDesposit& row, int i) { row.SetView(*gems[gems.size() - 1 - size_t(i)]); });
  m_UIPanelVip->Setup();
}

void PopupInAppManager::OpenTabGold() { OpenPopup(UIID::POPUP_TRADING_GOLD, {}, false); }
void PopupInAppManager::OpenVipBoard() { OpenPopup(UIID::VIP_RANK, {}, false); }
void PopupInAppManager::OnOpenPrivilegeCard() { OpenPopup(UIID::SUBCRIPTION, 0, false); }
void PopupInAppManager::OnOpenSeniorPrivilegeCard() { OpenPopup(UIID::SUBCRIPTION, 1, false); }

void PopupInAppManager::OnOpenPack() {
  // Asked again at the tap, since the offer may have ended after Setup filled the view. Then
  // nothing opens.
  const IAPPackage* pack = DailySaleMananager::GetStarterPackOnOffer();
  auto* popup = GUIManager::Instance()->Get<StarterPack>(UIID::IAPStarterPack);
  if (!pack || !popup) return;
  popup->InitPack();
  popup->SelectPack(*pack, true);
  GUIManager::Instance()->ShowUIPopup(popup, false);
}

void PopupInAppManager::OnOpenSpecialPack(const std::string& productID, const std::string& price) {
  auto* popup = GUIManager::Instance()->Get<PopupSpecialPack>(UIID::SPECIAL_PACK);
  if (!popup) return;
  popup->Setup(productID, price);
  GUIManager::Instance()->ShowUIPopup(popup, false);
}

void PopupInAppManager::OnRestorePurchase() {
  // Stays on until the TurnOffLoading event or the next Setup.
  TurnOnLoading();
  Purchaser::Instance()->RestorePurchases();
}

// Gems for a video.

double PopupInAppManager::FreeGemWait() const {
  DateTime last;
  // Without a readable time of a last video there is nothing to wait for.
  if (!DateTime::Parse(Settings::GetText(kLastVideo), last)) return 0;
  // The cooldown is in minutes and the rest in seconds. With 30 minutes, 600 seconds after the
  // last video, 1800 - 600 = 1200 are left.
  const double since = DateTimeManager::Now() - last, cooldown = m_WatchVideoFreeGemCooldown * 60;
  return since >= 0 && since < cooldown ? cooldown - since : 0; // below 0: the clock was set back
}

void PopupInAppManager::EachFrame() {
  Profile().AdvanceOffers(DateTimeManager::Now()); // the menu beneath stands still
  // Fractions are cut, so the button is back as soon as less than a whole second remains.
  const int wait = int(FreeGemWait());
  _btGetGemFree->SetActive(wait <= 0);
  _txtCooldownFreeGem->SetActive(wait > 0);
  // A wait of 754 seconds reads "12:34 s".
  _txtCooldownFreeGem->Set(std::to_string(wait / 60) + ":" + std::to_string(wait % 60) + " s");
}

void PopupInAppManager::OnGetGemFree() {
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::GET_GEM, [self = Ref<PopupInAppManager>(this)] {
    // The video ends later, when the popup may be gone, so the reference is tested before use.
    if (self) self->OnVideoSuccess();
  });
}

void PopupInAppManager::OnVideoSuccess() {
  // The cooldown starts before the gems and the message, so it runs even if the message can't be
  // shown.
  Settings::SetText(kLastVideo, DateTimeManager::Now().Text());
  ProfileManager::Instance()->AddGem(kFreeGems, CURRENCY_CHANNEL::WATCH_VIDEO, true);
  // Only tells about the gems, which have been added by now.
  if (auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE)) {
    message->SetupOKState(GameText(99), GameText(100) + " " + std::to_string(kFreeGems) + " " + GameText(139));
    message->SetImage(SpriteManager::GetItemSprite(Item::GEM));
    message->SetTextState(2);
    GUIManager::Instance()->ShowUIPopup(message, false);
  }
}
