/*
 * Plays one fight described by a short text and measures it. FromText() turns the words into a
 * Duel; Fight() equips the ship, opens a campaign level, spawns the enemies in a row and steers
 * below the nearest one until a side is beaten or the time is up. The Result holds what is left of
 * both sides, the most bullets at once and the time a step took. Ship() and HpOf() are asked again
 * in each step, since ships and enemies can vanish in between.
 */
#include "Duel.h"

#include <gtest/gtest.h>

#include <chrono>
#include <sstream>

#include "../Harness.h"
#include "combat/enemies/Enemy.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "core/Format.h"
#include "core/IngameEntityManager.h"
#include "data/GameData.h"
#include "data/PartType.h"
#include "engine/Camera.h"
#include "game/GameManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

// Uses the player's own part or adds a fresh one, then puts it on. maxLevel is raised if needed
// but never lowered, so level doesn't exceed it.
void Fly(int id, PartType type, int level) {
  PlayerProfile& profile = ProfileManager::MyProfile();
  std::shared_ptr<MachinePart> part = profile.GetMachinePartById(id, type);
  if (!part) {
    part = GameManager::GameData().GetFreshMachinePart(id, type);
    profile.AddMachinePart(part, type);
  }
  part->level = level;
  part->maxLevel = std::max(part->maxLevel, level);
  profile.SetUsingPart(id, type, false);
}

// Null as long as there is no player, so callers test it before use.
Fighter* Ship() {
  const Player* player = GameManager::Instance()->GetPlayer();
  return player ? player->Fighter() : nullptr;
}

// Enemies that are dead or gone add nothing, so a sum of 0 means that all are beaten.
BigNumber HpOf(const std::vector<Ref<Enemy>>& enemies) {
  BigNumber sum = 0;
  for (const Ref<Enemy>& enemy : enemies)
    if (enemy && !enemy->IsDead()) sum += enemy->GetHP();
  return sum;
}

}

// Reads pairs such as "ship 3 level 20". Words other than "enemy" need a number after them;
// unknown ones are skipped with theirs.
Duel Duel::FromText(std::string_view text) {
  Duel duel;
  std::istringstream words{std::string(text)};
  for (std::string word; words >> word;) {
    int number = 0;
    if (word == "enemy") {
      // Takes as many numbers as follow and replaces the list, so a second "enemy" doesn't add to
      // the first.
      duel.enemies.clear();
      while (words >> number) duel.enemies.push_back(number);
      // The list ends with a failed read, at the next word or at the end of the text. Without
      // clear() the stream would stay failed and the words after it would be lost.
      words.clear();
      continue;
    }
    words >> number;
    for (const auto& [name, field] : {std::pair{"ship", &duel.ship},
                                      {"wingman", &duel.wingman},
                                      {"core", &duel.core},
                                      {"level", &duel.level},
                                      {"world", &duel.world},
                                      {"difficulty", &duel.difficulty}})
      if (word == name) *field = number;
    if (word == "seconds") duel.seconds = number;
  }
  return duel;
}

Duel::Result Duel::Fight(Harness& game, const std::string& name) const {
  Fly(ship, PartType::MAIN, level);
  Fly(wingman, PartType::SUB, level);
  Fly(core, PartType::COREPOWER, level);
  // The first level of a world with five levels each: world 1 gives 1, world 2 gives 6, world 3
  // gives 11.
  const int levelNumber = world * 5 - 4;
  PlayerProfile& profile = ProfileManager::MyProfile();
  profile.SetPlayMode(PlayMode::PM_CAMPAIGN);
  profile.SetSelectedLevel(levelNumber);
  // Registered under the level's name before the change of scene, with an empty map group.
  Templates::Add("Level_" + std::to_string(levelNumber), Data::Table{{"MapGroup", Data::Table{}}});
  GameManager& hub = *GameManager::Instance();
  hub.ChangeScene("Level_Scene");
  Result result;
  // Waits until the ship is active and the game isn't paused. If that fails, the test is marked as
  // failed and the Result keeps its initial values.
  if (!game.WaitFor([&] { return Ship() && Ship()->IsActive() && !hub.IsPause; }, 20)) {
    ADD_FAILURE() << "no ship in the scene " << Scene::Name();
    return result;
  }
  profile.SetCurrentGameMode(static_cast<GameMode>(difficulty));
  game.Wait(1);

  std::vector<Ref<Enemy>> foes;
  for (size_t i = 0; i < enemies.size(); ++i) {
    // Centred and 2.5 apart: three enemies stand at -2.5, 0 and 2.5, two at -1.25 and 1.25. The
    // place is relative to the camera.
    const Vec2 place{(double(i) - double(enemies.size() - 1) / 2) * 2.5, Camera::kHeight / 2 + 1};
    foes.emplace_back(SpawnEnemy({.name = "Enemy" + std::to_string(enemies[i]),
                                  .id = enemies[i],
                                  .level = levelNumber,
                                  .position = Camera::Position() + place}));
  }
  // Taken before the first step, as the whole that enemyHpLeft is a share of.
  const BigNumber whole = HpOf(foes);
  const auto start = std::chrono::steady_clock::now();
  int steps = 0, pictures = 0;
  game.Press({0.5, 0.2});
  // 60 steps make a second, so 10 seconds allow 600. The fight also ends when the enemies have no
  // HP left or the ship is dead or gone.
  for (const int most = int(seconds * 60); steps < most && HpOf(foes) > 0 && Ship() && !Ship()->IsDead(); ++steps) {
    const IngameObject* nearest = IngameEntityManager::Instance()->GetNearestEnemy(Ship()->GetObject());
    // Without a target the ship goes back to the middle; the clamp below keeps it a tenth of the
    // view away from the sides.
    const double wanted = nearest ? Camera::ToView(nearest->Position()).x : 0.5;
    game.Move({std::clamp(wanted, 0.1, 0.9), 0.2});
    game.Steps(1);
    const size_t bullets = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET).size();
    result.bullets = std::max(result.bullets, int(bullets));
    // Pictures at steps 150, 330, 510 and so on: the first after 2.5 s, then every 3 s.
    if (steps % 180 == 150) game.Picture(name + "-" + std::to_string(++pictures));
  }
  game.Release();
  // Real time, including the search for targets and the pictures, unlike seconds, which counts the
  // game's steps.
  const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
  result.seconds = steps / 60.0;
  result.hpLeft = Ship() && !Ship()->IsDead() ? Ship()->GetCurrentHpPercentage() : 0;
  // Without any HP at the start there is nothing to divide by, so the share is 0. In the next line
  // max() does the same for a fight of no steps.
  result.enemyHpLeft = whole > 0 ? (HpOf(foes) * 100 / whole).ToDouble() : 0;
  result.stepMilliseconds = taken.count() / std::max(steps, 1);
  return result;
}

std::string Duel::Result::ToText() const {
  std::ostringstream text;
  // Three significant digits, not three decimals: 12.345 becomes 12.3.
  text.precision(3);
  text << seconds << " s, ship " << hpLeft << " %, enemies " << enemyHpLeft << " %, at most " << bullets
       << " bullets, a step takes " << stepMilliseconds << " ms";
  return text.str();
}
