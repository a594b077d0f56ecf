/*
 * Spends what the current profile owns on better machines, as a thrifty player would, and tells
 * how strong his ship is for a level. GoShopping runs the steps in a fixed order on the one shared
 * profile, so what an early step spends is gone for the later ones. Upgrades, boxes, skills, cards
 * and unlocks pay through Buy, while pieces, drones and the season's offers check the purse
 * themselves. BestMachine is asked anew each time, so the machine that gets the upgrades can
 * change during one trip.
 */
#include "Shopping.h"

#include "data/DeviceItem.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "data/SkillInfo.h"
#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/LootBoxes.h"
#include "shop/TradingRows.h"
#include "ui/base/Price.h"
#include "ui/hangar/MachineSkills.h"
#include "ui/hangar/UIDeviceItem.h"

namespace {

// Only where he has so many times the price, so that he keeps the rest for his machines.
bool Buy(const Price& price, int reserve = 1) {
  // Only the amount is multiplied, not the stars. With a reserve of 3, a price of 1000 needs 3000
  // at hand, and 2000 or more remain.
  if (ShortageOf({price.currency, price.amount * reserve, price.stars}) != Shortage::NONE) return false;
  return Pay(price, CONSUME_CHANNEL::NONE);
}

double PowerOf(const MachinePart& part) {
  return Catalogue()
      .GetMachinePowerPoint(part.id, part.level, part.rank, part.GetCurrentEXP(), part.partType)
      .ToDouble();
}

MachinePart& FlownPart(PartType type) { return *Profile().GetMachinePartById(BestMachine(type), type); }

void RankUp(MachinePart& part) {
  // Read before the rank rises, because afterwards the next rank would be a different one.
  const int ionOnes = part.GetRequiredIonOne(part.GetNextRank());
  if (part.rank >= level_rank_L || !part.IsGoodToRankUp() || Profile().GetIonOne() < ionOnes) return;
  part.RankUp();
  if (ionOnes > 0) Profile().ConsumeIonOne(ionOnes);
}

// Returns false when nothing was raised, and the loops that call it end on that.
bool Upgrade(const MachinePart& part) {
  if (part.level == 0 || part.IsMaxLevel()) return false;
  // A full block of ten levels may ask for stars: level 20 looks up condition 2, level 15 needs
  // none.
  const bool isBlockFull = part.level >= 10 && part.level % 10 == 0;
  const UnlockCondition* condition = Catalogue().GetUnlockCondition(part.id, part.partType);
  const int stars = isBlockFull && condition ? condition->GetUpgradeConditionStar(part.level / 10) : 0;
  if (!Buy({Item::GOLD, Hub().GetUpgradePrice(part.id, part.level, part.partType), stars})) return false;
  ProfileManager::Instance()->UpgradePart(part.id, part.partType);
  return true;
}

// Always the one that is behind.
void UpgradeFlown() {
  for (bool isRaised = true; isRaised;) {
    std::array kinds = kKinds;
    std::ranges::sort(kinds, {}, [](PartType type) { return FlownPart(type).level; });
    // any_of stops at the first success, so each pass raises one part and then sorts again. With
    // levels 12, 9 and 10 the 9 is tried first, and the others only if it can't be raised.
    isRaised = std::ranges::any_of(kinds, [](PartType type) { return Upgrade(FlownPart(type)); });
  }
}

// When those that fly can't get any better, the dearest of the others catch up.
void UpgradeNext() {
  for (const PartType type : kKinds) {
    // Leaves the whole function, so the kinds after this one wait too.
    if (!FlownPart(type).IsMaxLevel()) return;
    const auto& ids = *Catalogue().GetActiveMachine(type);
    // Takes the last unlocked machine in the catalogue's order, so it is the dearest only as far
    // as that list rises in price.
    const auto dearest =
        std::find_if(ids.rbegin(), ids.rend(), [type](int id) { return Profile().IsUnlockMachine(id, type); });
    while (Upgrade(*Profile().GetMachinePartById(*dearest, type))) {}
  }
}

void UnlockNext() {
  PlayerProfile& profile = Profile();
  for (const PartType type : kKinds)
    for (const int id : *Catalogue().GetActiveMachine(type)) {
      const UnlockCondition* price = Catalogue().GetUnlockCondition(id, type);
      if (profile.IsUnlockMachine(id, type) || !price || price->requiredType != 0) continue;
      // Gems first, then gold with twice the price at hand. The break ends only this kind: he
      // saves for this machine and doesn't skip to a later one.
      if (!Buy({Item::GEM, price->gemValue}) && !Buy({Item::GOLD, price->goldValue, price->starValue}, 2)) break;
      profile.UnlockMachine(id, type);
    }
}

// The day's offers for machines that he has.
void BuyPieces() {
  ProfileManager& service = *ProfileManager::Instance();
  // Goes through a copy, so that a purchase may change the list of offers.
  for (const auto& offer : std::vector(service.GetSellingDevicePiecePack())) {
    const bool isForGems = offer->currency == CURRENCY_UNIT::GEM;
    const Price reserve{isForGems ? Item::GEM : Item::GOLD, offer->price * 3};
    if (!offer->isBought && Profile().IsUnlockMachine(offer->id, offer->partType) &&
        ShortageOf(reserve) == Shortage::NONE)
      service.BuyDevicePiecePack(offer);
  }
}

// For gold that lies about; for gems, when the next machine can wait.
void BuyBoxes() {
  PlayerProfile& profile = Profile();
  const BoxKind &normal = BoxKind::Of(BoxType::NORMAL), &epic = BoxKind::Of(BoxType::EPIC);
  // The day's limit is asked first, since Buy already takes the money.
  while (!profile.IsMaxDailyBoughtBox() && Buy(normal.GetPrice(), 2)) {
    profile.IncreaseDailyBoughtBox();
    normal.add(profile);
    OpenLootBox(BoxType::NORMAL);
  }
  while (Buy(epic.GetPrice(), 10)) {
    epic.add(profile);
    OpenLootBox(BoxType::EPIC);
  }
}

void BuySkills() {
  PlayerProfile& profile = Profile();
  for (const PartType type : kKinds) {
    const std::vector<const SkillInfo*> skills = SkillsOf(BestMachine(type), type);
    if (skills.empty() || !skills[0]) continue;
    const auto owned = profile.GetOwnedSkillByID(skills[0]->id);
    const int next = owned ? owned->level + 1 : 1;
    // The limit stands before Buy, so nothing is paid for a sixth level.
    if (next > 5 || !Buy({Item::GOLD, skills[0]->GetPrice(next), skills[0]->GetRequiredStar(next)}, 3)) continue;
    owned ? profile.LevelUpSkill(skills[0]->id) : profile.UnlockSkill(skills[0]->id);
  }
}

void BuyCards() {
  for (const CardInfo& card : Catalogue().GetCardInfoList())
    for (const int level : {1, 2}) // the third is for VIPs
      if (card.gameEventType == GAME_EVENT_TYPE::NONE && !Profile().IsHasCard(card.id, level) &&
          Buy({Item::GOLD, card.GetPrice(level), card.GetRequiredValue(level)}, 3))
        Profile().UnlockCard(card.id, level, false);
}

void BuyDrones() {
  PlayerProfile& profile = Profile();
  for (const int id : *Catalogue().GetActiveMachine(PartType::DRONE)) {
    const auto drone = profile.GetDrone(id);
    const int level = drone ? drone->level : 0,
              price = Catalogue().GetShopPrice(id, level + 1, PartType::DRONE).ToInt();
    if (level >= 5) continue;
    // Ends the round instead of trying the next drone, so the tickets add up for this one.
    if (profile.GetGoldenTicket() < price) return;
    profile.ConsumeGoldenTicket(price);
    level ? ProfileManager::Instance()->UpgradePart(id, PartType::DRONE) : profile.UnlockDrone(id);
  }
}

void OpenBoxes() {
  // The number is read once, so boxes that come out of a box wait for the next trip.
  for (const BoxType type : {BoxType::NORMAL, BoxType::EPIC, BoxType::LEGEND, BoxType::DEVICE})
    for (int left = BoxKind::Of(type).held(Profile()); left > 0; --left) OpenLootBox(type);
}

void WearDevices() {
  constexpr int kSlots[] = {3, 2, 2};
  for (const PartType type : kKinds) {
    DeviceItemList devices = Profile().GetOwnedDeviceItemsByType(type);
    UIDeviceItem::Sort(devices);
    // Cuts the sorted list to the slots of this kind, or fills it up with empty entries, so the
    // loop below can read every slot. The kinds' values must stay 0 to 2 to fit the table.
    devices.resize(size_t(kSlots[int(type)]));
    for (int slot = 0; slot < kSlots[int(type)]; ++slot) Profile().EquipDeviceItem(devices[size_t(slot)], slot, type);
  }
}

// The dearest that he can pay, and what he needs before gold.
void BuyFromSeason() {
  const auto& shop = GameEventManager::Instance()->GetCurrentEventShop();
  if (!GameEventManager::Instance()->GetRunningSeason() || !shop) return;
  shop->Setup();
  std::vector<EventShopPackage> offers = shop->GetPackages();
  // Equal prices keep the shop's order. Each offer is then bought until it is used up, the
  // currency falls short or the purchase fails.
  std::ranges::stable_sort(offers, std::greater(), &EventShopPackage::price);
  for (const EventShopPackage& offer : offers)
    while (!shop->IsBoughtOnetimePackage(offer) && ShortageOf({shop->GetCurrency(), offer.price}) == Shortage::NONE &&
           shop->BuyItemPackage(offer, WithMachine(offer.item))) {}
}

}

// Needs at least one machine of the type, because the largest of an empty list can't be read. The
// first one wins a tie.
int BestMachine(PartType type) {
  const PartList parts = Profile().GetMachineParts(type);
  return (*std::ranges::max_element(parts, {}, [](const auto& part) { return PowerOf(*part); }))->id;
}

std::pair<double, double> StrengthAt(int level) {
  constexpr double kFire = 400, kHull = 1000; // of the first level, to which each adds a quarter
  // Level 5 gives 1 + 0.25 * 4 = 2, so it asks for a fire of 800 and a hull of 2000; a main part
  // with a power of 600 then comes out as 0.75.
  const double equal = 1 + 0.25 * (level - 1);
  return {PowerOf(FlownPart(PartType::MAIN)) / (kFire * equal),
          PowerOf(FlownPart(PartType::COREPOWER)) / (kHull * equal)};
}

void GoShopping() {
  BuyFromSeason();
  // Before WearDevices, so that devices from these boxes can be worn on the same trip.
  OpenBoxes();
  WearDevices();
  for (const PartType type : kKinds)
    for (const auto& part : Profile().GetMachineParts(type)) RankUp(*part);
  UpgradeFlown();
  BuyDrones();
  BuyPieces();
  BuyBoxes();
  BuySkills();
  BuyCards();
  UnlockNext();
  UpgradeNext();
}
