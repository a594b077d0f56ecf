/*
 * Loads the real game data and follows the numbers by which tables, sources and texts point at one
 * another, so a row that was removed or renumbered shows up here. Each test works on a catalogue
 * that the fixture has just loaded, and goes from one lookup to the next, such as from a machine
 * to its guns, prices and skill. The helper functions gather text ids from files and placeholders
 * from texts. Loaded texts and the language setting are reached through static calls, so the tests
 * that switch languages load English again at the end.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Letters.h"
#include "engine/Log.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "quests/AchievementInfo.h"
#include "shop/PackRecords.h"

// What the code and the tables ask each other for by number must be there.
namespace {

// Worlds above kWorldLast are expected to give the ships of that world. Power rows must reach up
// to kMachineLevels, prices only to the level before it.
constexpr int kLevels = 200, kMachineLevels = 160, kWorldLast = 40;

class Content : public testing::Test {
 protected:
  Content() { data.Load(); }
  GameData data;
};

using Numbers = std::set<int>;

// The numbers between each `opening` in the text and the `closing` after it.
void Collect(const std::string& text, std::string_view opening, char closing, Numbers& numbers) {
  for (size_t place = text.find(opening); place != text.npos; place = text.find(opening, place + 1)) {
    // The span ends at the first closing character: in GameText(Pick(3), 5) the 3 is collected and
    // the 5 is not.
    const size_t end = text.find(closing, place);
    // Starting behind the opening means that text[at - 1] below is never before the start of the
    // text.
    for (size_t at = place + opening.size(); at < end; ++at) {
      // Only the first digit of a free-standing number passes: 12 gives 12 and not also 2, id7
      // gives nothing, and "isHard ? 12 : 13" gives both. The casts are needed because these
      // functions are undefined for negative chars, which UTF-8 bytes can be.
      if (!std::isdigit(static_cast<unsigned char>(text[at])) || std::isalnum(static_cast<unsigned char>(text[at - 1])))
        continue;
      numbers.insert(std::atoi(&text[at]));
    }
  }
}

// Sees only ids written as digits inside the call or the JSON value. Ids that come from table
// columns have to be added by the caller.
Numbers TextsInFiles() {
  Numbers numbers;
  const std::filesystem::path assets = Files::Assets();
  // This relies on Assets() having no slash at its end, since parent_path of "x/assets/" is
  // "x/assets" and not "x".
  for (const auto& folder : {assets.parent_path() / "src", assets})
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      std::string text;
      if (!file.is_regular_file() || !Files::Read(file.path().string(), text)) continue;
      Collect(text, "GameTextByID(", ')', numbers);
      Collect(text, "GameText(", ')', numbers);
      // The spaces must match the files exactly; the same JSON in another layout would not be
      // found.
      Collect(text, "\"UIGameText\": {\"id\": ", '}', numbers);
    }
  return numbers;
}

// Of all texts that English has, and with it every language.
Numbers TextIDs() {
  std::string text;
  Data rows;
  Files::Read(Files::Assets() + "/texts/EN.json", text);
  Data::Parse(text, rows);
  Numbers ids;
  for (const Data& row : rows.Items()) ids.insert(row["ID"].Int());
  return ids;
}

// Each {n} of a text, as often as it is there.
std::multiset<char> Places(const std::string& text) {
  std::multiset<char> places;
  // One character between the braces counts, whatever it is: {0} adds '0', while {10} adds
  // nothing.
  for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
    if (text.substr(at + 2, 1) == "}") places.insert(text[at + 1]);
  return places;
}

}

TEST_F(Content, EveryObtainableMachineIsComplete) {
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER, PartType::DRONE})
    for (const int id : *data.GetActiveMachine(type)) {
      SCOPED_TRACE("kind " + std::to_string(int(type)) + ", machine " + std::to_string(id));
      // A core power also ends up in the last branch, but its result is not looked at; that kind
      // is checked by its part below.
      const CharacterInfo* ship = type == PartType::MAIN  ? data.GetFighterInfo(id)
                                  : type == PartType::SUB ? data.GetSubFighter(id)
                                                          : data.GetPetInfoByID(id);
      if (type == PartType::COREPOWER) {
        ASSERT_TRUE(data.GetPartInfo(id, type));
      } else {
        // ASSERT leaves the whole test, so the machines after this one go unchecked; without it
        // the next line would go through a null pointer.
        ASSERT_TRUE(ship);
        EXPECT_FALSE(ship->weapons.empty());
        for (const int gun : ship->weapons) {
          const PartInfo* info = data.GetPartInfo(gun, PartType::MAIN);
          ASSERT_TRUE(info) << gun;
          // With an increase of 0.005 the base must be above 0.7.
          EXPECT_GT(info->attackSpeed, info->increaseAttackSpeed * 140) << gun; // else it fires without a pause
        }
      }
      if (type == PartType::MAIN) EXPECT_TRUE(data.GetSatellite(id));
      if (type == PartType::SUB)
        EXPECT_TRUE(data.GetPartInfo(id, type) && data.GetPartInfo(id, type)->subFighterID == id);
      // The bound is exclusive: prices are asked for levels 1 to 5 of a drone and 1 to 159 of the
      // other kinds.
      const int levels = type == PartType::DRONE ? 6 : kMachineLevels;
      for (int level = 1; level < levels; ++level) EXPECT_GT(data.GetShopPrice(id, level, type), 0) << level;
      if (type == PartType::DRONE) continue;
      EXPECT_TRUE(data.GetUnlockCondition(id, type));
      const SkillInfo* skill = data.GetSkill_1ByMachine(id, type);
      ASSERT_TRUE(skill);
      for (int level = 1; level <= 5; ++level) EXPECT_GT(skill->GetPrice(level), 0) << level;
    }
  for (const PartType type : {PartType::MAIN, PartType::SUB}) // found by their place
    for (int id = 1; id <= 8; ++id)
      EXPECT_EQ(data.GetUnlockCondition(id, type),
                type == PartType::MAIN ? data.GetUnlockMainCoditionById(id) : data.GetUnlockSubCoditionById(id));
}

TEST_F(Content, EveryRowFindsWhatItNames) {
  // Numbers may have gaps, so a missing enemy is passed over. The bound has to grow when enemies
  // get numbers from 6000 on.
  for (int id = 1; id < 6000; ++id) {
    const CharacterInfo* enemy = data.GetEnemyInfo(id);
    if (!enemy) continue;
    EXPECT_FALSE(enemy->weapons.empty()) << id;
    for (const int gun : enemy->weapons) EXPECT_TRUE(data.GetPartInfo(gun, PartType::MAIN)) << id << " " << gun;
    if (enemy->GetEnemyType() == EnemyType::BOSS) EXPECT_GT(enemy->speed, 0) << id; // or it never arrives
  }
  for (int world = 10; world <= kWorldLast; ++world)
    for (int slot = 0; slot < 4; ++slot) EXPECT_TRUE(data.GetCharacterInfoByWorld(world, slot)) << world << " " << slot;
  // A world outside the table is answered from its nearer end, 3 like 10 and 55 like 40, whereas a
  // slot past the last gives null.
  EXPECT_EQ(data.GetCharacterInfoByWorld(3, 0), data.GetCharacterInfoByWorld(10, 0));
  EXPECT_EQ(data.GetCharacterInfoByWorld(55, 3), data.GetCharacterInfoByWorld(kWorldLast, 3));
  EXPECT_EQ(data.GetCharacterInfoByWorld(20, 4), nullptr);
  const std::vector<const std::vector<CharacterInfo>*> ships{&data.GetFighterInfos(), &data.GetSubFighterInfos(),
                                                             &data.GetSatelliteInfos()};
  for (const auto* list : ships)
    for (const CharacterInfo& ship : *list)
      for (const SkillInfo* skill : ship.skillInfos) EXPECT_TRUE(skill) << ship.name;
  for (const SkillInfo& skill : data.GetListSkillInfo())
    EXPECT_FALSE(skill.id >= 7 && skill.id <= 12) << skill.id; // old saves' cards have these
}

TEST_F(Content, EveryLevelIsCovered) {
  for (int level = 1; level <= kMachineLevels; ++level) EXPECT_TRUE(data.GetPowerInfo(level)) << level;
  for (int level = 1; level <= kLevels; ++level) {
    EXPECT_TRUE(data.GetLevelCondition(level)) << level;
    EXPECT_GT(data.GetBetPrice(level), 0) << level;
    for (const GameMode mode : {GameMode::NORMAL, GameMode::HARD, GameMode::CRAZY})
      EXPECT_GT(data.GetMissionReward(level, mode, MissionTargetID::PASSED_LEVEL), 0) << level;
  }
  // This must stop the test, because front() of an empty list is undefined.
  ASSERT_GE(data.GetExpInfos().size(), 28); // the last rank asks for that many
  EXPECT_EQ(data.GetExpInfos().front().m_LevelExp, 0);
}

// The number of a device tells its kind, rarity and stars; gifts and quests rely on it.
TEST_F(Content, DevicesHaveTheirPlaces) {
  for (int id = 1; id <= 150; ++id) {
    const DeviceItemData* device = data.GetDeviceItemDataByID(id);
    ASSERT_TRUE(device) << id;
    // Stars run from 0 to 5 and start again: 1 has 0, 6 has 5, 7 has 0 again. The numbers from 145
    // on have six.
    EXPECT_EQ(device->star, id > 144 ? 6 : (id - 1) % 6) << id;
    // Six numbers share a rarity and 24 go through the four of them: 1 to 6 give 1, 7 to 12 give
    // 2, and 25 is back at 1.
    if (id <= 144) EXPECT_EQ(int(device->rarity), (id - 1) / 6 % 4 + 1) << id;
    for (const int power : device->abilityPowers) {
      const AbilityPowerConfig* config = data.GetAbilityPowerConfig(power);
      ASSERT_TRUE(config) << id << " " << power;
      EXPECT_GT(config->GetValue(device->rarity, device->star), 0) << id << " " << power;
    }
  }
  for (const Rarity rarity : {Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legendary})
    for (int star = 0; star <= 6; ++star) {
      // Six stars are left out of the draw by kind, though a price and a rate are still expected
      // for them.
      for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
        if (star < 6) EXPECT_TRUE(data.GetRandomDeviceItem(rarity, star, type)) << int(rarity) << " " << star;
      EXPECT_GT(data.GetCraftingPrice(rarity, star), 0);
      // The star comes first here, unlike in the calls above.
      EXPECT_TRUE(data.GetCraftingStarRate(star, rarity)) << int(rarity) << " " << star;
    }
}

TEST_F(Content, EveryTextThatIsAskedForExists) {
  // Texts are looked up in the language loaded last, so this has to come before the lookups at the
  // end.
  data.LoadGameText(LANGUAGE_ID::EN);
  Numbers asked = TextsInFiles();
  // If the folders or the function names changed, the scan would find next to nothing and the test
  // would pass without having looked.
  EXPECT_GT(asked.size(), 100u);
  const auto ask = [&asked](std::initializer_list<int> ids) { asked.insert(ids); };
  for (const auto* list :
       {&data.GetFighterInfos(), &data.GetSubFighterInfos(), &data.GetSatelliteInfos(), &data.GetPetInfos()})
    for (const CharacterInfo& ship : *list) ask({ship.nameTextID, ship.descriptionTextID});
  for (const int id : data.GetActiveCorePower())
    ask({data.GetPartInfo(id, PartType::COREPOWER)->nameID, data.GetPartInfo(id, PartType::COREPOWER)->descriptionID});
  for (const SkillInfo& skill : data.GetListSkillInfo()) ask({skill.titleID, skill.descriptionID});
  for (const CardInfo& card : data.GetCardInfoList()) {
    ask({card.titleID, card.descriptionID});
    for (int level = 0; level < card.GetCardCount(); ++level) ask({card.requiredDeses[size_t(level)]});
  }
  for (int id = 1; id <= 21; ++id) ask({data.GetAbilityPowerConfig(id)->desID});
  for (const ExpInfo& level : data.GetExpInfos()) ask({level.m_TitleID});
  for (const auto& achievement : data.m_AchievementInfos) ask({achievement->desFormatTextID});
  for (const auto& pack : data.GetIAPList()) ask({pack->nameID});
  asked.erase(0); // a label that keeps its own text
  for (const int id : asked) EXPECT_FALSE(GameData::GetGameTextByID(id).empty()) << "text " << id;
}

// The code puts numbers into texts, in place of {0}.
TEST_F(Content, EveryLanguageKeepsTheShapesOfTheTexts) {
  // A text that the code fills with more than one number belongs here, with the places it must
  // have; one that takes a single {0} belongs in the list below.
  const std::pair<int, std::multiset<char>> places[] = {{192, {'0', '1', '2'}}, {294, {'0', '1'}}, {606, {'0', '1'}}};
  const int counted[] = {191, 193, 194, 195, 196, 197, 227, 228, 229, 251, 275, 287,
                         288, 289, 290, 353, 453, 466, 467, 468, 470, 585, 599, 602};
  std::map<int, std::multiset<char>> shapes;
  const Numbers ids = TextIDs();
  for (const LanguageInfo& language : data.GetLanguageInfos()) {
    SCOPED_TRACE(language.name);
    data.LoadGameText(language.languageID);
    // LoadGameText stores the language it really used, so after falling back to English the
    // setting differs from the one asked for.
    EXPECT_EQ(Settings::GetInt(GameData::key_language), int(language.languageID)); // its file could be read
    for (const auto& [id, wanted] : places) EXPECT_EQ(Places(GameData::GetGameTextByID(id)), wanted) << id;
    for (const int id : counted) EXPECT_EQ(Places(GameData::GetGameTextByID(id)), std::multiset{'0'}) << id;
    for (const int id : ids) {
      // The first language sets the shape and the later ones are compared with it. A mistake in
      // the first is therefore reported against the others.
      const auto [shape, isFirst] = shapes.try_emplace(id, Places(GameData::GetGameTextByID(id)));
      if (!isFirst) EXPECT_EQ(Places(GameData::GetGameTextByID(id)), shape->second) << id;
    }
  }
  data.LoadGameText(LANGUAGE_ID::EN);
}

TEST_F(Content, TheFontsHaveTheLettersOfEveryLanguage) {
  const Numbers ids = TextIDs();
  ASSERT_GT(ids.size(), 500);
  // Lines from before would otherwise be taken for missing letters.
  Log::Clear();
  for (const LanguageInfo& language : data.GetLanguageInfos()) {
    data.LoadGameText(language.languageID);
    // Laying out is done for its side effect: a letter that no font has leaves a line in the log,
    // which is read at the end.
    TextLayout layout;
    layout.Set({.text = language.name});
    for (const int id : ids)
      for (const bool isBold : {false, true}) layout.Set({.text = GameData::GetGameTextByID(id), .isBold = isBold});
  }
  data.LoadGameText(LANGUAGE_ID::EN);
  for (const std::string& line : Log::Lines()) EXPECT_EQ(line.find("No font"), line.npos) << line;
}
