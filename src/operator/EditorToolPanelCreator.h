#pragma once

#include <functional>
#include <string_view>

#include "data/ItemPackage.h"
#include "engine/Controls.h"

// A kind of reward, and how much of it the gift holds.
class ItemGiftPrefab : public Component {
 public:
  FIELDS(Component, m_Name, m_AmountText, m_NoText, m_Icon, m_Chosen)
  void SetupOrReset(Item type, std::string_view name, std::function<void()> onClick);
  void SetAmount(int amount); // of what one has only once, 1 at most
  bool IsMultiple() const;

  ItemPackage itemPackage;

 private:
  Ref<Text> m_Name, m_AmountText, m_NoText;
  Ref<Image> m_Icon;
  Ref<Object> m_Chosen;
};

// Where an operator makes a gift code: each kind of reward can be given an amount.
class EditorToolPanelCreator : public Component {
 public:
  std::vector<Item> ignoreItem; // kinds that need more than an amount
  FIELDS(Component, ignoreItem, listGift, m_Sample, panelItemSelection, m_ItemName, m_ItemKind, m_ItemIcon, amountInput,
         m_textCode, m_TextState)
  HANDLERS(Component, UpdateItem, CreateGift)

  void FirstFrame() override { InitCreatorPanel(); }
  void InitCreatorPanel();
  void ActivePanelInsertItemInfo(ItemGiftPrefab& row);
  void UpdateItem();
  void CreateGift();

 private:
  void End(const std::string& code, bool isWritten);

  std::vector<Ref<ItemGiftPrefab>> listGift;
  Ref<ItemGiftPrefab> m_Sample, currentIGP; // the chosen one
  Ref<Object> panelItemSelection;
  Ref<Text> m_ItemName, m_ItemKind, m_TextState;
  Ref<Image> m_ItemIcon;
  Ref<TextInput> amountInput, m_textCode;
};
