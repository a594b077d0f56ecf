/*
 * Small components that each try out one thing, such as rays, a web picture, weights or movement.
 * They share no state with one another: some do their work once in FirstFrame, the others anew in
 * EachFrame. What they find goes to the log, to a widget or into the position of their own object;
 * only ExpSystemTest reaches further and switches the ship's trigger.
 */
#include "workbench/TestScripts.h"

#include "combat/player/Fighter.h"
#include "core/ChanceTable.h"
#include "core/Format.h"
#include "data/PartType.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Web.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(Castest)
REGISTER(Test)
REGISTER(Test1)
REGISTER(Test2)
REGISTER(RayGun)
REGISTER(TestChance)
REGISTER(ExpSystemTest)
REGISTER(TestMove)
REGISTER(BillBoard)
REGISTER(TestRotate)

void Castest::EachFrame() {
  std::vector<RayHit> hits;
  // The default of -1 turns into 32 set bits, which lets the ray meet every layer.
  CastRayAll(Position(), {0, 1}, 50, uint32_t(m_Layers), hits);
  for (const RayHit& hit : hits) Log::Info("Name " + hit.trigger->Name());
}

void Test::FirstFrame() {
  for (int level = 1; level < 100; ++level) Log::Info(Format("Level {0} HP = {1}", level, GetHp(level, 100)));
}

// Grows by a fifth with each level: from a base of 100, level 1 has 100 * 120 / 100 = 120 and
// level 2 has 144.
BigNumber Test::GetHp(int level, const BigNumber& baseHP) {
  return baseHP * BigNumber(120).pow(level) / BigNumber(100).pow(level);
}

void Test1::FirstFrame() {
  // The reply comes later, when the object may be gone. The Ref tells so, where a bare pointer
  // could not. A failed reply leaves both the cache and the image as they were.
  Fetch({.url = m_Address}, [self = Ref<Test1>(this)](const WebReply& reply) {
    const Picture picture = reply && self ? Picture::FromFile("asd", reply.body) : Picture();
    if (!picture) return;
    Files::Write(Files::Cache() + "/asd.png", reply.body);
    self->m_Image->SetPicture(picture);
  });
}

void Test2::EachFrame() {
  if (m_Target) SetPosition(Vec2::MoveTowards(Position(), m_Target->Position(), 2 * Time::Delta));
}
void Test2::TriggerEntered(Trigger&) { Log::Info("Impact " + Name()); }

void RayGun::FirstFrame() {
  m_Line = GetObject()->GetOrAdd<Line>();
  m_Line->Width = 0.1;
  m_Line->EndWidth = 0.25;
  // EachFrame sets the points as places in the world, not relative to the object.
  m_Line->IsInWorldSpace = true;
}

void RayGun::EachFrame() {
  const Vec2 way = Input::TouchPosition() - Position();
  // A touch exactly on the object gives no direction, so no ray is cast then.
  const RayHit hit = way.Length() > 0 ? CastRay(Position(), way, m_Range, ~0u) : RayHit();
  if (!hit) return;
  m_Line->SetEnabled(Input::IsTouching());
  m_Line->Points = {Position(), hit.point};
}

void TestChance::FirstFrame() {
  ChanceTable<int> table;
  // The weights add up to 100, with borders at 50, 70, 99 and 100. The number drawn below lies on
  // the first border.
  for (const auto& [item, weight] : {std::pair(1, 50), {2, 20}, {3, 29}, {4, 1}}) table.AddItem(item, weight);
  Log::Info("Test " + std::to_string(table.GetItem(50)));
}

void ExpSystemTest::EachFrame() {
  const GameManager& hub = Hub();
  const PlayerMachines& profile = MyMachines();
  const auto ship = profile.GetMachinePartById(profile.GetUsingPartID(PartType::MAIN), PartType::MAIN);
  m_TextStage->Set(std::to_string(hub.GetExpInStage()));
  m_TextTotal->Set(std::to_string(ship ? ship->GetCurrentEXP() : 0));
  m_Indicator->Tint = IsColliderOn ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
  Fighter* fighter = Ship();
  // Set in each frame, so a ship that comes later gets the same state.
  if (Trigger* collider = fighter ? fighter->Get<Trigger>() : nullptr) collider->SetEnabled(IsColliderOn);
}

void TestMove::EachFrame() {
  // The rest is carried into the next round: at 5 seconds, 5.01 becomes 0.01. The share handed to
  // the spline thus stays below 1. The duration must not be zero.
  m_Clock = std::fmod(m_Clock + Time::Delta, m_Duration);
  if (m_Spline) SetPosition(m_Spline->GetPoint(m_Clock / m_Duration));
}

void BillBoard::EachFrame() { SetAngle(Camera::Main()->Angle()); }
// At the default speed, a full turn takes four seconds.
void TestRotate::EachFrame() { GetObject()->Rotate(m_Speed * Time::Delta); }
