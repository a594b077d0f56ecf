#pragma once

#include <vector>

#include "combat/enemies/EnemyStep.h"
#include "engine/Routine.h"
#include "engine/Vec2.h"

class Boss;
class MainPart;

// Guns of a boss that open, fire and fall together.
struct GunGroup {
  struct Share {
    int gun;   // its place in the template
    double hp; // in percent of the boss's hit points
  };

  int id;                             // by which others open it
  std::vector<Share> guns = {};       // those that can be shot off, in the order in which they open
  size_t atOnce = 100;                // how many of them open at a time
  std::vector<EnemyStep> volley = {}; // none: these guns at once
  int interval = -1;                  // the gun whose attack speed is the time between volleys; -1: the first of these
  double seconds = 0;                 // between volleys, in place of a gun's attack speed
  double headStart = 0;               // the share of the first interval that is over when its time begins
  bool isTimedFromOpen = false;       // its time begins when one of its guns has opened, else with the opening
  bool restsMeanwhile = false;        // its time stands still during a volley
  std::vector<int> waitsFor = {};     // guns that finish their shots first
  std::vector<int> livesWith = {};    // for groups without such guns: it fires as long as one of these stands
  double hurry = 1;                   // factor of its interval at each loss
  bool hidesFallen = false;
  std::vector<int> then = {}; // the groups that open when the last of its guns has fallen
};

// Begins after so many losses, 0: when the boss has arrived; or, if it names guns, when the last of them has fallen.
struct GunPhase {
  int fallen = 0;
  std::vector<int> opens;
  const char* clip = ""; // how the body looks from then on
  std::vector<int> without = {};
  const char* change = ""; // what the body shows first, once
};

// A boss whose guns are its hit points.
struct GunTable {
  Vec2 place{0, 5};  // where it fights, from the middle of the view
  double gate = 6.5; // it fires when it is no higher above the middle of the view
  const char* clip = "";
  bool isTimedFromOpen = false; // all groups are
  bool outlivesGuns = false;    // it is something else that ends this boss
  std::vector<GunGroup> groups;
  std::vector<GunPhase> phases;
  std::vector<int> hidden = {}; // guns that are not to be seen before they open

  int CountBreakable() const;
  int CountFired() const;
};

// Opens the guns of a table, fires them when their time has come, and ends the boss with the last one that can be shot
// off. A boss of any kind may have one; what is truly its own it adds in the hooks of Boss.
class GunSchedule {
 public:
  explicit GunSchedule(Boss& boss) : m_Boss(boss) {}
  void Begin(const GunTable& table); // everything shut
  void Arrive();
  void Tick();       // a step in which the boss may fire
  void Open(int id); // what is still shut of it
  bool IsStanding(int gun) const;
  int Fallen() const { return _CountWeaponDestroy; }
  void Hurry(int id, double factor, double seconds = 0); // and less by so many seconds
  void SetInterval(int id, int gun);                     // as that gun's attack speed says
  double TimeLeft(int id) const;                         // to its next volley; less than 0 while it waits for others
  void Delay(int id, double seconds);

 private:
  struct Slot {
    double _TimeAttack = 1, _CountDownTime = 0;
    bool _IsOpenWeapon = false, isFiring = false;
    size_t opened = 0; // of its guns
  };
  MainPart* Gun(int index) const;
  void Open(size_t group);
  bool HasShut(int id) const; // anything that hasn't opened yet
  void StartTime(size_t group);
  void OnOpened(size_t group, int gun);
  void OnFallen(size_t group, int gun);
  void StartPhases(int fallen); // the gun; -1: none yet
  bool IsTimedFromOpen(size_t group) const;
  Routine Fire(size_t group);

  Boss& m_Boss;
  const GunTable* m_Table = nullptr;
  std::vector<Slot> m_Slots; // of each group
  int _CountWeaponDestroy = 0;
};
