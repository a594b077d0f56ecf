/*
 * Runs the reminder to upgrade before a level, and the popup that ends the demo flight. Each
 * answer to the reminder closes it first and then acts, and a press while it is closing is
 * ignored.
 */
#include "ui/play/PopupUpgradeRemind.h"

#include "core/EventManager.h"
#include "data/PartType.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerProgress.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupUpgradeRemind)
REGISTER(PopupEarning)

namespace {

// How firmly the player waves the reminder off. One showing is enough to end it.
constexpr int kShown = 2, kContinued = 3, kCancelled = 1;

// The amounts add up: a showing followed by going on makes 5, by cancelling 3, and by upgrading
// stays at 2.
void Remember(int amount) { MyProgress().AddSuggestSkipTime(amount); }

Picture PictureOf(PartType type) {
  const PlayerMachines& profile = MyMachines();
  const int id = profile.GetUsingPartID(type);
  return Hub().GetUIDeviceSprite(id, profile.GetMachineRankByID(id, type), profile.GetPartLevelByID(id, type), type);
}

}

void PopupUpgradeRemind::Setup(int level) {
  m_SelectedLevel = level;
  m_ImageMainShip->SetPicture(PictureOf(PartType::MAIN));
  // There is one wingman part in use, so all these images get the same picture.
  for (const Ref<Image>& image : m_ImageSubShips) image->SetPicture(PictureOf(PartType::SUB));
  Remember(kShown);
}

void PopupUpgradeRemind::OnContinuePlay() {
  if (IsClosing) return;
  OnClose();
  // The start of the level is left to whoever listens to this event.
  EventManager::TriggerEvent("PlayLevel");
  Remember(kContinued);
}

void PopupUpgradeRemind::OnUpgrade() {
  if (IsClosing) return;
  OnClose();
  OpenHangar();
}

void PopupUpgradeRemind::OnCancel() {
  if (IsClosing) return;
  OnClose();
  Remember(kCancelled);
}

void PopupEarning::OnOk() { Hub().OnHome({}, false); }
