#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/DeviceItem.h"
#include "engine/Controls.h"
#include "engine/Object.h"

// The tile of a device item. A tap on it does nothing, or calls back, or selects it as long as there is room for one
// more.
class UIDeviceItem : public Component {
 public:
  FIELDS(Component, m_Content, m_ImageBackground, m_ImageDeviceItem, m_ImageDeviceTypes, m_ButtonClick, m_ImageStars,
         m_ImageLegendStar, m_ImageSelectedItem, m_ImageNewTick, m_BackgroundSprites)
  using Device = std::shared_ptr<DeviceItem>;
  using Tapped = std::function<void(UIDeviceItem&)>;
  using IsFullDelegate = std::function<bool()>;

  void Created() override;
  void Setup(const Device& deviceItem); // only to be looked at
  void Setup(const Device& deviceItem, Tapped selectCallback);
  void Setup(const Device& deviceItem, Tapped selectedCallback, Tapped deselectedCallback,
             IsFullDelegate checkingFullSlot);
  void OnClick();
  void OnSelect();
  void OnDeselect();
  void Tick(bool isTicked) { m_ImageSelectedItem->SetActive(isTicked); }
  void Show() { m_Content->SetActive(true); }
  void Hide() { m_Content->SetActive(false); }

  const Device& GetDevice() const { return m_DeviceItem; }
  static void Sort(std::vector<Device>& devices); // the best first
  bool IsSelected = false;
  bool IsCustomClick = false; // a tap calls back and never selects

 private:
  void ShowDevice(const Device& deviceItem);
  void UpdateStars(int star);

  Ref<Object> m_Content, m_ImageLegendStar, m_ImageSelectedItem, m_ImageNewTick;
  Ref<Image> m_ImageBackground, m_ImageDeviceItem;
  Ref<Button> m_ButtonClick;
  std::vector<Ref<Object>> m_ImageDeviceTypes, m_ImageStars;
  std::vector<Picture> m_BackgroundSprites; // by rarity
  Device m_DeviceItem;
  Tapped onSelectedCallback, onDeselectedCallback;
  IsFullDelegate isFullSlot;
};

// Hides what the tiles of a long list hold while they are scrolled out of the band between two marks.
class UIDeviceScroll : public Component {
 public:
  FIELDS(Component, m_ScrollContent, m_SkipList, IsVertical, m_Pos1, m_Pos2)
  void EachFrame() override;

 protected:
  virtual bool IsSeen(Vec2 position) const;

 private:
  Ref<Object> m_ScrollContent, m_Pos1, m_Pos2;
  std::vector<Ref<Object>> m_SkipList;
  bool IsVertical = true;
};

// The same for a list in the lower half of the view.
class UIEquipScroll : public UIDeviceScroll {
 protected:
  bool IsSeen(Vec2 position) const override;
};
