/*
 * Reads, writes and updates small progress records: the stars of a level, the stages of a
 * challenge boss, the kills in an event. Parse and ToString walk the grid in the same order,
 * difficulty first and star second, so the two must change together.
 */
#include "profile/SavedRecords.h"

#include <algorithm>
#include <numeric>

#include "engine/Ref.h"
#include "profile/PlayMode.h"

bool LevelStars::Parse(const std::string& text) {
  // Checked before a star is touched, so a refused text leaves the grid as it was. An empty text
  // passes and changes nothing.
  if (text.size() > 9 || !std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; })) return false;
  // The digit at index 5 lands in stars[1][2].
  for (size_t i = 0; i < text.size(); ++i) stars[i / 3][i % 3] = text[i] == '1';
  return true;
}

std::string LevelStars::ToString() const {
  std::string text;
  for (const auto& mode : stars)
    for (const int star : mode) text += star ? '1' : '0';
  return text;
}

void LevelStars::SetStarByMode(int index, bool isCompleted, GameMode mode) {
  At(At(stars, size_t(mode)), size_t(index)) = isCompleted;
}

const std::array<int, 3>& LevelStars::GetStarByMode(GameMode mode) const { return At(stars, size_t(mode)); }

int LevelStars::GetTotalStarByMode(GameMode mode) const {
  const std::array<int, 3>& earned = GetStarByMode(mode);
  return std::accumulate(earned.begin(), earned.end(), 0);
}

int LevelStars::GetTotalStar() const {
  return GetTotalStarByMode(GameMode::NORMAL) + GetTotalStarByMode(GameMode::HARD) +
         GetTotalStarByMode(GameMode::CRAZY);
}

void ChallengedBoss::Unlock() {
  if (n == -1) n = 0;
}

void ChallengedBoss::Defeat(GameMode mode) {
  (mode == GameMode::NORMAL ? n : mode == GameMode::HARD ? h : c) = 1;
  // The next difficulty opens only from -1, so beating a boss again can't undo a later win. From
  // n=0, h=-1, c=-1 a normal win gives 1, 0, -1, and a hard one then 1, 1, 0.
  if (n == 1 && h == -1)
    h = 0;
  else if (h == 1 && c == -1)
    c = 0;
}

bool ChallengedBoss::IsUnlocked(GameMode mode) const {
  switch (mode) {
    case GameMode::NORMAL: return n != -1;
    case GameMode::HARD: return n == 1;
    case GameMode::CRAZY: return h == 1;
  }
  return false;
}

bool ChallengedBoss::IsDefeated(GameMode mode) const {
  return (mode == GameMode::NORMAL ? n : mode == GameMode::HARD ? h : c) == 1;
}

int ChallengedBoss::GetMedal() const { return c == 1 ? 3 : h == 1 ? 2 : n == 1 ? 1 : 0; }

void KilledEventBoss::Init(int id) {
  eventID = id;
  killedBoss.assign(5, 0);
}
// Bosses count from 1, and the list has no places until Init or a loaded record fills it.
void KilledEventBoss::Kill(int boss) { At(killedBoss, size_t(boss - 1)) = 1; }
