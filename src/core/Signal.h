#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Guard.h"
#include "engine/Ref.h"

// Something that happens and is told once, to whoever listens: an owner and one of its methods, which hears nothing
// more when the owner is gone, or a plain call. They run in the order in which they came, as they were when the telling
// began: each of them may add others, drop them all or end their owner.
template <class... Values>
class Signal {
 public:
  using Call = std::function<void(Values...)>;

  void Listen(Call call) { Own().push_back(std::move(call)); }
  template <class Owner, class Base>
  void Listen(Owner* owner, void (Base::*method)(Values...)) {
    Listen([owner = Ref<Owner>(owner), method](Values... values) {
      if (Owner* listener = owner.Get()) (listener->*method)(values...);
    });
  }
  void Set(Call call) { // the only one from now on
    Clear();
    Listen(std::move(call));
  }
  void Clear() { m_Calls = nullptr; }
  void Raise(Values... values) const {
    const std::shared_ptr<const Calls> calls = m_Calls;
    if (!calls) return;
    for (const Call& call : *calls) Guarded("Signal", [&] { call(values...); });
  }

 private:
  using Calls = std::vector<Call>;

  Calls& Own() { // a list that is being told stays as it is
    if (!m_Calls)
      m_Calls = std::make_shared<Calls>();
    else if (m_Calls.use_count() > 1)
      m_Calls = std::make_shared<Calls>(*m_Calls);
    return *m_Calls;
  }

  std::shared_ptr<Calls> m_Calls; // null while nobody listens
};
