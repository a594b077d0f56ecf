#pragma once

#include "engine/Component.h"

class Fighter;
enum class TRIAL_TYPE;

// Owns the ship of a battle scene: builds it from the profile's machines and turns the finger into control. Its
// first frame starts the level.
class Player : public Component {
 public:
  FIELDS(Component, m_Fighter)

  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;

  void Init(int mainID, int powerCoreID, int subID, TRIAL_TYPE trialType);
  void Explode();
  void Revive();
  double GetMaxSuperTime() const;
  double GetCurrentSuperTime() const;
  void ActiveSkill();
  ::Fighter* Fighter() const { return m_Fighter.Get(); }

  Ref<::Fighter> m_Fighter;

 private:
  void OnInput();
};
