#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "online/UserProfile.h"

// A player's row on a leaderboard: his place, his name and country, and what the board counts. A tap opens his card.
class RankingRow : public Component {
 public:
  FIELDS(Component, RankNo, PlayerName, Flag, FBAvatar, Background, IconRankBackground, backgrounds,
         iconRankBackgrounds, m_OtherTint)
  HANDLERS(Component, ShowProfile)
  void ShowProfile();
  void SetPlace(const std::string& place) { RankNo->Set(place); }

 protected:
  // `rank` is "..." for a player who isn't on the board. Such a row opens no card.
  void Show(const std::string& rank, const std::string& id, const std::string& name, const std::string& country,
            const UserProfile& up);
  template <class Record>
  void Show(const std::string& rank, const Record& record) {
    Show(rank, record.id, record.up.pName, record.up.ccode, record.up);
  }

 private:
  Ref<Text> RankNo, PlayerName;
  Ref<Image> Flag, FBAvatar, Background, IconRankBackground;
  std::vector<Picture> backgrounds, iconRankBackgrounds; // of the first three places; the last one for all others
  Color m_OtherTint;                                     // of the others' rank number
  std::string m_ID, m_Name, m_Country;
  UserProfile m_Profile;
  bool m_HasCard = false;
};

class GameRankingPlayerItem : public RankingRow {
 public:
  using Record = GameRankUserJson;
  FIELDS(RankingRow, Level, StarCollected, BestEndlessArchived)
  void Setup(const std::string& rank, const Record& record);

 private:
  Ref<Text> Level, StarCollected, BestEndlessArchived; // the last one shows the medals
};

class RankingPlayerItem : public RankingRow {
 public:
  using Record = PvPRankUserJson;
  FIELDS(RankingRow, RankIcon, WinRate, PvPPoint)
  void Setup(const std::string& rank, const Record& record);

 private:
  Ref<Image> RankIcon;
  Ref<Text> WinRate, PvPPoint;
};

class ArenaRankingItem : public RankingRow {
 public:
  using Record = ArenaObjectRanking;
  FIELDS(RankingRow, DamageDealed, m_TextLose)
  void Setup(const std::string& rank, const Record& record);

 private:
  Ref<Text> DamageDealed, m_TextLose; // wins and losses
};

class AlienRankingItem : public RankingRow {
 public:
  using Record = AlienObjectRanking;
  FIELDS(RankingRow, AlienStarText, AlienCoinText)
  void Setup(const std::string& rank, const Record& record);

 private:
  Ref<Text> AlienStarText, AlienCoinText;
};

class BossRankingPlayerItem : public RankingRow {
 public:
  using Record = BossEventDamageRanking;
  FIELDS(RankingRow, DamageDealed)
  void Setup(const std::string& rank, const Record& record);

 private:
  Ref<Text> DamageDealed;
};

class EventKillEnemyRankingPlayerItem : public RankingRow {
 public:
  using Record = EventKillJson;
  FIELDS(RankingRow, DamageDealed)
  void Setup(const std::string& rank, const Record& record);

 private:
  Ref<Text> DamageDealed; // kill points
};
