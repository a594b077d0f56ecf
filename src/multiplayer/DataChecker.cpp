#include "multiplayer/DataChecker.h"

#include "engine/Controls.h"
#include "engine/Register.h"
#include "profile/ProfileManager.h"

REGISTER(DataChecker)

void DataChecker::Enabled() {
  const ProfileManager& player = *ProfileManager::Instance();
  Get<Button>()->IsInteractable = isGold ? player.IsEnoughGold(amount) : player.IsEnoughGem(amount);
}
