#pragma once

#include <string>
#include <vector>

// For the people who make the game: opens it right at a place, as a player who has come that far and whose machines are
// a match for what is there. Nothing that happens is kept.
class Workbench {
 public:
  using Words =
      std::vector<std::string>; // "boss 12", "enemy 187", "level 40 hard", "pattern FanGun", "screen PopupMail"

  // False, after log lines that say what there is, when the words name no place.
  static bool Knows(const Words& place);
  // Starts the game in an open app, and returns when the place is there. False when it can't be reached.
  static bool Open(const Words& place);
  // What a ship meets there that stands still, or sways.
  struct Meeting {
    int bullets = 0, hits = 0;
    bool isSaved = false;
  };
  // Keeps eight moments side by side, as one PNG file.
  static Meeting SaveStrip(const Words& place, const std::string& file, bool isSwaying = false);

  // The first JSON file below a folder that can't be read, with its fault; "" when all can.
  static std::string FindBroken(const std::string& folder);

  // The whole program, with the arguments that name the place: in a window, or "--picture FILE" without a display.
  static int Run(int count, char** arguments);
};
