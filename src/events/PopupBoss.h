#pragma once

#include "ui/base/UICanvas.h"

// The ways to fight bosses: those of the worlds again, those of the season, and together with others.
class PopupBoss : public UICanvas {
 public:
  FIELDS(UICanvas)
  HANDLERS(UICanvas, SelectChallengeBoss, SelectRandomPlayer, SelectMultiPlayer, SelectChallengeHalloweenBoss)

  void SelectChallengeBoss();
  void SelectRandomPlayer();
  void SelectMultiPlayer();
  void SelectChallengeHalloweenBoss(); // that of the season
  void OnClose() override;             // back to the campaign
};
