#pragma once

#include <string>
#include <vector>

#include "ui/base/Widgets.h"

enum class GameMode;
enum class PlayMode;

// Chooses what to play: a row of modes, and below it the page of the chosen one. The campaign's page has a button for
// each difficulty that the selected level offers.
class UISelectPlayModeController : public Component {
 public:
  FIELDS(Component, m_ButtonCampagin, m_ButtonEndless, m_ButtonPvP, m_ButtonPVPArena, m_ButtonBossMode, _PanelCampaign,
         _PanelEndless, _PanelPvP, _PanelPVPArena, pgbem, _PanelPVPInfo, _ButtonNormalMode, _ButtonHardMode,
         _ButtonCrazyMode, _SpriteNormalMode, _SpriteHardMode, _SpriteCrazyMode, ConnectObjects, _PanelWarning,
         _LabelWarning, PvPMark, BossMark, BossNotification, ButtonPlayCampaign)

  void FirstFrame() override;
  void Enabled() override;

  void OnChangeToCampaignMode();
  void OnChangeToEndlessMode();
  void OnChangeToPvPMode();
  void OnChangeToPVPArena();
  void OnChangeBossEventMode();
  void OnChangeToBossMode();

  void UpdateViewByGameMode(); // shows the difficulty that is stored for the selected level
  void OnModeSelect(int mode); // 1 normal, 2 hard, 3 crazy
  void SetGameModeMax(int modeMax) { _modeMaxCurrent = modeMax; }
  void Warning(const std::string& text);

  void DisableTouchButton() { SetInteractable(false); }
  void EnableTouchButton() { SetInteractable(true); }

 private:
  struct Entry {
    PlayMode mode;
    Ref<UIButton> button;
    Ref<Object> page;
    void (UISelectPlayModeController::*choose)();
  };
  std::vector<Entry> Entries() const; // in the order of their buttons
  bool ChangeTo(PlayMode mode);       // false, and a message, when the player can't play it yet
  void CheckAlert();
  void CheckBossData();
  void UpdatePlayModeState();
  void CheckingTutorialGameMode();
  void SetInteractable(bool isInteractable);
  void OnUpdateGameMode(GameMode mode);
  Routine ShowWarning();

  Ref<UIButton> m_ButtonCampagin, m_ButtonEndless, m_ButtonPvP, m_ButtonPVPArena, m_ButtonBossMode;
  Ref<Object> _PanelCampaign, _PanelEndless, _PanelPvP, _PanelPVPArena, pgbem, _PanelPVPInfo, _PanelWarning, PvPMark,
      BossMark, BossNotification, ButtonPlayCampaign;
  std::vector<Ref<Object>> ConnectObjects; // a mark for each mode, on the chosen one
  Ref<Button> _ButtonNormalMode, _ButtonHardMode, _ButtonCrazyMode;
  std::vector<Picture> _SpriteNormalMode, _SpriteHardMode, _SpriteCrazyMode; // open, chosen, locked
  Ref<Text> _LabelWarning;
  int _modeMaxCurrent = 1; // how many difficulties are open
};
