// The packs for real money: the part of the catalogue that is written here, as tables.

#include "data/GameData.h"
#include "game/Shortcuts.h"
#include "profile/PlayerVip.h"
#include "profile/PlayerWallet.h"
#include "shop/PackRecords.h"

namespace {

using Packs = GameData::Shared<IAPPackage>;
using enum Item;

// Contents grow with the remote purchase multiplier, unless they are a thing that can't.
struct Content {
  // The tables fill these fields by position, so their order must stay as it is; {SUB_PIECE, 50,
  // 299} sets item, amount and id2.
  Item item;
  int amount;
  // In the piece packs this is the machine's number.
  int id2 = 0;
  // Make turns this round into isEffectByK, so false means that the amount grows.
  bool isFixed = false;
  const char* icon = "";
};
constexpr Content Fixed(Item item, int amount, int id2 = 0) { return {item, amount, id2, true}; }
// Gives the content a sprite of its own beside the icon of the pack. Such contents still grow with
// the multiplier.
constexpr Content Shown(Item item, int amount, const char* icon) { return {item, amount, 0, false, icon}; }

// The rarer settings of a pack, which rows name one by one. Designated initializers must follow
// the order of declaration, so a field moved here can break rows that name several.
struct More {
  // Gems given by the pack itself, not as a content. LoadIAPPack also recognises gem packs by this
  // number being other than zero, so packs with GEM among their contents don't count as such.
  int gems = 0;
  bool isFixed = false; // the pack doesn't grow with the multiplier
  // Nothing works this out from the prices. Whoever changes a price in a table has to change the
  // percentage by hand.
  int salePercent = 0;
  int description = -1;
  bool isDouble = false;
  int subsTime = 0, totalSubEarn = 0;
  // The tables of PackOffer rows leave this at -1; AddEventPacks fills it from EventRow.
  int limit = -1;
  // The productID of a pack in kMainPacks whose price the super sale is measured against. For
  // "supersale1_1" that pack costs 49.99$, and 60 percent off gives the 19.99$ of the row.
  const char* prime = "";
  // The loaders of starter packs, sales and event packs set the type themselves, so it only counts
  // in rows that reach Make directly.
  IAP_TYPE type = IAP_TYPE::NORMAL;
};

// The common shape of a pack on its way to Make. The loaders copy a row before they adjust it, so
// the tables stay as written.
struct PackOffer {
  // Not unique: a discounted pack often repeats the number of the full one, as 8 does in the main,
  // sale and super sale tables. Use the productID to tell them apart.
  int packID;
  std::string productID;
  const char* price;
  int title;
  // In kMainPacks this is a hundred points per dollar, rounded up: 39.99$ gives 4000. The rows of
  // kSalePacks keep the points of the full price, so 34.99$ still gives 5000.
  int vipPoint;
  const char* icon;
  std::vector<Content> contents = {};
  More more = {};
};

// clang-format off
const std::vector<PackOffer> kMainPacks{
    {33, "pack40", "39.99$", 436, 4000, "ico-chest-27", {}, {.gems = 8000}},
    {31, "com.quillor.iap.pack7", "99.99$", 436, 10000, "ico-chest-27", {}, {.gems = 30000}},
    {8, "com.quillor.iap.pack6", "49.99$", 114, 5000, "ico-chest-14", {}, {.gems = 12000}},
    {7, "com.quillor.iap.pack5", "19.99$", 113, 2000, "ico-chest-15", {}, {.gems = 4100}},
    {6, "com.quillor.iap.pack4", "9.99$", 112, 1000, "ico-chest-16", {}, {.gems = 2000}},
    {5, "com.quillor.iap.pack3", "4.99$", 111, 500, "ico-chest-18", {}, {.gems = 950}},
    {4, "com.quillor.iap.pack2", "1.99$", 110, 200, "ico-chest-17", {}, {.gems = 350}},
    {12, "com.quillor.iap.normalbox1", "2.99$", 214, 300, "ico-chest-12", {{NORMAL_BOX, 10}}},
    {16, "com.quillor.iap.normalbox2", "12.99$", 219, 1300, "ico-chest-13", {{NORMAL_BOX, 50}}},
    {13, "com.quillor.iap.epicbox1", "5.99$", 215, 600, "ico-chest-04", {{EPIC_BOX, 5}}},
    {15, "com.quillor.iap.epicbox2", "29.99$", 220, 3000, "ico-chest-09", {{EPIC_BOX, 25}}},
    {45, "com.quillor.iap.epicbox3", "49.99$", 220, 5000, "ico-chest-09", {{EPIC_BOX, 45}}},
    {49, "devicebox_1", "4.99$", 578, 500, "box-device", {{DEVICE_BOX, 5}}},
    {50, "devicebox_2", "14.99$", 578, 1500, "box-device", {{DEVICE_BOX, 18}}},
    {51, "devicebox_3", "49.99$", 578, 5000, "box-device", {{DEVICE_BOX, 70}}},
    {14, "com.quillor.iap.spinticket1", "1.99$", 217, 200, "ico-chest-10", {{SPIN_TICKET, 10}}},
    {17, "com.quillor.iap.spinticket2", "8.99$", 221, 900, "ico-chest-11", {{SPIN_TICKET, 50}}},
    {2, "com.quillor.iap.doublegold", "9.99$", 66, 1000, "ico-chest-06", {}, {.isFixed = true}},
    {18, "com.quillor.iap.premium1", "9.99$", 66, 1000, "", {{GEM, 1000}, {GEM, 300}}, {.subsTime = 10,
     .totalSubEarn = 4000, .type = IAP_TYPE::SUBCRIPTION}},
    {99, "invest_pack", "9.99$", 66, 1000, "", {}, {.isFixed = true}},
    {98, "privilege_30d_mini", "4.99$", 612, 500, "ico-privilege-card", {{GEM, 1000}, {GEM, 300}}, {.subsTime = 30,
     .totalSubEarn = 10000}},
    {97, "privilege_30d_big", "14.99$", 613, 1500, "ico-senior-privilege-card", {{GEM, 3000}, {GEM, 1400}},
     {.subsTime = 30, .totalSubEarn = 45000}},
};

// LoadIAPPack adds these after the starter, event, world and piece packs, which puts them behind
// those in the list that searches run through from the front.
const std::vector<PackOffer> kLastMainPacks{
    {29, "pack.goldenticket1", "9.99$", 406, 1000, "ico-golden-ticket-pack", {{GOLDEN_TICKET, 300}}, {.isFixed = true,
     .isDouble = true}},
    {52, "crafting_slot", "2.99$", 576, 300, "ico-golden-ticket-pack", {}, {.isFixed = true}},
};

// Stands last in each starter pack. LoadWorldPackage relies on that for the first row when it
// drops the last content, and RecalculateIAPPackage leaves this item out when it scales the
// others.
constexpr Content kRemoveAds = Fixed(REMOVE_ADS, 1);
const std::vector<PackOffer> kStarterPacks{
    {9, "com.quillor.iap.starterpack1", "0.99$", 146, 100, "ico-chest-07", {{GEM, 500}, {GOLDEN_TICKET, 50},
     {NORMAL_BOX, 3}, {EPIC_BOX, 1}, kRemoveAds}, {.salePercent = 10, .description = 147}},
    {1, "com.quillor.iap.starterpack", "2.99$", 115, 300, "ico-chest-08", {{GEM, 1200}, {GOLDEN_TICKET, 150},
     {NORMAL_BOX, 10}, {EPIC_BOX, 3}, kRemoveAds}, {.salePercent = 6, .description = 119}},
    {10, "com.quillor.iap.starterpack2", "4.99$", 157, 500, "ico-chest-03", {{GEM, 1500}, {GOLDEN_TICKET, 250},
     {NORMAL_BOX, 15}, {EPIC_BOX, 5}, kRemoveAds}, {.salePercent = 4, .description = 158}},
    {11, "com.quillor.iap.starterpack3", "9.99$", 143, 1000, "ico-chest-01", {{GEM, 2500}, {GOLDEN_TICKET, 500},
     {EPIC_BOX, 10}, {NORMAL_BOX, 30}, kRemoveAds}, {.salePercent = 3, .description = 144}},
};

// LoadEventPackage makes every row here fixed and double, so the rows don't say so. A full pack
// stands before its sale of the same packID: a search for 42 finds the one for 14.99$, and the
// cheaper one is reached by productID.
const std::vector<PackOffer> kEventItemPacks{
    {32, "pack.bossduelticket", "1.99$", 1364, 200, "item_31", {{BOSS_DUEL_TICKET, 10}}},
    {42, "pack.bossduelticket2", "14.99$", 1364, 1500, "item_31", {{BOSS_DUEL_TICKET, 100}}},
    {42, "pack.bossduelticket2.sale", "9.99$", 1364, 1500, "item_31", {{BOSS_DUEL_TICKET, 100}}},
    {43, "pack.event.item", "9.99$", 1840, 1000, "item_32", {{EVENT_XMAS, 500}}},
    {44, "pack.event.item2", "29.99$", 1840, 3000, "item_32", {{EVENT_XMAS, 1800}}},
    {260, "pack.event.item3", "49.99$", 1840, 5000, "item_32", {{EVENT_XMAS, 3500}}},
    {44, "pack.event.item2.sale", "14.99$", 1840, 3000, "item_32", {{EVENT_XMAS, 1800}}},
    {261, "pack.event.item3.sale", "24.99$", 1840, 5000, "item_32", {{EVENT_XMAS, 3500}}},
    {45, "pack.event.double.item", "9.99$", 1841, 1000, "item_32", {{EVENT_XMAS, 500}}},
};

// LoadMonthlyPackage files all of these under the key 1 of m_MonthlyPackages, in this order.
const std::vector<PackOffer> kMonthlyPacks{
    {201, "monthly_pack1", "4.99$", 215, 500, "ico-chest-04", {{GEM, 1000}, {GOLDEN_TICKET, 150}, {SPIN_TICKET, 20}}},
    {202, "monthly_pack2", "9.99$", 215, 1000, "ico-chest-04", {{GEM, 2000}, {GOLDEN_TICKET, 300}, {NORMAL_BOX, 30}}},
    {203, "monthly_pack3", "29.99$", 215, 3000, "ico-chest-04", {{GEM, 6500}, {GOLDEN_TICKET, 600}, {EPIC_BOX, 30}}},
    {204, "monthly_pack4", "49.99$", 215, 5000, "ico-chest-04", {{GEM, 14000}, {GOLDEN_TICKET, 1000},
     {DEVICE_BOX, 25}}},
    {205, "monthly_pack5", "69.99$", 215, 7000, "ico-chest-04", {{GEM, 20000}, {GOLDEN_TICKET, 1500}, {LEGEND_BOX, 1}}},
    {206, "monthly_pack6", "99.99$", 215, 10000, "ico-chest-04", {{GEM, 30000}, {GOLDEN_TICKET, 3000},
     {LEGEND_BOX, 2}}},
};

// 40 pieces of one machine with gems and gold, and the discounted twin of the pack.
struct PieceRow {
  PartType type;
  // The machine counts from 1 within its type. It ends up in the product name, in the id2 of the
  // pieces and as a key of m_MachineSalePackages, so renumbering a row changes all three.
  int machine, packID;
  const char* price;
  const char* salePrice;
  int title, vipPoint, gems, gold;

  // Both product IDs are built on this, for example "piece.subship.pack3" for SUB and 3. A change
  // here renames products that are looked up by exact text.
  std::string Name() const {
    const char* kind = type == PartType::MAIN ? "mainship" : type == PartType::SUB ? "subship" : "core";
    return std::string("piece.") + kind + ".pack" + std::to_string(machine);
  }
  // Main machine 1 is the exception with "_10" at its end. The sale name has neither this ending
  // nor the prefix, so one can't be made from the other by adding ".sale".
  std::string ProductID() const {
    return "com.quillor.iap." + Name() + (type == PartType::MAIN && machine == 1 ? "_10" : "");
  }
  std::string SaleProductID() const { return Name() + ".sale"; }
};

// Each row yields two packs with one packID: AddPiecePacks makes the full one and
// LoadMachinePartSale the discounted one.
constexpr PieceRow kPiecePacks[]{
    {PartType::MAIN, 1, 20, "9.99$", "6.99$", 5, 1000, 1000, 250000},
    {PartType::MAIN, 2, 21, "4.99$", "2.99$", 6, 500, 500, 100000},
    {PartType::MAIN, 3, 22, "6.99$", "4.99$", 7, 700, 700, 200000},
    {PartType::MAIN, 4, 23, "9.99$", "6.99$", 151, 1000, 1000, 250000},
    {PartType::MAIN, 5, 24, "11.99$", "9.99$", 204, 1200, 1200, 350000},
    {PartType::MAIN, 6, 34, "14.99$", "9.99$", 424, 1500, 1500, 400000},
    {PartType::MAIN, 7, 41, "19.99$", "14.99$", 489, 2000, 2000, 400000},
    {PartType::MAIN, 8, 47, "24.99$", "19.99$", 530, 2500, 2000, 500000},
    {PartType::SUB, 1, 25, "9.99$", "6.99$", 8, 1000, 1000, 200000},
    {PartType::SUB, 2, 26, "4.99$", "2.99$", 9, 500, 500, 100000},
    {PartType::SUB, 3, 27, "6.99$", "4.99$", 10, 700, 700, 200000},
    {PartType::SUB, 4, 28, "9.99$", "6.99$", 153, 1000, 1000, 250000},
    {PartType::SUB, 5, 35, "11.99$", "9.99$", 395, 1200, 1200, 350000},
    {PartType::SUB, 6, 36, "14.99$", "9.99$", 418, 1500, 2000, 500000},
    {PartType::SUB, 7, 46, "19.99$", "14.99$", 490, 2500, 2500, 600000},
    {PartType::SUB, 8, 48, "24.99$", "19.99$", 490, 2500, 2000, 500000},
    {PartType::COREPOWER, 1, 37, "2.99$", "1.99$", 72, 300, 300, 100000},
    {PartType::COREPOWER, 2, 38, "2.99$", "1.99$", 73, 300, 300, 100000},
    {PartType::COREPOWER, 3, 39, "4.99$", "3.99$", 74, 500, 500, 150000},
    {PartType::COREPOWER, 4, 40, "9.99$", "6.99$", 425, 1000, 1000, 250000},
};

// These go to m_IAPPackagesSale alone, so the ordinary getters don't find them. LoadSaleIAPPackage
// gives each row its type, and all but "pack_double" repeat the packID of a pack in kMainPacks.
const std::vector<PackOffer> kSalePacks{
    {19, "pack_double", "34.99$", 114, 5000, "ico-chest-14", {}, {.isFixed = true, .salePercent = 30}},
    {8, "com.quillor.iap.pack6sale", "34.99$", 114, 5000, "ico-chest-14", {}, {.gems = 12000, .salePercent = 30}},
    {7, "com.quillor.iap.pack5sale", "14.99$", 113, 2000, "ico-chest-15", {}, {.gems = 4100, .salePercent = 30}},
    {6, "com.quillor.iap.pack4sale", "6.99$", 112, 1000, "ico-chest-14", {}, {.gems = 2000, .salePercent = 30}},
    {16, "com.quillor.iap.normalbox2sale", "8.99$", 219, 1300, "ico-chest-13", {{NORMAL_BOX, 50}}, {.salePercent = 30}},
    {15, "com.quillor.iap.epicbox2sale", "19.99$", 220, 3000, "ico-chest-09", {{EPIC_BOX, 25}}, {.salePercent = 30}},
    {13, "com.quillor.iap.epicbox1sale", "2.99$", 215, 600, "ico-chest-04", {{EPIC_BOX, 5}}, {.salePercent = 50}},
    {50, "devicebox_2_sale", "9.99$", 578, 1500, "box-device", {{DEVICE_BOX, 18}}, {.salePercent = 35}},
    {51, "devicebox_3_sale", "34.99$", 578, 5000, "box-device", {{DEVICE_BOX, 70}}, {.salePercent = 35}},
};

// The order is that of the schedule, and LoadListIapSaleBySchedule returns the packs in it. Each
// productID must match a row of kSalePacks letter for letter, since a step without a match is
// passed over silently.
constexpr struct {
  const char* productID;
  int days;
} kFirstSales[]{
    {"pack_double", 9},
    {"com.quillor.iap.epicbox2sale", 3},
    {"devicebox_2_sale", 3},
    {"com.quillor.iap.normalbox2sale", 3},
    {"com.quillor.iap.epicbox1sale", 3},
    {"com.quillor.iap.pack5sale", 3},
    {"devicebox_3_sale", 3},
    {"com.quillor.iap.pack6sale", 3},
};

// Icons shared by the rows below. Those rows form sets by position, four to a set, so a row added
// or removed in the middle moves the later ones into other sets.
constexpr const char *kBoxIcon = "ico-chest-09", *kGemIcon = "ico-chest-17", *kTicketIcon = "ico-chest-26-forPet";
const std::vector<PackOffer> kSuperSalePacks{
    {8, "supersale1_1", "19.99$", 114, 5000, "ico-chest-14", {Shown(GEM, 12000, "ico-chest-14")}, {.salePercent = 60,
     .prime = "com.quillor.iap.pack6", .type = IAP_TYPE::SALE_OFF}},
    {45, "supersale1_2", "24.99$", 220, 5000, kBoxIcon, {Shown(EPIC_BOX, 45, kBoxIcon), Shown(GEM, 3000, kGemIcon)},
     {.salePercent = 50, .prime = "com.quillor.iap.pack6"}},
    {30, "supersale1_3", "19.99$", 406, 4000, kTicketIcon, {Shown(GOLDEN_TICKET, 1200, kTicketIcon),
     Shown(GEM, 3000, kGemIcon)}, {.salePercent = 50, .prime = "pack40", .type = IAP_TYPE::SALE_OFF}},
    {55, "supersale1_4", "24.99$", 578, 5000, "box-device", {Shown(DEVICE_BOX, 70, "box-device")}, {.salePercent = 50,
     .prime = "devicebox_3", .type = IAP_TYPE::SALE_OFF}},
    {7, "supersale2_1", "9.99$", 114, 2000, "ico-chest-15", {Shown(GEM, 4100, "ico-chest-14")}, {.salePercent = 50,
     .prime = "com.quillor.iap.pack5", .type = IAP_TYPE::SALE_OFF}},
    {15, "supersale2_2", "14.99$", 220, 3000, kBoxIcon, {Shown(EPIC_BOX, 25, kBoxIcon), Shown(GEM, 2000, kGemIcon)},
     {.salePercent = 50, .prime = "com.quillor.iap.epicbox2"}},
    {30, "supersale2_3", "9.99$", 406, 2000, kTicketIcon, {Shown(GOLDEN_TICKET, 600, kTicketIcon),
     Shown(GEM, 1000, kGemIcon)}, {.salePercent = 50, .prime = "com.quillor.iap.pack5", .type = IAP_TYPE::SALE_OFF}},
    {54, "supersale2_4", "14.99$", 578, 3000, "box-device", {Shown(DEVICE_BOX, 36, "box-device")}, {.salePercent = 50,
     .prime = "com.quillor.iap.epicbox2", .type = IAP_TYPE::SALE_OFF}},
    {7, "supersale3_1", "4.99$", 114, 1000, "ico-chest-16", {Shown(GEM, 2000, "ico-chest-16")}, {.salePercent = 50,
     .prime = "com.quillor.iap.pack4", .type = IAP_TYPE::SALE_OFF}},
    {15, "supersale3_2", "9.99$", 220, 2000, kBoxIcon, {Shown(EPIC_BOX, 15, kBoxIcon), Shown(GEM, 1000, kGemIcon)},
     {.salePercent = 50, .prime = "com.quillor.iap.pack5"}},
    {30, "supersale3_3", "4.99$", 406, 1000, kTicketIcon, {Shown(GOLDEN_TICKET, 300, kTicketIcon),
     Shown(GEM, 500, kGemIcon)}, {.salePercent = 50, .prime = "com.quillor.iap.pack4", .type = IAP_TYPE::SALE_OFF}},
    {53, "supersale3_4", "4.99$", 578, 1000, "box-device", {Shown(DEVICE_BOX, 10, "box-device")}, {.salePercent = 50,
     .prime = "com.quillor.iap.pack4", .type = IAP_TYPE::SALE_OFF}},
};

// Packs of seasonal events; all look alike.
struct EventRow {
  // Numbers repeat between events: 251 belongs to a Lost Ring pack and to a Halloween pack. With
  // both loaded, a search by packID gives the one loaded first, while the productID is distinct.
  int packID;
  const char* productID;
  const char* price;
  int vipPoint;
  // Passed on to the pack's own limit; the dearer packs of a table never have a higher one than
  // the cheaper.
  int limit;
  std::vector<Content> contents;
};

// Kept apart from kLostRingPacks because the two fill different lists, although
// LoadEventLostRingPackage loads both.
const std::vector<EventRow> kLostRingTicketPacks{
    {256, "event_ticketpack1", "9.99$", 1000, 5, {{GEM, 1500}, {EVENT_LOSTRING_DUEL_TICKET, 30}}},
    {257, "event_ticketpack2", "29.99$", 3000, 5, {{GEM, 4500}, {EVENT_LOSTRING_DUEL_TICKET, 120}}},
    {258, "event_ticketpack3", "49.99$", 5000, 3, {{GEM, 10000}, {EVENT_LOSTRING_DUEL_TICKET, 250}}},
};
// The third number of a content is its id2, which is passed on unchanged, as with the 299 of the
// sub pieces.
const std::vector<EventRow> kLostRingPacks{
    {251, "event_pack1", "9.99$", 1000, 5, {{GEM, 1000}, {EVENT_LOSTRING, 1500}}},
    {252, "event_pack2", "29.99$", 3000, 5, {{GEM, 3300}, {EVENT_LOSTRING, 4800}}},
    {253, "event_pack3", "49.99$", 5000, 2, {{GEM, 6000}, {EVENT_LOSTRING, 8500}}},
    {254, "event_pack4", "69.99$", 7000, 2, {{GEM, 9500}, {EVENT_LOSTRING, 12000}, {SUB_PIECE, 50, 299}}},
    {255, "event_pack5", "99.99$", 10000, 2, {{GEM, 15000}, {EVENT_LOSTRING, 18000}, {SUB_PIECE, 100, 299}}},
};
const std::vector<EventRow> kHalloweenPacks{
    {251, "event_halloween_pack1", "9.99$", 1000, 2, {{GEM, 1000}, {EVENT_HALLOWEEN, 200}}},
    {252, "event_halloween_pack2", "29.99$", 3000, 1, {{GEM, 3300}, {EVENT_HALLOWEEN, 650}}},
    {253, "event_halloween_pack3", "49.99$", 5000, 1, {{GEM, 6000}, {EVENT_HALLOWEEN, 1100}}},
    {254, "event_halloween_pack4", "69.99$", 7000, 1, {{GEM, 9500}, {EVENT_HALLOWEEN, 1600}, {ION_ONE, 5}}},
    {255, "event_halloween_pack5", "99.99$", 10000, 1, {{GEM, 15000}, {EVENT_HALLOWEEN, 2500}, {ION_ONE, 10}}},
};
const std::vector<EventRow> kDarkRisePacks{
    {271, "event_dark_rise_pack1", "9.99$", 1000, 5, {{GEM, 1000}, {EVENT_DARK_METAL, 1000}}},
    {272, "event_dark_rise_pack2", "29.99$", 3000, 5, {{GEM, 3300}, {EVENT_DARK_METAL, 3500}}},
    {273, "event_dark_rise_pack3", "49.99$", 5000, 2, {{GEM, 6000}, {EVENT_DARK_METAL, 5000}, {ION_ONE, 20}}},
    {274, "event_dark_rise_pack4", "69.99$", 7000, 1, {{GEM, 9500}, {EVENT_DARK_METAL, 7500}, {ION_ONE, 30}}},
    {275, "event_dark_rise_pack5", "99.99$", 10000, 1, {{GEM, 15000}, {EVENT_DARK_METAL, 10000}, {ION_ONE, 50}}},
};
const std::vector<EventRow> kBlackFridayPacks{
    {256, "black_friday_1", "9.99$", 1000, 1, {{GEM, 6000}, {GOLDEN_TICKET, 1000}, {EPIC_BOX, 10}}},
    {257, "black_friday_2", "19.99$", 2000, 1, {{GEM, 15000}, {EPIC_BOX, 20}, {DEVICE_BOX, 10}}},
    {258, "black_friday_3", "49.99$", 5000, 1, {{GEM, 35000}, {DEVICE_BOX, 20}, {ION_ONE, 30}}},
};
// clang-format on

std::shared_ptr<ItemPackage> Make(const Content& content) {
  // Each call makes a new package, so that scaling a pack's contents later on changes neither the
  // table nor another pack made from the same row.
  auto package = std::make_shared<ItemPackage>(content.item, content.amount);
  package->id2 = content.id2;
  package->isEffectByK = !content.isFixed;
  package->spriteName = content.icon;
  return package;
}

std::shared_ptr<IAPPackage> Make(const PackOffer& row) {
  // The gems go in through the constructor, while everything in row.contents is added at the end.
  // A row may have either, or neither, as "invest_pack" does.
  auto pack = std::make_shared<IAPPackage>(row.packID, row.productID, row.more.gems, 0, row.more.type, row.title);
  // Both arguments get the same text. LoadGunPack is the one loader that sets them apart
  // afterwards.
  pack->SetPrice(row.price, row.price);
  pack->vipPoint = row.vipPoint;
  pack->spriteName = row.icon;
  // The tables say what is fixed, the packs what is affected by the multiplier, hence the negation
  // here and for each content.
  pack->isEffectByK = !row.more.isFixed;
  pack->salePercent = row.more.salePercent;
  pack->descriptionID = row.more.description;
  pack->isDouble = row.more.isDouble;
  pack->subsTime = row.more.subsTime;
  pack->totalSubEarn = row.more.totalSubEarn;
  pack->limit = row.more.limit;
  pack->primeProductID = row.more.prime;
  for (const Content& content : row.contents) pack->AddItemPackages(Make(content));
  return pack;
}

// Takes the row by value, as it overwrites the type. LoadWorldPackage uses it too, so that its
// pack is marked like the other starter packs.
std::shared_ptr<IAPPackage> MakeStarterPack(PackOffer row) {
  row.more.type = IAP_TYPE::STARTER_PACK;
  auto pack = Make(row);
  pack->simbolType = 2;
  return pack;
}

// Both lists share one object per row, so a change made through one shows in the other. Nothing is
// emptied here: a caller that may run again has to clear its list first, or the packs are added
// twice.
void AddEventPacks(const std::vector<EventRow>& rows, Packs& all, Packs& eventPacks) {
  for (const EventRow& row : rows) {
    // Title, icon and description are the same for all events; they equal those of the second
    // starter pack.
    auto pack = Make(PackOffer{row.packID,
                               row.productID,
                               row.price,
                               115,
                               row.vipPoint,
                               "ico-chest-08",
                               row.contents,
                               {.description = 119, .limit = row.limit, .type = IAP_TYPE::EVENT}});
    pack->simbolType = 2;
    all.push_back(pack);
    eventPacks.push_back(pack);
  }
}

// Adds the packs of one type only, so LoadIAPPack can place main, sub and core packs through three
// separate methods.
void AddPiecePacks(PartType type, Packs& all) {
  for (const PieceRow& row : kPiecePacks) {
    if (row.type != type) continue;
    const Item piece = type == PartType::MAIN ? MAIN_PIECE : type == PartType::SUB ? SUB_PIECE : CORE_PIECE;
    // The 40 pieces are fixed on their own and the pack as a whole is fixed as well. Gems and gold
    // carry no mark of their own, so their packages keep isEffectByK set.
    all.push_back(Make(PackOffer{row.packID,
                                 row.ProductID(),
                                 row.price,
                                 row.title,
                                 row.vipPoint,
                                 "ico-chest-09",
                                 {Fixed(piece, 40, row.machine), {GEM, row.gems}, {GOLD, row.gold}},
                                 {.isFixed = true}}));
  }
}

// The first match wins, and null means that there is none. The pointer is borrowed from the list
// and lasts only as long as some list still holds the pack.
IAPPackage* FindProduct(const Packs& packs, std::string_view productID) {
  for (const auto& pack : packs)
    if (pack->productID == productID) return pack.get();
  return nullptr;
}

// As packIDs repeat, the order in which packs were loaded decides which of them this finds.
IAPPackage* FindPack(const Packs& packs, int packID) {
  for (const auto& pack : packs)
    if (pack->packID == packID) return pack.get();
  return nullptr;
}

}

// Must run before the other loaders that append to m_IAPPackages, such as those for monthly, gun,
// super sale and event packs, because it empties that list and would drop what they added.
void GameData::LoadIAPPack() {
  m_IAPPackages.clear();
  m_IAPGemPackages.clear();
  for (const PackOffer& row : kMainPacks) {
    // The gem list gets the same object, not a copy, so SetDoubleForAllGemPack also changes what
    // the main list shows. Six rows pass the test below, from 350 to 30000 gems.
    m_IAPPackages.push_back(Make(row));
    // "pack40" is no part of the offer that doubles gems.
    if (row.more.gems && row.packID != 33) m_IAPGemPackages.push_back(m_IAPPackages.back());
  }
  LoadStarterPackage();
  LoadEventPackage();
  LoadWorldPackage();
  SetupRankMainShipIAPPackage();
  SetupRankSubShipIAPPackage();
  SetupRankCoreIAPPackage();
  // Comes after the three methods for piece packs, so each full pack is already in the list when
  // its sale refers to it by productID.
  LoadMachinePartSale();
  for (const PackOffer& row : kLastMainPacks) m_IAPPackages.push_back(Make(row));
}

void GameData::LoadStarterPackage() {
  m_StarterPackages.clear();
  // The order matters beyond display: RecalculateIAPPackage pairs m_StarterPackages with
  // kStarterPacks by index.
  for (const PackOffer& row : kStarterPacks) {
    m_StarterPackages.push_back(MakeStarterPack(row));
    m_IAPPackages.push_back(m_StarterPackages.back());
  }
}

void GameData::LoadEventPackage() {
  // Iterates by value, since the next line changes the row.
  for (PackOffer row : kEventItemPacks) {
    row.more.isFixed = row.more.isDouble = true;
    m_IAPPackages.push_back(Make(row));
  }
}

void GameData::LoadWorldPackage() {
  // A pack of its own with the packID and productID of the first starter pack. A search of
  // m_IAPPackages finds the starter pack, which was loaded earlier, and RecalculateIAPPackage
  // leaves this one unscaled.
  PackOffer row = kStarterPacks.front();
  row.contents.pop_back(); // without the removal of adverts
  m_WorldPackages = {MakeStarterPack(row)};
  m_IAPPackages.push_back(m_WorldPackages.back());
}

void GameData::SetupRankMainShipIAPPackage() { AddPiecePacks(PartType::MAIN, m_IAPPackages); }
void GameData::SetupRankSubShipIAPPackage() { AddPiecePacks(PartType::SUB, m_IAPPackages); }
void GameData::SetupRankCoreIAPPackage() { AddPiecePacks(PartType::COREPOWER, m_IAPPackages); }

void GameData::LoadMachinePartSale() {
  for (const PieceRow& row : kPiecePacks) {
    // Built without Make, as the row holds no contents for the sale; InitSalePackage is told which
    // full pack it belongs to.
    auto pack = std::make_shared<IAPPackage>(row.packID, row.SaleProductID(), 0, 0, IAP_TYPE::NORMAL, row.title);
    pack->SetPrice(row.salePrice, row.salePrice);
    pack->InitSalePackage(row.ProductID());
    m_IAPPackages.push_back(pack);
    m_MachineSalePackages[row.type][row.machine] = pack;
  }
  // Every machine has a sale pack, but only those listed here are active at first: main and sub
  // machines 1 and 2 and core 1 are left out.
  m_ActiveSales = {
      {PartType::MAIN, {3, 4, 5, 6, 7, 8}}, {PartType::SUB, {3, 4, 5, 6, 7, 8}}, {PartType::COREPOWER, {2, 3, 4}}};
}

void GameData::LoadMonthlyPackage() {
  // Assigning an empty list first means that a second call doesn't double the monthly packs here.
  // The main list has no such reset.
  Packs& monthly = m_MonthlyPackages[1] = {};
  for (const PackOffer& row : kMonthlyPacks) {
    monthly.push_back(Make(row));
    m_IAPPackages.push_back(monthly.back());
  }
}

void GameData::LoadGunPack() {
  // All contents are fixed, and so is the pack, so the multiplier changes nothing about it. The
  // numbers 5, 4 and 3 are the id2 of the parts.
  auto pack =
      Make(PackOffer{19,
                     "com.quillor.iap.gunpack1",
                     "14.99$",
                     263,
                     200,
                     "ico-chest-02",
                     {Fixed(MAIN_PART, 1, 5), Fixed(SUB_PART, 1, 4), Fixed(CORE_PART, 1, 3), Fixed(FREE_RESELECT, 10)},
                     {.isFixed = true}});
  // Make has passed the price twice with its currency sign; here the second text goes in without
  // it.
  pack->SetPrice("14.99$", "14.99");
  m_IAPGunPackages = {pack};
  m_IAPPackages.push_back(pack);
}

// Appends without emptying the list, so it should run once per catalogue.
void GameData::LoadSaleIAPPackage() {
  for (PackOffer row : kSalePacks) {
    row.more.type = IAP_TYPE::SALE_OFF;
    m_IAPPackagesSale.push_back(Make(row));
    m_IAPPackagesSale.back()->saleType = SALE_TYPE::SALE;
  }
}

void GameData::LoadFirstSaleSchedule() {
  firstSaleScheduleConfig.clear();
  for (const auto& [productID, days] : kFirstSales)
    firstSaleScheduleConfig.push_back(std::make_shared<IAPPackageConfig>(IAPPackageConfig{productID, days}));
}

void GameData::LoadSuperSaleIAPPackage() {
  superSalePackageDic.clear();
  m_IAPPackagesSuperSale.clear();
  for (const PackOffer& row : kSuperSalePacks) {
    auto pack = Make(row);
    pack->saleType = SALE_TYPE::SALE;
    pack->cooldownTime = 1;
    // Worked out before the pack is added: sizes 0 to 3 give set 1, 4 to 7 set 2 and 8 to 11 set
    // 3. After the push, the fourth pack would slip into the next set.
    const int set = int(m_IAPPackagesSuperSale.size()) / 4 + 1; // three sets of four
    m_IAPPackagesSuperSale.push_back(pack);
    m_IAPPackages.push_back(pack);
    superSalePackageDic[set].push_back(pack);
  }
}

void GameData::LoadEventLostRingPackage() {
  AddEventPacks(kLostRingTicketPacks, m_IAPPackages, m_IAPLostRingEventTicketPackages);
  AddEventPacks(kLostRingPacks, m_IAPPackages, m_IAPLostRingEventPackages);
}
void GameData::LoadEventHalloweenIAPPackage() { AddEventPacks(kHalloweenPacks, m_IAPPackages, m_IAPHalloweenPackages); }
// Empties its own list, so the event's list doesn't grow when this runs again. The shared main
// list still gets the packs anew.
void GameData::LoadEventDarkRisePackage() {
  m_IAPDarkRiseEventPackages.clear();
  AddEventPacks(kDarkRisePacks, m_IAPPackages, m_IAPDarkRiseEventPackages);
}
void GameData::LoadBlackFridaySalePack() { AddEventPacks(kBlackFridayPacks, m_IAPPackages, m_IAPBlackFridayPackages); }

IAPPackage* GameData::GetIAPPackageByProductID(std::string_view productID) const {
  return FindProduct(m_IAPPackages, productID);
}
IAPPackage* GameData::GetIAPPackByID(int packID) const { return FindPack(m_IAPPackages, packID); }
IAPPackage* GameData::GetSaleIAPPackageByProductID(std::string_view productID) const {
  return FindProduct(m_IAPPackagesSale, productID);
}
// Searches the sale list only: 8 gives the discounted pack here and the full one through
// GetIAPPackByID.
IAPPackage* GameData::GetIAPPackageSaleByID(int id) const { return FindPack(m_IAPPackagesSale, id); }
IAPPackage* GameData::GetSuperSaleIAPPackageByProductID(std::string_view productID) const {
  return FindProduct(m_IAPPackagesSuperSale, productID);
}
// Some numbers stand in several sets. 30 is in all three, and this returns the one of the first
// set; use the productID for the others.
IAPPackage* GameData::GetIAPPackageSuperSaleByID(int id) const { return FindPack(m_IAPPackagesSuperSale, id); }

// Returns a reference, so an unknown id needs an empty list that outlives the call, and the static
// one serves for that. The lookup doesn't create an entry for the id.
const Packs& GameData::GetMonthlyPackages(int id) const {
  static const Packs none;
  const auto found = m_MonthlyPackages.find(id);
  return found != m_MonthlyPackages.end() ? found->second : none;
}

// The schedule is the outer loop, so the result follows its order and not that of the sale list.
// An empty schedule gives an empty result.
Packs GameData::LoadListIapSaleBySchedule() const {
  Packs packs;
  for (const auto& step : firstSaleScheduleConfig)
    for (const auto& pack : m_IAPPackagesSale)
      if (pack->productID == step->productID) {
        // The packs are shared with m_IAPPackagesSale, so the cooldown stays set on them after
        // this const method has returned.
        pack->SetCooldownTime(step->cooldown);
        packs.push_back(pack);
      }
  return packs;
}

// Starter packs grow with what the player has reached; payers get the plain ones.
void GameData::RecalculateIAPPackage(int playerLevel) {
  // Integer division makes steps of ten levels: 20 to 29 give 1, 30 gives 2 and 45 gives 3. Any
  // VIP rank other than zero keeps the ratio at 1 whatever the level.
  const int ratio = MyVip().GetVipRank() || playerLevel < 20 ? 1 : (playerLevel - 10) / 10;
  for (size_t i = 0; i < m_StarterPackages.size(); ++i) {
    IAPPackage& pack = *m_StarterPackages[i];
    for (const auto& content : pack.m_ItemPackages)
      if (content->item != REMOVE_ADS) content->SetModifiedRatio(float(ratio));
    // Starts from the table's percentage and not from the pack's, so repeated calls don't multiply
    // it again. At level 45 the first pack shows 10 * 3 = 30.
    pack.salePercent = kStarterPacks[i].more.salePercent * ratio;
  }
}

// Goes by packID, so a purchase ends the doubling for every pack in the main list with that
// number.
void GameData::UpdateIAPPackageState() {
  for (const auto& pack : m_IAPPackages)
    if (MyWallet().IsBoughtPack(pack->packID)) pack->isDouble = false;
}

// Sets bought gem packs too. When it turns doubling on, UpdateIAPPackageState has to run
// afterwards to switch those off again.
void GameData::SetDoubleForAllGemPack(bool isDouble) {
  for (const auto& pack : m_IAPGemPackages) pack->isDouble = isDouble;
}
