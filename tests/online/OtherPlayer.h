#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "OnlineGame.h"
#include "OnlineSide.h"
#include "Pilot.h"

// Another player's game: a program of its own with saves of its own, as on another device. What it does is a role,
// written beside the test; what it says there reaches the test. It ends with the test, or before, when it is killed.
//
//   ROLE(Greeter) {
//     game.OpenMenu(30);
//     Say("hello");
//   }
//   TEST(…) {
//     OnlineSide side;
//     const std::string server = side.StartServer();
//     OtherPlayer anna(side, server, "Anna", "Greeter");
//     EXPECT_TRUE(anna.Says("hello"));
//   }
//
// Who comes back with the same name has his saves again.
class OtherPlayer {
 public:
  OtherPlayer(OnlineSide& side, const std::string& server, const std::string& name, const std::string& role);
  ~OtherPlayer();
  OtherPlayer(const OtherPlayer&) = delete;

  // What he says next; "" when he has nothing more to say, or not in time.
  std::string Hear(double seconds = OnlineSide::kPatience);
  bool Says(const std::string& line, double seconds = OnlineSide::kPatience); // sooner or later
  void Kill();               // as the device does with a game that hangs
  void Sleep(bool isAsleep); // the program stands still, and the line with it

  // What a role has at hand.
  class Role {
   public:
    Role();
    virtual ~Role() = default;
    virtual void Play() = 0;
    static void Say(const std::string& line);

    std::string name;
    OnlineGame game; // runs faster than the clock on the wall, and as fast as the others'
    Pilot pilot{game};
  };
  template <class R>
  static bool Add(const char* role) {
    return Roles().emplace(role, [] { return std::unique_ptr<Role>(new R); }).second;
  }

  // For the tests' program: plays a role when that is what it was started for.
  static bool IsAsked(int count, char** arguments);
  static int Run(char** arguments);

 private:
  int m_Process = 0, m_Ear = -1;
  std::string m_Heard;

  static std::map<std::string, std::function<std::unique_ptr<Role>()>>& Roles();
};

#define ROLE(Name)                                            \
  struct Name : OtherPlayer::Role {                           \
    void Play() override;                                     \
  };                                                          \
  const bool is##Name##Known = OtherPlayer::Add<Name>(#Name); \
  void Name::Play()
