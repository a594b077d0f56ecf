#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Ref.h"
#include "profile/MachinePart.h"
#include "profile/PlayMode.h"
#include "profile/SavedRecords.h"
#include "profile/TimeRefillUnit.h"

class BaseQuest;
struct AbilityPower;
struct AdsPackage;
struct AdsQuest;
struct ArenaMatch;
struct Card;
struct DeviceItem;
struct DeviceUserData;
struct IAPPackage;
struct ItemPackage;
struct PlayerFriend;
struct Skill;
struct UserTier;
enum class BettingMode;
enum class BossNoelEventType;
enum class GAME_EVENT_TYPE;
enum class PartType;
enum class PreBoosterType;

using QuestList = std::vector<std::shared_ptr<BaseQuest>>;
using DeviceItemList = std::vector<std::shared_ptr<DeviceItem>>;

// The one saved record of the player, which every system reads and changes: Profile() in game/Shortcuts.h.
// The public fields that RECORD lists are the keys of the save: their names and kinds never change, so the short ones
// say beside them what they hold. Everything else is rebuilt from them when a record is loaded or made.
class PlayerProfile : public Tracked {
 public:
  // Who the player is.
  bool IsNewPlayer = false; // until the first level starts
  std::string PLAYER_INFO_PATH = "PI";
  std::string m_FacebookID = "-1", m_FacebookName, m_LinkedFacebook;
  bool IsSavedDataToCloud = false;
  bool IsOverride = false; // set on a cloud copy that must win the next synchronisation
  int version = 0;
  int ckV = 99;                                           // 99 until old VIP claims have been put right
  bool IsCheckFixBoughtLastUpdate = false, isClH = false; // one-time clean-ups that have run
  bool IsCheckLevelAC = false;                            // the achievement for levels has taken over earlier ones
  std::string m_SelfGameRanking;

  // Currencies and consumables. Some counts carry a fixed offset; read them through their operations.
  int m_Gold = 0; // of old saves; `sGold` took over
  std::string sGold = "-1";
  int m_Diamond = 0, m_GoldenTicket = 0, m_OffsetStar = 0;
  std::vector<int> m_PreBoosters, m_SuperPreBooster;
  int m_MaxCarriableSuperShield = 1, m_MaxCarriableSuperBoom = 1;
  int m_TotalStorageNormalBox = 0, m_TotalStorageEpicBox = 0, legendBoxKey = 0, legendBox = 0;
  int duelTicket = 0;
  int btk = 0;                  // tickets for Lost Ring duels
  int ncs = kEnergyStoneOffset; // energy stones
  int brc = kIonOneOffset;      // Ion One
  int jdi = kDeviceBoxOffset;   // device boxes
  int ecm = kCoopTicketOffset;  // co-op tickets
  std::map<std::string, int> eventItems;
  int x2Event1 = 0; // 1 while Christmas items count twice
  int m_RemainingSpinTime = 1, m_OwnerSpinTime = 1, totalSpinedTime = 0;
  int m_DailyBoughtBox = 0, m_DailyBoughtSpin = 0, m_TotalBoughtGem = 0;
  int m_ReviveFreeTime = 0, m_MaxReviveTime = 1, m_HasRemoveAds = 0, m_DoubleGoldState = 0;
  int m_UsingThisReplaceTime = 0, m_PermanentReselect = 0, m_FreeArenaTime = 1;
  int msc = 0; // 0 while a revival for gold is offered
  std::vector<int> m_BoughtPack, m_ExecutedPack;
  std::vector<std::string> m_GiftsClaimed;

  // Machines, device items, cards and skills.
  PartList m_MainShips, m_CorePowers, m_SubShips, m_Drones;
  std::vector<int> m_CurrentUsingParts, m_PernamentUsingParts; // main ship, sub ship, power core
  int m_OnceMainWeaponLevel = 0, m_OnceSubShipLevel = 0, m_OnceShieldLevel = 0;
  std::vector<DeviceUserData> ownedDIs; // device items
  std::vector<int> qMs, qSs, qCs;       // those equipped on main ship, sub ship and power core
  int nextDI = 1;                       // number of the next device item
  std::vector<int> cld;                 // catalogue ids of the legendary ones that were ever got
  int gWW = 0;                          // how many of them there were
  int totalCT = 0;                      // device items crafted
  int mn = 0;                           // 1 with the extra crafting slot
  std::vector<std::shared_ptr<Skill>> m_Skills;
  std::vector<std::shared_ptr<Card>> m_Cards;

  // Progress, records and counters.
  int m_SelectedLevel = 1, m_SelectedLevelAlien = 0, m_SelectedControlMode = 1;
  int m_IndexLevelPass = 0, m_IndexLevelAlienPass = -1;
  std::vector<std::string> m_StarByLevelStrings;
  std::vector<ChallengedBoss> m_ChallengedBosses;
  int m_EndlessLevel = 1, m_TotalDestroyedEnemy = 0, m_TotalKilledBoss = 0, m_TotalPlayedGame = 0;
  int m_TotalWonPvPGame = 0, wonArenaGame = 0, m_TotalDestroyedEnemyEndlessMode = 0, m_EndlessHighestScores = 0;
  std::vector<int> m_Achievements, m_CompletedAchievements, noelBossKilledTimes;
  std::vector<KilledEventBoss> kEB; // only kept
  std::map<std::string, int> levelAliens;
  int levelAlienMax = 14, Stage1_coop_pass = 0, Stage2_coop_pass = 0, Stage3_coop_pass = 0, m_DarkRiseLevelPassed = 0;
  std::vector<int> xRDB; // Lost Ring bosses: 1 is defeated, 2 is paid

  // Duels, friends and the arena run.
  std::string m_pvp_name;
  int m_pvp_level = 1, m_pvp_point = 0, m_rank_icon_id = 0;
  std::string m_win_rate_string = "0", m_pvp_lose_string = "0", m_pvp_win_string = "0";
  int m_PvPRank = 1;
  std::vector<std::shared_ptr<PlayerFriend>> m_PlayerFriends;
  std::vector<std::string> m_PlayerBlocked;
  std::shared_ptr<ArenaMatch> m_ArenaMatch;

  // Quests.
  QuestList m_DailyQuests, m_MainQuests, rookieQuests;
  int gT = 0;     // 1 while the quests are those for beginners
  int gotDVQ = 0; // 0 while the quest for a device box is still to come
  int m_MainQuestLevel = 0, m_MainQuestExperience = 0, m_TotalMQCollectedTicket = 0;
  int m_MaxDailyQuestAmount = 4;
  std::string m_sLastTimeAcceptDailyQuest = "-1";
  std::shared_ptr<AdsQuest> aqe, aqn, aqg, aqs, aqgt; // epic box, normal box, gems, spins, golden tickets

  // Refill timers and timed features. Dates and decimals are texts of one fixed form.
  TimeRefillUnit m_LifeRefill, m_FreeSpinRefill, m_AdsSpinRefill, m_FreeNormalBoxRefill, m_AdsNormalBoxRefill,
      m_AdsEpicBoxRefill, m_AlienEventShopCooldownRefill, m_CraftRF, m_FreeDeviceAds, m_eventsale_month, fDuelTk;
  std::string m_sDailyGiftTime;
  int m_DailyGiftIndex = 0, m_CurrentDailyGift = 0;
  std::string m_sDailyCoopPlayTime, m_sCurrentCountingOnlineDate, m_sCurrentOnlineTime = "0";
  std::vector<int> m_ClaimedOnlineReward;
  std::string m_sTotalPlayTime = "0", m_sLastPlayedDay;
  int m_VipPoint = 0, m_VipRank = 0;
  std::vector<int> m_ClaimedVip;
  int m_LoyaltyPoint = 0, m_FreeSpinReloadTime = 30;
  std::string m_sPremiumSub1ExpiryDateTime;
  bool m_IsActivePremiumSub1 = false;
  int m_TotalGotPremiumGift = 0;
  int pc = 0, spc = 0;                    // daily gifts left on the privilege card and the senior one
  std::shared_ptr<AdsPackage> ga, fa, sa; // gold, food, gadium

  // Sales and offers.
  int _SaleIDCurrent = -1;
  std::string _SpecialOfferTimeBegin;
  bool m_IsDoubleFirstGem = false;
  int m_CheckCoolDownDoubleFirstGem = 0;
  std::string m_sDoubleFirstGemBegin;
  int ivs = 0;                   // the investment pack: 0 not offered, 1 offered, 2 bought, 3 over
  std::string sIV = "0";         // a digit for each of its rewards, 1 when claimed
  std::string sIVbd;             // when it was first offered
  int smM = 0, smS = 0, smC = 0; // main ship, sub ship and power core on sale
  std::string smT;               // since when
  std::map<std::string, std::vector<int>> boughtEventPackages;

  // Seasonal and weekly events.
  std::map<std::string, std::string> wev;             // items of each weekly event
  std::map<std::string, std::string> wev_once, devt;  // those of this week, and a second total of them
  std::map<std::string, std::string> wev_once_status; // whether this week's reward is claimed
  std::map<std::string, std::string> wev_bs;          // what is bought in each event's shop
  std::vector<EventShopConfig> eashop;                // the alien shop's rows
  std::vector<QuillorEventData> m_EventData;
  std::optional<std::string> m_AlienWeekDataOld;
  std::string m_AlienWeekDataCurrent, event7day_sDateBegin = "0";
  int event7day_check = -1;
  std::vector<int> event7day_rechargeDays;
  std::vector<std::string> event7day_isClaimedDays, event7day_isClaimedFinals;
  int nos = 0; // only kept

  RECORD(IsNewPlayer, PLAYER_INFO_PATH, m_FacebookID, m_FacebookName, m_LinkedFacebook, IsSavedDataToCloud, IsOverride,
         version, ckV, IsCheckFixBoughtLastUpdate, IsCheckLevelAC, isClH, m_SelfGameRanking,

         m_Gold, sGold, m_Diamond, m_GoldenTicket, m_OffsetStar, m_PreBoosters, m_SuperPreBooster,
         m_MaxCarriableSuperShield, m_MaxCarriableSuperBoom, m_TotalStorageNormalBox, m_TotalStorageEpicBox,
         legendBoxKey, legendBox, duelTicket, btk, ncs, brc, jdi, ecm, eventItems, x2Event1, m_RemainingSpinTime,
         m_OwnerSpinTime, totalSpinedTime, m_DailyBoughtBox, m_DailyBoughtSpin, m_TotalBoughtGem, m_ReviveFreeTime,
         m_MaxReviveTime, m_HasRemoveAds, m_DoubleGoldState, m_UsingThisReplaceTime, m_PermanentReselect,
         m_FreeArenaTime, msc, m_BoughtPack, m_ExecutedPack, m_GiftsClaimed,

         m_MainShips, m_CorePowers, m_SubShips, m_Drones, m_CurrentUsingParts, m_PernamentUsingParts,
         m_OnceMainWeaponLevel, m_OnceSubShipLevel, m_OnceShieldLevel, ownedDIs, qMs, qSs, qCs, nextDI, cld, gWW,
         totalCT, mn, m_Skills, m_Cards,

         m_SelectedLevel, m_SelectedLevelAlien, m_SelectedControlMode, m_IndexLevelPass, m_IndexLevelAlienPass,
         m_StarByLevelStrings, m_ChallengedBosses, m_EndlessLevel, m_TotalDestroyedEnemy, m_TotalKilledBoss,
         m_TotalPlayedGame, m_TotalWonPvPGame, wonArenaGame, m_TotalDestroyedEnemyEndlessMode, m_EndlessHighestScores,
         m_Achievements, m_CompletedAchievements, noelBossKilledTimes, kEB, levelAliens, levelAlienMax,
         Stage1_coop_pass, Stage2_coop_pass, Stage3_coop_pass, m_DarkRiseLevelPassed, xRDB,

         m_pvp_name, m_pvp_level, m_pvp_point, m_rank_icon_id, m_win_rate_string, m_pvp_lose_string, m_pvp_win_string,
         m_PvPRank, m_PlayerFriends, m_PlayerBlocked, m_ArenaMatch,

         m_DailyQuests, m_MainQuests, rookieQuests, gT, m_MainQuestLevel, m_MainQuestExperience,
         m_TotalMQCollectedTicket, gotDVQ, m_MaxDailyQuestAmount, m_sLastTimeAcceptDailyQuest, aqe, aqn, aqg, aqs, aqgt,

         m_LifeRefill, m_FreeSpinRefill, m_AdsSpinRefill, m_FreeNormalBoxRefill, m_AdsNormalBoxRefill,
         m_AdsEpicBoxRefill, m_AlienEventShopCooldownRefill, m_CraftRF, m_FreeDeviceAds, m_eventsale_month, fDuelTk,
         m_sDailyGiftTime, m_DailyGiftIndex, m_CurrentDailyGift, m_sDailyCoopPlayTime, m_sCurrentCountingOnlineDate,
         m_sCurrentOnlineTime, m_ClaimedOnlineReward, m_sTotalPlayTime, m_sLastPlayedDay, m_VipPoint, m_VipRank,
         m_ClaimedVip, m_LoyaltyPoint, m_FreeSpinReloadTime, m_sPremiumSub1ExpiryDateTime, m_IsActivePremiumSub1,
         m_TotalGotPremiumGift, pc, spc, ga, fa, sa,

         _SaleIDCurrent, _SpecialOfferTimeBegin, m_IsDoubleFirstGem, m_CheckCoolDownDoubleFirstGem,
         m_sDoubleFirstGemBegin, ivs, sIV, sIVbd, smM, smS, smC, smT, boughtEventPackages,

         wev, wev_once, wev_once_status, wev_bs, devt, eashop, m_EventData, m_AlienWeekDataOld, m_AlienWeekDataCurrent,
         event7day_sDateBegin, event7day_check, event7day_rechargeDays, event7day_isClaimedDays,
         event7day_isClaimedFinals, nos)

  static constexpr int m_CurrentVersion = 396, LevelMax = 200, m_TotalAchievement = 15;
  static constexpr int m_MaxDailyBoughtSpin = 10, m_MaxDailyBoughtBox = 10;
  static const std::array<int, 15> pvpLevelList; // points at which the levels begin

  PlayerProfile();
  ~PlayerProfile() override;

  std::string ToJsonString() const;
  // Null when the text is no record. The caller then runs LoadLocalProfile.
  static std::shared_ptr<PlayerProfile> FromJsonString(const std::string& text);

  // Sets up a new player, or a record that was just read: false when it can't be used.
  void CreateNewPlayer();
  bool LoadLocalProfile();
  void InitEventItem();
  void ReconfigEventItem();
  void InitWeeklyEventItem();
  void InitAlienLevel();
  bool LoadStars();
  void LoadDeviceItem();
  void LoadEquippedDeviceItems();
  void VerifyMachine();
  void LoadTotalPlayTime();
  static int GetMaxLevel() { return LevelMax; }
  void Update(); // each frame

  // Saving. With the cooldown checked, a save within 5 seconds of the last one is made when they are over. Without, it
  // is on disk before the frame ends, however many ask for it.
  void SaveDataToLocal(bool checkCooldown);
  void SaveCounters(); // for quest counts: like the forced save, but in battle within a second
  void PrepareDataToSave();
  void UpdateEventItemToData();
  void UpdateSaveCooldownTime();

  // Gold, gems and golden tickets. ProfileManager's operations of these names also tell the screens and analytics.
  BigNumber AddGold(const BigNumber& amount);
  BigNumber ConsumeGold(const BigNumber& amount); // floors at 0; ask IsEnoughGold first
  bool IsEnoughGold(const BigNumber& amount) const;
  const BigNumber& GetGold() const { return totalGold; }
  void UpdateGold();
  int AddGem(int amount);
  int ConsumeDiamond(int amount); // refused when there are fewer
  bool IsEnoughDiamond(int amount) const { return m_Diamond >= amount; }
  int GetGem() const { return m_Diamond; }
  int AddGoldenTicket(int amount);
  int ConsumeGoldenTicket(int amount);
  bool IsEnoughGoldenTicket(int amount) const { return m_GoldenTicket >= amount; }
  int GetGoldenTicket() const { return m_GoldenTicket; }
  void AddGoldenTicketFromMainQuest(int amount);
  double GetDailyGoldenTicketProgress() const { return m_TotalMQCollectedTicket / 10.0; }
  std::string GetDailyGoldenTicketProgressString() const;
  void SetGoldUserProperty();
  void SetGemUserProperty();
  void SetGoldenTicketUserProperty();

  // Stars.
  int GetTotalStar() const { return m_TotalStar + m_OffsetStar; }
  bool IsEnoughStar(int amount) const { return GetTotalStar() >= amount; }
  int UpdateTotalStar();
  void SetStar(int index, bool isCompleted, int level, GameMode gm);
  void SaveStar();
  int GetTotalStarByLevel(int level) const;
  int AddOffsetStar(int star);
  int AddStarAllLevel(int star);
  int GetHighestModeByLevel(int level) const;

  // Lives.
  bool AddLife(int amount) { return m_LifeRefill.Add(amount); }
  void ConsumeLife(int amount) { m_LifeRefill.Consume(amount); }
  int GetCurrentLife() const { return m_LifeRefill.GetCurrentValue(); }
  int GetMaxLife() const { return m_LifeRefill.m_MaxVlue; }
  void SetMaxLife(int amount);
  std::string GetTimeToNextAdd() const { return m_LifeRefill.GetTimeToNextAdd(2); }
  bool IsEnoughLifeToPlay(int amount) const { return IsGoodToUnlimitedLife() || GetCurrentLife() >= amount; }
  bool IsEnoughLifeToPlayBossMode(int amount) const { return IsEnoughLifeToPlay(amount); }

  // Boosters for the next level.
  void AddPreBooster(int index, int amount);
  void ConsumePreBooster(int index);
  int GetTotalPreBooster(int index) const;
  int GetTotalPreBooster(PreBoosterType type) const { return GetTotalPreBooster(int(type)); }
  bool IsGoodToUsePrebooster(int index) const { return GetTotalPreBooster(index) > 0; }
  bool IsGoodToUsePrebooster(PreBoosterType type) const { return GetTotalPreBooster(type) > 0; }
  void UsePreBooster(int index, bool isUsing);
  void ClearUsingPreBooster();
  bool IsUsingPreBooster(int index) const;
  const std::vector<bool>& GetUsingPreBooster() const { return m_UsingPreBoost; }
  void AddSuperPrebooster(SuperPreBoosterType type, int amount);
  void ActiveSuperBooster(SuperPreBoosterType type, int amount);
  void AddActiveSuperBooster(SuperPreBoosterType type, int amount);
  void ClearActiveSuperBooster();
  void ClearActiveSuperBooster(SuperPreBoosterType type);
  void ClearTempSuperBooster() { m_TempSuperPreBooster = m_SuperPreBooster; }
  void ConsumeSuperBooster(SuperPreBoosterType type, int amount);
  void UseSuperBooster(SuperPreBoosterType type, int amount);
  int GetMaxCarriableSuperBooster(SuperPreBoosterType type) const;
  int GetMaxCarriableSuperShield() const { return m_MaxCarriableSuperShield; }
  int GetMaxCarriableSuperBoom() const { return m_MaxCarriableSuperBoom; }
  void UpdateMaxCarriableSuperBooster();
  const std::vector<int>& GetTotalSuperPreBooster() const { return m_SuperPreBooster; }
  const std::vector<int>& GetTotalTempSuperPreBooster() const { return m_TempSuperPreBooster; }
  int GetTempSuperPreBooster(SuperPreBoosterType type) const;
  const std::map<SuperPreBoosterType, int>& GetUsingSuperPreBooster() const { return m_UsingSuperPreBooster; }

  // Lucky wheel, boxes and the timers behind them.
  void AddRemainingSpinTime(int amount);
  void ConsumeRemainingSpin(int amount);
  int GetRemainingSpinTime() const { return m_RemainingSpinTime; }
  void IncreaseTotalSpined();
  void UpdateSpinLevel();
  int GetSpinedLevel() const { return spinLevel; }
  double GetSpinLevelProgress() const;
  std::string GetSpinLevelProgressString() const;
  BigNumber GetSpinCost() const;
  bool IsGoodToReduceCooldownSpin() const { return m_VipRank > 0; }
  void IncreaseDailyBoughtBox() { ++m_DailyBoughtBox; }
  void IncreaseDailyBoughtSpin() { ++m_DailyBoughtSpin; }
  bool IsMaxDailyBoughtBox() const { return m_DailyBoughtBox == m_MaxDailyBoughtBox; }
  bool IsMaxDailyBoughtSpin() const { return m_DailyBoughtSpin >= m_MaxDailyBoughtSpin; }
  int GetDailyBoughtBox() const { return m_DailyBoughtBox; }
  int GetDailyBoughtSpin() const { return m_DailyBoughtSpin; }
  std::string GetDailyBoughtBoxProgress() const;
  std::string GetDailyBoughtSpinProgress() const;
  int GetFreeSpin() const { return m_FreeSpinRefill.GetCurrentValue(); }
  bool IsGoodToFreeSpin() const { return GetFreeSpin() > 0; }
  void ConsumeFreeSpin() { m_FreeSpinRefill.Consume(1); }
  std::string GetTimeToNextFreeSpin() const { return m_FreeSpinRefill.GetTimeToNextAdd(3); }
  int GetAdsSpin() const { return m_AdsSpinRefill.GetCurrentValue(); }
  void ConsumeAdsSpin() { m_AdsSpinRefill.Consume(1); }
  std::string GetTimeToNextAdsSpin() const { return m_AdsSpinRefill.GetTimeToNextAdd(3); }
  int GetFreeNormalBox() const { return m_FreeNormalBoxRefill.GetCurrentValue(); }
  void ConsumeFreeNormalBox() { m_FreeNormalBoxRefill.Consume(1); }
  std::string GetTimeToNextFreeNormalBox() const { return m_FreeNormalBoxRefill.GetTimeToNextAdd(3); }
  int GetAdsNormalBox() const { return m_AdsNormalBoxRefill.GetCurrentValue(); }
  void ConsumeAdsNormalBox() { m_AdsNormalBoxRefill.Consume(1); }
  std::string GetTimeToNextAdsNormalBox() const { return m_AdsNormalBoxRefill.GetTimeToNextAdd(2); }
  int GetAdsEpicBox() const { return m_AdsEpicBoxRefill.GetCurrentValue(); }
  void ConsumeAdsEpicBox() { m_AdsEpicBoxRefill.Consume(1); }
  std::string GetTimeToNextAdsEpicBox() const { return m_AdsEpicBoxRefill.GetTimeToNextAdd(3); }
  void AddStorageNormalBox(int amount);
  void ConsumeStorageNormalBox(int amount) { m_TotalStorageNormalBox -= amount; }
  int GetTotalStorageNormalBox() const { return m_TotalStorageNormalBox; }
  void AddStorageEpicBox(int amount);
  void ConsumeStorageEpicBox(int amount) { m_TotalStorageEpicBox -= amount; }
  int GetTotalStorageEpicBox() const { return m_TotalStorageEpicBox; }
  void AddLegendBoxKey(int amount); // 20 keys make a box
  void ConsumeLegendBoxKey(int amount) { legendBoxKey -= amount; }
  void AddLegendBox(int amount);
  void ConsumeLegendBox(int amount) { legendBox -= amount; }
  int GetLegendBoxKey() const { return legendBoxKey; }
  int GetTotalLegendBox() const { return legendBox; }

  // Tickets and event currencies.
  void AddDuelTicket(int amount);
  void ConsumeDuelTicket() { ConsumeDuelTicket(1); }
  void ConsumeDuelTicket(int amount);
  bool IsEnoughtDuelTicket(BossNoelEventType type) const;
  int GetDuelTicket() const { return duelTicket; }
  void AddLostRingDuelTicket(int amount);
  void ConsumeLostRingDuelTicket(int amount) { btk -= amount; }
  int GetLostRingDuelTicket() const { return btk; }
  bool IsEnoughtLostRingDuelTicket(int amount) const { return btk >= amount; }
  bool IsHasFreeWatchDuelTicket() const { return fDuelTk.GetCurrentValue() > 0; }
  void ConsumeFreeWatchDuelTicket() { fDuelTk.Consume(1); }
  std::string GetRemainingTimeToFreeWatchDuelTicket() const { return fDuelTk.GetTimeToNextAdd(3); }
  int AddEventItem(GAME_EVENT_TYPE event, int amount);
  int GetEventItem(GAME_EVENT_TYPE event) const;
  void SetEventItemAmount(GAME_EVENT_TYPE event, int amount);
  void ConsumeEventItem(GAME_EVENT_TYPE event, int amount);
  bool IsEnoughEventItem(int amount, GAME_EVENT_TYPE event) const { return GetEventItem(event) >= amount; }
  void AddLostRing(int amount);
  void ConsumeLostRing(int amount);
  bool IsEnoughLostRing(int amount) const { return GetTotalLostRing() >= amount; }
  int GetTotalLostRing() const;
  void SetDoubleEventItemChristmas(int isDouble) { x2Event1 = isDouble; }
  bool IsDoubleChristmasEventItem() const { return x2Event1 == 1; }
  void AddBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id);
  bool IsBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id) const;
  void ClearBoughtOnetimeEventItem(GAME_EVENT_TYPE event);
  void AddEventItemEarn(int amount);
  void ResetEventItemEarn() { m_InStageEventItemEarn = 0; }
  int GetInStageEventItemEarn() const { return m_InStageEventItemEarn; }
  void AddGoldEarn(int amount);
  void ResetGoldEarn() { m_InStageGoldEarn = 0; }
  int GetInStageGoldEarn() const { return m_InStageGoldEarn; }
  void SetAlienLevelWithStar(int level, int levelStar); // one star more at a time
  int GetTotalAlienStar() const;
  void DefeatLostRingBoss(int id);
  void ClaimLostRingRewards(int id);
  bool IsClaimLostRingReward(int id) const;
  void ClearLostRingBoss();
  int GetPassedLostRingBoss() const;
  const std::vector<int>& GetLostRingBossProcess() const { return xRDB; }
  void SetSelectedLostRing(int boss) { m_SelectedLostRingBoss = boss; }
  int GetSelectedLostRingBoss() const { return m_SelectedLostRingBoss; }
  int GetIonOne() const { return brc - kIonOneOffset; }
  void SetIonOne(int amount) { brc = amount + kIonOneOffset; }
  void AddIonOne(int amount);
  void ConsumeIonOne(int amount) { brc -= amount; }
  int GetEnergyStone() const { return ncs - kEnergyStoneOffset; }
  void SetEnergyStone(int amount) { ncs = amount + kEnergyStoneOffset; }
  void AddEneryStone(int amount);
  void ConsumeEnergyStone(int amount) { ncs -= amount; }
  int GetRemainingCoopTicket() const { return ecm - kCoopTicketOffset; }
  void AddCoopTicket(int amount);
  void ConsumeCOOPPlayTime();
  bool IsEnoughCoopTicket() const { return GetRemainingCoopTicket() > 0; }

  // Privilege cards, loyalty, lasting purchases and small counters.
  void ActivePrivilegeCard() { pc += 29; }
  void ConsumePrivilegeCard() { --pc; }
  bool IsUsingPrivilegeCard() const { return pc > 0; }
  void ActiveSeniorPrivilegeCard() { spc += 29; }
  void ConsumeSeniorPrivilegeCard() { --spc; }
  bool IsUsingSeniorPrivilegeCard() const { return spc > 0; }
  void IncreaseLoyaltyPoint();
  int GetLoyaltyPoint() const { return m_LoyaltyPoint; }
  bool HasFreeReviveTime() const { return m_ReviveFreeTime > 0; }
  void ConsumeFreeReviveTime() { --m_ReviveFreeTime; }
  bool HasReviveGold() const { return msc == 0; }
  void AddSuggestSkipTime(int amount) { m_SuggestSkipTime += amount; }
  void ConsumeSuggestSkipTime(int amount);
  void ClearSuggestSkipTime() { m_SuggestSkipTime = 0; }
  int GetSuggestSkiptTime() const { return m_SuggestSkipTime; }
  bool HasRemoveAds() const { return m_HasRemoveAds == 1; }
  bool IsHasDoubleGoldEver() const { return m_DoubleGoldState == 1; }
  void SetDoubleGoldEver(int state) { m_DoubleGoldState = state; }
  bool IsHasDoubleExpEver() const { return IsHasDoubleGoldEver(); } // one purchase gives both
  void SetGiftCode(const std::string& code);
  bool GiftCodeCheckExist(const std::string& code) const;
  const std::vector<std::string>& GetListGiftCode() const { return m_GiftsClaimed; }
  void AddIAPBought(int packID);
  bool IsBoughtPack(int packID) const;
  bool IsFirstBuy() const { return m_BoughtPack.empty(); }
  int GetTotalBoughtGem() const { return m_TotalBoughtGem; }
  int GetTotalBoughtDevicePack3() const;
  double GetProgressRank() const;
  std::string GetProgressRankString() const;
  void UpPvPRankIDIconByPvPLevel(int level);
  int GetPvpRank() const { return m_PvPRank; }

  // Machines. Each operation works on the list of a part type; the named ones are forwards.
  std::shared_ptr<MachinePart> GetMachinePartById(int id, PartType type) const;
  const PartList* GetAllMachinePart(PartType type) const; // null for NONE
  std::vector<int> GetAllMachinePartID(PartType type) const;
  PartList GetMachineParts(PartType type) const; // those with a level
  PartList GetMainShips() const { return m_MainShips; }
  PartList GetSubShips() const { return m_SubShips; }
  PartList GetCorePowers() const { return m_CorePowers; }
  PartList GetDrones() const { return m_Drones; }
  PartList GetMainMachineParts() const;
  PartList GetSubShipMachineParts() const;
  PartList GetDroneMachineParts() const;
  std::shared_ptr<MachinePart> GetDrone(int id) const;
  int GetMachineRankByID(int id, PartType type) const;
  int GetPartLevelByID(int id, PartType type) const;
  int GetIndexOfPart(int id, PartType type) const;
  int GetCurrentPartLevel(PartType type) const;
  int GetCurrentPartMilestone(PartType type) const { return GetCurrentPartLevel(type) / 10 + 1; }
  double GetPartValue1(int id, PartType type) const;
  double GetPartValue2(int id, PartType type) const;
  std::shared_ptr<Skill> GetSpecialSkillByMainShipID(int gunID) const;
  const std::vector<int>& GetMainShipIDs() const { return m_PartIDs[0]; }
  const std::vector<int>& GetSubShipIDs() const { return m_PartIDs[1]; }
  const std::vector<int>& GetCorePowerIDs() const { return m_PartIDs[2]; }
  bool IsUnlockMachine(int id, PartType type) const;
  bool IsUnlockMainShip(int id) const;
  bool IsUnlockSubShip(int id) const;
  bool IsUnlockCorePower(int id) const;
  bool IsUnlockDrone(int id) const;
  int64_t GetPartEXPs(int id, PartType type) const;
  int64_t GetMainShipEXPs(int id) const;
  int64_t GetSubShipEXPs(int id) const;
  int64_t GetCorePowerEXPs(int id) const;
  void AddMachinePart(std::shared_ptr<MachinePart> part, PartType type);
  void AddMainShip(std::shared_ptr<MachinePart> part);
  void AddSubShip(std::shared_ptr<MachinePart> part);
  void AddCorePower(std::shared_ptr<MachinePart> part);
  void AddDrones(std::shared_ptr<MachinePart> part);
  void UnlockMachine(int id, PartType type);
  void UnlockMachineInstanceBuy(int id, PartType type); // at rank S, level 40
  void UnlockMainShip(int id);
  void UnlockSubShip(int id);
  void UnlockCorePower(int id);
  void UnlockSuperMainShip(int id);
  void UnlockSuperSubShip(int id);
  void UnlockSuperCorePower(int id);
  void UnlockDrone(int id);
  void AddPiece(int id, int amount, PartType type);
  void AddMainShipPiece(int id, int amount);
  void AddSubShipPiece(int id, int amount);
  void AddCorePowerPiece(int id, int amount);
  void AddEXPs(int64_t amount, int id, PartType type);
  void AddEXPtoMainShip(int64_t amount, int id);
  void AddEXPtoSubShip(int64_t amount, int id);
  void AddEXPtoCorePower(int64_t amount, int id);
  void UpgradePart(int id, PartType type);
  void UpdateMachineIDs(PartType type);
  void UpdateMainShipIDs();
  void UpdateSubShipIDs();
  void UpdateCorePowerIDs();
  void UpdateBoughtInstanceUnlockPack();
  static int GetInstanceUnlockIDPack(int id, PartType type); // -1 when there is none
  static int GetInstanceUnlockIDSubPack(int id);
  static int GetInstanceUnlockIDCorePack(int id);
  void RefundOwnedMachine();
  ItemPackage AddRandomMachinePiece(int amount);
  void SetUsingPart(int id, PartType type, bool checkCooldown);
  void SetMainPart(int id, bool checkCooldown);
  void SetSubPart(int id, bool checkCooldown);
  void SetShieldPart(int id, bool checkCooldown);
  void SetTrial(int id, TRIAL_TYPE type);
  void SetPernamentPart(int id, PartType type);
  bool IsDefaultPart(int id, PartType type) const;
  bool HasPermanentSelectShip() const { return m_PermanentReselect == 1; }
  int GetUsingPartID(PartType type) const;
  const std::vector<int>& GetCurrentUsingParts() const { return m_CurrentUsingParts; }
  const std::vector<int>& GetPernamentSelectionParts() const { return m_PernamentUsingParts; }
  TRIAL_TYPE GetTrialType() const { return m_TrialType; }
  void SetSelecting(bool value) { isSelecting = value; }
  bool IsSelecting() const { return isSelecting; }
  int GetRefundGem() const { return m_RefundGem; }
  void ClearSelects(bool isSave);
  bool IsOwnerPart(int id, PartType type) const;

  int GetHighestMachineID(PartType type) const;
  int GetHighestMainShipID() const;
  int GetHighestSubShipID() const;
  int GetHighestCorePowerID() const;
  int GetHighestMachineLevel(PartType type) const;
  int GetHighestMainShipLevel() const;
  int GetHighestSubShipLevel() const;
  int GetHighestCorePowerLevel() const;
  int GetHighestMachineExpert(PartType type) const;
  int GetHighestMainShipExpert() const;
  int GetHighestSubShipExpert() const;
  int GetHighestCorePowerExpert() const;
  int GetTotalUpgradedLevel(PartType type) const;
  int GetTotalUpgradedMainShipLevel() const;
  int GetTotalUpgradedSubShipLevel() const;
  int GetTotalUpgradedPowerCoreLevel() const;
  int GetTotalUpgradeDroneLevel() const;
  int GetTotalOverSSSMachine() const;
  bool IsMaxAllMainShip() const { return GetTotalUpgradedMainShipLevel() > 629; }
  bool IsMaxAllSubShip() const { return GetTotalUpgradedSubShipLevel() > 629; }
  bool IsMaxAllCorePower() const { return GetTotalUpgradedPowerCoreLevel() > 309; }
  bool IsGoodToUpgrade(PartType type) const;
  bool IsGoodToUpgrade() const;
  bool IsGoodToUpgradeMainShip() const;
  bool IsGoodToUpgradeSubShip() const;
  bool IsGoodToUpgradeCorePower() const;
  BigNumber GetCombatPower() const;
  BigNumber GetCombatPowerMainShip(int id, int level, int rank, int64_t exp) const;
  int GetCombatPowerTinyShip(int id, int level, int rank, int64_t exp) const;
  int GetCombatPowerCorePower(int id, int level, int rank, int64_t exp) const;

  // Device items. Slots are counted from 0 when equipping and from 1 when asking for what is equipped.
  std::shared_ptr<DeviceItem> AddDeviceItem(int id);
  std::shared_ptr<DeviceItem> GetOwnedDeviceItemByID(int id) const;
  const DeviceItemList& GetOwnedDeviceItems() const { return ownedDeviceItems; }
  DeviceItemList GetUnUsedDeviceItems() const;
  DeviceItemList GetOwnedDeviceItemsByType(PartType type) const;
  DeviceItemList GetOwnedMainShipDeviceItems() const;
  DeviceItemList GetOwnedSubShipDeviceItems() const;
  DeviceItemList GetOwnedPowerCoreDeviceItems() const;
  int GetDeviceItemOwnerIndex(const std::shared_ptr<DeviceItem>& item) const;
  int GetTotalLegend() const;
  void EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot, PartType type);
  void EquipMainDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipSubDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipCoreDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipMainDeviceItem(int ownedID, int slot) { EquipMainDeviceItem(GetOwnedDeviceItemByID(ownedID), slot); }
  void EquipSubDeviceItem(int ownedID, int slot) { EquipSubDeviceItem(GetOwnedDeviceItemByID(ownedID), slot); }
  void EquipCoreDeviceItem(int ownedID, int slot) { EquipCoreDeviceItem(GetOwnedDeviceItemByID(ownedID), slot); }
  void UnEquipDeviceItem(int slot, PartType type);
  void UnEquipMainDeviceItem(int slot);
  void UnEquipSubDeviceItem(int slot);
  void UnEquipCoreDeviceItem(int slot);
  bool IsEquipDeviceItem(const std::shared_ptr<DeviceItem>& item) const;
  const DeviceItemList& GetEquippedMainShipDeviceItems() const { return m_Equipped[0]; }
  const DeviceItemList& GetEquippedSubShipDeviceItems() const { return m_Equipped[1]; }
  const DeviceItemList& GetEquippedCoreDeviceItems() const { return m_Equipped[2]; }
  std::shared_ptr<DeviceItem> GetEquippedDeviceItem(int slot, PartType type) const;
  std::shared_ptr<DeviceItem> GetEquippedMainShipDeviceItem(int slot) const;
  std::shared_ptr<DeviceItem> GetEquippedSubShipDeviceItem(int slot) const;
  std::shared_ptr<DeviceItem> GetEquippedCoreDeviceItem(int slot) const;
  DeviceItemList GetAllEquippedDeviceItems() const; // empty slots are null
  std::vector<const AbilityPower*> GetAbilityPowers() const;
  bool IsGoodToUnlockRareCombo() const;
  bool IsGoodToUnlockEpicCombo() const;
  bool IsGoodToUnlockLegendaryCombo() const;
  void RemoveDeviceItem(const std::shared_ptr<DeviceItem>& item);
  void RemoveDeviceItem(const std::vector<int>& ownedIDs);
  void UpdateOwnedDeviceItemIDs();
  int GetTotalDeviceBox() const { return jdi - kDeviceBoxOffset; }
  void AddStorageDeviceBox(int amount);
  void ConsumeDeviceBox(int amount) { jdi -= amount; }
  int GetFreeDeviceAds() const { return m_FreeDeviceAds.GetCurrentValue(); }
  void ConsumeFreeDeviceAds() { m_FreeDeviceAds.Consume(1); }
  bool IsGoodToShowDeviceItemRewardVideo() const;
  int GetMaxCraftingSlot() const { return mn >= 1 ? 4 : 3; }
  void AddCrafingSlot() { mn = 1; }
  bool IsUnlockCraftingSlot() const { return mn == 1; }
  bool IsGoodToCraft() const { return IsUnlockCraftingSlot() || GetCraftingTime() > 0; }
  int GetCraftingTime() const { return m_CraftRF.GetCurrentValue(); }
  void ConsumeCraftTime() { m_CraftRF.Consume(1); }
  void AddCraftTime(int amount) { m_CraftRF.Add(amount); }
  std::string GetCraftingTimeRefill() const { return m_CraftRF.GetTimeToNextAdd(2); }
  bool IsGoodToForceLegend() const;

  // Cards and skills.
  void UnlockCard(int cardID, int level, bool isSaveToCloud);
  bool IsHasCard(int cardID, int level) const;
  bool IsUnlockCard(int id, int level) const { return IsHasCard(id, level); }
  std::vector<std::shared_ptr<Card>> GetCardByID(int cardID) const; // one for each level owned
  double GetTotalValueByCardID(int cardID) const;
  void CheckUnlockSnowPowerCard();
  void UnlockSkill(int skillID);
  void LevelUpSkill(int skillID);
  std::shared_ptr<Skill> GetOwnedSkillByID(int skillID) const;
  std::shared_ptr<Skill> GetActiveSkillByID(int skillID) const; // the catalogue's own in a trial flight
  double GetSkillValueByID(int skillID) const;
  int GetTotalUnlockedSkill() const { return int(m_Skills.size()); }

  // What is being played.
  int GetSelectedLevel() const { return m_SelectedLevel; }
  void SetSelectedLevel(int level) { m_SelectedLevel = level; }
  int GetSelectedLevelAlien() const { return m_SelectedLevelAlien; }
  void SetSelectedLevelAlien(int level) { m_SelectedLevelAlien = level; }
  int GetSelectedControlMode() const { return m_SelectedControlMode; }
  void SetControlMode(int mode) { m_SelectedControlMode = mode; }
  GameMode GetCurrentGameMode() const { return m_CurrentSelectedMode; }
  void SetCurrentGameMode(GameMode mode) { m_CurrentSelectedMode = mode; }
  PlayMode GetCurrentPlayMode() const { return m_SelectedPlayMode; }
  void SetPlayMode(PlayMode mode) { m_SelectedPlayMode = mode; }
  BettingMode GetBettingMode() const { return m_PvPBettingMode; }
  void SetBettingMode(BettingMode mode) { m_PvPBettingMode = mode; }
  int GetLoseStreak() const { return m_LoseStreak; }
  void AddLoseStreak(int amount) { m_LoseStreak += amount; }
  void SetLoseStreak(int amount) { m_LoseStreak = amount; }
  void ClearLoseStreak() { m_LoseStreak = 0; }
  int GetUpgradeDiscountPer() const { return m_UpgradeDiscountPer; }
  void SetUpgradeDiscountPer(int percent) { m_UpgradeDiscountPer = percent; }
  void UpdateUpgradeDiscountPer();
  double GetTotalPlayTime() const { return m_TotalPlayTime; }

  // Levels, worlds, achievements and counters. Levels, worlds and achievements are counted from 1.
  int GetLevelPass() const { return m_IndexLevelPass; }
  int GetLevelAlienPass() const { return m_IndexLevelAlienPass; }
  const std::map<std::string, int>& GetAlienLevelDic() const { return levelAliens; }
  int GetEndlessLevel() const { return m_EndlessLevel; }
  static int GetMaxChallengeBoss() { return LevelMax / 5; }
  void SetSelectedGameModeByLevel(int level, GameMode mode);
  GameMode GetSelectedGameModeByLevel(int level);
  bool IsGoodToPlayLevel(int level) const { return level <= m_IndexLevelPass + 1; }
  bool PassedLevel(int level); // false when it was passed before
  bool PassedAlienLevel(int level);
  int GetCurrentPassedWorld() const { return m_IndexLevelPass / 5 + 1; }
  std::array<int, 3> GetStarProgressByLevel(int level) const; // stars in each difficulty
  std::array<int, 3> GetStarProgressByLevelAndMode(int level, GameMode gm);
  bool IsPassedLevel(int level, GameMode gm) const;
  bool IsPassedModeByLevel(int level, GameMode gm) const;
  void UnlockChallengeBoss(int world);
  void DefeatChallengeBoss(int world, GameMode gm);
  bool IsUnlockChallengeBoss(int world, GameMode gm) const;
  bool IsDefeatChallengeBoss(int world, GameMode gm) const;
  void UpdateChallengeBosses(); // opens the worlds that have been reached
  int GetTotalMedal() const;
  void SetSelectedChallengeBossMode(int world, GameMode selectedMode);
  GameMode GetSelectedChallengeBossMode(int world) const;
  void AddKilledBossEventNoelCount(BossNoelEventType type);
  bool IsNoelBossKilled(BossNoelEventType type) const;
  bool IsBossKillEnough(BossNoelEventType type) const { return GetRemainningKills(type) <= 0; }
  int GetRemainningKills(BossNoelEventType type) const;
  int GetAchievementLevel(int id) const;
  void SetAchievementLevel(int id, int level);
  void LevelUpAchievement(int id);
  void CompleteAchievement(int id);
  bool IsCompletedAchievement(int id) const;
  void IncreaseDestroyedEnemy(int amount);
  void AddEndlessEnemyDestroyed(int amount);
  void ResetLastDestroyedEnemyAmount() { m_LastDestroyedEnemyAmount = 0; }
  int GetLastDestroyedEnemyEndlessMode() const { return m_LastDestroyedEnemyAmount; }
  int GetTotalDestroyedEnemy() const { return m_TotalDestroyedEnemy; }
  void IncreaseKilledBoss(int amount);
  int GetTotalKilledBoss() const { return m_TotalKilledBoss; }
  void IncreasePlayedGame() { ++m_TotalPlayedGame; }
  int GetTotalPlayedGame() const { return m_TotalPlayedGame; }
  void IncreaseWonPvPGame() { ++m_TotalWonPvPGame; }
  int GetTotalWonPvPGame() const { return m_TotalWonPvPGame; }
  void IncreaseWonArena() { ++wonArenaGame; }
  int GetTotalWonArena() const { return wonArenaGame; }
  void IncreaseLegendPoint() { ++gWW; }
  int GetLegendPoint() const { return gWW; }
  bool IsGoodToShowUpgradeRemind() const { return m_SuggestSkipTime < 1 && m_IndexLevelPass > 3; }
  void IncreaseTryReplayCount(int level);
  int GetReplayCountByLevel(int level) const;
  void IncreaseTryFirstWinCount(int level);
  int GetFirstWinCountByLevel(int level) const;
  int GetCurrentEndlessTarget() const;
  int GetCurrentEndlessProgress() const;
  std::string GetCurrentEndlessMissionProgress(int test) const;
  int GetMinLevelOfEndlessMode() const;
  std::shared_ptr<ItemPackage> ClaimEndlessMissionReward(); // the caller grants it
  std::string GetUniqueID() const;
  QuillorEventData GetEventDataByID(int id) const;

  // Duels and friends.
  void SavePvpName(const std::string& name) { m_pvp_name = name; }
  void SavePvPInformation(int pvpPoint, bool isWin);
  int UpPvPLevelByPvPPoint(int pvpPoint);
  double GetWinRate() const { return m_win_rate; }
  void AddFriend(const PlayerFriend& playerFriend);
  void DeleteFriend(const std::string& id);
  std::shared_ptr<PlayerFriend> GetFriendByID(const std::string& id) const;
  const std::vector<std::shared_ptr<PlayerFriend>>& GetFriends() const { return m_PlayerFriends; }
  std::vector<std::string> GetFriendIDs() const;
  std::string GetFriendNameByID(const std::string& id) const;
  bool CheckFriendExist(const std::string& id) const { return GetFriendByID(id) != nullptr; }
  void IncreaseMessageByID(const std::string& id);
  void UpdateLastMessage(const std::string& id, const std::string& message);
  void AddBlock(const std::string& id);
  bool CheckFriendBlocked(const std::string& id) const;

  // Quest lists; their managers fill them.
  bool IsInRookieQuest() const { return gT == 1; }
  bool IsGoodToLoadMainQuest() const { return gT == 0; }
  void ClaimAllRookieQuest();
  void OnClaimMainQuest(const std::shared_ptr<BaseQuest>& quest);
  void OnClaimRookieQuest(const std::shared_ptr<BaseQuest>&) {}
  void AcceptDailyQuest(const QuestList& quests);
  void AddDailyQuest(std::shared_ptr<BaseQuest> quest) { m_DailyQuests.push_back(std::move(quest)); }
  QuestList& GetDailyQuests() { return m_DailyQuests; }
  QuestList& GetMainQuests() { return m_MainQuests; }
  QuestList& GetRookieQuest() { return rookieQuests; }
  void SetMainQuests(const QuestList& quests);
  void SetRookieQuest(const QuestList& quests) { rookieQuests = quests; }
  bool IsGoodToCollectTicketFromQuest() const { return m_TotalMQCollectedTicket < 10; }

  // The new day.
  void CheckDailyResetFeature();
  void ResetAllFeature();
  void ForceResetAllFeature();
  double GetRemainingSecondsToReset() const;
  void UpdateRemainingSecondToReset() { m_RemainingSecondToReset = GetRemainingSecondsToReset(); }
  std::string GetRemainingTimeToResetFeature() const;
  std::string GetDayResetTime() const;
  std::string GetTimeToNextResetDailyQuest() const;
  bool IsGoodToResetDailyQuest() const;
  std::string GetRemainingTimeToResetDailyQuest() const;
  static std::string GetWeekOfYearString();
  bool IsNeedToResetCoopPlayTome(DateTime currentDateTime) const;
  static int GetFirstScheduleQuest() { return 0; }

  // The daily gift and the time online.
  bool IsLoginInNewDay(DateTime currentDateTime) const;
  void OnClaimDailyGift(DateTime currentDateTime);
  int GetDailyGiftIndex() const { return m_DailyGiftIndex; }
  void IncreaseDailyGift();
  int GetCurrentDailyGift() const { return m_CurrentDailyGift; }
  void LoadOnlineGoals();
  void UpdateOnlineTime();
  void ResetOnlineTime();
  void ClaimOnlineReward(int id) { m_ClaimedOnlineReward.push_back(id); }
  bool IsClaimedOnlineRewards(int id) const;
  double GetCurrentOnlineTime() const { return m_CurrentOnlineTime; }
  bool HasAnyOnlineTimeToClaim() const;

  // VIP ranks and the user tier.
  void AddVipPoint(int vipPoint);
  void UpdateVipPoint();
  void ExecuteVipPermanentBenefit();
  void ClaimVip(int vipRank);
  bool IsClaimedVip(int rank) const;
  bool HasAnyVipToClaim() const;
  void SetVipRank(int rank) { m_VipRank = rank; }
  int GetVipRank() const { return m_VipRank; }
  int GetVipPoint() const { return m_VipPoint; }
  void UpdateMaxDailyTask();
  void UpdateMaxReviveTime();
  int GetTotalVipDailyGoldenTicket() const { return m_VipRank == 1 ? 10 : 30; }
  int GetTotalVipDailyGem() const { return m_VipRank < 9 ? 50 : 100; }
  bool IsGoodToEarnVipDailyGoldenTicket() const { return m_VipRank >= 1; }
  bool IsGoodToEarnVipDailyGem() const { return m_VipRank >= 4; }
  bool IsGoodToDiscountSpinRollPrice() const { return m_VipRank >= 5; }
  bool IsGoodToUnlockLastDailyQuest() const { return m_VipRank >= 6; }
  bool IsGoodToDoubleDailyTaskReward() const { return m_VipRank >= 7; }
  bool IsGoodToUnlimitedLife() const { return m_VipRank >= 8; }
  bool IsGoodToDoubleDailyGift() const { return m_VipRank >= 9; }
  bool IsGoodToReleaseAllCondition() const { return m_VipRank >= 10; }
  bool IsGoodToGetPermanentReselect() const { return m_VipRank >= 10; }
  void UpdateUserTier();
  bool IsLoadedUserTier() const { return m_IsLoadedUserTier; }
  int GetUserTierId() const;

  // Rewards for watched videos.
  void InitAdsQuest();
  void LoadAdsQuest();
  void UpdateAdsQuest();
  void RefreshLimitedAdsQuest();
  void UpdateAdsQuestEpicBoxTime();
  bool IsReadyToWatchAdsQuest() const;
  const std::shared_ptr<AdsQuest>& GetAdsQuestEpicBox() const { return aqe; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestNormalBox() const { return aqn; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestGem() const { return aqg; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestSpinTicket() const { return aqs; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestGoldenTicket() const { return aqgt; }
  void InitGoldAdsPackage();
  void ResetGoldAdsPackage();
  void InitFoodAdsPackage();
  void ResetFoodAdsPackage();
  void InitGadiumAdsPackage();
  void ResetGadiumAdsPackage();

  // The subscription, the tracking question, the alien week and the arena entry.
  void ActivePremiumSub1(bool isActive);
  bool IsGoodToGetDailyPremiumSub1() const;
  bool IsActivedPremiumSub1() const { return m_IsActivePremiumSub1; }
  std::string GetRemainingTimePremiumSub1() const;
  bool IsGoodToShowAskingATT() const;
  void ActiveCooldownAskingATT() { m_ATTDelay = 1000; }
  void SetAskingATT(int result);
  void CheckAlienMode();
  void SetAlienWeekDataOld() { m_AlienWeekDataOld = GetWeekOfYearString(); }
  int GetFreeArenaTime() const { return m_FreeArenaTime; }
  void ConsumeFreeArenaTime();
  void AddAlienShopEvent(const EventShopConfig& row) { eashop.push_back(row); }
  void ClearAlienShopEvent() { eashop.clear(); }
  const std::vector<EventShopConfig>& GetAlienShopEvent() const { return eashop; }
  bool IsGoodToResetAlienShop() const { return m_AlienEventShopCooldownRefill.GetCurrentValue() > 0; }
  void ConsumeAutoResetAlienShop() { m_AlienEventShopCooldownRefill.Consume(1); }
  std::string GetAutoResetAlienEventShopCooldown() const { return m_AlienEventShopCooldownRefill.GetTimeToNextAdd(3); }
  static bool IsGoodToShowOffer() { return true; }

  // The rotating special offer.
  void CheckPackSale();
  DateTime GetDateTimeOpenPack();
  void JudgeSalePackage();
  void CreateNewSale(DateTime begin);
  void ClearIapSaleIsNotEnoughtCooldown(std::vector<const IAPPackage*>& saleList, DateTime begin) const;
  void SetSalePackageID(int id);
  int GetSaleIdCurrent() const { return _SaleIDCurrent; }
  DateTime GetTimeBeginSpecialOffer() const;
  std::string GetSaleCooldownTime();
  void EnableDoubleGem();
  void ReloadDoubleGem();
  void DisableDoubleGem();
  void UseDoubleGem(const IAPPackage& pack); // bought: it pays once from now on
  bool GetIsDoubleFirstGem() const { return m_IsDoubleFirstGem; }

  // Sales that remote configuration switches on.
  void ActiveSaleByServer();
  void DisActiveSaleByServer();
  void DisActiveSaleByServerImmediate();
  DateTime GetStartTimeSaleServer() const;
  std::string GetSuperSaleCooldownTime();
  bool IsCheckSaleServer() const;
  std::string GetProductIdSaleServer() const;
  std::string GetBestSuperSale() const;
  void UpSuperSale();
  void UpdateBestSuperSale();
  void ActiveEventSaleByServer(const std::string& productID);
  std::string GetEventSuperSale() const;
  void DisActiveEventSaleByServer();
  void DisActiveEventSaleByServerImmediate();
  DateTime GetStartTimeEventSaleServer() const;
  std::string GetSuperEventSaleCooldownTime();
  bool IsCheckEventSaleServer() const;
  void ActiveBlackFriday();
  void DisActiveBlackFriday();
  void DisActiveBlackFridayImmediate();
  DateTime GetStartTimeBlackFriday() const;
  std::string GetBlackFridayCooldownTime();
  bool IsOnBlackFridayServer() const;
  bool IsSaleEventItem() const { return IsCheckEventSaleServer(); }

  // One main ship, sub ship and power core on sale for a day.
  void LoadMachineSale();
  void InitNewMachineSale();
  void AcceptNewMachineSaleTime();
  void UpdateMachineSaleTime();
  void UpdateMachineSalePackage();
  void TurnOffMachineSale() { smM = smS = smC = 0; }
  bool IsInMachineSaleTime() const { return smM != 0; }
  std::string GetRemainingMachineSaleTime() const;
  bool IsMachineSale(int id, PartType type) const;
  bool IsMainShipSale(int id) const;
  bool IsSubShipSale(int id) const;
  bool IsCorePowerSale(int id) const;
  const IAPPackage* GetMainShipSalePackage() const { return m_MachineSalePackages[0]; }
  const IAPPackage* GetSubShipSalePackage() const { return m_MachineSalePackages[1]; }
  const IAPPackage* GetCorePowerSalePackage() const { return m_MachineSalePackages[2]; }
  void SetMainShipSaleID(int id) { smM = id; }
  void SetSubShipSaleID(int id) { smS = id; }
  void SetCorePowerSaleID(int id) { smC = id; }
  int GetMainShipSaleID() const { return smM; }
  int GetSubShipSaleID() const { return smS; }
  int GetCorePowerSaleID() const { return smC; }
  void SetMachineSaleTimeString(const std::string& time) { smT = time; }
  const std::string& GetMachineSaleTimeString() const { return smT; }
  void ConfirmBuyMachineSale() {}

  // The monthly packs, the investment pack and the device-piece stock.
  void InitEventSale();
  void ResetEventSale_Month();
  std::string GetTimeToNextEventSale_Month() const { return m_eventsale_month.GetTimeToNextAdd(4); }
  void ActiveInvestPackToBuy();
  void BuyInvestPack();
  void ClaimInvestPack(int id);
  bool IsClaimedInvestPack(int id) const;
  bool IsActiveInvestPack() const;
  int GetInvestPackState() const { return ivs; }
  std::string GetRemainingInvestBuyTime() const;
  DateTime GetDateTimeSellPieceDevice();
  void SetDateTimeSellPieceDevice(DateTime now);

  // The weekly event `we` and the seven-day event.
  void AddWeeklyEventItem(int amount, int we);
  void ConsumeWeeklyEventItem(int amount, int we);
  const BigNumber& GetWeeklyEventItem(int we) const;
  bool IsEnoughWeeklyEventItem(int amount, int we) const; // more than the amount
  void AddCurrentWeeklyEventItem(int amount, const std::string& week);
  BigNumber GetCurrentWeekEventIten() const;
  bool IsCurrentWeeklyEventQuestComplete() const;
  bool GetCurrentWeekClaimStatus() const;
  void SetCurrentWeekClaimedStatus();
  bool IsBoughtWeeklyEventItem(int id, int we) const;
  void TickBoughtEventShop(int id, int we);
  void ClearBoughtEventShop(int we);
  bool IsUnlockLevel_WeekyEvent(int level) const { return m_DarkRiseLevelPassed + 1 >= level; }
  void UnlockLevel_WeekyEvent(int level);
  void InitEvent7Day();
  void SaveEvent7Day(const std::string& dateBegin, const std::vector<int>& rechargeDays,
                     const std::vector<bool>& isClaimedDays, const std::vector<bool>& isClaimedFinals, int check);
  const std::string& Event7Day_GetDateBegin() const { return event7day_sDateBegin; }
  std::vector<int>& Event7Day_GetRechargeDays() { return event7day_rechargeDays; }
  std::vector<bool> Event7Day_GetClaimDays() const;
  std::vector<bool> Event7Day_GetClaimFinals() const;

  int m_Remote_AdsQuest_EpicBox = 43200; // seconds

 private:
  friend class ProfileManager;

  // Part of the saved numbers for good.
  static constexpr int kEnergyStoneOffset = 2741, kIonOneOffset = 1873, kDeviceBoxOffset = 3119,
                       kCoopTicketOffset = 1597;
  static constexpr int kSecondWeeklyTotalStart = 137;
  static constexpr int kSubscriptionDays = 10;

  BigNumber SetGold(const BigNumber& gold);
  PartList* Parts(PartType type);
  std::vector<int>* DeviceSlots(PartType type);
  void Unlock(int id, PartType type, bool isSuper);
  void AddMachinePiece(int id, int amount, PartType type);
  void MakeTimers();
  void RepairTimers();
  void LoadTimers();
  void UpdateTimers();
  void SaveTimers();
  void RepairLists();
  void ClampNumbers();
  void SetFirstValues();
  void SetFirstDates();
  void CheckLanguage();
  void Rebuild(); // throws when the record can't be used
  void LoadDates();
  void LoadDuelRecord();
  void LoadSelectedModes();
  void MoveSkillsToCards();
  void LoadVipBenefits();
  void LoadQuests();
  void LoadShop();
  void LoadInvestOffer();
  void LoadSeason();
  void ResetDay();
  void OnEventSaleMonth() { ResetEventSale_Month(); }

  BigNumber totalGold;
  int m_TotalStar = 0;
  std::vector<LevelStars> m_LevelStars;
  std::vector<GameMode> m_SelectedGameModeList;
  std::array<std::vector<int>, 3> m_PartIDs; // unlocked machines by part type
  DeviceItemList ownedDeviceItems;
  std::array<DeviceItemList, 3> m_Equipped; // by part type
  std::vector<bool> m_UsingPreBoost;
  std::map<SuperPreBoosterType, int> m_UsingSuperPreBooster;
  std::vector<int> m_TempSuperPreBooster;
  std::map<int, BigNumber> m_WEV;
  std::map<std::string, BigNumber> m_WEV_ONCE, m_Tyu;
  std::map<std::string, std::string> m_WEV_ONCE_CLAIM_STATUS;
  std::map<int, std::vector<bool>> m_WEV_BS;
  DateTime m_DailyGiftTime, m_CurrentCountingOnlineDate, m_LastTimeAcceptDailyQuest, m_PremiumSub1ExpiryDateTime,
      m_LastPlayedDay, m_InvestPackBuyTime, m_CoopPlayTimeReset, m_MachineSaleDateTime, m_MachineSaleDateTimeEnd,
      m_MachineSaleDateTimeReset;
  double m_CurrentOnlineTime = 0, m_TotalPlayTime = 0, m_pvp_win = 0, m_pvp_lose = 0, m_win_rate = 0;
  double m_RemainingSecondToReset = 0, m_SaveCooldownTime = 0, cooldownUserProperty = 0, m_ATTDelay = 0;
  GameMode m_CurrentSelectedMode = GameMode::NORMAL;
  PlayMode m_SelectedPlayMode = PlayMode::PM_CAMPAIGN;
  TRIAL_TYPE m_TrialType = TRIAL_TYPE::NONE;
  BettingMode m_PvPBettingMode{};
  bool isSelecting = false, m_IsLoadedUserTier = false;
  bool m_IsSaveOwed = false;          // the throttle held a save back
  bool m_IsNewerThanSettings = false; // the game ended before the settings were written
  int m_InStageGoldEarn = 0, m_InStageEventItemEarn = 0, m_LastDestroyedEnemyAmount = 0, m_SuggestSkipTime = 0,
      m_LoseStreak = 0;
  int m_UpgradeDiscountPer = 0, spinLevel = 1, m_ThreshLGPoint = 2, m_RefundGem = 0, m_SelectedLostRingBoss = 1;
  int goldUserProperty = -1, gemUserProperty = -1, goldenTicketUserProperty = -1;
  std::vector<double> m_OnlineTimeGoals;
  const UserTier* currentUserTier = nullptr;
  std::array<const IAPPackage*, 3> m_MachineSalePackages{};
};
