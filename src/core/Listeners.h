#pragma once

#include <functional>
#include <memory>
#include <vector>

// Calls that wait for something to happen. A raise runs them as they were when it began: each of them may add others,
// drop them all or end their owner.
class Listeners {
 public:
  using Call = std::function<void()>;

  void Add(Call call) { Own().push_back(std::move(call)); }
  void Set(Call call) {
    Clear();
    Add(std::move(call));
  }
  void Clear() { Own().clear(); }
  void Raise() const {
    const std::shared_ptr<const std::vector<Call>> calls = m_Calls;
    for (const Call& call : *calls) call();
  }

 private:
  std::vector<Call>& Own() { // a list that is being raised stays as it is
    if (m_Calls.use_count() > 1) m_Calls = std::make_shared<std::vector<Call>>(*m_Calls);
    return *m_Calls;
  }
  std::shared_ptr<std::vector<Call>> m_Calls = std::make_shared<std::vector<Call>>();
};
