/*
 * Declares the boards on top of two templates, each with the row type that it fills. A board
 * overrides how its records are requested and, where needed, how they are arranged. Those built on
 * Leaderboard draw the player's own entry in ShowOwn, while those built on SingleListBoard return
 * a record for him from Unlisted.
 */
#pragma once

#include <array>

#include "social/RankingBoard.h"

class UIProgressBar;

// The six leaderboards.

class PopupGameRankingBoard : public Leaderboard<GameRankingPlayerItem> {
 protected:
  void Request(int list) override;
  void Arrange(std::vector<Record>& records, int list) override;
  void ShowOwn() override;
};

// Of the duels, with the player's own record above it.
class PopupRankingBoard : public Leaderboard<RankingPlayerItem> {
 public:
  FIELDS(RankingBoard, IconRank, PvPNameText, PvPWinrateText, PvPPointText, PvPTopRankText, m_RankProgressBar,
         m_TextRankName)

 protected:
  void Request(int list) override;
  // Keeps the order that came in and notes the points of the first record, which Standing compares
  // with the player's own. The records mustn't be empty, and the list must be 0 or 1.
  void Arrange(std::vector<Record>& records, int list) override { m_FirstPoints[size_t(list)] = records[0].pPoint; }
  void ShowOwn() override;

 private:
  std::string Standing() const;

  Ref<Image> IconRank;
  Ref<Text> PvPNameText, PvPWinrateText, PvPPointText, PvPTopRankText, m_TextRankName;
  Ref<UIProgressBar> m_RankProgressBar;
  // Both are 0 until their list has been arranged.
  std::array<int, 2> m_FirstPoints{}; // of the best player in each list
};

class PopupArenaRank : public SingleListBoard<ArenaRankingItem> {
 protected:
  void Request(int list) override;
  void Arrange(std::vector<Record>& records, int list) override;
  // The values follow the order of the record's fields, with zeros for the results.
  Record Unlisted() const override { return {OwnID(), 0, 0, OwnProfile()}; }
};

class PopupAlienRank : public SingleListBoard<AlienRankingItem> {
 public:
  FIELDS(RankingBoard, m_PanelRewards)
  HANDLERS(RankingBoard, OnOpenRewards, OnCloseRewards)
  void OnOpenRewards() { m_PanelRewards->SetActive(true); }
  void OnCloseRewards() { m_PanelRewards->SetActive(false); }

 protected:
  void Request(int list) override;
  Record Unlisted() const override;

 private:
  Ref<Object> m_PanelRewards;
};

class PopupBossRank : public SingleListBoard<BossRankingPlayerItem> {
 protected:
  void Request(int list) override;
  void Arrange(std::vector<Record>& records, int list) override;
  Record Unlisted() const override;
};

// Nobody counts the kills of all players yet: the board says that its list is empty.
class PopupEventKillEnemy : public SingleListBoard<EventKillEnemyRankingPlayerItem> {
 protected:
  // Gives the empty answer at once, without asking a server.
  void Request(int list) override { LoadData(list, nullptr); }
  void Arrange(std::vector<Record>& records, int list) override;
  Record Unlisted() const override;
};
