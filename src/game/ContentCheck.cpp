/*
 * Compares each template, node by node, with the registered classes and the data tables, and logs
 * what doesn't fit. Check does the walk and EndCheck adds the screens, the scenes and the count
 * from Templates. CheckContent runs all this in one go, while the component ContentCheck spreads
 * it over frames. Both collect the mistakes in a set, so that the same wording is logged and
 * counted once.
 */
#include "game/ContentCheck.h"

#include <filesystem>
#include <set>

#include "combat/enemies/Enemy.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Places.h"
#include "engine/Register.h"
#include "game/Spawner.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

namespace {

// What the check needs to know of a class.
struct Kind {
  bool isSpawner = false;
  int firedGuns = 0;
};

// Finds out about a class by creating a sample of it and casting that. The result is kept, also
// for names that are no class, which stay at the default Kind. References into a std::map survive
// later insertions, so callers may hold on to theirs.
const Kind& KindOf(const std::string& name) {
  static std::map<std::string, Kind> known;
  const auto [found, isNew] = known.try_emplace(name);
  const ClassInfo* info = isNew ? ClassInfo::Find(name) : nullptr;
  if (!info || !info->create) return found->second;
  const std::unique_ptr<Component> sample = info->create();
  const Enemy* enemy = dynamic_cast<Enemy*>(sample.get());
  found->second = {dynamic_cast<Spawner*>(sample.get()) != nullptr, enemy ? enemy->CountFiredGuns() : 0};
  return found->second;
}

// A filled-in m_MainParts decides first, then a node named MainParts by its number of children.
// Otherwise the best of the branches below counts, not their sum: branches with 2 and 3 guns give
// 3. The recursion passes no fields, as these belong to the component on the outer node.
int CountGuns(const Data& node, const Data& fields) {
  if (fields.Has("m_MainParts")) return int(fields["m_MainParts"].Count());
  if (node["name"].Text() == "MainParts") return int(node["children"].Count());
  int guns = 0;
  for (const Data& child : node["children"].Items()) guns = std::max(guns, CountGuns(child, {}));
  return guns;
}

// Gives the first mistake of one component, or an empty text if there is none. An ID of 0 counts
// as not set and is passed over.
std::string MistakeIn(const Data& node, const std::string& part, const Data& fields) {
  const Kind& kind = KindOf(part);
  if (const int id = fields["id"].Int(); part == "UIGameText" && id && GameData::GetGameTextByID(id).empty())
    return "shows the text " + std::to_string(id) + ", which doesn't exist";
  if (const int id = fields["m_ID"].Int(); kind.isSpawner && id) {
    if (!Catalogue().GetEnemyInfo(id))
      return "sends the enemy " + std::to_string(id) + ", which the table Enemy doesn't have";
    // Only a spawner without m_SpawnerObject depends on the name built from its ID, such as
    // "Enemy101" for 101.
    if (!fields.Has("m_SpawnerObject") && !Template("Enemy" + std::to_string(id)))
      return "sends the enemy " + std::to_string(id) + ", which has no template";
  }
  if (const int guns = CountGuns(node, fields); kind.firedGuns > guns)
    return "has " + std::to_string(guns) + " guns, but " + part + " fires " + std::to_string(kind.firedGuns);
  return "";
}

void Check(const std::string& name, const Data& node, std::set<std::string>& mistakes, const JsonWay& way = {}) {
  const auto below = [&way](const auto&... steps) {
    // Works on a copy, so that siblings don't see each other's steps.
    JsonWay longer = way;
    (longer.push_back(steps), ...);
    return longer;
  };
  // Rows that name no class get the default Kind and so raise nothing about spawners or guns. The
  // text of a mistake holds neither template nor place, so the log shows just the first place
  // where it turned up.
  for (const auto& [part, fields] : node.Rows())
    if (const std::string mistake = MistakeIn(node, part, fields); !mistake.empty() && mistakes.insert(mistake).second)
      Log::Warn("The template " + name + " " + mistake + PlaceInTemplate(name, below(part)));
  const Data::List& children = node["children"].Items();
  for (size_t i = 0; i < children.size(); ++i) Check(name, children[i], mistakes, below("children", std::to_string(i)));
}

// The screens and scenes that the code names.
void CheckPlaces(std::set<std::string>& mistakes) {
  const auto add = [&mistakes](const std::string& mistake) {
    if (mistakes.insert(mistake).second) Log::Warn(mistake);
  };
  // An ID without a screen name is passed over; only a name that leads to no template is reported.
  for (int id = 0; id < int(UIID::END); ++id)
    if (const Template screen = GUIManager::GetPrefab(UIID(id)); !screen.Name().empty() && !screen)
      add("The screen " + screen.Name() + " has no template");
  // The loop ends with PM_EVENT_DARK_RISE, so a mode with a higher value isn't looked at unless
  // this bound moves.
  for (int mode = 0; mode <= int(PlayMode::PM_EVENT_DARK_RISE); ++mode)
    if (const std::string scene = ModeOf(PlayMode(mode)).scene; !scene.empty() && !Scene::Exists(scene))
      add("A play mode leads to the scene " + scene + ", which doesn't exist");
}

// Changes with every file of the content.
std::string Stamp() {
  // A sum doesn't depend on the order in which the directory is listed, which the standard leaves
  // open. Overflow just wraps around.
  size_t sum = 0;
  std::error_code error;
  for (const auto& file : std::filesystem::recursive_directory_iterator(Files::Assets(), error))
    sum += std::hash<std::string>()(file.path().string() +
                                    std::to_string(file.last_write_time().time_since_epoch().count()));
  return std::to_string(sum);
}

std::vector<std::string> AllTemplates() {
  // Asking for a level by its path without extension makes it known: levels/A/B.json is asked for
  // as "levels/A/B". Names must be read after this loop, or these levels would be left out.
  for (const auto& file : std::filesystem::recursive_directory_iterator(Files::Assets() + "/levels"))
    if (file.path().extension() == ".json") // it is known when it has been asked for
      Templates::Exists(file.path().lexically_relative(Files::Assets()).replace_extension().string());
  return Templates::Names();
}

int EndCheck(std::set<std::string>& mistakes) {
  // Has to come before the count, as it adds to the same set.
  CheckPlaces(mistakes);
  return Templates::Check() + int(mistakes.size());
}

// Checks the content at a start after it has changed, until there is nothing to report. Players never wait for it: it
// takes a few templates a frame, once there is a screen to look at.
class ContentCheck : public Component {
 public:
  FIELDS(Component)
  void FirstFrame() override {
    // The setting is read once in a run. After that the static holds the latest stamp, so that
    // returning to a scene doesn't start the check again, even if it found mistakes.
    static std::string checked = Settings::GetText("checked_content");
    const std::string now = Stamp();
    if (std::exchange(checked, now) == now) return;
    // Without this the routine would end with its scene, halfway through the names.
    GetObject()->KeepAcrossScenes();
    Start(CheckBeside(now));
  }

 private:
  // The stamp is taken by value, because the routine lives on after FirstFrame and its local have
  // gone.
  Routine CheckBeside(std::string now) {
    constexpr size_t kAtOnce = 5;
    co_await RealSeconds(1);
    const std::vector<std::string> names = AllTemplates();
    std::set<std::string> mistakes;
    for (size_t i = 0; i < names.size(); ++i) {
      Check(names[i], Templates::Get(names[i]), mistakes);
      // Pauses after the templates 0, 5, 10 and so on, so the first frame takes one and the later
      // ones five.
      if (i % kAtOnce == 0) co_await NextFrame();
    }
    // Stored only when nothing was found, so content with mistakes is checked again at the next
    // start.
    if (EndCheck(mistakes) == 0) Settings::SetText("checked_content", now);
  }
};
REGISTER(ContentCheck)

}

int CheckContent() {
  std::set<std::string> mistakes; // those that heirs repeat are told once
  for (const std::string& name : AllTemplates()) Check(name, Templates::Get(name), mistakes);
  return EndCheck(mistakes);
}
