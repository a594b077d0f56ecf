#pragma once

#include <string>
#include <vector>

#include "engine/Animator.h"
#include "engine/Controls.h"
#include "engine/Template.h"

class UIProgressBar;
enum class GameMode;
enum class SatelliteState;

// The parts of the battle's display.

// The ship's hit points. The colour runs through five, from full to empty.
class UIHpBar : public Component {
 public:
  FIELDS(Component, m_Background, m_ProgresBar, m_Color1, m_Color2, m_Color3, m_Color4, m_Color5)
  void SetCurrentHpBar(double percentage); // 0 to 100

 private:
  Ref<Image> m_Background, m_ProgresBar;
  Color m_Color1, m_Color2, m_Color3, m_Color4, m_Color5; // at 100, 75, 50, 25 and 0 %
};

class UIArmorBar : public Component {
 public:
  FIELDS(Component, m_ArmorBar)
  void SetProgress(double share);

 private:
  Ref<UIProgressBar> m_ArmorBar;
};

// A tile for each booster that the ship carries. The newest one blinks.
class UIIngameBooster : public Component {
 public:
  FIELDS(Component, m_UIBoosterTilePrefab, m_Parent)
  void Setup(int maxBooster);
  void UpdateBoosterBar(int booster);

 private:
  Routine Blink(Ref<Animator> tile);

  Template m_UIBoosterTilePrefab;
  Ref<Object> m_Parent;
  std::vector<Ref<Animator>> m_UIBoosterTiles;
};

// The satellites' ultimate: how far it is charged, and the button that starts it.
class UIIngameMainShipUltimate : public Component {
 public:
  FIELDS(Component, m_ImageSkill, m_ImageChargeTime, m_ImageActive)
  HANDLERS(Component, ActiveUltimate)
  void Setup(int id); // of the ship whose satellites they are
  void SetCurrentState(SatelliteState state);
  void UpdateChargeBottle(double share) { m_ImageChargeTime->Fill = share; }
  void ActiveUltimate();
  void EachFrame() override;

 private:
  Ref<Image> m_ImageSkill, m_ImageChargeTime;
  Ref<Object> m_ImageActive;
  SatelliteState m_SatelliteState{};
};

// What is left of a shield, beside the ship.
class UIShieldTime : public Component {
 public:
  FIELDS(Component, m_ShieldTimeText)
  void SetOwner(Object* owner) { m_Owner = owner; }
  void SetShieldTimePer(int percent) { m_ShieldTimeText->Set(std::to_string(percent) + "%"); }
  void SetActiveShieldTime(bool isActive) { SetActive(isActive); }
  void EachFrame() override;

 private:
  Ref<Object> m_Owner;
  Ref<Text> m_ShieldTimeText;
};

// Names the level and its difficulty when a campaign level starts, and hides itself.
class UIStartingLevel : public Component {
 public:
  FIELDS(Component, m_TextLevel, m_TextMode)
  HANDLERS(Component, OnAppearDone)
  void Setup(int level, GameMode mode);
  void OnAppearDone() { SetActive(false); }

 private:
  Ref<Text> m_TextLevel, m_TextMode;
};

// On the banners of a level's end: what follows once they have appeared.
class UIWinText : public Component {
 public:
  FIELDS(Component)
  HANDLERS(Component, OnPlayStartAnim)
  void OnPlayStartAnim();
};

class UIDefeateText : public Component {
 public:
  FIELDS(Component)
  HANDLERS(Component, OnPlayStartAnim)
  void OnPlayStartAnim();
};

class UIDestroyedEnemy : public Component {
 public:
  FIELDS(Component, m_LabelDestroyed)
  void EachFrame() override;

 private:
  Ref<Text> m_LabelDestroyed;
};

// What the Christmas event has given in this level.
class UIInstageEarningShocks : public Component {
 public:
  FIELDS(Component, textAmount, imgDouble)
  void FirstFrame() override;
  void EachFrame() override;

 private:
  Ref<Text> textAmount;
  Ref<Object> imgDouble; // shown while they count twice
};

// A button that lies over the fight: it fades where the ship or a shot at it is below, until the player needs it.
class UIButtonOverFight : public Component {
 public:
  void SetResting(bool isResting) { m_IsResting = isResting; }
  void EachFrame() override;
  void TriggerStayed(Trigger& other) override;

 private:
  bool m_IsResting = true;
  double m_Alpha = 1, m_CoveringTime = 0; // seconds until what is below counts as gone
};

// Marks the button of a super booster.
class UIButtonSuperBooster : public Component {};
