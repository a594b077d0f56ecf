// What is offered at a level's end, and what is shown around purchases.

#include "combat/player/Fighter.h"
#include "core/EnumName.h"
#include "core/OrderedMap.h"
#include "core/SoundManager.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/HubState.h"
#include "game/Shortcuts.h"
#include "online/CrossAdsManager.h"
#include "profile/MissionEvents.h"
#include "profile/OfferCalendar.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/PopupRewardVideo.h"
#include "shop/DailySaleMananager.h"
#include "shop/PackRecords.h"
#include "shop/PanelIAPReward.h"
#include "shop/PopupSpecialOffer.h"
#include "shop/StarterPack.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

namespace {

// Draws often enough that a designer sees what a table really gives.
template <class Row, class AmountOf>
void LogDraws(const ChanceTable<const Row*>& table, AmountOf amountOf) {
  OrderedMap<std::string, int> totals;
  // The totals add up amounts, not hits: a row drawn in 30 percent of cases and giving 5 shows
  // about 4500, from some 900 draws.
  for (int i = 0; i < 3000; ++i) {
    const Row* row = table.GetRandomItem();
    if (row) totals[EnumName(amountOf(*row).item)] += amountOf(*row).GetAmount();
  }
  std::string lines;
  for (const auto& [name, total] : totals) lines += name + " : " + std::to_string(total) + "\n";
  Log::Info(lines);
}

}

void GameManager::ShowIAPLoading() {
  Object* canvas = Scene::Find("MainCanvas");
  // A second call while a panel is up does nothing, so no panel loses its only pointer.
  if (m_State->PanelIAPLoading || !canvas) return;
  m_State->PanelIAPLoading = Template("PanelIAPLoading").Make(canvas);
  Log::Info("Start purchase");
}

// Returns true only if there was a panel to close, which HideIAPLoading takes as the sign that a
// purchase was under way.
bool GameManager::CloseIAPLoading() {
  if (!m_State->PanelIAPLoading) return false;
  m_State->PanelIAPLoading->Destroy();
  m_State->PanelIAPLoading = nullptr;
  return true;
}

// The pack is forgotten on every path, or the next failed purchase would show this one's success.
void GameManager::HideIAPLoading() {
  const IAPPackage* bought = std::exchange(currentIPAPackage, nullptr);
  if (!CloseIAPLoading()) return;
  if (ProfileManager::Instance()->IsInstantUnlock) return;
  Log::Info("End purchase");
  // A pack without items has nothing to present. No pack at all means that the purchase failed,
  // and that case goes on, silently, to a panel with an empty list.
  if (bought && bought->m_ItemPackages.empty()) return;
  if (bought) SoundManager::IAPSuccess();
  const Template prefab("PanelIAPReward");
  Object* canvas = Scene::Find("MainCanvas");
  // The reward panel takes over the loading panel's pointer. While it is open ShowIAPLoading
  // refuses to start another, and CloseIAPLoading closes it in the same way.
  m_State->PanelIAPLoading = prefab && canvas ? prefab.Make(canvas) : nullptr;
  PanelIAPReward* panel = m_State->PanelIAPLoading ? m_State->PanelIAPLoading->Get<PanelIAPReward>() : nullptr;
  if (!panel) return;
  if (bought) panel->SetTitle(bought->GetTitle());
  panel->StartShow(bought ? bought->m_ItemPackages : ItemPackageList(), bought);
}

// The callback must be reached on every path, since the caller goes on from there: a popup takes
// it over and has it for closing, and without a popup it is called at the end.
void GameManager::ShowSalePack(std::function<void()> callback) {
  OnEndShowPackEndGame();
  GUIManager& screens = *GUIManager::Instance();
  const int phase = OfferCalendar::Load(Clock::Local()).phase;
  PopupSpecialOffer* offer = screens.Get<PopupSpecialOffer>(UIID::SpecialOffer);
  if (phase == OfferCalendar::PLANNED_SALES && offer && DailySaleMananager::GetSaleOnOffer()) {
    // Moved only in branches that return, so the call at the bottom never sees an emptied
    // callback.
    offer->m_CloseCallback = std::move(callback);
    offer->LoadPack();
    return screens.ShowUIPopup(offer, false);
  }
  StarterPack* starter = screens.Get<StarterPack>(UIID::IAPStarterPack);
  if (phase == OfferCalendar::FIRST_STARTER && starter) {
    // Offers the first starter pack that hasn't been bought. If all have been, the loop ends and
    // the callback runs as if there were no offer.
    for (const auto& pack : GameData().GetStarterPackages()) {
      if (Profile().IsBoughtPack(pack->packID)) continue;
      starter->InitPack();
      starter->SelectPack(*pack, true);
      starter->m_CloseCallback = std::move(callback);
      return screens.ShowUIPopup(starter, false);
    }
  }
  if (callback) callback();
}

// Gold, and one more thing that the player can use.
RewardVideoPackage GameManager::DrawRewardVideoOffer() const {
  const PlayerProfile& profile = Profile();
  const int passed = profile.GetLevelPass();
  const int pay = GameData().GetMissionReward(passed, GameMode::CRAZY, MissionTargetID::PASSED_LEVEL);
  ChanceTable<std::pair<Item, int>> table;
  // Below 35 passed levels three simple rewards have equal chances. After that a device item, when
  // it is due, is the only choice, and otherwise the weighted table applies.
  if (passed < 35) {
    for (const auto& one : {std::pair{Item::GEM, 1}, {Item::NORMAL_BOX, 2}, {Item::SPIN_TICKET, 2}})
      table.AddItem(one, 1);
  } else if (profile.IsGoodToShowDeviceItemRewardVideo()) {
    table.AddItem({Item::DEVICE_ITEM, 1}, 1);
  } else {
    const int pieces = RandomInt(2, 4);
    // A weight of 0 takes out what the player has no use for. With everything in, the weights sum
    // to 85 and gems come up in about 35 percent of draws. Box, spin ticket and golden ticket
    // always keep their 25, so the table can't run empty.
    table.AddItem({Item::GEM, 1}, profile.GetGem() < 10000 ? 30 : 0);
    table.AddItem({Item::NORMAL_BOX, 1}, 10);
    table.AddItem({Item::SPIN_TICKET, 2}, 10);
    table.AddItem({Item::GOLDEN_TICKET, 10}, 5);
    table.AddItem({Item::MAIN_PIECE, pieces}, profile.IsMaxAllMainShip() ? 0 : 10);
    table.AddItem({Item::SUB_PIECE, pieces}, profile.IsMaxAllSubShip() ? 0 : 10);
    table.AddItem({Item::CORE_PIECE, pieces}, profile.IsMaxAllCorePower() ? 0 : 10);
  }
  const auto [item, amount] = table.GetRandomItem();
  RewardVideoPackage offer;
  // Three times the level's pay, cut to full thousands by the integer division, but at least
  // 50000: a pay of 25500 gives 76000, and 9000 gives 50000.
  offer.AddReward(std::make_shared<ItemPackage>(Item::GOLD, std::max(3 * pay / 1000 * 1000, 50000)));
  offer.AddReward(std::make_shared<ItemPackage>(item, amount));
  return offer;
}

void GameManager::ShowRewardVideoOffer(std::function<void()> callback) {
  CrossAdsManager::Instance()->HideFloatAds();
  PopupRewardVideo* popup = GUIManager::Instance()->Get<PopupRewardVideo>(UIID::REWARD_VIDEO);
  if (popup) {
    popup->Setup(DrawRewardVideoOffer(), std::move(callback));
    GUIManager::Instance()->ShowUIPopup(popup, true);
  } else if (callback) {
    // Without the popup the caller still has to be told to go on.
    callback();
  }
}

void GameManager::ActiveSuperShield(double time) {
  if (Fighter* ship = Ship()) ship->ActiveBlueShield(time);
}

void GameManager::ActiveSuperBoom() {
  if (Fighter* ship = Ship()) ship->ActiveSuperBoom();
}

// Only writes to the log; nothing is given to the player. The table holds plain pointers to rows
// that the game data owns.
void GameManager::TestBox() {
  ChanceTable<const BoxRewardPackage*> table;
  for (const auto& row : GameData().GetNormalBoxRewardPackages()) table.AddItem(row.get(), row->chance);
  LogDraws(table, [](const BoxRewardPackage& row) -> const ItemPackage& { return *row.itemPack; });
}

void GameManager::TestSpin() {
  ChanceTable<const SpinPackage*> table;
  for (const auto& slot : GameData().GetSpinePackages()) table.AddItem(slot.get(), int(slot->chance));
  LogDraws(table, [](const SpinPackage& slot) -> const ItemPackage& { return *slot.item; });
}
