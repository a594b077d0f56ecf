/*
 * Draws one machine's thumbnail and passes taps on to whoever set it up. Setup fills it for a
 * machine, Refresh reads lock, rank and picture again from the profile, and the small methods
 * change one flag and its image. Selecting and making default only mark this thumbnail; the
 * callbacks carry the news outside.
 */
#include "ui/hangar/UIMiniSelector.h"

#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerOffers.h"
#include "ui/base/GUIManager.h"

REGISTER(UIMiniSelector)

namespace {

constexpr Color kLockedMachine{0.3f, 0.33f, 0.5f, 1};
constexpr double kSubShipScale = 0.75;

}

// A locked machine is pictured as it would be at level 1 and rank A. The milestone counts from 0
// here, so 1 is added, and the result stops at 5.
Picture UIMiniSelector::PictureOf(int id, PartType type) {
  const PlayerMachines& profile = MyMachines();
  const bool isUnlocked = profile.IsUnlockMachine(id, type);
  const int level = isUnlocked ? profile.GetPartLevelByID(id, type) : 1;
  return SpriteManager::GetMachineSprite(id, isUnlocked ? profile.GetMachineRankByID(id, type) : level_rank_A,
                                         std::min(Utilss::GetMilestone(level) + 1, 5), type);
}

void UIMiniSelector::Created() {
  GUIManager::AddClickEvent(buttonSelect, [this] { Select(); });
  GUIManager::AddClickEvent(buttonSetDefault, [this] { SetDefault(); });
}

void UIMiniSelector::Setup(int _id, PartType _pt, Picture _sp, bool _isLocked, bool _isDefault, bool _isSelected,
                           std::function<void(int)> _selectedCallback, std::function<void()> _setDefaultCallback) {
  id = _id;
  partType = _pt;
  IsLocked = _isLocked;
  IsDefault = _isDefault;
  IsSelected = _isSelected;
  selectedCallback = std::move(_selectedCallback);
  setdefaultCallback = std::move(_setDefaultCallback);
  rank = MyMachines().GetMachineRankByID(id, partType);
  machineImage->SetPicture(_sp);
  machineImage->GetObject()->SetLocalScale(partType == PartType::SUB ? kSubShipScale : 1);
  // Hidden at first even for a machine that is not the default. Only UnDefault brings the button
  // up.
  buttonSetDefault->SetActive(false);
  MarkSelected(IsSelected);
  UpdateSSEffect();
  ShowLock();
  CheckSale();
}

// Keeps the id, type, callbacks and selection. The sale mark is not looked up again; that takes
// CheckSale.
void UIMiniSelector::Refresh() {
  IsLocked = !MyMachines().IsUnlockMachine(id, partType);
  rank = IsLocked ? level_rank_A : MyMachines().GetMachineRankByID(id, partType);
  machineImage->SetPicture(PictureOf(id, partType));
  buttonSetDefault->SetActive(false);
  MarkSelected(IsSelected);
  UpdateSSEffect();
  ShowLock();
}

void UIMiniSelector::Select() {
  // The callback runs before this thumbnail marks itself, so one that unselects the whole strip
  // still leaves this one selected.
  if (selectedCallback) selectedCallback(id);
  IsSelected = true;
  MarkSelected(true);
}
void UIMiniSelector::UnSelect() {
  IsSelected = false;
  MarkSelected(false);
}

void UIMiniSelector::SetDefault() {
  if (setdefaultCallback) setdefaultCallback();
  IsDefault = true;
  buttonSetDefault->SetActive(false);
}
void UIMiniSelector::UnDefault() {
  IsDefault = false;
  // The button appears only on an unlocked machine that is not the default.
  buttonSetDefault->SetActive(!IsLocked);
}

void UIMiniSelector::Unlock() {
  IsLocked = false;
  ShowLock();
}
void UIMiniSelector::ShowLock() {
  lockedImage->SetActive(IsLocked);
  machineImage->Tint = IsLocked ? kLockedMachine : Color{};
}

void UIMiniSelector::CheckSale() { panelSale->SetActive(MyOffers().IsMachineSale(id, partType)); }
