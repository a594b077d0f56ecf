#pragma once

#include "engine/App.h"
#include "engine/Object.h"

// Base of a component that the game has once. It is found in the running scene, or made and kept for the whole run.
template <class T>
class Singleton : public Component {
 public:
  static T* Instance() {
    if (!_instance) _instance = Scene::FindOne<T>();
    if (!_instance) {
      Object* object = Object::Make("[]");
      object->KeepAcrossScenes();
      _instance = object->Add<T>();
    }
    return _instance.Get();
  }
  static void SetInstance(T* instance) { _instance = instance; }

 private:
  static inline Ref<T> _instance;
};
