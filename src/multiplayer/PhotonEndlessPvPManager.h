#pragma once

#include "engine/Component.h"

class Enemy;
enum class EnemyType;

// The referee of a duel: how strong its enemies are by now, and the points of the player's kills.
class PhotonEndlessPvPManager : public Component {
 public:
  FIELDS(Component)
  static PhotonEndlessPvPManager* Instance(); // null outside duels
  void Created() override;
  void UpdatePvpMatchPoint(EnemyType type, int point, bool isBoss);

  double currentHPRatio = 1; // of the enemies that come into play
  int m_MatchPoint = 0;

 private:
  void CountKill(Enemy& enemy);
};
