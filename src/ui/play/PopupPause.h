#pragma once

#include <functional>

#include "ui/play/MissionRow.h"

#include "ui/base/UICanvas.h"

// Stops the battle until the player comes back or leaves, and keeps the switches at hand. This form serves the endless
// mode and the flights without missions.
class PopupPauseEndless : public UICanvas {
 public:
  FIELDS(UICanvas, m_ButtonTouchMode, m_ButtonDragMode, m_ButtonSound, m_ButtonMusic, m_ButtonVibrate,
         m_ButtonTouchModeSprites, m_ButtonDragModeSprites, m_ButtonSoundSprites, m_ImageSelectedMode, m_LabelLevel,
         m_OverlayPanel)
  HANDLERS(UICanvas, Setup, OnHome, OnReusme, OnChangeMode, OnSound, OnMusic, OnVibrate)

  virtual void Setup();
  virtual void OnHome();
  void OnReusme() { OnClose(); }
  void OnClose() override;
  void OnClosed() override;
  void OnChangeMode();
  void OnSound();
  void OnMusic();
  void OnVibrate();

 protected:
  virtual void Resume();
  void Leave(bool quitAlien);

 private:
  void UpdateButtons();

  Ref<Button> m_ButtonTouchMode, m_ButtonDragMode, m_ButtonSound, m_ButtonMusic, m_ButtonVibrate;
  std::vector<Picture> m_ButtonTouchModeSprites, m_ButtonDragModeSprites, m_ButtonSoundSprites; // on and off
  Ref<Object> m_ImageSelectedMode, m_OverlayPanel;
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
