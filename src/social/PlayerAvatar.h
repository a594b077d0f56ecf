#pragma once

#include "engine/Component.h"

// Puts the player's own picture, as it was kept at the login, on the image that it belongs to. It needs no network.
class PlayerAvatar : public Component {
 public:
  FIELDS(Component)
  void Created() override;
  void LoadPlayerAvatar(); // and again whenever there is a new one
};
