/*
 * Declares seven bosses, each as a table of gun groups with overrides for what the table can't
 * express. Two kinds of numbers meet in a table: .guns, fire and .waitsFor name guns by index,
 * while .then and the lists in .phases name groups by id. A phase begins with how many guns must
 * have fallen. Groups that no phase and no .then names are opened from OnGunOpened or OnGunFallen,
 * so a change to a table has to be checked against those methods.
 */
#pragma once

#include "combat/bosses/BigBoss.h"

// Its two last weapons wait for each other. Every now and then a helper flies in.
class Boss12 : public BigBoss {
 public:
  // Group 3 waits for gun 4 and group 4 for gun 3. Both open after three falls, when guns 0, 1 and
  // 2 are gone.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.8}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.8, .hidesFallen = true},
                  {.id = 2, .guns = {{2, 15}, {1, 15}}, .interval = 1, .headStart = 0.5},
                  {.id = 3, .guns = {{3, 25}}, .headStart = 0.7, .waitsFor = {4}},
                  {.id = 4, .guns = {{4, 15}, {5, 15}}, .waitsFor = {3}, .hurry = 0.8},
                  {.id = HELPERS, .seconds = 20}},
       .phases = {{0, {1, 2, HELPERS}}, {3, {3, 4}}})

 protected:
  Routine Volley(const GunGroup& group) override;
  void OnGunFallen(int gun) override;

 private:
  // An id among the group ids, so it must not be one of 1 to 4.
  enum { HELPERS = 5 };
};

// One weapon brings out the next.
class Boss13 : public BigBoss {
 public:
  // The only phase opens group 1; groups 4, 5 and 6 come through .then, one after the other.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 15}}, .headStart = 0.8, .then = {4}},
                  {.id = 2, .guns = {{1, 25}, {2, 25}}, .headStart = 0.8, .hurry = 0.8},
                  {.id = 4, .guns = {{3, 15}}, .headStart = 0.7, .then = {5}},
                  {.id = 5, .guns = {{4, 15}}, .headStart = 0.7, .then = {6}},
                  {.id = 6, .guns = {{5, 15}}, .headStart = 0.7},
                  {.id = HELPERS, .seconds = 17, .headStart = 0.8}},
       .phases = {{0, {1}}})

 protected:
  Routine Volley(const GunGroup& group) override;
  // Opens group 2 along with gun 0, and the helpers along with gun 3.
  void OnGunOpened(int gun) override;

 private:
  enum { HELPERS = 7 };
};

// Bombs fall where marks at the upper edge have warned of them.
class Boss14 : public BigBoss {
 public:
  // The BOMBS group has no guns, only its timing. It runs from the start, beside groups 1 and 2.
  FIELDS(BigBoss, AlertBoom, Boom)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.8},
                  {.id = 2, .guns = {{1, 15}, {2, 15}}, .interval = 2, .headStart = 0.5},
                  {.id = 3, .guns = {{3, 15}, {4, 15}}, .interval = 4, .headStart = 0.8},
                  {.id = 4, .guns = {{5, 15}, {6, 15}}, .interval = 6, .headStart = 0.6},
                  {.id = BOMBS, .seconds = 10}},
       .phases = {{0, {1, 2, BOMBS}}, {3, {3, 4}}})

 protected:
  Routine Volley(const GunGroup& group) override;

 private:
  enum { BOMBS = 5 };
  // Shows one mark, waits, then drops one bomb at the same x. Volley starts three of these at
  // once.
  Routine CreatAlertBoom();
  void CreatBoom(Vec2 place);
  Template AlertBoom{"AlertBoom"};
  std::string Boom = "Bullet_1"; // the pool
};

// Of its two main guns only one can be hit, and that one fires every fourth shot.
class Boss15 : public BigBoss {
 public:
  // Groups 4 and 5 are missing from .phases and .then because OnGunFallen opens them, once guns 0,
  // 4 and 5 are lost.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 15}}, .interval = 1, .restsMeanwhile = true},
                  {.id = 2, .guns = {{2, 10}, {3, 10}}, .interval = 3, .headStart = 0.8, .then = {3}},
                  {.id = 3, .guns = {{4, 10}, {5, 10}}, .headStart = 0.8, .hidesFallen = true},
                  {.id = 4, .guns = {{6, 15}, {7, 15}}, .headStart = 0.8},
                  {.id = 5, .guns = {{8, 15}, {9, 15}}, .headStart = 0.2}},
       .phases = {{0, {1, 2}}})

 protected:
  Routine Volley(const GunGroup& group) override;
  void OnGunFallen(int gun) override;

 private:
  // Volleys of group 1 so far. Those that divide by 4 fire gun 0, the others gun 1.
  int count = 0;
};

// Changes between single and double shots.
class Boss16 : public BigBoss {
 public:
  // Volley also fires guns 5, 6 and 7, which the table doesn't name, so CountFiredGuns says 8 and
  // not 5.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 50}}},
                  {.id = 2, .guns = {{1, 35}, {2, 35}}, .hurry = 0.5, .hidesFallen = true},
                  {.id = 3, .guns = {{3, 40}}, .headStart = 0.4, .restsMeanwhile = true},
                  {.id = 4, .guns = {{4, 40}}}},
       .phases = {{0, {1, 2}}, {3, {3, 4}}})
  int CountFiredGuns() const override { return 8; }

 protected:
  Routine Volley(const GunGroup& group) override;

 private:
  bool _IsAttack1Type1 = true, _IsAttack4Type1 = true;
  // Counts volleys, not bullets: a double shot takes one off. After the first change it is filled
  // with 3 for double shots and 6 for single ones.
  int m_ShotsLeft = 5; // until the first weapon changes
};

// Each gun that falls in its second shape has another behind it.
class Boss17 : public BigBoss {
 public:
  // Only groups 1 and 2 open by phase; all the others depend on which guns have been lost, and
  // OnGunFallen opens them.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}},
                  {.id = 2, .guns = {{2, 25}, {3, 25}}, .hidesFallen = true},
                  {.id = 31, .guns = {{4, 25}}},
                  {.id = 32, .guns = {{5, 25}}, .interval = 4},
                  {.id = 4, .guns = {{6, 25}, {7, 25}}},
                  {.id = 51, .guns = {{8, 25}}},
                  {.id = 52, .guns = {{9, 25}}, .interval = 8},
                  {.id = 6, .guns = {{10, 30}}},
                  {.id = 7, .volley = {fire(11)}, .interval = 11}},
       .phases = {{0, {1, 2}}})

 protected:
  Routine Volley(const GunGroup& group) override;
  void OnGunFallen(int gun) override;

 private:
  // Only whether it is even or odd matters: even fires gun 0, odd gun 1.
  int _Weapon1AttackType = 0;
};

// Two shapes. In the second its main gun and the pair beside it give way to each other.
class Boss18 : public BigBoss {
 public:
  // Group 1 waits for guns 3 and 4, which are group 4, and group 4 waits for gun 11, which group 1
  // fires together with gun 0. That is how the two take turns.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}, .volley = {fire(0, 11)}, .waitsFor = {3, 4}},
                  {.id = 2, .guns = {{1, 25}}},
                  {.id = 3, .guns = {{2, 25}}, .hidesFallen = true},
                  {.id = 4, .guns = {{3, 25}, {4, 25}}, .waitsFor = {11}},
                  {.id = 5, .guns = {{5, 25}, {6, 25}}, .hidesFallen = true},
                  {.id = 6, .guns = {{7, 25}, {8, 25}}, .hidesFallen = true},
                  {.id = 7, .guns = {{9, 25}, {10, 25}}, .hidesFallen = true, .then = {3, 5}}},
       .phases = {{0, {6, 7}}})

 protected:
  // Changes the body when the last of guns 2, 5 and 6 falls, and brings in groups 1, 2 and 4 with
  // it.
  void OnGunFallen(int gun) override;
};
