#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/hangar/UIDeviceInfo.h"

enum class PartType;

// A slot with the device that is worn there.
class UIEquipSlot : public Component {
 public:
  FIELDS(Component, m_UIDeviceItem)
  using Device = UIDeviceItem::Device;

  void SetEquipSlot(const Device& deviceItem);
  void SetProfileSlot(const Device& deviceItem, UIDeviceItem::Tapped selectCallback); // on a player's card
  void ClearSlot() { m_UIDeviceItem->SetActive(false); }

 private:
  Ref<UIDeviceItem> m_UIDeviceItem;
};

// The seven devices that the ship wears, and the ways to the workshop, to the slots of each kind and to their sum.
class PopupEquipment : public UICanvas {
 public:
  FIELDS(UICanvas, m_MainShipSlot, m_SubShipSlot, m_PowerCoreSlot, m_PanelIntroduce)
  HANDLERS(UICanvas, Setup, OnCraft, OnEquipBest, OnStatistic, OnIntroduce, OnCloseIntroduce, OnOpenSlots)

  void Created() override;
  void Setup();
  void OnCraft();
  void OnEquipBest();
  void OnStatistic();
  void OnIntroduce() { m_PanelIntroduce->SetActive(true); }
  void OnCloseIntroduce() { m_PanelIntroduce->SetActive(false); }
  void OnOpenSlots(PartType type);

 private:
  void UpdateSlots();

  std::vector<Ref<UIEquipSlot>> m_MainShipSlot, m_SubShipSlot, m_PowerCoreSlot;
  Ref<Object> m_PanelIntroduce;
};
