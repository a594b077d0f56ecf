/*
 * Gives a screen its life from registration to closing, along with the ways it can appear, shrink
 * and slide. Init must run first, because it finds the parts that the other methods use and makes
 * the screen known to GUIManager. Both ways of showing a popup go through Prepare, which clears
 * what an earlier closing left behind. Closing ends in OnClose, which runs the callback, or in
 * OnClose2, which doesn't. IsClosing is set by both and cleared by OnStartOpen. Slides and scaling
 * use real time, so they also run while the game is slowed.
 */
#include "ui/base/UICanvas.h"

#include "engine/Animator.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

REGISTER(UICanvas)

namespace {

constexpr double kSlideWay = 1440, kSlideSeconds = 0.45;
constexpr double kDropHeight = 1920, kDropSeconds = 0.3;
constexpr double kTallRatio = 2.1, kTallInset = 100;

// Holds the back key as long as it lives, so that a slide whose screen is destroyed gives it back too.
struct BackKeyHold {
  BackKeyHold() { Set(true); }
  ~BackKeyHold() { Set(false); }
  // The destructor of a copy would give the back key back while the slide is still running.
  BackKeyHold(const BackKeyHold&) = delete;
  static void Set(bool isHeld) {
    if (GUIManager* root = GUIManager::Instance()) root->HoldBackkey(isHeld);
  }
};

}

void UICanvas::Init(bool isActive) {
  // A negative ID means that the template has set none, so it is looked up by the screen's name.
  if (int(m_ID) < 0) m_ID = GUIManager::IdOf(Name());
  if (m_ID == UIID::END) Log::Warn("The screen " + Name() + " is missing on the list in GUIManager.cpp");
  m_RectTransform = Get<Rect>();
  m_Animator = Get<Animator>();
  m_CanvasGroup = Get<Group>();
  if (GUIManager* root = GUIManager::Instance()) {
    root->RegisterUI(this);
    SetActive(isActive);
  } else {
    // The root may not exist yet while the scene is being created, so registering is tried once
    // more a little later.
    After(0, [this] { RegisterLate(); });
  }
  if (m_RectTransform && Screen::Ratio() > kTallRatio) {
    m_RectTransform->OffsetMax.y = -kTallInset;
    m_RectTransform->OffsetMin.y = 0;
    m_RectTransform->Layout();
    // Slide rewrites the whole rectangle, so it needs this value to keep the top edge lowered.
    m_OffsetY = kTallInset;
  }
  m_IsInit = true;
}

void UICanvas::RegisterLate() {
  GUIManager* root = GUIManager::Instance();
  if (!root) return Log::Error("The screen " + Name() + " has no root to belong to");
  root->RegisterUI(this);
  SetActive(false);
}

void UICanvas::Destroyed() {
  if (GUIManager* root = GUIManager::Instance()) root->RemoveUICanvas(this);
}

void UICanvas::OnTapBeside() {
  if (Scene::Name() != "MainMenu") return; // in a fight it may be the finger that steers
  const Rect* box = m_Content ? m_Content->Get<Rect>() : nullptr;
  // A touch inside the box belongs to its controls.
  if (!box || box->Contains(Input::TouchPosition())) return;
  const Object* cross = m_Content->Find("ButtonClose");
  if (Button* button = cross ? cross->Get<Button>() : nullptr) button->Press();
}

void UICanvas::OnClose() {
  // A second press during the closing would hide the popup and run the callback again.
  if (IsClosing) return;
  if (GUIManager* root = GUIManager::Instance()) root->HideUIPopup(this, IsAutoRemove, IsOpenPrevious);
  IsClosing = true;
  // Copied because a callback that replaces m_CloseCallback would otherwise destroy the function
  // that is running. IsClosing is already set here, so a callback that calls OnClose again returns
  // at once.
  const std::function<void()> callback = m_CloseCallback; // it may set another one
  if (callback) callback();
}

void UICanvas::OnClose2() {
  HidePopup();
  if (GUIManager* root = GUIManager::Instance()) root->RemoveOpenedCanvas(this);
  IsClosing = true;
}

void UICanvas::OnClosed() { SetActive(false); }

void UICanvas::ShowPanel() { SetActive(true); }
void UICanvas::Hide() { SetActive(false); }

void UICanvas::ShowPopup() {
  Prepare();
  // A template without this trigger is simply visible, and OnOpened is called directly because no
  // animation will end.
  if (!HasAnimation("Appear")) {
    if (m_CanvasGroup) m_CanvasGroup->Alpha = 1;
    return OnOpened();
  }
  // Invisible until the animation takes over, so the finished popup doesn't flash up first.
  if (m_CanvasGroup) m_CanvasGroup->Alpha = 0;
  m_Animator->SetTrigger("Appear");
}

void UICanvas::HidePopup() {
  // Locked first, so that no button can be pressed while the popup disappears.
  if (m_CanvasGroup) m_CanvasGroup->IsInteractable = false;
  if (!GetObject()->IsActive() || !HasAnimation("Disappear")) return Hide();
  // A trigger still waiting from the opening could otherwise play after this one.
  ResetAnimations();
  m_Animator->SetTrigger("Disappear");
}

void UICanvas::ShowPopupToSwitch() {
  Prepare();
  // The slide is the whole entrance, so the animator must not change the picture at the same time.
  // OnOpened isn't called on this way.
  if (m_Animator) m_Animator->Stop();
  if (m_CanvasGroup) m_CanvasGroup->Alpha = 1;
}

// Undoes what an earlier closing has left.
void UICanvas::Prepare() {
  m_IsShrunk = false;
  m_Slide.Stop();
  if (m_Content) {
    // A shrinking that is still under way would go on to zero and then close the screen that has
    // just been reopened.
    Tween::Stop(m_Content.Get(), Tween::Property::SCALE);
    m_Content->SetLocalScale(1);
  }
  SetActive(true); // a screen may start to grow here
  ResetAnimations();
  if (m_CanvasGroup) m_CanvasGroup->IsInteractable = true;
  OnStartOpen();
}

bool UICanvas::HasAnimation(const char* name) const { return m_Animator && m_Animator->Triggers.contains(name); }

void UICanvas::ResetAnimations() {
  if (!m_Animator) return;
  m_Animator->ResetTrigger("Appear");
  m_Animator->ResetTrigger("Disappear");
}

void UICanvas::OpenScaled(double seconds, std::function<void()> onEnd) {
  if (!m_Content) return;
  m_Content->SetLocalScale(0);
  ScaleTo(m_Content.Get(), Vec2::One(), seconds).Real().OnEnd(std::move(onEnd));
}

void UICanvas::CloseScaled(double seconds) {
  // The base is named outright here and below, because a screen's own OnClose may be what called
  // CloseScaled, and a virtual call would come back here. This test stands before the next one so
  // that a screen hidden halfway through shrinking can still be closed.
  if (!m_Content || !IsActive()) return UICanvas::OnClose(); // it may have been covered while it shrank
  if (IsClosing || m_IsShrunk) return;
  // IsClosing is set only when the shrinking ends, so until then this flag turns away a second
  // press.
  m_IsShrunk = true;
  if (m_CanvasGroup) m_CanvasGroup->IsInteractable = false;
  ScaleTo(m_Content.Get(), {0, 0}, seconds).Real().OnEnd([this] { UICanvas::OnClose(); });
}

void UICanvas::SetPosition(Vec2 position) { GetObject()->SetPosition(position); }

void UICanvas::SetLocalPosition(Vec2 position) {
  if (m_RectTransform) {
    m_RectTransform->SetAnchoredPosition(position);
  } else {
    GetObject()->SetLocalPosition(position);
  }
}

// The four values are distances inwards from the edges, hence the minus signs for right and top. A
// slide passes x and -x, which moves both sides equally and keeps the width.
void UICanvas::SetRect(double left, double top, double right, double bottom) {
  if (!m_RectTransform) return;
  m_RectTransform->OffsetMin = {left, bottom};
  m_RectTransform->OffsetMax = {-right, -top};
  m_RectTransform->Layout();
}

void UICanvas::MoveRightToCenter() { StartSlide(kSlideWay, 0); }
void UICanvas::MoveLeftToCenter() { StartSlide(-kSlideWay, 0); }
void UICanvas::MoveCenterToLeft() { SlideOut(-kSlideWay); }
void UICanvas::MoveCenterToRight() { SlideOut(kSlideWay); }

// A quick finger may have covered it meanwhile, and what is hidden doesn't move.
void UICanvas::SlideOut(double to) {
  if (!IsActive()) return OnClose2();
  StartSlide(0, to);
}

// One that comes back while it leaves must not be closed by the way out.
void UICanvas::StartSlide(double from, double to) {
  // Two slides at once would pull the same rectangle in different directions.
  m_Slide.Stop();
  m_Slide = Start(Slide(from, to));
}

Routine UICanvas::Slide(double from, double to) {
  // Lives as long as the routine, through all its frames.
  const BackKeyHold hold;
  const auto shift = [this](double x) { SetRect(x, m_OffsetY, -x, 0); };
  // Placed at the start before the first wait, so the screen isn't drawn in its old place.
  shift(from);
  for (double elapsed = 0; elapsed < kSlideSeconds;) {
    elapsed += Time::RealDelta;
    // The last step usually overshoots the time, but Smooth limits its input to 1, so the slide
    // ends exactly on its target.
    shift(std::lerp(from, to, Smooth(elapsed / kSlideSeconds)));
    co_await EndOfFrame();
  }
  // A target of 0 is the middle, where the screen stays. Any other target is off to the side, and
  // there the screen is closed.
  if (to != 0) OnClose2();
}

void UICanvas::MoveContentTopToMid() {
  if (m_Content) Start(Move(m_Content, {0, kDropHeight}, {}, kDropSeconds, {}));
}

void UICanvas::MoveToTarget(Vec2 startPos, Vec2 endPos, double seconds, std::function<void()> callback) {
  Start(Move(GetObject(), startPos, endPos, seconds, std::move(callback)));
}

// Runs in local coordinates and on real time, and calls onEnd only after the last frame of the
// way.
Routine UICanvas::Move(Ref<Object> object, Vec2 from, Vec2 to, double seconds, std::function<void()> onEnd) {
  object->SetLocalPosition(from);
  for (double elapsed = 0; elapsed < seconds;) {
    elapsed += Time::RealDelta;
    object->SetLocalPosition(Vec2::Lerp(from, to, Smooth(elapsed / seconds)));
    co_await EndOfFrame();
  }
  if (onEnd) onEnd();
}

double UICanvas::Smooth(double t) {
  t = std::clamp(t, 0.0, 1.0);
  // A quarter of the time gives 0.0625 * 2.5, about 0.16 of the way, and half the time gives
  // exactly half.
  return t * t * (3 - 2 * t);
}
