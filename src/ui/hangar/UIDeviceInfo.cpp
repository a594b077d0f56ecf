#include "ui/hangar/UIDeviceInfo.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/UILevelUp.h"

REGISTER(UINewDeviceItem)
REGISTER(UIDeviceItemInfo)
REGISTER(UILegendBoxDeviceInfo)
REGISTER(PopupDeviceItemDetails)

namespace {

constexpr Color kCommonPlate{0.45f, 0.5f, 0.62f, 1}; // white like the letters on it otherwise

}

Color LetterColor(Rarity rarity) { return Color::Lerp(GameData::GetRarityColor(rarity), Color(), 0.45f); }

void UINewDeviceItem::SetDeviceItem(const Device& deviceItem) {
  const bool isThere = deviceItem && deviceItem->deviceItemData;
  m_Tile->SetActive(isThere);
  m_ImageRarity->SetActive(isThere);
  const int name = isThere ? deviceItem->deviceItemData->nameText : 1243;
  m_TextName->Set(name ? GameText(name) : deviceItem->deviceItemData->name);
  m_Tile->Setup(deviceItem);
  static const std::vector<AbilityPower> none;
  const std::vector<AbilityPower>& powers = isThere ? deviceItem->GetAbilityPowers() : none;
  FillList(m_Powers, m_PowerSample, powers.size(), [&powers](UIAbilityPower& row, int i) {
    const AbilityPower& power = powers[size_t(i)];
    row.Setup(SpriteManager::GetAbilityPowerIcon(power.abilityType), power.GetAbilityDescription(),
              double(power.GetValue()), power.GetValueString(), LetterColor(power.GetPrimeRarity()));
  });
  if (!isThere) return;
  const Rarity rarity = deviceItem->GetRarity();
  m_ImageRarity->Tint = rarity == Rarity::Common ? kCommonPlate : GameData::GetRarityColor(rarity);
  m_TextRarity->Set(Catalogue().GetRarityName(rarity));
}

void UIDeviceItemInfo::Init(Changed _onEquipCallback, Changed _onUnEquipCallback,
                            UIDeviceItem::IsFullDelegate _isFullSlot) {
  onEquipCallback = std::move(_onEquipCallback);
  onUnEquipCallback = std::move(_onUnEquipCallback);
  isFullSlot = std::move(_isFullSlot);
  Setup(nullptr, false);
}

void UIDeviceItemInfo::Setup(const Device& deviceItem, bool isEquipped) {
  SetDeviceItem(deviceItem);
  IsEquipped = isEquipped;
  UpdateButtons();
}

void UIDeviceItemInfo::UpdateButtons() {
  m_ButtonEquip->SetActive(GetDevice() && !IsEquipped && !IsFullSlot());
  m_ButtonUnEquip->SetActive(GetDevice() && IsEquipped);
}

void UIDeviceItemInfo::Change(bool isEquipped, const Changed& callback) {
  IsEquipped = isEquipped;
  if (callback) callback(GetDevice());
  UpdateButtons();
}

void UILegendBoxDeviceInfo::Created() {
  UpdateText();
  EventManager::StartListening("UpdateText", this, &UILegendBoxDeviceInfo::UpdateText);
}

void UILegendBoxDeviceInfo::UpdateText() {
  if (Text* label = id != 0 ? Get<Text>() : nullptr) label->Set(GameText(id) + " " + GameText(id2));
}

void PopupDeviceItemDetails::Open(const UIDeviceItem::Device& deviceItem) {
  auto* details = GUIManager::Instance()->Get<PopupDeviceItemDetails>(UIID::POPUP_DEVICE_ITEM_DETAILS);
  if (!details || !deviceItem) return;
  details->Setup(deviceItem);
  GUIManager::Instance()->ShowUIPopup(details, false);
}

void PopupDeviceItemDetails::OpenOnTap(UIItemPack& tile, const ItemPackage& reward) {
  auto* button = tile.GetObject()->GetOrAdd<Button>();
  button->TakesPresses = reward.item == Item::DEVICE_ITEM;
  button->ClearListeners();
  button->AddListener([id = reward.id4] { Open(Catalogue().GetDeviceItemByID(id)); });
}
