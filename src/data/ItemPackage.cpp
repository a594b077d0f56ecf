/*
 * Works out how much a reward grants and builds the piece shop's offers. A random amount is drawn
 * on first read and kept, while the multipliers are applied anew at each read. Offers of the three
 * part types differ in where their machine id comes from and share the rest.
 */
#include "data/ItemPackage.h"

#include "core/ToInt.h"
#include "data/GameData.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

int ItemPackage::GetAmount() const {
  // The first read overwrites whatever amount was set before; isDice then keeps later reads on the
  // same draw.
  if (isRandomAmount && !isDice) {
    amount = RandomInt(amount1, amount2);
    isDice = true;
  }
  // Without a manager k is 1. The stored amount stays unscaled, so repeated reads don't compound:
  // k 1.5, amount 10 and kAmount 2 give 30 each time.
  const double k = isEffectByK && GameManager::Instance() ? GameManager::Instance()->GetKIAPConfig() : 1;
  return ToInt(k * amount * kAmount * double(modifiedRatio));
}

// The + 1 makes max itself reachable: 2 and 4 give 2, 3 or 4.
int RewardChance::GetFixedAmount() const { return min < 0 || max < 0 ? -1 : RandomInt(min, max + 1); }

void DevicePiecePackage::init(int machine, int count, int cost, PartType type, CURRENCY_UNIT unit) {
  id = machine;
  amount = count;
  price = cost;
  partType = type;
  currency = unit;
  isBought = false;
}

std::string DevicePiecePackage::ToJsonString() const { return ToData(*this).Write(); }

std::shared_ptr<DevicePiecePackage> DevicePiecePackage::FromJsonString(const std::string& text) {
  Data data;
  auto package = std::make_shared<DevicePiecePackage>();
  if (Data::Parse(text, data) && FromData(data, *package)) return package;
  Log::Warn("A piece offer can't be read: " + text);
  return nullptr;
}

static std::shared_ptr<DevicePiecePackage> MakeOffer(const GameData& data, int id, PartType type) {
  const auto [min, max] = GameData::GetMinMaxPieceByID(id);
  const int amount = RandomInt(min, max), price = data.GetPiecePrice(id, type);
  const auto currency = static_cast<CURRENCY_UNIT>(RandomInt(0, 2));
  auto offer = std::make_shared<DevicePiecePackage>();
  // The price is for the whole lot: 10 pieces at 50 gold cost 500. For gems the unit price is
  // converted before multiplying.
  offer->init(id, amount,
              amount * (currency == CURRENCY_UNIT::GOLD ? price : GameData::ConvertGoldPriceToGemPrice(price)), type,
              currency);
  return offer;
}

std::shared_ptr<DevicePiecePackage> GameData::CreateNewMainDevicePack() const {
  return MakeOffer(*this, Hub().GetRandomMainShipID(false), PartType::MAIN);
}
std::shared_ptr<DevicePiecePackage> GameData::CreateNewSubDevivePack() const {
  return MakeOffer(*this, Hub().GetRandomSubShipID(false), PartType::SUB);
}
std::shared_ptr<DevicePiecePackage> GameData::CreateNewCoreDevivePack() const {
  return MakeOffer(*this, Hub().GetRandomCorePowerID(false), PartType::COREPOWER);
}
