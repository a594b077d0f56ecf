/*
 * Splits the settings popup into handlers for the player's taps and private refreshers that bring
 * the widgets in line with the hub, the profile and the services. It keeps no copy of any setting:
 * its members are widgets and pictures, and values are read anew at each refresh. A conflict
 * between two player records is opened by an event or by Setup and ended by one of the three
 * Confirm methods.
 */
#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/UICanvas.h"

// A forward declaration is enough, since the header only passes a pointer.
class PlayerProfile;

// The switches, the language, the social network and gift codes.
class PopupSettings : public UICanvas {
 public:
  FIELDS(UICanvas, m_StateSprites, m_ButtonChatBalloon, m_ButtonLoginFB, m_LabelFBButton, m_LoadingEffect,
         m_PanelConfirm, m_LevelDevice, m_LevelServer, m_TextGemDevice, m_TextGemServer, m_TextGoldDevice,
         m_TextGoldServer, m_ButtonServerAccount, m_ButtonNewAccount, m_ButtonGiftCode, m_TextGiftCode, m_PanelGiftCode)
  HANDLERS(UICanvas, Setup, OnChatBalloon, OnLogin, OnShowGiftCode, OnCloseGiftCode, OnOpenGiftCode, OnOpenFanpage,
           ConfirmServer, ConfirmDevice, ConfirmNewAccount)

  void Created() override;
  // Also puts the panels back: gift codes closed, the account choice open only if still pending.
  void Setup();

  void OnChatBalloon();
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
  void UpdateChatBalloon();
  void UpdateFacebookButtonState();
  void UpdateGiftCode();
  void TurnOnLoading() { ShowLoading(true); }
  void TurnOffLoading() { ShowLoading(false); }
  void ShowLoading(bool isLoading);
  void ShowConfirmServerAccountPopup();
  void ShowConfirmNewAccountPopup();
  // Null means that the cloud holds no record. The pointer is read during the call and not kept.
  void ShowConflict(const PlayerProfile* cloud);
  void EndConflict();

  std::vector<Picture> m_StateSprites; // on and off
  Ref<Button> m_ButtonChatBalloon, m_ButtonLoginFB, m_ButtonServerAccount, m_ButtonNewAccount, m_ButtonGiftCode;
  Ref<Object> m_LoadingEffect, m_PanelConfirm, m_PanelGiftCode;
  Ref<Text> m_LabelFBButton, m_LevelDevice, m_LevelServer, m_TextGemDevice, m_TextGemServer, m_TextGoldDevice,
      m_TextGoldServer, m_TextGiftCode;
};
