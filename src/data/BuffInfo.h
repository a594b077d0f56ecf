/*
 * Holds one buff's kind, value and remaining time, together with the object it came from. Init
 * starts it, Update has to run each frame to wear it down, and IsOverTime and IsOwnerDeactive tell
 * whether it has ended.
 */
#pragma once

#include "engine/Ref.h"

class IngameObject;

enum class BuffTypeID {
  NONE,
  HP,
  DAMAGE,
  SPEED,
  ATTACK_SPEED,
  REGEN,
  TAKE_DAMAGE,
  BLOCK_CHANCE,
  CRIT_CHANCE,
  SLOW_BULLET,
  EXHAUSTED,
  LIFE_STEAL,
  SLASH_CHANCE,
  BULLET_SPEED
};

// A timed or permanent buff. A linked one ends with the object that gave it.
struct BuffInfo {
  bool IsPernamentBuff = false;
  float m_AffectedTime = 0; // seconds left

  // The time is 0 here, so IsOverTime is true from the start; check IsPernamentBuff before relying
  // on it.
  void Init(BuffTypeID type, float value, bool isLinked) { Init(type, value, 0, true, isLinked); }
  void Init(BuffTypeID type, float value, float time, bool isPermanent, bool isLinked);
  void Init(BuffTypeID type, float value, float time, bool isLinked) { Init(type, value, time, false, isLinked); }
  void Update();
  bool IsOverTime() const { return m_AffectedTime <= 0; }
  int ID() const { return m_ID; }
  BuffTypeID BuffType() const { return m_BuffTypeID; }
  float Value() const { return m_Value; }
  void SetOwner(IngameObject* owner);
  void SetOwnerID(int id) { m_OwnerID = id; }
  int GetOwnerID() const { return m_OwnerID; }
  bool IsLinkedBuff() const { return isLinkedBuff; }
  bool IsOwnerDeactive() const; // or gone

 private:
  static int m_NextID;
  int m_ID = 0;
  int m_OwnerID = 0;
  bool isLinkedBuff = false;
  Ref<IngameObject> m_Owner;
  BuffTypeID m_BuffTypeID = BuffTypeID::NONE;
  float m_Value = 0;
};
