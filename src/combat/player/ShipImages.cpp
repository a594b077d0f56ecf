#include "combat/player/ShipImages.h"

#include "engine/Register.h"

REGISTER(MainSpine4Controller)
REGISTER(MainSpine5Controller)
REGISTER(WingController)

void WingController::SetSkin(const std::string& name) {
  for (const Ref<PartSprite>& part : m_WingParts)
    if (part) part->SetSpineSkin(name);
}
