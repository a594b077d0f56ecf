/*
 * Forwards short calls to the hub and the player's profile, so that callers can do without those
 * larger headers. The record's parts are references into the one profile, not copies: what is
 * changed through one is changed for all.
 */
#include "game/Shortcuts.h"

#include "combat/player/Player.h"
#include "game/GameManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

// Throws instead of handing out null, so callers needn't check. The camera, effect and ship
// shortcuts go through here and throw too before the game has started.
GameManager& Hub() {
  if (GameManager* hub = GameManager::Instance()) return *hub;
  throw std::logic_error("the game hasn't started yet");
}
PlayerProfile& Profile() { return ProfileManager::MyProfile(); }
TutorialManager& Tutorials() { return *ProfileManager::Instance()->TutorialManager(); }
const std::string& GameText(int id) { return GameManager::GetGameTextByID(id); }

CameraController* BattleCamera() { return Hub().GetCameraController(); }
bool IsInView(const Object* object) { return Hub().CheckInsideCamera(object); }
void ShakeCamera(double force) { Hub().ShakeCamera(force); }
Object* PutEffect(std::string_view name, Vec2 position) { return Hub().PutEffect(name, position); }
void PutEffect(Vec2 position, int size) { Hub().PutEffect(position, size); }

PlayerDevices& MyDevices() { return Profile(); }
PlayerDuels& MyDuels() { return Profile(); }
PlayerMachines& MyMachines() { return Profile(); }
PlayerOffers& MyOffers() { return Profile(); }
PlayerProgress& MyProgress() { return Profile(); }
PlayerQuests& MyQuests() { return Profile(); }
PlayerSeasons& MySeasons() { return Profile().Seasons(); }
PlayerTimers& MyTimers() { return Profile(); }
PlayerVip& MyVip() { return Profile(); }
PlayerWallet& MyWallet() { return Profile(); }

// Without a player there is no ship to ask for.
Fighter* Ship() {
  const Player* player = Hub().GetPlayer();
  return player ? player->Fighter() : nullptr;
}
