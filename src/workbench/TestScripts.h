#pragma once

#include "combat/entities/Spline.h"
#include "core/BigNumber.h"
#include "engine/Controls.h"

// Small aids to put on an object while something is being tried out. They write to the log or move their own object;
// no scene of the game needs them.

// Names all that stands straight above it.
class Castest : public Component {
 public:
  int m_Layers = -1; // as bits
  FIELDS(Component, m_Layers)
  void EachFrame() override;
};

// Lists the hit points of levels 1 to 99.
class Test : public Component {
 public:
  void FirstFrame() override;
  static BigNumber GetHp(int level, const BigNumber& baseHP);
};

// Fetches a picture, keeps it in the cache folder and shows it.
class Test1 : public Component {
 public:
  std::string m_Address;
  FIELDS(Component, m_Address, m_Image)
  void FirstFrame() override;

 private:
  Ref<Image> m_Image;
};

// Goes to its target and tells what it runs into.
class Test2 : public Component {
 public:
  FIELDS(Component, m_Target)
  void EachFrame() override;
  void TriggerEntered(Trigger& other) override;

 private:
  Ref<Object> m_Target;
};

// While a finger is down on something within its range, a line leads there.
class RayGun : public Component {
 public:
  double m_Range = 100;
  FIELDS(Component, m_Range)
  void FirstFrame() override;
  void EachFrame() override;

 private:
  Ref<Line> m_Line;
};

// Draws a known number from a weighted table.
class TestChance : public Component {
 public:
  void FirstFrame() override;
};

// The experience of the running level; its button switches what can hit the ship off and on.
class ExpSystemTest : public Component {
 public:
  FIELDS(Component, m_TextStage, m_TextTotal, m_Indicator)
  HANDLERS(Component, SwitchCollider)
  void EachFrame() override;
  void SwitchCollider() { IsColliderOn = !IsColliderOn; }

 private:
  Ref<Text> m_TextStage, m_TextTotal;
  Ref<Image> m_Indicator;
  bool IsColliderOn = true;
};

// Runs along a spline, again and again.
class TestMove : public Component {
 public:
  double m_Duration = 5;
  FIELDS(Component, m_Spline, m_Duration)
  void EachFrame() override;

 private:
  Ref<Spline> m_Spline;
  double m_Clock = 0;
};

// Stays upright for the camera.
class BillBoard : public Component {
 public:
  void EachFrame() override;
};

class TestRotate : public Component {
 public:
  double m_Speed = 90; // degrees a second
  FIELDS(Component, m_Speed)
  void EachFrame() override;
};
