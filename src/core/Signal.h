#pragma once

#include <functional>
#include <vector>

#include "engine/Guard.h"
#include "engine/Ref.h"

// Something that happens and is told once, to whoever listens: an owner and one of its methods, which hears nothing
// more when the owner is gone, or a plain call. They run in the order in which they came.
template <class... Values>
class Signal {
 public:
  using Call = std::function<void(Values...)>;

  void Listen(Call call) { m_Calls.push_back(std::move(call)); }
  template <class Owner, class Base>
  void Listen(Owner* owner, void (Base::*method)(Values...)) {
    Listen([owner = Ref<Owner>(owner), method](Values... values) {
      if (Owner* listener = owner.Get()) (listener->*method)(values...);
    });
  }
  void Raise(Values... values) const {
    for (const Call& call : std::vector(m_Calls)) Guarded("Signal", [&] { call(values...); });
  }

 private:
  std::vector<Call> m_Calls;
};
