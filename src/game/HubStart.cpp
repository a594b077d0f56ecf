// How the hub starts a level, and the pools that it fills before.

#include "combat/entities/CameraController.h"
#include "combat/entities/HpBarManager.h"
#include "combat/player/Player.h"
#include "core/EnumName.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "data/ModeConfigs.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/IngamePrefabManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonPlayerData.h"
#include "online/AnalyticsManager.h"
#include "profile/MachinePart.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/QuestManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"

namespace {

// CAMPAIGN_ONLY rows are left out when MakePools is called with false, as the endless set-up does.
// A row that names no use is made for both.
enum PoolUse { BOTH, CAMPAIGN_ONLY };
struct PoolRow {
  const char* name;
  int amount;
  PoolUse use = BOTH;
};

constexpr PoolRow kPools[] = {
    {"BulletTrail", 10},
    {"BulletPrePet_2", 5, CAMPAIGN_ONLY},
    {"BulletPet_2", 5, CAMPAIGN_ONLY},
    {"BulletExplode", 5},
    {"Bullet_10", 10},
    {"Bullet_12", 10},
    {"BulletMS4", 10},
    {"Bullet_1", 50},
    {"BulletLaser", 5},
    {"Bullet_2", 5},
    {"Bullet_3", 10},
    {"Bullet_4", 12},
    {"Bullet_5", 12},
    {"Bullet_6", 10},
    {"Bullet_7", 10},
    {"Bullet_14", 6},
    {"Bullet_15", 6},
    {"Bullet_16", 5},
    {"Bullet_17", 5},
    {"Bullet_18", 5},
    {"Bullet_19", 5},
    {"Bullet_20", 5},
    {"Bullet_21", 5},
    {"Bullet_22", 5},
    {"Bullet_24", 5},
    {"Bullet_27", 5},
    {"Bullet_31", 5},
    {"Bullet_101", 5},
    {"Bullet_33", 5},
    {"Bullet_34", 3},
    {"Bullet_35", 2},
    {"Bullet_101_Satellite", 2},
    {"BulletLaserCrazy", 2},
    {"BulletPet_Timbershaw", 5, CAMPAIGN_ONLY},
    {"Bullet_9", 10},
    {"Bullet_11", 10, CAMPAIGN_ONLY},
    {"BulletRing", 5},
    {"PowerBoosterItem", 3},
    {"EnemyMini", 20},
    {"Explosion_1", 10},
    {"Explosion_8", 10},
    {"Explosion_9", 3},
    {"Explosion_5", 4},
    {"EffectSpark", 20},
    {"EffectCrit", 20},
    {"PartItem", 5},
    {"MiscItem", 20},
    {"ChristmasEventItem", 20},
    {"BulletBat", 3},
    {"Bullet_28", 5},
    {"Bullet_29", 5},
    {"Rocket1", 5},
    {"BulletBoss26", 5},
};

// What a level needs more of when one of two enemies is in it.
struct EnemyPoolRow {
  const char* name;
  int amount, enemy, orEnemy;
};
// A row for a single enemy repeats its id in both places. InitObjectForCampaignMode makes the pool
// once when either enemy is on the map.
constexpr EnemyPoolRow kEnemyPools[] = {{"Bullet_112", 12, 112, 130},
                                        {"Bullet_6", 12, 115, 115},
                                        {"Bullet_8", 5, 120, 127},
                                        {"Bullet_116", 4, 111, 122},
                                        {"BulletBossMini19", 12, 287, 287}};

// The pool bears the name of its prefab, and spawning by that name finds it.
void MakePool(const std::string& name, int amount) {
  SpriteManager::CreatePool(name, SpriteManager::GetPrefabByName(name), amount);
}

void MakePools(bool isCampaign) {
  for (const PoolRow& row : kPools)
    if (isCampaign || row.use == BOTH) MakePool(row.name, row.amount);
  // Bullet_25 isn't in the table because it is needed only with active skill 23.
  if (Profile().GetActiveSkillByID(23)) MakePool("Bullet_25", 5);
}

// The bullets that an enemy's guns fire most.
const char* BulletOf(int enemyID) {
  switch (enemyID) {
    case 111:
    case 122: return "Bullet_116";
    case 112:
    case 130: return "Bullet_112";
    case 113:
    case 126: return "Bullet_2";
    case 115: return "Bullet_6";
    case 120:
    case 127: return "Bullet_8";
    // Enemies without a line of their own fall back on Bullet_1, the largest pool in kPools with
    // 50.
    default: return "Bullet_1";
  }
}

// Both fly what they own, without boosters.
void EnterDuel() {
  PlayerProfile& profile = Profile();
  profile.ClearUsingPreBooster();
  profile.ClearActiveSuperBooster();
  const int stake = ProfileManager::Instance()->playerData->betting_amount;
  profile.GetBettingMode() == BettingMode::DIAMOND ? AnalyticsManager::LogPlayPvPModeGem(stake)
                                                   : AnalyticsManager::LogPlayPvPModeGold(stake);
  profile.ClearSelects(true);
}

}

// The order matters throughout: the map comes first, then the panel and the player, then the
// counters are reset, and only then does the mode's own start run. Level must already refer to the
// new scene's level.
void GameManager::StartGame() {
  PlayerProfile& profile = Profile();
  ProfileManager& service = *ProfileManager::Instance();
  const ModeInfo& mode = Mode();
  RunningLevel& level = Level();
  ResetExpInStage();
  // Reads the flag and clears it in one step, so these first properties are sent for one start
  // only.
  if (std::exchange(profile.IsNewPlayer, false)) {
    AnalyticsManager::SetLoyaltyToUserProperty(1);
    AnalyticsManager::SetUserVipRankToUserProperty(0);
  }
  // The map has to be made before the pools, since InitObjectForCampaignMode asks it which enemies
  // it holds.
  SetupMapGroup();
  SetGameState(::GameState::INGAME);
  UpdateEnemyHpConfig();
  // EnterDuel clears the chosen boosters and machines, so it must run before TakeOverPreBoosters
  // and GetUsingPart read them.
  if (mode.isDuel) EnterDuel();
  profile.SetSelecting(false);
  profile.m_UsingThisReplaceTime = 0;

  GUIManager::Instance()->FindMainCanvas();
  GUIManager::Instance()->ShowUIPanel(UIID::PANEL_INGAME);
  HpBarManager::Instance()->Init(50);
  TakeOverPreBoosters();
  // Init below takes the first three entries by position, so a change to their order would swap
  // the machines.
  const std::vector<int> parts = service.GetUsingPart(); // main ship, power core, sub ship
  level.m_Player->Init(parts[0], parts[1], parts[2], profile.GetTrialType());
  if (level.m_CameraController) level.m_CameraController->Go();

  // The earnings of the last level are cleared before the mode starts, so nothing that its start
  // adds is lost.
  profile.ResetGoldEarn();
  profile.ResetEventItemEarn();
  profile.ResetLastDestroyedEnemyAmount();
  service.questManager->LoadQuestByLevel();
  level.IsReadyToCountTime = true;
  SoundManager::PlayIngameBG(Mode().sky());
  if (mode.isEasiest) profile.SetCurrentGameMode(GameMode::NORMAL);
  // Modes that aren't paid at the start take no life here.
  if (mode.isPaidAtStart) profile.ConsumeLife(mode.lifeCost);
  mode.start();
  Log::Info("GameMode " + EnumName(GetCurrentPlayMode()));
  AnalyticsManager::LogEventPlayGameMode(GetCurrentPlayMode());
  SetPauseGame(true);
  // The game stands still for 0.2 seconds. The Ref tells whether this level is still there, so
  // that a player who has already left doesn't get another level unpaused by it.
  After(0.2, [this, started = Ref<RunningLevel>(&level)] {
    if (started) SetPauseGame(false);
  });
  UpdateDroneDropRate();
  // The pool is needed only if a boom can be fired: in the demo, or when the player owns at least
  // one.
  if (mode.isDemo || At(profile.GetTotalSuperPreBooster(), size_t(SuperPreBoosterType::SUPER_BOOM)) > 0)
    MakePool("SuperBoom", 2);
  // A flight on loan counts neither as a played game nor towards the achievement. What must happen
  // at every start belongs above this line.
  if (mode.IsOnLoan()) return;
  profile.IncreasePlayedGame();
  service.NotifiAchievement(MissionTargetID::PLAY_TIME, "1");
}

// The choice stays for the next level, so it may be of one that is used up. A trial flight asks for none.
void GameManager::TakeOverPreBoosters() {
  PlayerProfile& profile = Profile();
  if (Mode().isTrial) return;
  const bool isFree = Mode().isDemo;
  // The assignment copies the choice into the level, and the reference points to that copy.
  // Striking out boosters below therefore leaves the profile's choice as it was.
  std::vector<bool>& used = Level().m_CurrentUsingPreBooster = profile.GetUsingPreBooster();
  for (int i = 0; i < int(used.size()); ++i) {
    // A chosen booster whose stock is 0 is struck out. In the demo it stays, and nothing is taken
    // from the stock.
    used[size_t(i)] = used[size_t(i)] && (isFree || profile.GetTotalPreBooster(i) > 0);
    if (!used[size_t(i)]) continue;
    // The log counts boosters from 1, the profile from 0.
    AnalyticsManager::LogUseBooster(i + 1);
    if (!isFree) profile.ConsumePreBooster(i);
  }
}

// A trial flight doesn't touch the level that the player has come to.
int GameManager::LevelToFly() const { return Mode().isTrial ? 1 : Profile().GetSelectedLevel(); }

void GameManager::SetupMapGroup() {
  const Template level = Mode().level();
  // A mode without a level of its own gives an empty name, and then no map is made.
  if (Object* root = level.Name().empty() ? nullptr : level.Make()) root->SetName("MapGroup");
}

Template GameManager::GetLevelPrefabByName(std::string_view name) const { return GetLevelPrefabFromResource(name); }
// The name is the path below levels, without a check that such a template exists: "A" becomes
// "levels/A".
Template GameManager::GetLevelPrefabFromResource(std::string_view name) const {
  return Template("levels/" + std::string(name));
}
Template GameManager::GetAlienLevelPrefabByName(std::string_view name) const {
  return GetAlienLevelPrefabFromResource(name);
}
Template GameManager::GetAlienLevelPrefabFromResource(std::string_view name) const {
  return Template("levels/Alien/" + std::string(name));
}
Template GameManager::GetAlienLevelEditorPrefabByName(std::string_view name) const {
  return GetAlienLevelPrefabFromEditor(name);
}
Template GameManager::GetAlienLevelPrefabFromEditor(std::string_view name) const {
  return Template("levels/Alien/" + std::string(name));
}

// The level number is set first, as the world and the immortality are worked out from it.
void GameManager::SetupCampaignMode() {
  RunningLevel& level = Level();
  level.m_CurrentLevel = LevelToFly();
  level.currentWorld = Utilss::GetWorldByLevel(level.m_CurrentLevel);
  SetActiveWinDetectingCollider2(false);
  InitObjectByPlayMode(PlayMode::PM_CAMPAIGN);
  // Nobody dies in level 1 at normal difficulty. LevelToFly gives 1 for a trial flight, so that
  // falls under the same rule.
  level.isImmortal = level.m_CurrentLevel == 1 && GetCurrentGameMode() == GameMode::NORMAL;
  UpdateMediumDropChance(0);
  // The weights add up to 100 either way: 10 + 25 + 50 + 15 after the demo tutorial, and 10 + 0 +
  // 60 + 30 before it. Until then no fighter parts drop, and boosters and other items take their
  // share.
  const bool isTaught = Tutorials().IsPassedDemoTutorial();
  level.m_ChanceDropTable.AddItem(ItemType::SUPER_BOOSTER, 10);
  level.m_ChanceDropTable.AddItem(ItemType::FIGHER_PART, isTaught ? 25 : 0);
  level.m_ChanceDropTable.AddItem(ItemType::POWER_BOOSTER, isTaught ? 50 : 60);
  level.m_ChanceDropTable.AddItem(ItemType::MISC, isTaught ? 15 : 30);
  AnalyticsManager::LogEventPlayLevel(level.m_CurrentLevel);
}

// Alien levels have their own selected level in the profile, and this set-up adds no rows to the
// drop table.
void GameManager::SetupAlienMode() {
  RunningLevel& level = Level();
  level.m_CurrentLevel = Profile().GetSelectedLevelAlien();
  level.currentWorld = Utilss::GetWorldByLevel(level.m_CurrentLevel);
  SetActiveWinDetectingCollider2(false);
  InitObjectByPlayMode(PlayMode::PM_ALIEN);
  UpdateMediumDropChance(0);
}

void GameManager::SetupEndlessMode() {
  InitObjectByPlayMode(PlayMode::PM_ENDLESS);
  UpdateMediumDropChance(0);
  // The weights add up to 100, with fewer power boosters than in the campaign and more other
  // items.
  ChanceTable<ItemType>& drops = Level().m_ChanceDropTable;
  drops.AddItem(ItemType::SUPER_BOOSTER, 10);
  drops.AddItem(ItemType::FIGHER_PART, 25);
  drops.AddItem(ItemType::POWER_BOOSTER, 35);
  drops.AddItem(ItemType::MISC, 30);
  AnalyticsManager::LogEventEndless();
}

// Both steps round down: a card value of 5.9 becomes 5, then 2, which gives 9. Without any value
// the rate is 7.
void GameManager::UpdateDroneDropRate() { Level().m_DroneDropRate = int(Profile().GetTotalValueByCardID(2)) / 2 + 7; }

// An index outside the list answers false, which also covers a level whose boosters haven't been
// taken over.
bool GameManager::IsUsingPreBooster(int index) const {
  const std::vector<bool>& used = Level().m_CurrentUsingPreBooster;
  return index >= 0 && index < int(used.size()) && used[size_t(index)];
}

// The booster replaces the level's own speed and doesn't add to it.
double GameManager::GetMagnetPowerSpeed() const {
  return IsUsingPreBooster(PreBoosterType::MAGNET) ? 12 : Level().m_MagnetPowerSpeed;
}

// The discount is in percent: 15 off a price of 200 gives 200 - 200 * 15 / 100 = 170. Below 1 the
// full price stands.
BigNumber GameManager::GetUpgradePrice(int id, int level, PartType partType) const {
  const BigNumber price = GameData().GetShopPrice(id, level, partType);
  const int discount = Profile().GetUpgradeDiscountPer();
  return discount >= 1 ? price - price * discount / 100 : price;
}

BossNoelEventType GameManager::GetBossNoelEventType() const {
  // Ids 0 to 2 stand for themselves and all others become 3. Any difficulty but normal adds 4, so
  // id 1 gives 1 or 5, and id 9 gives 3 or 7. The order of BossNoelEventType must match.
  const int id = SPECIAL_EVENT_SELECTED_BOSS_ID;
  return static_cast<BossNoelEventType>((id >= 0 && id < 3 ? id : 3) +
                                        (GetCurrentGameMode() == GameMode::NORMAL ? 0 : 4));
}

// Each drone the profile lists gets a pool of one, and one without character data is skipped. The
// rest depends on the mode passed in, not on the one being played.
void GameManager::InitObjectByPlayMode(PlayMode mode) {
  for (const auto& drone : Profile().GetDrones())
    if (const CharacterInfo* info = GameData().GetPetInfoByID(drone->id)) MakePool(info->name, 1);
  ModeOf(mode).hasFewPools ? InitObjectForEndlessMode() : InitObjectForCampaignMode();
}

void GameManager::InitObjectForCampaignMode() {
  MakePools(true);
  if (Profile().GetActiveSkillByID(4)) MakePool("AoeExplosionEffect", 10);
  // Without a map only the common pools are made, as there are no enemies to ask about.
  if (const MapGroup* map = Level().m_MapGroup.Get()) {
    for (const EnemyPoolRow& row : kEnemyPools)
      if (map->IsHasEnemy(row.enemy) || map->IsHasEnemy(row.orEnemy)) MakePool(row.name, row.amount);
    for (const auto& [id, name] : map->m_PrefabNameDic)
      if (const EnemyType type = GetEnemyType(id); type == EnemyType::TOWER || type == EnemyType::MEDIUM)
        SpriteManager::CreatePool(name, IngamePrefabManager::GetEnemyPrefabByName(name), 2);
  }
  InitSatellite();
}

void GameManager::InitObjectForAlienMode() { InitObjectForCampaignMode(); }

void GameManager::InitObjectForEndlessMode() {
  MakePools(false);
  // Bullet_11 is marked CAMPAIGN_ONLY in kPools, so the endless set-up makes it here, and only
  // when main ship 4 has its special skill.
  if (Profile().GetSpecialSkillByMainShipID(4)) MakePool("Bullet_11", 10);
  if (Profile().GetActiveSkillByID(4)) MakePool("SpecialExplosionFx", 10);
  MakePool("AoeExplosionEffect", 10);
  InitSatellite();
}

// Covers all main ships in the profile's list, not just the chosen one. A ship needs both a rank
// that allows the ultimate and a satellite prefab. The pool's name ends in the ship's id, so ship
// 3 gets Satellite_3.
void GameManager::InitSatellite() {
  for (const auto& ship : Profile().GetMainMachineParts())
    if (::GameData::IsGoodRankToUseUltimate(ship->rank))
      if (const Template satellite = SpriteManager::GetSatellitePrefab(ship->id))
        SpriteManager::CreatePool("Satellite_" + std::to_string(ship->id), satellite, 1);
}

EnemyType GameManager::GetEnemyType(int id) const { return GameData().GetEnemyType(id); }

// An existing pool is left as it is, whatever the amount asked for. Enemies that share a bullet,
// such as 111 and 122, therefore share the pool that the first of them made.
void GameManager::InitBulletByEnemyID(int id, int amount) {
  const char* bullet = BulletOf(id);
  if (!SpriteManager::HasPool(bullet)) MakePool(bullet, amount);
}
