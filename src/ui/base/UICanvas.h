#pragma once

#include <functional>

#include "engine/Component.h"

class Animator;
class Group;
class Rect;
enum class UIID;

// Base of every screen, panels and popups alike. A popup's template builds on "PopupBase", a panel's on
// "PanelBase"; both start active, because being created is what registers a screen. A screen calls its base's
// hooks where it wants their behaviour too.
class UICanvas : public Component {
 public:
  FIELDS(Component, m_ID, IsAvoidBackKey, IsOpenPrevious, IsAutoRemove, IsAutomaticClose, m_Content)
  HANDLERS(Component, OnOpened, OnBack, OnTapBeside, OnClose, OnClose2, OnClosing, OnClosed)

  UIID m_ID{-1}; // that of its template, unless the template says another
  bool IsAvoidBackKey = false;
  bool IsOpenPrevious = true; // closing shows the popup beneath again
  bool IsAutoRemove = false;  // leaves the popup stack as soon as another popup covers it
  bool IsAutomaticClose = false;
  bool IsClosing = false;
  std::function<void()> m_CloseCallback; // runs at every close, until it is replaced
  Ref<Object> m_Content;                 // the box that holds the controls

  // Registers the screen and shows or hides it. Created does it, hidden; a screen that overrides Created calls it.
  void Init(bool isActive);
  void Created() override { Init(false); }
  void Destroyed() override;

  virtual void OnStartOpen() { IsClosing = false; }
  virtual void OnOpened() {} // the opening animation has ended
  virtual void OnBack() { OnClose(); }
  void OnTapBeside(); // does what the box's cross does; without one the player has to choose
  virtual void OnClose();
  virtual void OnClose2(); // hides without callback and without the popup beneath, as after sliding out
  virtual void OnClosing() {}
  virtual void OnClosed(); // the closing animation has ended

  void ShowPanel();
  void Hide();
  void ShowPopup();
  void HidePopup();
  void ShowPopupToSwitch(); // visible at once, for a slide
  // Grow or shrink the content in place of the template's animation. CloseScaled ends with the base's close:
  //   void OnClose() override { CloseScaled(); }
  void OpenScaled(double seconds = 0.3, std::function<void()> onEnd = {});
  void CloseScaled(double seconds = 0.25);

  void SetPosition(Vec2 position);
  void SetLocalPosition(Vec2 position); // in canvas units, from the middle
  void SetRect(double left, double top, double right, double bottom);
  void MoveRightToCenter();
  void MoveLeftToCenter();
  void MoveCenterToLeft();
  void MoveCenterToRight();
  void MoveContentTopToMid();
  void MoveToTarget(Vec2 startPos, Vec2 endPos, double seconds, std::function<void()> callback = {});

  UIID ID() const { return m_ID; }
  bool isAutomaticClose() const { return IsAutomaticClose; }
  bool IsInit() const { return m_IsInit; }
  Rect* RectTransform() const { return m_RectTransform.Get(); }

 private:
  void RegisterLate();
  void Prepare();
  bool HasAnimation(const char* name) const;
  void ResetAnimations();
  Routine Slide(double from, double to);
  void SlideOut(double to);
  void StartSlide(double from, double to);
  Routine Move(Ref<Object> object, Vec2 from, Vec2 to, double seconds, std::function<void()> onEnd);
  static double Smooth(double t); // slow at both ends

  Ref<Rect> m_RectTransform;
  Ref<Animator> m_Animator;
  Ref<Group> m_CanvasGroup;
  double m_OffsetY = 0; // of the top edge, on very tall screens
  RoutineHandle m_Slide;
  bool m_IsInit = false;
  bool m_IsShrunk = false; // by CloseScaled, until it is opened again
};
