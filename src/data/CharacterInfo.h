#pragma once

#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "data/Name.h"

struct SkillInfo;

enum class CharacterSize { SMALL = 1, MEDIUM, LARGE };

enum class EnemyType { SMALL, TOWER, MEDIUM, BOSS, METEORITE, ALIEN };

// The catalogue's row of a main ship, a sub ship, a satellite, a drone or an enemy.
struct CharacterInfo {
  int id = 0;
  std::string name; // the designer's; players see the text of nameTextID
  BigNumber hp;
  BigNumber increaseHP;   // for each level above 1
  int value2 = 0;         // a drone's bonus
  int increaseValue2 = 0; // for each level
  int goldEarn = 0;       // of a kill
  float powerRate = 0;
  float speed = 0;
  float acceleration = 0;
  float maxSpeed = 0;
  float deadDropRate = 0; // percent
  float damagedDropRate = 0;
  Name assetName;
  bool isChangeImage = false; // the body is drawn by assetName
  bool isShowHP = false;
  bool isRotateBody = false;
  CharacterSize size = CharacterSize::SMALL;
  int descriptionTextID = 0;
  int nameTextID = 0;
  int characterType = 0; // an EnemyType
  int world = 0;
  std::vector<int> weapons; // in gun order
  std::vector<int> skillIDs;
  std::vector<const SkillInfo*> skillInfos; // null where an id has no row

  void init(int newID, std::string newName, const BigNumber& newHP, const BigNumber& newIncreaseHP, Name asset,
            CharacterSize newSize, bool showHP);
  void initMovement(float newSpeed, float newAcceleration, float newMaxSpeed);
  void initRate(float deadRate, float damagedRate, int gold);
  void initText(int nameID, int descriptionID) { nameTextID = nameID, descriptionTextID = descriptionID; }
  void initWeapon(std::vector<int> ids) { weapons = std::move(ids); }
  const std::string& GetName() const;
  const std::string& GetDescription() const;
  float GetSize() const;
  int GetWorld() const { return world; }
  EnemyType GetEnemyType() const { return static_cast<EnemyType>(characterType); }
  const std::vector<const SkillInfo*>& GetSkillInfos() const { return skillInfos; }
};
