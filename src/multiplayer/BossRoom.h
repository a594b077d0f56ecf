#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Data.h"
#include "multiplayer/MatchRecords.h"

// The world boss, and what this player has done to it since the event began: the device keeps it from match to match.
struct BossEvent {
  std::shared_ptr<const BossInfor> m_bossInfor; // null until it is known
  double m_bossEventPoint = 0;                  // for which there are prizes
  int64_t m_bossEventPointPerEvent = 0;         // damage

  static BossEvent& Get();
  void Load();
  void Save() const;
};

// The room that all players of the world share while they fight one boss. An operator's console opens it; the panel
// sees it in its lobby, and the matches are played in it.
class BossRoom {
 public:
  // Its properties. The boss's hit points at the start travel as a text.
  static constexpr const char *EventId = "EventID", *EventName = "EventName", *EventBossName = "EventBossName",
                              *EventBossType = "EventBossType", *BossHPDefault = "BossHPDefault", *BossHP = "BossHP";
  static constexpr const char* kEnded = "Ended"; // the event's name when the boss is dead

  static Data Marks(const BossInfor& record);                               // by which a match finds the room
  static int64_t GetBossRoomByProperty(const Data& room, const char* name); // also from a text; -1 when it is none
  // By the device's clock. The first and the last moment belong to the event, but not for who starts a match.
  static bool IsOpen(const BossInfor* record, bool isStarting = false);

  // What a player has done to the boss since the event began.
  static void PublishDamage(int64_t damage);
  // Those who have hit it, the best first, each as a line.
  static std::string Board(size_t most);
};
