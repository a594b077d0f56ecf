// Each boss, several times, against a careful pilot in a ship that is a match for it: how long the fight lasts, what
// the ship takes, and the longest while in which nothing happens. build/bosses keeps its moments. Then once more
// without a pilot: its guns fall one by one in any order, and it is left alone after each.
// BOSSES="25 BossMini24" fights these only, and BOSSES=others those that no world ends with.

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "Figure.h"
#include "Pilot.h"
#include "combat/bosses/Boss.h"
#include "combat/bosses/BossWeapon.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "engine/Random.h"
#include "engine/Strip.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"
#include "game/Campaign.h"
#include "workbench/Range.h"
#include "workbench/Workbench.h"

namespace {

constexpr double kShortest = 40, kLongest = 90, kSilence = 4, kLongestDuel = 240, kMoment = 6; // seconds
constexpr double kAlone = 15, kLongestRest = 5.5;
constexpr int kRuns = 3;

struct Duel {
  double seconds = 0, silence = 0;
  int hits = 0, losses = 0, blows = 0; // ships lost, and those of them at one blow
};

Boss* FindBoss() {
  for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
    if (Boss* boss = enemy->Get<Boss>()) return boss;
  return nullptr;
}

// Also a gun that warns or has thrown itself at the ship, and a beam or the thin line that warns of it.
bool IsFiring(const Boss& boss) {
  const auto isShooting = [&boss](MainPart* gun) {
    const BossWeapon* weapon = gun->As<BossWeapon>();
    return !gun->IsShotFinished() || (weapon && weapon->IsFiring()) ||
           Vec2::Distance(gun->Position(), boss.Position()) > 5;
  };
  return std::ranges::any_of(boss.GetObject()->GetAllInChildren<MainPart>(false), isShooting) ||
         std::ranges::any_of(boss.GetObject()->GetAllInChildren<Line>(false),
                             [](const Line* line) { return line->IsActive() && line->Width > 0; });
}

// How long nothing has happened.
class Quiet {
 public:
  double longest = 0;
  void Look(Range& range, const Ref<Boss>& boss) {
    range.Look();
    const bool isQuiet = range.Bullets() == m_Bullets && boss && !IsFiring(*boss);
    m_Bullets = range.Bullets();
    m_Seconds = isQuiet ? m_Seconds + Time::kStep : 0;
    longest = std::max(longest, m_Seconds);
  }

 private:
  int m_Bullets = 0;
  double m_Seconds = 0;
};

Duel FightBoss(const std::string& name, int run) {
  Campaign game(uint64_t(run + 1));
  Duel duel;
  if (!Workbench::Open({"boss", name})) return duel;
  Pilot pilot(game);
  Ref<Boss> boss;
  pilot.TakeShip();
  game.WaitFor([&boss] { return (boss = FindBoss()) && !boss->IsHoldingFire; }, 30);
  Range range;
  Strip strip;
  Quiet quiet;
  double health = 100;
  const auto isOn = [&boss] { return (boss || (boss = FindBoss())) && !boss->IsDead(); }; // one may bring another
  for (; isOn() && duel.seconds < kLongestDuel; duel.seconds += Time::kStep) {
    pilot.Step();
    quiet.Look(range, boss);
    if (std::fmod(duel.seconds, kMoment) < Time::kStep) strip.Add();
    if (!Hub().IsPreLoseGame()) {
      health = Ship()->GetCurrentHpPercentage();
      continue;
    }
    ++duel.losses;
    duel.blows += health > 40;
    Hub().Revive();
    game.Release();
    game.Steps(1);
    pilot.TakeShip();
  }
  duel.silence = quiet.longest;
  duel.hits = range.Hits();
  for (int i = 0; i < 3; ++i) { // its end
    game.Wait(1.3);
    strip.Add();
  }
  if (run == 0) strip.Save("build/bosses/" + name + ".png");
  return duel;
}

// What of it can be hit now: a gun, or its body.
void HitAnything(Boss& boss) {
  std::vector<MainPart*> guns;
  for (MainPart* gun : boss.GetObject()->GetAllInChildren<MainPart>(false)) {
    const Trigger* trigger = gun->Get<Trigger>();
    if (gun->GetMaxHp() > 0 && !gun->IsDead() && trigger && trigger->IsEnabled()) guns.push_back(gun);
  }
  if (!guns.empty()) return guns[size_t(RandomInt(0, int(guns.size())))]->OnHit(1e15);
  if (const Trigger* body = boss.Get<Trigger>(); body && body->IsEnabled())
    boss.OnHit(boss.GetMaxHP() / 4, boss.Position(), "");
}

double LongestRest(const std::string& name) {
  Campaign game;
  if (!Workbench::Open({"boss", name})) return 0;
  Hub().SetGodMode(true);
  Ref<Boss> boss;
  game.WaitFor([&boss] { return (boss = FindBoss()) && !boss->IsHoldingFire; }, 30);
  Range range;
  double longest = 0;
  for (int fallen = 0; fallen < 40 && (boss || (boss = FindBoss())) && !boss->IsDead(); ++fallen) {
    game.Wait(4); // for what opens next
    Quiet quiet;
    for (double time = 0; boss && !boss->IsDead() && time < kAlone; time += Time::kStep) {
      if (Ship()) Ship()->StopFire();
      game.Steps(1);
      quiet.Look(range, boss);
    }
    if (quiet.longest > kLongestRest)
      std::printf("boss %s is silent for %.1f s after %d losses\n", name.c_str(), quiet.longest, fallen);
    longest = std::max(longest, quiet.longest);
    if (boss) HitAnything(*boss);
  }
  return longest;
}

// By what they say of a fight that goes neither well nor badly.
double Middle(std::vector<Duel>& duels, double Duel::*figure) {
  std::ranges::nth_element(duels, duels.begin() + kRuns / 2, {}, figure);
  return duels[kRuns / 2].*figure;
}

bool IsGood(const std::string& name) {
  std::vector<Duel> duels;
  std::string lengths;
  Duel sum;
  for (int run = 0; run < kRuns; ++run) {
    const Duel& duel = duels.emplace_back(FightBoss(name, run));
    lengths += std::to_string(int(duel.seconds)) + " ";
    sum.hits += duel.hits;
    sum.losses += duel.losses;
    sum.blows += duel.blows;
  }
  const double seconds = Middle(duels, &Duel::seconds), silence = Middle(duels, &Duel::silence);
  const double rest = LongestRest(name);
  const bool isGood = seconds >= kShortest && seconds <= kLongest && silence <= kSilence && rest <= kLongestRest;
  std::printf("boss %s: %ss, quiet for %.1f s, alone for %.1f s, %d hits taken, %d ships lost (%d at one blow)%s\n",
              name.c_str(), lengths.c_str(), silence, rest, sum.hits, sum.losses, sum.blows,
              isGood ? "" : " (OUT OF BOUNDS)");
  return isGood;
}

std::vector<std::string> Names() {
  std::vector<std::string> names;
  const std::string wanted = std::getenv("BOSSES") ? std::getenv("BOSSES") : "";
  if (wanted == "others") {
    for (const std::string& name : BossNames())
      if (name.find_first_not_of("0123456789", 4) != name.npos && name != "Boss7_Gun5") // which ends the fight of 7
        names.push_back(name);
  } else if (wanted.empty()) {
    for (int world = 1; world <= 40; ++world) names.push_back(std::to_string(world));
  }
  std::istringstream words(wanted);
  for (std::string word; wanted != "others" && words >> word;) names.push_back(word);
  return names;
}

}

FIGURE(bosses_out_of_bounds, 0) {
  const std::vector<std::string> names = Names();
  return InProcesses(names.size(), [&names](size_t i) { return !IsGood(names[i]); });
}
