/*
 * Checks the saved record of a player: that the parts listed here name as many fields as they
 * have, that released key names stay, and that loading repairs or refuses what it gets. Many tests
 * write the current profile as text, lay other values over some keys with Edited, give the result
 * to the service and look at the profile that comes out. The last ones move the clock with
 * ComeBack and Pass to see what stored dates do then. The field check rests on templates that
 * count the members of a struct while compiling.
 */
#include <set>
#include <sstream>

#include "ProfileFixture.h"
#include "data/DeviceItem.h"
#include "data/SkillInfo.h"
#include "profile/MachinePart.h"
#include "profile/PlayerSeasons.h"

// Stands for a value of any kind. A struct takes as many of them as it has fields.
struct Any {
  // Needs no body, since it is only used inside a requires expression, which is checked but never
  // run.
  template <class T>
  operator T() const;
};
// Tries T with one value more each time until the braces no longer compile; the last number that
// fitted is the answer. A struct of two fields takes one and two values but not three, so the
// result is 2. This works for aggregates only, and an array member would count once for each of
// its elements.
template <class T, class... Values>
constexpr size_t CountFields() {
  if constexpr (requires { T{Values{}..., Any{}}; })
    return CountFields<T, Values..., Any>();
  else
    return sizeof...(Values);
}

// A visitor for VisitFields that keeps the names and ignores the values. The views own no text, so
// the names handed in must outlive this object.
struct ListedFields {
  std::vector<std::string_view> names;
  template <class T>
  void operator()(std::string_view name, T&) {
    names.push_back(name);
  }
};

// Puts a space after each name, also the last: a and b give "a b ". An empty container gives an
// empty string, which is what the tests compare with when nothing should be left over.
std::string Joined(const auto& names) {
  std::string all;
  for (const std::string_view name : names) (all += name) += ' ';
  return all;
}

// Compares numbers only: a field left out of VisitFields shows up here, whereas a changed name is
// caught by the comparison with kSavedNames.
template <class Saved>
void ExpectThatAllIsSaved(const char* record) {
  ListedFields listed;
  Saved().VisitFields(listed);
  EXPECT_EQ(listed.names.size(), CountFields<Saved>())
      << record << " has a field that its RECORD doesn't name, so that it would begin anew at each start. Named are: "
      << Joined(listed.names);
}

// What a save holds. A field that is new belongs to the end of this list, and keeps its name for good from its release
// on: that is where the players' saves have its value.
constexpr const char* kSavedNames = R"(
IsCheckFixBoughtLastUpdate IsCheckLevelAC IsNewPlayer IsOverride IsSavedDataToCloud PLAYER_INFO_PATH
Stage1_coop_pass Stage2_coop_pass Stage3_coop_pass _SaleIDCurrent _SpecialOfferTimeBegin aqe aqg aqgt aqn aqs
boughtEventPackages brc btk ckV cld devt duelTicket eashop ecm event7day_check event7day_isClaimedDays
event7day_isClaimedFinals event7day_rechargeDays event7day_sDateBegin eventItems fDuelTk fa freeReselect gT gWW ga
gotDVQ grewFrom isClH ivs jdi kEB legendBox legendBoxKey levelAlienMax levelAliens m_Achievements m_AdsEpicBoxRefill
m_AdsNormalBoxRefill m_AdsSpinRefill m_AlienEventShopCooldownRefill m_AlienWeekDataCurrent m_AlienWeekDataOld
m_ArenaMatch m_BoughtPack m_Cards m_ChallengedBosses m_CheckCoolDownDoubleFirstGem m_ClaimedOnlineReward
m_ClaimedVip m_CompletedAchievements m_CorePowers m_CraftRF m_CurrentDailyGift m_CurrentUsingParts m_DailyBoughtBox
m_DailyBoughtSpin m_DailyGiftIndex m_DailyQuests m_DarkRiseLevelPassed m_Diamond m_DoubleGoldState m_Drones
m_EndlessHighestScores m_EndlessLevel m_EventData m_ExecutedPack m_FacebookID m_FacebookName m_FreeArenaTime
m_FreeDeviceAds m_FreeNormalBoxRefill m_FreeSpinRefill m_FreeSpinReloadTime m_GiftsClaimed m_Gold m_GoldenTicket
m_HasRemoveAds m_IndexLevelAlienPass m_IndexLevelPass m_IsActivePremiumSub1 m_IsDoubleFirstGem m_LifeRefill
m_LinkedFacebook m_LoyaltyPoint m_MainQuestExperience m_MainQuestLevel m_MainQuests m_MainShips
m_MaxCarriableSuperBoom m_MaxCarriableSuperShield m_MaxDailyQuestAmount m_MaxReviveTime m_OffsetStar
m_OnceMainWeaponLevel m_OnceShieldLevel m_OnceSubShipLevel m_OwnerSpinTime m_PermanentReselect m_PernamentUsingParts
m_PlayerBlocked m_PlayerFriends m_PreBoosters m_PvPRank m_RemainingSpinTime m_ReviveFreeTime m_SelectedControlMode
m_SelectedLevel m_SelectedLevelAlien m_SelfGameRanking m_Skills m_StarByLevelStrings m_SubShips m_SuperPreBooster
m_TotalBoughtGem m_TotalDestroyedEnemy m_TotalDestroyedEnemyEndlessMode m_TotalGotPremiumGift m_TotalKilledBoss
m_TotalMQCollectedTicket m_TotalPlayedGame m_TotalStorageEpicBox m_TotalStorageNormalBox m_TotalWonPvPGame
m_UsingThisReplaceTime m_VipPoint m_VipRank m_eventsale_month m_pvp_level m_pvp_lose_string m_pvp_name m_pvp_point
m_pvp_win_string m_rank_icon_id m_sCurrentCountingOnlineDate m_sCurrentOnlineTime m_sDailyCoopPlayTime
m_sDailyGiftTime m_sDoubleFirstGemBegin m_sLastPlayedDay m_sLastTimeAcceptDailyQuest m_sPremiumSub1ExpiryDateTime
m_sTotalPlayTime m_win_rate_string mn msc ncs nextDI noelBossKilledTimes nos ownedDIs pc qCs qMs qSs rookieQuests
sGold sIV sIVbd sa smC smM smS smT spc totalCT totalSpinedTime version wev wev_bs wev_once wev_once_status
wonArenaGame x2Event1 xRDB)";

class RecordTest : public ProfileTest {
 protected:
  // A save with some keys changed, as an earlier version or a curious player left it.
  static std::string Edited(const std::string& changes) {
    Data save, changed;
    Profile().PrepareDataToSave();
    Data::Parse(Profile().ToJsonString(), save);
    // A slip in the JSON of a test has to fail here, or the test would go on with a save that
    // lacks its changes.
    EXPECT_TRUE(Data::Parse(changes, changed)) << changes;
    // A key is replaced as a whole. An empty list in the changes therefore empties the stored
    // list, and nothing is merged.
    for (const auto& [key, value] : changed.Rows()) save.Set(key, value);
    return save.Write();
  }
  // True means that the service took the save, and Profile() then gives the loaded values. On
  // false the old profile is still in place.
  static bool Load(const std::string& changes) { return Service().LoadDataToPlayerProfile(Edited(changes)); }
};

TEST_F(RecordTest, ANewPlayerIsReadBackAsWritten) {
  Data save;
  ASSERT_TRUE(Data::Parse(Profile().ToJsonString(), save));
  // Sets, because set_difference needs both ranges sorted and the save has its rows in another
  // order.
  std::set<std::string> saved, known, added, lost;
  for (const auto& [name, value] : save.Rows()) saved.insert(name);
  std::istringstream names(kSavedNames);
  for (std::string name; names >> name;) known.insert(name);
  // What is saved but not listed counts as added, what is listed but not saved as lost. A renamed
  // field therefore appears in both.
  std::ranges::set_difference(saved, known, std::inserter(added, added.end()));
  std::ranges::set_difference(known, saved, std::inserter(lost, lost.end()));
  EXPECT_EQ(Joined(added), "") << "New in the save. Is it to be kept for good? Then it goes to the end of kSavedNames.";
  EXPECT_EQ(Joined(lost), "") << "Players would lose these: their saves know no other names.";
  EXPECT_EQ(save.Rows().front().first, "IsNewPlayer");
  EXPECT_EQ(save["PLAYER_INFO_PATH"].Text(), "PI");
  EXPECT_TRUE(save["fa"].IsNone());
  EXPECT_EQ(save["sGold"].Text(), "5000");
  // Writing, reading and writing again must give the same text, so the order of the keys and the
  // form of the values count too, not just the numbers.
  const auto copy = PlayerProfile::FromJsonString(save.Write());
  ASSERT_TRUE(copy);
  EXPECT_EQ(copy->ToJsonString(), save.Write());
}

// One call for each part, so that a failure names the part it belongs to. A new part of the record
// needs its own call here, as nothing finds it by itself.
TEST(Record, SavesEveryFieldThatLooksLikeIt) {
  ExpectThatAllIsSaved<SavedIdentity>("SavedIdentity");
  ExpectThatAllIsSaved<SavedWallet>("SavedWallet");
  ExpectThatAllIsSaved<SavedMachines>("SavedMachines");
  ExpectThatAllIsSaved<SavedDevices>("SavedDevices");
  ExpectThatAllIsSaved<SavedProgress>("SavedProgress");
  ExpectThatAllIsSaved<SavedDuels>("SavedDuels");
  ExpectThatAllIsSaved<SavedQuests>("SavedQuests");
  ExpectThatAllIsSaved<SavedTimers>("SavedTimers");
  ExpectThatAllIsSaved<SavedVip>("SavedVip");
  ExpectThatAllIsSaved<SavedOffers>("SavedOffers");
  ExpectThatAllIsSaved<SavedSeasons>("SavedSeasons");
}

TEST_F(RecordTest, MissingKeysKeepTheirDefaultsAndUnknownOnesGo) {
  // One known key and one unknown. The control mode comes out as 1 and not 0, so a missing key
  // leaves the record's own default standing instead of clearing it.
  const auto profile = PlayerProfile::FromJsonString(R"({"m_Diamond":7,"noSuchKey":[1]})");
  ASSERT_TRUE(profile);
  EXPECT_EQ(profile->GetGem(), 7);
  EXPECT_EQ(profile->GetRemainingCoopTicket(), 0);
  EXPECT_EQ(profile->GetSelectedControlMode(), 1);
  EXPECT_EQ(profile->ToJsonString().find("noSuchKey"), std::string::npos);
}

TEST_F(RecordTest, WhatIsNoRecordIsRefusedAndTheOldOneStays) {
  // The address is compared at the end: a refused load must not even put an equal copy in place of
  // the profile.
  const PlayerProfile* before = &Profile();
  // Nothing at all, a cut object, a list instead of an object, text where a number belongs, and an
  // object where a list belongs.
  for (const char* text : {"", "{", "[]", R"({"m_Diamond":"many"})", R"({"m_Cards":{}})"})
    EXPECT_FALSE(Service().LoadDataToPlayerProfile(text)) << text;
  // Here the rest of the save is whole and a single text decides. Its content is refused, and that
  // refuses the entire save instead of only the field.
  for (const char* damage : {R"({"m_StarByLevelStrings":["1000000001"]})", R"({"m_StarByLevelStrings":["10x"]})",
                             R"({"sGold":"much"})", R"({"m_sTotalPlayTime":"long"})"})
    EXPECT_FALSE(Load(damage)) << damage;
  EXPECT_EQ(&Profile(), before);
}

TEST_F(RecordTest, EarlySavesAreBroughtUpToDate) {
  ASSERT_TRUE(Load(R"({"sGold":"-1","m_Gold":-5,"m_Skills":[{"id":9,"level":5},{"id":6,"level":1}],"m_Cards":[],
                       "m_MainShips":[{"id":1,"level":3,"rank":4,"partType":0,"expData":"0"}],
                       "m_Achievements":[4,4,4,4,4,4,4,4,4,4],"ckV":99,"version":0,"gotDVQ":1,"m_ClaimedVip":[1,2],
                       "eventItems":{"CHRISMAS":7,"HALLOWEEN":4,"_1":2}})"));
  EXPECT_EQ(Profile().sGold, "2000000000");
  EXPECT_EQ(Profile().GetTotalUnlockedSkill(), 1);
  // The save came with an empty card list, so these three were made while loading. A set is used
  // because their order doesn't matter.
  std::set<std::pair<int, int>> cards;
  for (const auto& card : Profile().m_Cards) cards.emplace(card->id, card->level);
  EXPECT_EQ(cards, (std::set<std::pair<int, int>>{{3, 1}, {3, 2}, {3, 3}}));
  // The stored rank 4 comes out as 3.
  EXPECT_EQ(Profile().m_MainShips[0]->rank, 3);
  // The save holds ten levels of 4. Achievement 10 still reads one of them, while 15 lies beyond
  // the list and begins at 1.
  EXPECT_EQ(Profile().GetAchievementLevel(10), 4);
  EXPECT_EQ(Profile().GetAchievementLevel(15), 1);
  EXPECT_TRUE(Profile().m_ClaimedVip.empty());
  EXPECT_EQ(Profile().version, 396);
  // The 7 under CHRISMAS moves to _2, _1 keeps its own 2, and the 4 under HALLOWEEN turns up
  // nowhere. The remaining keys are filled in with 0, so that all five exist.
  EXPECT_EQ(Profile().eventItems, (std::map<std::string, int>{{"_1", 2}, {"_2", 7}, {"_3", 0}, {"_4", 0}, {"_5", 0}}));
}

TEST_F(RecordTest, OutsideNumbersAndListsAreBroughtIntoRange) {
  // All these values sit in one save, so each must be put right without refusing the load or
  // disturbing the others.
  ASSERT_TRUE(Load(R"({"m_Diamond":-4,"m_IndexLevelPass":5000,"m_SelectedLevel":-3,"m_VipRank":99,"ncs":0,
                       "m_CurrentUsingParts":[],"m_MainShips":[],"m_SuperPreBooster":[5],"m_ChallengedBosses":[],"qMs":[77],
                       "ownedDIs":[{"id":41,"id2":-1}],"nextDI":1,"m_sDailyGiftTime":"22/12/2026 3:04 PM",
                       "m_LifeRefill":{"m_TimeForRefill":0,"m_MaxVlue":900,"m_KeyValue":"SuperFetch"}})"));
  // Numbers out of range move to a bound: -4 gems to 0, level pass 5000 to 200, selected level -3
  // to 1 and VIP rank 99 to 10.
  EXPECT_EQ(Profile().GetGem(), 0);
  EXPECT_EQ(Profile().GetLevelPass(), 200);
  EXPECT_EQ(Profile().GetSelectedLevel(), 1);
  EXPECT_EQ(Profile().GetVipRank(), 10);
  EXPECT_EQ(Profile().GetEnergyStone(), 0);
  // The ship list was empty in the save, and loading put ship 1 back.
  EXPECT_TRUE(Profile().IsUnlockMainShip(1));
  // A list that is too short is filled up: the stored 5 stays and the missing second entry becomes
  // 1.
  EXPECT_EQ(Profile().GetTotalSuperPreBooster(), (std::vector{5, 1}));
  EXPECT_TRUE(Profile().IsUnlockChallengeBoss(40, GameMode::NORMAL));
  EXPECT_EQ(Profile().GetEquippedMainShipDeviceItems().size(), 3u);
  // The next number must lie above those already owned. With 41 in use the stored 1 is raised to
  // 41 + 1, or a later device could get a number that is taken.
  EXPECT_EQ(Profile().nextDI, 42);
  EXPECT_FALSE(Profile().IsLoginInNewDay(Clock::Local())) << "an unreadable date becomes now";
  EXPECT_LE(Profile().GetMaxLife(), 30);
  // SuperFetch is the settings key under which a copy of the profile lies, so a refill must not
  // take that name over from a save.
  EXPECT_EQ(Profile().m_LifeRefill.m_KeyValue, "LifeTime");
}

TEST_F(RecordTest, AWeekOfAnEarlierYearDoesNotCount) {
  const std::string week = PlayerSeasons::GetWeekOfYearString();
  MySeasons().AddCurrentWeeklyEventItem(800);
  MySeasons().SetCurrentWeekClaimedStatus();
  ComeBack();
  EXPECT_TRUE(MySeasons().IsCurrentWeeklyEventQuestComplete());
  EXPECT_TRUE(MySeasons().GetCurrentWeekClaimStatus());
  // One week on, the claim is over in the ordinary way. The remaining steps are about the same
  // week a year later.
  ComeBack(7 * 86400);
  EXPECT_FALSE(MySeasons().GetCurrentWeekClaimStatus());
  // With the week before, this makes 52 weeks or 364 days, after which the text for the week is
  // the same again.
  ComeBack(51 * 7 * 86400);
  // Without equal texts the checks below would prove nothing, so the test stops here if they
  // differ.
  ASSERT_EQ(PlayerSeasons::GetWeekOfYearString(), week);
  EXPECT_FALSE(MySeasons().GetCurrentWeekClaimStatus());
  EXPECT_FALSE(MySeasons().IsCurrentWeeklyEventQuestComplete());
}

TEST_F(RecordTest, AClockThatWasAYearAheadHoldsNothingUp) {
  constexpr double kDay = 86400;
  // The gift and the subscription both get dates that lie a year ahead once the clock is put
  // right.
  Pass(365 * kDay);
  Profile().OnClaimDailyGift(Clock::Local());
  Profile().ActivePremiumSub1(true);
  ComeBack(-365 * kDay);
  EXPECT_FALSE(Profile().IsLoginInNewDay(Clock::Local()));
  EXPECT_TRUE(Profile().IsLoginInNewDay(Clock::Local().AddDays(2)));
  // The future date doesn't lengthen the subscription: after 9 days it still pays, and after 11 it
  // no longer does.
  ComeBack(9 * kDay);
  EXPECT_TRUE(Profile().IsGoodToGetDailyPremiumSub1());
  ComeBack(2 * kDay);
  EXPECT_FALSE(Profile().IsGoodToGetDailyPremiumSub1());
}

TEST_F(RecordTest, OneStartWithTheClockSetBackEndsNoSubscription) {
  constexpr double kDay = 86400;
  Profile().ActivePremiumSub1(true);
  ComeBack(-100 * kDay);
  EXPECT_TRUE(Profile().IsGoodToGetDailyPremiumSub1());
  // 109 days forward after 100 back is day 9 of the subscription, so it must still run.
  ComeBack(109 * kDay);
  Play(0.1);
  EXPECT_TRUE(Profile().IsActivedPremiumSub1());
  ComeBack(-100 * kDay);
  Pass(100 * kDay); // put right while the game runs
  Play(0.1);
  EXPECT_TRUE(Profile().IsActivedPremiumSub1());
  // The clock stood at day 9 again (9 - 100 + 100). Two more days make 11, and now the
  // subscription ends.
  Pass(2 * kDay);
  Play(0.1);
  EXPECT_FALSE(Profile().IsActivedPremiumSub1());
}

TEST_F(RecordTest, TheInvestmentOfferEndsAfterFifteenDays) {
  // With a level pass of 31 and ivs at 0, loading alone opens the offer, which is state 1.
  ASSERT_TRUE(Load(R"({"m_IndexLevelPass":31,"ivs":0})"));
  EXPECT_EQ(Profile().GetInvestPackState(), 1);
  ComeBack(14 * 86400);
  EXPECT_EQ(Profile().GetInvestPackState(), 1);
  // 14 days and 1 more make the 15 after which the state goes from 1 to 3.
  ComeBack(86400);
  EXPECT_EQ(Profile().GetInvestPackState(), 3);
}
