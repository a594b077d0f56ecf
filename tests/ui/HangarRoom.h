#pragma once

#include <gtest/gtest.h>

#include "../Harness.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

// A player who has seen much of the game, in its menu, with a store where everything can be bought.
class HangarRoom : public testing::Test {
 protected:
  HangarRoom() {
    Settings::SetText("test_store", "buy");
    for (const char* seen : {"PopupDroneFeature", "OpenedPanelExpInfo"}) Settings::SetInt(seen, 1);
    StartGame();
    game.OpenMenu(40);
    GUIManager::Instance()->HideAllUIPopup();
    Own(0, 0);
  }

  void Own(int gold, int gems, int stars = 0) {
    Profile().ConsumeGold(Profile().GetGold());
    Profile().AddGold(gold);
    Profile().m_Diamond = gems;
    Profile().m_OffsetStar = stars;
  }
  void Open(UIID id, const Data& setup = {}) {
    GUIManager::Instance()->HideAllUIPopup();
    OpenPopup(id, setup);
    game.Wait(0.8);
  }

  Harness game{{.startsGame = false}};
};
