#pragma once

#include "ui/base/UICanvas.h"
#include "ui/hangar/UIDeviceItem.h"

class UIAbilityPower;
class UIItemPack;
struct ItemPackage;

// All there is to tell about a device: its tile, its name, its rarity and its powers.
class UINewDeviceItem : public Component {
 public:
  FIELDS(Component, m_Tile, m_TextName, m_ImageRarity, m_TextRarity, m_PowerSample)
  using Device = UIDeviceItem::Device;

  void SetDeviceItem(const Device& deviceItem);
  const Device& GetDevice() const { return m_Tile->GetDevice(); }

 private:
  Ref<UIDeviceItem> m_Tile;
  Ref<Text> m_TextName, m_TextRarity;
  Ref<Image> m_ImageRarity;
  Ref<UIAbilityPower> m_PowerSample;
  std::vector<Ref<UIAbilityPower>> m_Powers;
};

// The same with the buttons that put the device on or take it off.
class UIDeviceItemInfo : public UINewDeviceItem {
 public:
  FIELDS(UINewDeviceItem, m_ButtonEquip, m_ButtonUnEquip)
  HANDLERS(UINewDeviceItem, OnEquip, OnUnEquip)
  using Changed = std::function<void(const Device&)>;

  void Init(Changed _onEquipCallback, Changed _onUnEquipCallback, UIDeviceItem::IsFullDelegate _isFullSlot);
  void Setup(const Device& deviceItem, bool isEquipped);
  void OnEquip() { Change(true, onEquipCallback); }
  void OnUnEquip() { Change(false, onUnEquipCallback); }
  bool IsFullSlot() const { return isFullSlot && isFullSlot(); }

 private:
  void Change(bool isEquipped, const Changed& callback);
  void UpdateButtons();

  Ref<Button> m_ButtonEquip, m_ButtonUnEquip;
  bool IsEquipped = false;
  Changed onEquipCallback, onUnEquipCallback;
  UIDeviceItem::IsFullDelegate isFullSlot;
};

// A line of two texts, about what a box holds.
class UILegendBoxDeviceInfo : public Component {
 public:
  FIELDS(Component, id, id2)
  void Created() override;

 private:
  void UpdateText();
  int id = 0, id2 = 0;
};

// Shows one device, such as a reward.
class PopupDeviceItemDetails : public UICanvas {
 public:
  FIELDS(UICanvas, m_Device)
  void Setup(const UIDeviceItem::Device& deviceItem) { m_Device->SetDeviceItem(deviceItem); }
  static void Open(const UIDeviceItem::Device& deviceItem);
  static void OpenOnTap(UIItemPack& tile, const ItemPackage& reward); // when the reward is a device

 private:
  Ref<UINewDeviceItem> m_Device;
};
