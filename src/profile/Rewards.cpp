// How everything that the game gives reaches the player's record.

#include "core/EventManager.h"
#include "core/ToInt.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/Files.h"
#include "events/Season.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"
#include "ui/base/TutorialManager.h"

namespace {

ItemPackage DrawPieces(int amount) {
  ItemPackage pieces(Hub().GetRandomDevicePieceItem(), amount);
  // The kind of piece has to be drawn first, because the machine is then drawn among those of that
  // kind.
  pieces.id2 = Hub().GetRandomPieceIDByPart(pieces.item, false);
  return pieces;
}

int DeviceOf(const ItemPackage& package) {
  // A package either names its device in id4 or leaves it at 0 and asks for a draw by rarity (id2)
  // and star (id3). When the draw finds nothing, the exception leaves ProcessItemPack before it
  // saves.
  if (package.id4 != 0) return package.id4;
  const DeviceItemData* drawn = Catalogue().GetRandomDeviceItem(static_cast<Rarity>(package.id2), package.id3);
  if (!drawn) throw std::out_of_range("no device of that rarity and star");
  return drawn->id;
}

}

void ProfileManager::ProcessItemPack(const ItemPackage& package, PACK_SOURCE source, bool isUpdate, int bonusPercent) {
  if (package.item == Item::RANDOM_PIECE)
    return ProcessItemPack(DrawPieces(package.amount), source, isUpdate, bonusPercent);

  PlayerProfile& profile = MyProfile();
  const CURRENCY_CHANNEL channel = GameData::GetCurrencyChannelFromPackageSource(source);
  const int amount = package.GetAmount(), raw = package.amount;
  // The bonus is cut to a whole number before it is added: 7 with 50 percent gives 7 + 3 = 10.
  // Working in double keeps the product from overflowing an int. Cases that pass amount or raw
  // ignore the bonus.
  const int raised = ToInt(amount + std::trunc(double(amount) * bonusPercent / 100));
  switch (package.item) {
    // Gold passes true whatever the caller asked for, while gems hand isUpdate on.
    case Item::GOLD: AddGold(raised, channel, true); break;
    case Item::GEM: AddGem(raised, channel, isUpdate); break;
    case Item::GOLDEN_TICKET: profile.AddGoldenTicket(amount); break;
    case Item::STAR: profile.AddOffsetStar(amount); break;
    case Item::VIP_POINT: profile.AddVipPoint(raw); break;

    case Item::BOOSTER_B: profile.AddPreBooster(0, raised); break;
    case Item::BOOSTER_DOUBLEGOLD: profile.AddPreBooster(1, raised); break;
    case Item::BOOSTER_MAGNET: profile.AddPreBooster(2, raised); break;
    case Item::BOOSTER_HP: profile.AddPreBooster(3, raised); break;
    case Item::ALL_BOOSTER:
      // Each of the four boosters gets the full number, so a package of 5 without a bonus gives 20
      // in all.
      for (const int booster : {0, 1, 3, 2}) profile.AddPreBooster(booster, raised);
      break;
    case Item::SUPER_BOOM: profile.AddSuperPrebooster(SuperPreBoosterType::SUPER_BOOM, raised); break;
    case Item::SUPER_SHIELD: profile.AddSuperPrebooster(SuperPreBoosterType::SUPER_SHIELD, raised); break;

    case Item::FREE_RESELECT: AddFreeReselect(amount); break;
    // This and the next two are switches, so the amount doesn't matter and a second package
    // changes nothing.
    case Item::REMOVE_ADS: profile.m_HasRemoveAds = 1; break;
    case Item::PERMANENT_RESELECT: profile.m_PermanentReselect = 1; break;
    case Item::PERMANENT_DOUBLE_GOLD: profile.SetDoubleGoldEver(1); break;

    case Item::NORMAL_BOX: profile.AddStorageNormalBox(raised); break;
    case Item::EPIC_BOX: profile.AddStorageEpicBox(raised); break;
    case Item::LEGEND_BOX: profile.AddLegendBox(amount); break;
    case Item::LEGEND_BOX_KEY: profile.AddLegendBoxKey(amount); break;
    case Item::DEVICE_BOX: profile.AddStorageDeviceBox(amount); break;
    case Item::SPIN_TICKET: profile.AddRemainingSpinTime(raised); break;

    case Item::CARD: profile.UnlockCard(package.id2, package.id3, true); break;
    // One device is added, whatever the amount says.
    case Item::DEVICE_ITEM: profile.AddDeviceItem(DeviceOf(package)); break;
    case Item::MAIN_PART: profile.UnlockMainShip(package.id2); break;
    case Item::SUB_PART: profile.UnlockSubShip(package.id2); break;
    case Item::CORE_PART: profile.UnlockCorePower(package.id2); break;
    case Item::MAIN_PIECE:
    case Item::SUB_PIECE:
    case Item::CORE_PIECE: profile.AddPiece(package.id2, amount, PartOf(package.item)); break;

    case Item::EVENT_HALLOWEEN:
    case Item::EVENT_XMAS:
    case Item::EVENT_LOSTRING:
    // The result of SeasonOf is used at once, so an event item added to this group needs a season
    // that it can find.
    case Item::EVENT_DARK_METAL: profile.AddEventItem(SeasonOf(package.item)->type, amount); break;
    case Item::BOSS_DUEL_TICKET: profile.AddDuelTicket(raw); break;
    case Item::EVENT_LOSTRING_DUEL_TICKET: profile.AddLostRingDuelTicket(amount); break;
    case Item::ALIEN_COIN: profile.Seasons().AddWeeklyEventItem(raw, int(WeeklyEvent::ALIEN_MODE)); break;
    case Item::ENERGY_STONE: profile.AddEneryStone(amount); break;
    case Item::ION_ONE: profile.AddIonOne(amount); break;
    case Item::COOP_TICKET:
      // Tickets that come before the mode can be unlocked are dropped, not kept for later.
      if (TutorialManager()->IsGoodToUnlockCoopMode()) profile.AddCoopTicket(amount);
      break;

    // These leave by return and skip the save below, as nothing was given. RANDOM_PIECE was dealt
    // with at the top and is listed to complete the switch.
    case Item::RANDOM_CARD: // its giver has drawn the card
    case Item::PET:
    case Item::CRAFTING_SLOT:
    case Item::RANDOM_PIECE: return;
  }
  profile.SaveDataToLocal(false);
}

void ProfileManager::ProcessDeviceItemPack(int id, int amount, Item item) {
  // An item that is no machine piece gives PartType::NONE and adds nothing, but the shop is still
  // told to refresh. Saving is left to the caller.
  if (const PartType type = PartOf(item); type != PartType::NONE) MyProfile().AddPiece(id, amount, type);
  EventManager::TriggerEvent("UpdateShopInfo");
}

// Choices of a permanent machine that cost nothing.
int ProfileManager::GetFreeReselect() const { return MyProfile().freeReselect; }
// Raise stops at the largest int. Nothing is saved here, so callers do that themselves, as
// ConsumeFreeReselect does.
void ProfileManager::AddFreeReselect(int amount) { Raise(MyProfile().freeReselect, amount); }
bool ProfileManager::ConsumeFreeReselect() {
  if (GetFreeReselect() <= 0) return false;
  AddFreeReselect(-1);
  MyProfile().SaveDataToLocal(false);
  return true;
}

// Early versions kept them in the settings, where they stayed behind on the old device.
void ProfileManager::TakeOverFreeReselects() {
  constexpr const char* kEarly = "key_free_reselect";
  if (!Settings::Has(kEarly)) return;
  // A negative number counts as 0 and so can't eat into what the profile holds. The old key is
  // deleted before the flush, and the test above then makes later calls do nothing.
  AddFreeReselect(std::max(Settings::GetInt(kEarly), 0));
  Settings::Delete(kEarly);
  FlushAsOne();
}
