#pragma once

#include <vector>

#include "data/PartType.h"
#include "ui/base/UICanvas.h"
#include "ui/hangar/UIDeviceInfo.h"

// A slot whose device can be looked at.
class UISlotEquippedItem : public Component {
 public:
  FIELDS(Component, m_UIDeviceItem)
  using Device = UIDeviceItem::Device;

  void Setup(const Device& worn, UIDeviceItem::Tapped selectedCallback);

 private:
  Ref<UIDeviceItem> m_UIDeviceItem;
};

// The slots of one kind, the devices that fit them, and the one that is looked at.
class PopupEquipItemDetails : public UICanvas {
 public:
  FIELDS(UICanvas, m_TextTitle, m_UISlotEquipDetails, m_OwnedSample, m_UIDeviceItemInfo, m_SelectedEffect,
         m_TextNothing)
  HANDLERS(UICanvas, Setup)
  using Device = UIDeviceItem::Device;

  void Created() override;
  void EachFrame() override;
  void Setup(PartType pt);
  const Device& GetSelectedDeviceItem() const { return m_UIDeviceItemInfo->GetDevice(); }

 private:
  void UpdateSlots();
  void UpdateMarks();
  void OnSelectDeviceItem(UIDeviceItem& tile);
  void Equip(const Device& device);
  void UnEquip(const Device& device);
  int SlotOf(const Device& device) const; // counted from 0; the first free one for null, and -1 when there is none
  bool IsFullSlot() const { return SlotOf(nullptr) < 0; }

  Ref<Text> m_TextTitle;
  std::vector<Ref<UISlotEquippedItem>> m_UISlotEquipDetails;
  Ref<UIDeviceItem> m_OwnedSample, m_SelectedUIDeviceItem;
  std::vector<Ref<UIDeviceItem>> m_OwnedUIDeviceItems;
  Ref<UIDeviceItemInfo> m_UIDeviceItemInfo;
  Ref<Object> m_SelectedEffect, m_TextNothing;
  PartType m_PartType = PartType::MAIN;
};
