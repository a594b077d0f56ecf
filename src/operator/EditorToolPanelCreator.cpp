/*
 * Lets an operator put together a gift code and writes it to the database. The panel has a row for
 * each kind of item; a click on one opens the panel for its amount, and UpdateItem puts the typed
 * number into that row. CreateGift gathers the rows with an amount, checks them and the code,
 * reads whether the code exists and then writes it. The amounts live in the rows until End clears
 * them after a successful write.
 */
#include "operator/EditorToolPanelCreator.h"

#include <charconv>

#include "core/SpriteManager.h"
#include "data/ItemNames.h"
#include "engine/Register.h"
#include "online/FirebaseManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/menus/PopupGiftCode.h"

REGISTER(ItemGiftPrefab)
REGISTER(EditorToolPanelCreator)

namespace {

FirebaseDBManager& Database() { return *FirebaseManager::Instance()->GetDatabaseManager(); }

}

void ItemGiftPrefab::SetupOrReset(Item type, std::string_view name, std::function<void()> onClick) {
  itemPackage = ItemPackage(type, 0);
  m_Name->Set(name);
  m_NoText->Set(std::to_string(int(type)));
  m_Icon->SetPicture(SpriteManager::GetItemSprite(type));
  // A row can be set up again, and without this a click would also run the earlier listeners.
  Need<Button>(*this).ClearListeners();
  Need<Button>(*this).AddListener(std::move(onClick));
  SetAmount(0);
}

bool ItemGiftPrefab::IsMultiple() const {
  // The kinds from REMOVE_ADS to PERMANENT_DOUBLE_GOLD, both included, are those that one has only
  // once. This rests on the order of the enum, so a new kind must be placed with that in mind.
  return itemPackage.item < Item::REMOVE_ADS || itemPackage.item > Item::PERMANENT_DOUBLE_GOLD;
}

void ItemGiftPrefab::SetAmount(int amount) {
  // For a single item 7 becomes 1. Zero and negative numbers stay as they are; such a row isn't
  // marked, and CreateGift passes over it.
  itemPackage.amount = IsMultiple() ? amount : std::min(amount, 1);
  m_AmountText->Set(std::to_string(itemPackage.amount));
  m_Chosen->SetActive(itemPackage.amount > 0);
}

void EditorToolPanelCreator::InitCreatorPanel() {
  FillList(listGift, m_Sample, kItemCount, [this](ItemGiftPrefab& row, int number) {
    row.SetupOrReset(Item(number), kItemNames[size_t(number)], [this, &row] { ActivePanelInsertItemInfo(row); });
    // Hidden rather than left out, so that a row's place still equals the number of its item. It
    // can't be clicked, so its amount stays 0.
    if (std::ranges::count(ignoreItem, Item(number))) row.SetActive(false);
  });
}

void EditorToolPanelCreator::ActivePanelInsertItemInfo(ItemGiftPrefab& row) {
  currentIGP = &row;
  panelItemSelection->SetActive(true);
  m_ItemName->Set(kItemNames[size_t(row.itemPackage.item)]);
  m_ItemIcon->SetPicture(SpriteManager::GetItemSprite(row.itemPackage.item));
  m_ItemKind->Set(row.IsMultiple() ? "This is multiplable item" : "This is single item");
  if (!row.IsMultiple()) amountInput->Value = "1";
}

void EditorToolPanelCreator::UpdateItem() {
  const std::string& typed = amountInput->Value;
  const char* end = typed.data() + typed.size();
  int amount = 0;
  const auto [stop, failure] = std::from_chars(typed.data(), end, amount);
  // The whole text must be a number that fits an int. "12a", " 5", "+5" and an empty field are
  // refused, and the panel stays open for another try.
  if (failure != std::errc() || stop != end) return;
  // The choice is given up along with the update, so a second call can't change the same row
  // again.
  if (currentIGP) std::exchange(currentIGP, {})->SetAmount(amount);
  panelItemSelection->SetActive(false);
  amountInput->Value = "0";
}

// Only the one code is written, so that one which a player takes meanwhile doesn't come back.
void EditorToolPanelCreator::CreateGift() {
  // Copied, since the field may be edited before the server answers.
  const std::string code = m_textCode->Value;
  ItemGiftPackage gift;
  for (const Ref<ItemGiftPrefab>& row : listGift) {
    if (row->itemPackage.amount <= 0) continue;
    gift.listItem.push_back(row->itemPackage);
    gift.listItem.back().itemCode = code;
  }
  if (gift.listItem.empty()) return m_TextState->Set("Choose what the code gives.");
  // SoundItems leaves out what it doesn't accept, so a shorter list means that at least one amount
  // is bad. The whole gift is then refused rather than written in part.
  if (PopupGiftCode::SoundItems(gift).size() < gift.listItem.size())
    return m_TextState->Set("Games refuse such an amount.");
  if (!FirebaseDBManager::IsGiftCode(code))
    return m_TextState->Set("A code has 4 to 32 letters, digits, \"-\" and \"_\".");
  m_TextState->Set("Writing " + code + "…");
  const auto onRead = [self = Ref<EditorToolPanelCreator>(this), code, gift](const ItemGiftPackage* old) {
    if (!self) return;
    // A null pointer means that the code is free.
    if (old) return self->m_TextState->Set("There is a code " + code + " already.");
    Database().PushGiftDataUser(code, gift, [self, code](bool isWritten) {
      if (self) self->End(code, isWritten);
    });
  };
  const auto onFailed = [self = Ref<EditorToolPanelCreator>(this), code] {
    if (self) self->End(code, false);
  };
  Database().GetGiftDataUser<ItemGiftPackage>(code, onRead, onFailed);
}

void EditorToolPanelCreator::End(const std::string& code, bool isWritten) {
  m_TextState->Set(isWritten ? code + " can be used." : "The server has not taken it. Try again.");
  // After a failure the amounts stay, so the operator can try again without entering them anew.
  if (!isWritten) return;
  for (const Ref<ItemGiftPrefab>& row : listGift) row->SetAmount(0);
}
