#pragma once

#include <deque>

#include "combat/entities/HPBar.h"

enum class CharacterSize;

// Lends HP bars. A level fills the pool once; when all are out, a character goes without.
class HpBarManager : public Component {
 public:
  FIELDS(Component)
  static HpBarManager* Instance(); // made on first use in a scene

  void Init(int amount);
  HPBar* PullHpBar(CharacterSize size) { return PullHpBar(int(size)); }
  HPBar* PullHpBar(int size); // null when none is free
  void PushHpBar(HPBar* bar);

  void Created() override;

 private:
  std::deque<Ref<HPBar>> m_FreeHpBarList;
  std::vector<Ref<HPBar>> m_CurrentHpBarList; // on loan
};
