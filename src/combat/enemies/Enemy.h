#pragma once

#include <span>
#include <string>
#include <vector>

#include "combat/enemies/EnemyStep.h"
#include "combat/entities/Character.h"

class EnemyHull;
class Spline;
enum class CharacterSize;
enum class EnemyType;

// Everything hostile: ships, towers, falling rocks, bosses. An enemy is worth EXP, score and drops; it can be hit and
// fires only once it is on the screen. One of medium size speeds up its guns after 15 seconds and leaves after 20.
// SpawnEnemy brings it into play. It goes back to its pool by itself, with a reward when it dies and without when it
// leaves.
class Enemy : public Character {
 public:
  FIELDS(Character)

  Enemy();
  void Created() override;
  void Init() override;
  void Reset() override;
  bool HandleMessage(const Telegram& message) override;
  int GetSubType() override { return int(m_EnemyType); }
  void TriggerEntered(Trigger& other) override;
  void TriggerExited(Trigger& other) override;

  using Character::OnHit;
  void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) override;
  void OnHit(const BigNumber& damage) override;
  void UpdateImage() override;
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  BigNumber CountDamage(const BigNumber& damage) override;
  void OnRunning() override;
  void OnWeaponRunning() override;
  void OnStartDead() override;
  void OnMovingBySplineOrbit() override;
  void OnStartMoveOut() override;
  void OnMovingOut() override;
  void OnExitAppear() override;
  void Execute() override;
  bool IsGoodToDeadDrop() override;
  void OnHandleGlobalMessage(const Telegram& message) override;

  virtual void OnDrop();
  virtual void OnFacingGunToPlayer();
  virtual BigNumber GetImpactDamage(); // what a ship takes that it touches
  virtual void OnChangeEnragePoint(int point);
  virtual bool IsReadyToShoot();
  virtual void MoveOut();
  virtual void EnableMovePath(const std::vector<Ref<Spline>>& paths); // flies in, then along one of them
  virtual void OnShootDoneEvent();
  virtual void RotateByPlayer(Object* rotateTransform, double rotateSpeed);
  virtual int CountFiredGuns() const { return 0; }  // its template has at least so many
  virtual bool IsBursting() const { return false; } // into a ring of shots, when it dies

  void InitExp();
  int64_t GetEnemyExp() const { return m_Exp; }
  int DuelPoints() const;                 // that its death is worth by now
  Vec2 FindOtherHoveringPosition(Vec2 v); // makes room for another enemy

  // The steps that most enemies are made of.
  void AwakeEnemyMedium();
  void AwakeEnemyTower();
  void ApearingByMovePath();
  void ClearMainpartShootDoneEvent();
  void OnDeadEnemyMedium(bool IsExplode);
  void ExplodeDead(); // a ring of bullets
  using Character::IsOutCamera;
  bool IsOutCamera(double YCamCheck) const; // still further above the middle of the view

  EnemyType m_EnemyType{};
  bool IsLastEnemy = false; // of the level
  bool IsBossPart = false;  // owned by a boss
  int m_EnragePoint = 0;
  const PartInfo* m_Strength = nullptr; // the gun whose damage its own guns deal; null for their own

 protected:
  static constexpr int kStageClear = 1010; // the sender of a Msg_Dead that ends an enemy
  static constexpr double kAtOnce = 1e9;   // a speed of turning
  void SetupMovePath(const Spline* path, bool isFollowPath);
  void SetupRandomPath(const std::vector<Ref<Spline>>& paths, bool isFollowPath = false);
  bool FlyIn(int lowestMaxSpeed, int highestMaxSpeed); // towards the appear point; true when it is there
  void FallDown(double lowestSpeed);                   // along its own lower side
  void CalmDown(std::string_view clip);                // no more charging guns
  void Play(std::string_view clip);
  MainPart* Gun(size_t index) const; // null, and one log line, when the template has fewer
  CharacterSize Size() const;
  // Gives a gun hit points of its own: it can be aimed at and shot off.
  void MakeTarget(MainPart& gun, const BigNumber& hp, Callback whenDestroyed);

  // An attack is a list of steps, and reads like its choreography: {play("shoot"), charge(0.3, 0, 1), fire(2)}
  using Draw = EnemyDraw;
  using Step = EnemyStep;
  static constexpr Draw whole(int low, int high) { return {double(low), double(high), true}; }
  static constexpr Draw real(double low, double high) { return {low, high}; }
  template <class... Guns>
  static Step fire(Guns... guns) { // those that still stand
    return {Step::FIRE, {guns...}};
  }
  // One after the other, with a pause after each that still stands.
  template <class... Guns>
  static Step fireInTurn(double shortest, double longest, Guns... guns) {
    return {Step::IN_TURN, {guns...}, real(shortest, longest)};
  }
  template <class... Guns>
  static Step prefire(Guns... guns) {
    return {Step::PREFIRE, {guns...}};
  }
  template <class... Guns>
  static Step fireEffect(Guns... guns) {
    return {Step::FIRE_EFFECT, {guns...}};
  }
  // Shows for a while that it is going to fire.
  template <class... Guns>
  static Step charge(double seconds, Guns... guns) {
    return {Step::CHARGE, {guns...}, real(seconds, seconds)};
  }
  static Step play(const char* clip) { return {.kind = Step::PLAY, .clip = clip}; }
  static Step pause(double seconds) { return pause(seconds, seconds); }
  static Step pause(double shortest, double longest) { return {Step::PAUSE, {}, real(shortest, longest)}; }
  Routine Perform(std::span<const EnemyStep> attack); // which outlives it, as tables do
  bool FireGun(size_t index);                         // false when it no longer stands
  virtual double SecondsOf(const EnemyStep& step);    // less than 0 when the step takes no time

  int64_t m_Exp = 0;
  int m_PvpPoint = 0;
  double m_MinLifeTime = 2;     // while it runs, leaving the screen doesn't remove the enemy
  double m_CurrentLifeTime = 0; // since it came into play
  double m_LifeTime = 100;      // the percentage of its points that a kill in a duel is worth
  double m_LifeTimeSpeed = 2;
  Vec2 m_OutPosition;
  bool _IsChangeSpeed = false; // it has slowed down to appear

 private:
  void InitDuelWorth();
  Ref<EnemyHull> m_Hull;
  void Do(EnemyStep::Kind kind, const EnemyStep& step);
};

// Who comes into play, and how it differs from its row in the catalogue.
struct EnemyOrder {
  std::string name; // of the template
  int id = 0, level = 1;
  Vec2 position;
  int dropMatchID = 0; // the spawner whose drop it carries
  bool isLastEnemy = false;
  BigNumber hp = 0;                   // 0: by row and level
  const PartInfo* strength = nullptr; // see Enemy::m_Strength
  double hpFactor = 1, speedFactor = 1;
};

// Takes an enemy from its pool and sets it up: registered, with its row, guns, hit points and drops. The caller gives
// it its route, or its Battlecry. Null, and one log line, when the template or the row is missing.
Enemy* PrepareEnemy(const EnemyOrder& order);
// The same for one that is part of another's template, with a row that exists.
void SetUpEnemy(Enemy& enemy, const EnemyOrder& order);
// An enemy that starts on the screen can be hit at once.
void MarkInsideCamera(Character& enemy);
// Prepared, sent into the fight and marked.
Enemy* SpawnEnemy(const EnemyOrder& order);
