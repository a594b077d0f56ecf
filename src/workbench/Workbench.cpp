/*
 * Opens one place of the game straight from the command line, either in a window to play in or as
 * a picture. Run takes the words apart, Knows checks them against the table of kinds, Open starts
 * the game if need be, and the kind's own function then prepares the profile, the level or the
 * screen. Fights with content of their own pass through FightIn, which lends that content to a
 * campaign level. For a picture, SaveStrip plays on step by step and gathers moments. The kinds'
 * functions rely on words that Knows has accepted.
 */
#include "workbench/Workbench.h"

#include <unistd.h>

#include <filesystem>
#include <iterator>
#include <sstream>

#include "combat/bosses/Boss.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Strip.h"
#include "engine/Time.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/LevelPlans.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "profile/MachinePart.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"
#include "workbench/Poster.h"
#include "workbench/Range.h"
#include "workbench/ScreenSamples.h"

namespace {

using Words = Workbench::Words;

// Every fifth level ends a world, which makes 40 worlds; boss 12 is thus found in level 60.
constexpr int kLevels = 200, kLevelsOfWorld = 5;
constexpr const char* kPoster = "poster"; // several places in one picture
constexpr const char* kModes[] = {"normal", "hard", "crazy"};
constexpr int kBoostersOnTheWay = 3; // to a boss

// Runs the game until the condition holds and tells whether it does. The seconds are counted in
// steps of game time, not by the clock on the wall. A condition that never holds makes it a plain
// delay, which is used below.
bool WaitFor(const std::function<bool()>& condition, double seconds = 30) {
  for (int left = int(seconds / Time::kStep); left > 0 && !condition(); --left) App::Step(false);
  return condition();
}

int Number(const std::string& word) { return std::atoi(word.c_str()); }

// Digits only: an empty word or one with a sign is no number.
bool IsNumber(std::string_view word) {
  return !word.empty() && std::ranges::all_of(word, [](char letter) { return letter >= '0' && letter <= '9'; });
}

// Above the 40th, machines gain less from each level. The hull keeps up by more of them, and the guns by other means:
// wingmen count for less on the way.
int MachineLevelFor(int enemyLevel, PartType type) {
  // Up to 40 the level stays as it is. For an enemy of level 70 it is 70 + 30 * 2 / 3 = 90, which
  // a SUB cuts to its highest, 60.
  const int highest = type == PartType::MAIN ? 100 : type == PartType::SUB ? 60 : 160;
  return std::min(enemyLevel + std::max(enemyLevel - 40, 0) * 2 / 3, highest);
}

// Goes into a level of the campaign. The ship is a good player's, and may be repaired again and again.
bool Fight(int level, int mode) {
  // All this is set before the scene changes, so that the level starts with it. The mode is an
  // index into kHarderBy and kModes, from 0 to 2.
  PlayerProfile& profile = Profile();
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *profile.GetAllMachinePart(type)) {
      part->level = MachineLevelFor(EnemyLevelOf(level) + kHarderBy[mode], type);
      part->rank = level_rank_S; // twice as strong as its enemies
    }
  profile.m_IndexLevelPass = level;
  // SaveStrip revives the ship each time it is lost, so the limit must be far out of reach.
  profile.m_MaxReviveTime = 1000;
  profile.m_Diamond = 100'000;
  profile.SetSelectedLevel(level);
  profile.SetCurrentGameMode(GameMode(mode));
  profile.SetSelectedGameModeByLevel(level, GameMode(mode));
  profile.SetPlayMode(PlayMode::PM_CAMPAIGN);
  Hub().m_IsTurnOnTutorial = false;
  Hub().ChangeScene("Level_Scene");
  // The call returns only when the ship is there and the game runs, since callers use the ship and
  // the camera at once.
  return WaitFor([] { return !Hub().IsChangingScene() && Ship() && !Hub().IsPauseGame(); });
}

// A level of the campaign's sky and strength with content of its own, this once.
bool FightIn(const Data& content, int level) {
  const std::string name = "levels/Level_" + std::to_string(level);
  // A copy, because the next line replaces the template. It is put back after the level has
  // loaded, and also when that failed, so a later visit finds the campaign's own level.
  const Data own = Templates::Get(name);
  Templates::Add(name, content);
  const bool isThere = Fight(level, 0);
  Templates::Add(name, own);
  return isThere;
}

// The boss of a world, without the way to it; or any other by the name of its template.
bool OpenBoss(const Words& place) {
  if (!IsNumber(place[1])) {
    const int row = RowOfBoss(place[1]);
    const CharacterInfo* info = Catalogue().GetEnemyInfo(row);
    if (!info) Log::Error("assets/data/Enemy.json has no row " + std::to_string(row));
    // The world picks the level that lends sky and strength: world 12 gives level 60. Without a
    // row, 1 stands in only to have a number, for the return below then ends before FightIn.
    const int level = std::clamp(info ? info->world : 1, 1, 40) * kLevelsOfWorld;
    const Data::Table fields{{"m_ID", row},
                             {"m_SpawnerObject", place[1]},
                             {"m_Level", BossLevelOf(level)},
                             {"m_Points", Data::List{Data::List{0, 0}}}};
    const Data spawner = Data::Table{{"base", "OnceSpawner"}, {"position", Data::List{0, 17}}, {"OnceSpawner", fields}};
    return info && FightIn(Data::Table{{"MapGroup", Data::Table{}}, {"children", Data::List{spawner}}}, level);
  }
  const int level = Number(place[1]) * kLevelsOfWorld;
  // Works on a copy of the level, in which only the children with a boss among their parts are
  // left. They are moved to one place above the view, so the boss comes without the waves before
  // it.
  Data content = Templates::Get("levels/Level_" + std::to_string(level));
  Data::List bosses;
  for (Data node : content["children"].Items()) {
    const auto isBoss = [](const auto& part) {
      return Hub().GetEnemyType(part.second["m_ID"].Int()) == EnemyType::BOSS;
    };
    if (!std::ranges::any_of(node.Rows(), isBoss)) continue;
    node.Set("position", ToData(Vec2{0, 17}));
    bosses.push_back(std::move(node));
  }
  content.Set("children", std::move(bosses));
  if (!FightIn(content, level)) return false;
  // The way on which the ship would have gathered these is left out.
  Ship()->SetBooster(kBoostersOnTheWay);
  return true;
}

bool OpenEnemy(const Words& place) {
  const CharacterInfo* row = Catalogue().GetEnemyInfo(Number(place[1]));
  if (!row) Log::Error("assets/data/Enemy.json has no row " + place[1]);
  // The row is tested first, as EnemyLevel needs one that exists. Worlds beyond 10 are cut, so the
  // level lies between 5 and 50.
  return row && FightIn(Range::EnemyLevel(row->id), std::clamp(row->world, 1, 10) * kLevelsOfWorld);
}

bool OpenLevel(const Words& place) {
  // Without a third word the mode is normal. The place in the list is the mode's number, so "hard"
  // gives 1.
  const auto mode = std::ranges::find(kModes, place.size() > 2 ? place[2] : kModes[0]);
  return Fight(Number(place[1]), int(mode - kModes));
}

bool OpenPattern(const Words& place) {
  // A third word picks the row by hand; without it, RowOf looks for a fitting one.
  const int gun = place.size() > 2 ? Number(place[2]) : Range::RowOf(place[1]);
  const bool isRow = Catalogue().GetPartInfo(gun, PartType::MAIN);
  if (!isRow) Log::Error("assets/data/Main.json has no row " + std::to_string(gun));
  if (!isRow || !FightIn(Range::GunLevel(place[1], gun), kLevelsOfWorld)) return false;
  // The camera stands still, so that the gun and the ship keep their places in the picture.
  BattleCamera()->m_Speed = 0;
  return true;
}

// In the menu, with what a player may well see there; null when it is no screen.
UICanvas* ShowScreen(const std::string& name) {
  // The profile is filled before the menu is loaded, so that the menu and the popup both find it
  // so.
  Profile().m_IndexLevelPass = 23;
  Profile().m_SelectedLevel = 17;
  Profile().AddGold(1'000'000);
  Profile().m_Diamond = 100'000;
  Profile().m_GoldenTicket = 1000;
  // Every seventh device from 1 to 148, 22 in all. The device popup needs at least one.
  for (int device = 1; device <= 150; device += 7) Profile().AddDeviceItem(device);
  Hub().OnHome();
  GUIManager* screens = GUIManager::Instance();
  if (!WaitFor([] { return Scene::Name() == "MainMenu" && !Hub().IsChangingScene(); })) return nullptr;
  WaitFor([] { return false; }, 1); // what the menu has to announce
  // Popups of the menu itself would lie with the wanted one in the picture, so they are given a
  // second to appear and are then put away.
  screens->HideAllUIPopup();
  Object* made = Template(name).Make(screens->GetMainCanvas());
  UICanvas* screen = made ? made->Get<UICanvas>() : nullptr;
  if (!screen) Log::Error(name + " is no screen: it has no part that is a UICanvas");
  // Filled before it is shown, the order that the screens expect.
  if (screen) FillAsInGame(*screen);
  screens->ShowUIPopup(screen, true);
  return screen;
}

bool OpenScreen(const Words& place) { return ShowScreen(place[1]); }

// A season's shop, while the season runs.
bool OpenShop(const Words& place) {
  const auto season = std::ranges::find(Seasons(), place[1], &Season::word);
  // The season's word has passed Knows, so it is found. ShowScreen also starts the season by way
  // of FillAsInGame, before the items are added and the tab is chosen.
  UICanvas* hub = ShowScreen(GUIManager::GetPrefab(season->hub).Name());
  if (!hub) return false;
  Profile().AddEventItem(season->type, 10'000);
  Need<Tabs>(Need(*hub->GetObject(), "Tabs")).Choose(1);
  return true;
}

// Words rather than numbers, as they are compared with what was typed.
Words Numbers(int last) {
  Words numbers;
  for (int i = 1; i <= last; ++i) numbers.push_back(std::to_string(i));
  return numbers;
}

// What is left of the templates' names behind a word that they begin with.
Words Named(const std::string& start, bool isNumbered) {
  // With "Enemy" and numbers wanted, Enemy107 gives "107" and EnemyTower is left out. With "Popup"
  // and no numbers, PopupMail is kept whole.
  Words found;
  for (const std::string& name : Templates::Names())
    if (name.starts_with(start) && !name.ends_with("Base") && IsNumber(name.substr(start.size())) == isNumbered)
      found.push_back(isNumbered ? name.substr(start.size()) : name);
  return found;
}

Words Bosses() {
  Words names = Numbers(kLevels / kLevelsOfWorld);
  std::ranges::copy(BossNames(), std::back_inserter(names));
  return names;
}

Words SeasonWords() {
  Words words;
  for (const Season& season : Seasons()) words.emplace_back(season.word);
  return words;
}

// One sort of place. The names are the words allowed behind it, and open gets all the words, its
// own name first.
struct Kind {
  const char *name, *example;
  Words (*names)();
  bool (*open)(const Words& place);
  double pace; // seconds between two moments of a strip
};
// A new sort of place needs a row here. Run and Knows also ask for "screen", "shop" and "level" by
// name, so renaming one of these means changing them too.
constexpr Kind kKinds[] = {
    {"boss", "boss 12", Bosses, OpenBoss, 3},
    {"enemy", "enemy 107", [] { return Named("Enemy", true); }, OpenEnemy, 1},
    {"level", "level 40 hard", [] { return Numbers(kLevels); }, OpenLevel, 6},
    {"pattern", "pattern FanGun", Range::Guns, OpenPattern, 0.4},
    {"screen", "screen PopupMail", [] { return Named("Popup", false); }, OpenScreen, 0.1},
    {"shop", "shop halloween", SeasonWords, OpenShop, 0.1},
};

// Null for no words at all or an unknown first one. The pointer leads into the table and stays
// valid.
const Kind* KindOf(const Words& place) {
  const auto kind = std::ranges::find(kKinds, place.empty() ? "" : place[0], &Kind::name);
  return kind == std::end(kKinds) ? nullptr : kind;
}

std::string Joined(const Words& words, const char* gap) {
  std::string text;
  for (const std::string& word : words) text += (text.empty() ? "" : gap) + word;
  return text;
}

// Set by F5 and read by Run only after the app has closed, since the new start replaces the whole
// process.
bool g_StartsAgain = false;

// What can be done at every place, told at the lower edge of the screen.
class BenchKeys : public Component {
 public:
  FIELDS(Component, m_Line)
  void Created() override {
    // A change of scene would otherwise take the keys away with the place they were made in.
    GetObject()->KeepAcrossScenes();
    Tell("F5 starts here again with the files as they are now. F6 makes the ship safe.");
  }

  void EachFrame() override {
    if (Input::HasKeyBegun("F6")) {
      Hub().SetGodMode(!Hub().IsInGodMode());
      Tell(Hub().IsInGodMode() ? "Nothing hurts the ship. F6 ends it." : "The ship can be hit. F6 makes it safe.");
    }
    if (!Input::HasKeyBegun("F5")) return;
    // The files are checked while the game still runs. A mistake in one is told and the session
    // goes on, instead of ending in a start that fails.
    const std::string fault = Workbench::FindBroken(Files::Assets());
    if (!fault.empty()) return Tell("All stays as it was: " + fault);
    g_StartsAgain = true;
    App::Quit();
  }

 private:
  void Tell(const std::string& text) {
    Log::Info(text);
    m_Line->Set(text);
  }
  Ref<Text> m_Line;
};
REGISTER(BenchKeys)

// In a window until it is closed, or as a picture.
bool ShowPlace(const Words& place, const std::string& picture) {
  // The poster is no kind and has no single place to open, so it is dealt with before Open.
  if (place[0] == kPoster) return SavePoster(picture);
  if (!Workbench::Open(place)) return false;
  if (picture.empty()) {
    Template("BenchKeys").Make();
    App::Run();
    return true;
  }
  const Workbench::Meeting met = Workbench::SaveStrip(place, picture);
  if (Ship()) Log::Info(std::to_string(met.bullets) + " bullets, " + std::to_string(met.hits) + " hits");
  Log::Info("The picture is " + picture);
  return met.isSaved;
}

}

bool Workbench::Knows(const Words& place) {
  const Kind* kind = KindOf(place);
  if (!kind) {
    std::string examples;
    for (const Kind& each : kKinds) examples += std::string("\n  ./play.sh ") + each.example;
    Log::Error("There is no place called \"" + Joined(place, " ") + "\". These are some:" + examples);
    return false;
  }
  // The list is made anew at each call, from the templates and tables as they are now.
  const Words names = kind->names(), modes(std::begin(kModes), std::end(kModes));
  const auto isAmong = [&place](const Words& known, size_t index) {
    if (std::ranges::find(known, place[index]) != known.end()) return true;
    const std::string nearest = NearestName(place[index], known);
    Log::Error("There is no " + place[0] + " " + place[index] + (nearest.empty() ? "" : "; is it " + nearest + "?"));
    return false;
  };
  // A place without a second word, or with an unknown one, goes on to the list of known names
  // below. The third word is checked only for a level; OpenPattern checks its row itself.
  if (place.size() > 1 && isAmong(names, 1)) return place.size() < 3 || place[0] != "level" || isAmong(modes, 2);
  // A list from 1 to a number is told in short. The bosses end with names, so theirs is written
  // out.
  const bool isRow = names.front() == "1" && IsNumber(names.back());
  Log::Info(std::string("Known after \"") + kind->name +
            "\": " + (isRow ? "1 to " + names.back() : Joined(names, " ")));
  return false;
}

bool Workbench::Open(const Words& place) {
  // Each part is asked for only when the one before it is there, as the first steps of the game
  // run without them.
  const auto isReady = [] {
    const GameManager* hub = GameManager::Instance();
    return hub && hub->GetArenaManager() && ProfileManager::Instance()->GetMyProfile();
  };
  // A second call finds the game running and goes straight to the next place.
  if (!isReady()) {
    StartGame();
    Scene::Load("Boot", true, [] { GUIManager::Instance()->m_FirstScene.clear(); }); // no title before it
  }
  if (!WaitFor(isReady)) return false;
  // Marks these lessons as seen, so that they don't come up over the place.
  for (const char* lesson : {"key_tutorial_demo", "IsShowTutButtonUpgrade", "PopupDroneFeature"})
    Settings::SetInt(lesson, 1);
  return KindOf(place)->open(place);
}

Workbench::Meeting Workbench::SaveStrip(const Words& place, const std::string& file, bool isSwaying) {
  constexpr int kMoments = 8;
  // The strip covers eight times the pace: 24 seconds for a boss, 3.2 for a pattern. The pace must
  // be at least one step long, or the division by whole steps below would be by zero.
  const double pace = KindOf(place)->pace;
  Strip strip;
  // Without a ship it is a screen: one picture is enough, and the counts stay at zero.
  if (!Ship()) {
    WaitFor([] { return false; }, 0.6); // it opens
    strip.Add();
    return {.isSaved = strip.Save(file)};
  }
  const Vec2 home = Camera::ToView(Ship()->Position());
  const auto isMet = [] {
    return std::ranges::any_of(IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY),
                               [](const IngameObject* enemy) { return Camera::Sees(enemy->Position()); });
  };
  // The finger goes down where the ship is, so that it is held without being pulled away.
  Input::Press(home);
  WaitFor(isMet);
  // Made only now, so bullets that came and went during the wait don't count.
  Range range;
  for (int step = 1; step <= int(kMoments * pace / Time::kStep); ++step) {
    // Swings by 0.3 to either side of home, once in about 3.1 seconds.
    if (isSwaying) Input::Move(home + Vec2{0.3 * std::sin(step * Time::kStep * 2), 0});
    App::Step(false);
    range.Look();
    // Comes after Look, so the blow that ended the ship is counted before its health is restored.
    if (Hub().IsPreLoseGame()) Hub().Revive();
    // With steps of 0.02 seconds and a pace of 3, this holds at each 150th of 1200 steps, which
    // makes eight moments.
    if (step % int(pace / Time::kStep) == 0) strip.Add();
  }
  Input::Release();
  return {range.Bullets(), range.Hits(), strip.Save(file)};
}

// Tells the first drawing or data file that can't be understood, with its path within the folder
// and the fault, or an empty text if none is found. Files that can't be read are passed over, and
// a folder that can't be opened counts as empty.
std::string Workbench::FindBroken(const std::string& folder) {
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
    const bool isDrawing = entry.path().extension() == ".svg";
    std::string text, fault;
    Data data;
    if ((!isDrawing && entry.path().extension() != ".json") || !Files::Read(entry.path(), text)) continue;
    if (isDrawing) fault = Picture::MistakeIn(text);
    if (isDrawing ? !fault.empty() : !Data::Parse(text, data, &fault))
      return entry.path().lexically_relative(folder).string() + ": " + fault;
  }
  return "";
}

int Workbench::Run(int count, char** arguments) {
  Words place(arguments + 1, arguments + count);
  std::string picture;
  if (const auto option = std::ranges::find(place, "--picture"); option != place.end()) {
    // As the last word, the option stands without a file and picture.png is used.
    picture = option + 1 == place.end() ? "picture.png" : option[1];
    place.erase(option, std::min(option + 2, place.end()));
  }
  std::istringstream words(Joined(place, " ")); // some may have come as one, in quotes
  place.assign(std::istream_iterator<std::string>(words), {});
  // The poster passes only with a picture. Without one it goes to Knows, which turns it down like
  // any unknown place.
  if ((place != Words{kPoster} || picture.empty()) && !Knows(place)) return 1;
  // A folder of its own for this process, so that the changed profile never touches the player's
  // saves. It is set before the app opens and reads them.
  const auto saves = std::filesystem::temp_directory_path() / ("emberwing-bench-" + std::to_string(getpid()));
  Files::SetSaves(saves.string());
  // A fixed seed makes chance fall alike in each run, so that two pictures can be compared.
  if (!picture.empty()) Random::Seed(1);
  const bool isScreen = place[0] == "screen" || place[0] == "shop";
  const int width = isScreen ? 720 : 360; // eight of the others stand side by side
  App::Open(picture.empty() ? App::Options{}
                            : App::Options{.hasWindow = false, .width = width, .height = width * 16 / 9});
  const bool isDone = ShowPlace(place, picture);
  App::Close();
  std::filesystem::remove_all(saves);
  // It comes after the folder is removed: the new program keeps the process id and so uses the
  // same folder name, and would else find the old profile. It gets the same words and returns here
  // only if it can't be started.
  if (g_StartsAgain) execv(arguments[0], arguments);
  return isDone ? 0 : 1;
}
