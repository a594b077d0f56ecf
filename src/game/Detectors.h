#pragma once

#include "engine/Component.h"

enum class TutorialType;

// Areas of a level that react to the scan detector, a box tagged "DetectSpawn" that moves with the camera.

// The one at a level's end starts the check for survivors, the other one wins.
class WinDetectingCollider : public Component {
 public:
  bool IsForeWin = false;
  FIELDS(Component, IsForeWin)
  void Created() override;
  void TriggerEntered(Trigger& other) override;
};

// Shows a tutorial once, at its place in the level.
class TutorialDetect : public Component {
 public:
  TutorialType m_TutorialType{};
  FIELDS(Component, m_TutorialType)
  void TriggerEntered(Trigger& other) override;
};
