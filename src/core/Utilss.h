#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Data.h"
#include "engine/Random.h"
#include "engine/Vec2.h"

// Small helpers that much of the game calls.
class Utilss {
 public:
  // Clockwise from p to q, 0 to 360 degrees.
  static double AngleBetweenVectors(Vec2 p, Vec2 q);
  static Vec2 RotateVector(Vec2 v, double angle) { return v.Rotated(-angle); } // clockwise
  // A share of the shorter way from one angle to another.
  static double TurnedBy(double from, double to, double share) {
    return from + std::remainder(to - from, 360) * std::clamp(share, 0.0, 1.0);
  }
  static bool isLeft(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x) > 0; }
  static Vec2 ClampCamera(Vec2 position); // to what the view can show

  static int GetWorldByLevel(int level) { return level / 5 + 1; }
  static int GetMilestone(int level) { return level < 11 ? 0 : (level - 11) / 10 + 1; }
  static int GetTotalZero(int number); // of the power of ten at or below the number
  static Color GetColor(double r, double g, double b) { return {float(r / 255), float(g / 255), float(b / 255), 1}; }

  static std::string GetTimeStringFromSecond(double time); // 27:46:40
  static std::string GetMinutes(double time);              // 46:40
  static std::string GetTextCoolDown(double secondTotal);  // 1D:01H:01M:01S
  static std::string GetTextCoolDown2(double secondTotal); // 1:01:01:01

  // The cipher of the save file, as Base64 text. Both give an empty text on any failure.
  static std::string EnCryptMD5(std::string_view strEnCrypt, std::string_view key);
  static std::string DeCryptMD5(std::string_view strDecypt, std::string_view key);
  // A text as UTF-16 bytes, low byte first, and back; empty for an odd number of bytes.
  static std::string GetBytes(std::string_view str);
  static std::string GetString(std::string_view bytes);

  static std::string RandomString(int length); // for codes that players type, not for secrets
  template <class List>
  static void Shuffle(List& list) {
    for (int n = int(std::size(list)); n > 1;) {
      const int k = RandomInt(0, n--);
      std::swap(list[k], list[n]);
    }
  }

  // The friends in the social network's reply, those to invite first.
  static std::vector<Data> DeserializeJSONFriends(std::string_view response);
  static int GetVersionCode(); // of the installed game: grows with every release
};
