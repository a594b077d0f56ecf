/*
 * Keeps two positions for the floating button: the world position, which a drag moves directly,
 * and viewPortPosition, the finger's last place in shares of the view, from which EdgePoint picks
 * the goal. While a touch lasts, dragging holds back the glide in EachFrame; a touch that ends
 * close to its start opens or closes the chat popup. Messages raise the badge while the popup is
 * closed, and a tap clears it.
 */
#include "social/AssistiveTouch.h"

#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "social/PopupPhotonMessage.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"

REGISTER(AssistiveTouch)

namespace {

constexpr double kTapReach = 10; // canvas units that a finger may move in a tap
constexpr double kGlide = 5;     // a second

PopupPhotonMessage* Popup() { return GUIManager::Instance()->Get<PopupPhotonMessage>(UIID::POPUP_CHATING_MESSAGE); }

}

void AssistiveTouch::Created() { GetObject()->Root()->KeepAcrossScenes(); } // the chat with it
void AssistiveTouch::FirstFrame() { viewPortPosition = Camera::ToView(Position()); }

void AssistiveTouch::Enabled() {
  Hub().assistiveTouch = this;
  Hub().SetBalloonState(Hub().GetBalloonState());
}

bool AssistiveTouch::IsWanted() const {
  const std::string& scene = Hub().GetScenename();
  return Tutorials().IsGoodToUnlockChat() && !Hub().IsChangingScene() && scene.find("Menu") != scene.npos &&
         scene != "StartMenu";
}

void AssistiveTouch::EachFrame() {
  Group& group = Need<Group>(*this);
  group.TakesPresses = IsWanted();
  group.Alpha = IsWanted() ? 1 : 0;
  if (dragging) return;
  // The step is a share of the way that is left, capped at 1 so that a long frame can't overshoot:
  // 0.02 s moves a tenth of it, 0.3 s all of it.
  SetPosition(Vec2::Lerp(Position(), Camera::FromView(EdgePoint()), std::min(kGlide * Time::RealDelta, 1.0)));
}

// Over a screen only half of it looks out of the edge: what can be bought there stands beside it.
Vec2 AssistiveTouch::EdgePoint() const {
  const auto [x, y] = viewPortPosition;
  const double inset = GUIManager::Instance()->GetCurrentPopup() ? 0 : Align;
  // With Align at 0.05, {0.2, 0.7} is 0.2 from a side and 0.3 from an end, so the goal is {0.05,
  // 0.7}.
  const double toSide = std::min(x, 1 - x), toEnd = std::min(y, 1 - y);
  if (toSide <= toEnd) return {x <= 0.5 ? inset : 1 - inset, y};
  return {x, y <= 0.5 ? inset : 1 - inset};
}

void AssistiveTouch::TouchBegan(Vec2 world) {
  dragging = true;
  m_Began = world;
  // Without this gap the button would jump to centre itself on the finger.
  offset = Position() - world;
}

void AssistiveTouch::TouchMoved(Vec2 world) {
  viewPortPosition = Camera::ToView(world);
  SetPosition(world + offset);
}

void AssistiveTouch::TouchEnded(Vec2 world, bool) {
  dragging = false;
  // World units become canvas units here, as kTapReach is measured in those.
  const Vec2 way = (world - m_Began) * (Canvas::Size().x / Camera::Size().x);
  if (std::abs(way.x) <= kTapReach && std::abs(way.y) <= kTapReach) OpenMessagePopup();
}

void AssistiveTouch::OpenMessagePopup() {
  PopupPhotonMessage* popup = Popup();
  if (!popup) return;
  popup->IsActive() ? popup->OnClose() : GUIManager::Instance()->ShowUIPopup(popup, false);
  ResetNewMsgPanel();
}

void AssistiveTouch::UpdateNewMsgPanel() {
  if (const PopupPhotonMessage* popup = Popup(); popup && popup->IsActive()) return;
  PanelNotify->SetActive(true);
  TxtNotifyCount->Set(std::to_string(++NotifyCount));
  PanelNotify->SetLocalScale(1.4);
  ScaleTo(PanelNotify.Get(), Vec2::One(), 0.4).With(Ease::ELASTIC).Real();
}

void AssistiveTouch::ResetNewMsgPanel() {
  NotifyCount = 0;
  PanelNotify->SetActive(false);
}
