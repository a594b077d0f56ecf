/*
 * Keeps every product in one list, PRODUCT_IDS, and expands it twice: into a named constant for
 * each id, and into the table kProducts. The list takes the name of another macro and calls it
 * with the name, id and type of each product. A new product is therefore one new line, and the
 * constants and the table can't drift apart. Code that means one product uses its constant; code
 * that needs them all walks through the table. Everything is constexpr, so the values are ready
 * before any start-up code runs.
 */
#pragma once

#include <string_view>

// Tells how a product is handled by the store, not how often the game offers it. A CONSUMABLE can
// be bought again once it is used up, while a LASTING one is bought once and kept. InvestPack is
// CONSUMABLE, for example, and it is the state in the player's profile that keeps its popup from
// offering it twice. The list writes these names bare and kProducts puts ProductType:: before
// them, so a renamed value must be renamed in the list as well.
enum class ProductType { CONSUMABLE, LASTING, UNSOLD };

// Every product of the platform's store, in the order in which the game registers them. UNSOLD ones have a pack, but
// the store doesn't know them.
// clang-format off
#define PRODUCT_IDS(X) \
  X(Pack1, "com.quillor.iap.pack1", CONSUMABLE) \
  X(Pack2, "com.quillor.iap.pack2", CONSUMABLE) \
  X(Pack3, "com.quillor.iap.pack3", CONSUMABLE) \
  X(Pack4, "com.quillor.iap.pack4", CONSUMABLE) \
  X(Pack5, "com.quillor.iap.pack5", CONSUMABLE) \
  X(Pack6, "com.quillor.iap.pack6", CONSUMABLE) \
  X(Pack7, "com.quillor.iap.pack7", CONSUMABLE) \
  X(NormalBoxPack, "com.quillor.iap.normalbox1", CONSUMABLE) \
  X(EpicBoxPack, "com.quillor.iap.epicbox1", CONSUMABLE) \
  X(SpinPack, "com.quillor.iap.spinticket1", CONSUMABLE) \
  X(NormalBoxPack2, "com.quillor.iap.normalbox2", CONSUMABLE) \
  X(EpicBoxPack2, "com.quillor.iap.epicbox2", CONSUMABLE) \
  X(SpinPack2, "com.quillor.iap.spinticket2", CONSUMABLE) \
  X(Pack4Sale, "com.quillor.iap.pack4sale", CONSUMABLE) \
  X(Pack5Sale, "com.quillor.iap.pack5sale", CONSUMABLE) \
  X(Pack6Sale, "com.quillor.iap.pack6sale", CONSUMABLE) \
  X(NormalBoxPack2Sale, "com.quillor.iap.normalbox2sale", CONSUMABLE) \
  X(EpicBoxPack2Sale, "com.quillor.iap.epicbox2sale", CONSUMABLE) \
  X(SpinPack2Sale, "com.quillor.iap.spinticket2sale", CONSUMABLE) \
  X(EpicBoxPackSale, "com.quillor.iap.epicbox1sale", CONSUMABLE) \
  X(PackSuperSale1_p1, "supersale1_1", CONSUMABLE) \
  X(PackSuperSale1_p2, "supersale1_2", CONSUMABLE) \
  X(PackSuperSale1_p3, "supersale1_3", CONSUMABLE) \
  X(PackSuperSale1_p4, "supersale1_4", CONSUMABLE) \
  X(PackSuperSale2_p1, "supersale2_1", CONSUMABLE) \
  X(PackSuperSale2_p2, "supersale2_2", CONSUMABLE) \
  X(PackSuperSale2_p3, "supersale2_3", CONSUMABLE) \
  X(PackSuperSale2_p4, "supersale2_4", CONSUMABLE) \
  X(PackSuperSale3_p1, "supersale3_1", CONSUMABLE) \
  X(PackSuperSale3_p2, "supersale3_2", CONSUMABLE) \
  X(PackSuperSale3_p3, "supersale3_3", CONSUMABLE) \
  X(PackSuperSale3_p4, "supersale3_4", CONSUMABLE) \
  X(InvestPack, "invest_pack", CONSUMABLE) \
  X(PrivilegeCard30D, "privilege_30d_mini", CONSUMABLE) \
  X(SeniorPrivilegeCard30D, "privilege_30d_big", CONSUMABLE) \
  X(SeniorPrivilegeCard30D_Sale, "privilege_30d_big_sale", CONSUMABLE) \
  X(GoldenTicket1, "pack.goldenticket1", CONSUMABLE) \
  X(GoldenTicketSale, "pack.goldenticket1sale", CONSUMABLE) \
  X(Pack40, "pack40", CONSUMABLE) \
  X(PieceMainShipPack1, "com.quillor.iap.piece.mainship.pack1_10", CONSUMABLE) \
  X(PieceMainShipPack2, "com.quillor.iap.piece.mainship.pack2", CONSUMABLE) \
  X(PieceMainShipPack3, "com.quillor.iap.piece.mainship.pack3", CONSUMABLE) \
  X(PieceMainShipPack4, "com.quillor.iap.piece.mainship.pack4", CONSUMABLE) \
  X(PieceMainShipPack5, "com.quillor.iap.piece.mainship.pack5", CONSUMABLE) \
  X(PieceMainShipPack6, "com.quillor.iap.piece.mainship.pack6", CONSUMABLE) \
  X(PieceMainShipPack7, "com.quillor.iap.piece.mainship.pack7", CONSUMABLE) \
  X(PieceMainShipPack8, "com.quillor.iap.piece.mainship.pack8", CONSUMABLE) \
  X(PieceMainShipPack1_Sale, "piece.mainship.pack1.sale", CONSUMABLE) \
  X(PieceMainShipPack2_Sale, "piece.mainship.pack2.sale", CONSUMABLE) \
  X(PieceMainShipPack3_Sale, "piece.mainship.pack3.sale", CONSUMABLE) \
  X(PieceMainShipPack4_Sale, "piece.mainship.pack4.sale", CONSUMABLE) \
  X(PieceMainShipPack5_Sale, "piece.mainship.pack5.sale", CONSUMABLE) \
  X(PieceMainShipPack6_Sale, "piece.mainship.pack6.sale", CONSUMABLE) \
  X(PieceMainShipPack7_Sale, "piece.mainship.pack7.sale", CONSUMABLE) \
  X(PieceMainShipPack8_Sale, "piece.mainship.pack8.sale", CONSUMABLE) \
  X(PieceSubShipPack1, "com.quillor.iap.piece.subship.pack1", CONSUMABLE) \
  X(PieceSubShipPack2, "com.quillor.iap.piece.subship.pack2", CONSUMABLE) \
  X(PieceSubShipPack3, "com.quillor.iap.piece.subship.pack3", CONSUMABLE) \
  X(PieceSubShipPack4, "com.quillor.iap.piece.subship.pack4", CONSUMABLE) \
  X(PieceSubShipPack5, "com.quillor.iap.piece.subship.pack5", CONSUMABLE) \
  X(PieceSubShipPack6, "com.quillor.iap.piece.subship.pack6", CONSUMABLE) \
  X(PieceSubShipPack7, "com.quillor.iap.piece.subship.pack7", CONSUMABLE) \
  X(PieceSubShipPack8, "com.quillor.iap.piece.subship.pack8", CONSUMABLE) \
  X(PieceSubShipPack1_Sale, "piece.subship.pack1.sale", CONSUMABLE) \
  X(PieceSubShipPack2_Sale, "piece.subship.pack2.sale", CONSUMABLE) \
  X(PieceSubShipPack3_Sale, "piece.subship.pack3.sale", CONSUMABLE) \
  X(PieceSubShipPack4_Sale, "piece.subship.pack4.sale", CONSUMABLE) \
  X(PieceSubShipPack5_Sale, "piece.subship.pack5.sale", CONSUMABLE) \
  X(PieceSubShipPack6_Sale, "piece.subship.pack6.sale", CONSUMABLE) \
  X(PieceSubShipPack7_Sale, "piece.subship.pack7.sale", CONSUMABLE) \
  X(PieceSubShipPack8_Sale, "piece.subship.pack8.sale", CONSUMABLE) \
  X(PieceCorePack1, "com.quillor.iap.piece.core.pack1", CONSUMABLE) \
  X(PieceCorePack2, "com.quillor.iap.piece.core.pack2", CONSUMABLE) \
  X(PieceCorePack3, "com.quillor.iap.piece.core.pack3", CONSUMABLE) \
  X(PieceCorePack4, "com.quillor.iap.piece.core.pack4", CONSUMABLE) \
  X(PieceCorePack1_Sale, "piece.core.pack1.sale", CONSUMABLE) \
  X(PieceCorePack2_Sale, "piece.core.pack2.sale", CONSUMABLE) \
  X(PieceCorePack3_Sale, "piece.core.pack3.sale", CONSUMABLE) \
  X(PieceCorePack4_Sale, "piece.core.pack4.sale", CONSUMABLE) \
  X(GunPack1, "com.quillor.iap.gunpack1", LASTING) \
  X(Premium1, "com.quillor.iap.premium1", CONSUMABLE) \
  X(EventBossDuelTicket, "pack.bossduelticket", CONSUMABLE) \
  X(EventBossDuelTicket2, "pack.bossduelticket2", CONSUMABLE) \
  X(EventBossDuelTicket2Sale, "pack.bossduelticket2.sale", CONSUMABLE) \
  X(EventItem, "pack.event.item", CONSUMABLE) \
  X(EventItem2, "pack.event.item2", CONSUMABLE) \
  X(EventItem2Sale, "pack.event.item2.sale", CONSUMABLE) \
  X(EventItem3, "pack.event.item3", CONSUMABLE) \
  X(EventItem3Sale, "pack.event.item3.sale", CONSUMABLE) \
  X(X2EventItem, "pack.event.double.item", LASTING) \
  X(CraftingSlot, "crafting_slot", LASTING) \
  X(MonthlyPackage1, "monthly_pack1", CONSUMABLE) \
  X(MonthlyPackage2, "monthly_pack2", CONSUMABLE) \
  X(MonthlyPackage3, "monthly_pack3", CONSUMABLE) \
  X(MonthlyPackage4, "monthly_pack4", CONSUMABLE) \
  X(MonthlyPackage5, "monthly_pack5", CONSUMABLE) \
  X(MonthlyPackage6, "monthly_pack6", CONSUMABLE) \
  X(DeviceBoxPack, "devicebox_1", CONSUMABLE) \
  X(DeviceBoxPack2, "devicebox_2", CONSUMABLE) \
  X(DeviceBoxPack3, "devicebox_3", CONSUMABLE) \
  X(DeviceBoxPack2Sale, "devicebox_2_sale", CONSUMABLE) \
  X(DeviceBoxPack3Sale, "devicebox_3_sale", CONSUMABLE) \
  X(EventDuelTicketPackage1, "event_ticketpack1", CONSUMABLE) \
  X(EventDuelTicketPackage2, "event_ticketpack2", CONSUMABLE) \
  X(EventDuelTicketPackage3, "event_ticketpack3", CONSUMABLE) \
  X(EventPackage1, "event_pack1", CONSUMABLE) \
  X(EventPackage2, "event_pack2", CONSUMABLE) \
  X(EventPackage3, "event_pack3", CONSUMABLE) \
  X(EventPackage4, "event_pack4", CONSUMABLE) \
  X(EventPackage5, "event_pack5", CONSUMABLE) \
  X(HalloweenEventPackage1, "event_halloween_pack1", CONSUMABLE) \
  X(HalloweenEventPackage2, "event_halloween_pack2", CONSUMABLE) \
  X(HalloweenEventPackage3, "event_halloween_pack3", CONSUMABLE) \
  X(HalloweenEventPackage4, "event_halloween_pack4", CONSUMABLE) \
  X(HalloweenEventPackage5, "event_halloween_pack5", CONSUMABLE) \
  X(EventDarkRisePackage1, "event_dark_rise_pack1", CONSUMABLE) \
  X(EventDarkRisePackage2, "event_dark_rise_pack2", CONSUMABLE) \
  X(EventDarkRisePackage3, "event_dark_rise_pack3", CONSUMABLE) \
  X(EventDarkRisePackage4, "event_dark_rise_pack4", CONSUMABLE) \
  X(EventDarkRisePackage5, "event_dark_rise_pack5", CONSUMABLE) \
  X(BlackFriday1, "black_friday_1", CONSUMABLE) \
  X(BlackFriday2, "black_friday_2", CONSUMABLE) \
  X(BlackFriday3, "black_friday_3", CONSUMABLE) \
  X(StarterPack, "com.quillor.iap.starterpack", CONSUMABLE) \
  X(MiniStarterPack, "com.quillor.iap.starterpack1", CONSUMABLE) \
  X(GoldStarterPack, "com.quillor.iap.starterpack2", CONSUMABLE) \
  X(StarterReselect, "com.quillor.iap.starterpack3", CONSUMABLE) \
  X(DoubleGold, "com.quillor.iap.doublegold", LASTING) \
  X(EpicBoxPack3, "com.quillor.iap.epicbox3", UNSOLD) \
  X(DeviceBoxPackSale, "devicebox_1_sale", UNSOLD) \
  X(PackDouble, "pack_double", UNSOLD)
// clang-format on

#define DECLARE_PRODUCT(name, id, type) constexpr std::string_view kProductID##name = id;
// Makes one constant for each line: X(InvestPack, "invest_pack", CONSUMABLE) becomes
// kProductIDInvestPack with the value "invest_pack". The name is glued to the prefix, so it must
// be made of letters, digits and underscores. A name used twice doesn't compile, but an id used
// twice does, so check a new id against the list. The type plays no part here. Each source file
// that includes this header gets its own constants, which is why they don't clash when the program
// is linked.
PRODUCT_IDS(DECLARE_PRODUCT)
#undef DECLARE_PRODUCT

struct ProductID {
  // Points at a string literal, which lives as long as the program, so copies of the view need no
  // owner. A function that takes a std::string needs an explicit conversion, as in
  // PopupInvestPack::OnBuy.
  std::string_view id;
  // Look at this before handing a product to the store, because the table holds the UNSOLD ones
  // too.
  ProductType type;
};

// Turns a line of the list into one entry of the table: the line of Pack40 becomes {"pack40",
// ProductType::CONSUMABLE}. The name is dropped, so an entry can be found by its id or its
// position, but not by its name. The comma at the end parts the entries, and C++ allows it after
// the last one as well.
#define LIST_PRODUCT(name, id, type) {id, ProductType::type},
// The size follows from the list, so there is no count to keep up to date; loop over the array
// itself. The entries stand in the order of the list, with Pack1 at index 0 and PackDouble at the
// end. A line put in between moves all the entries after it by one, so anything that must last,
// such as saved data, should hold the id and not the index.
constexpr ProductID kProducts[]{PRODUCT_IDS(LIST_PRODUCT)};
#undef LIST_PRODUCT
