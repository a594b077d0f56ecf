#pragma once

#include <string>
#include <string_view>

#include "engine/Vec2.h"

class CameraController;
class Fighter;
class GameManager;
class Object;
class PlayerDevices;
class PlayerDuels;
class PlayerMachines;
class PlayerOffers;
class PlayerProfile;
class PlayerProgress;
class PlayerQuests;
class PlayerSeasons;
class PlayerTimers;
class PlayerVip;
class PlayerWallet;
class TutorialManager;

// Short names for what sources all over the game ask again and again.
GameManager& Hub();       // only while the game runs
PlayerProfile& Profile(); // the whole record
Fighter* Ship();          // the player's; null outside a fight
TutorialManager& Tutorials();
const std::string& GameText(int id);

// A part of the record. Who asks no more than one or two includes only these: a new field rebuilds who includes it.
PlayerDevices& MyDevices();
PlayerDuels& MyDuels();
PlayerMachines& MyMachines();
PlayerOffers& MyOffers();
PlayerProgress& MyProgress();
PlayerQuests& MyQuests();
PlayerSeasons& MySeasons();
PlayerTimers& MyTimers();
PlayerVip& MyVip();
PlayerWallet& MyWallet();

// What a fight asks of its picture.
CameraController* BattleCamera(); // null outside a fight
bool IsInView(const Object* object);
void ShakeCamera(double force);
Object* PutEffect(std::string_view name, Vec2 position);
void PutEffect(Vec2 position, int size); // an explosion
