/*
 * Mixes the playing voices into stereo frames. Add queues a voice and Fade only sets a goal for
 * its gain; the sound itself changes in Fill, which sums all voices through AddTo, drops the
 * finished ones and then limits the sum. Music voices share one more gain, which follows the music
 * volume and the pause.
 */
#include "engine/Mixer.h"

namespace {

constexpr double kShortestFade = 0.008; // shorter ones click

// The step per sample that crosses the whole way from 0 to 1 in that time. A fade from half gain
// thus takes half as long.
float SlopeOf(double seconds) { return float(1 / (std::max(seconds, kShortestFade) * kSampleRate)); }

float Towards(float value, float goal, float step) {
  return value < goal ? std::min(goal, value + step) : std::max(goal, value - step);
}

// Straight up to 0.7, then ever flatter, never above 1.
float Soften(float value) {
  constexpr float kStraight = 0.7f, kRoom = 1 - kStraight;
  const float over = std::abs(value) - kStraight;
  // 1.0 is 0.3 over and becomes 0.7 + 0.3 * 0.3 / 0.6 = 0.85.
  return over <= 0 ? value : std::copysign(kStraight + kRoom * over / (over + kRoom), value);
}

}

int Mixer::Add(Voice voice) {
  size_t same = 0;
  for (auto playing = m_Playing.rbegin(); playing != m_Playing.rend(); ++playing) {
    if (playing->wave != voice.wave || playing->goal == 0) continue;
    // Two that begin at once are heard as one that is too loud.
    if (!voice.isMusic && !voice.isLooped && playing->at < 0.02 * kSampleRate && !playing->isLooped) {
      playing->volume = std::max(playing->volume, voice.volume);
      return playing->number;
    }
    // Counted from the newest back. With `most` at 3, the two newest stay and older ones fade out,
    // which leaves room for the new one.
    if (voice.most > 0 && ++same >= size_t(voice.most)) Fade(playing->number, 0);
  }
  if (m_Playing.size() >= kMostVoices) {
    const auto oldest =
        std::ranges::find_if(m_Playing, [](const Playing& playing) { return !playing.isLooped && !playing.isMusic; });
    // Loops and music are never pushed out, so when they fill all places the new voice is refused.
    if (oldest == m_Playing.end()) return -1;
    m_Playing.erase(oldest);
  }
  Playing& playing = m_Playing.emplace_back();
  static_cast<Voice&>(playing) = std::move(voice);
  playing.number = ++m_LastNumber;
  playing.gain = playing.fadeSeconds > 0 ? 0.0f : 1.0f;
  playing.slope = SlopeOf(playing.fadeSeconds);
  return playing.number;
}

void Mixer::Fade(int number, double seconds) {
  for (Playing& playing : m_Playing)
    if (playing.number == number) {
      playing.goal = 0;
      playing.slope = SlopeOf(seconds);
    }
}

void Mixer::FadeEffects(double seconds) {
  for (const Playing& playing : m_Playing)
    if (!playing.isMusic) Fade(playing.number, seconds);
}

void Mixer::AddTo(std::span<std::array<float, 2>> frames, Playing& playing) {
  const Wave& wave = *playing.wave;
  const double size = double(wave.size());
  // A copy, so that each music voice goes through the same ramp. Fill moves the shared gain once,
  // after all voices.
  float group = playing.isMusic ? m_MusicGain : 1;
  const float groupGoal = playing.isMusic ? (m_IsMusicPaused ? 0 : m_MusicVolume) : 1, groupSlope = SlopeOf(0.15),
              volume = float(playing.volume) / 32768,
              sides[] = {volume * float(std::min(1 - playing.side, 1.0)),
                         volume * float(std::min(1 + playing.side, 1.0))};
  for (auto& frame : frames) {
    if (playing.at >= size) {
      if (!playing.isLooped) return;
      // Subtracting instead of setting 0 keeps the fraction, so the loop has no jump.
      playing.at -= size;
    }
    group = Towards(group, groupGoal, groupSlope);
    // Leaves `at` where it is, so paused music goes on from the same place.
    if (playing.isMusic && m_IsMusicPaused && group == 0) return;
    playing.gain = Towards(playing.gain, playing.goal, playing.slope);
    const size_t i = size_t(playing.at), next = i + 1 < wave.size() ? i + 1 : playing.isLooped ? 0 : i;
    // At 10.25 the sound is three quarters of sample 10 and one quarter of sample 11.
    const float share = float(playing.at - double(i)), gain = playing.gain * group;
    for (int side = 0; side < 2; ++side)
      frame[side] += gain * sides[side] * (float(wave[i][side]) + share * float(wave[next][side] - wave[i][side]));
    playing.at += playing.speed;
  }
}

void Mixer::Fill(std::span<std::array<float, 2>> frames) {
  for (auto& frame : frames) frame = {};
  for (Playing& playing : m_Playing) AddTo(frames, playing);
  m_MusicGain = Towards(m_MusicGain, m_IsMusicPaused ? 0 : m_MusicVolume, SlopeOf(0.15) * float(frames.size()));
  std::erase_if(m_Playing, [](const Playing& playing) {
    return (playing.goal == 0 && playing.gain == 0) ||
           (!playing.isLooped && playing.at >= double(playing.wave->size()));
  });
  // Turns all down together while much sounds at once; the rest is softened.
  constexpr float kFall = 1 / (0.004f * kSampleRate), kRise = 1 / (0.5f * kSampleRate);
  for (auto& frame : frames) {
    const float loudest = std::max(std::abs(frame[0]), std::abs(frame[1]));
    const float goal = loudest > 0.85f ? 0.85f / loudest : 1;
    // A peak of 1.7 asks for 0.5. The limit falls within milliseconds and recovers over about half
    // a second; Soften catches what passes before it has fallen.
    m_Limit += (goal - m_Limit) * (goal < m_Limit ? kFall : kRise);
    for (float& side : frame) side = Soften(side * m_Limit);
  }
}
