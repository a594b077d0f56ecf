#pragma once

#include <gtest/gtest.h>

#include "Play.h"
#include "combat/entities/IngameEntityManager.h"
#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "engine/App.h"
#include "game/GameManager.h"

// Bullets and guns without a battle around them: the hub is there to be asked, and doesn't run.
class ShotTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Open({.hasWindow = false});
    Object::Make("EventManager")->Add<EventManager>();
    Object::Make("GameManager")->Add<GameManager>()->SetEnabled(false);
  }
  void TearDown() override {
    SpriteManager::ClearPools();
    IngameEntityManager::Instance()->ClearCharacterMap();
    App::Close();
  }
  static size_t BulletsInTheAir() {
    return IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET).size();
  }
};
