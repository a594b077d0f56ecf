#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"

// The app's signals: a name says that something has changed, and whoever listens refreshes itself. A listener is
// an owner and a member function, or a free function. It is dropped when its owner is gone. All of this belongs to
// the frame loop; only AddEventNextFrame may be called from elsewhere.
class EventManager : public Component {
 public:
  static EventManager* Instance(); // null before the start

  template <class Owner, class Base>
  static void StartListening(std::string_view event, Owner* owner, void (Base::*method)()) {
    Add(event, {owner, static_cast<void (Tracked::*)()>(static_cast<void (Owner::*)()>(method)), nullptr});
  }
  static void StartListening(std::string_view event, void (*function)()) { Add(event, {nullptr, nullptr, function}); }
  template <class Owner, class Base>
  static void StopListening(std::string_view event, Owner* owner, void (Base::*method)()) {
    Remove(event, {owner, static_cast<void (Tracked::*)()>(static_cast<void (Owner::*)()>(method)), nullptr});
  }
  static void StopListening(std::string_view event, void (*function)()) { Remove(event, {nullptr, nullptr, function}); }

  // Runs the listeners at once, in the order in which they came. Those added or removed meanwhile count from the
  // next time on.
  static void TriggerEvent(std::string_view event);
  // Runs the call in the next step, after what was handed over before it.
  static void AddEventNextFrame(std::function<void()> call);

  void Created() override;

 private:
  struct Listener {
    Ref<Tracked> owner;
    void (Tracked::*method)();
    void (*function)();
    bool IsGone() const { return !function && !owner; }
    bool operator==(const Listener&) const = default;
  };
  using Event = std::shared_ptr<std::vector<Listener>>; // not changed while a raise walks it, but replaced

  static std::vector<Listener>& ToChange(Event& event);
  static void Add(std::string_view event, Listener listener);
  static void Remove(std::string_view event, const Listener& listener);

  std::map<std::string, Event, std::less<>> eventDictionary;
};
