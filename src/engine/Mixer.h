#pragma once

#include <memory>
#include <span>

#include "engine/Synth.h"

// Adds up what sounds. However much that is, the result stays below full volume. Knows no device: whoever plays
// or measures the result asks for it piece by piece.
class Mixer {
 public:
  struct Voice {
    std::shared_ptr<const Wave> wave;
    double speed = 1;
    double volume = 1;
    double side = 0;        // -1 left to 1 right
    double fadeSeconds = 0; // until it has its volume
    bool isLooped = false, isMusic = false;
    int most = 0; // of this wave at once; the oldest make room. 0 is any number
  };
  int Add(Voice voice); // gives the number for Fade
  void Fade(int number, double seconds);
  void FadeEffects(double seconds);
  void PauseMusic(bool isPaused) { m_IsMusicPaused = isPaused; }
  void SetMusicVolume(double volume) { m_MusicVolume = float(volume); }
  void Fill(std::span<std::array<float, 2>> frames);

 private:
  struct Playing : Voice {
    int number = 0;
    double at = 0;
    float gain = 0, goal = 1, slope = 1; // a sample
  };
  static constexpr size_t kMostVoices = 48;
  void AddTo(std::span<std::array<float, 2>> frames, Playing& playing);

  std::vector<Playing> m_Playing; // the oldest first
  int m_LastNumber = 0;
  bool m_IsMusicPaused = false;
  float m_MusicVolume = 1, m_MusicGain = 1, m_Limit = 1;
};
