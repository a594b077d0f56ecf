/*
 * Works out what the shop's records can't hold as fixed fields: gems after the remote multiplier
 * and the doubling, gold and booster prices by level, texts by their ids. The rest fills records
 * with ItemPackages. Profile and hub are looked up again on each call, so a figure can differ from
 * one call to the next.
 */
#include "shop/PackRecords.h"

#include "core/ToInt.h"
#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

const std::string& IAPPackage::GetTitle() const { return GameText(nameID); }
const std::string& IAPPackage::GetDescription() const { return GameText(descriptionID); }

IAPPackage* IAPPackage::GetPrimeIAPPackage() const {
  return primeProductID.empty() ? nullptr : Catalogue().GetIAPPackageByProductID(primeProductID);
}

bool IAPPackage::IsDouble() const {
  const ProfileManager* profile = ProfileManager::Instance();
  // A super sale only hides the doubling and leaves the flag as it is. Without a profile the flag
  // alone decides.
  return isDouble && !(profile && profile->GetMyProfile() && profile->GetMyProfile()->IsCheckSaleServer());
}

int IAPPackage::Scaled(int gems) const {
  const GameManager* hub = GameManager::Instance();
  // Without a hub there is no multiplier to ask for, and the gems stay as they are.
  return isEffectByK && hub ? ToInt(hub->GetKIAPConfig() * gems) : gems;
}

void VipPackage::AddCard(int cardID) {
  auto card = std::make_shared<ItemPackage>(Item::CARD, 0);
  card->id2 = cardID;
  items.push_back(std::move(card));
}

void SpinPackage::Setup(int newID, Item kind, int amount, float increase, float weight) {
  id = newID, item = std::make_shared<ItemPackage>(kind, amount), increaseAmount = increase, chance = weight;
}

void BoxRewardPackage::Setup(int newID, Item kind, int amount, int weight) {
  id = newID, itemPack = std::make_shared<ItemPackage>(kind, amount), chance = weight;
}

void BoxRewardPackage::Setup(int newID, Item kind, int amount1, int amount2, int weight) {
  // Has to come first, since it creates the itemPack that gets the range.
  Setup(newID, kind, 4, weight);
  itemPack->initRandomAmount(amount1, amount2);
}

void DailyGiftPack::AddDailyGiftDeviceItem(int deviceItemID) {
  AddDailyGift(Item::DEVICE_ITEM, 1);
  items.back()->id4 = deviceItemID;
}

int TradingGoldPack::GetGoldEarn(int level) const {
  const ProfileManager* profile = ProfileManager::Instance();
  // 25 serves while there is no profile. With it, level 50 and a baseGold of 1000 earn 50 / 25 *
  // 1000 = 2000.
  const auto divisor = float(profile ? profile->m_TradingGoldConfig : 25);
  return ToInt(float(level) / divisor * float(baseGold));
}

const std::string& TradingGoldPack::GetTitle() const { return GameText(nameID); }

// Whole numbers, from left to right: level 57 at price 1250 gives 5 * 1250 = 6250, cut to 6200.
// Levels below 10 give 0, so the floor of 5000 applies.
int PreBoosterPackageInfo::GetPrice(int level) const { return std::max(5000, level / 10 * price / 100 * 100); }
const std::string& PreBoosterPackageInfo::GetTitle() const { return GameText(titleID); }
const std::string& PreBoosterPackageInfo::GetDescription() const { return GameText(descriptionID); }

int DoubleGoldBoosterPackageInfo::GetPrice(int level) const { return Catalogue().GetBetPrice(level); }
