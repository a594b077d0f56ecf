#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/Component.h"
#include "engine/Template.h"

template <class T>
const ClassInfo& ClassOf(); // engine/Register.h

// A thing in a scene: a name, a place, children and components. Made from a template, by Copy, or empty.
class Object final : public Tracked {
 public:
  static Object* Make(std::string_view name, Object* parent = nullptr);
  // A duplicate of a live object and its children, last beside it unless a parent is named.
  static Object* Copy(const Object& source, Object* parent = nullptr);
  // At the end of the step, or later in game time; from the call on every Ref to it is empty.
  void Destroy();
  void DestroyAfter(double seconds);

  const std::string& Name() const { return m_Name; }
  void SetName(std::string_view name) { m_Name = name; }
  const std::string& Tag() const { return m_Tag; }
  void SetTag(std::string_view tag) { m_Tag = tag; }
  int Layer() const { return m_Layer; }
  void SetLayer(int layer);

  Object* Parent() const { return m_Parent; }
  Object* Root();
  // Keeps the place in the world, or the local one when told so.
  void SetParent(Object* parent, bool keepsWorldPlace = true);
  const std::vector<Object*>& Children() const { return m_Children; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index); // later siblings are drawn above earlier ones
  // A descendant by name, or by a path such as "Content/Title"; null when there is none.
  Object* Find(std::string_view name) const;

  bool IsSelfActive() const { return m_IsSelfActive; }
  bool IsActive() const { return m_IsActive; } // in the hierarchy
  void SetActive(bool isActive);
  // Survives scene changes; only for roots.
  void KeepAcrossScenes();

  Vec2 Position() const { return m_Parent ? m_Parent->ToWorld(m_Position) : m_Position; }
  void SetPosition(Vec2 position);
  Vec2 LocalPosition() const { return m_Position; }
  void SetLocalPosition(Vec2 position) { m_Position = position; }
  double Angle() const { return m_Parent ? WorldAngle() : m_Angle; }
  void SetAngle(double degrees);
  double LocalAngle() const { return m_Angle; }
  void SetLocalAngle(double degrees) { m_Angle = degrees; }
  Vec2 Scale() const; // in the world
  Vec2 LocalScale() const { return m_Scale; }
  void SetLocalScale(Vec2 scale) { m_Scale = scale; }
  void SetLocalScale(double scale) { SetLocalScale({scale, scale}); }
  Vec2 Up() const { return Vec2::FromAngle(Angle()); }
  Vec2 Right() const { return Up().Rotated(-90); }
  Vec2 ToWorld(Vec2 local) const;
  Vec2 ToLocal(Vec2 world) const;
  void Translate(Vec2 way) { SetPosition(Position() + way); }
  void Rotate(double degrees) { SetLocalAngle(m_Angle + degrees); }

  const std::vector<std::unique_ptr<Component>>& Components() const { return m_Components; }
  template <class T>
  T* Get() const {
    for (const auto& component : m_Components)
      if (T* found = component->As<T>()) return found;
    return m_IsPlaceholder ? dynamic_cast<T*>(PlaceholderPart(typeid(T))) : nullptr;
  }
  template <class T>
  T* GetInChildren(bool includesInactive = true) const { // itself first
    if (T* found = Get<T>()) return found;
    for (Object* child : m_Children)
      if (includesInactive || child->m_IsSelfActive)
        if (T* found = child->GetInChildren<T>(includesInactive)) return found;
    return nullptr;
  }
  template <class T>
  T* GetInParents() const { // itself first
    for (const Object* object = this; object; object = object->m_Parent)
      if (T* found = object->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllInChildren(bool includesInactive = true) const {
    std::vector<T*> found;
    Collect(found, includesInactive);
    return found;
  }
  template <class T>
  T* Add() {
    return static_cast<T*>(Add(ClassOf<T>()));
  }
  Component* Add(const ClassInfo& info);
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }

  // Calls the handler of that name on every component that has one, as clips and buttons do.
  bool Call(std::string_view method, const Data& value = {});
  // Drops the routines, clips, tweens and timers of the whole tree, as a return to a pool does.
  void StopEverything();

 private:
  friend class World;
  friend class Templates;
  friend class Component;

  explicit Object(std::string_view name) : m_Name(name) {}
  ~Object() override;
  double WorldAngle() const;
  Component* PlaceholderPart(const std::type_info& type) const;
  template <class T>
  void Collect(std::vector<T*>& found, bool includesInactive) const {
    for (const auto& component : m_Components)
      if (T* match = component->As<T>()) found.push_back(match);
    for (Object* child : m_Children)
      if (includesInactive || child->m_IsSelfActive) child->Collect(found, includesInactive);
  }

  std::string m_Name, m_Tag;
  Object* m_Parent = nullptr;
  std::vector<Object*> m_Children;
  std::vector<std::unique_ptr<Component>> m_Components;
  Vec2 m_Position, m_Scale{1, 1};
  double m_Angle = 0;
  int m_Layer = 0;
  bool m_IsSelfActive = true, m_IsActive = false, m_IsAwake = false, m_IsKept = false, m_IsDestroyed = false;
  bool m_IsBeingMade = false, m_IsPlaceholder = false;
};

template <class T>
T* Component::Get() const {
  return m_Object->Get<T>();
}
template <class T>
T* Component::GetInChildren() const {
  return m_Object->GetInChildren<T>();
}
template <class T>
T* Component::GetInParents() const {
  return m_Object->GetInParents<T>();
}
