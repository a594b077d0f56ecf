#pragma once

#include "combat/entities/RolledLooks.h"
#include "engine/Component.h"

// The body of a boss leans into its way aside, and what stands high on it moves across it.
class BossLean : public Component {
 public:
  FIELDS(Component, m_High)
  void FirstFrame() override;
  void EachFrame() override;

 private:
  Routine DrawAhead();

  std::vector<Ref<Object>> m_High;
  std::vector<double> m_Places; // of those, while it flies straight
  RolledLooks m_Looks;
  double m_Lean = 0, m_LastX = 0;
};
