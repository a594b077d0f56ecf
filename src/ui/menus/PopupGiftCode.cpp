/*
 * Turns a typed code into items for the player. Send looks first among the codes already used,
 * then compares with one shared code from the remote configuration, and only then asks the
 * database. SoundItems sifts the database's answer, and Grant records the code, gives the items
 * and hands the pack to the hub for display. While a request is open, m_IsAsking keeps another
 * from starting.
 */
#include "ui/menus/PopupGiftCode.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/FirebaseManager.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"

REGISTER(PopupGiftCode)

namespace {

constexpr int kTitle = 1460, kWrong = 1463, kUnreachable = 1457;
constexpr int kMostOfAKind = 10'000'000;

std::string LowerCase(std::string text) {
  // std::tolower is undefined for negative values, which a plain char can have outside ASCII,
  // hence the unsigned parameter.
  std::ranges::transform(text, text.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  return text;
}

}

// What comes from outside is given only when it can be true.
ItemPackageList PopupGiftCode::SoundItems(const ItemGiftPackage& gift) {
  ItemPackageList items;
  for (const ItemPackage& item : gift.listItem) {
    // The range test relies on the order of the Item enum. An entry of 10,000,000 passes and one
    // more is dropped, while the rest of the gift stays.
    const bool isSound = item.item >= Item::GOLD && item.item <= Item::EVENT_DARK_METAL && !item.isRandomAmount &&
                         item.amount > 0 && item.amount <= kMostOfAKind && item.kAmount >= 1 && item.kAmount <= 2;
    if (isSound)
      items.push_back(std::make_shared<ItemPackage>(item));
    else
      Log::Warn("A gift holds something that can't be given");
  }
  return items;
}

// The hub shows the gift when its loading screen goes. It is the player's whatever becomes of the popup.
void PopupGiftCode::Grant(const std::string& code, ItemPackageList items) {
  static IAPPackage pack; // which the hub goes on showing
  // Assigned afresh each time, so nothing of an earlier gift remains in the static pack.
  pack = IAPPackage(0, "", 0, 0, IAP_TYPE::NORMAL, kTitle);
  pack.m_ItemPackages = std::move(items);
  MyWallet().SetGiftCode(code); // in the same save
  for (const auto& item : pack.m_ItemPackages)
    ProfileManager::Instance()->ProcessItemPack(*item, PACK_SOURCE::GIFT_CODE, true, 0);
  // Set before the event below, because the hub looks for the pack when the loading screen goes.
  // The pointer stays valid since the pack is static.
  Hub().currentIPAPackage = &pack;
  EventManager::TriggerEvent("HideIAPLoading");
}

void PopupGiftCode::ShowPanel(const Ref<Object>& shown) {
  for (const Ref<Object>& panel : {m_PanelInfor, m_PanelInsert, m_PanelWrong}) panel->SetActive(panel == shown);
}

void PopupGiftCode::ShowWrong(int text) {
  ShowPanel(m_PanelWrong);
  m_TextWrong->Set(GameText(text));
}

void PopupGiftCode::Send() {
  m_InputGiftCode->Leave();
  // Both strings are copies, because the field is cleared while they are still needed.
  const std::string code(Trimmed(m_InputGiftCode->Value)), lowered = LowerCase(code);
  if (m_IsAsking || code.empty()) return;
  m_InputGiftCode->Value.clear();
  if (MyWallet().GiftCodeCheckExist(code)) return ShowWrong(kWrong);

  const std::string everybodys = FirebaseManager::Instance()->GetConfigValue("gift_code_for_all").Text();
  // The shared code is compared and stored in lower case, so "ABC" and "abc" count as one use. An
  // empty setting matches nothing, and a shared code already used goes on to the database like any
  // other.
  if (!everybodys.empty() && lowered == LowerCase(everybodys) && !MyWallet().GiftCodeCheckExist(lowered)) {
    AnalyticsManager::LogRedeemGiftCode(lowered);
    EventManager::TriggerEvent("ShowIAPLoading");
    Grant(lowered, {std::make_shared<ItemPackage>(Item::GOLD, 10000), std::make_shared<ItemPackage>(Item::GEM, 50)});
    return OnClose();
  }

  AnalyticsManager::LogRedeemGiftCode(code);
  m_IsAsking = true;
  EventManager::TriggerEvent("ShowIAPLoading");
  // The popup may be gone when the answer comes, so it is held by a reference that is tested
  // before each use. The items are granted either way.
  const auto onTaken = [self = Ref<PopupGiftCode>(this), code](bool isReached, const ItemGiftPackage* gift) {
    if (self) self->m_IsAsking = false;
    ItemPackageList items = gift ? SoundItems(*gift) : ItemPackageList();
    Log::Info("Complete Request Gift Code " + std::string(items.empty() ? "False" : "True"));
    if (!items.empty()) {
      Grant(code, std::move(items));
      if (self) self->OnClose();
      return;
    }
    // There is no pack to show, so the loading screen is closed directly and not by the event that
    // Grant sends.
    Hub().CloseIAPLoading();
    if (self) self->ShowWrong(isReached ? kWrong : kUnreachable);
  };
  FirebaseManager::Instance()->GetDatabaseManager()->TakeGift(code, onTaken);
}
