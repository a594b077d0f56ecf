#pragma once

#include "../Harness.h"
#include "OnlineSide.h"

// The real game of a player who is online: he taps and types, and others answer in their own time.
class OnlineGame : public Harness {
 public:
  using Harness::Harness;
  OnlineGame(const std::string& server, int levelsPassed);
  void Enter(int levelsPassed); // the menu, with money for stakes and friends
  void OpenChat();
  void Login(const std::string& name); // from the chat

  static bool Sees(std::string_view control);                                         // after a while
  static bool Reads(const std::string& text, double seconds = OnlineSide::kPatience); // a label with just this text
};
