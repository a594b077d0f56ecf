#pragma once

#include "core/UICanvas.h"

enum class SatelliteState;

// The display over a battle: bars, buttons, warnings and banners. Ship, weapons and hub tell it what to show.
class PanelIngame : public UICanvas {
 public:
  FIELDS(UICanvas, m_HUDInfo)

  void ShowHUD(bool isShow);
  void UpdateBorder(); // the world's side borders, to the edges of the play area
  void ShowDestroyedEnemy(bool isShow);
  void ShowPanelWaitStage(bool isOn);
  void ActivePowerCoreTutorial(bool isActive);
  void ShowUIHPBossBar(bool isShow);
  void ShowArmorBar(bool isShow);
  void ActiveAllTool(bool isActive);
  void OnOnOffEditor();
  void SetupEvent();

  void SetCurrentHpBar(double percentage); // 0 to 100
  void UpdateArmorBar();
  void SetCurrentArmorBar(double share); // 0 to 1
  void SetupMaxBooster(int max);
  void UpdateBoosterBar(int booster);
  void ChangeBoosterMode(int mode); // 1 normal, 2 super
  void UpdateUltimate(int mainShipID, int rank);
  void UpdateUltimateState(SatelliteState state);
  void ActiveShieldTime(bool isActive);
  void SetShieldTimePer(int percent);
  void SetSkillCooldownTime(double share); // left, 0 to 1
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
  void ChangeStateSkillButton(bool isShow, Vec2 position);
  void SetHoldingButtonLeftBar(bool isHolding);
  void OnConfirmQuit();
  void OnWin();
  void ShowBlackPanel(bool isShow);

  void ShowBossWarningEffect();
  void ShowWarning();
  void TurnOnPvPWarning(bool isWin);
  void TurnOffPvPWarning();
  void ShowWin();
  void ShowLose();
  void HideWinEffect();
  void HideDefeatEffect();

  Ref<Object> m_HUDInfo; // hidden while a result covers the battle
};
