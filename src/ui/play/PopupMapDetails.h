#pragma once

#include "ui/play/MissionRow.h"

#include "profile/PlayMode.h"
#include "ui/base/UICanvas.h"

class UICompanions;
class UISuperPrebooster;

// The last screen before a level, in every play mode: what waits there, which ship flies, and what it takes along.
// Whoever opens it has stored the play mode and the level in the player's record. Its Play button starts all of them.
class PopupMapDetails : public UICanvas {
 public:
  FIELDS(UICanvas, m_LabelTitle, m_ModePanels, m_Missions, m_AlienMissions, _ButtonNormalMode, _ButtonHardMode,
         _ButtonCrazyMode, _ButtonHardModeLock, _ButtonCrazyModeLock, _PanelLifeCost, m_TextLifeCost, buttonDoubleGold,
         buttonMagnet, _ButtonSelect, m_MainShips, m_Tails, m_SubShip, m_Companions, m_ShieldAura, ssEffectMainShip,
         ssEffectSubShip1, ssEffectSubShip2, m_ButtonPreBoosters, m_ButtonAddPreBoosters, m_LabelPreBoosterInfo,
         m_UISuperBoosters, m_LabelBossWorld, m_LabelBossMode, m_ImageBossModeIcon, _SpriteBossModeIcons, m_BossBonus,
         m_TextBossBonus, _Blocker, _ConsumeLifeEff, LoadingEffect)
  HANDLERS(UICanvas, Setup, OnPlay, OnReselect, OnSelectPart, OnSelectLockedMode, NormalModeSelect, HardModeSelect,
           CrazyModeSelect)

  void Created() override;
  void EachFrame() override;
  void Disabled() override;
  void AppPaused(bool isPaused) override;
  void OnClose() override;
  void OnStartOpen() override; // the second of two quick taps must not reach Play, which comes up under the finger
  void OnOpened() override;

  void Setup();
  void UpdateBossBonus();
  void UpdatePreBooster();
  void UpdateSuperPrebooster();
  void UpdateEffect(); // the glow of high ranks, which would lie over a popup on top
  void NormalModeSelect() { SelectMode(GameMode::NORMAL); }
  void HardModeSelect() { SelectMode(GameMode::HARD); }
  void CrazyModeSelect() { SelectMode(GameMode::CRAZY); }
  void OnSelectLockedMode();
  void AddPreBooster(int index);
  void UsePreBooster(int index) { ChoosePreBooster(index, true); }
  void UnUsePreBooster(int index) { ChoosePreBooster(index, false); }
  void OnReselect();
  void OnSelectPart() { OnReselect(); }
  void ClearBullet();
  void SetActiveLifeCostPanel(bool isActive);
  Image* GetMainShipImage(int id) const; // the first one when there is none for the ship

  // The launch.
  void OnPlay();
  void OnPlayLevel(); // a campaign or alien level, at once
  void OnStartCampaignMode();
  void OpenBossMode() { StartMode(PlayMode::PM_BOSS_MODE); }
  void OnStartEndlessMode() { StartMode(PlayMode::PM_ENDLESS); }
  void OnStartEndlessPvPMode() { StartMode(PlayMode::PM_PVP); }
  void OnStartEndlessArenaPvPMode() { StartMode(PlayMode::PM_PVP_ARENA); }
  void OnStartEndlessEditorMode() { StartMode(PlayMode::PM_ENDLESS_EDITOR); }
  void OpenBossEventMode() { StartMode(PlayMode::PM_BOSS_EVENT); }
  void OnStartChristmas() { StartMode(PlayMode::PM_BOSS_EVENT_CHRISTMAS); }
  void OnStartCoopMode() { OnClose(); } // the match itself is started by its room
  void OnStartLostRingEvent() { StartMode(PlayMode::PM_EVENT_LOST_RING); }
  void OnStartHalloweenEvent() { StartMode(PlayMode::PM_EVENT_HALLOWEEN); }
  void OnStartWeeklyEvent() { StartMode(PlayMode::PM_EVENT_DARK_RISE); }
  virtual void OnJoinedLobby() { LoadingEffect->SetActive(false); }

 private:
  void ShowBoss();
  void LoadModes();
  void LoadMissions();
  void LoadAlienMissions();
  void LoadShips();
  void SelectMode(GameMode mode);
  void ChoosePreBooster(int index, bool isUsing);
  void TogglePreBooster(int index);
  Routine ShowPreBoosterInfo(int index);
  void StartMode(PlayMode mode);
  void FlyLife(std::string scene);
  void GoTo(const std::string& scene);
  void AskForLives();
  void Reconnect();

  bool IsPlay = false; // a start has begun
  GameMode _GameModeCurrent = GameMode::NORMAL;
  int _modeMaxCurrent = 1, _IndexLevelCurrent = 1, mainShipRank = 1, subShipRank = 1;
  RoutineHandle m_InfoRoutine;

  Ref<Text> m_LabelTitle, m_TextLifeCost, m_LabelPreBoosterInfo, m_LabelBossWorld, m_LabelBossMode, m_TextBossBonus;
  Ref<Object> m_ModePanels, _PanelLifeCost, m_BossBonus, _Blocker, LoadingEffect, ssEffectMainShip, ssEffectSubShip1,
      ssEffectSubShip2, buttonDoubleGold, buttonMagnet; // the whole slots
  MissionRows m_Missions, m_AlienMissions;
  Ref<Button> _ButtonNormalMode, _ButtonHardMode, _ButtonCrazyMode, _ButtonHardModeLock, _ButtonCrazyModeLock,
      _ButtonSelect;
  std::vector<Ref<Image>> m_MainShips, m_SubShip; // one for each main ship; the two wingmen
  std::vector<Ref<Object>> m_Tails;               // the engines' flames of the main ships
  Ref<UICompanions> m_Companions;
  Ref<Image> m_ShieldAura, m_ImageBossModeIcon;
  std::vector<Picture> _SpriteBossModeIcons;
  std::vector<Ref<Button>> m_ButtonPreBoosters, m_ButtonAddPreBoosters; // by PreBoosterType
  std::vector<Ref<UISuperPrebooster>> m_UISuperBoosters;                // shield and boom
  Ref<Rect> _ConsumeLifeEff;
};
