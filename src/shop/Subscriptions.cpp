/*
 * Fills the popups around purchases that pay daily. PopupSubcription::Setup picks a card's pack
 * and shows its numbers, and OnBuy then buys that pack, so Setup has to come first.
 * PopupDailyBenefit shows a subscriber the daily reward and the time left.
 */
#include "shop/Subscriptions.h"

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerVip.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "shop/ProductIDs.h"
#include "shop/PurchaseWatch.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(UIPremiumSub30Days)
REGISTER(UIPremiumSub7Days)
REGISTER(PopupSubcription)
REGISTER(PopupDailyBenefit)

void UIPremiumSub30Days::Setup(int onetime, int daily, int total, int totalDays) {
  m_TextOnetimeGift->Set(std::to_string(onetime));
  m_TextDailyReward->Set(std::to_string(daily));
  m_TextTotalReward->Set(std::to_string(total));
  m_TextPremiumTime->Set(Format(GameText(272), totalDays));
}

void PopupSubcription::Setup(int type) {
  constexpr int kDays = 30;
  // Any other type falls back to the ordinary privilege card.
  const bool isSenior = type == int(SUBSCRIPTION_TYPE::SENIOR_PRIVILEGE_CARD);
  m_IAPPackage =
      Catalogue().GetIAPPackageByProductID(isSenior ? kProductIDSeniorPrivilegeCard30D : kProductIDPrivilegeCard30D);
  // Used without a check, so the catalogue must contain both card products before this popup
  // opens.
  const IAPPackage& pack = *m_IAPPackage;
  m_NestTicket->SetActive(isSenior);
  m_TextTitle->Set(pack.GetTitle());
  m_ImagePack->SetPicture(SpriteManager::GetItemPackageSprite(pack.spriteName));
  m_Numbers->Setup(pack.GetOnetimeSubGift()->GetAmount(), pack.GetDailySubRewards()->GetAmount(), pack.GetTotalEarn(),
                   kDays);
  m_TextVipPoint->Set(VipPointText(pack));
  m_ButtonBuy->Show(pack.GetCurrentPrice());
}

void PopupSubcription::OnBuy() {
  // Only success closes the popup; after a failure it stays open for another try.
  PurchaseWatch::Buy(this, m_IAPPackage->productID, [this] { OnClose(); });
}

void PopupDailyBenefit::OnStartOpen() {
  UICanvas::OnStartOpen();
  const IAPPackage* pack = Catalogue().GetIAPPackageByProductID(kProductIDPremium1);
  // Without the pack or its daily reward the widget is left as it is, and the countdown still
  // starts.
  if (const auto reward = pack ? pack->GetDailySubRewards() : nullptr) m_Reward->Setup(*reward, "+");
  Tick(m_TextPremiumCooldown, [] { return MyVip().GetRemainingTimePremiumSub1(); });
}

void PopupDailyBenefit::OnReselect() { OpenPopup(UIID::RESELECT); }
