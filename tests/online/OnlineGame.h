#pragma once

#include "../Harness.h"

// The real game of a player who is online: he taps and types, and others answer in their own time.
class OnlineGame : public Harness {
 public:
  OnlineGame(const std::string& server, int levelsPassed);
  void OpenChat();
  void Login(const std::string& name); // from the chat

  static void Type(std::string_view input, const std::string& text);
  static bool Sees(std::string_view control);                      // after a while
  static bool Reads(const std::string& text, double seconds = 30); // a label with just this text
};
