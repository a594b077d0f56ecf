#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Template.h"
#include "ui/base/UICanvas.h"

class Button;
class PanelIngame;
class PanelMainMenu;
class PopupInAppManager;
enum class RoomMode;
struct PvPNextMatch;

// The root of all screens, from the boot scene on. It finds a screen by its id, or makes it from its template;
// keeps the open panels and the stack of popups; sends the back key to the top popup; and holds the stock messages.
// A missing screen is ignored by every operation that shows or hides.
class GUIManager : public Component {
 public:
  FIELDS(Component, m_FirstScene, m_OffsetTop, m_SubCanvas, m_PopupLoading, IsShowFPS)

  static GUIManager* Instance(); // null before the boot scene

  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;

  UICanvas* GetUICanvasByID(UIID id);
  UICanvas* GetUICanvasByID(int id) { return GetUICanvasByID(static_cast<UIID>(id)); }
  // The screen as its own class: Get<PopupPause>(UIID::PAUSE). Null when it is another.
  template <class T>
  T* Get(UIID id) {
    return dynamic_cast<T*>(GetUICanvasByID(id));
  }
  void RegisterUI(UICanvas* canvas);
  bool RemoveUICanvas(UICanvas* canvas);
  std::string GetUIName(UIID id) const { return ""; }
  static Object* FindObject(const Object* parent, std::string_view name);
  static Template GetPrefab(UIID id);
  static UIID IdOf(std::string_view templateName); // END for one that isn't on the list
  static Template GetPopupPrefabByName(std::string_view name);
  Object* GetMainCanvas() const { return m_MainCanvas.Get(); }
  void FindMainCanvas();
  Vec2 GetCenterPosition() const { return m_CenterPos; }
  UICanvas* GetCurrentPopup() const;
  PanelIngame* GetPanelIngame();
  PanelMainMenu* GetPanelMainMenu();
  PopupInAppManager* GetIAPPopup();

  void ShowUIPanel(UICanvas* panel);
  void ShowUIPanel(UIID id) { ShowUIPanel(GetUICanvasByID(id)); }
  void HideUIPanel(UICanvas* panel);
  void HideUIPanel(UIID id) { HideUIPanel(GetUICanvasByID(id)); }
  void ClearAllOpenedPanelList() { m_CurrentOpenPanel.clear(); }

  // Only the first form raises "PopupOpen"; those that take an id or a position don't.
  void ShowUIPopup(UICanvas* popup, bool isClosePrevious);
  void ShowUIPopup(UICanvas* popup, Vec2 position, bool isClosePreviousPopup);
  void ShowUIPopup(UIID id, bool isClosePrevious) { ShowUIPopup2(GetUICanvasByID(id), isClosePrevious); }
  void ShowUIPopup(UIID id, Vec2 position) { ShowUIPopup(GetUICanvasByID(id), position, true); }
  void ShowUIPopup2(UICanvas* popup, bool isClosePrevious) { ShowUIPopup(popup, m_CenterPos, isClosePrevious); }
  void HideUIPopup(UICanvas* popup, bool isClosed, bool isOpenPrevious);
  void HideUIPopup(UIID id, bool isClosed) { HideUIPopup(GetUICanvasByID(id), isClosed, true); }
  void HideUIPopupImmediate(UICanvas* popup);
  void HideUIPopupAndOpenOther(UICanvas* popup1, UICanvas* popup2);
  void HideAllUIPopup();
  void ShowPreviousPopup();
  // Slides one popup out and another in. The one that leaves takes itself off the stack; the other must be added.
  void SwitchPopup(UICanvas* popupIn, UICanvas* popupOut, bool isSwitchRightToCenter);
  void AddOpenedCanvas(UICanvas* canvas);
  void RemoveOpenedCanvas(UICanvas* popup);
  void CleanOpenPopup();
  void ClearAllOpenedPopupList() { m_CurrentOpenedPopup.clear(); }
  void RemoveMainPopups();
  void UpdateUIMainFunctionIngame();

  void ShowAskOpenShop();
  void ShowAskOpenGemShop();
  void ShowAskOpenGoldShop();
  void ShowAskMessage(std::function<void()> okCallback);
  void ShowErrorMessage(const std::string& title, const std::string& message, std::function<void()> okCallback = {});
  void ShowErrorNetworkConnection(std::function<void()> callback);
  void ShowAskingATT(std::function<void()> callback);

  void ShowLoading(bool isShow);
  void ShowPanelMainButtons(bool isShow);
  void HoldBackkey(bool isHold) { IsHoldBackkey = isHold; }
  // What a press of any of the game's buttons does: a click, a short squash, then the callback. A second press
  // during the squash is swallowed.
  static void AddClickEvent(const Ref<Button>& button, std::function<void()> callback, bool isFlip = false);
  // Back into the lobby of the duels after a match.
  void ShowUIInPanel(UIID id, PvPNextMatch& nextMatch);
  void ShowUIInPanelInvite(UIID id, RoomMode roomMode, PvPNextMatch& nextMatch);

  // The size that the picture is drawn at on a display: at most 1080 rows.
  static std::pair<int, int> LimitResolution(int width, int height);

  std::vector<Ref<UICanvas>> m_CurrentOpenedPopup; // the last one is on top
  std::vector<Ref<UICanvas>> m_CurrentOpenPanel;
  bool IsHoldBackkey = false;
  bool IsLongDevice = false; // higher than 1.8 times its width
  bool IsShowFPS = false;
  double m_OffsetTop = 0;
  std::string m_FirstScene = "InitScene"; // loaded behind the splash; a gallery of screens needs none
  Ref<Object> m_PanelMainButton;          // set by the main menu's button bar
  Ref<Object> m_SubCanvas, m_PopupLoading;

 private:
  Routine LoadScreen();
  bool PressBackKeyButton();
  void OnBackKey();

  std::map<UIID, Ref<UICanvas>> m_GUIMap;
  Ref<Object> m_MainCanvas;
  Ref<PanelIngame> m_PanelIngame;
  Ref<PanelMainMenu> panelMainMenu;
  Vec2 m_CenterPos;
  double m_LoadingTime = 0;
  bool isLoadInitScene = false;
};

// Keeps the back key from all screens while its object is active: a purchase runs, a box opens.
class BackKeyBlocker : public Component {};

// On a button that the back key presses while it is in view on the topmost screen: it closes a part of it.
class BackKeyButton : public Component {};

// For scenes that handle the back key themselves; never beside a GUIManager that handles it too.
class BackKeyManagerMain : public Component {
 public:
  void EachFrame() override;
};
