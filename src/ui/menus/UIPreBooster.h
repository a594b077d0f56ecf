#pragma once

#include <string>
#include <vector>

#include "ui/base/Widgets.h"

enum class SuperPreBoosterType;

// A slot for what the player may take into a level: owned, in use, or none left.
class UIPreBooster : public Component {
 public:
  FIELDS(Component, m_ButtonAdd, m_ImageButton, m_ImageAdd, m_ImageSelected, m_LabelAmount, m_ButtonAddSprites,
         m_DisableColor)
  void SetState(int state); // -1 none, 1 in use, anything else owned
  void SetAmount(int amount) { m_LabelAmount->Set(std::to_string(amount)); }

 private:
  Ref<Button> m_ButtonAdd;
  Ref<Image> m_ImageButton, m_ImageAdd, m_ImageSelected;
  Ref<Text> m_LabelAmount;
  std::vector<Picture> m_ButtonAddSprites; // while there are some, and when there are none
  Color m_DisableColor{0.45f, 0.48f, 0.6f, 1};
};

// The super boosters that the next level starts with, one light for each, and the way to more.
class UISuperPrebooster : public Component {
 public:
  FIELDS(Component, m_LabelRemaining, m_PreboosterID, m_ButtonAdd, m_ImageButton, m_ImageButtonAdd, m_ImageActiveLevels,
         m_StateButtonSprites)

  void Created() override;
  void Setup(SuperPreBoosterType type, int remainAmount);
  void SetUsing(int amount); // as many as the stock allows, and none while it is switched off
  void UpdateActiveState();
  void UpdateRemainingPreBooster();
  void OnAddMore();

 private:
  void Switch();
  void Turn(bool isOn);

  Ref<Text> m_LabelRemaining;
  SuperPreBoosterType m_PreboosterID{};
  Ref<Button> m_ButtonAdd;
  Ref<Image> m_ImageButton, m_ImageButtonAdd;
  std::vector<Ref<UIImageState>> m_ImageActiveLevels;
  std::vector<Picture> m_StateButtonSprites; // on and off
  int m_CurrentActive = 0, m_RemainingAmount = 0;
  bool m_IsSwitchedOff = false; // by the player, who may choose another ship after that
};
