#pragma once

#include "engine/Controls.h"

class ArenaRewardManager;

// The arena's card in its lobby: how the run stands, its price, the next match, and its end with the reward.
class PhotonArenaGUIManager : public Component {
 public:
  FIELDS(Component, IMG_StreakIcon, List_StreakIconSprites, m_TextStreak, TXT_BestStreak, BTN_Retire, Txt_Claim,
         BTN_FindGame, Txt_Unlock, GO_Fee, List_LoseAlerts, arm)
  HANDLERS(Component, OnRetire, OnOpenRankingBoard)
  void LoadData(); // shows the run as it is now
  void OnRetire();
  void OnOpenRankingBoard();

 private:
  bool IsComplete() const;
  Routine ShowStreak();
  Routine ShowLosses();
  void OnClaim();

  Ref<Image> IMG_StreakIcon;
  std::vector<Picture> List_StreakIconSprites; // by wins
  Ref<Text> m_TextStreak, TXT_BestStreak, Txt_Claim, Txt_Unlock;
  Ref<Object> BTN_Retire, BTN_FindGame, GO_Fee;
  std::vector<Ref<Object>> List_LoseAlerts;
  Ref<ArenaRewardManager> arm;
  int winStreak = 0, totalLose = 0;
};
