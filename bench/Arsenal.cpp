// What main ships and wingmen do to three medium ships above them. A dearer machine must be worth its price.

#include <cstdio>

#include "Figure.h"
#include "combat/entities/CharacterStates.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "data/GameData.h"
#include "game/Campaign.h"

namespace {

constexpr double kGap = 1.6; // between two targets

// Damage in a second, by the machine alone: the wingmen's is what they add to the first ship.
double Measure(PartType type, int id, int booster) {
  Campaign game;
  PlayerProfile& profile = Profile();
  profile.UnlockMachine(id, type);
  type == PartType::MAIN ? profile.SetMainPart(id, true) : profile.SetSubPart(id, true);
  Hub().m_IsTurnOnTutorial = false; // which holds the wingmen back
  if (!game.Play(1)) return 0;
  Fighter& ship = *Hub().GetPlayer()->Fighter();
  ship.SetBooster(booster);
  std::array<Enemy*, 3> targets{};
  for (Enemy*& target : targets) {
    target = SpawnEnemy({.name = "Enemy107", .id = 107, .hp = 1e12});
    target->IsHoldingFire = true;
    target->GetFSM().ChangeState(CharacterWaitState::Instance());
    target->m_Collider->SetEnabled(true); // some can't be hit before they have arrived
  }
  const auto play = [&](double seconds) {
    for (int left = int(seconds * 60); left > 0; --left) {
      for (size_t i = 0; i < targets.size(); ++i)
        targets[i]->SetPosition(ship.Position() + Vec2{kGap * (double(i) - 1), 6});
      if (type == PartType::MAIN)
        for (const char* wing : {"Sub 0", "Sub 1"})
          if (Object* wingman = Scene::Find(wing)) wingman->SetActive(false);
      game.Steps(1);
    }
  };
  const auto health = [&] {
    double sum = 0;
    for (const Enemy* target : targets) sum += target->GetHP().ToDouble();
    return sum;
  };
  game.Press({0.5, 0.2});
  play(2);
  const double before = health();
  play(10);
  game.Release();
  return (before - health()) / 10;
}

int WrongSteps(PartType type, const char* name) {
  GameData machines;
  machines.Load();
  int wrong = 0;
  double last = 0;
  for (const int id : *machines.GetActiveMachine(type)) {
    double sum = 0;
    std::printf("%s %d:", name, id);
    for (const int booster : {0, 3, 6}) {
      const double damage = Measure(type, id, booster);
      std::printf(" %.0f", damage);
      sum += damage;
    }
    std::printf("%s\n", sum < last ? " less than the one before" : "");
    std::fflush(stdout);
    wrong += sum < last;
    last = sum;
  }
  return wrong;
}

}

FIGURE(arsenal_wrong_steps, 0) { return WrongSteps(PartType::MAIN, "ship") + WrongSteps(PartType::SUB, "wingmen"); }
