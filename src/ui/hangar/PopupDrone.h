#pragma once

#include <vector>

#include "engine/Animator.h"
#include "engine/Controls.h"
#include "ui/hangar/HangarPopup.h"

class PopupDrone;

// One drone: under lock, or with its level and what the next one costs.
class UISelectDrone : public Component {
 public:
  FIELDS(Component, ID, Stats, deviceImage, currentPrice, unlockPriceText, levelPanel, levelSprite, lockIcon,
         ButtonUpgrade, UnlockDevice, Actived_Bg, Deactived_Bg, EffectUnlock, Max, RequiredObject)
  HANDLERS(Component, UnlockDrone, UpgradeDrone, Select)
  enum Stat { DAMAGE, SHIELD_HP, BALL_DURATION, BLOCK_CHANCE };

  void Init();
  void UnlockDrone();
  void UpgradeDrone();
  void Select();
  void Mark(bool isSelected);
  void ShowPopupUnlockSuccess(); // with what it showed last
  std::string ValueOf(Stat stat) const;
  void Disabled() override;

  int ID = 1;
  std::vector<Stat> Stats; // what there is to tell about it

 private:
  int Level() const;
  bool IsNext() const; // the drone before it is there
  bool PayTickets(int price) const;
  Routine Celebrate();
  Routine TurnMark(); // of the drone that can be unlocked now
  PopupDrone& Screen() const { return *GetInParents<PopupDrone>(); }

  Ref<Image> deviceImage;
  Ref<Text> currentPrice, unlockPriceText;
  std::vector<Ref<Object>> levelSprite;
  Ref<Animator> lockIcon;
  Ref<Object> levelPanel, ButtonUpgrade, UnlockDevice, Actived_Bg, Deactived_Bg, EffectUnlock, Max, RequiredObject;
  Ref<Object> m_Clone; // flies over the screen while it is celebrated
};

// The drones, which are unlocked in their order and paid with golden tickets.
class PopupDrone : public HangarPopup {
 public:
  FIELDS(HangarPopup, ListDrone, PanelInfo, DroneName, DroneDescription, DroneBonus, m_TextGoldenTicketAmount, Blocker,
         listStat, csf)
  HANDLERS(HangarPopup, GoShop)

  void Created() override;
  void Enabled() override;
  void OnClose() override;
  void Select(int id);
  void InitData();
  void GoShop();
  UISelectDrone* After(int id) const; // null after the last one

  Ref<Object> Blocker; // covers the screen during a celebration

 private:
  void UpdateInfo(const UISelectDrone& item);
  void UpdateGoldenTicketAmount();
  Routine Appear();

  std::vector<Ref<UISelectDrone>> ListDrone;
  Ref<Object> PanelInfo;
  Ref<Text> DroneName, DroneDescription, DroneBonus, m_TextGoldenTicketAmount;
  std::vector<Ref<Object>> listStat; // in the order of Stat
  Ref<Grid> csf;
};
