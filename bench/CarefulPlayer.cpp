/*
 * Flies one level with the player's best machines and tells how it went. Fly equips the Fleet,
 * sets the boosters and starts the level, then lets the Pilot fly a second at a time; after each
 * it puts back changed machines, adds up the damage and uses the skills. A lost ship ends the
 * flight, unless the player is eager and can pay to come back, which he tries once.
 */
#include "CarefulPlayer.h"

#include "Pilot.h"
#include "Shopping.h"
#include "combat/bosses/Boss.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "data/GameData.h"
#include "ui/base/UIID.h"

namespace {

// His machines. He leaves others lying on the way, which the simple pilot doesn't.
class Fleet {
 public:
  Fleet() {
    for (const PartType type : kKinds) Profile().SetUsingPart(m_Ids[size_t(type)] = BestMachine(type), type, true);
  }
  void Keep(Fighter& ship) const {
    for (const PartType type : kKinds)
      if (ship.GetCurrentUsingID(type) != m_Ids[size_t(type)]) ship.OnChangeFighterPart(m_Ids[size_t(type)], type);
  }

 private:
  std::array<int, 3> m_Ids{};
};

bool IsBossThere() {
  return std::ranges::any_of(IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY),
                             [](IngameObject* enemy) { return enemy->Get<Boss>() != nullptr; });
}

void UseHelp(Campaign& game, const Fighter& ship) {
  if (ship.GetCurrentHpPercentage() < 70) game.Tap("ButtonSkill", 0);
  game.Tap("UIUltimateCharge", 0); // which has a lesson that waits for it
}

void TakeBoosters(bool isEager) {
  PlayerProfile& profile = Profile();
  // Sets each slot, to false as well, so that no choice from an earlier flight remains.
  for (int i = 0; i < int(profile.GetUsingPreBooster().size()); ++i)
    profile.UsePreBooster(i, isEager && profile.IsGoodToUsePrebooster(i));
}

// True only if the ship is back within two seconds of the purchase. Otherwise the message is
// closed first, and then the offer is declined.
bool ComeBack(Campaign& game) {
  if (!game.WaitFor([] { return Harness::IsOpen(UIID::ASK_REVIVE); }, 5)) return false;
  game.Tap("ButtonBuyRevive");
  if (game.WaitFor([] { return !Hub().IsPreLoseGame(); }, 2)) return true;
  if (Harness::IsOpen(UIID::MESSAGE)) game.Back(); // he has too little
  game.Tap("ButtonCancel");
  return false;
}

}

Flight Fly(Campaign& game, const Wish& wish) {
  const Fleet fleet;
  TakeBoosters(wish.isEager);
  Flight flight;
  if (!game.Play(wish.level, wish.difficulty, wish.mode)) return flight;
  Pilot pilot(game);
  double health = 100;
  bool isEager = wish.isEager;
  while (!Hub().IsWon() && !Hub().IsLoss() && Hub().GetInStageTime() < wish.patience) {
    // The exchange runs only when the ship is down and clears the wish, so a second loss breaks
    // off the flight.
    if (Hub().IsPreLoseGame() && !(std::exchange(isEager, false) && ComeBack(game))) break;
    if (Harness::IsOpen(UIID::Tutorial)) game.TapAt({0.5, 0.5});
    pilot.Fly(1);
    Fighter& ship = *Hub().GetPlayer()->Fighter();
    fleet.Keep(ship);
    // Overwritten each second, so it tells of the last one; bossSeconds grows by 1 for each second
    // with him.
    flight.hasMetBoss = IsBossThere();
    flight.bossSeconds += flight.hasMetBoss;
    // Only drops count: from 80 to 65 adds 15, healing back to 90 adds nothing. The sum can
    // therefore pass 100.
    const double before = std::exchange(health, ship.GetCurrentHpPercentage());
    (flight.hasMetBoss ? flight.takenByBoss : flight.taken) += std::max(before - health, 0.0);
    UseHelp(game, ship);
  }
  // Read before Lose is called below for a flight that was not won.
  flight.isWon = Hub().IsWon();
  flight.seconds = Hub().GetInStageTime();
  if (flight.isWon)
    game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 10);
  else
    Hub().Lose(0), game.Wait(5);
  return flight;
}
