/*
 * Passes the moment when the scan box enters an area on to the hub or the tutorials.
 */
#include "game/Detectors.h"

#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/TutorialManager.h"

REGISTER(WinDetectingCollider)
REGISTER(TutorialDetect)

namespace {

bool IsScan(const Trigger& other) { return other.GetObject()->Tag() == "DetectSpawn"; }

}

void WinDetectingCollider::Created() {
  GameManager* hub = GameManager::Instance();
  if (!hub) return;
  if (!IsForeWin) return hub->SetWinDetectCollider(this);
  hub->SetWinDetectCollider2(this);
  // This one starts switched off and can't win the level until it is activated elsewhere.
  SetActive(false);
}

void WinDetectingCollider::TriggerEntered(Trigger& other) {
  if (!IsScan(other)) return;
  IsForeWin ? Hub().Win() : Hub().StartWin();
}

void TutorialDetect::TriggerEntered(Trigger& other) {
  if (!IsScan(other)) return;
  // Switched off first, so that it doesn't ask for its tutorial again.
  SetActive(false);
  Tutorials().TriggerTutorial(m_TutorialType);
}
