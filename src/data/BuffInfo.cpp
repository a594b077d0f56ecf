/*
 * Numbers each buff as it starts and counts its seconds down.
 */
#include "data/BuffInfo.h"

#include "combat/entities/IngameObject.h"
#include "engine/Time.h"

int BuffInfo::m_NextID = 0;

void BuffInfo::Init(BuffTypeID type, float value, float time, bool isPermanent, bool isLinked) {
  // A buff that is started again gets a new number, not its old one.
  m_ID = m_NextID++;
  m_BuffTypeID = type;
  m_Value = value;
  m_AffectedTime = time;
  IsPernamentBuff = isPermanent;
  isLinkedBuff = isLinked;
}

void BuffInfo::Update() {
  if (m_AffectedTime > 0) m_AffectedTime -= float(Time::Delta);
}

void BuffInfo::SetOwner(IngameObject* owner) { m_Owner = owner; }

bool BuffInfo::IsOwnerDeactive() const { return !m_Owner || m_Owner->IsDeactive(); }
