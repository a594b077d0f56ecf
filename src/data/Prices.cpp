// What the player's actions cost, and how the levels go on.
#include <stdexcept>

#include "data/GameData.h"
#include "data/Lookup.h"
#include "data/Row.h"
#include "engine/Random.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"
#include "profile/ProfileManager.h"

namespace {

int LevelsPassed() { return ProfileManager::Instance() ? ProfileManager::Instance()->GetLevelPass() : 0; }

struct EndlessPrice {
  int killed, gold, gems;
};

// Takes the last step whose kill count is reached, so the table must stay in ascending order. 600
// kills fall on the 500 step: 40000 gold or 125 gems.
EndlessPrice EndlessPriceOf(int killed) {
  static constexpr EndlessPrice kPrices[] = {{0, 5000, 50},       {100, 10000, 75},    {200, 15000, 100},
                                             {300, 25000, 100},   {500, 40000, 125},   {750, 60000, 150},
                                             {1000, 80000, 175},  {1500, 100000, 200}, {2000, 120000, 250},
                                             {2500, 150000, 300}, {3500, 175000, 400}, {5000, 200000, 500}};
  EndlessPrice price = kPrices[0];
  for (const EndlessPrice& step : kPrices)
    if (killed >= step.killed) price = step;
  return price;
}

}

void GameData::LoadBetGoldPrice() {
  m_BetGoldPrices.clear();
  ForEachRow(
      "GoldBoosterPrice",
      [this](const Row& row) {
        // A repeated level keeps its first price, since emplace never overwrites.
        if (!m_BetGoldPrices.emplace(row.Int("ID"), row.Int("Price", 0)).second)
          throw std::runtime_error("the level is there twice");
      },
      [](const Row& row, const std::string& failure) {
        return "Errr " + std::to_string(row.Index()) + " e " + failure;
      });
}

int GameData::GetBetPrice(int level) const {
  const int* price = Entry(m_BetGoldPrices, level);
  return price ? *price : 0;
}

BigNumber GameData::GetCampaignRevivePrice(int level, GameMode mode) {
  // Levels 1 and 2 both cost the minimum of 2000 before the mode's factor; level 30 in the mode of
  // value 1 costs 60000.
  return BigNumber(std::max(level * 1000, 2000)) * (int(mode) + 1);
}
BigNumber GameData::GetEndlessRevivePrice(int totalKilledEnemy) { return EndlessPriceOf(totalKilledEnemy).gold; }
BigNumber GameData::GetBossModeRevivePrice(int world, GameMode mode) {
  return BigNumber(world * 2500) * (int(mode) + 1);
}

int GameData::GetFirstReviveCampaignPriceByGem(int level, int gameMode) {
  // The mode multiplies the price only below level 150: level 60 in mode 1 costs 2 * 75 = 150.
  if (level >= 150) return 150;
  return (gameMode + 1) * (level < 50 ? 50 : level < 75 ? 75 : level < 100 ? 100 : 125);
}
int GameData::GetFirstReviceEndlessPriceByGem(int totalKilledEnemy) { return EndlessPriceOf(totalKilledEnemy).gems; }

// The whole division comes first, so the price rises once every five levels: 12 passed levels give
// 11 / 5 * 5000 + 5000 = 15000.
int GameData::GetNormalBoxPrice() { return std::max((LevelsPassed() - 1) / 5 * 5000 + 5000, 5000); }
int GameData::GetReplacePlanePrice() { return LevelsPassed() / 5 * 500 + 1000; }
// The minimum of 10 holds through level 43; level 44 is the first to cost 11.
int GameData::GetSkipQuestPrice(int level) { return std::max(level / 4, 10); }

int GameData::GetPlayModeLifeCost(PlayMode mode) { return ModeOf(mode).lifeCost; }

// Levels 1 to 5 show worlds 21 to 25, and 6 to 10 share world 23. From 11 on, five levels share a
// world, 3 for 11 to 15 and 27 for 131 to 135; level 136 starts again at 12.
int GameData::GetBackgroundWorld(int level) {
  if (level >= 1 && level <= 5) return level + 20;
  if (level >= 6 && level <= 10) return 23;
  if (level >= 136) return (level - 81) / 5 + 1;
  return (level - 1) / 5 + 1;
}

int GameData::GetPumpkinHeadFromBossPart() { return RandomInt(10, 15); }
