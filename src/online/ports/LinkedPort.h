#pragma once

#include "online/ServerLink.h"

// A port whose service is our own server: a guest on the game's line to it, who tells the game what he hears there.
template <class Port, class Event>
class LinkedPort : public Port {
 public:
  explicit LinkedPort(std::shared_ptr<ServerLink> link) : m_Link(std::move(link)) {
    m_Guest->onEvent = [this](int64_t moment, const Data& event) { return Take(moment, event); };
    m_Guest->onReturn = [this] { Return(); };
    m_Guest->onLost = [this] { End(); };
    m_Link->Add(m_Guest);
  }
  ~LinkedPort() override { m_Link->Remove(m_Guest); }

 protected:
  virtual bool Take(int64_t moment, const Data& event) = 0; // true when it was meant for this port
  virtual void Return() = 0;                                // the line was broken: asks for what was missed
  virtual void End() = 0;                                   // it doesn't come back

  // Answers that come when this port is gone reach nobody.
  void Ask(const char* name, Data value, std::function<void(const ServerAnswer&)> onAnswer) {
    m_Link->Ask(name, std::move(value), [guest = std::weak_ptr(m_Guest), onAnswer](const ServerAnswer& answer) {
      if (!guest.expired()) onAnswer(answer);
    });
  }
  // The same for the way in, on which the player may change his mind: only the last one's answer counts.
  void AskToEnter(const char* name, Data value, std::function<void(const ServerAnswer&)> onAnswer) {
    m_IsEntering = true;
    Ask(name, std::move(value), [this, way = ++m_Ways, onAnswer](const ServerAnswer& answer) {
      if (way != m_Ways) return;
      m_IsEntering = false;
      onAnswer(answer);
    });
  }
  bool GiveUpEntering() { // false when he wasn't on the way
    ++m_Ways;
    return std::exchange(m_IsEntering, false);
  }

  void Tell(const Event& event) {
    const auto call = m_On; // which may connect anew
    if (call) call(event);
  }

  const std::shared_ptr<ServerLink> m_Link;
  const std::shared_ptr<ServerLink::Guest> m_Guest = std::make_shared<ServerLink::Guest>();
  std::function<void(const Event&)> m_On;

 private:
  bool m_IsEntering = false;
  int m_Ways = 0;
};
