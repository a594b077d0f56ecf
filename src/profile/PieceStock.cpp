// Pieces of three machines are on sale at a time: of a main ship, a sub ship and a power core.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"

namespace {

// The order is binding: main 0, sub 1, core 2 is also the order in NewStock and in the list of
// packs on sale.
constexpr std::array kStockKeys{GameData::key_main_selling, GameData::key_sub_selling, GameData::key_core_selling};

std::shared_ptr<DevicePiecePackage> NewStock(size_t slot) {
  const GameData& catalogue = Catalogue();
  return slot == 0   ? catalogue.CreateNewMainDevicePack()
         : slot == 1 ? catalogue.CreateNewSubDevivePack()
                     : catalogue.CreateNewCoreDevivePack();
}

}

void ProfileManager::LoadDeviePieceToSell() {
  m_CurrentSellingDevicePiecePackage.clear();
  for (size_t slot = 0; slot < kStockKeys.size(); ++slot) {
    const std::string saved = Settings::GetText(kStockKeys[slot]);
    std::shared_ptr<DevicePiecePackage> pack = saved.empty() ? nullptr : DevicePiecePackage::FromJsonString(saved);
    // No text, a null pack and an amount of 0 all lead to a new pack. It is stored at once, so
    // that the next load shows the same offer and not another.
    if (!pack || pack->amount == 0) {
      pack = NewStock(slot);
      Settings::SetText(kStockKeys[slot], pack->ToJsonString());
    }
    m_CurrentSellingDevicePiecePackage.push_back(std::move(pack));
  }
}

void ProfileManager::GenerateDevicePieceToSell() {
  m_CurrentSellingDevicePiecePackage.clear();
  for (size_t slot = 0; slot < kStockKeys.size(); ++slot) m_CurrentSellingDevicePiecePackage.push_back(NewStock(slot));
  SaveDevicePiecePackage();
}

void ProfileManager::SaveDevicePiecePackage() {
  for (size_t slot = 0; slot < m_CurrentSellingDevicePiecePackage.size(); ++slot)
    Settings::SetText(kStockKeys[slot], m_CurrentSellingDevicePiecePackage[slot]->ToJsonString());
}

// The package must be one of the objects in the current stock, because SaveDevicePiecePackage
// writes that list and would otherwise miss the isBought mark. Any currency but gold is charged as
// gems.
void ProfileManager::BuyDevicePiecePack(const std::shared_ptr<DevicePiecePackage>& package) {
  if (package->currency == CURRENCY_UNIT::GOLD) {
    // Too little money ends the purchase here, before anything is taken, added or saved.
    if (!IsEnoughGold(package->price)) return GUIManager::Instance()->ShowAskOpenGoldShop();
    ConsumeGold(package->price, CONSUME_CHANNEL::BUY_PIECE, true);
  } else {
    if (!IsEnoughGem(package->price)) return GUIManager::Instance()->ShowAskOpenGemShop();
    ConsumeGem(package->price, CONSUME_CHANNEL::BUY_PIECE, true);
  }
  MyProfile().AddMachinePiece(package->id, package->amount, package->partType);
  package->isBought = true;
  // The stock goes to the settings and the rest through SaveAsOne; the event comes last, so its
  // listeners find the purchase complete.
  SaveDevicePiecePackage();
  SaveAsOne();
  EventManager::TriggerEvent("UpdateShopInfo");
}
