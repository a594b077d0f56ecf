/*
 * Ties a component to its object: shorthands pass straight through to the object, and named calls
 * go through the handler table of the class. The shorthands need an object, while Name and
 * IsActive also work without one.
 */
#include "engine/Component.h"

#include "engine/World.h"

Component::~Component() = default;

const std::string& Component::Name() const {
  static const std::string none = "a component without an object";
  return m_Object ? m_Object->Name() : none;
}

void Component::SetEnabled(bool isEnabled) {
  m_IsEnabled = isEnabled;
  if (m_Object) World::SetLive(*this);
}

bool Component::IsActive() const { return m_IsEnabled && m_Object && m_Object->IsActive(); }

Vec2 Component::Position() const { return m_Object->Position(); }
void Component::SetPosition(Vec2 position) { m_Object->SetPosition(position); }
double Component::Angle() const { return m_Object->Angle(); }
void Component::SetAngle(double degrees) { m_Object->SetAngle(degrees); }
void Component::SetActive(bool isActive) { m_Object->SetActive(isActive); }

bool Component::Call(std::string_view method, const Data& value) {
  if (!m_Class) return false;
  const auto handler = m_Class->handlers.find(std::string(method));
  if (handler == m_Class->handlers.end()) return false;
  Guarded(Name(), [&] { handler->second(*this, value); });
  // True says only that a handler of that name was found; the handler has no result to pass on.
  return true;
}
