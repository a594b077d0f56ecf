/*
 * Runs the tutorial steps and remembers in the local settings which ones have been seen.
 * TriggerTutorial is the entry: the two helper steps check their key, mark it and then show
 * themselves, while the other steps act at once. Passed levels also count as having seen a helper,
 * whatever the key says. The gates for play modes are not decided here but passed on to the mode's
 * own IsOpen.
 */
#include "ui/base/TutorialManager.h"

#include "combat/entities/IngameObject.h"
#include "combat/entities/MessageDispatcher.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProgress.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupTutorial.h"
#include "ui/play/PanelIngame.h"

REGISTER(TutorialManager)

namespace {

constexpr const char* kDemoPassed = "key_tutorial_demo";

// A device that never had a new player counts as having seen every helper.
bool IsShown(const char* key) { return Settings::GetInt(key, 1) == 1; }

// Shows a text of the tutorial popup. The callback goes to the popup as it is, while afterShowText
// is wrapped so that the popup closes first. Without a root or a popup neither of them is called.
void ShowDialog(int textID, std::function<void()> callback, std::function<void()> afterShowText) {
  GUIManager* root = GUIManager::Instance();
  auto* dialog = root ? root->Get<PopupTutorial>(UIID::Tutorial) : nullptr;
  if (!dialog) return;
  // Holds a Ref and not the bare pointer, because the popup may be destroyed before this runs.
  auto close = [dialog = Ref<PopupTutorial>(dialog), afterShowText = std::move(afterShowText)] {
    if (dialog) dialog->OnClose();
    if (afterShowText) afterShowText();
  };
  dialog->SetTutorial(GameText(textID), false, std::move(callback), std::move(close), 1);
  root->ShowUIPopup(dialog, true);
}

void ShowTinyShips() {
  MessageDispatcher* dispatcher = MessageDispatcher::Instance();
  dispatcher->DispatchMessage(IngameType::MAIN_FIGHTER, MessageTypes::Msg_ActiveAppearTinyEffect);
  dispatcher->DispatchMessage(IngameType::ALLIANCE, MessageTypes::Msg_MoveIn);
  ShowDialog(392, {}, {});
}

void ShowPowerCore() {
  // Asks for the panel at each call, since the dialog may end when the panel no longer exists.
  const auto activate = [](bool isActive) {
    if (PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) panel->ActivePowerCoreTutorial(isActive);
  };
  activate(true);
  if (PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) panel->ShowSkillButton(true);
  const auto end = [activate] { activate(false); };
  // The same end is given to both ways out of the dialog, so the panel leaves its tutorial state
  // whichever one runs.
  ShowDialog(393, end, end);
}

}

bool TutorialManager::IsGoodToUnlockEndlessMode() const { return ModeOf(PlayMode::PM_ENDLESS).IsOpen(); }
bool TutorialManager::IsGoodToUnlockPvPMode() const { return ModeOf(PlayMode::PM_PVP).IsOpen(); }
bool TutorialManager::IsGoodToUnlockBossMode() const { return ModeOf(PlayMode::PM_BOSS_EVENT).IsOpen(); }
bool TutorialManager::IsGoodToUnlockChallengeMode() const { return ModeOf(PlayMode::PM_BOSS_MODE).IsOpen(); }
bool TutorialManager::IsGoodToUnlockArenaMode() const { return ModeOf(PlayMode::PM_PVP_ARENA).IsOpen(); }
bool TutorialManager::IsGoodToUnlockCoopMode() const { return ModeOf(PlayMode::PM_COOP).IsOpen(); }

int TutorialManager::LevelsPassed() { return MyProgress().GetLevelPass(); }

bool TutorialManager::IsShownTinyShipHelper() const {
  // The helper still has to be shown only if the key is stored with a value other than 1 and no
  // level has been passed.
  return IsShown(GameData::key_tiny_ship_helper) || LevelsPassed() > 0;
}
bool TutorialManager::IsShownPowerCoreHelper() const {
  return IsShown(GameData::key_power_core_helper) || LevelsPassed() > 0;
}
bool TutorialManager::IsShowPartItemHelper() const {
  // Allows one level more than the other two helpers: after the first passed level this step can
  // still be due.
  return IsShown(GameData::key_part_item_helper) || LevelsPassed() > 1;
}
bool TutorialManager::IsPassedDemoTutorial() const { return LevelsPassed() >= 1 || Settings::GetInt(kDemoPassed) != 0; }

void TutorialManager::MarkShowTinyShipHelper() { Settings::SetInt(GameData::key_tiny_ship_helper, 1); }
void TutorialManager::MarkShowPowerCoreHelper() { Settings::SetInt(GameData::key_power_core_helper, 1); }
void TutorialManager::MarkShowPartItemHelper() { Settings::SetInt(GameData::key_part_item_helper, 1); }
void TutorialManager::PassDemoTutorial() { Settings::SetInt(kDemoPassed, 1); }

void TutorialManager::TriggerTutorial(TutorialType tt) {
  switch (tt) {
    case TutorialType::TINY_HELPER:
      if (IsShownTinyShipHelper()) return;
      // Marked before it is shown, so a second trigger during the dialog does nothing.
      MarkShowTinyShipHelper();
      return ShowTinyShips();
    case TutorialType::POWER_CORE_HELPER:
      if (IsShownPowerCoreHelper()) return;
      MarkShowPowerCoreHelper();
      return ShowPowerCore();
    // Neither checks nor marks its key, so a caller that wants it only once has to use
    // IsShowPartItemHelper and MarkShowPartItemHelper.
    case TutorialType::PART_ITEM: return ShowDialog(394, {}, {});
    // Slows the game to a tenth of its speed. Nothing in this class sets it back.
    case TutorialType::SHIELD_ACTIVE: Time::Scale = 0.1; return;
    case TutorialType::BOOM_ACTIVE:
      if (PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) panel->TriggerTurorialBoomActive(true);
      return;
    case TutorialType::NONE: return;
  }
}

void TutorialManager::ShowPartItemTutorialHelper() {
  After(0.02, [this] { TriggerTutorial(TutorialType::PART_ITEM); });
}
