/*
 * Checks the pools that lend out objects made from templates and take them back for later use.
 * Objects are spawned and returned in various orders, and the tests look at identity, at the
 * number in the name, which shows whether an object is new, and at the count of those waiting.
 */
#include <gtest/gtest.h>

#include "core/SpriteManager.h"
#include "engine/App.h"
#include "engine/Register.h"

namespace {

class PoolTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Open({.hasWindow = false});
    Templates::Add("Spark", Data::Table{{"scale", Data::List{1.0, 1.0}}});
  }
  // The pools are emptied while the app is still open.
  void TearDown() override {
    SimplePool::Release();
    App::Close();
  }
};

TEST_F(PoolTest, LastReturnedIsFirstUsed) {
  Object* first = SpriteManager::SpawnPool("Spark");
  Object* second = SpriteManager::SpawnPool("Spark");
  EXPECT_EQ(first->Name(), "Spark (1)");
  EXPECT_EQ(second->Name(), "Spark (2)");
  SpriteManager::DespawnPool(second);
  // Returned last, so it lies on top and goes out next, although it was made first.
  SpriteManager::DespawnPool(first);
  EXPECT_FALSE(first->IsActive());
  EXPECT_EQ(SpriteManager::SpawnPool("Spark"), first);
  EXPECT_TRUE(first->IsActive());
  EXPECT_EQ(SpriteManager::SpawnPool("Unheard of"), nullptr);
}

// Two owners of one object would fly it to two places.
TEST_F(PoolTest, ASecondReturnIsIgnored) {
  Object* spark = SpriteManager::SpawnPool("Spark");
  SpriteManager::DespawnPool(spark);
  SpriteManager::DespawnPool(spark);
  EXPECT_EQ(SimplePool::GetPoolingObjectCount("Spark"), 1);
  // One spark waits, so the second call must make a new one; a double entry would hand out the
  // same object twice.
  EXPECT_NE(SpriteManager::SpawnPool("Spark"), SpriteManager::SpawnPool("Spark"));
}

TEST_F(PoolTest, NeverHandsOutWhatIsGone) {
  Object* parent = Object::Make("Ship");
  Object* spark = SpriteManager::SpawnPool("Spark");
  // As a child, the waiting spark dies with its parent, and the pool must pass over it and build
  // number 2.
  spark->SetParent(parent);
  SpriteManager::DespawnPool(spark);
  parent->Destroy();
  App::Step(false);
  Object* next = SpriteManager::SpawnPool("Spark");
  ASSERT_TRUE(next);
  EXPECT_EQ(next->Name(), "Spark (2)");
  EXPECT_EQ(next->Parent(), nullptr);
}

TEST_F(PoolTest, WhatComesBackToAReleasedPoolGoesWithIt) {
  const Ref<Object> spark = SpriteManager::SpawnPool("Spark");
  SpriteManager::ReleasePools("Spark");
  // Releasing spares what is in use; the Ref turns false only once the object is gone, here on its
  // return.
  EXPECT_TRUE(spark);
  SpriteManager::DespawnPool(spark.Get());
  EXPECT_FALSE(spark);
}

TEST_F(PoolTest, PreloadAndClampCountWhatWaits) {
  const Template spark("Spark");
  SimplePool::Preload(spark, 8, "Spark");
  // Preload fills up to a number instead of adding: 8 already wait, so asking for 5 makes none.
  SimplePool::Preload(spark, 5, "Spark");
  EXPECT_EQ(SimplePool::GetPoolingObjectCount("Spark"), 8);
  SimplePool::ClampPools("Spark", 3);
  SimplePool::ClampPools("Unheard of", 3);
  EXPECT_EQ(SimplePool::GetPoolingObjectCount("Spark"), 3);

  Ref<Object> alien = Object::Make("From no pool");
  // An object that no pool made is destroyed on return.
  SimplePool::Despawn(alien.Get());
  EXPECT_FALSE(alien);
}

}
