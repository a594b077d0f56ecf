#pragma once

#include <array>

#include "ui/base/Widgets.h"

#include "profile/PlayMode.h"
#include "ui/base/UICanvas.h"

// The campaign's map in a popup of its own. It takes the main menu's map over at its first opening.
class PopupCampaignMode : public UICanvas {
 public:
  FIELDS(UICanvas, m_PanelCampaignMode)
  HANDLERS(UICanvas, Setup, OnSelectLevel)
  void Setup();
  void OnSelectLevel();

 private:
  Ref<Object> m_PanelCampaignMode, m_PanelCampaignView;
};

// Chooses a boss that was beaten in the campaign, for a fight in a difficulty that it opens.
class PopupChallengeBossMode : public UICanvas {
 public:
  FIELDS(UICanvas, m_ImageBoss, m_BossGroupAnimator, m_ImageLock, m_TextUnlockCondition, m_TextWorld, m_TextMode,
         m_ButtonBack, m_ButtonNext, m_ButtonsMode, m_SelectedButtonEffect, m_EffectHard, m_EffectCrazy, m_Checkers)
  HANDLERS(UICanvas, Setup, OnNextBoss, OnBackBoss, OnSelectMode, OpenGame, OnClickClose)

  // The world of its page, which is the one that was looked at last.
  static int SelectedBoss();

  void Enabled() override;
  void OnBack() override { OnClickClose(); }
  void Setup();
  void OnNextBoss() { ShowPage(m_SelectedBoss + 1); }
  void OnBackBoss() { ShowPage(m_SelectedBoss - 1); }
  void OnSelectMode(int mode); // 1 normal, 2 hard, 3 crazy
  void OpenGame();
  void OnClickClose();

 private:
  void ShowPage(int boss);
  void ShowModes();
  GameMode Chosen() const;

  int m_SelectedBoss = 1;
  Ref<Image> m_ImageBoss;
  Ref<Animator> m_BossGroupAnimator;
  Ref<Object> m_ImageLock, m_SelectedButtonEffect, m_EffectHard, m_EffectCrazy;
  Ref<Text> m_TextUnlockCondition, m_TextWorld, m_TextMode;
  Ref<Button> m_ButtonBack, m_ButtonNext;
  std::vector<Ref<Button>> m_ButtonsMode; // by difficulty
  std::vector<Ref<UIChecker>> m_Checkers;
};
