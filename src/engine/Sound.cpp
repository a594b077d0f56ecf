/*
 * Plays named sounds and one piece of music, whose samples are computed from JSON descriptions
 * instead of being loaded. Three threads share the Speaker: the game asks for sounds, the device's
 * thread pulls mixed frames through Fill, and the maker computes waves, those asked for first. One
 * mutex guards the mixer, the waves and the queue, and is released while a wave is computed. Music
 * that isn't ready yet is tried again on each input step until its wave exists.
 */
#include "engine/Sound.h"

#include <SDL.h>

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"
#include "engine/Mixer.h"

namespace {

struct Patch {
  Data data;
  std::shared_ptr<const Wave> wave; // null until it is made
};

using Patches = std::map<std::string, Patch, std::less<>>;

Patches ReadPatches() {
  Patches patches;
  const std::string folder = Files::Assets() + "/sounds/";
  for (const std::string& file : Files::List(folder)) {
    if (!file.ends_with(".json")) continue;
    std::string error;
    Data table;
    if (!ReadContent(folder + file, table, error)) {
      Log::Error(error);
      continue;
    }
    for (const auto& [name, data] : table.Rows())
      if (!patches.try_emplace(name, Patch{data, {}}).second) Log::Error(folder + file + " has a second sound " + name);
  }
  return patches;
}

Patches& AllPatches() {
  // Read once, at first use. No entry is added or removed afterwards, so pointers and iterators
  // into the map stay valid on both threads.
  static Patches patches = ReadPatches();
  return patches;
}

// Plays on the device's thread and makes the samples on another, so that the game never waits for a sound. Without
// a device there is none of this, and the game is silent.
class Speaker {
 public:
  static std::unique_ptr<Speaker> Open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
      Log::Info(std::string("No sound: ") + SDL_GetError());
      return nullptr;
    }
    auto speaker = std::make_unique<Speaker>();
    const SDL_AudioSpec wish{.freq = kSampleRate,
                             .format = AUDIO_F32SYS,
                             .channels = 2,
                             .samples = 512,
                             .callback = Fill,
                             .userdata = speaker.get()};
    // SDL's dummy driver plays to nobody, so it is treated like a missing device and no waves are
    // made for it.
    const bool isSilent = std::string_view(SDL_GetCurrentAudioDriver()) == "dummy";
    speaker->m_Device = isSilent ? 0 : SDL_OpenAudioDevice(nullptr, 0, &wish, nullptr, 0);
    if (speaker->m_Device == 0) {
      if (!isSilent) Log::Info(std::string("No sound: ") + SDL_GetError());
      return nullptr;
    }
    speaker->m_Maker = std::thread([raw = speaker.get()] { raw->Make(); });
    SDL_PauseAudioDevice(speaker->m_Device, 0);
    return speaker;
  }

  ~Speaker() {
    // The device goes first: closing it waits for a running Fill, which still uses the mixer.
    if (m_Device) SDL_CloseAudioDevice(m_Device);
    if (m_Maker.joinable()) {
      {
        // Set under the lock, or the maker could test the flag, miss the notice and then sleep for
        // good.
        std::lock_guard lock(m_Mutex);
        m_IsLeaving = true;
      }
      m_HasWork.notify_one();
      m_Maker.join();
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  void Pause(bool isPaused) { SDL_PauseAudioDevice(m_Device, isPaused); }

  // Runs the call while the device's thread waits.
  template <class Call>
  auto With(Call call) {
    std::lock_guard lock(m_Mutex);
    return call(m_Mixer);
  }

  // Null when it isn't made yet; then it is next in the queue.
  std::shared_ptr<const Wave> WaveOf(Patches::value_type& patch) {
    std::lock_guard lock(m_Mutex);
    // A sound asked for again while it waits is queued only once.
    if (!patch.second.wave && std::ranges::find(m_Wishes, &patch) == m_Wishes.end()) {
      m_Wishes.push_back(&patch);
      m_HasWork.notify_one();
    }
    return patch.second.wave;
  }

 private:
  static void Fill(void* self, uint8_t* bytes, int length) {
    auto* frames = reinterpret_cast<std::array<float, 2>*>(bytes);
    static_cast<Speaker*>(self)->With([&](Mixer& mixer) {
      // A stereo frame is two floats, 8 bytes: a buffer of 4096 bytes holds 512 frames.
      mixer.Fill({frames, size_t(length) / sizeof(std::array<float, 2>)});
    });
  }

  // Works off the wishes first and otherwise goes through the map in order, so that in time every
  // sound is ready before it is asked for. With nothing left it sleeps until a wish or the end
  // wakes it.
  void Make() {
    auto next = AllPatches().begin();
    std::unique_lock lock(m_Mutex);
    while (!m_IsLeaving) {
      Patches::value_type* patch = nullptr;
      if (!m_Wishes.empty()) {
        patch = m_Wishes.front();
        m_Wishes.pop_front();
      } else if (next != AllPatches().end()) {
        patch = &*next++;
      } else {
        m_HasWork.wait(lock);
        continue;
      }
      // A sound can come up twice, as a wish and in its turn.
      if (patch->second.wave) continue;
      // Making a wave takes long, and neither the game nor the device's thread may wait for it;
      // the description it reads doesn't change.
      lock.unlock();
      auto wave = std::make_shared<const Wave>(MakeSound(patch->first, patch->second.data));
      lock.lock();
      patch->second.wave = std::move(wave);
    }
  }

  Mixer m_Mixer;
  SDL_AudioDeviceID m_Device = 0;
  std::mutex m_Mutex; // for the mixer, the waves and the wishes
  std::condition_variable m_HasWork;
  std::deque<Patches::value_type*> m_Wishes;
  std::thread m_Maker;
  bool m_IsLeaving = false;
};

struct Music {
  std::string name;
  int channel = -1;
  bool isLooped = true, isWaiting = false; // for its samples
  double fadeSeconds = 0;
};

std::unique_ptr<Speaker> g_Speaker;
Music g_Music;
double g_MusicVolume = 1;

// Chance for what is only heard: it must not move the dice of the game.
double Detuned(double spread) {
  static uint32_t state = 1;
  state = state * 1664525u + 1013904223u;
  // Read as a signed number, the state gives a share from -1 up to just below 1.
  return spread * double(int32_t(state)) / 2147483648.0;
}

Patches::value_type* Find(std::string_view name) {
  const auto patch = AllPatches().find(name);
  if (patch != AllPatches().end()) return &*patch;
  Log::Once("There is no sound " + std::string(name));
  return nullptr;
}

void BeginMusic() {
  if (!g_Speaker || !g_Music.isWaiting) return;
  auto* patch = Find(g_Music.name);
  auto wave = patch ? g_Speaker->WaveOf(*patch) : nullptr;
  // Still being made, so it stays waiting. An unknown name goes on instead and isn't tried again.
  if (patch && !wave) return;
  g_Music.isWaiting = false;
  if (!wave || wave->empty()) return;
  g_Music.channel = g_Speaker->With([&](Mixer& mixer) {
    return mixer.Add({.wave = wave, .fadeSeconds = g_Music.fadeSeconds, .isLooped = g_Music.isLooped, .isMusic = true});
  });
}

[[maybe_unused]] const bool g_SoundHasJoined = Frame::OnOpen([](const App::Options& options) {
                                                 if (options.hasWindow) g_Speaker = Speaker::Open();
                                                 // A new speaker has a new mixer, which must be told
                                                 // the volume set before it was opened.
                                                 Sound::SetMusicVolume(g_MusicVolume);
                                               }) &&
                                               Frame::OnInput(BeginMusic) && Frame::OnPause([](bool isPaused) {
                                                 if (g_Speaker) g_Speaker->Pause(isPaused);
                                               }) &&
                                               Frame::OnClose([] {
                                                 g_Speaker.reset();
                                                 g_Music = {};
                                               });

}

bool Sound::Exists(std::string_view name) { return AllPatches().contains(name); }

int Sound::Play(std::string_view name, double volume, bool isLooped, double side) {
  auto* patch = Find(name);
  if (!patch || !g_Speaker) return -1;
  auto wave = g_Speaker->WaveOf(*patch);
  // A sound that isn't made yet is skipped and not played late; asking for it has put it in the
  // queue for the next time.
  if (!wave || wave->empty()) return -1;
  const Data& data = patch->second.data;
  return g_Speaker->With([&](Mixer& mixer) {
    return mixer.Add({.wave = std::move(wave),
                      .speed = std::exp2(Detuned(data["chance"].Decimal()) / 12),
                      .volume = volume,
                      .side = side,
                      .isLooped = isLooped,
                      .most = data["voices"].Int(4)});
  });
}

void Sound::Stop(int channel) {
  if (g_Speaker) g_Speaker->With([channel](Mixer& mixer) { mixer.Fade(channel, 0.05); });
}

void Sound::StopAll() {
  if (g_Speaker) g_Speaker->With([](Mixer& mixer) { mixer.FadeEffects(0.05); });
}

void Sound::PlayMusic(std::string_view name, bool isLooped, double fadeSeconds) {
  // Asking for the music that is already set lets it play on, with its old loop and fade.
  if (g_Music.name == name) return;
  StopMusic(fadeSeconds);
  // Must follow StopMusic, which clears g_Music. The same fade serves the old piece's end and the
  // new one's start.
  g_Music = {std::string(name), -1, isLooped, true, fadeSeconds};
  BeginMusic();
}

void Sound::StopMusic(double fadeSeconds) {
  // The channel is read within the call, so g_Music may only be cleared afterwards.
  if (g_Speaker) g_Speaker->With([fadeSeconds](Mixer& mixer) { mixer.Fade(g_Music.channel, fadeSeconds); });
  g_Music = {};
}

const std::string& Sound::Music() { return g_Music.name; }

void Sound::PauseMusic(bool isPaused) {
  if (g_Speaker) g_Speaker->With([isPaused](Mixer& mixer) { mixer.PauseMusic(isPaused); });
}

void Sound::SetMusicVolume(double volume) {
  // Kept even without a speaker, for one that is opened later.
  g_MusicVolume = volume;
  if (g_Speaker) g_Speaker->With([volume](Mixer& mixer) { mixer.SetMusicVolume(volume); });
}
