#pragma once

#include <string>

class Fighter;
class GameManager;
class PlayerProfile;
class TutorialManager;

// Short names for what sources all over the game ask again and again.
GameManager& Hub(); // only while the game runs
PlayerProfile& Profile();
Fighter* Ship(); // the player's; null outside a fight
TutorialManager& Tutorials();
const std::string& GameText(int id);
