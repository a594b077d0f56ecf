#pragma once

#include "combat/entities/IngameObject.h"

class Sprite;
enum class ItemType;

// A pickup of a level. It glides out of what dropped it, hovers and sinks until the ship's magnet pulls it in, the
// ship collects it, or it is lost at the border.
class IngameItem : public IngameObject {
 public:
  FIELDS(IngameObject, m_SpriteRenderer, m_Collider)

  void Created() override;
  void Enabled() override;
  void EachFrame() override { OnRunning(); }
  void TriggerEntered(Trigger& other) override;
  void Init() override;
  void Reset() override;

  virtual void UpdateImage() {}
  virtual void OnRunning();
  virtual void StartCharge(Vec2 direction); // glides out of what dropped it
  virtual void OnHovering();
  virtual void Destroy(); // back to its pool
  void Absorb(Object* target);
  void UnAbsorb();
  void SetAutoAbsorb(bool isAuto) { IsAutoAbsorbing = isAuto; }

  ItemType GetItemType() const { return m_ItemType; }
  int GetAmount() const { return m_Amount; }
  virtual int GetPowerID() const { return 0; } // of boosters; 2 is the super booster

 protected:
  // What a kind is: its type, and how it sinks.
  struct Kind {
    ItemType type;
    double fallSpeed = 0; // units a second
  };
  explicit IngameItem(Kind kind) : m_ItemType(kind.type), m_FallSpeed(kind.fallSpeed) {}
  virtual void Unlist() {} // from the registry's lists beside that of all pickups
  virtual void OnLost() {} // at the border
  void SetSpeed(double speed) { m_Speed = m_MaxSpeed = speed; }

  ItemType m_ItemType{};
  int m_Amount = 1;
  Ref<Sprite> m_SpriteRenderer;
  Ref<Trigger> m_Collider;

 private:
  void FindNewHoveringPosition();
  void Accelerate(Vec2 target);
  void FlyHome();
  Routine HearFromNextFrame();

  Vec2 m_HoveringPosition, m_ChargeDirection;
  double m_FallSpeed = 0, m_Speed = 1, m_MaxSpeed = 1, m_Acceleration = 10, m_HoverOffset = 2;
  Ref<Object> m_AbsorbTarget;
  bool IsAbsorbing = false;
  bool IsAutoAbsorbing = false; // flies to the ship by itself
};
