/*
 * Turns tables of offers into shops, shows them and carries out the trades. Setup copies the
 * event's table into packages, ShowOffers binds these to rows on the screen, and a row's callback
 * leads to BuyItemPackage, which checks, takes the price, notes the trade and gives the item. The
 * alien shop shares that purchase path, but builds its offers from the player's record and
 * remembers purchases there. Setup of a seasonal shop also notices when Lost Ring or Dark Rise has
 * come again and resets what belongs to the last time.
 */
#include "events/EventShop.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "events/GameEventManager.h"
#include "events/PopupRingEventShop.h"
#include "events/Season.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "ui/base/Price.h"
#include "ui/base/ScreenHelpers.h"

namespace {

using enum Item;

// Fields left out of a row are zero or empty, which means an ordinary offer without a particular
// machine, card or device.
struct OfferRow {
  Item item;
  int amount, price;
  int id = 0;      // of the machine, the card or the device
  int oneTime = 0; // sold once: the number by which records remember it, whatever else comes into the table
  const char* report = "";
};

// ReportOf looks a row up by its item alone, so an item may stand here only once; a second row
// would be counted under the first one's name.
constexpr OfferRow kChristmas[] = {{GOLD, 25000, 10, 0, 0, "Gold"},
                                   {BOSS_DUEL_TICKET, 1, 100, 0, 0, "Boss duel ticket"},
                                   {NORMAL_BOX, 5, 35, 0, 0, "Normal Box"},
                                   {EPIC_BOX, 1, 50, 0, 0, "Epic Box"},
                                   {RANDOM_PIECE, 5, 75, 0, 0, "Random device part"},
                                   {GOLDEN_TICKET, 100, 200, 0, 0, "Golden Ticket"},
                                   {DEVICE_BOX, 1, 250, 0, 0, "Device Box"},
                                   {LEGEND_BOX, 3, 3000, 0, 1, "Legend Box"},
                                   {ION_ONE, 30, 3000, 0, 2, "ION ONE"},
                                   {CARD, 1, 3000, 9, 3, "Winter Snow Power Card"}};
constexpr OfferRow kHalloween[] = {{MAIN_PIECE, 4, 300},        {SUB_PIECE, 4, 300},      {CORE_PIECE, 4, 300},
                                   {NORMAL_BOX, 5, 100},        {EPIC_BOX, 1, 100},       {DEVICE_BOX, 1, 200},
                                   {GOLDEN_TICKET, 50, 100},    {SPIN_TICKET, 10, 100},   {GOLD, 1000000, 100},
                                   {LEGEND_BOX, 3, 2500, 0, 1}, {ION_ONE, 10, 2500, 0, 2}};
// Ordinary offers are numbered by their place in the table, and those numbers go into the trade
// reports. Moving or inserting a row here changes what a number refers to.
constexpr OfferRow kLostRing[] = {{SUB_PIECE, 50, 10000, 299}, {RANDOM_PIECE, 4, 500}, {GOLD, 250000, 200},
                                  {SPIN_TICKET, 10, 200},      {NORMAL_BOX, 5, 250},   {GOLDEN_TICKET, 100, 400},
                                  {EPIC_BOX, 1, 350},          {DEVICE_BOX, 1, 500},   {LEGEND_BOX_KEY, 1, 1000}};
constexpr OfferRow kDarkRise[] = {{MAIN_PIECE, 10, 1000}, {SUB_PIECE, 10, 1000}, {CORE_PIECE, 10, 1000},
                                  {SPIN_TICKET, 10, 200}, {NORMAL_BOX, 5, 100},  {GOLDEN_TICKET, 100, 400},
                                  {EPIC_BOX, 1, 250},     {DEVICE_BOX, 1, 500},  {LEGEND_BOX_KEY, 1, 2000}};
// For pieces the fourth value becomes id2, for devices id4.
constexpr OfferRow kCoop[] = {{MAIN_PIECE, 100, 2500, 352}, {RANDOM_PIECE, 5, 20},      {MAIN_PIECE, 10, 25},
                              {SUB_PIECE, 10, 25},          {CORE_PIECE, 10, 25},       {ION_ONE, 10, 300},
                              {DEVICE_ITEM, 1, 500, 146},   {DEVICE_ITEM, 1, 500, 147}, {DEVICE_ITEM, 1, 500, 148},
                              {DEVICE_ITEM, 1, 500, 149},   {DEVICE_ITEM, 1, 500, 150}, {DEVICE_ITEM, 1, 500, 145}};

// An event without a table gets an empty span, and so a shop with nothing in it.
std::span<const OfferRow> RowsOf(GAME_EVENT_TYPE event) {
  switch (event) {
    case GAME_EVENT_TYPE::HALLOWEEN: return kHalloween;
    case GAME_EVENT_TYPE::CHRISMAS: return kChristmas;
    case GAME_EVENT_TYPE::LOST_RING: return kLostRing;
    case GAME_EVENT_TYPE::COOP: return kCoop;
    case GAME_EVENT_TYPE::DARK_RISE: return kDarkRise;
    default: return {};
  }
}

// The name under which a Christmas trade is counted.
std::string ReportOf(const EventShopPackage& offer) {
  // The search must succeed, so this may be called only with offers made from kChristmas.
  return std::ranges::find(kChristmas, offer.item.item, &OfferRow::item)->report;
}

// Older games counted the calendar's editions, as year and month, together with the makers'.
void TakeOverCalendar() {
  // The presence of the calendar's key marks the move as done, which is why it is written even
  // when there is nothing to move.
  constexpr const char *kTogether = "game_event_time", *kCalendar = "calendar_event_day";
  if (Settings::Has(kCalendar)) return;
  const int month = Settings::GetInt(kTogether);
  // Values above 202600 are read as year and month: 202611 becomes 20261101, the same form as the
  // calendar's present edition numbers, so the two can be compared. Smaller values are the makers'
  // own and stay where they are.
  const bool isCalendar = month > 202600;
  Settings::SetInt(kCalendar, isCalendar ? month * 100 + 1 : 0); // seasons end on the first
  if (isCalendar) Settings::SetInt(kTogether, 0);
}

ItemPackage Pieces(Item kind, int amount, int machine) {
  ItemPackage pieces(kind, amount);
  pieces.id2 = machine;
  return pieces;
}

}

void EventShop::Setup() {
  packages.clear();
  int ordinary = 0;
  for (const OfferRow& row : RowsOf(eventID)) {
    // One-time offers keep their fixed number and don't advance the count. In the Halloween table
    // the nine ordinary rows get 1 to 9, while the last two keep 1 and 2; isOneTime tells equal
    // numbers apart.
    EventShopPackage offer{
        .id = row.oneTime ? row.oneTime : ++ordinary, .price = row.price, .isOneTime = row.oneTime != 0};
    offer.item = ItemPackage(row.item, row.amount);
    (row.item == DEVICE_ITEM ? offer.item.id4 : offer.item.id2) = row.id;
    if (row.item == CARD) offer.item.id3 = 1; // its level
    packages.push_back(std::move(offer));
  }
  // The offers can be built without a profile, but the check for a new edition changes the
  // player's records and has to wait for one.
  const ProfileManager* service = ProfileManager::Instance();
  if (service && service->GetMyProfile()) CheckEdition();
}

// When an event comes again, its packs can be bought again, and its bosses are back. What the last ones paid is given
// to who has left it there.
void EventShop::CheckEdition() const {
  // Has to come before the counter is read, or an old calendar value would be compared with the
  // makers' numbers.
  TakeOverCalendar();
  const auto [counter, edition] = GameEventManager::Instance()->GetEdition();
  const bool isLostRing = eventID == GAME_EVENT_TYPE::LOST_RING;
  // Editions only count upwards here: one that is equal to or lower than the stored number changes
  // nothing.
  if ((!isLostRing && eventID != GAME_EVENT_TYPE::DARK_RISE) || Settings::GetInt(counter) >= edition) return;
  const GameData& data = Catalogue();
  for (const auto& pack : isLostRing ? data.GetLostRingSalePackage() : data.GetDarkMetalSalePackage())
    ProfileManager::Instance()->ClearBoughtLimitedPackageTime(pack->productID);
  if (isLostRing) {
    // Claims for every boss before the progress is cleared, because afterwards nothing would show
    // what was still due.
    for (int boss = 0; boss < int(Profile().GetLostRingBossProcess().size()); ++boss) PopupRingEventShop::Claim(boss);
    Profile().ClearLostRingBoss();
  }
  // Written last, so that if the work is cut short the next Setup does it again instead of taking
  // it as done.
  Settings::SetInt(counter, edition);
}

Item EventShop::GetCurrency() const {
  const Season* season = SeasonOf(eventID);
  // An event type without a season falls back to energy stones.
  return season ? season->item : ENERGY_STONE;
}

bool EventShop::IsBoughtOnetimePackage(const EventShopPackage& offer) const {
  return offer.isOneTime && Profile().IsBoughtOnetimeEventItem(eventID, offer.id);
}

bool EventShop::BuyItemPackage(const EventShopPackage& offer, const ItemPackage& item) {
  // The check for an earlier purchase stands before Pay, so a refused trade costs nothing. The
  // call is virtual, which lets the alien shop apply its own record.
  if (IsBoughtOnetimePackage(offer) || !Pay({GetCurrency(), offer.price}, CONSUME_CHANNEL::NONE)) return false;
  WriteDown(offer);
  // Gives the item handed in by the row, while the price and the number noted come from the offer.
  ProfileManager::Instance()->ProcessItemPack(item, m_Source, true);
  EventManager::TriggerEvent("UpdateStatus");
  return true;
}

// Only one-time offers enter the player's record; the rest of the method reports the trade. Co-op
// trades are not reported.
void EventShop::WriteDown(const EventShopPackage& offer) {
  if (offer.isOneTime) Profile().AddBoughtOnetimeEventItem(eventID, offer.id);
  using enum GAME_EVENT_TYPE;
  if (eventID == CHRISMAS && !offer.isOneTime) AnalyticsManager::LogTradingChristmasItem(ReportOf(offer));
  if (eventID == CHRISMAS && offer.isOneTime) AnalyticsManager::LogTradingOneTimeChristmasItem(ReportOf(offer));
  if (eventID == HALLOWEEN && !offer.isOneTime) AnalyticsManager::LogTradingHalloween(offer.id);
  if (eventID == HALLOWEEN && offer.isOneTime) AnalyticsManager::LogTradingOneTimeHalloween(offer.id);
  if (eventID == LOST_RING || eventID == DARK_RISE) AnalyticsManager::LogTradingLostRingItem(offer.id);
}

EventAlienModeShop::EventAlienModeShop() : EventShop(GAME_EVENT_TYPE::NONE, PACK_SOURCE::WEEKLY_EVENT) {}

void EventAlienModeShop::Add(const ItemPackage& item, int price) {
  // The number is the place in the list, from 1, and purchases are remembered by it. The record's
  // rows must therefore keep their order until the next draw.
  packages.push_back({.id = int(packages.size()) + 1, .price = price, .item = item, .isOneTime = true});
}

void EventAlienModeShop::Setup() {
  constexpr int kPieces = 10, kRareShip = 101;
  // An empty record is filled by a draw, which then calls Setup again. That second call finds at
  // least four rows, so the two don't call each other endlessly.
  if (MySeasons().GetAlienShopEvent().empty()) return ResetShopItem();
  packages.clear();
  for (const EventShopConfig& row : MySeasons().GetAlienShopEvent()) {
    if (IsPiece(row.item)) {
      // Pieces always come in tens, at 500 for the ship found only here and 300 for others. Other
      // items take amount and price from the catalogue, and one without an entry there isn't
      // offered.
      Add(Pieces(row.item, kPieces, row.id2), row.id2 == kRareShip ? 500 : 300);
    } else if (const EventPricingPackge* price = Catalogue().GetEventPricingPackage(row.item)) {
      Add({row.item, price->amount}, price->price);
    }
  }
}

// Three useful things, a ship that is only found here, and pieces of eight other machines.
void EventAlienModeShop::ResetShopItem() {
  constexpr size_t kOffers = 12;
  PlayerProfile& profile = Profile();
  // New offers reuse the numbers from 1, so the old purchase marks must go too, or fresh offers
  // would appear as bought.
  profile.Seasons().ClearBoughtEventShop(int(WeeklyEvent::ALIEN_MODE));
  profile.Seasons().ClearAlienShopEvent();
  std::vector pool{SPIN_TICKET, NORMAL_BOX, EPIC_BOX, GOLDEN_TICKET, LEGEND_BOX_KEY};
  for (int i = 0; i < 3; ++i) {
    // The upper bound is exclusive, so the iterator stays inside the pool. Erasing what was drawn
    // keeps the three items different.
    const auto drawn = pool.begin() + RandomInt(0, int(pool.size()));
    profile.Seasons().AddAlienShopEvent({*drawn, 0});
    pool.erase(drawn);
  }
  profile.Seasons().AddAlienShopEvent({MAIN_PIECE, 101});
  constexpr Item kPieces[] = {MAIN_PIECE, SUB_PIECE, CORE_PIECE};
  // Puts an end to the loop even when there are too few different pieces to reach twelve; the shop
  // then has fewer offers.
  constexpr int kDraws = 1000; // most are there already in the end
  for (int i = 0; i < kDraws && profile.Seasons().GetAlienShopEvent().size() < kOffers; ++i) {
    const Item kind = kPieces[RandomInt(0, 3)];
    const int machine = Hub().GetRandomPieceIDByPart(kind, false);
    // Kind and machine must both match to count as a repeat, so one number may appear under two
    // kinds. This also keeps the special ship from being added twice.
    const bool isThere = std::ranges::any_of(
        profile.Seasons().GetAlienShopEvent(),
        [kind, machine](const EventShopConfig& row) { return row.item == kind && row.id2 == machine; });
    if (!isThere) profile.Seasons().AddAlienShopEvent({kind, machine});
  }
  Setup();
}

bool EventAlienModeShop::IsBoughtOnetimePackage(const EventShopPackage& offer) const {
  // Doesn't ask for isOneTime, since Add sets it on every offer here.
  return MySeasons().IsBoughtWeeklyEventItem(offer.id, int(WeeklyEvent::ALIEN_MODE));
}

void EventAlienModeShop::WriteDown(const EventShopPackage& offer) {
  MySeasons().TickBoughtEventShop(offer.id, int(WeeklyEvent::ALIEN_MODE));
  AnalyticsManager::LogAlienShopClickBuy(offer.item.GetAmount(), offer.item.item);
}

void ShowOffers(std::vector<Ref<UITradingPackage>>& rows, const Ref<UITradingPackage>& sample,
                const std::shared_ptr<EventShop>& shop) {
  // Without a shop the list is empty, so no callback is made that would use the null pointer.
  const std::vector<EventShopPackage> offers = shop ? shop->GetPackages() : std::vector<EventShopPackage>();
  FillList(rows, sample, offers.size(), [&](UITradingPackage& row, int i) {
    // The callbacks hold their own copies of the offer and the shared pointer. They stay valid
    // after this function returns, and keep the shop alive even when the manager has replaced it.
    EventShopPackage offer = offers[size_t(i)];
    offer.description = GetItemName(offer.item.item);
    row.Setup(offer,
              {.currency = Hub().GetItemSpriteByID(shop->GetCurrency()),
               .IsEnoughEventItem =
                   [shop](int price) {
                     return ShortageOf({shop->GetCurrency(), price}) == Shortage::NONE;
                   },
               .IsBoughtEventItem = [shop, offer](int) { return shop->IsBoughtOnetimePackage(offer); },
               .m_TradingCallback =
                   [shop, offer](int, int, const ItemPackage& item) { return shop->BuyItemPackage(offer, item); }});
  });
}
