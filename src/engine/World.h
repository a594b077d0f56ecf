#pragma once

#include <span>
#include <vector>

#include "engine/Freeze.h"
#include "engine/Guard.h"
#include "engine/Register.h"

// The living objects of the engine: who is active, whose turn it is in a step, and what is to be freed.
class World {
 public:
  // Starts the life of trees whose fields are set: every Created, then every Enabled.
  static void Begin(std::span<Object* const> roots);
  // Brings an object, and all below it, to the state that its flags and its parents ask for.
  static void Refresh(Object& object);
  static void SetLive(Component& component); // Enabled or Disabled, when the state asks for it
  static void Create(Component& component);
  static void Destroy(Object& object);
  static void DestroyLater(Object& object, double seconds);

  static void RunFrames();
  static void FreeDestroyed();
  static void EndScene(bool includesKept);
  template <class Call>
  static void Tell(Call call) { // every active component
    const std::vector<Object*> roots = s_Roots;
    for (Object* root : roots)
      for (Component* component : root->GetAllInChildren<Component>(false))
        if (component->IsActive()) Guarded(component->Name(), [&] { call(*component); });
  }

  static std::vector<Object*>& Siblings(const Object* parent) {
    return parent ? const_cast<Object*>(parent)->m_Children : s_Roots;
  }
  static Object* NewObject(std::string_view name, Object* parent);
  static Component* NewComponent(Object& object, const ClassInfo& info);
  // Sets the fields that the data names, and every reference, to what they mean inside the roots' trees.
  static void Bind(Component& component, const Data& fields, std::span<Object* const> roots);
  // Stand in for what a screen's layout lacks; never active, one for each class.
  static Object* PlaceholderObject();
  static Component* Placeholder(const ClassInfo& info);
  static bool IsOnScreen(const Object& object);
  static bool IsFrozen(const Object& object) { return Freeze::IsOn() && !IsKept(object) && !IsOnScreen(object); }

 private:
  static bool IsKept(const Object& object);
  static void Wake(Object& object);
  static void SpreadActive(Object& object, bool isActive);
  static void FinishMaking(Object& object);
  static void Sync(Object& object);
  static void SyncParts(Object& object);
  static void EachObject(Object& object, std::vector<Object*>& found);

  static inline std::vector<Object*> s_Roots;
};
