/*
 * Gives each tracked object a slot and moves the slot's generation on when the object goes, so
 * that old references no longer match.
 */
#include "engine/Ref.h"

#include <vector>

namespace {

struct Slots {
  std::vector<uint32_t> generations;
  std::vector<uint32_t> free;
};

Slots& AllSlots() {
  static Slots* slots = new Slots; // outlives every static that may still hold a reference
  return *slots;
}

}

Tracked::Tracked() {
  Slots& slots = AllSlots();
  if (slots.free.empty()) {
    m_Slot = uint32_t(slots.generations.size());
    slots.generations.push_back(1);
    // Growth may have moved the list that Ref reads through this pointer.
    s_Generations = slots.generations.data();
  } else {
    m_Slot = slots.free.back();
    slots.free.pop_back();
  }
}

Tracked::~Tracked() {
  Forget();
  AllSlots().free.push_back(m_Slot);
}

void Tracked::Forget() {
  if (m_IsForgotten) return;
  m_IsForgotten = true;
  uint32_t& generation = AllSlots().generations[m_Slot];
  // The mask also drops a placeholder mark before the slot is reused.
  generation = (generation + 1) & ~kPlaceholder;
}

void Tracked::MakePlaceholder() { AllSlots().generations[m_Slot] |= kPlaceholder; }
