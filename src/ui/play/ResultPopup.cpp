/*
 * Carries a press on a result's button to its step. Leave takes the step as a function and hands
 * it to just one taker: the tracking question, the rating popup, or else the advert. Asks decides
 * between them, and IsShowRate keeps the count of presses in the settings. The derived results
 * choose the rating rule and may replace single buttons.
 */
#include "ui/play/ResultPopup.h"

#include "core/EventManager.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/CrossAdsManager.h"
#include "profile/PlayerProfile.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupRateGame.h"
#include "ui/play/PanelIngame.h"

REGISTER(ResultPopup)

namespace {

void ShowTopBar() {
  if (PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) panel->m_HUDInfo->SetActive(true);
}

}

void ResultPopup::Created() {
  Init(false);
  EventManager::StartListening("ShowCrossAds", this, &ResultPopup::OnShowCrossAds);
  EventManager::StartListening("HideCrossAds", this, &ResultPopup::OnHideCrossAds);
}

void ResultPopup::OnClose() {
  UICanvas::OnClose();
  // The floating adverts are not part of this popup, so closing it has to hide them too.
  OnHideCrossAds();
}

void ResultPopup::ShowBanner(bool isWin) {
  _IsWin = isWin;
  // The first effect belongs to a win and any further one to a defeat.
  for (size_t i = 0; i < m_TitleEffects.size(); ++i) m_TitleEffects[i]->SetActive(isWin == (i == 0));
  // Pictures are swapped only when there is exactly one for each outcome.
  if (m_BGSprites.size() == 2) m_Title->SetPicture(m_BGSprites[isWin ? 0 : 1]);
  m_TitleLight->SetActive(isWin);
  m_TextTitle->Set(GameText(isWin ? 107 : 108));
}

Routine ResultPopup::Count(Ref<Text> label, double from, double to, int steps, double pause, std::string before,
                           std::string after) {
  return CountUp(label, from, to, steps, pause, [before = std::move(before), after = std::move(after)](double value) {
    // Values between the steps may be fractions and are rounded for the label, so 0.7 shows as 1.
    return before + std::to_string(std::llrint(value)) + after;
  });
}

void ResultPopup::Ping(const Ref<Text>& label) {
  label->GetObject()->SetLocalScale(1.25);
  ScaleTo(label->GetObject(), {1, 1}, 0.2).With(Ease::OUT).Real();
}

void ResultPopup::GoHome() { Hub().OnHome({}, false); }
void ResultPopup::GoHomeTo(UIID screen) {
  Hub().OnHome([screen] { OpenPopup(screen); }, false);
}

void ResultPopup::OnHome() { Leave(GoHome); }
void ResultPopup::OnNext() { Leave(GoHome); }
void ResultPopup::OnReplay() {
  Leave([self = Ref<ResultPopup>(this)] {
    // The popup may have gone by the time an advert or a question is over, hence the test.
    if (self) self->CallbackReplay();
  });
}

void ResultPopup::CallbackReplay() {
  ShowTopBar();
  OpenPopup(UIID::MAP_DETAILS);
}

void ResultPopup::OnOpenUpgradeShop() {
  ShowTopBar();
  GUIManager::Instance()->ShowPanelMainButtons(true);
  OpenHangar();
}

void ResultPopup::Leave(std::function<void()> action) {
  // Asks only reads the action, so it can still be moved on when nothing was asked.
  if (!Asks(action)) AdsManager::Instance()->ShowInterstitial(std::move(action), true);
}

bool ResultPopup::Asks(const std::function<void()>& action) {
  // Tracking comes before the rating, and a press that leads to it isn't counted by IsShowRate.
  if (m_AsksTracking && _IsWin && Profile().IsGoodToShowAskingATT()) {
    GUIManager::Instance()->ShowAskingATT(action);
    return true;
  }
  auto* rate = IsShowRate() ? GUIManager::Instance()->Get<PopupRateGame>(UIID::RateGame) : nullptr;
  // No rating is due, or its popup can't be had; the caller then goes on with the action itself.
  if (!rate) return false;
  rate->SetCallback(action);
  GUIManager::Instance()->ShowUIPopup(rate, true);
  return true;
}

// Every tenth press and every fifth level won ask for a rating, until the player has answered. A loss puts it off.
bool ResultPopup::IsShowRate() {
  // Once the rating is settled, or where the rule is NONE, presses aren't counted either.
  if (m_RateRule == RateRule::NONE || Settings::GetInt("Rate_Game") != 0) return false;
  _playCount = Settings::GetInt("PlayCount") + 1;
  Settings::SetInt("PlayCount", _playCount);
  const bool isTenth = _playCount > 0 && _playCount % 10 == 0;
  // This rule looks at neither the outcome nor the level.
  if (m_RateRule == RateRule::COUNTER) return isTenth;
  if (currentLevel > 0 && currentLevel % 5 == 0 && _IsWin) return true;
  // A tenth press after a loss is stored as 9 again, so the next one is the tenth once more and
  // asks if that level was won.
  if (isTenth && !_IsWin) Settings::SetInt("PlayCount", _playCount - 1);
  return isTenth && _IsWin;
}

void ResultPopup::OnShowCrossAds() {
  // Players who have passed four levels or fewer see no floating adverts.
  if (Profile().GetLevelPass() > 4) CrossAdsManager::Instance()->ShowFloatAds();
}
void ResultPopup::OnHideCrossAds() { CrossAdsManager::Instance()->HideFloatAds(); }
