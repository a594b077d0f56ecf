/*
 * Shows the daily reward of the premium subscription with a running countdown, and leads on to the
 * machine choice.
 */
#include "shop/PopupDailyBenefit.h"

#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupDailyBenefit)

void PopupDailyBenefit::OnStartOpen() {
  UICanvas::OnStartOpen();
  // The pack must be in the catalogue and have at least two contents, since GetDailySubRewards
  // gives null for fewer.
  m_Reward->Setup(*GameManager::GameData().GetIAPPackageByProductID("com.quillor.iap.premium1")->GetDailySubRewards());
  Tick(m_TextPremiumCooldown, [] { return GameText(538) + " " + Profile().GetRemainingTimePremiumSub1(); });
}

void PopupDailyBenefit::OnReselect() {
  OnClose();
  OpenPopup(UIID::RESELECT);
}
