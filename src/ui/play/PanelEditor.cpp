/*
 * Connects the developer's toggles with the battle and shows a frame counter. When the panel is
 * enabled it reads the state of each toggle from EditorManager; a changed toggle then goes to the
 * settings, to the hub or to EditorManager. The two other components switch their own object off
 * when it isn't wanted.
 */
#include "ui/play/PanelEditor.h"

#include <chrono>

#include "core/EventManager.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/EditorManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/play/PanelIngame.h"

REGISTER(DeveloperOnly)
REGISTER(PanelEditor)
REGISTER(ShowFPS)

void DeveloperOnly::Enabled() {
  if (!Hub().IsDeveloper()) SetActive(false);
}

void PanelEditor::Enabled() {
  const EditorManager& switches = *EditorManager::Instance();
  m_HUD->Set(switches.IsActiveUI(), false);
  m_Collider->Set(switches.IsActiveCollider(), false);
  m_SlowMotion->Set(switches.IsActiveSlowMotion(), false);
  m_Rocket->Set(switches.IsActiveRocket(), false);
  m_Subship->Set(switches.IsActiveSubship(), false);
  m_Drone->Set(switches.IsActiveDrone(), false);
  m_GoldDrop->Set(switches.IsActiveDropItem(), false);
}

void PanelEditor::OnOnOffHUD(bool isOn) {
  // The battle display is looked up among the parents. Without one, the switch is still recorded.
  if (PanelIngame* panel = GetInParents<PanelIngame>()) panel->ShowHUD(isOn);
  EditorManager::Instance()->SetActiveUI(isOn);
}

void PanelEditor::OnOnOffCollider(bool isOn) { Hub().SetGodMode(isOn); }
void PanelEditor::OnActiveSlowMotion(bool isOn) { Settings::SetInt(EditorManager::active_slow, isOn); }
void PanelEditor::OnActiveRocket(bool isOn) { Settings::SetInt(EditorManager::active_rocket, isOn); }
void PanelEditor::OnActiveDrone(bool isOn) { Settings::SetInt(EditorManager::active_drone, isOn); }
void PanelEditor::OnActiveGoldDrop(bool isOn) { Settings::SetInt(EditorManager::active_golddrop, isOn); }

void PanelEditor::OnActiveSubship(bool isOn) {
  Settings::SetInt(EditorManager::active_subship, isOn);
  // The value is stored before the event goes out, so a listener that reads the setting finds the
  // new one.
  EventManager::TriggerEvent("UpdateEditor");
}

void ShowFPS::FirstFrame() {
  if (!GUIManager::Instance()->IsShowFPS) SetActive(false);
}

void ShowFPS::EachFrame() {
  const double now = std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
  // A running average that moves a tenth of the way to the latest frame time. From 0.020 s, a
  // frame of 0.030 s gives 0.021 s, which is shown as 48. std::exchange hands out the previous
  // time while it stores the new one.
  m_SmoothedTime += (now - std::exchange(m_LastFrame, now) - m_SmoothedTime) * 0.1;
  if (m_SmoothedTime > 0) Need<Text>(*this).Set(std::to_string(int(std::ceil(1 / m_SmoothedTime))));
}
