/*
 * Calls the listeners registered under an event's name, in the order in which they were added. Add
 * and Remove change a list through ToChange, which copies it while TriggerEvent is walking through
 * it. Without an instance, Add logs an error, while Remove and TriggerEvent do nothing.
 */
#include "core/EventManager.h"

#include "engine/App.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Register.h"

REGISTER(EventManager)

namespace {

Ref<EventManager> m_Instance;

}

EventManager* EventManager::Instance() { return m_Instance.Get(); }

void EventManager::Created() {
  // The first bus stays; a later one, as from a reloaded scene, removes its own object.
  if (m_Instance) {
    GetObject()->Destroy();
    return;
  }
  m_Instance = this;
  GetObject()->KeepAcrossScenes();
}

std::vector<EventManager::Listener>& EventManager::ToChange(Event& event) {
  if (!event) event = std::make_shared<std::vector<Listener>>();
  // A second owner means that an event is being sent. Changing a copy keeps that loop's iterators
  // valid, and a listener added meanwhile is first called at the next event.
  if (event.use_count() > 1) event = std::make_shared<std::vector<Listener>>(*event);
  return *event;
}

void EventManager::Add(std::string_view event, Listener listener) {
  if (!m_Instance) {
    Log::Error("Nothing can listen to \"" + std::string(event) + "\" before the event bus is there");
    return;
  }
  std::vector<Listener>& list = ToChange(m_Instance->eventDictionary[std::string(event)]);
  // Sweeps out dead listeners just when the vector would have to grow, not at each call.
  if (list.size() == list.capacity()) std::erase_if(list, [](const Listener& old) { return old.IsGone(); });
  list.push_back(listener);
}

void EventManager::Remove(std::string_view event, const Listener& listener) {
  if (!m_Instance) return;
  const auto found = m_Instance->eventDictionary.find(event);
  if (found == m_Instance->eventDictionary.end()) return;
  std::erase(ToChange(found->second), listener);
}

void EventManager::TriggerEvent(std::string_view event) {
  if (!m_Instance) return;
  const auto found = m_Instance->eventDictionary.find(event);
  if (found == m_Instance->eventDictionary.end()) return;
  const Event list = found->second;
  for (const Listener& listener : *list) {
    // Checked right before the call, since an earlier listener may have destroyed this one's
    // owner.
    if (listener.IsGone()) continue;
    Guarded(event, [&] {
      if (listener.function)
        listener.function();
      else
        (listener.owner.Get()->*listener.method)();
    });
  }
}

void EventManager::AddEventNextFrame(std::function<void()> call) { PostToFrameLoop(std::move(call)); }
