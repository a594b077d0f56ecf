/*
 * Compares the price with the player's gold or gems on enabling; a later change of balance shows
 * only at the next enabling.
 */
#include "multiplayer/DataChecker.h"

#include "engine/Controls.h"
#include "engine/Register.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(DataChecker)

void DataChecker::Enabled() {
  const ProfileManager& player = *ProfileManager::Instance();
  Need<Button>(*this).IsInteractable = isGold ? player.IsEnoughGold(amount) : player.IsEnoughGem(amount);
}
