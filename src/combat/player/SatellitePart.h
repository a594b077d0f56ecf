#pragma once

#include <vector>

#include "combat/entities/CharacterPart.h"

class Satellite;
struct Formation;

enum class SatelliteState { INACTICE, EXECUTING, CHARGING, FULL_CHARGE };

// The ultimate of a ship of the highest ranks. It charges for twenty seconds; then, at a tap, satellites fly around the
// ship for ten seconds and fire in its place, and are thrown at the enemies in the end.
class SatellitePart : public CharacterPart {
 public:
  FIELDS(CharacterPart)
  void init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition) override;
  void ChangePart(int id, int level, int rank, double value1, double value2) override;
  void EachFrame() override;

  double GetChargingProgress() const; // 0 to 1
  bool IsFullCharge() const { return GetChargingProgress() >= 1; }
  void StartUltimate();
  void ReleaseSatellite(); // when the ship dies

 private:
  void ChangeState(SatelliteState state);
  void Charge(); // or rest, when the rank is too low
  void InitSatelliteTeam();
  void ClearSatellite(); // throws them away

  const Formation* m_Formation = nullptr; // none: this ship has no satellites
  SatelliteState m_CurrentSatelliteState = SatelliteState::INACTICE;
  double m_CurrentChargingPoint = 0, m_CurrentExecutingTime = 0; // seconds
  std::vector<Ref<Satellite>> m_Satellites;
};
