#pragma once

#include "engine/App.h"
#include "events/GameEventManager.h"
#include "online/FirebaseManager.h"
#include "online/ports/RemoteConfigPort.h"

// The makers of the live game, who announce and end events while a test plays.
class Makers : public RemoteConfigPort {
 public:
  static void Begin(Values values = {}) { // before the game starts
    Prepare(std::move(values));
    Use(std::make_unique<Makers>());
  }
  static void End() { Use(nullptr); }
  static void Prepare(Values values) { s_Values = std::move(values); } // for the next fetch
  static void Announce(Values values) {
    Prepare(std::move(values));
    FirebaseManager::Instance()->FetchData([] { GameEventManager::Instance()->UpdateEventRemoteConfig(); });
  }

  void Fetch(std::function<void(std::optional<Values>)> onFetched) override {
    PostToFrameLoop([onFetched] { onFetched(s_Values); });
  }

 private:
  static inline Values s_Values;
};
