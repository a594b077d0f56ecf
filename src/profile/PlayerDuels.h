/*
 * Keeps the player's duel record, friend list and blocked ids, with the saved part in SavedDuels
 * and the work on it in PlayerDuels. Wins, losses and rate are saved as texts but counted as
 * doubles, so LoadDuelRecord has to fill the doubles before a result is booked. SavePvPInformation
 * books a duel as lost at its start, and a later win or TakeBackDuel lifts that loss. Both end in
 * SaveDuelRecord, which renews the texts, the level and the icon and then saves.
 */
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/Fields.h"

struct ArenaMatch;
struct PlayerFriend;
enum class BettingMode;

// The duel record, friends and the arena run.
struct SavedDuels {
  static const std::array<int, 15> pvpLevelList; // points at which the levels begin

  std::string m_pvp_name;
  // The level counts from 1 and the icon from 0, so level 3 goes with icon 2.
  int m_pvp_level = 1, m_pvp_point = 0, m_rank_icon_id = 0;
  std::string m_win_rate_string = "0", m_pvp_lose_string = "0", m_pvp_win_string = "0";
  int m_PvPRank = 1;
  std::vector<std::shared_ptr<PlayerFriend>> m_PlayerFriends;
  std::vector<std::string> m_PlayerBlocked;
  std::shared_ptr<ArenaMatch> m_ArenaMatch;
  RECORD(m_pvp_name, m_pvp_level, m_pvp_point, m_rank_icon_id, m_win_rate_string, m_pvp_lose_string, m_pvp_win_string,
         m_PvPRank, m_PlayerFriends, m_PlayerBlocked, m_ArenaMatch)

  void Repair(); // brings what was read within its limits
};

class PlayerDuels : public SavedDuels {
 public:
  void SavePvpName(const std::string& name) { m_pvp_name = name; }
  void SavePvPInformation(int pvpPoint, bool isWin); // a duel is booked as lost when it begins
  void TakeBackDuel();                               // the one that has begun: nobody has come
  int UpPvPLevelByPvPPoint(int pvpPoint);
  double GetWinRate() const { return m_win_rate; }
  double GetProgressRank() const;
  std::string GetProgressRankString() const;
  void UpPvPRankIDIconByPvPLevel(int level);
  int GetPvpRank() const { return m_PvPRank; }
  BettingMode GetBettingMode() const { return m_PvPBettingMode; }
  void SetBettingMode(BettingMode mode) { m_PvPBettingMode = mode; }

  // Friends.
  void AddFriend(const PlayerFriend& playerFriend);
  void DeleteFriend(const std::string& id);
  void SortFriends(); // by the messages exchanged
  std::shared_ptr<PlayerFriend> GetFriendByID(const std::string& id) const;
  // This is the live list, so adding, deleting or sorting friends changes it under a loop that
  // runs over it.
  const std::vector<std::shared_ptr<PlayerFriend>>& GetFriends() const { return m_PlayerFriends; }
  std::vector<std::string> GetFriendIDs() const;
  std::string GetFriendNameByID(const std::string& id) const;
  bool CheckFriendExist(const std::string& id) const { return GetFriendByID(id) != nullptr; }
  void IncreaseMessageByID(const std::string& id);
  void UpdateLastMessage(const std::string& id, const std::string& message);
  void AddBlock(const std::string& id);
  bool CheckFriendBlocked(const std::string& id) const;

 protected:
  void SaveDuelRecord();
  void LoadDuelRecord();

  // Not saved.
  double m_pvp_win = 0, m_pvp_lose = 0, m_win_rate = 0;
  BettingMode m_PvPBettingMode{};
};
