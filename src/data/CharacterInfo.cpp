/*
 * Fills a catalogue row group by group, and looks up its texts and its size in GameData when they
 * are asked for.
 */
#include "data/CharacterInfo.h"

#include "data/GameData.h"

void CharacterInfo::init(int newID, std::string newName, const BigNumber& newHP, const BigNumber& newIncreaseHP,
                         Name asset, CharacterSize newSize, bool showHP) {
  id = newID;
  name = std::move(newName);
  hp = newHP;
  increaseHP = newIncreaseHP;
  assetName = asset;
  size = newSize;
  isShowHP = showHP;
}

void CharacterInfo::initMovement(float newSpeed, float newAcceleration, float newMaxSpeed) {
  speed = newSpeed;
  acceleration = newAcceleration;
  maxSpeed = newMaxSpeed;
}

void CharacterInfo::initRate(float deadRate, float damagedRate, int gold) {
  deadDropRate = deadRate;
  damagedDropRate = damagedRate;
  goldEarn = gold;
}

// Looks the text up on each call and keeps no copy; the name field plays no part in it.
const std::string& CharacterInfo::GetName() const { return GameData::GetGameTextByID(nameTextID); }
const std::string& CharacterInfo::GetDescription() const { return GameData::GetGameTextByID(descriptionTextID); }
// Turns the size class into the number that GameData holds for it.
float CharacterInfo::GetSize() const { return GameData::GetSize(size); }
