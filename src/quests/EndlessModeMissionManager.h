#pragma once

#include "quests/QuestRow.h"

// The ladder of the endless mode: so many enemies over all flights for gold, and then more for more.
class EndlessModeMissionManager : public QuestRow {
 public:
  FIELDS(QuestRow, m_TextMission)
  HANDLERS(QuestRow, OnClaim)

  void Enabled() override { LoadMission(); }
  void LoadMission();
  void OnClaim();

 private:
  Ref<Text> m_TextMission;
};
