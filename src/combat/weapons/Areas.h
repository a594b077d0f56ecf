#pragma once

#include <array>

#include "combat/entities/IngameObject.h"
#include "core/BigNumber.h"
#include "engine/Component.h"
#include "engine/Picture.h"

class Line;

// Things that act on whatever touches them.

// What an exploding bullet leaves behind: hurts each thing that enters it.
class AoeExplosion : public Component {
 public:
  FIELDS(Component)
  void Setup(const BigNumber& damage, Vec2 position, ::IngameType targetType, IngameObject* ignore);
  void Destroy();
  void EachFrame() override;
  void TriggerEntered(Trigger& other) override;

 private:
  Routine ReturnToPool();

  double m_LifeTime = 0;
  ::IngameType m_TargetType{}; // whom the exploded bullet was meant for
  BigNumber m_Damage;
  Ref<IngameObject> m_IgnoreCharacter;
};

// Clears enemy bullets for a moment.
class PetClearBullet : public Component {
 public:
  FIELDS(Component)
  void Created() override;
  void TriggerEntered(Trigger& other) override;
};

// Clears enemy bullets and rockets for as long as it stands.
class ProtectZone : public Component {
 public:
  FIELDS(Component)
  void TriggerEntered(Trigger& other) override;
};

// A boss's shield: wipes out the bullets of the player's side.
class BossShield : public Component {
 public:
  FIELDS(Component)
  void TriggerEntered(Trigger& other) override;
};

// A boss part that hurts by touch.
class WeaponDamage : public Component {
 public:
  FIELDS(Component)
  void SetDamage(const BigNumber& damage) { _Damage = damage; }
  void TriggerEntered(Trigger& other) override;

 private:
  BigNumber _Damage;
};

// An impact flash that removes itself.
class MetalImpactScript : public Component {
 public:
  double despawnTime = 1, lightDuration = 0.1;
  Ref<Object> lightObject;
  FIELDS(Component, despawnTime, lightDuration, lightObject)
  void Created() override;
};

// A flickering strip of lightning between two points.
class ThunderEffect : public Component {
 public:
  FIELDS(Component, m_StartObject, m_EndObject, m_LineRenderer, m_SpriteList)
  void Created() override;
  void EachFrame() override;
  void Setup(Vec2 start, Vec2 end);
  void SetOrderLayer(const std::string& layer, int order);
  void ShowStartPoint(bool isShown);
  void ShowEndPoint(bool isShown);

 private:
  void ShowFrame(int index);

  Ref<Object> m_StartObject, m_EndObject;
  Ref<Line> m_LineRenderer;
  std::vector<Picture> m_SpriteList;
  double m_Timer = 0;
  int currentIndex = 0;
};
