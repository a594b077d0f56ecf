/*
 * Removes observers by identity and sends each event to a copied list, whose shared pointers keep
 * alive an observer removed midway.
 */
#include "profile/MissionEvents.h"

void Subject::removeObserver(const Observer* observer) {
  const auto found = std::ranges::find_if(observers, [&](const auto& other) { return other.get() == observer; });
  if (found != observers.end()) observers.erase(found);
}

void Subject::Notify(MissionTargetID id, const std::string& info) {
  const auto listeners = observers; // a counter may change the list
  for (const auto& observer : listeners) observer->onNotify(id, info);
}
