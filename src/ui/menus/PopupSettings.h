#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/UICanvas.h"

class PlayerProfile;

// Sound, music, vibration, the floating chat button, the steering, the social network and gift codes.
class PopupSettings : public UICanvas {
 public:
  FIELDS(UICanvas, m_StateSprites, m_DragModeSprites, m_TouchModeSprites, m_ButtonSound, m_ButtonMusic, m_ButtonVibrate,
         m_ButtonChatBalloon, m_ButtonTouchMode, m_ButtonDragMode, m_ButtonLoginFB, m_LabelFBButton, m_LoadingEffect,
         m_PanelConfirm, m_LevelDevice, m_LevelServer, m_TextGemDevice, m_TextGemServer, m_TextGoldDevice,
         m_TextGoldServer, m_ButtonServerAccount, m_ButtonNewAccount, m_ButtonGiftCode, m_TextGiftCode, m_PanelGiftCode)
  HANDLERS(UICanvas, Setup, OnSound, OnMusic, OnVibrate, OnChatBalloon, OnChangeMode, OnLogin, OnShowGiftCode,
           OnCloseGiftCode, OnOpenGiftCode, OnOpenFanpage, ConfirmServer, ConfirmDevice, ConfirmNewAccount)

  void Created() override;
  void Setup();

  void OnSound();
  void OnMusic();
  void OnVibrate();
  void OnChatBalloon();
  void OnChangeMode();
  void OnLogin(); // or out, when the player is logged in
  void OnShowGiftCode() { m_PanelGiftCode->SetActive(true); }
  void OnCloseGiftCode() { m_PanelGiftCode->SetActive(false); }
  void OnOpenGiftCode();
  void OnOpenFanpage();

  // Two records meet at a login: the player's answer.
  void ConfirmServer();
  void ConfirmDevice();
  void ConfirmNewAccount();

 private:
  void UpdateSwitches();
  void UpdateControlModeButton();
  void UpdateFacebookButtonState();
  void UpdateGiftCode();
  void TurnOnLoading() { ShowLoading(true); }
  void TurnOffLoading() { ShowLoading(false); }
  void ShowLoading(bool isLoading);
  void ShowConfirmServerAccountPopup();
  void ShowConfirmNewAccountPopup();
  void ShowConflict(const PlayerProfile* cloud);
  void EndConflict();

  std::vector<Picture> m_StateSprites, m_DragModeSprites, m_TouchModeSprites; // on and off
  Ref<Button> m_ButtonSound, m_ButtonMusic, m_ButtonVibrate, m_ButtonChatBalloon, m_ButtonTouchMode, m_ButtonDragMode,
      m_ButtonLoginFB, m_ButtonServerAccount, m_ButtonNewAccount, m_ButtonGiftCode;
  Ref<Object> m_LoadingEffect, m_PanelConfirm, m_PanelGiftCode;
  Ref<Text> m_LabelFBButton, m_LevelDevice, m_LevelServer, m_TextGemDevice, m_TextGemServer, m_TextGoldDevice,
      m_TextGoldServer, m_TextGiftCode;
};
