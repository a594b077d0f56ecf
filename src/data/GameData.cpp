/*
 * Builds the shared catalogue, runs its loaders in a fixed order and reads their tables row by
 * row. A loader hands a function to ForEachRow, which reads the file, writes its rules out as
 * rows, runs the function on them and notes whether the table came in whole. A bad row or table is
 * logged and loading goes on, so code that must know whether something is truly absent asks
 * IsComplete. Texts go their own way through ReadTexts and LoadGameText. Once the tables are in,
 * CheckGuns and CheckShips log names that lead nowhere.
 */
#include "data/GameData.h"

#include <charconv>
#include <cmath>
#include <span>
#include <stdexcept>
#include <unordered_set>

#include "core/EventManager.h"
#include "data/ItemNames.h"
#include "data/Row.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"
#include "engine/Picture.h"
#include "engine/Places.h"
#include "engine/Template.h"

// Static, so all GameData objects share one set of texts, and loading a language through one of
// them changes it for the others.
std::unordered_map<int, std::string> GameData::m_GameTexts;

namespace {

// The rows of a file. Throws when it can't be read.
Data::List ReadRows(const std::string& path) {
  std::string error;
  Data table;
  if (!ReadContent(path, table, error)) throw std::runtime_error("the table " + error);
  if (!table.IsList()) throw std::runtime_error("the table " + path + " is no list of rows");
  return table.Items();
}

// The texts of a language on top of those of the language that its first row names as its base.
void ReadTexts(const std::string& folder, const std::string& name, std::unordered_map<int, std::string>& texts) {
  const std::string path = folder + name + ".json";
  const Data::List rows = ReadRows(path);
  // The base goes in first, so that the language's own texts overwrite it and the gaps stay
  // English. The test of the name keeps EN from reading itself without end.
  if (!rows.empty() && rows[0].Has("base") && rows[0]["base"].Text() == "EN" && name != "EN")
    ReadTexts(folder, "EN", texts);
  // Counts this file's numbers only. A text may replace one of the base, but the second use of a
  // number within the file is refused and the first one stays.
  std::unordered_set<int64_t> own;
  for (size_t i = 0; i < rows.size(); ++i) {
    if (rows[i].Has("base")) continue;
    const Row row(rows[i], 0);
    int64_t id = 0;
    std::string mistake;
    if (!ParseInt(row.Text("ID"), id))
      mistake = "a text has no number";
    else if (!own.insert(id).second)
      mistake = "the number " + std::to_string(id) + " belongs to an earlier text";
    else
      texts[int(id)] = row.Text("Text");
    if (!mistake.empty())
      Log::Warn("Erro  " + name + ": " + mistake + ": " + rows[i].Write() + PlaceIn(path, {std::to_string(i)}));
  }
}

// Columns that only help the formulas of the table.
bool IsInFormula(const Data::List& rules, const std::string& column) {
  // Looks into nested tables too. A text counts as a formula once it has a brace, and the column
  // is matched as a mere part of it: a formula with {IncreaseHP} also covers a column HP. That
  // only spares a warning and changes no value.
  for (const Data& rule : rules)
    for (const auto& [key, value] : rule.Rows())
      if (value.IsTable()
              ? IsInFormula({value}, column)
              : value.Text().find('{') != std::string::npos && value.Text().find(column) != std::string::npos)
        return true;
  return false;
}

// The first few mistakes of a table; a rule repeats its own in every row.
class Teller {
 public:
  Teller(const std::string& folder, std::string table)
      : m_Table(std::move(table)), m_Path(folder + "/data/" + m_Table + ".json") {}
  // Runs when the check of a table ends: after 8 mistakes, 5 have been written and this line tells
  // of 3 more.
  ~Teller() {
    if (m_Count > kMost)
      Log::Warn("Erro  " + m_Table + " has " + std::to_string(m_Count - kMost) + " more such mistakes");
  }
  void Tell(int id, const std::string& mistake) {
    // PlaceOf reads the whole table again, so it is asked only for the mistakes that are written.
    // Later ones are just counted.
    if (++m_Count <= kMost) Log::Warn("Erro  " + m_Table + " " + std::to_string(id) + ": " + mistake + PlaceOf(id));
  }
  void TellPicture(int id, const std::string& name) {
    // An empty name means that no picture is wanted, and is no mistake.
    if (!name.empty() && !Picture::Exists(name)) Tell(id, "there is no picture " + Hint(name, Picture::Names()));
  }
  void TellTemplate(int id, const std::string& name) {
    if (!name.empty() && !Template(name)) Tell(id, "there is no template " + Hint(name, Templates::Names()));
  }

 private:
  static constexpr int kMost = 5;

  std::string PlaceOf(int id) const {
    std::vector<size_t> sources;
    // The rows are gone by the time of the checks, so they are made again to find the place. Rules
    // that fail here were already logged by ForEachRow, hence the empty function.
    const Data::List rows = WrittenOut(
        ReadRows(m_Path), [](size_t, const std::string&) {}, &sources);
    const auto row = std::ranges::find(rows, id, [](const Data& each) { return each["ID"].Int(); });
    // A row's position leads through sources to the rule that made it, which is what a reader
    // finds in the file.
    return row == rows.end() ? "" : PlaceIn(m_Path, {std::to_string(sources[size_t(row - rows.begin())])});
  }

  std::string m_Table, m_Path;
  int m_Count = 0;
};

// What the row of a ship or gun names must be there, or it flies unseen and fires nothing.
void CheckShips(const GameData& data, const std::string& folder, const char* table,
                const std::vector<CharacterInfo>& ships) {
  Teller teller(folder, table);
  std::unordered_set<int> ids;
  for (const CharacterInfo& ship : ships) {
    if (!ids.insert(ship.id).second) teller.Tell(ship.id, "an earlier row has this number, and wins");
    for (const int gun : ship.weapons)
      if (!data.GetPartInfo(gun, PartType::MAIN))
        teller.Tell(ship.id, "the table Main has no gun " + std::to_string(gun));
    teller.TellPicture(ship.id, ship.assetName);
  }
}

void CheckGuns(const std::string& folder, const std::vector<PartInfo>& guns) {
  Teller teller(folder, "Main");
  for (const PartInfo& gun : guns) {
    teller.TellTemplate(gun.id, gun.bulletName);
    teller.TellTemplate(gun.id, gun.endEffectName);
    teller.TellPicture(gun.id, gun.bulletAssetName);
  }
}

std::unique_ptr<GameData> g_Catalogue;

// A row without an ID, as in tables that are read by level or world, is named by its entry 0
// instead.
std::string Failure(const std::string& table, const Data& row, const std::string& why) {
  const Data& id = row.Has("ID") ? row["ID"] : row[0];
  return table + " " + (id.IsText() ? id.Text() : id.Write()) + ": " + why;
}

}

GameData::GameData(std::string folder) : m_Folder(folder.empty() ? Files::Assets() : std::move(folder)) {
  // Group i gets the rarity numbered i + 1, so a rarity is found at its own number minus 1.
  for (int i = 0; i < 4; ++i) m_DeviceItemGroups[i] = DeviceItemRarityGroup(GetRarity(i + 1));
}

GameData::~GameData() = default;

// Asked before ReadCatalogue, this makes an empty catalogue, whose lookups find nothing, instead
// of failing.
GameData& Catalogue() {
  if (!g_Catalogue) g_Catalogue = std::make_unique<GameData>();
  return *g_Catalogue;
}

void ReadCatalogue() {
  // Put in place before it loads, so a loader that asks Catalogue() reaches the object being
  // filled.
  g_Catalogue = std::make_unique<GameData>();
  g_Catalogue->Load();
}

// Meant to run once for an object: loaders such as LoadEnemy add to their lists without clearing
// them. The order matters where one table looks into another.
void GameData::Load() {
  LoadMachineRankConfig();
  LoadDeviceIDs();
  LoadLanguageInfo();
  LoadRookieMissionRewards();
  LoadUserTierConfig();
  // Needs LoadLanguageInfo before it, since the file name of the language comes from that list.
  LoadGameText(static_cast<LANGUAGE_ID>(Settings::GetInt(key_language)));
  LoadAbilityPowerConfigs();
  LoadDeviceItemConfig();
  LoadCraftingPrice();
  LoadCraftingRate();
  LoadIAPPack();
  LoadMonthlyPackage();
  LoadSuperSaleIAPPackage();
  LoadSaleIAPPackage();
  LoadFirstSaleSchedule();
  LoadGunPack();
  LoadEventLostRingPackage();
  LoadEventHalloweenIAPPackage();
  LoadEventDarkRisePackage();
  LoadBlackFridaySalePack();
  LoadHalloweenRewardPackages();
  LoadTradingGoldPackage();
  LoadPreBoosterPackage();
  LoadSuperPreBoosterPackage();
  LoadSkillPrice(); // before the skills, which the ships and weapons after them name
  LoadSkillInfo();
  LoadMainWeapons();
  LoadSubPart();
  LoadPowerCore();
  LoadFighter();
  LoadPet();
  LoadSubFighter();
  LoadSatellite();
  LoadEnemy();
  LoadPower();
  LoadAchievement();
  LoadUnlockCondition();
  LoadLevelConditions();
  LoadAlienLevelBonus();
  LoadMissionReward();
  LoadDailyGift();
  LoadBetGoldPrice();
  LoadEventPricingPackages();
  LoadActiveMachine();
  LoadExp();
  LoadEnemyExp();
  LoadShopPrice();
  LoadCardPrice();
  LoadCardInfo();
  LoadVipPackage();
  LoadOnlinePackage();
  LoadSpinPackage();
  LoadBoxRewardPackages();
  LoadEpicBoxRewards();
  LoadLegendBoxRewards();
  LoadArenaConfig();
  LoadNoelBossRewards();
  LoadLostRingRewards();
  LoadHalloweenBossRewards();
  LoadDarkRiseBossRewards();
  LoadCoopRewards();
  LoadInvestPack();
  LoadEnemyConfigByWorld();
  LoadPassLevelRewards();
  // Guns and ships are checked last, because a ship's guns are looked up in the table Main.
  CheckGuns(m_Folder, m_MainPartInfoList);
  CheckShips(*this, m_Folder, "Fighter", m_FighterInfoList);
  CheckShips(*this, m_Folder, "SubFighter", m_SubFighterInfoList);
  CheckShips(*this, m_Folder, "Satellite", m_SatelliteInfoList);
  CheckShips(*this, m_Folder, "Pet", m_DroneInfoList);
  CheckShips(*this, m_Folder, "Enemy", m_EnemyInfoList);
}

void GameData::ForEachRow(const std::string& table, const Read& read, const Describe& describe) {
  // The reference stays good even if other tables are entered meanwhile, as a map doesn't move its
  // entries. It is set to false at once, so leaving early counts as incomplete.
  bool& isComplete = m_IsTableComplete[table];
  isComplete = false;
  Data::List rules, rows;
  std::vector<size_t> sources; // of the rows, among the rules
  const std::string path = m_Folder + "/data/" + table + ".json";
  const auto placeOf = [&](size_t rule, const std::string& column = "") {
    return PlaceIn(path, {std::to_string(rule), column});
  };
  bool isWhole = true;
  try {
    rules = ReadRows(path);
    const auto fail = [&](size_t rule, const std::string& why) {
      isWhole = false;
      Log::Warn("Erro  " + Failure(table, rules[rule], why + placeOf(rule)));
    };
    // One rule can make several rows. A rule that fails is logged by its number and leaves isWhole
    // false, while the others are still written out.
    rows = WrittenOut(rules, fail, &sources);
  } catch (const std::exception& failure) {
    Log::Error(std::string("Erro  ") + failure.what());
    return;
  }
  isComplete = isWhole && !rows.empty();
  // Gathers the columns asked for over all rows, so one that is read in some rows only still
  // counts as known.
  Row::Columns asked{"Name"}; // for the reader, where the game has no use for it
  for (size_t i = 0; i < rows.size(); ++i) {
    const Row row(rows[i], int(i), &asked);
    // Has to exist before the row is read. Its reasons are logged afterwards, but unlike a throw
    // they leave the table complete.
    const Refusals refusals;
    try {
      read(row);
    } catch (const std::exception& problem) {
      isComplete = false;
      const std::string failure = Failure(table, rows[i], problem.what() + placeOf(sources[i]));
      Log::Warn(describe ? describe(row, failure) : "Erro  " + failure);
    }
    for (const std::string& reason : refusals.reasons)
      Log::Warn("Erro  " + Failure(table, rows[i], reason + placeOf(sources[i])));
  }
  // Copied before the loop below adds the unread columns to asked; otherwise one misspelt column
  // could be offered as the hint for another.
  const std::vector<std::string> known(asked.begin(), asked.end());
  for (size_t i = 0; i < rows.size(); ++i)
    for (const auto& [column, value] : rows[i].Rows())
      if (asked.insert(column).second && !IsInFormula(rules, column))
        Log::Warn("Erro  " + Failure(table, rows[i],
                                     "nothing reads the column " + Hint(column, known) + placeOf(sources[i], column)));
}

bool GameData::IsComplete(std::string_view table) const {
  const auto found = m_IsTableComplete.find(table);
  return found != m_IsTableComplete.end() && found->second;
}

bool GameData::IsMachineTableComplete(PartType type) const {
  switch (type) {
    case PartType::MAIN: return IsComplete("Fighter");
    // These machines are put together from two tables, and a gap in either makes the answer
    // unsure.
    case PartType::SUB: return IsComplete("SubFighter") && IsComplete("Sub");
    case PartType::COREPOWER: return IsComplete("Shield");
    case PartType::DRONE: return IsComplete("Pet");
    default: return false;
  }
}

void GameData::LoadDeviceIDs() {
  m_TestDeviceIDs.clear();
  ForEachRow("TestDevices", [this](const Row& row) { m_TestDeviceIDs.push_back(row.Text("ID")); });
}

bool GameData::IsTestDevice(std::string_view deviceID) const {
  return std::ranges::find(m_TestDeviceIDs, deviceID) != m_TestDeviceIDs.end();
}

void GameData::LoadLanguageInfo() {
  // The name of the text file and the code of the system can differ: German is GR here and de
  // there.
  m_LanguageInfoList = {
      {"English", "EN", LANGUAGE_ID::EN, "en"},  {"Français", "FR", LANGUAGE_ID::FR, "fr"},
      {"Deutsch", "GR", LANGUAGE_ID::GR, "de"},  {"Italiano", "IT", LANGUAGE_ID::IT, "it"},
      {"Español", "ES", LANGUAGE_ID::ES, "es"},  {"Português", "PT", LANGUAGE_ID::PT, "pt"},
      {"Русский", "RU", LANGUAGE_ID::RU, "ru"},  {"Bahasa Indonesia", "IND", LANGUAGE_ID::IND, "id"},
      {"简体中文", "CN", LANGUAGE_ID::CN, "zh"}, {"한국어", "KO", LANGUAGE_ID::KO, "ko"},
      {"日本語", "JP", LANGUAGE_ID::JP, "ja"},   {"Tiếng Việt", "VN", LANGUAGE_ID::VN, "vi"},
  };
}

// Compares the whole code, so "en" is found and "en-US" gives null.
const LanguageInfo* GameData::GetLanguageInfo(std::string_view systemLanguage) const {
  const auto found = std::ranges::find(m_LanguageInfoList, systemLanguage, &LanguageInfo::systemLanguage);
  return found != m_LanguageInfoList.end() ? &*found : nullptr;
}

const LanguageInfo* GameData::GetLanguageInfo(LANGUAGE_ID language) const {
  const auto found = std::ranges::find(m_LanguageInfoList, language, &LanguageInfo::languageID);
  return found != m_LanguageInfoList.end() ? &*found : nullptr;
}

void GameData::LoadGameText(LANGUAGE_ID language) {
  const LanguageInfo* info = GetLanguageInfo(language);
  std::unordered_map<int, std::string> texts;
  try {
    if (!info) throw std::runtime_error("there is no language " + std::to_string(int(language)));
    // Fills a local map, so a failure halfway leaves the current texts untouched.
    ReadTexts(m_Folder + "/texts/", info->fileName, texts);
  } catch (const std::exception& failure) {
    Log::Error(std::string("Erro  ") + failure.what());
    // English is tried once. If it fails too, the call ends and the old texts and setting stay.
    if (language != LANGUAGE_ID::EN) LoadGameText(LANGUAGE_ID::EN);
    return;
  }
  m_GameTexts = std::move(texts);
  // Saved only after the texts are in, so a fallback stores English as the language. The events
  // come last, when listeners can already read the new texts.
  Settings::SetInt(key_language, int(language));
  EventManager::TriggerEvent("UpdateText");
  EventManager::TriggerEvent("UpdateShopInfo");
}

const std::string& GameData::GetGameTextByID(int id) {
  static const std::string none;
  const auto found = m_GameTexts.find(id);
  if (found != m_GameTexts.end()) return found->second;
  // Numbers of 0 and below stand for no text and pass without a word.
  if (id > 0) Log::Once("There is no text " + std::to_string(id));
  return none;
}

const std::string& GameData::GetRandomTips() const { return GetGameTextByID(RandomInt(279, 287)); }

void GameData::LoadUserTierConfig() {
  userTierConfig = {{1, {1, -1, -1, -1}}, {2, {2, -1, 1, 30}}, {3, {3, -1, 3, 45}},
                    {4, {4, -1, 5, 60}},  {5, {5, -1, 6, 75}}, {6, {6, -1, 7, 90}}};
}

Item GameData::GetItemByName(std::string_view name) const {
  // The position of a name is the number of its Item. Names after GOLDEN_TICKET aren't searched,
  // and like unknown ones they give GOLD.
  const auto known = std::span(kItemNames).first(size_t(Item::GOLDEN_TICKET) + 1);
  const auto found = std::ranges::find(known, name);
  return found != known.end() ? static_cast<Item>(found - known.begin()) : Item::GOLD;
}

float GameData::ParseFloat(std::string_view text) {
  const size_t start = text.find_first_not_of(" \t\r\n");
  if (start == text.npos) return 0;
  text = text.substr(start, text.find_last_not_of(" \t\r\n") - start + 1);
  // from_chars takes a minus but no plus, so "+2.5" would otherwise give 0.
  if (text.starts_with('+')) text.remove_prefix(1);
  float value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text must be a finite number: "2.5x", "1,5", "inf" and one too large for a float all
  // give 0.
  return error == std::errc() && end == text.data() + text.size() && std::isfinite(value) ? value : 0;
}
