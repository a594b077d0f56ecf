#pragma once

#include "engine/Controls.h"

// With what another member of the room flies: his ship with a mark for each booster, his wingmen, his drone, and a glow
// while he is in super mode.
class PhotonPanelShipInfo : public Component {
 public:
  FIELDS(Component, shipIcon, listDamgeLevel, tinyShipIcons, SuperEffect, DroneEffect, m_DroneSprites)
  void FirstFrame() override;
  void UpdateWeapon(int booster, const Picture& picture);
  void UpdateSubWeapon(const Picture& picture);
  void OtherInformation(bool isSuper, int droneType); // 0 is none; an unknown one changes nothing

 private:
  Ref<Image> shipIcon, DroneEffect;
  std::vector<Ref<Object>> listDamgeLevel;
  std::vector<Ref<Image>> tinyShipIcons;
  Ref<Object> SuperEffect;
  std::vector<Picture> m_DroneSprites;
};
