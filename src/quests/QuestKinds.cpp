/*
 * Defines how quests count, finish, pay and lead the player to where they can be done. The table
 * kKinds holds one row for each kind, and BaseQuest looks its row up by id whenever behaviour
 * depends on the kind. An event enters through onNotify, which judges its value by the row's Count
 * and in most cases passes a number to OnCollect; that updates the count, marks success and writes
 * the quest back to the profile. Targets come from the row's functions too, for main quests by
 * quest level and for others by the player's level.
 */
#include <charconv>

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/ToInt.h"
#include "data/GameData.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Quest.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PanelMainMenu.h"
#include "ui/menus/UIMainControlButton.h"
#include "ui/menus/UISelectPlayModeController.h"

namespace {

int Parameter(const Quest& quest, size_t index) {
  // A missing parameter reads as 0, so quests saved with a shorter list don't read past its end.
  return index < quest.subParameters.size() ? quest.subParameters[index] : 0;
}

// How a kind counts an event's value.
enum class Count {
  VALUE,     // adds it
  ONE,       // adds 1, whatever it says
  SAME_TYPE, // adds 1 when it is the quest's booster
  IN_RANGE,  // adds 1 when the level lies in the quest's range
  BEST       // keeps the highest, also beyond the target
};

// Single precision throughout: the targets of saved quests were reckoned so.
float RankFactor(int rank) { return rank == 3 ? 2.0f : rank == 2 ? 1.5f : 1.0f; }
// Ranks other than 2 and 3 count as normal, as in RankFactor.
int ByRank(int rank, int crazy, int hard, int normal) { return rank == 3 ? crazy : rank == 2 ? hard : normal; }

// Grows by `step` with each five levels from `start` on.
int Stairs(int level, int start, int step, int first) {
  // The division drops the remainder, so the first rise comes five levels after `start`. With
  // start 10, step 10 and first 10, levels up to 14 give 10, level 15 gives 20 and level 22 gives
  // 12 / 5 * 10 + 10 = 30.
  return level >= start ? (level - start) / 5 * step + first : first;
}
int Scaled(int target, int rank) { return ToInt(float(target) * RankFactor(rank)); }

// Level 9 gives 5, level 10 already 6, and level 25 gives 7, which rank 3 doubles to 14.
int BoostersByLevel(int level, int rank) { return Scaled(level >= 10 ? level / 10 + 5 : 5, rank); }
int ToughEnemiesByLevel(int level, int rank) { return Scaled(Stairs(level, 10, 10, 10), rank); }
// Stays at 100 up to level 104; level 110 gives 10 / 5 * 100 + 100 = 300, before the rank's
// factor.
int ManyByLevel(int level, int rank) { return Scaled(Stairs(level, 100, 100, 100), rank); }
int OneByLevel(int, int) { return 1; }

int EndlessGamesFor(int target, int rank, int level) {
  // Adds to the target instead of multiplying it. At level 100 a target of 2 becomes 2 + 4 = 6 for
  // rank 1 and 2 + 5 = 7 for ranks 2 and 3; another rank adds 1 at each level.
  return target + (rank == 1 ? level / 30 + 1 : rank == 2 || rank == 3 ? level / 25 + 1 : 1);
}

void CloseTopPopup() {
  if (UICanvas* top = GUIManager::Instance()->GetCurrentPopup()) top->OnClose();
}

void ChangeMode(PlayMode mode, void (UISelectPlayModeController::*change)()) {
  // Refuses before closing anything, so the player keeps the popup he came from when the mode is
  // still locked.
  if (!ModeOf(mode).IsOpen()) return RefuseUntilLevel(ModeOf(mode).opensAfter);
  CloseTopPopup();
  PanelMainMenu* menu = GUIManager::Instance()->GetPanelMainMenu();
  auto* modes = menu ? menu->GetInChildren<UISelectPlayModeController>() : nullptr;
  if (modes) (modes->*change)();
}

void GoToEndless(const BaseQuest&) {
  ChangeMode(PlayMode::PM_ENDLESS, &UISelectPlayModeController::OnChangeToEndlessMode);
}
void GoToPvP(const BaseQuest&) { ChangeMode(PlayMode::PM_PVP, &UISelectPlayModeController::OnChangeToPvPMode); }
void GoToLevel(const BaseQuest& quest) {
  // The level before the target has to be passed first, hence the 1 less in the refusal.
  if (!Profile().IsGoodToPlayLevel(quest.targetNumber)) return RefuseUntilLevel(quest.targetNumber - 1);
  CloseTopPopup();
  // Level and mode are set before the menu is told to play, since OnPlayCampaignMode gets neither
  // as an argument.
  Profile().SetSelectedLevel(quest.targetNumber);
  Profile().SetPlayMode(PlayMode::PM_CAMPAIGN);
  if (PanelMainMenu* menu = GUIManager::Instance()->GetPanelMainMenu()) menu->OnPlayCampaignMode();
}
void GoToWheel(const BaseQuest&) {
  // Has to come first: after OpenPopup the wheel itself could be the top popup and be closed
  // again.
  CloseTopPopup();
  OpenPopup(UIID::POPUP_BOXnSPIN, 1); // the wheel's tab
}
void GoToUpgrades(const BaseQuest& quest) {
  // The three upgrade kinds stand side by side in kKinds, so their distance from the first, plus
  // 1, gives 1, 2 or 3 for OnSelectUpgrade.
  CloseTopPopup();
  Object* bar = GUIManager::Instance()->m_PanelMainButton.Get();
  if (auto* buttons = bar ? bar->Get<UIMainControlButton>() : nullptr)
    buttons->OnSelectUpgrade(quest.id - Quest_UpgradeMainShip + 1);
}

// One row of the table. A null function means that the kind has no such rule: the target stays as
// it is, or there is nowhere to go.
struct Kind {
  MissionTargetID event;
  int text;
  Count count = Count::VALUE;
  int (*targetByLevel)(int mainQuestLevel, int rank) = nullptr; // of main quests
  // Whole-number division makes the factor rise in steps: for DESTROY_ENEMY a target of 100 at
  // level 20 becomes 100 * (300 / 100 + 1) = 400.
  int (*rescaled)(int target, int rank, int level) = nullptr;   // by the player's level
  void (*go)(const BaseQuest& quest) = nullptr;
};

using enum MissionTargetID;

// In the order of QuestKind.
const Kind kKinds[] = {
    {DESTROY_ENEMY, 191, Count::VALUE, [](int level, int rank) { return Scaled(Stairs(level, 10, 100, 100), rank); },
     [](int target, int, int level) { return ToInt(float(target) * float(level * 15 / 100 + 1)); }},
    {DESTROY_BOSS, 197, Count::VALUE, [](int level, int rank) { return Scaled(Stairs(level, 10, 2, 4), rank); },
     [](int target, int, int level) { return target * level; }},
    {PASSED_LEVEL, 192, Count::IN_RANGE},
    {USE_BOOSTER, 193, Count::SAME_TYPE, BoostersByLevel,
     [](int target, int, int level) { return target * (level / 20 + 1); }},
    {USE_SUPERBOOSTER, 194, Count::SAME_TYPE, BoostersByLevel,
     [](int target, int, int level) { return target * (level / 15 + 1); }},
    {PLAY_ENDLESS, 195, Count::VALUE, nullptr, EndlessGamesFor, GoToEndless},
    {DESTROY_ENDLESSMODE_ENEMY, 196, Count::BEST, [](int level, int) { return Stairs(level, 10, 100, 100); },
     [](int target, int, int level) { return ToInt(float(target * (level / 25 + 1)) * 0.5f); }, GoToEndless},
    {UPGRADE_MAINSHIP, 227, Count::ONE, nullptr, nullptr, GoToUpgrades},
    {UPGRADE_SUBSHIP, 228, Count::ONE, nullptr, nullptr, GoToUpgrades},
    {UPGRADE_COREPOWER, 229, Count::ONE, nullptr, nullptr, GoToUpgrades},
    {DESTROY_MEDIUM, 288, Count::VALUE, ToughEnemiesByLevel},
    {DESTROY_SMALL, 287, Count::VALUE, ManyByLevel},
    {PASSED_ONE_LEVEL, 289, Count::VALUE, [](int, int) { return Profile().GetLevelPass() + 1; }, nullptr, GoToLevel},
    {PLAY_PVP, 290, Count::VALUE, [](int, int rank) { return ByRank(rank, 15, 8, 3); }, nullptr, GoToPvP},
    {DESTROY_TOWER, 1400, Count::VALUE, ToughEnemiesByLevel},
    {WATCH_VIDEO, 386, Count::VALUE, OneByLevel},
    {WIN_PVP, 599, Count::VALUE, [](int, int rank) { return ByRank(rank, 10, 5, 3); }, nullptr, GoToPvP},
    {SPIN, 602, Count::VALUE, ManyByLevel, nullptr, GoToWheel},
    {KILL_BOSS_CHALLENGE, 386, Count::VALUE, OneByLevel},
};

// Ids start at 1 and the array at 0. An id outside the table gives null, which callers must
// expect.
const Kind* KindOf(int id) { return id >= 1 && id <= int(std::size(kKinds)) ? &kKinds[id - 1] : nullptr; }

// A text that is no whole number counts as nothing.
std::optional<int> NumberIn(const std::string& info) {
  int value = 0;
  const auto [end, error] = std::from_chars(info.data(), info.data() + info.size(), value);
  // Parsing stops without an error at the first character that is no digit, so "12a" is caught by
  // the check of `end`; an empty text is an error in itself.
  if (error != std::errc() || end != info.data() + info.size()) return {};
  return value;
}

}

void Quest::OnCollect(int num) {
  // Added in 64 bits so that a huge value can't overflow before it is cut to the target: 95 + 10
  // of 100 gives 100. A negative target counts as 0, because clamp needs its lower bound not to
  // exceed the upper.
  collected = int(std::clamp<int64_t>(int64_t{collected} + num, 0, std::max(0, targetNumber)));
}
int Quest::GetRewardAmount() const { return rewards ? rewards->GetAmount() : 0; }
std::string Quest::GetProgressString() const { return Format("{0}/{1}", collected, targetNumber); }
// A target of 0 counts as done, which also avoids dividing by zero.
double Quest::GetProgress() const { return targetNumber ? double(collected) / targetNumber : 1; }

BaseQuest::BaseQuest(int kind, int target, int difficulty, std::vector<int> parameters) {
  id = kind;
  rank = difficulty;
  targetNumber = target;
  subParameters = std::move(parameters);
  // With an unknown kind, targetID and descriptionID keep their defaults.
  if (const Kind* row = KindOf(kind)) {
    targetID = row->event;
    descriptionID = row->text;
  }
}

void BaseQuest::onNotify(MissionTargetID event, const std::string& info) {
  if (isSuccess || event != targetID) return;
  const Kind* kind = KindOf(id);
  const Count count = kind ? kind->count : Count::VALUE;
  // Decided before the text is read, since these events count even when it holds no number.
  if (count == Count::ONE) return OnCollect(1);
  const std::optional<int> value = NumberIn(info);
  if (!value) return;
  switch (count) {
    case Count::SAME_TYPE:
      if (*value == Parameter(*this, 0)) OnCollect(1);
      break;
    case Count::IN_RANGE:
      if (*value >= Parameter(*this, 0) && *value <= Parameter(*this, 1)) OnCollect(1);
      break;
    // Assigned directly, because OnCollect would add the value up and cut it at the target.
    case Count::BEST: collected = std::max(collected, *value); break;
    default: OnCollect(*value);
  }
}

void BaseQuest::OnCollect(int num) {
  // A completed quest takes no more, so it is neither announced nor saved again.
  if (IsCompleted()) return;
  Quest::OnCollect(num);
  if (IsCompleted()) isSuccess = true;
  if (questType != QuestType::DAILY_QUEST && IsJustFinished()) EventManager::TriggerEvent("QuestJustFinished");
  // Store follows the change of isSuccess, so a copy put into the profile's list carries it;
  // saving comes last to include that copy.
  Store();
  Profile().SaveCounters();
}

// The managers hold the same objects as the profile, unless its list was replaced meanwhile.
void BaseQuest::Store() {
  PlayerProfile& profile = Profile();
  QuestList& quests = questType == QuestType::MAIN_QUEST    ? profile.GetMainQuests()
                      : questType == QuestType::DAILY_QUEST ? profile.GetDailyQuests()
                                                            : profile.GetRookieQuest();
  // inUserID is the index in the list of the quest's own type. Nothing is written when it lies
  // outside, or when the slot already holds this very object.
  if (inUserID < 0 || inUserID >= int(quests.size()) || quests[inUserID].get() == this) return;
  quests[inUserID] = std::make_shared<BaseQuest>(*this);
}

void BaseQuest::Claim() {
  // Set first, so that the copies made below are marked as claimed. The reward itself isn't paid
  // here; that is up to the caller.
  isClaimed = true;
  if (questType == QuestType::MAIN_QUEST) Profile().OnClaimMainQuest(std::make_shared<BaseQuest>(*this));
  Store();
  Profile().SaveDataToLocal(false);
}

std::string BaseQuest::GetDescription() const {
  const Kind* kind = KindOf(id);
  if (!kind) return Quest::GetDescription();
  const std::string& text = GameData::GetGameTextByID(kind->text); // saved quests may have an older one
  if (targetID == MissionTargetID::WATCH_VIDEO || targetID == MissionTargetID::KILL_BOSS_CHALLENGE) return text;
  // {0} in the text is the target, {1} and {2} are the first two parameters, such as the ends of a
  // level range.
  return Format(text, targetNumber, Parameter(*this, 0), Parameter(*this, 1));
}

int BaseQuest::GetRewardAmount() const {
  if (!rewards) return 0;
  // Kept in 64 bits through the multiplications and cut to the range of int at the end.
  int64_t amount = rewards->GetAmount();
  const int passed = Profile().GetLevelPass();
  if (questType == QuestType::DAILY_QUEST) {
    if (rewards->item == Item::GOLD)
      amount *= int64_t{1} + ToInt(passed / ProfileManager::Instance()->m_DailyQuestGold_K);
    // Daily boxes grow with each 50 levels passed: at 120 levels the factor is 120 / 50 + 1 = 3.
    if (rewards->item == Item::NORMAL_BOX) amount *= passed / 50 + 1;
  }
  if (rewards->item == Item::EPIC_BOX) amount = std::clamp<int64_t>(amount, 1, 3);
  if (rewards->item == Item::NORMAL_BOX) amount = std::clamp<int64_t>(amount, 1, 11);
  // The bonus comes after the limits and may exceed them: 11 boxes with 20 percent give 11 + 2 =
  // 13.
  if (bonusPercent >= 1) amount += amount * bonusPercent / 100;
  return int(std::min<int64_t>(amount, INT32_MAX));
}

// A level that is passed already counts, whenever the quest was given.
bool BaseQuest::IsCompleted() const {
  return id == Quest_PassOneLevel ? Profile().GetLevelPass() >= targetNumber : collected >= targetNumber;
}
// Passing a level is all or nothing, so the bar shows 0 or 1; `collected` and the level's number
// would mislead here.
double BaseQuest::GetProgress() const { return id == Quest_PassOneLevel ? IsCompleted() : Quest::GetProgress(); }
std::string BaseQuest::GetProgressString() const {
  if (id == Quest_PassOneLevel) return IsCompleted() ? "1/1" : "0/1";
  return Quest::GetProgressString();
}

bool BaseQuest::CanGo() const {
  const Kind* kind = KindOf(id);
  return kind && kind->go;
}

void BaseQuest::Go() {
  if (const Kind* kind = KindOf(id); kind && kind->go) kind->go(*this);
}

void BaseQuest::UpdateRequireByLevel(int playerLevel) {
  // Works on the current target and overwrites it, so a second call scales the scaled number
  // again. Call it once for a freshly made quest.
  if (const Kind* kind = KindOf(id); kind && kind->rescaled)
    targetNumber = kind->rescaled(targetNumber, rank, playerLevel);
}

int BaseQuest::GetTargetByLevel(int mainQuestLevel) const {
  const Kind* kind = KindOf(id);
  // PASSED_ONE_LEVEL ignores the quest level and asks for the first level beyond those passed.
  return kind && kind->targetByLevel ? kind->targetByLevel(mainQuestLevel, rank) : targetNumber;
}

void BaseQuest::GenerateMainQuestByLevel(int mainQuestLevel) {
  level = mainQuestLevel;
  targetNumber = GetTargetByLevel(mainQuestLevel);
}
