/*
 * Checks how GameData reads its tables and what it works out from them. Most tests write a few
 * small tables into a folder under the saves, load them, and compare the rows, the results and the
 * logged complaints with numbers that can be worked out by hand. Tables have to be written before
 * Load, which is what reads them. The log, the settings and the loaded texts are reached through
 * static calls, so the OwnTables fixture empties the first two around its tests. Other tests use
 * the real content, a player's profile, or static price functions that need no tables.
 */
#include "data/GameData.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "data/ArtKit.h"
#include "data/ModeConfigs.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "profile/PlayMode.h"
#include "profile/ProfileFixture.h"

namespace {

// A catalogue with the tables that a test writes, and no others.
class OwnTables : public testing::Test {
 protected:
  // The members already exist when this body runs, but data reads its folder in Load, so old
  // tables can still be removed here.
  OwnTables() {
    std::filesystem::remove_all(m_Folder);
    Settings::DeleteAll();
    Log::Clear();
  }
  // Some tests store a language, which would otherwise decide what later tests load.
  ~OwnTables() override { Settings::DeleteAll(); }
  // A failed ASSERT returns from this function only; the test itself goes on, marked as failed.
  void Write(const std::string& name, std::string_view text) {
    ASSERT_TRUE(Files::Write(m_Folder + "/" + name + ".json", text));
  }
  GameData& Load() {
    data.Load();
    return data;
  }
  // Finds the text anywhere within a line, so tests can leave out the parts of a message that
  // don't matter to them.
  static bool IsLogged(std::string_view text) {
    return std::ranges::any_of(Log::Lines(), [text](const std::string& line) { return line.find(text) != line.npos; });
  }

  // Must stay above data: members are made in the order of their declaration, and data is given
  // this folder.
  const std::string m_Folder = Files::Saves() + "/tables";
  GameData data{m_Folder};
};

// Keeps the order of the rows, so comparing the result checks their order as well.
std::vector<int> IdsOf(const std::vector<CharacterInfo>& rows) {
  std::vector<int> ids;
  for (const CharacterInfo& row : rows) ids.push_back(row.id);
  return ids;
}

}

TEST(GameData, EveryTableLoadsWhole) {
  ArtKit::Install(); // whose pictures the tables name
  // Comes after the pictures are installed, so that only what Load reports is judged.
  Log::Clear();
  GameData data;
  data.Load();
  // This part is common to "Erro" and "Errr", the two marks that other tests here look for.
  for (const std::string& line : Log::Lines()) EXPECT_EQ(line.find("Err"), line.npos) << line;
}

TEST_F(OwnTables, ARowThatCantBeReadIsSkippedAndNamed) {
  Write("data/Fighter", R"([
    {"ID": " 1 ", "Size": "XL", "Power": "2,5", "Weapons": "3,,x, 5", "GoldEarn": "+7"},
    {"ID": "two"}, {"Name": "nobody"}, {"ID": 4, "GoldEarn": ""}, {"ID": 5, "IsShowHP": "yes"},
    {"ID": 6, "Name": 7, "Size": "L", "Speed": "1e2", "IsShowHP": " TRUE "}])");
  Write("data/Sub", R"([{"ID": 1, "IncreaseValue1": 1.5}, {"ID": 2, "IncreaseValue1": 2, "Value1": 1.5}])");
  Load();
  // Lost are the rows whose number is a word or missing, the one with an empty GoldEarn and the
  // one whose IsShowHP is "yes". Spaces around a number do no harm.
  ASSERT_EQ(IdsOf(data.GetFighterInfos()), (std::vector{1, 6}));
  const CharacterInfo &first = *data.GetFighterInfo(1), &last = *data.GetFighterInfo(6);
  // A size that is not known falls back to small and leaves the row in place.
  EXPECT_EQ(first.size, CharacterSize::SMALL);
  EXPECT_EQ(first.powerRate, 0);
  EXPECT_EQ(first.goldEarn, 7);
  // Of "3,,x, 5" the empty entry and the x are dropped, and the space before the 5 is ignored.
  EXPECT_EQ(first.weapons, (std::vector{3, 5}));
  EXPECT_EQ(last.speed, 100);
  EXPECT_TRUE(last.isShowHP);
  EXPECT_TRUE(IsLogged("Erro  Fighter two: "));
  EXPECT_TRUE(IsLogged("\"Power\" is 2,5, not a number")); // it counts as 0
  // A name of the wrong kind is reported but doesn't cost the row, which is still in the list
  // above.
  EXPECT_TRUE(IsLogged("Erro  Fighter 6: \"Name\" is 7, not a text"));
  EXPECT_TRUE(IsLogged("Errr 0 e ")); // the gun that is no number
  // IncreaseValue1 takes whole numbers, so 1.5 costs the row; in Value1 the same fraction is fine.
  EXPECT_EQ(data.GetPartInfo(1, PartType::SUB), nullptr);
  EXPECT_EQ(data.GetPartInfo(2, PartType::SUB)->value1, 1.5f);
}

// The rest of the table stays, and the line says where to look.
TEST_F(OwnTables, AMistakeInATableCostsItsRowOnly) {
  // Each row but the first and the last has a mistake that costs it: unknown names or functions,
  // ranges that run backwards or too far, a number with two points, and two ranges that together
  // ask for 20000 times 20000 rows.
  Write("data/Fighter", R"([
    {"ID": 1, "GoldEern": 5}, {"for": "id = 2 3", "ID": "{id}", "HP": "{idd * 100}"}, {"ID": 4, "HP": "{rund(4)}"},
    {"for": "id = 9..5", "ID": "{id}"}, {"for": "id = 1..999999999", "ID": "{id}"}, {"ID": 5, "HP": "{1.2.3}"},
    {"for": "a = 1..20000, b = 1..20000", "ID": 6}, {"ID": 7}])");
  Write("texts/EN", R"([{"ID": 1, "Text": "one"}, {"ID": 1, "Text": "two"}])");
  Load();
  // The unknown column in the first row is only reported, and the 7 shows that reading goes on
  // after the mistakes.
  EXPECT_EQ(IdsOf(data.GetFighterInfos()), (std::vector{1, 7}));
  // Of two texts with the same number the first one stays.
  EXPECT_EQ(GameData::GetGameTextByID(1), "one");
  for (const char* mistake :
       {"Fighter 1: nothing reads the column \"GoldEern\"; is it \"GoldEarn\"?",
        "Fighter {id}: the formula \"idd * 100\" has the unknown name \"idd\"; is it \"id\"?",
        "Fighter 4: the formula \"rund(4)\" has the unknown function \"rund\"; is it \"round\"?",
        "the range \" 9..5\" runs backwards", "is too long", "Fighter 5: the formula \"1.2.3\" is wrong",
        "Fighter 6: there are more than", "the number 1 belongs to an earlier text", "data/Fighter.json:2)",
        "data/Fighter.json:4)", "texts/EN.json:1)"})
    EXPECT_TRUE(IsLogged(mistake)) << mistake;
}

// Nothing may be taken from a player because a table says too little.
TEST_F(OwnTables, ABrokenTableIsRemembered) {
  // The damage differs from table to table: a row without a number, a list without rows, an object
  // in place of a list. Pet alone among the ship tables is whole.
  Write("data/Fighter", R"([{"ID": 1}, {"ID": ""}])");
  Write("data/SubFighter", R"([])");
  Write("data/Sub", R"([{"ID": 1}])");
  Write("data/Shield", R"({"ID": 1})");
  Write("data/Pet", R"([{"ID": 1}])");
  Load();
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    EXPECT_FALSE(data.IsMachineTableComplete(type)) << int(type);
  EXPECT_TRUE(data.IsMachineTableComplete(PartType::DRONE));
  EXPECT_FALSE(data.IsComplete("Enemy")); // there is no such file
}

TEST_F(OwnTables, ALanguageReplacesTheTextsOnlyWhenItIsThere) {
  Write("texts/EN", R"([{"ID": 1, "Text": "one"}, {"ID": 2, "Text": "two"}])");
  // The base row makes French start from the English texts, so the second text stays "two".
  // Italian has no such row and gives an empty text for it.
  Write("texts/FR", R"([{"base": "EN"}, {"ID": 1, "Text": "un"}])");
  Write("texts/IT", R"([{"ID": 1, "Text": "uno"}])");
  // This is cut off in the middle of a string, so it cannot be parsed.
  Write("texts/ES", R"({"broken)");
  Settings::SetInt(GameData::key_language, int(LANGUAGE_ID::CNT)); // which has no texts
  Load();
  EXPECT_EQ(GameData::GetGameTextByID(1), "one");
  // The order matters: Spanish comes after Italian, which has no second text, so finding "two"
  // again proves that English was really loaded in its place.
  const struct {
    LANGUAGE_ID wanted, used;
    const char *one, *two;
  } cases[] = {{LANGUAGE_ID::FR, LANGUAGE_ID::FR, "un", "two"},
               {LANGUAGE_ID::IT, LANGUAGE_ID::IT, "uno", ""},
               {LANGUAGE_ID::ES, LANGUAGE_ID::EN, "one", "two"}};
  for (const auto& [wanted, used, one, two] : cases) {
    data.LoadGameText(wanted);
    EXPECT_EQ(Settings::GetInt(GameData::key_language), int(used)) << int(wanted);
    EXPECT_EQ(GameData::GetGameTextByID(1), one);
    EXPECT_EQ(GameData::GetGameTextByID(2), two);
  }
  // Now neither the language nor English can be read, and the texts of the last load, which were
  // English, stay in use.
  Files::Delete(m_Folder + "/texts/EN.json");
  data.LoadGameText(LANGUAGE_ID::ES);
  EXPECT_EQ(GameData::GetGameTextByID(2), "two");
}

TEST_F(OwnTables, ExperienceFillsOneLevelAfterTheOther) {
  Write("data/EXPValue", R"([
    {"Level": 1, "EXP": 0, "Title": 1, "adsHold": 0}, {"Level": 2, "EXP": 100, "Title": 1, "adsHold": 0},
    {"Level": 3, "EXP": 200, "Title": 1, "adsHold": 0}, {"Level": 4, "EXP": 400, "Title": 1, "adsHold": 0}])");
  Load();
  // EXP is what a level costs on top of the ones before, so the four levels begin at 0, 100, 300
  // and 700. A total of 250 is 150 into the 200 that level 3 costs. At the last level the next one
  // is the level itself, and the offset goes on counting: 900 gives 200 of 400.
  const struct {
    int total, completed, next, offset, range;
  } cases[] = {
      {0, 1, 2, 0, 100}, {99, 1, 2, 99, 100}, {250, 2, 3, 150, 200}, {700, 4, 4, 0, 400}, {900, 4, 4, 200, 400}};
  for (const auto& [total, completed, next, offset, range] : cases) {
    EXPECT_EQ(data.GetExpInfoByExp(total)->m_Level, completed) << total;
    EXPECT_EQ(data.GetNextExpInfoByExp(total)->m_Level, next) << total;
    EXPECT_EQ(data.GetOffsetEXP(total), BigNumber(offset)) << total;
    EXPECT_EQ(data.GetExpRangeUp(total), BigNumber(range)) << total;
  }
}

TEST_F(OwnTables, CardsKeepTheLevelsThatGiveSomething) {
  Write("data/CardInfo",
        R"([{"ID": 1, "Level 1": 5, "Level 3": 12, "Required_1": 1, "Required_2": 2, "Required_3": 3}])");
  Write("data/SkillInfo", R"([{"ID": 1, "MachineType": "Main",
    "Level 1": 1, "Level 2": 2, "Level 3": 3, "Level 4": 4, "Level 5": 5}])");
  Load();
  const CardInfo& card = *data.GetCardInfo(1);
  // Level 2 has no value and leaves no gap, so the 12 of level 3 comes second.
  EXPECT_EQ(card.cardValues, (std::vector{5.f, 12.f}));
  // The requirements are not moved up in the same way: asking for 2 still gives Required_2.
  EXPECT_EQ(card.GetRequiredValue(2), 2);
  const SkillInfo& skill = *data.GetSkillInfo(1);
  // "Main" is not recognised as a kind, yet the row is kept.
  EXPECT_EQ(skill.partType, PartType::NONE); // capitals count
  // Levels count from 0 here, so level 0 gives the column "Level 1"; a level past the last column
  // keeps the last value.
  const float values[] = {1, 2, 3, 4, 5, 5};
  for (int level = 0; level <= 5; ++level) EXPECT_EQ(skill.GetValueByLevel(level), values[level]) << level;
}

// What the hangar shows for a machine, in easy numbers: every gun does its damage once a second.
TEST_F(ProfileTest, StrengthComesFromLevelRankAndExperience) {
  const std::string folder = Files::Saves() + "/tables";
  const std::pair<const char*, const char*> tables[] = {
      {"Main", R"([{"ID": 1, "Damage": 100, "AttackSpeed": 1, "SSS_Increase": 10, "L_Increase": 20},
                   {"ID": 2, "Damage": 200, "AttackSpeed": 1}])"},
      {"Fighter", R"([{"ID": 1, "Power": 1, "Weapons": "1"}])"},
      {"SubFighter", R"([{"ID": 1, "Power": 1, "Weapons": "2"}])"},
      {"Shield", R"([{"ID": 1, "Power": 1}])"},
      {"Pet", R"([{"ID": 1, "Power": 0.5, "Weapons": "2"}])"},
      {"Power", R"([{"for": "n = 1 80 85 130", "ID": "{n}", "MainDamage": 100, "SubDamage": 10, "HP": 1000}])"},
      {"EXPValue", R"([{"Level": 1, "EXP": 0, "Title": 1, "adsHold": 0},
                       {"Level": 2, "EXP": 100, "BonusDamage": 10, "Title": 1, "adsHold": 0}])"}};
  for (const auto& [name, text] : tables) ASSERT_TRUE(Files::Write(folder + "/data/" + name + ".json", text));
  ::GameData data(folder);
  data.Load();
  // The Power table has the same values for levels 1, 80, 85 and 130, so 100, 100, 150 and 900
  // points differ by the level alone. Level 0 has no row and gives nothing. An experience of 100
  // reaches the second row of EXPValue, the one with the bonus.
  const struct {
    PartType type;
    int level, rank;
    int64_t exp;
    double points;
  } cases[] = {
      {PartType::MAIN, 0, 1, 0, 0},         {PartType::MAIN, 1, 1, 0, 100},        {PartType::MAIN, 80, 1, 0, 100},
      {PartType::MAIN, 85, 1, 0, 150},      {PartType::MAIN, 130, 1, 0, 900},      {PartType::MAIN, 1, 3, 0, 250},
      {PartType::MAIN, 1, 125, 100, 410},   {PartType::SUB, 1, 1, 0, 40},          {PartType::SUB, 1, 2, 0, 80},
      {PartType::COREPOWER, 1, 1, 0, 1000}, {PartType::COREPOWER, 1, 87, 0, 4000}, {PartType::DRONE, 1, 87, 100, 100},
      {PartType::NONE, 1, 1, 0, 1}};
  for (const auto& [type, level, rank, exp, points] : cases)
    EXPECT_NEAR(data.GetMachinePowerPoint(1, level, rank, exp, type).ToDouble(), points, 0.01)
        << "kind " << int(type) << ", level " << level << ", rank " << rank;
}

// A kill beyond the player's own world pays half of what that world pays.
TEST_F(ProfileTest, ExperienceOfAKillFollowsThePlayersWorld) {
  const std::string folder = Files::Saves() + "/tables";
  // World is 99 in each of the four rows, so a row can only be found by its place: the one made
  // with n = 2 serves world 2.
  ASSERT_TRUE(Files::Write(folder + "/data/EXPEnemy.json", R"([
    {"for": "n = 0..3", "World": 99, "SMALL": "{n}", "MEDIUM": "{3 + 2 * n}", "TOWER": 1, "BOSS": 50}])"));
  ::GameData data(folder);
  data.Load();
  Profile().m_IndexLevelPass = 9; // world 2
  // Row 1 has 3 + 2 * 1 for a medium enemy.
  EXPECT_EQ(data.GetEnenyExp(1, EnemyType::MEDIUM), 5);
  // A meteorite pays like a small enemy, which is n itself.
  EXPECT_EQ(data.GetEnenyExp(2, EnemyType::METEORITE), 2);
  // The 7 is 3 + 2 * 2 from the player's own world, and the half is rounded down. The row of world
  // 3 would have paid 9.
  EXPECT_EQ(data.GetEnenyExp(3, EnemyType::MEDIUM), 3); // half of 7
  // There is no row for world 4, so nothing is paid, not even half of the player's own 50.
  EXPECT_EQ(data.GetEnenyExp(4, EnemyType::BOSS), 0);
}

TEST(GameData, AnEventsEnemiesPayByTheirKindAndWorld) {
  const EventWorldConfig event{.worldConfig = {{12, {.world = 12, .medium = 3, .boss = 40}}}};
  // A tower has no value of its own here and is paid as a medium enemy.
  EXPECT_EQ(event.GetReward(12, EnemyType::TOWER), 3);
  EXPECT_EQ(event.GetReward(12, EnemyType::MEDIUM), 3);
  EXPECT_EQ(event.GetReward(12, EnemyType::BOSS), 40);
  EXPECT_EQ(event.GetReward(12, EnemyType::SMALL), 0);
  // A world that the event doesn't list pays nothing.
  EXPECT_EQ(event.GetReward(13, EnemyType::BOSS), 0);
}

TEST(GameData, PricesGrowInSteps) {
  using enum GameMode;
  // Several pairs stand on both sides of a step, such as 149 and 150, 299 and 300, or 10000 and
  // 10001, so that a limit moved by one is noticed.
  const struct {
    const char* what;
    BigNumber price, expected;
  } cases[] = {{"revive in the first level", GameData::GetCampaignRevivePrice(1, NORMAL), 2000},
               {"revive in level 5", GameData::GetCampaignRevivePrice(5, HARD), 10000},
               {"revive in level 3", GameData::GetCampaignRevivePrice(3, CRAZY), 9000},
               {"gems before level 150", GameData::GetFirstReviveCampaignPriceByGem(149, 2), 375},
               {"gems from level 150", GameData::GetFirstReviveCampaignPriceByGem(150, 2), 150},
               {"299 kills", GameData::GetEndlessRevivePrice(299), 15000},
               {"300 kills", GameData::GetEndlessRevivePrice(300), 25000},
               {"no spin", GameData::GetSpinCost(0), 0},
               {"a spin at level 11", GameData::GetSpinCost(11), 60000},
               {"a spin at level 75", GameData::GetSpinCost(75), 1450000},
               {"gems of little gold", GameData::ConvertGoldToDiamond(50), 1},
               {"gems of much gold", GameData::ConvertGoldToDiamond(75000), 1000},
               {"a quest at level 43", GameData::GetSkipQuestPrice(43), 10},
               {"a quest at level 44", GameData::GetSkipQuestPrice(44), 11},
               {"endless mission 11", GameData::GetNextTargetEndlessMission2(11), 670},
               {"endless missions before 4", GameData::GetNextTargetEndlessMission(4), 100},
               {"a balance on the edge", GameData::GetGoldProperty(10000), 0},
               {"a balance above it", GameData::GetGoldProperty(10001), 10000}};
  for (const auto& [what, price, expected] : cases) EXPECT_EQ(price.ToDouble(), expected.ToDouble()) << what;
  const std::pair<int, int> backgrounds[] = {{5, 25}, {10, 23}, {11, 3}, {135, 27}, {136, 12}};
  for (const auto& [level, world] : backgrounds) EXPECT_EQ(GameData::GetBackgroundWorld(level), world) << level;
  // Full steps are taken off the total: of 30 spins the first 25 fill one step, and 5 count
  // towards the next 50. At 225 a step has just been filled and the count starts from 0 again.
  const std::pair<int, const char*> spins[] = {{0, "0/25"}, {24, "24/25"}, {30, "5/50"}, {225, "0/200"}};
  for (const auto& [total, progress] : spins) EXPECT_EQ(GameData::GetSpinProgressString(total), progress);
}

TEST(GameData, ADuelsStakeNeedsTwoNumbers) {
  PVPModeConfig stake("1,2000");
  EXPECT_TRUE(stake.isActive);
  EXPECT_EQ(stake.bettingMode, BettingMode::GOLD);
  // Refused are texts with fewer than two parts and those where one of the first two is not a
  // number.
  for (const char* broken : {"", "1", "1,much", "one,5"}) EXPECT_FALSE(stake.Read(broken)) << broken;
  EXPECT_EQ(stake.bettingAmount, 2000); // as before
  // The third part needs to be no number; it is still counted among the ranges below.
  EXPECT_TRUE(stake.Read("2,500,more"));
  EXPECT_FALSE(stake.isActive);
  EXPECT_EQ(stake.ranges.size(), 3);
}

TEST(GameData, BoxesDrawTheDevicesTheyPromise) {
  GameData data;
  data.Load();
  // A fixed seed gives the same draws in each run, so a failure can be repeated.
  Random::Seed(1);
  // A single draw would seldom show a device that doesn't belong in the box.
  for (int i = 0; i < 300; ++i) {
    const DeviceItemData *common = data.GetRandomDeviceItemFromNormalBox(),
                         *legend = data.GetRandomDeviceItemFromLegendBox();
    ASSERT_TRUE(common && legend);
    EXPECT_LE(common->rarity, Rarity::Rare);
    EXPECT_LE(common->star, 1);
    EXPECT_EQ(legend->rarity, Rarity::Legendary);
    EXPECT_LE(legend->star, 3);
    EXPECT_EQ(data.GetRandomDeviceItem(Rarity::Epic, 2, PartType::SUB)->deviceSlotType, PartType::SUB);
  }
  // Where no device fits, the draw gives null: the rarities end at 4 and the stars at 6.
  EXPECT_EQ(data.GetRandomDeviceItem(static_cast<Rarity>(5)), nullptr);
  EXPECT_EQ(data.GetRandomDeviceItem(Rarity::Common, 7), nullptr);
}
