/*
 * Lets the player switch sound, music, vibration and the way of steering. Each handler changes the
 * stored state and then calls UpdateSwitches, which redraws all the buttons from that state, so
 * the buttons hold no state of their own. The same redraw runs whenever the component is enabled.
 */
#include "ui/base/SettingSwitches.h"

#include "core/SoundManager.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(SettingSwitches)

namespace {

constexpr int kTouch = 0, kDrag = 1; // the ship follows the finger's place, or its way

}

// Each switch keeps +1 or -1.
void SettingSwitches::OnSound() {
  // Played before the flip, so that switching the sound off can still be heard.
  SoundManager::PlayButtonClick();
  Hub().SetSoundState(-Hub().GetSoundState());
  if (Hub().GetSoundState() == 1) SoundManager::PlayButtonClick(); // it can be heard again
  UpdateSwitches();
}

void SettingSwitches::OnMusic() {
  SoundManager::PlayButtonClick();
  Hub().SetMusicState(-Hub().GetMusicState());
  UpdateSwitches();
}

void SettingSwitches::OnVibrate() {
  SoundManager::PlayButtonClick();
  Hub().SetVibrateState(-Hub().GetVibrateState());
  UpdateSwitches();
}

void SettingSwitches::OnChangeMode() {
  const int mode = MyProgress().GetSelectedControlMode() == kDrag ? kTouch : kDrag;
  MyProgress().SetControlMode(mode);
  Profile().SaveDataToLocal(false);
  Hub().ChangeControlMode(mode);
  UpdateSwitches();
}

void SettingSwitches::UpdateSwitches() {
  const std::vector<Picture> switches{Picture("switch-on"), Picture("switch-off")},
      choices{Picture("btn-green"), Picture("btn-steel")};
  SetLook(m_ButtonSound, switches, Hub().GetSoundState() == 1);
  SetLook(m_ButtonMusic, switches, Hub().GetMusicState() == 1);
  SetLook(m_ButtonVibrate, switches, Hub().GetVibrateState() == 1);
  const bool isDrag = MyProgress().GetSelectedControlMode() != kTouch;
  SetLook(m_ButtonDragMode, choices, isDrag);
  SetLook(m_ButtonTouchMode, choices, !isDrag);
  // OnChangeMode flips the mode without being told which one is wanted, so the button of the
  // current mode is locked: pressing it would choose the other one.
  m_ButtonDragMode->IsInteractable = !isDrag;
  m_ButtonTouchMode->IsInteractable = isDrag;
}
