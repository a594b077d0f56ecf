#include "engine/Sound.h"

namespace {
std::string g_Music;
}

int Sound::Play(std::string_view, double, bool) { return -1; }
void Sound::Stop(int) {}
void Sound::StopAll() {}
bool Sound::Exists(std::string_view) { return false; }
void Sound::PlayMusic(std::string_view name, bool, double) { g_Music = name; }
void Sound::StopMusic(double) { g_Music.clear(); }
const std::string& Sound::Music() { return g_Music; }
void Sound::PauseMusic(bool) {}
void Sound::SetEffectVolume(double) {}
void Sound::SetMusicVolume(double) {}
