#pragma once

#include <string>
#include <string_view>

// Effects and music by name. A sound is a small patch in assets/sounds/, made into samples once.
class Sound {
 public:
  // Gives a channel for Stop, or -1. Too many of one effect at once are dropped, the oldest first.
  static int Play(std::string_view name, double volume = 1, bool isLooped = false, double side = 0); // -1 left, 1 right
  static void Stop(int channel);
  static void StopAll();
  static bool Exists(std::string_view name);

  static void PlayMusic(std::string_view name, bool isLooped = true, double fadeSeconds = 0.5);
  static void StopMusic(double fadeSeconds = 0.5);
  static const std::string& Music(); // what plays, or ""
  static void PauseMusic(bool isPaused);
  static void SetMusicVolume(double volume);
};
