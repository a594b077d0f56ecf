#pragma once

#include <functional>
#include <vector>

#include "data/PartType.h"
#include "engine/Component.h"

class UIMiniSelector;

// The hangar's strip: a thumbnail for every machine of one kind, and one of them selected.
class UIUpgradeMachineSelector : public Component {
 public:
  FIELDS(Component, prefabUIMiniMachine)
  using Picked = std::function<void(int id, PartType pt)>;

  void Created() override;
  void Setup(PartType pt, Picked callback);
  void Select(int id);
  void OnSelect(int id); // a thumbnail was picked
  void OnSetDefault();
  void UpdateEffect(); // thumbnails glow only while the hangar is on top
  void UpdateSSEffect();
  void ShowSSEffect(bool isShow);

  Ref<UIMiniSelector> currentMiniSeletor;

 private:
  Ref<UIMiniSelector> prefabUIMiniMachine;
  std::vector<Ref<UIMiniSelector>> miniSelectors; // those that were ever needed
  size_t m_Count = 0;                             // in use
  Picked onSelectorCallback;
  PartType partType = PartType::MAIN;
};
