#pragma once

#include <memory>
#include <string>

#include "core/BigNumber.h"
#include "engine/Component.h"

struct BuffInfo;
struct CharacterInfo;
struct Telegram;

enum class IngameType { ALLIANCE, ENEMY, BULLET, ITEM, MAIN_FIGHTER, DUMMY_TARGET, PET, SATELLITE };

// What can be hit.
class ITakenDamage {
 public:
  virtual ~ITakenDamage() = default;
  // `info` says what kind of hit it was: "" for a plain one, or "crit", "dead", "maxHP".
  virtual void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) = 0;
  virtual void OnHit(const BigNumber& damage) = 0;
  virtual int AddBuff(const std::shared_ptr<BuffInfo>& buff) = 0; // gives the id under which it is held
  virtual int GetSubType() = 0;                                   // its meaning belongs to the class
};

// Everything that takes part in a battle: ships and their parts, enemies, bullets, pickups.
class IngameObject : public Component, public ITakenDamage {
 public:
  FIELDS(Component, m_IngameType, IsHideOnRadar)

  virtual void Init() {}
  virtual bool HandleMessage(const Telegram& message) { return false; }
  virtual void RegisterInScene(); // takes an entity id, with which the registry knows the object
  virtual void Reset() {}
  virtual bool IsDead() { return true; }
  void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) override {}
  void OnHit(const BigNumber& damage) override {}
  int AddBuff(const std::shared_ptr<BuffInfo>& buff) override { return 0; }
  virtual bool IsDeactive(); // not active in its scene
  virtual const CharacterInfo* GetCharacterInfo() { return nullptr; }
  virtual bool IsOutCamera(); // outside the view, or exactly on its edge
  int GetSubType() override { return -1; }

  void UnregisterInScene();
  int ID() const { return m_ID; }
  ::IngameType IngameType() const { return m_IngameType; }
  void SetIngameType(::IngameType type);
  const BigNumber& GetMaxHP() const { return m_MaxHp; }
  const BigNumber& GetHP() const { return m_HP; }
  double GetCurrentHpPercentage() const;

  bool IsHideOnRadar = false;  // no target query finds it
  bool IsInSideCamera = false; // has come into view

 protected:
  friend class IngameEntityManager;
  int m_ID = 0; // the entity id; of a ship's part, its catalogue id
  BigNumber m_MaxHp, m_HP;

 private:
  ::IngameType m_IngameType{}; // the registry sorts by it
};

// A target that never dies.
class DummyTarget : public IngameObject {
 public:
  FIELDS(IngameObject)
  void Created() override;
  bool IsDead() override { return false; }
};
