#include "game/Shortcuts.h"

#include "combat/player/Player.h"
#include "game/GameManager.h"
#include "profile/ProfileManager.h"

GameManager& Hub() {
  if (GameManager* hub = GameManager::Instance()) return *hub;
  throw std::logic_error("the game hasn't started yet");
}
PlayerProfile& Profile() { return ProfileManager::MyProfile(); }
TutorialManager& Tutorials() { return *ProfileManager::Instance()->TutorialManager(); }
const std::string& GameText(int id) { return GameManager::GetGameTextByID(id); }

Fighter* Ship() {
  const Player* player = Hub().GetPlayer();
  return player ? player->Fighter() : nullptr;
}
