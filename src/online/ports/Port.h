#pragma once

#include <memory>

// A port is what the game needs of one outside service. The port's own class answers as a phone without a
// network would; a development form or a test puts another in its place. Answers arrive on the frame loop in a
// later step, never inside the call.
template <class Service>
class Port {
 public:
  virtual ~Port() = default;
  static Service& Get() {
    if (!Slot()) Slot() = std::make_unique<Service>();
    return *Slot();
  }
  static void Use(std::unique_ptr<Service> service) { // null is the default again
    IsChosen() = bool(service);
    Slot() = std::move(service);
  }
  // In place of the default, and of nothing that was chosen.
  static void Offer(std::unique_ptr<Service> service) {
    if (!IsChosen()) Slot() = std::move(service);
  }

 private:
  static bool& IsChosen() {
    static bool isChosen = false;
    return isChosen;
  }
  static std::unique_ptr<Service>& Slot() {
    static std::unique_ptr<Service> slot;
    return slot;
  }
};
