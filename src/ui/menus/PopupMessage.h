#pragma once

#include <functional>
#include <string>

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// The one message box of the game. The caller takes it by UIID::MESSAGE, calls one of the set-up states, refines it,
// and shows it without closing the popup below. Every state forgets what an earlier message was to do.
class PopupMessage : public UICanvas {
 public:
  FIELDS(UICanvas, m_LabelTitle, m_LabelMessage, m_LabelLeftButton, m_LabelRightButton, m_Gold, m_Red, m_White, m_Image,
         m_LeftButton, m_RightButton, m_LabelCount)
  HANDLERS(UICanvas, OnLeft, OnRight)
  using Action = std::function<void()>;

  void SetupOKState(const std::string& title, const std::string& message, Action closedCallback = {});
  void Setup2ButtonState(const std::string& title, const std::string& message, const std::string& leftButtonText,
                         const std::string& rightButtonText, Action leftCallback, Action rightCallback);
  void SetupStateErrorGold();
  void SetupStateErrorGem();
  void SetupStateErrorGem2(Action action); // the right button runs it in place of opening the shop
  void SetupStateErrorStar();

  void SetImage(const Picture& sp); // without one the text moves up
  void SetImageSize(double x, double y) { m_Image->GetRect()->SetSize({x, y}); }
  void ShowStars(int needed);   // beside how many the player has
  void SetTextState(int state); // 1 white, 2 gold, 3 red
  void SetLeftButtonText(const std::string& text) { m_LabelLeftButton->Set(text); }
  void SetRightButtonText(const std::string& text) { m_LabelRightButton->Set(text); }
  // The screen that could not be paid for: the way to the shop leads back to it.
  void SetUICanvas(UICanvas* _IDBefore, UICanvas* _IDAfter);

  void OnLeft();
  void OnRight();
  void OnClosed() override;
  void OnShowShop() { OpenShop(true); }
  void OnShowShopGem() { OpenShop(false); }

 private:
  void Setup(const std::string& title, const std::string& message, const std::string& left, const std::string& right);
  void SetupNotEnough(int textID, Action rightCallback);
  void OpenShop(bool isGold);

  Ref<Text> m_LabelTitle, m_LabelMessage, m_LabelLeftButton, m_LabelRightButton, m_LabelCount;
  Ref<Image> m_Image;
  Ref<Button> m_LeftButton, m_RightButton;
  Color m_Gold{1, 0.83f, 0.3f, 1}, m_Red{1, 0.4f, 0.4f, 1}, m_White;
  Action m_OnRightCallback, m_OnLeftCallback, m_ClosedCallback;
  Ref<UICanvas> _UICanvasBefore, _UICanvasAfter;
};
