#include "ui/hangar/UICompanions.h"

#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(UICompanions)

void UICompanions::Show(int ship) {
  const bool hasSatellites = MyMachines().IsUnlockMainShip(ship) &&
                             GameData::IsGoodRankToUseUltimate(MyMachines().GetMachineRankByID(ship, PartType::MAIN));
  for (const Ref<Image>& satellite : m_Satellites) {
    satellite->SetActive(hasSatellites);
    satellite->SetPicture(SpriteManager::GetSatelliteSprite(ship));
  }
  for (int i = 0; i < int(m_Drones.size()); ++i) m_Drones[size_t(i)]->SetActive(MyMachines().IsUnlockDrone(i + 1));
}

void UICompanions::Hide() {
  for (const auto& images : {m_Satellites, m_Drones})
    for (const Ref<Image>& image : images) image->SetActive(false);
}
