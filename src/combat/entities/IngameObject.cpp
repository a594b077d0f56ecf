/*
 * Ties battle objects to the registry of IngameEntityManager, which finds them by m_ID and kind.
 * Registering gives an object its id, and a change of kind moves it to another map under the same
 * id.
 */
#include "combat/entities/IngameObject.h"

#include "combat/entities/IngameEntityManager.h"
#include "engine/Camera.h"
#include "engine/Object.h"
#include "engine/Register.h"

REGISTER(IngameObject)
REGISTER(DummyTarget)

void IngameObject::RegisterInScene() {
  IngameEntityManager& registry = *IngameEntityManager::Instance();
  // The old slot is found by the old id, so it must be emptied before m_ID changes, or the object
  // would stay listed under both.
  registry.RemoveEntity(this);
  m_ID = registry.TakeID();
  registry.RegisterEntity(this);
}

void IngameObject::UnregisterInScene() { IngameEntityManager::Instance()->UnregisterEntity(this); }

void IngameObject::SetIngameType(::IngameType type) {
  if (type == m_IngameType) return;
  IngameEntityManager& registry = *IngameEntityManager::Instance();
  const bool isRegistered = registry.GetEntityFromID(m_ID) == this;
  // Removal searches the map of the current kind, so it comes before the change and registration
  // after it.
  if (isRegistered) registry.RemoveEntity(this);
  m_IngameType = type;
  if (isRegistered) registry.RegisterEntity(this);
}

bool IngameObject::IsDeactive() { return !GetObject()->IsActive(); }

bool IngameObject::IsOutCamera() {
  const Vec2 view = Camera::ToView(Position());
  return view.x <= 0 || view.x >= 1 || view.y <= 0 || view.y >= 1;
}

// Without a maximum the share is 0, which avoids dividing by zero.
double IngameObject::GetCurrentHpPercentage() const { return m_MaxHp > 0 ? (m_HP / m_MaxHp).ToDouble() * 100 : 0; }

void DummyTarget::Created() {
  Init();
  RegisterInScene();
}
