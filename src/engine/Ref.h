#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>

// Base of everything that a Ref can follow. Each living thing holds a slot; the slot's generation
// moves on when the thing is destroyed, which empties every Ref to it at once.
class Tracked {
 public:
  Tracked();
  Tracked(const Tracked&) = delete;
  Tracked& operator=(const Tracked&) = delete;
  virtual ~Tracked();

  // Stands in for a screen control that its layout doesn't have: tests false, yet takes every call.
  static constexpr uint32_t kPlaceholder = 1u << 31;
  void MakePlaceholder();

  uint32_t Slot() const { return m_Slot; }
  static uint32_t Generation(uint32_t slot) { return s_Generations[slot]; }
  bool IsForgotten() const { return m_IsForgotten; }

 protected:
  // Empties every Ref to this thing before its memory is freed.
  void Forget();

 private:
  static inline uint32_t* s_Generations = nullptr; // of all slots; Ref.cpp lets the list grow
  uint32_t m_Slot;
  bool m_IsForgotten = false;
};

// A checked reference: tests false once its target is destroyed, and throws when it is used then.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(U* target) : m_Target(target) {
    if (!target) return;
    if constexpr (std::is_convertible_v<U*, const Tracked*>) {
      Bind(static_cast<const Tracked*>(target));
    } else {
      Bind(dynamic_cast<const Tracked*>(target));
    }
  }
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : m_Target(other.m_Target), m_Slot(other.m_Slot), m_Generation(other.m_Generation) {}

  T* Get() const { return IsBound() && !(m_Generation & Tracked::kPlaceholder) ? m_Target : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const { return &Checked(); }
  T& operator*() const { return Checked(); }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

 private:
  template <class U>
  friend class Ref;

  void Bind(const Tracked* tracked) {
    if (tracked->IsForgotten()) m_Target = nullptr;
    m_Slot = tracked->Slot();
    m_Generation = Tracked::Generation(m_Slot);
  }
  bool IsBound() const { return m_Target && Tracked::Generation(m_Slot) == m_Generation; }
  T& Checked() const {
    if (IsBound()) return *m_Target;
    throw std::logic_error("an empty reference was used");
  }

  T* m_Target = nullptr;
  uint32_t m_Slot = 0, m_Generation = 0;
};

// A list element, checked: failures end the hook that made them, not the program.
template <class List>
auto& At(List& list, size_t i) {
  if (i >= std::size(list)) throw std::out_of_range("a list has no element " + std::to_string(i));
  return list[i];
}
