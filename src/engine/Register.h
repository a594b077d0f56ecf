#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/Object.h"

class Binder;

// What templates know of a component class. Made by REGISTER in the class's source.
struct ClassInfo {
  std::string name;
  const std::type_info* type = nullptr;
  uint16_t index = 0; // in the order of registration
  std::unique_ptr<Component> (*create)() = nullptr;
  void (*read)(Component&, const Data&, Binder&) = nullptr; // the fields that the data names, and every reference
  void (*copy)(Component& from, Component& to, Binder&) = nullptr; // all fields, references turned to the copies
  void (*describe)(std::vector<std::string>& fields) = nullptr;    // the names of its fields
  std::unordered_map<std::string, std::function<void(Component&, const Data&)>> handlers;
  bool hasFirstFrame = false, hasEachFrame = false; // what the class overrides
  bool hearsTriggers = false, hearsStays = false;

  static const ClassInfo* Find(std::string_view name);
  static const ClassInfo* Find(const std::type_info& type);
  static const ClassInfo& Of(const std::type_info& type); // throws for a class without REGISTER
  static bool Add(ClassInfo info);
  static std::vector<const ClassInfo*> All();
};

template <class T>
const ClassInfo& ClassOf() {
  static const ClassInfo& info = ClassInfo::Of(typeid(T));
  return info;
}

// Finds what the references of a tree mean while the tree is made.
class Binder {
 public:
  virtual ~Binder() = default;
  // The object that the template names for the field. Without a name there: the descendant of the field's name
  // without its prefix (m_ButtonClose means "ButtonClose"), or the object itself for a component of that class
  // (m_Animator).
  virtual Object* Find(std::string_view field, const Data& data) = 0;
  virtual std::vector<Object*> FindList(std::string_view field, const Data& data) = 0;
  // The copy of an object inside the tree that is being copied; the object itself when it lies outside.
  virtual Object* CopyOf(Object* original) = 0;
  // On a screen, something hidden that takes the calls meant for a missing control; elsewhere null.
  virtual Component* Placeholder(std::string_view field, const ClassInfo& wanted) = 0;
  virtual Object* PlaceholderObject(std::string_view field) = 0;
};

template <class T>
struct RefTarget {
  using Type = void;
};
template <class T>
struct RefTarget<Ref<T>> {
  using Type = T;
};
template <class T>
struct RefListTarget {
  using Type = void;
};
template <class T>
struct RefListTarget<std::vector<Ref<T>>> {
  using Type = T;
};

struct TemplateReader {
  const Data& data;
  Binder& binder;

  template <class T>
  void operator()(std::string_view name, T& field) {
    using One = typename RefTarget<T>::Type;
    using Many = typename RefListTarget<T>::Type;
    if constexpr (!std::is_void_v<One>) {
      Object* object = binder.Find(name, data[name]);
      if constexpr (std::is_same_v<One, Object>) {
        field = object ? object : binder.PlaceholderObject(name);
      } else {
        field = object ? object->template Get<One>() : nullptr;
        if constexpr (std::is_base_of_v<Component, One> && !std::is_abstract_v<One>)
          if (!field)
            if (const ClassInfo* info = ClassInfo::Find(typeid(One)))
              field = static_cast<One*>(binder.Placeholder(name, *info));
      }
    } else if constexpr (!std::is_void_v<Many>) {
      field.clear();
      for (Object* object : binder.FindList(name, data[name])) {
        if constexpr (std::is_same_v<Many, Object>) {
          field.emplace_back(object);
        } else {
          field.emplace_back(object->template Get<Many>());
        }
      }
    } else if (const Data& found = data[name]; !found.IsNone()) {
      FromData(found, field);
    }
  }
};

struct FieldAddresses {
  std::vector<void*> addresses;
  template <class T>
  void operator()(std::string_view, T& field) {
    addresses.push_back(&field);
  }
};

struct FieldCopier {
  void** next;
  Binder& binder;

  template <class T>
  void operator()(std::string_view, T& field) {
    field = *static_cast<const T*>(*next++);
    if constexpr (!std::is_void_v<typename RefTarget<T>::Type>) {
      Turn(field);
    } else if constexpr (!std::is_void_v<typename RefListTarget<T>::Type>) {
      for (auto& ref : field) Turn(ref);
    }
  }
  template <class T>
  void Turn(Ref<T>& ref) {
    if (!ref) return;
    if constexpr (std::is_same_v<T, Object>) {
      ref = binder.CopyOf(ref.Get());
    } else if constexpr (std::is_base_of_v<Component, T>) {
      Object* original = ref->GetObject();
      if (Object* copy = binder.CopyOf(original); copy != original) ref = copy->template Get<T>();
    }
  }
};

struct HandlerCollector {
  std::unordered_map<std::string, std::function<void(Component&, const Data&)>>& handlers;

  template <class Owner, class Result>
  void operator()(const char* name, Result (Owner::*method)()) {
    handlers[name] = [method](Component& c, const Data&) { (static_cast<Owner&>(c).*method)(); };
  }
  template <class Owner, class Result, class Argument>
  void operator()(const char* name, Result (Owner::*method)(Argument)) {
    handlers[name] = [method](Component& c, const Data& value) {
      std::remove_cvref_t<Argument> argument{};
      FromData(value, argument);
      (static_cast<Owner&>(c).*method)(argument);
    };
  }
};

// Null above the first class; a base without REGISTER is an error in the program.
template <class T>
const ClassInfo* BaseOf() {
  if constexpr (std::is_same_v<typename T::FieldsBase, Component>) {
    return nullptr;
  } else {
    return &ClassOf<typename T::FieldsBase>();
  }
}

template <class T>
ClassInfo DescribeClass(const char* name) {
  ClassInfo info;
  info.name = name;
  info.type = &typeid(T);
  if constexpr (std::is_default_constructible_v<T>)
    info.create = [] { return std::unique_ptr<Component>(std::make_unique<T>()); };
  // The fields of the bases are known from their own REGISTER, so that a source includes only what its class names.
  info.read = [](Component& component, const Data& data, Binder& binder) {
    if (const ClassInfo* base = BaseOf<T>()) base->read(component, data, binder);
    TemplateReader reader{data, binder};
    static_cast<T&>(component).VisitOwnFields(reader);
  };
  info.copy = [](Component& from, Component& to, Binder& binder) {
    if (const ClassInfo* base = BaseOf<T>()) base->copy(from, to, binder);
    FieldAddresses source;
    static_cast<T&>(from).VisitOwnFields(source);
    FieldCopier copier{source.addresses.data(), binder};
    static_cast<T&>(to).VisitOwnFields(copier);
  };
  info.describe = [](std::vector<std::string>& fields) {
    if (const ClassInfo* base = BaseOf<T>()) base->describe(fields);
    for (std::string_view names = T::kOwnFields; !names.empty();) fields.emplace_back(TakeName(names));
  };
  HandlerCollector collector{info.handlers};
  T::template VisitHandlers<T>(collector);
  info.hasFirstFrame = !std::is_same_v<decltype(&T::FirstFrame), void (Component::*)()>;
  info.hasEachFrame = !std::is_same_v<decltype(&T::EachFrame), void (Component::*)()>;
  info.hearsStays = !std::is_same_v<decltype(&T::TriggerStayed), void (Component::*)(Trigger&)>;
  info.hearsTriggers = info.hearsStays ||
                       !std::is_same_v<decltype(&T::TriggerEntered), void (Component::*)(Trigger&)> ||
                       !std::is_same_v<decltype(&T::TriggerExited), void (Component::*)(Trigger&)>;
  return info;
}

// In the class's source, once; also for abstract classes that have FIELDS. The hooks of a component must be public.
// It brings ClassOf<T> with it, so that Add<T> works wherever the class's header is known.
#define REGISTER(T)                                                           \
  [[gnu::used]] static const ClassInfo& (*const ClassOf_##T)() = &ClassOf<T>; \
  [[maybe_unused]] static const bool Registered_##T = ClassInfo::Add(DescribeClass<T>(#T));
