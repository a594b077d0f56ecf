#include "shop/EventPacks.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/RewardRecords.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "shop/ProductIDs.h"
#include "shop/PurchaseWatch.h"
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

int PurchasesLeft(const IAPPackage& pack) {
  return std::max(pack.limit - ProfileManager::Instance()->GetBoughtLimitedPackageTime(pack.productID), 0);
}

bool IsGoodToBuyPack(const IAPPackage& pack) { return pack.limit == -1 || PurchasesLeft(pack) > 0; }

std::string ClaimKey(const HalloweenRewardPack& pack) { return "halloween_reward_claim_" + pack.packID; }

}

void EventSalePackUI::Setup(const IAPPackage& pack, std::function<void(const IAPPackage&)> onBought,
                            Check isGoodToBuy) {
  m_Pack = &pack;
  m_OnBought = std::move(onBought);
  m_IsGoodToBuy = std::move(isGoodToBuy);
  FillList(m_Rewards, m_RewardPrefab, pack.GetItemPacks().size(),
           [&pack](UIItemPack& tile, int i) { tile.Setup(*pack.GetItemPacks()[size_t(i)]); });
  m_TextVip->Set(VipPointText(pack));
  m_ButtonBuy->Show(pack.GetCurrentPrice());
  UpdateStatus();
}

void EventSalePackUI::UpdateStatus() {
  m_TextLimit->SetActive(m_Pack->limit != -1);
  m_TextLimit->Set(GameText(616) + std::to_string(PurchasesLeft(*m_Pack)));
  const bool isForSale = m_IsGoodToBuy && m_IsGoodToBuy(*m_Pack);
  m_ButtonBuy->SetActive(isForSale);
  m_Bought->SetActive(!isForSale);
}

void EventSalePackUI::OnBuy() {
  PurchaseWatch::Buy(this, m_Pack->productID, [this] {
    if (m_OnBought) m_OnBought(*m_Pack);
    UpdateStatus();
  });
}

void InAppEventSale::Created() {
  EventManager::StartListening("reset_eventsale_month", this, &InAppEventSale::OnNewMonth);
}

// The profile hears it, too, and forgets what was bought.
void InAppEventSale::OnNewMonth() {
  After(0, [this] { LoadMonthSale(); });
}

void InAppEventSale::LoadMonthSale() {
  const auto& packs = GameManager::GameData().GetMonthlyPackages(1);
  const auto keyOf = [key = m_Key](const IAPPackage& pack) { return key + std::to_string(pack.packID); };
  FillList(m_Packs, m_PackPrefab, packs.size(), [&](EventSalePackUI& row, int i) {
    row.Setup(
        *packs[size_t(i)], [keyOf](const IAPPackage& pack) { Settings::SetInt(keyOf(pack), 1); },
        [keyOf](const IAPPackage& pack) { return Settings::GetInt(keyOf(pack)) == 0; });
  });
}

void InAppEventSale::EachFrame() {
  if (m_TextTime) m_TextTime->Set(GameText(1842) + " " + Profile().GetTimeToNextEventSale_Month());
  if (Hub().IsDeveloper() && Input::HasKeyBegun("R")) EventManager::TriggerEvent("reset_eventsale_month");
}

void HalloweenSaleRewardPackUI::Setup(const HalloweenRewardPack& pack) {
  m_Pack = &pack;
  ShowContents(m_Rewards, m_RewardPrefab, pack.rewards);
  UpdateStatus();
}

void HalloweenSaleRewardPackUI::UpdateStatus() {
  const int pumpkins = Profile().GetEventItem(GAME_EVENT_TYPE::HALLOWEEN);
  const bool isClaimed = Settings::GetInt(ClaimKey(*m_Pack)) == 1, isReached = pumpkins >= m_Pack->require;
  m_Claimed->SetActive(isClaimed);
  m_ButtonClaim->SetActive(isReached && !isClaimed);
  m_TextProgress->SetActive(!isClaimed);
  m_TextProgress->Set(std::to_string(std::min(pumpkins, m_Pack->require)) + "/" + std::to_string(m_Pack->require));
}

void HalloweenSaleRewardPackUI::OnClaim() {
  if (!m_ButtonClaim->GetObject()->IsSelfActive()) return;
  Settings::SetInt(ClaimKey(*m_Pack), 1);
  for (const auto& reward : m_Pack->rewards)
    ProfileManager::Instance()->ProcessItemPack(*reward, PACK_SOURCE::IAP_PACKAGE, true);
  UpdateStatus();
}

void RewardHalloweenSale::LoadPackages() {
  const auto& tiers = GameManager::GameData().GetHalloweenRewardPackages();
  FillList(m_Tiers, m_TierPrefab, tiers.size(),
           [&tiers](HalloweenSaleRewardPackUI& row, int i) { row.Setup(*tiers[size_t(i)]); });
}

void EventPackScreen::Show(const std::vector<std::shared_ptr<IAPPackage>>& packs) {
  FillList(m_EventSalePackUIs, m_EventSalePackPrefab, packs.size(),
           [&](EventSalePackUI& row, int i) { row.Setup(*packs[size_t(i)], {}, IsGoodToBuyPack); });
}

void PopupEventIAPShop::Setup(int season) {
  const GameData& data = GameManager::GameData();
  switch (static_cast<GAME_EVENT_TYPE>(season)) {
    case GAME_EVENT_TYPE::HALLOWEEN: return Show(data.GetHalloweenSalePackage());
    case GAME_EVENT_TYPE::DARK_RISE: return Show(data.GetDarkMetalSalePackage());
    case GAME_EVENT_TYPE::LOST_RING: return Show(data.GetLostRingSalePackage());
    default: return Show({});
  }
}

void PopupEventIAPShop::SetupLostRingTickets() { Show(GameManager::GameData().GetLostRingTicketPackage()); }

void PopupBlackFriday::Setup() {
  Show(GameManager::GameData().GetBlackFridayPackages());
  Tick(m_TextTime, [] { return Profile().GetBlackFridayCooldownTime(); });
}

void PopupGoldenTicket::OnStartOpen() {
  UICanvas::OnStartOpen();
  const IAPPackage* golden = GameManager::GameData().GetIAPPackageByProductID(kProductIDGoldenTicket1);
  if (!golden) return;
  const IAPPackage& pack = *golden;
  m_Amount->Set("+" + std::to_string(pack.GetItemPacks().at(0)->GetAmount()) + " " + GameText(407));
  m_VipPoint->Set(VipPointText(pack));
  m_ButtonBuy->Show(pack.GetCurrentPrice());
}

void PopupGoldenTicket::OnBuy() {
  const auto onBought = [this] {
    FlyReward({Item::GOLDEN_TICKET, 100}, m_ButtonBuy->Position());
    OnClose();
  };
  PurchaseWatch::Buy(this, std::string(kProductIDGoldenTicket1), onBought, [this] { OnClose(); });
}
