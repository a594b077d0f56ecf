// What a level earns besides gold: machine EXP, event items and points; and the records of duels and the arena run.

#include "combat/player/Fighter.h"
#include "data/AbilityPower.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/HubState.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/ArenaManager.h"
#include "online/QuillorDataController.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "ui/base/TutorialManager.h"

namespace {

// The position here must equal each type's enum value: StartKey indexes its names by int(type),
// while CalculateExpEarned passes int(type) + 1 and GetHighestMachinExp reads this array at that
// index less one. A reordering would credit one kind with another's offer.
constexpr std::array kKinds{PartType::MAIN, PartType::SUB, PartType::COREPOWER};

// Where a machine's EXP level at the start of the level is kept.
std::string StartKey(int id, PartType type) {
  // Indexed by the enum value, so only the three kinds of kKinds may be passed. Machine 4 of the
  // second kind gets the key "ExpInStage4SUB". ResetExpInStage writes under these keys and
  // CalculateExpEarned reads them back.
  constexpr const char* kNames[] = {"MAIN", "SUB", "COREPOWER"};
  return "ExpInStage" + std::to_string(id) + kNames[int(type)];
}

// An amount without a row in the catalogue counts as level 0, so callers can compare levels
// without a null check.
int ExpLevel(const BigNumber& exp) {
  const ExpInfo* row = Catalogue().GetExpInfoByExp(exp);
  return row ? row->m_Level : 0;
}

// The fleet's strength is divided by more the stronger it is.
struct CombatRow {
  double below, divisor;
};
// The first row whose limit lies above the sum applies, so the rows must ascend; a sum of exactly
// 5000 already takes 19.5. The divisor falls from 20 to 18 for sums up to a million and climbs
// after that. The last limit, 1e300, catches the rest, which lets UpdatePvPCombatK use the search
// result without testing it.
constexpr CombatRow kCombatDivisors[] = {{5e3, 20},  {1e4, 19.5},  {5e4, 19},  {1e5, 18.5},  {1e6, 18},  {5e6, 20},
                                         {1e7, 40},  {1.5e7, 55},  {2e7, 65},  {2.5e7, 75},  {3e7, 82},  {3.5e7, 90},
                                         {4e7, 100}, {4.5e7, 110}, {5e7, 120}, {5.5e7, 130}, {6e7, 140}, {1e300, 150}};

// Null means that nothing was collected for that season. It searches with find, because operator[]
// would create an empty table just by asking. The pointer is good only until the matching reset
// erases the table.
const std::map<Item, ItemPackage>* CollectedFor(GAME_EVENT_TYPE season) {
  const auto& collected = Hub().Level().m_InStageEventItemDic;
  const auto table = collected.find(season);
  return table == collected.end() ? nullptr : &table->second;
}

}

// The same amount goes to two places: the level's own tables, for the result, and the profile,
// where it stays. Neither gets anything on a loaned ship or before the tutorial has unlocked EXP.
void GameManager::SaveEnemyExp(int64_t exp) {
  if (Mode().IsOnLoan() || !Tutorials().IsGoodToUnlockEXP()) return;
  SaveExpInStage(exp);
  SaveExpInGame(exp);
}

void GameManager::SaveExpInStage(int64_t exp) {
  if (Profile().IsHasDoubleExpEver()) exp *= 2;
  // Three machines each receive the full amount, hence the factor. An enemy worth 10 with double
  // EXP gives each machine 20 and raises this total by 60. The total grows even when there is no
  // ship to credit.
  Level().m_ExpEarnInStage += 3 * exp;
  const Fighter* ship = Ship();
  if (!ship) return;
  AddEXPtoMainShipInStage(ship->GetCurrentUsingID(PartType::MAIN), exp);
  AddEXPtoSubShipInStage(ship->GetCurrentUsingID(PartType::SUB), exp);
  AddEXPtoCoreShipInStage(ship->GetCurrentUsingID(PartType::COREPOWER), exp);
}

void GameManager::SaveExpInGame(int64_t exp) {
  const Fighter* ship = Ship();
  if (!ship) return;
  for (const PartType type : kKinds) ProfileManager::Instance()->AddEXPs(exp, ship->GetCurrentUsingID(type), type);
}

void GameManager::AddEXPtoMainShipInStage(int id, int64_t exp) {
  // Amounts of zero or less must not create an entry, since GetHighestMachinExp takes the last
  // entry of the table for its offer.
  if (exp > 0) Level().mainExpInStage[id] += exp;
}
void GameManager::AddEXPtoSubShipInStage(int id, int64_t exp) {
  if (exp > 0) Level().subExpInStage[id] += exp;
}
void GameManager::AddEXPtoCoreShipInStage(int id, int64_t exp) {
  if (exp > 0) Level().coreExpInStage[id] += exp;
}

// Has to run before the level's EXP is added to the profile, because CalculateExpEarned compares
// against the levels stored here. It covers all machines of the three kinds, not only those being
// flown.
void GameManager::ResetExpInStage() {
  for (const PartType type : kKinds)
    for (const auto& part : *Profile().GetAllMachinePart(type))
      Settings::SetInt(StartKey(part->id, type), ExpLevel(part->GetCurrentEXP()));
}

// Afterwards each table holds only the machines that have gained a level.
void GameManager::CalculateExpEarned() {
  for (const PartType type : kKinds) {
    OrderedMap<int, int64_t>& earned = Level().Exp(type);
    // Must come before the removal below: the offer is picked from all machines that earned EXP,
    // also those that gained no level.
    GetHighestMachinExp(int(type) + 1, earned);
    // The loop walks a copy, because Remove changes the table itself.
    for (const auto& [id, exp] : OrderedMap(earned)) {
      const auto part = Profile().GetMachinePartById(id, type);
      // A machine that began at level 4 and is still at 4 is dropped; at 5 it stays. One that is
      // missing from the profile counts as level 0 and is dropped too.
      if (Settings::GetInt(StartKey(id, type)) >= (part ? ExpLevel(part->GetCurrentEXP()) : 0)) earned.Remove(id);
    }
  }
}

// The machine that came last counts, not the one with the most.
void GameManager::GetHighestMachinExp(int index, const OrderedMap<int, int64_t>& earned) {
  // The index counts from 1, so 1 to 3 stand for the entries of kKinds.
  if (index < 1 || index > 3) return;
  MachineExp offer{.type = kKinds[size_t(index - 1)]};
  // An empty table leaves the offer at its defaults, and it still replaces the previous offer of
  // that kind.
  if (earned.Count()) std::tie(offer.id, offer.exp) = earned.end()[-1];
  Level().ExpForAds(offer.type) = offer;
}

// Tells of a gained level only after CalculateExpEarned has thinned the tables; before that, any
// earned EXP makes it true.
bool GameManager::CheckHasMachinePartExpLevelUp() const {
  return std::ranges::any_of(kKinds, [this](PartType type) { return Level().Exp(type).Count() > 0; });
}

bool GameManager::isGoodToShowDoubleExpReward() {
  // One kind without EXP is enough to refuse, since GetMachineToDoubleExp may draw any of the
  // three.
  if (!std::ranges::all_of(kKinds, [this](PartType type) { return Level().ExpForAds(type).exp; })) return false;
  const int rate = ProfileManager::Instance()->GetDoubleEXPRate(), turn = Settings::GetInt("GetDoubleEXPTurn");
  // A rate of 3 lets turns 0, 3 and 6 through. A rate of 0 allows only turn 0 and is tested apart,
  // as the remainder would divide by zero.
  if (rate == 0 ? turn != 0 : turn % rate != 0) return false;
  // A positive answer also changes a setting, so this is not a plain query.
  Settings::SetText("WatchEXPPrevious", "No");
  return true;
}

const MachineExp& GameManager::GetMachineToDoubleExp() {
  std::optional<MachineExp>& machine = Level().currentMachine;
  // Drawn once and then kept, so that the machine shown and the one rewarded are the same on
  // repeated calls. The offer is copied, so CalculateExpEarned must have run before the first
  // call.
  if (!machine) {
    ChanceTable<PartType> table;
    table.AddItem(PartType::MAIN, 50);
    table.AddItem(PartType::SUB, 30);
    table.AddItem(PartType::COREPOWER, 20);
    machine = Level().ExpForAds(table.GetRandomItem());
  }
  return *machine;
}

void GameManager::InitEventItem() {
  Log::Info("Init Event");
  ChanceTable<int>& amounts = m_State->m_EndlessEventItemDropCbl;
  // Without clearing, a second call would add the same rows again. The weights make one item come
  // up in 70 of 100 draws and give 1.4 items on average.
  amounts.ClearTable();
  amounts.AddItem(1, 70);
  amounts.AddItem(2, 20);
  amounts.AddItem(3, 10);
}

void GameManager::AddInstageEventItem(const ItemPackage& package) {
  if (const Season* season = GameEventManager::Instance()->GetRunningSeason())
    AddInstageEventItem(package, season->type);
}

void GameManager::AddInstageEventItem(const ItemPackage& package, GAME_EVENT_TYPE event) {
  if (!SeasonOf(event)) return;
  // Both lookups create what is missing, so a fresh entry needs its item set before it is of use.
  // Packages of 2 and 3 of the same item add up to 5.
  ItemPackage& collected = Level().m_InStageEventItemDic[event][package.item];
  collected.item = package.item;
  collected.amount += package.GetAmount();
}

void GameManager::AddInstageNoelItem(const ItemPackage& package) {
  AddInstageEventItem(package, GAME_EVENT_TYPE::CHRISMAS);
}
void GameManager::AddInstageLostRingItem(const ItemPackage& package) {
  AddInstageEventItem(package, GAME_EVENT_TYPE::LOST_RING);
}
void GameManager::AddInstageHalloweenItem(const ItemPackage& package) {
  AddInstageEventItem(package, GAME_EVENT_TYPE::HALLOWEEN);
}
void GameManager::AddInstageDarkRiseItem(const ItemPackage& package) {
  AddInstageEventItem(package, GAME_EVENT_TYPE::DARK_RISE);
}

const std::map<Item, ItemPackage>* GameManager::GetInstageNoelSockDic() const {
  return CollectedFor(GAME_EVENT_TYPE::CHRISMAS);
}
const std::map<Item, ItemPackage>* GameManager::GetInstageLostRingDic() const {
  return CollectedFor(GAME_EVENT_TYPE::LOST_RING);
}
const std::map<Item, ItemPackage>* GameManager::GetInstageHalloweenDic() const {
  return CollectedFor(GAME_EVENT_TYPE::HALLOWEEN);
}
const std::map<Item, ItemPackage>* GameManager::GetInstageDarkRiseDic() const {
  return CollectedFor(GAME_EVENT_TYPE::DARK_RISE);
}

// Counts only the season's own item; other items collected under the same event stay in the table
// but are not part of this number.
int GameManager::GetInstageEventItem(GAME_EVENT_TYPE event) const {
  const Season* season = SeasonOf(event);
  const auto* table = CollectedFor(event);
  if (!season || !table) return 0;
  const auto found = table->find(season->item);
  return found == table->end() ? 0 : found->second.amount;
}
int GameManager::GetInstageNoelShocks() const { return GetInstageEventItem(GAME_EVENT_TYPE::CHRISMAS); }
int GameManager::GetInstageLostRings() const { return GetInstageEventItem(GAME_EVENT_TYPE::LOST_RING); }
int GameManager::GetInstageHalloweenPumpkin() const { return GetInstageEventItem(GAME_EVENT_TYPE::HALLOWEEN); }
int GameManager::GetInstageDarkMetals() const { return GetInstageEventItem(GAME_EVENT_TYPE::DARK_RISE); }

// Erasing a season that has no table does nothing. Pointers got earlier from the matching getter
// are invalid afterwards.
void GameManager::ResetInstageNoelItem() { Level().m_InStageEventItemDic.erase(GAME_EVENT_TYPE::CHRISMAS); }
void GameManager::ResetInstageLostRingItem() { Level().m_InStageEventItemDic.erase(GAME_EVENT_TYPE::LOST_RING); }
void GameManager::ResetInstageHalloweenItem() { Level().m_InStageEventItemDic.erase(GAME_EVENT_TYPE::HALLOWEEN); }
void GameManager::ResetInstageDarkMetalItem() { Level().m_InStageEventItemDic.erase(GAME_EVENT_TYPE::DARK_RISE); }

void GameManager::IncreaseDestroyedEnemy() {
  if (GameEventManager::Instance()->IsInDarkRiseEvent()) ++Level().m_DarkRiseEnemyKilled;
}

void GameManager::CalculateWeeklyEventItem() {
  PlayerProfile& profile = Profile();
  const int level = profile.GetSelectedLevelAlien(), chosen = int(GetDifficultLevel());
  const auto& stars = profile.GetAlienLevelDic();
  const auto held = stars.find(std::to_string(level));
  const int heldStars = held == stars.end() ? 0 : held->second;
  // Points for the level are paid only while fewer stars are held than the chosen difficulty. With
  // one star held, difficulty 2 pays and adds the second star; playing it again pays 0, though the
  // boss points still count. The stars are keyed by the selected level, the reward table by that
  // number plus one.
  Level().m_AlienInStagePointReward =
      heldStars < chosen ? GameData().GetAlienRewardPointByLevel(level + 1, GetDifficultLevel()) : 0;
  const int points = GetAlienInStagePointReward() + GetAlienInStagePointBossReward();
  profile.Seasons().AddWeeklyEventItem(points, int(WeeklyEvent::ALIEN_MODE));
  profile.Seasons().AddCurrentWeeklyEventItem(points);
  // Uses the count read at the top and adds a single star, so it comes after the reward has been
  // decided.
  if (heldStars < chosen) profile.SetAlienLevelWithStar(level, heldStars + 1);
  QuillorDataController::Instance()->SaveAlienRankingData();
}

// Averages the attack of all main ships, scales it by the table above and takes off the duel
// damage percentage. Attacks of 3000.7 and 4000.2 sum to 7000 after truncation; divided by 2 ships
// and 19.5 that gives about 179.5, and 10 percent duel damage lowers it to about 161.5.
void GameManager::UpdatePvPCombatK() {
  if (!ProfileManager::Instance() || !ProfileManager::Instance()->GetMyProfile()) return;
  double sum = 0;
  const PartList& ships = *Profile().GetAllMachinePart(PartType::MAIN);
  for (const auto& ship : ships)
    sum += std::trunc(
        GameData().GetAttackMainShipPoint(ship->id, ship->level, ship->rank, ship->GetCurrentEXP()).ToDouble());
  const double divisor =
      std::ranges::find_if(kCombatDivisors, [sum](const CombatRow& row) { return sum < row.below; })->divisor;
  // At least 1 as the count, so that a profile without ships yields 0 instead of a division by
  // zero.
  const BigNumber strength = BigNumber(sum) / std::max<size_t>(ships.size(), 1) / divisor;
  double duelDamage = 0;
  // Percentages of several powers are added first and applied once: 5 and 10 take off 15 percent.
  for (const AbilityPower* power : Profile().GetAbilityPowers())
    if (power->abilityType == AbilityType::PVP_DAMAGE) duelDamage += power->GetValue();
  m_State->m_CombatKHP = strength - strength * duelDamage / 100;
}

void GameManager::PVPReportResult(const PlayerPVPInfor& local, const PlayerPVPInfor& opponent) {
  Level().m_DuelReport = {local, opponent};
}

int GameManager::GetArenaWinStreak() const { return ArenaManager::CurrentMatch().win; }
int GameManager::GetBestArenaWinStreak() const { return ArenaManager::CurrentMatch().highestWin; }
int GameManager::GetArenaTotalLose() const { return ArenaManager::CurrentMatch().lose; }

void GameManager::ArenaUpgradeWinStreak() {
  GetArenaManager()->Win();
  Profile().IncreaseWonArena();
}

void GameManager::ArenaAddLose() {
  GetArenaManager()->Lose();
  Profile().SaveDataToLocal(true);
}

void GameManager::ArenaRevertLose() {
  GetArenaManager()->RevertLose();
  Profile().SaveDataToLocal(true);
}

void GameManager::ArenaReset() { ArenaManager::CurrentMatch().Reset(); }

void GameManager::SetMiniDead() {
  // Does nothing outside a boss match, where there is no match info.
  if (m_State->m_BossMatchInfo) m_State->m_BossMatchInfo->miniIsDead = true;
}

// The texts are numbered from 1, the modes from 0.
std::string BossMatchInfo::GetGameModeName() const { return GameText(int(mode) + 1); }
