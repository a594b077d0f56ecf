// A new player's way through the first levels: a careful pilot who spends all gold on the machine that is behind, and
// plays a quarter of an hour a day. Behind level 200 come the harder difficulties: CAREER_LEVELS=600 is all of the
// road. CAREER_LEVELS=40 goes further, CAREER_SEED=2 is another player. CAREER_FROM=31 begins there, with machines that
// fit.

#include <cstdio>
#include <cstdlib>

#include "Calendar.h"
#include "Figure.h"
#include "Pilot.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "game/Campaign.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "profile/MachinePart.h"

namespace {

constexpr std::array kKinds{PartType::MAIN, PartType::SUB, PartType::COREPOWER};

int FromShell(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

int MachineLevel(PartType type) { return Profile().GetPartLevelByID(1, type); }

// With the missing pieces at the price of the piece shop. False when the rank has to wait.
bool RankUp(PartType type) {
  const ::GameData& data = GameManager::GameData();
  const auto part = Profile().GetMachinePartById(1, type);
  const int missing =
      std::max(data.GetTargetPieceToRank(::GameData::GetNextRankMachinePart(part->rank)) - part->piece, 0);
  const BigNumber price = missing * data.GetPiecePrice(1, type);
  if (!Profile().IsEnoughGold(price)) return false;
  part->piece += missing;
  if (!part->IsGoodToRankUp()) {
    part->piece -= missing;
    return false;
  }
  Profile().ConsumeGold(price);
  part->RankUp();
  return true;
}

void SpendGold() {
  while (true) {
    const PartType type = *std::ranges::min_element(kKinds, {}, MachineLevel);
    if (MachineLevel(type) >= Profile().GetMachinePartById(1, type)->maxLevel) {
      if (!RankUp(type)) return;
      continue;
    }
    const BigNumber price = Hub().GetUpgradePrice(1, MachineLevel(type), type);
    if (!Profile().IsEnoughGold(price)) return;
    Profile().ConsumeGold(price);
    Profile().UpgradePart(1, type);
  }
}

// Leaves other machines lying, which the simple pilot doesn't.
void KeepMachines(Fighter& ship) {
  for (const PartType type : kKinds)
    if (ship.GetCurrentUsingID(type) != 1) ship.OnChangeFighterPart(1, type);
}

void UseHelp(Campaign& game, const Fighter& ship) {
  const double health = ship.GetCurrentHpPercentage();
  if (health < 70) game.Tap("ButtonSkill", 0);
  game.Tap("UIUltimateCharge", 0); // which has a lesson that waits for it
}

int EnemiesInView() {
  return int(std::ranges::count_if(IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY),
                                   [](const IngameObject* enemy) { return Camera::Sees(enemy->Position()); }));
}

// False when the ship is lost.
bool Fly(Campaign& game, int flight) {
  constexpr int kLevels = 200;
  const int level = (flight - 1) % kLevels + 1;
  if (!game.Play(level, GameMode((flight - 1) / kLevels))) return false;
  Pilot pilot(game);
  const int killed = Profile().GetTotalDestroyedEnemy(), enemies = Hub().Level().m_MapGroup->GetTotalEnemy();
  const BigNumber gold = Profile().GetGold();
  double least = 100;
  int met = 0, quiet = 0;
  for (int turn = 0; turn < 300 && !Hub().IsWon() && !Hub().IsPreLoseGame(); ++turn) {
    if (Harness::IsOpen(UIID::Tutorial)) game.TapAt({0.5, 0.5});
    pilot.Fly(1);
    const int enemies = EnemiesInView();
    met += enemies;
    quiet += !enemies;
    Fighter& ship = *Hub().GetPlayer()->Fighter();
    KeepMachines(ship);
    least = std::min(least, ship.GetCurrentHpPercentage());
    UseHelp(game, ship);
  }
  const bool isWon = Hub().IsWon();
  const double seconds = Hub().GetInStageTime();
  if (isWon)
    game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 10);
  else
    Hub().Lose(0), game.Wait(5);
  std::printf(
      "level %d with machines of %d, %d and %d: %s, %.0f s, %d of them quiet, %.1f enemies in view, %d kills of %d, "
      "least health %.0f%%, %s gold\n",
      flight, MachineLevel(PartType::MAIN), MachineLevel(PartType::SUB), MachineLevel(PartType::COREPOWER),
      isWon ? "won" : "LOST", seconds, quiet, met / std::max(seconds, 1.0), Profile().GetTotalDestroyedEnemy() - killed,
      enemies, least, (Profile().GetGold() - gold).ToString2().c_str());
  std::fflush(stdout);
  return isWon;
}

// The machines that the game advises for a level.
void GiveMachines(int level) {
  const LevelCondition* advised = GameManager::GameData().GetLevelCondition(level);
  for (const PartType type : kKinds)
    while (advised && MachineLevel(type) < (type == PartType::MAIN ? advised->mainShipLevel : advised->subShipLevel)) {
      const auto part = Profile().GetMachinePartById(1, type);
      if (part->IsMaxLevel()) {
        part->piece = std::max(part->piece, part->targetPiece);
        part->RankUp();
      }
      Profile().UpgradePart(1, type);
    }
}

struct Career {
  int losses = 0, worst = 0; // in all, and in one level
  int dullDays = 0;          // that brought nothing new
};

// Who loses a level too often goes on all the same, so that the figures tell of all that is hard.
Career Live() {
  Campaign game(uint64_t(FromShell("CAREER_SEED", 1)));
  const int first = FromShell("CAREER_FROM", 1), last = FromShell("CAREER_LEVELS", 20);
  if (first > 1) GiveMachines(first);
  Career career;
  Calendar calendar;
  for (int level = first; level <= last; ++level) {
    constexpr int kPatience = 8;
    int losses = 0;
    for (bool isWon = false; !isWon && losses < kPatience; SpendGold()) {
      isWon = Fly(game, level);
      losses += !isWon;
      calendar.Play(level, Hub().GetInStageTime());
    }
    career.losses += losses;
    career.worst = std::max(career.worst, losses);
  }
  career.dullDays = calendar.DullDays();
  return career;
}

const Career& Lived() {
  static const Career career = Live();
  return career;
}

}

FIGURE(career_losses, 5) { return Lived().losses; }
FIGURE(career_worst, 3) { return Lived().worst; }
FIGURE(career_dull_days, 0) { return Lived().dullDays; }
