/*
 * Declares a thumbnail that keeps its own copy of a machine's lock, rank, selection and default
 * state. PictureOf needs no thumbnail, so other screens can draw the same picture.
 */
#pragma once

#include <functional>

#include "data/PartType.h"
#include "engine/Controls.h"
#include "engine/Object.h"

// The thumbnail of one machine in the hangar's strip.
class UIMiniSelector : public Component {
 public:
  FIELDS(Component, machineImage, selectedImage, lockedImage, ssEffect, panelSale, buttonSetDefault, buttonSelect)
  HANDLERS(Component, Select, SetDefault)

  void Created() override;
  void Setup(int _id, PartType _pt, Picture _sp, bool _isLocked, bool _isDefault, bool _isSelected,
             std::function<void(int)> _selectedCallback, std::function<void()> _setDefaultCallback);
  void Refresh(); // after the machine has changed
  void Select();
  void UnSelect();
  void MarkSelected(bool isSelected) { selectedImage->SetActive(isSelected); }
  void SetDefault();
  void UnDefault();
  // Changes only the look and the local flag, not the profile; rank and picture stay until
  // Refresh.
  void Unlock();
  void ShowSSEffect(bool isShow) { ssEffect->SetActive(isShow); }
  // Relies on the order of the rank constants: every rank above S glows.
  void UpdateSSEffect() { ShowSSEffect(rank > level_rank_S); }
  void CheckSale();
  int ID() const { return id; }

  // The picture of a machine as a thumbnail shows it.
  static Picture PictureOf(int id, PartType type);

 private:
  void ShowLock();

  Ref<Image> machineImage;
  Ref<Object> selectedImage, lockedImage, ssEffect, panelSale;
  Ref<Button> buttonSetDefault, buttonSelect;
  std::function<void(int)> selectedCallback;
  std::function<void()> setdefaultCallback;
  // The rank is cached for the glow, so it must be set before UpdateSSEffect.
  int id = 0, rank = level_rank_A;
  PartType partType = PartType::MAIN;
  bool IsSelected = false, IsLocked = false, IsDefault = false;
};
