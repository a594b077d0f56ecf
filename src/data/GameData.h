/*
 * Keeps the game's balance and content data in lists and maps and answers questions about it by
 * id, level, rank or type. Load runs the private loaders that fill the containers, and the public
 * getters then mostly hand out pointers and references into them instead of copies. Therefore a
 * container must not be refilled while such pointers are in use. Getters for one kind of machine
 * mostly pass its PartType on to a general one. Several static members need no table and answer
 * from constants or a formula. The shared object is reached through Catalogue() and replaced by
 * ReadCatalogue().
 */
#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/BigNumber.h"
#include "core/ChanceTable.h"
#include "data/AbilityPower.h"
#include "data/CharacterInfo.h"
#include "data/DeviceItem.h"
#include "data/ItemPackage.h"
#include "data/LanguageInfo.h"
#include "data/MachineRecords.h"
#include "data/PartInfo.h"
#include "data/RewardRecords.h"
#include "data/SkillInfo.h"

// The names alone are enough here, since the class holds these types through shared pointers or
// takes them by reference. Code that looks inside one has to include its own header.
class Row;
struct AchievementInfo;
struct AdsSalePackage;
struct BoxRewardPackage;
struct DailyGiftPack;
struct DecoMap;
struct EventPricingPackge;
struct IAPPackage;
struct IAPPackageConfig;
struct MachinePart;
struct OnlinePackage;
struct PreBoosterPackageInfo;
struct SpinPackage;
struct TradingGoldPack;
struct VipPackage;
// Declared without their values, which fixes int as their underlying type. Giving a definition
// another type would no longer compile.
enum class AlienDifficultLevel;
enum class DailyGiftType;
enum class PlayMode;
enum class PreBoosterType;
enum class SuperPreBoosterType;

// The catalogue: all balance and content data of the game, filled once at start-up from the tables in assets/data/
// and from tables written in code, and only read afterwards. Lookups give null, 0 or an empty text when no row has
// the id; what they point to keeps its place for the whole run.
// Its sources stand in data/, those of the packs on sale in shop/.
class GameData {
 public:
  // A list of these may grow without moving the objects themselves, so a plain pointer to a pack
  // lasts as long as some owner keeps it.
  template <class T>
  using Shared = std::vector<std::shared_ptr<T>>;
  using IDs = std::vector<int>;

  // The folder with data/ and texts/, when it isn't the game's own.
  explicit GameData(std::string folder = "");
  ~GameData();
  // Getters give out addresses inside the object. A copy would have lists of its own, to which
  // none of those addresses lead.
  GameData(const GameData&) = delete;
  GameData& operator=(const GameData&) = delete;

  void Load();
  // False when a table was missing, empty or had failing rows. Nobody may take its word for what doesn't exist.
  bool IsComplete(std::string_view table) const;
  bool IsMachineTableComplete(PartType type) const;

  // Texts, languages, devices and players.
  void LoadGameText(LANGUAGE_ID language); // falls back to English
  // The reference leads into the current texts and ends with the next successful LoadGameText.
  // Copy the text to keep it over a change of language.
  static const std::string& GetGameTextByID(int id);
  const LanguageInfo* GetLanguageInfo(std::string_view systemLanguage) const; // as "en"
  // Null for a language that isn't in the list, which LoadGameText turns into its fall back to
  // English.
  const LanguageInfo* GetLanguageInfo(LANGUAGE_ID language) const;
  const std::vector<LanguageInfo>& GetLanguageInfos() const { return m_LanguageInfoList; }
  const std::string& GetRandomTips() const;
  bool IsTestDevice(std::string_view deviceID) const;
  const std::map<int, UserTier>& GetUserTierConfig() const { return userTierConfig; }
  // The answer GOLD can mean an unknown name, so a spelling mistake in a table doesn't show in the
  // result.
  Item GetItemByName(std::string_view name) const;
  static int GetSaleExpiredTime() { return 86400; }
  // Gives 0 for a text that isn't a number, and so can't tell a bad text from a real 0.
  static float ParseFloat(std::string_view text);

  // Ships, weapons and what their levels are worth.
  const CharacterInfo* GetFighterInfo(int id) const;
  const CharacterInfo* GetSubFighter(int id) const;
  const CharacterInfo* GetSatellite(int id) const;
  const CharacterInfo* GetPetInfoByID(int id) const;
  // In the order of the table and with repeated ids left in, so walking the list can meet an id
  // twice.
  const std::vector<CharacterInfo>& GetFighterInfos() const { return m_FighterInfoList; }
  const std::vector<CharacterInfo>& GetSubFighterInfos() const { return m_SubFighterInfoList; }
  const std::vector<CharacterInfo>& GetSatelliteInfos() const { return m_SatelliteInfoList; }
  const std::vector<CharacterInfo>& GetPetInfos() const { return m_DroneInfoList; }
  // An id needs its type beside it: main, sub and core parts are kept in lists of their own.
  const PartInfo* GetPartInfo(int id, PartType type) const;
  const PowerInfo* GetPowerInfo(int level) const;
  const std::string& GetUpgradeInfomation(PartType type, int id) const;
  static CharacterSize GetSizeType(std::string_view letter);

  // Enemies and the EXP of machines.
  const CharacterInfo* GetEnemyInfo(int id) const;
  EnemyType GetEnemyType(int id) const;
  // Static, since all it needs is in the record. Levels start at 1; level 0 would come out one
  // increase below the plain HP.
  static BigNumber GetEnemyHP(const CharacterInfo& info, int level);
  // The slot is the number of one of the four columns Type0 to Type3, not an enemy's id or
  // EnemyType.
  const CharacterInfo* GetCharacterInfoByWorld(int world, int typeSlot) const;
  const std::vector<ExpInfo>& GetExpInfos() const { return m_ExpInfos; }
  // Not null once the table has rows: a total too small for the first level still gives that
  // level. Compare it with GetNextExpInfoByExp to tell the two cases apart, as both then give the
  // same record.
  const ExpInfo* GetExpInfoByExp(const BigNumber& total) const;
  // Stays on the last level when all are full, so a record here doesn't prove that there is more
  // to reach.
  const ExpInfo* GetNextExpInfoByExp(const BigNumber& total) const;
  // Goes together with GetExpRangeUp as the two numbers of a progress display. With costs 100, 200
  // and 300, a total of 250 gives 150 out of 200. After the last level it is the surplus and no
  // longer bound to the range.
  BigNumber GetOffsetEXP(const BigNumber& total) const;
  BigNumber GetExpRangeUp(const BigNumber& total) const;
  // Depends on the player's progress as well as on the arguments, so the same enemy can pay more
  // later. A world outside the table pays 0.
  int64_t GetEnenyExp(int world, EnemyType type) const;
  static int GetEXPRequiredLevelByRank(int rank);

  // Tuning of worlds and modes.
  static float GetSize(CharacterSize size);
  // Random: two calls with the same gold may differ, so a caller who needs the number twice must
  // keep it.
  static int GetGoldPiece(int gold, CharacterSize size);
  static int GetEventEnemyHp(int world, GameMode mode);
  static int GetEventEnemyDamage(int world, GameMode mode);
  static int GetEventEnemyDropItem(int world, GameMode mode);
  static int GetEventEnemySpawnMax(int world);
  static int GetEventEnemyDropChance(int world);
  // The return type fixes three entries. A fourth difficulty in m_ALIEN_LEVEL_MODE has to change
  // it too.
  const std::array<int, 3>& GetAlienLevelDifficult() const { return m_ALIEN_LEVEL_MODE; }

  // Colours and places.
  static Color GetBulletColor(int milestone);
  static Color GetExplosionColor(int index);
  // Ships 1 to 5 have a colour type equal to their id; ship 6, like 0 or a negative id, falls back
  // to 0.
  static int GetPlayerExplosionColorType(int mainShipID) { return mainShipID >= 1 && mainShipID <= 5 ? mainShipID : 0; }
  static Color GetBullet12MainColor(int level);
  static Color GetBullet12OuterColor(int level);
  static Color GetAuraItemColor(int id);
  static Color GetShieldAuraColor(int index);
  static Color GetItemColor(Item item);
  static Color GetRankTitleColor(int rank);
  static Vec2 GetMainPosition(int weaponID, int level);
  static Vec2 GetShieldPosition(int id, int level);

  // Skills, cards and ability powers.
  const SkillInfo* GetSkillInfo(int id) const;
  const std::vector<SkillInfo>& GetListSkillInfo() const { return m_SkillInfos; }
  const ShopPrice* GetSkillPrice(int id) const;
  const SkillInfo* GetSkill_1ByMachine(int id, PartType type) const;
  std::shared_ptr<Skill> GetDefaultSkill(int id) const;
  const CardInfo* GetCardInfo(int id) const;
  const std::vector<CardInfo>& GetCardInfoList() const { return m_CardInfos; }
  const ShopPrice* GetCardPrice(int id) const;
  const AbilityPowerConfig* GetAbilityPowerConfig(int id) const;
  AbilityPower GetAbilityPower(int id, int star, Rarity rarity) const;
  // Names the two ranks one by one instead of comparing with >=, so a new rank has to be added
  // here by hand.
  static bool IsGoodRankToUseUltimate(int rank) { return rank == level_rank_SSS || rank == level_rank_L; }

  // Ranks, prices and combat power of machines.
  const MachineRankConfig* GetMachineRankConfig(int rank) const;
  static int GetNextRankMachinePart(int rank);
  int GetTargetPieceToRank(int nextRank) const;
  int GetMachineMaxLevelByRank(int rank) const;
  int GetMachineMaxStarByRank(int rank) const;
  const std::string& GetRankTiltle(int rank) const;
  int GetRankChangedValue(int rank) const;
  static const char* GetSpineNameByRank(int rank);
  BigNumber GetShopPrice(int id, int level, PartType type) const;
  const UnlockCondition* GetUnlockCondition(int id, PartType type) const;
  // This and the next two only fix the type, so a change of the search itself belongs in UnlockAt.
  const UnlockCondition* GetUnlockMainCoditionById(int id) const { return UnlockAt(id, PartType::MAIN); }
  const UnlockCondition* GetUnlockSubCoditionById(int id) const { return UnlockAt(id, PartType::SUB); }
  const UnlockCondition* GetUnlockCorePowerCoditionById(int id) const { return UnlockAt(id, PartType::COREPOWER); }
  // Short forms of GetPiecePrice for one type each. Code that has a PartType at hand can call that
  // directly.
  int GetMainShipPiecePriceByID(int id) const { return GetPiecePrice(id, PartType::MAIN); }
  int GetSubShipPiecePriceByID(int id) const { return GetPiecePrice(id, PartType::SUB); }
  int GetCorePowerPiecePriceByID(int id) const { return GetPiecePrice(id, PartType::COREPOWER); }
  int GetPiecePrice(int id, PartType type) const;
  static std::array<int, 2> GetMinMaxPieceByID(int id);
  int GetPernamentSelectPrice(int id, PartType type) const;
  const LevelCondition* GetLevelCondition(int level) const;
  // These four follow the pointer from GetActiveMachine without testing it, so they need a list
  // for their type to be there. Code that may run before Load, or with a type that has no list,
  // should take GetActiveMachine and test for null.
  const IDs& GetActiveMainShip() const { return *GetActiveMachine(PartType::MAIN); }
  const IDs& GetActiveSubShip() const { return *GetActiveMachine(PartType::SUB); }
  const IDs& GetActiveCorePower() const { return *GetActiveMachine(PartType::COREPOWER); }
  const IDs& GetActiveDrones() const { return *GetActiveMachine(PartType::DRONE); }
  // A pointer rather than a reference, so that a type without a list can be answered with null.
  const IDs* GetActiveMachine(PartType type) const;
  const std::string& GetMachineTitle(PartType type, int id) const;
  // A fresh part starts at level 1. The other overload takes the level between id and type, so two
  // numbers before the type mean id and level in that order.
  std::shared_ptr<MachinePart> GetFreshMachinePart(int id, PartType type) const {
    return GetFreshMachinePart(id, 1, type);
  }
  std::shared_ptr<MachinePart> GetFreshMachinePart(int id, int level, PartType type) const;
  std::shared_ptr<MachinePart> GetSuperMachinePart(int id, PartType type) const;
  std::shared_ptr<MachinePart> CreateNewDrone(int id) const;
  BigNumber GetAttackMainShipPoint(int id, int level, int rank, int64_t exp) const;
  int GetAttackSubShipPoint(int id, int level, int rank, int64_t exp) const;
  int GetPowerCorePoint(int id, int level, int rank, int64_t exp) const;
  int GetAttackDronePoint(int id, int level) const;
  BigNumber GetMachinePowerPoint(int id, int level, int rank, int64_t exp, PartType type) const;
  std::shared_ptr<DevicePiecePackage> CreateNewMainDevicePack() const;
  std::shared_ptr<DevicePiecePackage> CreateNewSubDevivePack() const;
  std::shared_ptr<DevicePiecePackage> CreateNewCoreDevivePack() const;

  // The lucky wheel's levels, and money.
  static int GetNextTargetSpinByLevel(int level);
  static int GetSpinLevel(int totalSpined);
  static float GetSpinProgress(int totalSpined);
  static std::string GetSpinProgressString(int totalSpined);
  static BigNumber GetSpinCost(int level);
  static int GetIncreaseSpinCost(int level);
  static int GetGoldProperty(const BigNumber& gold);
  static int GetGemProperty(int gem);
  static int GetGoldenTicketProperty(int tickets);
  static BigNumber ConvertGoldToDiamond(const BigNumber& gold);
  // Whole steps of 750 gold cost 5 gems each, and the division drops the remainder first: 1600
  // gives 2 * 5 = 10, and 700 gives 0. Writing the factor first would change the prices.
  static int ConvertGoldPriceToGemPrice(int amount) { return amount / 750 * 5; }
  static CURRENCY_CHANNEL GetCurrencyChannelFromPackageSource(PACK_SOURCE source);
  static CONSUME_CHANNEL GetConsumeChannelFromShopItem(PartType type);

  // Device items and crafting.
  const DeviceItemData* GetDeviceItemDataByID(int id) const;
  std::shared_ptr<DeviceItem> GetDeviceItemByID(int id) const;
  Shared<DeviceItem> GetDeviceItemByIDs(const IDs& ids) const;
  // The three overloads narrow the choice step by step: by rarity, then star, then type of
  // machine.
  const DeviceItemData* GetRandomDeviceItem(Rarity rarity) const;
  const DeviceItemData* GetRandomDeviceItem(Rarity rarity, int star) const;
  const DeviceItemData* GetRandomDeviceItem(Rarity rarity, int star, PartType type) const;
  // These four fix the rarity and pass on what else they are given, so they accept exactly what
  // follows the rarity in GetRandomDeviceItem: nothing, a star, or a star and a type. Other
  // arguments fail to compile.
  template <class... More>
  const DeviceItemData* GetRandomCommonDeviceItem(More... more) const {
    return GetRandomDeviceItem(Rarity::Common, more...);
  }
  template <class... More>
  const DeviceItemData* GetRandomRareDeviceItem(More... more) const {
    return GetRandomDeviceItem(Rarity::Rare, more...);
  }
  template <class... More>
  const DeviceItemData* GetRandomEpicDeviceItem(More... more) const {
    return GetRandomDeviceItem(Rarity::Epic, more...);
  }
  template <class... More>
  const DeviceItemData* GetRandomLegendDeviceItem(More... more) const {
    return GetRandomDeviceItem(Rarity::Legendary, more...);
  }
  const DeviceItemData* GetRandomDeviceItemFromNormalBox() const;
  const DeviceItemData* GetRandomDeviceItemFromEpicBox() const;
  const DeviceItemData* GetRandomDeviceItemFromLegendBox() const;
  const DeviceItemData* GetRandomDeviceItemFromDeviceBox() const;
  const DeviceItemData* GetRandomDeviceItemFromRewardVideo() const;
  BigNumber GetCraftingPrice(Rarity rarity, int star) const;
  const DeviceCraftingRarityRateConfig* GetCraftingRarityRate(int slot, Rarity rarity) const;
  int GetBonusRateFromRarity(Rarity input, Rarity crafted, int star) const;
  ChanceTable<Rarity> GetCraftingChanceTable(const std::vector<const DeviceItemData*>& devices) const;
  ChanceTable<Rarity> GetRealCraftingChanceTable(const std::vector<const DeviceItemData*>& devices,
                                                 bool hasExtraSlot) const;
  int GetCraftingDeviceStar(Rarity rarity, Rarity highestRarity, int star) const;
  const CraftingStarRateConfig* GetCraftingStarRate(int star, Rarity rarity) const;
  const std::map<int, CraftingStarRateConfig>& GetCraftingStarRateConfig(Rarity rarity) const;
  static PartType GetPredictPartType(const Shared<DeviceItem>& devices);
  static Rarity GetRarity(std::string_view name);
  // Numbers outside 2 to 4 all become Common, so 0 or 9 raises no alarm. The constructor counts
  // from 1 to 4 with it to set up the rarity groups.
  static Rarity GetRarity(int id) { return id >= 2 && id <= 4 ? static_cast<Rarity>(id) : Rarity::Common; }
  const std::string& GetRarityName(Rarity rarity) const;
  static Color GetRarityColor(Rarity rarity);

  // Rewards.
  const ItemPackageList& GetRookieMissionReward() const { return m_RookieMissionRewards; }
  int GetMissionReward(int level, GameMode mode, MissionTargetID mission) const;
  const ArenaWinRewardConfig* GetArenaWinRewardConfig(int win) const;
  const std::vector<RewardChance>& GetRewardChanceByWin(int win) const;
  int GetArenaBox(int win) const;
  int CalculateItemPoint(Item item, int amount) const;
  int GetAlienRewardPointByLevel(int level, AlienDifficultLevel difficulty) const;
  const EventPricingPackge* GetEventPricingPackage(Item item) const;
  static int GetNextTargetEndlessMission2(int level);
  static int GetNextTargetEndlessMission(int level);
  static int GetEndlessMissionReward(int level);
  const NoelBossReward* GetNoelBossRewards(BossNoelEventType type) const;
  const EventBossReward* GetEventLostRingBossReward(int boss) const;
  const EventBossReward* GetEventHalloweenBossReward() const;
  const EventBossReward* GetEventDarkRiseBossReward(int boss) const;
  const CoopBossReward* GetCoopReward(int stage) const;
  const DecoMap* GetDecoMap(int) const { return nullptr; } // no map has decorations of its own

  // Prices of actions, and progression.
  static BigNumber GetCampaignRevivePrice(int level, GameMode mode);
  static BigNumber GetEndlessRevivePrice(int totalKilledEnemy);
  static BigNumber GetBossModeRevivePrice(int world, GameMode mode);
  static int GetFirstReviveCampaignPriceByGem(int level, int gameMode);
  // With level 4 and game mode 1 this gives 4 * 2 * 10 = 80. Mode 0 still pays once, thanks to the
  // + 1.
  static int GetFirstReviveBossModePriceByGem(int level, int gameMode) { return level * (gameMode + 1) * 10; }
  static int GetFirstReviceEndlessPriceByGem(int totalKilledEnemy);
  // Grows evenly with the number: 3 lives cost 3000 gold here, or 30 gems by the next line. There
  // is no discount and no lower bound, so a count of 0 costs nothing.
  static int GetGoldLifePrice(int lifes) { return lifes * GOLD_LIFE_PRICE; }
  static int GetGemLifePrice(int lifes) { return lifes * GEM_LIFE_PRICE; }
  static int GetNormalBoxPrice();
  static int GetEpicBoxPrice() { return 200; }
  static int GetDeviceBoxPrice() { return 1000; }
  static int GetReplacePlanePrice();
  static int GetSkipQuestPrice(int level);
  int GetBetPrice(int level) const;
  static int GetPlayModeLifeCost(PlayMode mode);
  static BigNumber GetAdsGold(int) { return {}; }
  static int GetBackgroundWorld(int level);
  // Ranks up to 7 give 1 ticket, 8 and 9 give 2, and from 10 on it is 3.
  static int GetDailyCoopModeTicket(int vipRank) { return vipRank < 8 ? 1 : vipRank < 10 ? 2 : 3; }
  static int GetPumpkinHeadFromBossPart();

  // Packs on sale.
  IAPPackage* GetIAPPackageByProductID(std::string_view productID) const;
  // The pack belongs to the catalogue, so the pointer must not be deleted.
  IAPPackage* GetIAPPackByID(int packID) const;
  // The list is const but the packs in it aren't. A change made through one of these pointers is
  // seen by everybody who holds the same pack.
  const Shared<IAPPackage>& GetIAPList() const { return m_IAPPackages; }
  const Shared<IAPPackage>& GetGemPackages() const { return m_IAPGemPackages; }
  const Shared<IAPPackage>& GetIAPGunPackages() const { return m_IAPGunPackages; }
  const Shared<IAPPackage>& GetStarterPackages() const { return m_StarterPackages; }
  const Shared<IAPPackage>& GetMonthlyPackages(int id) const;
  // Group 1 of the monthly packs. It differs from GetHalloweenSalePackage, without the s, which
  // gives a separate list.
  const Shared<IAPPackage>& GetHalloweenSalePackages() const { return GetMonthlyPackages(1); }
  const Shared<IAPPackage>& GetLostRingSalePackage() const { return m_IAPLostRingEventPackages; }
  const Shared<IAPPackage>& GetLostRingTicketPackage() const { return m_IAPLostRingEventTicketPackages; }
  // One letter away from GetHalloweenSalePackages, yet another list: m_IAPHalloweenPackages and
  // not a monthly group. The compiler can't notice a mix-up, as both return the same type.
  const Shared<IAPPackage>& GetHalloweenSalePackage() const { return m_IAPHalloweenPackages; }
  const Shared<IAPPackage>& GetDarkMetalSalePackage() const { return m_IAPDarkRiseEventPackages; }
  const Shared<IAPPackage>& GetBlackFridayPackages() const { return m_IAPBlackFridayPackages; }
  const Shared<HalloweenRewardPack>& GetHalloweenRewardPackages() const { return m_HalloweenRewardPackages; }
  const Shared<LevelReachPackReward>& GetInvestPackage() const { return m_InvestPackages; }
  // Returns a list of its own, unlike the getters around it. Adding or removing entries doesn't
  // touch the catalogue, but the packs in it may be shared.
  Shared<IAPPackage> LoadListIapSaleBySchedule() const;
  IAPPackage* GetSaleIAPPackageByProductID(std::string_view productID) const;
  IAPPackage* GetIAPPackageSaleByID(int id) const;
  const Shared<IAPPackage>& GetSaleIAPPackage() const { return m_IAPPackagesSale; }
  IAPPackage* GetSuperSaleIAPPackageByProductID(std::string_view productID) const;
  IAPPackage* GetIAPPackageSuperSaleByID(int id) const;
  // This and the next two aren't const and can run long after Load, so the state of a pack should
  // be asked for when needed and not remembered.
  void RecalculateIAPPackage(int playerLevel);
  void UpdateIAPPackageState();
  void SetDoubleForAllGemPack(bool isDouble);
  IAPPackage* GetUpgradeRankIAPPackage(int id, PartType type) const;
  // The three short forms differ in nothing but the type. Ids are counted within a type, so the
  // wrong one can quietly find another machine's pack.
  IAPPackage* GetMainShipUpgradeRankIAPPackage(int id) const { return GetUpgradeRankIAPPackage(id, PartType::MAIN); }
  IAPPackage* GetSubShipUpgradeRankIAPPackage(int id) const { return GetUpgradeRankIAPPackage(id, PartType::SUB); }
  IAPPackage* GetCoreUpgradeRankIAPPackage(int id) const { return GetUpgradeRankIAPPackage(id, PartType::COREPOWER); }
  IAPPackage* GetMachineSalePackage(int id, PartType type) const;
  IAPPackage* GetMainShipSalePackage(int id) const { return GetMachineSalePackage(id, PartType::MAIN); }
  IAPPackage* GetSubShipSalePackage(int id) const { return GetMachineSalePackage(id, PartType::SUB); }
  IAPPackage* GetCorePowerSalePackage(int id) const { return GetMachineSalePackage(id, PartType::COREPOWER); }
  // Null tells of a type without a list, which is not the same as a list that is empty.
  const IDs* GetActiveSales(PartType type) const;
  int GetRandomMainShipSale(const IDs& excepts) const { return GetRandomSale(PartType::MAIN, excepts); }
  int GetRandomSubShipSale(const IDs& excepts) const { return GetRandomSale(PartType::SUB, excepts); }
  int GetRandomCorePowerSale(const IDs& excepts) const { return GetRandomSale(PartType::COREPOWER, excepts); }
  int GetRandomSale(PartType type, const IDs& excepts) const;

  // What is given for progress, and what the game's own currencies buy.
  void LoadVipPackage(); // again after a change of language
  int GetVipRank(int vipPoint) const;
  const VipPackage* GetVipPackageByRank(int vipRank) const;
  const Shared<OnlinePackage>& GetOnlinePackages() const { return m_OnlinePackages; }
  const Shared<SpinPackage>& GetSpinePackages() const { return m_SpinPackages; }
  const Shared<BoxRewardPackage>& GetNormalBoxRewardPackages() const { return m_NormalBoxRewardPackages; }
  const Shared<BoxRewardPackage>& GetEpicBoxRewardPackages() const { return m_EpicBoxRewardPackages; }
  const Shared<BoxRewardPackage>& GetLegendBoxRewardPackages() const { return m_LegendBoxRewardPackages; }
  const BoxRewardPackage* GetNormalRewardByID(int id) const;
  const BoxRewardPackage* GetEpicRewardByID(int id) const;
  const BoxRewardPackage* GetLegendRewardByID(int id) const;
  const Shared<DailyGiftPack>& GetDailyGift() const { return m_DailyGiftPacks; }
  const DailyGiftPack* GetDailyGiftPackByDay(int day) const;
  // Changes the daily gifts after loading, so it can't be called through a const catalogue.
  void UpdateDailyGiftContent();
  const TradingGoldPack* GetTradingGoldPackage(int id) const;
  const Shared<TradingGoldPack>& GetTradingGoldList() const { return m_TradingGoldPackages; }
  Shared<AdsSalePackage> GetGoldAdsSalePackages(int passLevel) const;
  Shared<AdsSalePackage> GetGoldenTicketAdsPackage(int passLevel) const;
  Shared<AdsSalePackage> GetGadiumAdsSalePackages() const;
  static std::vector<BigNumber> GetAdsGoldList2(int level);
  static std::vector<BigNumber> GetGoldenticketAdsList(int level);
  static std::vector<BigNumber> GetGadiumAdsList();
  const PreBoosterPackageInfo* GetPreBoosterPackagedInfo(PreBoosterType type) const;
  const PreBoosterPackageInfo* GetSuperPreBoosterPackageInfo(SuperPreBoosterType type) const;

  // Life prices are for one life and are multiplied by GetGoldLifePrice and GetGemLifePrice.
  static constexpr int GOLD_LIFE_PRICE = 1000, GEM_LIFE_PRICE = 10, LEGEND_BOX_KEY_PRICE = 20;
  static constexpr const char* GlobalChatChannel = "global";
  static constexpr int weeklyTargetPoint = 800;
  // Four entries with indices 0 to 3. Square brackets don't check the index, so the caller has to
  // keep it in range.
  static constexpr std::array m_BossDuelTicketArray{1, 3, 5, 7};                      // by Christmas boss
  static constexpr std::array m_BossDuelUnlockConditionArray{1, 1, 1, 1, 1, 1, 1, 1}; // kills that count as enough

  // Tuning of the alien mode: by difficulty, or by selected level.
  static constexpr std::array m_ALIEN_LEVEL_MODE{1, 5, 10};
  // Has 15 entries, as have the stop times and the speeds below. They are read by the same
  // selected level, so a new level needs an entry in all three.
  static constexpr std::array m_ALIEN_JUMP_DURATION{4.0f, 3.9f, 3.8f, 3.7f, 3.6f, 3.5f, 3.4f, 3.2f,
                                                    3.0f, 2.8f, 2.5f, 2.1f, 1.8f, 1.5f, 1.0f};
  // The names ending in _MODE have one entry for each of the three difficulties. Reading one by
  // level would run off its end after index 2.
  static constexpr std::array m_ALIEN_JUMP_DURATION_MODE{100.0f, 90.0f, 80.0f}; // percent
  static constexpr std::array m_ALIEN_CHASING_STOP_TIME{3.0f, 2.9f, 2.8f, 2.7f, 2.6f, 2.5f, 2.4f, 2.3f,
                                                        2.2f, 2.1f, 2.0f, 1.9f, 1.8f, 1.7f, 1.5f};
  static constexpr std::array m_ALIEN_CHASING_STOP_TIME_MODE{100.0f, 90.0f, 80.0f};
  static constexpr std::array m_ALIEN_CHASING_SPEED{1.00f, 1.05f, 1.10f, 1.15f, 1.20f, 1.25f, 1.30f, 1.35f,
                                                    1.40f, 1.45f, 1.50f, 1.55f, 1.60f, 1.65f, 1.70f};
  // Rises while the percentages of jump duration and stop time fall. All three make a higher
  // difficulty harder: shorter jumps and stops, faster chases.
  static constexpr std::array m_ALIEN_CHASING_SPEED_MODE{100.0f, 110.0f, 120.0f};
  // Points of the alien bosses, as "min-max" for each difficulty.
  static constexpr const char *boss1 = "1-2,1-2,1-2", *boss2 = "2-3,2-3,3-4", *boss3 = "2-3,3-4,5-8",
                              *boss4 = "4-7,7-10,10-15", *boss5 = "8-12,16-24,24-37";

  // Keys of the settings that others keep.
  static constexpr const char *key_main_selling = "key_main_selling", *key_sub_selling = "key_sub_selling",
                              *key_core_selling = "key_core_selling", *key_try_count_first_win = "key_first_count_",
                              *key_replay_count = "key_replay_count_",
                              *key_video_quest_cooldown = "key_video_quest_cooldown",
                              *key_first_check_fb_new_version = "key_first_check_fb_new_version",
                              *key_tiny_ship_helper = "key_tiny_ship_helper",
                              *key_power_core_helper = "key_power_core_helper",
                              *key_part_item_helper = "key_part_item_helper", *key_language = "key_language";

  // Lists that screens and services walk.
  Shared<AchievementInfo> m_AchievementInfos;
  // Open to outside code and not const. Adding a pack moves only the shared pointers, so plain
  // pointers to packs stay good, but references to entries and running loops over the list don't.
  Shared<IAPPackage> m_IAPPackages, m_IAPGemPackages, m_StarterPackages, m_WorldPackages, m_IAPGunPackages;
  Shared<IAPPackage> m_IAPPackagesSale, m_IAPPackagesSuperSale;
  Shared<IAPPackage> m_IAPLostRingEventTicketPackages, m_IAPLostRingEventPackages, m_IAPHalloweenPackages,
      m_IAPDarkRiseEventPackages, m_IAPBlackFridayPackages;
  // Grouped by number. Square brackets would add an empty group for a number that isn't there, so
  // look one up with find.
  std::map<int, Shared<IAPPackage>> m_MonthlyPackages, superSalePackageDic;
  Shared<IAPPackageConfig> firstSaleScheduleConfig;
  Shared<LevelReachPackReward> m_InvestPackages;
  Shared<HalloweenRewardPack> m_HalloweenRewardPackages;
  std::map<GAME_EVENT_TYPE, EventWorldConfig> m_EventWorldConfig; // empty: no season pays for kills by world

 private:
  // A new loader has to be declared here and called in Load, at a place after the tables it looks
  // into. Declaring it alone leaves its list empty.
  void LoadMachineRankConfig();
  void LoadDeviceIDs();
  void LoadLanguageInfo();
  void LoadRookieMissionRewards();
  void LoadUserTierConfig();
  void LoadAbilityPowerConfigs();
  void LoadDeviceItemConfig();
  void LoadCraftingPrice();
  void LoadCraftingRate();
  void LoadSkillPrice();
  void LoadSkillInfo();
  void LoadMainWeapons();
  void LoadSubPart();
  void LoadPowerCore();
  void LoadFighter();
  void LoadPet();
  void LoadSubFighter();
  void LoadSatellite();
  // Its rows go to the same record type as the ships, so the end of Load can check both with one
  // function.
  void LoadEnemy();
  void LoadPower();
  void LoadAchievement();
  void LoadUnlockCondition();
  void LoadLevelConditions();
  void LoadAlienLevelBonus();
  void LoadMissionReward();
  void LoadDailyGift();
  void LoadBetGoldPrice();
  void LoadEventPricingPackages();
  void LoadActiveMachine();
  void LoadExp();
  void LoadEnemyExp();
  void LoadShopPrice();
  void LoadCardPrice();
  void LoadCardInfo();
  void LoadArenaConfig();
  void LoadNoelBossRewards();
  void LoadLostRingRewards();
  void LoadHalloweenBossRewards();
  void LoadDarkRiseBossRewards();
  void LoadCoopRewards();
  void LoadEnemyConfigByWorld();
  void LoadPassLevelRewards();

  // In shop/.
  void LoadIAPPack();
  // Load doesn't call this one or the following ones up to SetupRankCoreIAPPackage. They are
  // private, so they can only run from another member.
  void LoadStarterPackage();
  void LoadEventPackage();
  void LoadWorldPackage();
  void SetupRankMainShipIAPPackage();
  void SetupRankSubShipIAPPackage();
  void SetupRankCoreIAPPackage();
  void LoadMonthlyPackage();
  void LoadGunPack();
  void LoadSaleIAPPackage();
  void LoadFirstSaleSchedule();
  void LoadSuperSaleIAPPackage();
  // Load has no call for this one either, so its place in the order is set by the member that runs
  // it.
  void LoadMachinePartSale();
  void LoadEventLostRingPackage();
  void LoadEventHalloweenIAPPackage();
  void LoadEventDarkRisePackage();
  void LoadBlackFridaySalePack();
  void LoadHalloweenRewardPackages();
  void LoadTradingGoldPackage();
  void LoadPreBoosterPackage();
  void LoadSuperPreBoosterPackage();
  void LoadOnlinePackage();
  void LoadSpinPackage();
  void LoadBoxRewardPackages();
  void LoadEpicBoxRewards();
  void LoadLegendBoxRewards();
  // The list to fill comes in by reference, so one reader can serve boxes whose tables differ only
  // by name.
  void LoadBox(const std::string& table, Shared<BoxRewardPackage>& rewards);
  void LoadInvestPack();
  void AddDailyGiftPack(DailyGiftType type, Item item, int amount);
  // For a gift of two items; the one above takes a single item and its amount. Items and amounts
  // alternate, and the enum class DailyGiftType comes first.
  void AddDailyGiftPack(DailyGiftType type, Item item1, int amount1, Item item2, int amount2);
  void AddDailtGiftPackDeviceItem(DailyGiftType type, int id);

  // Shared by the three GetUnlock getters above, which add only the type.
  const UnlockCondition* UnlockAt(int id, PartType type) const;

  using Read = std::function<void(const Row&)>;
  using Describe = std::function<std::string(const Row&, const std::string& failure)>;
  // Runs `read` for the rows of a table in order. One that throws is skipped and logged.
  void ForEachRow(const std::string& table, const Read& read, const Describe& describe = {});
  // Takes table and list apart from each other. The caller has to pair them correctly, since
  // fighters, sub fighters, satellites and pets all have lists of this type.
  void LoadShips(const std::string& table, std::vector<CharacterInfo>& list);
  // Gives the ids and also pointers to the skills, so the skills must be read before the rows that
  // name them. That is why Load puts LoadSkillInfo ahead of the weapons and ships.
  void ReadSkills(const Row& row, const char* key, std::vector<int>& ids, std::vector<const SkillInfo*>& infos) const;

  // Without a slash at its end, because "/data/" and "/texts/" are added as they stand.
  std::string m_Folder;
  // The less<> lets IsComplete search with a string_view and no new string. A table missing from
  // the map was never read and counts as incomplete.
  std::map<std::string, bool, std::less<>> m_IsTableComplete;

  // GetLanguageInfo points into this list, so filling it again ends the pointers handed out
  // before.
  std::vector<LanguageInfo> m_LanguageInfoList;
  static std::unordered_map<int, std::string> m_GameTexts; // of the current language
  std::vector<std::string> m_TestDeviceIDs;
  std::map<int, UserTier> userTierConfig;

  // The records lie in the vectors themselves, and adding one can move all the others. Pointers
  // from the getters are thus for the time after the tables are read, not for keeping while a list
  // still grows.
  std::vector<CharacterInfo> m_FighterInfoList, m_SubFighterInfoList, m_SatelliteInfoList, m_DroneInfoList,
      m_EnemyInfoList;
  std::vector<PartInfo> m_MainPartInfoList, m_SubPartInfoList, m_PowerCorePartInfoList;
  std::vector<PowerInfo> m_PowerInfoList;
  std::vector<EnemyConfigByWorld> listEnemyConfigByWorlds;
  // Must run from the lowest level up without a gap, since the walk over it adds up costs by
  // position and doesn't look at the level numbers.
  std::vector<ExpInfo> m_ExpInfos;
  // The position is the world: the first row is world 0. The World column isn't used to find a
  // row, so a row left out would shift all worlds after it.
  std::vector<ExpEnemyInfo> m_ExpEnemyInfos;

  // Maps keep their entries in place while others are added, so a pointer to a price outlasts
  // later insertions, unlike one into the vectors here.
  std::map<int, ShopPrice> m_SkillPrices, m_CardPrices;
  // ReadSkills hands out pointers to skills. Adding to this vector after ships have stored such
  // pointers could leave them dangling.
  std::vector<SkillInfo> m_SkillInfos;
  std::vector<CardInfo> m_CardInfos;
  std::map<int, AbilityPowerConfig> m_AbilityConfigs;

  std::map<int, MachineRankConfig> m_MachineRankConfigs;
  std::map<PartType, std::map<int, MachineShopPrice>> m_ShopPrices; // by level
  // A list for each type, since the same id can stand for a main ship and for a sub ship.
  std::map<PartType, std::vector<UnlockCondition>> m_UnlockConditions;
  std::map<PartType, IDs> m_ActiveMachines;
  std::map<int, LevelCondition> m_LevelConditions;
  std::map<int, int> m_BetGoldPrices;

  std::map<int, DeviceItemData> m_DeviceItemDic;
  // Index 0 is the rarity numbered 1. The constructor sets the rarities, so the groups exist,
  // though without items, before any table is read.
  std::array<DeviceItemRarityGroup, 4> m_DeviceItemGroups; // Common to Legendary
  std::map<Rarity, DeviceCraftingPrice> m_DeviceRarityPrices;
  std::map<Rarity, DeviceCraftingRarityRateConfig> craftingRarityRates, craftingRarityRate4Slot;
  std::map<Rarity, std::map<int, CraftingStarRateConfig>> m_CraftingStarRates; // by crafted rarity and input star
  std::map<Rarity, CraftingBonusRateConfig> craftingBonusRates;

  ItemPackageList m_RookieMissionRewards;
  std::vector<MissionReward> m_MissionRewards;
  std::map<int, ArenaWinRewardConfig> m_ArenaRewardConfig;
  std::map<int, std::vector<RewardChance>> m_ArenaRewardPackages;
  std::map<int, AlienRewardPoint> m_AlienRewardPoint;
  // Held by pointer because the type is only declared in this header; a map can't hold such a type
  // by value.
  std::map<Item, std::shared_ptr<EventPricingPackge>> m_EventPricingPackages;
  std::map<int, PassLevelReward> m_PassedLevelRewards;
  std::map<BossNoelEventType, NoelBossReward> noelBossRewardDics;
  std::map<int, EventBossReward> m_EventLostRingBossRewards, m_HalloweenBossRewards, m_EventDarkRiseBossRewards,
      m_CoopBossRewards;

  // First by type, then by the number of the machine, which repeats from type to type.
  std::map<PartType, std::map<int, std::shared_ptr<IAPPackage>>> m_MachineSalePackages;
  std::map<PartType, IDs> m_ActiveSales;
  Shared<VipPackage> m_VipPackages;
  Shared<OnlinePackage> m_OnlinePackages;
  Shared<SpinPackage> m_SpinPackages;
  Shared<BoxRewardPackage> m_NormalBoxRewardPackages, m_EpicBoxRewardPackages, m_LegendBoxRewardPackages;
  Shared<DailyGiftPack> m_DailyGiftPacks;
  Shared<TradingGoldPack> m_TradingGoldPackages;
  std::map<PreBoosterType, std::shared_ptr<PreBoosterPackageInfo>> m_PreBoosterPackageInfos;
  std::map<SuperPreBoosterType, std::shared_ptr<PreBoosterPackageInfo>> m_SuperPreBoosterPackageInfos;
};

// The game's own, which everybody asks. It is empty until the hub begins, and reads it in.
GameData& Catalogue();
// Destroys the earlier catalogue along with whatever its pointers lead to. It belongs at the
// start, before screens or services keep anything from it.
void ReadCatalogue();
