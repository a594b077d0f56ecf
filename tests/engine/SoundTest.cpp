/*
 * Checks sound in three layers: MakeSound computes a Wave of 16-bit stereo frames from a patch in
 * JSON, a Mixer adds playing waves up into blocks of floats, and Sound finds them by name. The
 * tests measure the frames themselves, by peaks, zero crossings and the ratio of the sides, and
 * need no audio device for this. The effects and the list of ships come from the game's real data.
 */
#include <gtest/gtest.h>

#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mixer.h"
#include "engine/Sound.h"

namespace {

// A text that can't be parsed fails the test with the parser's message, and an empty patch is
// returned.
Data Patch(const char* text) {
  Data data;
  std::string error;
  EXPECT_TRUE(Data::Parse(text, data, &error)) << error;
  return data;
}

float Loudest(const std::vector<std::array<float, 2>>& frames) {
  float loudest = 0;
  for (const auto& [left, right] : frames) loudest = std::max({loudest, std::abs(left), std::abs(right)});
  return loudest;
}

TEST(Synth, ANoteHasItsPitchAndLevel) {
  const Wave wave = MakeSound("Test", Patch(R"({"volume": 0.5, "layers": [{"pitch": "A4", "time": 1}]})"));
  int crossings = 0;
  int16_t highest = 0;
  for (size_t i = 1; i < wave.size(); ++i) {
    // Counts the passes from negative to positive, one for each period, so one second of A4 gives
    // 440.
    crossings += wave[i - 1][0] < 0 && wave[i][0] >= 0;
    highest = std::max(highest, wave[i][0]);
  }
  EXPECT_NEAR(crossings, 440, 2);
  // Half of the 16-bit range of 32768, as the volume of 0.5 asks.
  EXPECT_NEAR(highest, 16384, 100);
  EXPECT_NEAR(double(wave.size()) / kSampleRate, 1, 0.01);
}

TEST(Synth, MusicRingsOnOverItsSeam) {
  const Wave wave =
      MakeSound("Test", Patch(R"({"tempo": 120, "beats": 4, "tracks": [{"release": 1, "notes": "-:3 A4:1"}]})"));
  ASSERT_EQ(wave.size(), size_t(2 * kSampleRate));
  int atStart = 0, atStep = 0;
  for (size_t i = 0; i < 2000; ++i) atStart = std::max<int>(atStart, wave[i][0]);
  for (size_t i = 0; i < 2000; ++i)
    atStep = std::max(atStep, std::abs(wave[i][0] - wave[(i + wave.size() - 1) % wave.size()][0]));
  EXPECT_GT(atStart, 10000);
  EXPECT_LT(atStep, 3000); // of a sine at 440 Hz, without a click
}

TEST(Synth, ADamagedPatchIsNamedAndTheRestSounds) {
  // Lines left by earlier tests would otherwise satisfy the checks below.
  Log::Clear();
  const Wave wave =
      MakeSound("Broken", Patch(R"({"layers": [{"wave": "sinus", "time": -3}, {"time": "long", "pitch": []},
      {"time": 1e9, "volume": 0}, {"at": 1e9}], "echo": [0.0001, 5], "room": 1e9})"));
  EXPECT_TRUE(Log::Has("The sound Broken has the unknown wave \"sinus\""));
  // The huge times in the patch must not lead to a huge wave.
  EXPECT_LT(wave.size(), size_t(30 * kSampleRate));
  MakeSound("Tune",
            Patch(R"({"patterns": {"a": "$a $a"}, "beats": 4, "tracks": [{"notes": "$a H4 A4"}, {"notes": ""}]})"));
  EXPECT_TRUE(Log::Has("The sound Tune has the unknown note \"H4\""));
}

TEST(Mixer, FiftyExplosionsAtOnceDoNotClip) {
  std::string text;
  Data effects;
  ASSERT_TRUE(Files::Read(Files::Assets() + "/sounds/effects.json", text) && Data::Parse(text, effects));
  std::vector<std::shared_ptr<const Wave>> waves;
  for (const char* name : {"Explosion_1", "Explosion_2", "Explosion_3", "FighterExplode"})
    waves.push_back(std::make_shared<const Wave>(MakeSound(name, effects[name])));
  Mixer mixer;
  std::vector<std::array<float, 2>> frames(512), all;
  for (int i = 0; i < 200; ++i) {
    // One explosion joins in each of the first 50 blocks. The blocks after that let them fade out.
    if (i < 50) mixer.Add({.wave = waves[i % waves.size()]});
    mixer.Fill(frames);
    all.insert(all.end(), frames.begin(), frames.end());
  }
  EXPECT_GT(Loudest(all), 0.6f);
  // Stays below 1 with some room, while the lower bound shows that the mix isn't simply made
  // quiet.
  EXPECT_LT(Loudest(all), 0.97f);
}

TEST(Mixer, AVoiceIsHeardFromItsSide) {
  const auto wave = std::make_shared<const Wave>(MakeSound("Test", Patch(R"({"layers": [{"time": 1}]})")));
  for (const double side : {-0.7, 0.0, 0.7}) {
    Mixer mixer;
    mixer.Add({.wave = wave, .volume = 0.5, .side = side});
    std::vector<std::array<float, 2>> frames(4410);
    mixer.Fill(frames);
    double left = 0, right = 0;
    for (const auto& frame : frames) left += std::abs(frame[0]), right += std::abs(frame[1]);
    // At a side of 0.7 the far ear gets 1 - 0.7 = 0.3 of the near one.
    EXPECT_NEAR(left / right, side < 0 ? 1 / 0.3 : side > 0 ? 0.3 : 1, 0.01) << side;
  }
}

TEST(Mixer, AFadeEndsAVoiceAndTheOldestMakesRoom) {
  const auto wave = std::make_shared<const Wave>(MakeSound("Test", Patch(R"({"layers": [{"time": 1}]})")));
  Mixer mixer;
  std::vector<std::array<float, 2>> frames(4410);
  // Looped, so that a later silence can't come from the end of the wave.
  const int music = mixer.Add({.wave = wave, .isLooped = true, .isMusic = true});
  mixer.Fill(frames);
  EXPECT_GT(Loudest(frames), 0.5f);
  mixer.PauseMusic(true);
  // Each Fill overwrites the block, so the silence is measured in the fourth alone, when the pause
  // has taken full effect.
  for (int i = 0; i < 4; ++i) mixer.Fill(frames);
  EXPECT_EQ(Loudest(frames), 0);
  mixer.PauseMusic(false);
  // The music is allowed again, so from here the silence has to come from the fade.
  mixer.Fade(music, 0.05);
  for (int i = 0; i < 4; ++i) mixer.Fill(frames);
  EXPECT_EQ(Loudest(frames), 0);
}

TEST(Mixer, ATuneThatPlaysOnceOutlastsAStormOfEffects) {
  const auto tune = std::make_shared<const Wave>(MakeSound("Test", Patch(R"({"layers": [{"time": 1}]})")));
  Mixer mixer;
  mixer.Add({.wave = tune, .isMusic = true});
  // These waves are all zeros. Whatever is loud afterwards must be the tune, which may not give up
  // its place to them.
  for (int i = 0; i < 100; ++i) mixer.Add({.wave = std::make_shared<const Wave>(kSampleRate)});
  std::vector<std::array<float, 2>> frames(4410);
  mixer.Fill(frames);
  EXPECT_GT(Loudest(frames), 0.5f);
}

TEST(Sound, EveryShipAndExplosionCanBeHeard) {
  GameData data;
  data.Load();
  for (const CharacterInfo& ship : data.GetFighterInfos())
    EXPECT_TRUE(Sound::Exists("Shoot_" + std::to_string(ship.id))) << ship.id;
  for (const char* name : {"Explosion_1", "Explosion_2", "Explosion_3", "MenuMusic", "IngameMusic", "IngameMusic_2",
                           "IngameMusic_3", "BossMusic"})
    EXPECT_TRUE(Sound::Exists(name)) << name;
  EXPECT_FALSE(Sound::Exists("Silence"));
  // An unknown name gives -1 and a line in the log, not a failure.
  EXPECT_EQ(Sound::Play("Silence"), -1);
  EXPECT_TRUE(Log::Has("There is no sound Silence"));
}

}
