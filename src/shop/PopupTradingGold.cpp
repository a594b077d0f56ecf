/*
 * Lists the packs that trade gems for gold, one row for each, in the catalogue's order.
 */
#include "shop/PopupTradingGold.h"

#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupTradingGold)

void PopupTradingGold::Setup() {
  const auto& packs = Catalogue().GetTradingGoldList();
  FillList(m_UITradingGoldPackages, m_TradingGoldPrefab, packs.size(), [&packs](IAPExchange& row, int i) {
    const TradingGoldPack& pack = *packs[size_t(i)];
    // The amount of gold is worked out from the level passed when Setup runs.
    row.SetView(pack.spriteName, pack.GetTitle(), pack.GetGoldEarn(MyProgress().GetLevelPass()), pack.GetGemPrice());
  });
}
