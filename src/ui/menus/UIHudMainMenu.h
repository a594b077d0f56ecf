#pragma once

#include <vector>

#include "engine/Animator.h"
#include "engine/Controls.h"
#include "engine/Object.h"

// The bar along the top of the menus: what the player owns, the profile, the settings and the ways to gold and gems.
// Rewards fly to its icons, whose objects are named GoldPos, GemPos and StarPos for it.
class UIHudMainMenu : public Component {
 public:
  FIELDS(Component, m_LabelStar, m_LabelGold, m_LabelDiamond, m_LabelLevel, _btIapGold, _btIapGem, _btnSettings,
         _btnProfile, m_GoldAnimator, m_GemAnimator, m_StarAnimator, m_Canvas)

  void Created() override;
  void Enabled() override;
  void EachFrame() override;

  void UpdateGold();
  void UpdateDiamond();
  void UpdateTotalStar();
  void OnPreSetupProfile(); // the player's own picture, once the social network is linked
  void OnOpenIAP_TabGold();
  void OnOpenIAP_TabGem();
  void OnOpenSettings();
  void OnOpenProfile();
  void OnFloat(); // above the popups
  void OnHide();
  void EnableTouchButton() { SetShopsInteractable(true); }
  void DisableTouchButton() { SetShopsInteractable(false); }

 private:
  void SetShopsInteractable(bool isInteractable) {
    _btIapGold->IsInteractable = _btIapGem->IsInteractable = isInteractable;
  }
  void PingGold() { m_GoldAnimator->SetTrigger("Ping"); }
  void PingGem() { m_GemAnimator->SetTrigger("Ping"); }
  void PingStar() { m_StarAnimator->SetTrigger("Ping"); }

  Ref<Text> m_LabelStar, m_LabelGold, m_LabelDiamond, m_LabelLevel;
  Ref<Button> _btIapGold, _btIapGem, _btnSettings, _btnProfile;
  Ref<Animator> m_GoldAnimator, m_GemAnimator, m_StarAnimator;
  Ref<Canvas> m_Canvas;
};

// The lives, the time to the next one, and the way to more while there are few.
class UILife : public Component {
 public:
  FIELDS(Component, _TxtLife, _TxtHour, m_ButtonAdd, _LifeIcon, _SpriteLifeIcon)

  void Created() override;
  void Enabled() override { OnUpdateLife(); }
  void EachFrame() override;
  void OnUpdateLife();
  void OpenAskLife();

 private:
  Ref<Text> _TxtLife, _TxtHour;
  Ref<Button> m_ButtonAdd;
  Ref<Image> _LifeIcon;
  std::vector<Picture> _SpriteLifeIcon; // with lives, and without any
};

// Hides the lives of a player who has no end of them.
class UIPanelLife : public Component {
 public:
  FIELDS(Component, m_Content)
  void EachFrame() override;

 private:
  Ref<Object> m_Content;
};
