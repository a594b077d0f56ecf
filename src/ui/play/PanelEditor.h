#pragma once

#include "engine/Controls.h"

// Hides its object from everybody but developers.
class DeveloperOnly : public Component {
 public:
  void Enabled() override;
};

// The developer's switches, over a battle.
class PanelEditor : public Component {
 public:
  FIELDS(Component, m_HUD, m_Collider, m_SlowMotion, m_Rocket, m_Subship, m_Drone, m_GoldDrop)
  HANDLERS(Component, OnOnOffHUD, OnOnOffCollider, OnActiveSlowMotion, OnActiveRocket, OnActiveSubship, OnActiveDrone,
           OnActiveGoldDrop, Hide)

  void Enabled() override; // shows how the switches stand
  void OnOnOffHUD(bool isOn);
  void OnOnOffCollider(bool isOn);
  void OnActiveSlowMotion(bool isOn);
  void OnActiveRocket(bool isOn);
  void OnActiveSubship(bool isOn); // at once, also in a running level
  void OnActiveDrone(bool isOn);
  void OnActiveGoldDrop(bool isOn);
  void Hide() { SetActive(false); }

 private:
  Ref<Toggle> m_HUD, m_Collider, m_SlowMotion, m_Rocket, m_Subship, m_Drone, m_GoldDrop;
};

// How many frames the game really draws in a second, when the screens' root asks for it.
class ShowFPS : public Component {
 public:
  void FirstFrame() override;
  void EachFrame() override;

 private:
  double m_LastFrame = 0, m_SmoothedTime = 0;
};
