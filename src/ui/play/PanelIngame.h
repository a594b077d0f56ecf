#pragma once

#include <string>

#include "engine/Object.h"
#include "profile/PlayMode.h"
#include "ui/base/UICanvas.h"
#include "ui/play/PanelIngameWidgets.h"

class UIPvPWarning;
class UITutorialHand;

// The display over a battle: bars, buttons, warnings and banners. Ship, weapons and hub tell it what to show. Three
// things it does itself: it pauses, it slows time down while no finger is on the screen, and it spends the super
// boosters that the player brought along.
class PanelIngame : public UICanvas {
 public:
  FIELDS(UICanvas, m_SuperBarGroup, m_NormalBarGroup, m_ButtonPause, m_ButtonConfirmQuit, m_BackgroundImage,
         m_BlackPanel, m_SuperBarImage, m_SkillButtonImage, m_SkillCooldownButtonImage, m_ImageEventItemImage,
         m_LabelGold, m_IconGold, m_LabelShieldAmount, m_LabelBoomAmount, m_ButtonSkill, m_ButtonSuperShield,
         m_ButtonSuperBoom, m_PanelDestroyedEnemy, m_UITutorialHand, m_UIPvPWarning, m_UIHpBar, m_DefeatEffect,
         m_WinEffect, m_LeftBorder, m_RightBorder, m_ButtonSkillLeftPosition, m_ButtonShieldLeftPosition,
         m_ButtonBoomLeftPosition, m_ShieldTime, m_PowerCoreTutorial, m_UIArmorBar, uiEventItemAmount,
         textEventItemAmount, m_UIIngameBooster, m_UIStartingLevel, m_UIUltimateCharge, m_HUDInfo, m_PanelAlienState,
         m_BossWarningPrefab, m_BossWarningPrefabNoText, m_EffectEarningEventPointPrefab, m_PanelEditor,
         m_HPProgressbarDOTWEEN, ExpTool)
  HANDLERS(UICanvas, OnPause, OnConfirmQuit, OnActiveSkill, OnActiveSuperShield, OnActiveSuperBoom, OnWin,
           OnOnOffEditor, ActiveAllTool, SetHoldingButtonLeftBar)

  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  void AppPaused(bool isPaused) override;

  void ShowHUD(bool isShow);
  void UpdateBorder(); // the world's side borders, to the edges of the play area
  void ShowDestroyedEnemy(bool isShow) { m_PanelDestroyedEnemy->SetActive(isShow); }
  void ShowPanelWaitStage(bool isOn); // where a match of three goes on
  void ActivePowerCoreTutorial(bool isActive) { m_PowerCoreTutorial->SetActive(isActive); }
  void ShowUIHPBossBar(bool isShow) { m_UIHpBar->SetActive(isShow); }
  void ShowArmorBar(bool isShow) { m_UIArmorBar->SetActive(isShow); }
  void ActiveAllTool(bool isActive) { ExpTool->SetActive(isActive); }
  void OnOnOffEditor() { m_PanelEditor->SetActive(true); }
  void SetupEvent();

  void SetCurrentHpBar(double percentage); // 0 to 100
  void UpdateArmorBar();
  void SetCurrentArmorBar(double share) { m_UIArmorBar->SetProgress(share); } // 0 to 1
  void SetupMaxBooster(int max) { m_UIIngameBooster->Setup(max); }
  void UpdateBoosterBar(int booster) { m_UIIngameBooster->UpdateBoosterBar(booster); }
  void ChangeBoosterMode(int mode); // 1 normal, 2 super
  void UpdateUltimate(int mainShipID, int rank);
  void UpdateUltimateState(SatelliteState state) { m_UIUltimateCharge->SetCurrentState(state); }
  void ActiveShieldTime(bool isActive);
  void SetShieldTimePer(int percent) { m_ShieldTime->SetShieldTimePer(percent); }
  void SetSkillCooldownTime(double share); // left, 0 to 1
  void ShowGold(Vec2 from);                // a coin on its way to the counter
  void UpdateEventItem();
  void SetEventEarningPoint(int amount, Vec2 position);

  void ShowPauseButton(bool isShow);
  void SetReadyPause(bool isReady);
  void OnPause();
  void ShowSkillButton(bool isShow);
  void ShowPvPQuitButton(bool isShow);
  void ShowSuperPreBooster(bool isShow);
  void UpdateSuperBoosterButton();
  void OnActiveSuperShield();
  void OnActiveSuperBoom();
  void TriggerTurorialBoomActive(bool isTrigger);
  void OnActiveSkill();
  void UpdateSkillButton();
  void ActiveSlowMode(bool isActive);
  void ChangeStateSkillButton(bool isShow, Vec2 position); // around the ship, or back to their places
  void SetHoldingButtonLeftBar(bool isHolding) { IsHoldingButtonLeftBar = isHolding; }
  void OnConfirmQuit();
  void OnWin();
  void ShowBlackPanel(bool isShow) { m_BlackPanel->SetActive(isShow); }

  void ShowBossWarningEffect(); // with its alarm, in a level that has a boss
  void ShowWarning();           // the picture alone, for a second
  void TurnOnPvPWarning(bool isWin);
  void TurnOffPvPWarning();
  void ShowWin() { ShowEnd(m_WinEffect); }
  void ShowLose();
  void HideWinEffect() { m_WinEffect->SetActive(false); }
  void HideDefeatEffect() { m_DefeatEffect->SetActive(false); }

  Ref<Object> m_HUDInfo; // hidden while a result covers the battle
  Ref<Animator> m_DefeatEffect, m_WinEffect;

 private:
  void ArrangeForMode();
  Routine FitBackground();
  Routine BecomeReady();
  Routine BringButtonsBack();
  void DangerStarts() { m_HPProgressbarDOTWEEN->Play("Danger", true); }
  void DangerEnds() { m_HPProgressbarDOTWEEN->Play("Safe"); }
  void HidePowerCoreTutorial() { ActivePowerCoreTutorial(false); }
  void Spend(SuperPreBoosterType type);
  void RunOn();
  void ShowBossWarning(double seconds);
  void ShowEnd(const Ref<Animator>& banner);

  Ref<Object> m_NormalBarGroup, m_SuperBarGroup, m_BlackPanel, m_PanelDestroyedEnemy, m_PowerCoreTutorial,
      m_PanelAlienState, m_PanelEditor, ExpTool;
  Ref<Object> m_IconGold, m_ButtonPause, m_ButtonConfirmQuit, m_ButtonSkill, m_ButtonSuperShield, m_ButtonSuperBoom;
  Ref<Rect> m_BackgroundImage, m_LeftBorder, m_RightBorder;
  Ref<Rect> m_ButtonSkillLeftPosition, m_ButtonShieldLeftPosition, m_ButtonBoomLeftPosition;
  Ref<Image> m_SuperBarImage, m_SkillButtonImage, m_SkillCooldownButtonImage, m_ImageEventItemImage;
  Ref<Text> m_LabelGold, m_LabelShieldAmount, m_LabelBoomAmount, textEventItemAmount;
  Ref<Animator> uiEventItemAmount, m_HPProgressbarDOTWEEN, m_BossWarningEffect;
  Ref<UITutorialHand> m_UITutorialHand;
  Ref<UIPvPWarning> m_UIPvPWarning;
  Ref<UIHpBar> m_UIHpBar;
  Ref<UIArmorBar> m_UIArmorBar;
  Ref<UIShieldTime> m_ShieldTime;
  Ref<UIIngameBooster> m_UIIngameBooster;
  Ref<UIStartingLevel> m_UIStartingLevel;
  Ref<UIIngameMainShipUltimate> m_UIUltimateCharge;
  Template m_BossWarningPrefab, m_BossWarningPrefabNoText, m_EffectEarningEventPointPrefab;
  int m_BoosterMode = 1;
  bool IsSlowMode = false, IsReadyPause = true, IsHoldingButtonLeftBar = false;
  Timer m_WarningTimer;
  RoutineHandle m_GettingReady;
};
