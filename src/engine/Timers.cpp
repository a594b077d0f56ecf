#include "engine/Guard.h"
#include "engine/Steps.h"
#include "engine/Time.h"
#include "engine/World.h"

namespace {

struct Entry {
  uint32_t id;
  const Component* owner; // null once it is cancelled
  double next, period;    // a period below 0 is a single call
  int64_t step;           // in which it was set
  std::function<void()> call;
};

std::vector<Entry> g_Entries; // in the order in which they were set
uint32_t g_LastId = 0;

}

Timer Timers::Add(Component& owner, double first, double period, std::function<void()> call) {
  owner.m_HasTimers = true;
  g_Entries.push_back({++g_LastId, &owner, Time::Now + first, period, Time::Step, std::move(call)});
  return {g_LastId};
}

void Timers::Cancel(Timer timer) {
  for (Entry& entry : g_Entries)
    if (entry.id == timer.id) entry.owner = nullptr;
}

void Timers::CancelAll(const Component& owner) {
  for (Entry& entry : g_Entries)
    if (entry.owner == &owner) entry.owner = nullptr;
}

void Timers::Step() {
  constexpr double kRounding = 1e-9; // the clock is a sum of steps
  const size_t count = g_Entries.size();
  for (size_t i = 0; i < count; ++i) {
    if (g_Entries[i].owner && World::IsFrozen(*g_Entries[i].owner->GetObject())) {
      g_Entries[i].next += Time::Delta;
      continue;
    }
    while (g_Entries[i].owner && g_Entries[i].step < Time::Step && g_Entries[i].next <= Time::Now + kRounding) {
      const std::string& name = g_Entries[i].owner->Name();
      auto call = std::move(g_Entries[i].call); // the list may move and the timer may be cancelled meanwhile
      const bool isRepeating = g_Entries[i].period >= 0;
      if (!isRepeating) g_Entries[i].owner = nullptr;
      Guarded(name, call);
      if (!isRepeating) break;
      g_Entries[i].call = std::move(call);
      g_Entries[i].next += g_Entries[i].period;
      if (g_Entries[i].period == 0) break;
    }
  }
  std::erase_if(g_Entries, [](const Entry& entry) { return !entry.owner; });
}

Timer Component::After(double seconds, std::function<void()> call) {
  return Timers::Add(*this, seconds, -1, std::move(call));
}

Timer Component::Every(double first, double period, std::function<void()> call) {
  return Timers::Add(*this, first, std::max(period, 0.0), std::move(call));
}

void Component::Cancel(Timer& timer) {
  Timers::Cancel(timer);
  timer = {};
}

void Component::StopTimers() {
  if (std::exchange(m_HasTimers, false)) Timers::CancelAll(*this);
}
