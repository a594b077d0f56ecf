#pragma once

#include <functional>

#include "ui/base/UICanvas.h"
#include "ui/play/MissionRow.h"

// Stops the battle until the player comes back or leaves. This form serves the endless mode and the flights without
// missions.
class PopupPauseEndless : public UICanvas {
 public:
  FIELDS(UICanvas, m_LabelLevel, m_OverlayPanel)
  HANDLERS(UICanvas, Setup, OnHome, OnReusme)

  virtual void Setup();
  virtual void OnHome();
  void OnReusme() { OnClose(); }
  void OnClose() override;
  void OnClosed() override;

 protected:
  virtual void Resume();
  void Leave(bool quitAlien);

 private:
  Ref<Object> m_OverlayPanel;
  Ref<Text> m_LabelLevel;
  std::function<void()> m_ClosedCallback; // set by coming back alone
};

// The pause of all other modes, which also tells what the level is about.
class PopupPause : public PopupPauseEndless {
 public:
  FIELDS(PopupPauseEndless, m_LabelMode, m_ModePanels, m_Missions)
  HANDLERS(PopupPauseEndless, OnTurnOnOffCollider)

  void Setup() override;
  void OnHome() override;
  void OnClose() override;
  void OnTurnOnOffCollider(); // for developers

 protected:
  void Resume() override;

 private:
  Ref<Text> m_LabelMode;
  Ref<Object> m_ModePanels;
  MissionRows m_Missions;
};
