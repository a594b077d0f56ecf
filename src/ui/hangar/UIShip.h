#pragma once

#include <functional>
#include <vector>

#include "core/StateMachine.h"
#include "engine/Controls.h"
#include "engine/Object.h"

class PopupMapDetails;

// A shot of a ship that is shown on a screen. It comes from a pool and flies straight, or out and then up.
class UIBullet : public Component {
 public:
  FIELDS(Component, m_Image, m_Trail, IsRotate)

  void Created() override;
  void EachFrame() override { m_StateMachine.Update(); }
  void TriggerEntered(Trigger& other) override;

  void InitBullet(double speed, double maxSpeed, double minSpeed, double accel, Picture spriteName, bool isHasTrail);
  void FireTowardTarget(Vec2 target);
  void FireMainShip4(Vec2 target);
  void SetBullet12Color(int level);
  void SetDestroyCallback(std::function<void()> callback) { m_DestroyCallback = std::move(callback); }
  StateMachine<UIBullet>& GetFSM() { return m_StateMachine; }
  void Reset();
  void Destroy(); // back to its pool

  // What the states run.
  void StartSpeed() { m_Speed = m_BaseSpeed; }
  void OnRunning();
  void OnMovingFoward();
  void OnMovingMainShip4();

 private:
  void Fire(Vec2 target, State<UIBullet>& flight);
  Vec2 moveToTarget(Vec2 target); // the step of one frame
  void UpdateFacing();

  Ref<Image> m_Image;
  Ref<Object> m_Trail;
  bool IsRotate = false; // keeps its own rotation
  double m_Speed = 0, m_BaseSpeed = 0, m_MaxSpeed = 0, m_MinSpeed = 0, m_Accel = 0, m_LifeTime = 0;
  Vec2 m_Direction;
  bool IsChangedDirection = false;
  StateMachine<UIBullet> m_StateMachine{this};
  std::function<void()> m_DestroyCallback;
};

// A ship on a screen that fires now and then. Which shots, its own kind says.
class UIShip : public Component {
 public:
  void EachFrame() override { OnRunning(); }
  virtual void Init();
  virtual void Shoot() {}
  virtual void OnRunning();
  virtual void ClearBullet(); // and holds fire
  PopupMapDetails* GetPopupMapDetails() const;

 protected:
  double m_FireRate = 1, m_CurrentTime = 0;
  int m_BulletAmount = 3;
  bool IsStopFire = false;
  std::vector<Ref<UIBullet>> m_Bullets;

 private:
  void StopFire() { IsStopFire = true; }
  void ResumeFire() { IsStopFire = false; }
};
