#include "ui/hangar/UIDeviceItem.h"

#include "core/SpriteManager.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "ui/base/GUIManager.h"

REGISTER(UIDeviceItem)
REGISTER(UIDeviceScroll)
REGISTER(UIEquipScroll)

namespace {

constexpr int kLegendStar = 6; // from here on one mark stands for all

}

void UIDeviceItem::Created() {
  GUIManager::AddClickEvent(m_ButtonClick, [this] { OnClick(); });
}

void UIDeviceItem::Setup(const Device& deviceItem) {
  ShowDevice(deviceItem);
  m_ButtonClick->IsInteractable = false;
  IsSelected = false;
  onSelectedCallback = onDeselectedCallback = {};
  Tick(false);
}

void UIDeviceItem::Setup(const Device& deviceItem, Tapped selectCallback) {
  Setup(deviceItem);
  onSelectedCallback = std::move(selectCallback);
  m_ButtonClick->IsInteractable = true;
}

void UIDeviceItem::Setup(const Device& deviceItem, Tapped selectedCallback, Tapped deselectedCallback,
                         IsFullDelegate checkingFullSlot) {
  Show();
  ShowDevice(deviceItem);
  onSelectedCallback = std::move(selectedCallback);
  onDeselectedCallback = std::move(deselectedCallback);
  isFullSlot = std::move(checkingFullSlot);
  IsSelected = false;
  Tick(false);
}

void UIDeviceItem::ShowDevice(const Device& deviceItem) {
  m_DeviceItem = deviceItem;
  const DeviceItemData* data = deviceItem ? deviceItem->deviceItemData : nullptr;
  if (!data) return;
  if (!m_BackgroundSprites.empty()) m_ImageBackground->SetPicture(At(m_BackgroundSprites, size_t(data->rarity) - 1));
  m_ImageDeviceItem->SetPicture(SpriteManager::GetDeviceItemSprite(data->GetSpriteName()));
  m_ImageNewTick->SetActive(deviceItem->isNew);
  for (size_t i = 0; i < m_ImageDeviceTypes.size(); ++i)
    m_ImageDeviceTypes[i]->SetActive(i == size_t(data->deviceSlotType));
  UpdateStars(data->star);
}

void UIDeviceItem::UpdateStars(int star) {
  for (int i = 0; i < int(m_ImageStars.size()); ++i) m_ImageStars[size_t(i)]->SetActive(star < kLegendStar && i < star);
  m_ImageLegendStar->SetActive(star >= kLegendStar);
}

void UIDeviceItem::OnClick() {
  if (IsCustomClick) {
    if (onSelectedCallback) onSelectedCallback(*this);
  } else if (IsSelected) {
    OnDeselect();
  } else if (!isFullSlot || !isFullSlot()) {
    OnSelect();
  }
}

void UIDeviceItem::OnSelect() {
  IsSelected = true;
  Tick(true);
  if (onSelectedCallback) onSelectedCallback(*this);
}

void UIDeviceItem::OnDeselect() {
  IsSelected = false;
  Tick(false);
  if (onDeselectedCallback) onDeselectedCallback(*this);
}

void UIDeviceItem::Sort(std::vector<Device>& devices) {
  std::ranges::stable_sort(devices, [](const Device& a, const Device& b) { return DeviceItemComparer()(*a, *b); });
}

void UIDeviceScroll::EachFrame() {
  for (Object* child : m_ScrollContent->Children()) {
    UIDeviceItem* tile = child->IsActive() ? child->Get<UIDeviceItem>() : nullptr;
    if (!tile || std::ranges::find(m_SkipList, child) != m_SkipList.end()) continue;
    IsSeen(child->Position()) ? tile->Show() : tile->Hide();
  }
}

bool UIDeviceScroll::IsSeen(Vec2 position) const {
  const Vec2 a = m_Pos1->Position(), b = m_Pos2->Position();
  return IsVertical ? std::min(a.y, b.y) < position.y && position.y < std::max(a.y, b.y)
                    : std::min(a.x, b.x) < position.x && position.x < std::max(a.x, b.x);
}

bool UIEquipScroll::IsSeen(Vec2 position) const {
  const double height = Camera::ToView(position).y;
  return -0.1 < height && height < 0.5;
}
