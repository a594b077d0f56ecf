/*
 * Finds the rules of the mode being played and answers the questions that all modes share. The
 * profile's play mode is turned into a place in a table of constants, each defined in its mode's
 * own file. Mode() looks it up anew at each call, so a change of play mode takes effect at once.
 * ShowResult, Title and IsOpen then work from those rules alone.
 */
#include "game/modes/Mode.h"

#include "engine/Crypto.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/play/ResultPopup.h"

extern const ModeInfo kCampaignMode, kEndlessMode, kDuelMode, kEndlessEditorMode, kTrialMode, kWorldBossMode,
    kArenaMode, kChristmasMode, kBossMode, kDemoMode, kAlienMode, kCoopMode, kLostRingMode, kHalloweenMode,
    kDarkRiseMode;

namespace {

// The place in this table is the PlayMode number, so a new mode must stand at the place of its own
// number.
constexpr const ModeInfo* kModes[] = {
    // in the order of their numbers
    &kCampaignMode,  &kEndlessMode, &kDuelMode,      &kEndlessEditorMode, &kTrialMode,
    &kWorldBossMode, &kArenaMode,   &kChristmasMode, &kBossMode,          &kDemoMode,
    &kAlienMode,     &kCoopMode,    &kLostRingMode,  &kHalloweenMode,     &kDarkRiseMode,
};

}

const ModeInfo& ModeOf(PlayMode mode) {
  const size_t index = size_t(mode);
  // The cast turns a negative number into a huge one, so a single comparison catches both ends: -1
  // leads to the campaign, just as 15 does.
  return index < std::size(kModes) ? *kModes[index] : kCampaignMode; // a saved number may be anything
}

const ModeInfo& Mode() {
  const ProfileManager* service = ProfileManager::Instance();
  return service ? ModeOf(service->GetCurrentPlayMode()) : kCampaignMode;
}

void ShowResult(const LevelResult& result) {
  GUIManager* root = GUIManager::Instance();
  auto* screen = Mode().result == UIID{} ? nullptr : root->Get<ResultPopup>(Mode().result);
  // A mode without a result screen and a screen that can't be found both lead home, so the player
  // isn't left in an ended level.
  if (!screen) return Hub().OnHome({}, false);
  screen->SetupResult(result);
  root->ShowUIPopup(screen, true);
}

std::string ModeInfo::Title() const {
  const std::string text = title ? UpperCase(GameText(title)) : GameText(name);
  return number ? text + " " + std::to_string(number()) : text;
}

// With opensAfter at 10 the mode is shut at 9 passed levels and open at 10.
bool ModeInfo::IsOpen() const { return MyProgress().GetLevelPass() >= opensAfter; }
