#pragma once

#include <map>
#include <vector>

#include "core/BigNumber.h"
#include "ui/base/UICanvas.h"
#include "ui/hangar/UIDeviceItem.h"

class Animator;
class UINewDeviceItem;
class UIPriceButton;
class UIProgressBar;

// A place for a device that goes into the craft.
class UICraftingSlot : public Component {
 public:
  FIELDS(Component, m_UIDeviceItem)
  bool IsFilled() const { return m_UIDeviceItem->GetObject()->IsSelfActive(); }
  void SetCraftingDeviceItem(const UIDeviceItem::Device& device);
  void ClearSlot() { m_UIDeviceItem->SetActive(false); }
  const UIDeviceItem::Device& GetDevice() const { return m_UIDeviceItem->GetDevice(); }

 private:
  Ref<UIDeviceItem> m_UIDeviceItem;
};

// Marks the panel on which the machine is at work.
class UIPanelCrafting : public Component {};

// Makes one new device of three or four others, for gold and a unit of energy. A fourth place can be bought; with it
// no energy is needed.
class PopupCraftingItem : public UICanvas {
 public:
  FIELDS(UICanvas, m_OwnedSample, m_OnCraftingItemsSlots, m_UITextChanceList, m_PredictDeviceType, m_ButtonCraft,
         m_PanelPrice, m_TextPrice, m_PanelCraftingMachine, m_Machine, m_PanelNewItem, m_PanelBuySlot, m_ButtonBuySlot,
         m_ButtonOpenBuySlot, m_PanelOutOfEnergy, m_PanelEnergy, m_EnergyBar, m_TextEnergyRefill, m_TextNothing,
         m_TextChoose)
  HANDLERS(UICanvas, Setup, Craft, OnWatchVideoToFillEnergy, OnOpenAddMoreSlot, OnBuyAddMoreSlot,
           OnClosePanelCraftingMachine, OnCloseOutOfEnergy)
  using Device = UIDeviceItem::Device;

  void Created() override;
  void EachFrame() override;
  void Disabled() override;
  void Setup();
  void Craft();
  void OnWatchVideoToFillEnergy();
  void OnOpenAddMoreSlot(bool isOpen) { m_PanelBuySlot->SetActive(isOpen); }
  void OnBuyAddMoreSlot();
  void OnClosePanelCraftingMachine();
  void OnCloseOutOfEnergy() { m_PanelOutOfEnergy->SetActive(false); }
  static Rarity GetNextRarity(Rarity rarity);

 private:
  void UpdateSlots();
  void UpdateOwned();
  void UpdateSelection(); // all that depends on what was chosen
  void UpdateEnergy();
  void OnBought() { OnOpenAddMoreSlot(false); }
  void OnSelect(UIDeviceItem& tile);
  void OnDeselect(UIDeviceItem& tile);
  bool IsFullSlot() const;
  std::vector<Device> Inputs() const;
  void FinishCraft();
  const DeviceItemData* Find(const std::vector<Device>& inputs, Rarity rarity) const;

  Ref<UIDeviceItem> m_OwnedSample;
  std::vector<Ref<UIDeviceItem>> m_OwnedUIDeviceItems;
  std::vector<Ref<UICraftingSlot>> m_OnCraftingItemsSlots;
  std::vector<Ref<Text>> m_UITextChanceList;
  std::vector<Ref<Object>> m_PredictDeviceType; // by PartType
  Ref<Button> m_ButtonCraft;
  Ref<Text> m_TextPrice, m_TextEnergyRefill;
  Ref<Animator> m_Machine;
  Ref<UINewDeviceItem> m_PanelNewItem;
  Ref<UIPriceButton> m_ButtonBuySlot;
  Ref<UIProgressBar> m_EnergyBar;
  Ref<Object> m_TextNothing, m_TextChoose, m_PanelPrice, m_PanelCraftingMachine, m_PanelBuySlot, m_ButtonOpenBuySlot,
      m_PanelOutOfEnergy, m_PanelEnergy;
  size_t m_MaxCraftingSlot = 3;
  BigNumber m_CraftingPrice;
  bool m_IsCrafting = false; // the machine is at work
};
