/*
 * Shows a member's ship from values handed in by others; each update touches only its own marks
 * and pictures, and the rest stay as they were.
 */
#include "multiplayer/PhotonPanelShipInfo.h"

#include "engine/Register.h"

REGISTER(PhotonPanelShipInfo)

void PhotonPanelShipInfo::FirstFrame() {
  for (const Ref<Object>& mark : listDamgeLevel) mark->SetActive(false);
}

void PhotonPanelShipInfo::UpdateWeapon(int booster, const Picture& picture) {
  // Booster 2 lights the first two marks and darkens the others.
  for (size_t i = 0; i < listDamgeLevel.size(); ++i) listDamgeLevel[i]->SetActive(int(i) < booster);
  shipIcon->SetPicture(picture);
}

void PhotonPanelShipInfo::UpdateSubWeapon(const Picture& picture) {
  for (const Ref<Image>& icon : tinyShipIcons) icon->SetPicture(picture);
}

void PhotonPanelShipInfo::OtherInformation(bool isSuper, int droneType) {
  SuperEffect->SetActive(isSuper);
  // With three sprites, 1 to 3 are drones and 3 shows the last sprite.
  if (droneType < 0 || droneType > int(m_DroneSprites.size())) return;
  DroneEffect->SetActive(droneType > 0);
  if (droneType > 0) DroneEffect->SetPicture(m_DroneSprites[size_t(droneType - 1)]);
}
