/*
 * Passes music and effects on to Sound, as far as the player's switches and IsLockSound allow.
 * Effects read their switch at each call, so a change counts from the next effect on. Music is
 * started even when switched off, at volume 0, and the MusicChange event only sets the volume, so
 * it can be heard again without a restart. The component itself is needed only to listen for
 * events.
 */
#include "core/SoundManager.h"

#include "core/EventManager.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Sound.h"

REGISTER(SoundManager)

namespace {

// The player's two switches, as the hub stores them.
bool IsSoundOn() { return Settings::GetInt("Sound", 1) == 1; }
bool IsMusicOn() { return Settings::GetInt("Music", 1) == 1; }

// PlayFx ignores an empty name, so a missing sound needs no check by the caller.
std::string IfExists(std::string name) { return Sound::Exists(name) ? name : ""; }

}

void SoundManager::Created() {
  GetObject()->KeepAcrossScenes();
  EventManager::StartListening("MusicChange", this, &SoundManager::OnMusicChange);
  EventManager::StartListening("SoundChange", this, &SoundManager::OnSoundChange);
}

void SoundManager::OnMusicChange() { Sound::SetMusicVolume(IsMusicOn() ? m_MaxBGVolume : 0); }

void SoundManager::PauseIngameBG() {
  // PauseMusic acts only on the piece that is playing, so at most one of these calls has an
  // effect, and the menu's music is left alone.
  PauseMusic(kBossMusic);
  for (const std::string_view name : kIngameMusic) PauseMusic(name);
}

void SoundManager::StopIngameBG() {
  StopMusic(kBossMusic);
  for (const std::string_view name : kIngameMusic) StopMusic(name);
}

void SoundManager::StopAllBackgroundSound() { Sound::StopMusic(); }

std::string SoundManager::GetShootingSoundByFighterID(int fighterID) {
  return IfExists("Shoot_" + std::to_string(fighterID));
}

std::string SoundManager::GetExplosionFx(int size) { return IfExists("Explosion_" + std::to_string(size)); }

void SoundManager::Victory() {
  StopIngameBG();
  PlayFx("Victory");
}

void SoundManager::Defeat() {
  StopIngameBG();
  PlayFx("Defeat");
}

void SoundManager::PlayFxAt(std::string_view name, Vec2 position, double volume) {
  constexpr double kWidest = 0.7; // of the way to one ear: beyond that it sounds like a fault of the other speaker
  // The view's x runs from 0 to 1 across the screen: the middle gives 0, three quarters gives 0.5
  // * 0.7 = 0.35, and what lies beyond an edge sounds as if it were on it.
  PlayFx(name, volume, std::clamp(Camera::ToView(position).x * 2 - 1, -1.0, 1.0) * kWidest);
}

void SoundManager::PlayFx(std::string_view name, double volume, double side) {
  if (IsSoundOn() && !IsLockSound && !name.empty()) Sound::Play(name, volume, false, side);
}

void SoundManager::PlayMusic(std::string_view name) {
  Sound::SetMusicVolume(IsMusicOn() ? m_MaxBGVolume : 0);
  // An earlier PauseMusic may still hold, and the new piece must not start under it.
  Sound::PauseMusic(false);
  Sound::PlayMusic(name);
}

void SoundManager::PauseMusic(std::string_view name) {
  // Music that is switched off is not paused, but runs on at volume 0.
  if (IsMusicOn() && !IsLockSound && Sound::Music() == name) Sound::PauseMusic(true);
}

void SoundManager::StopMusic(std::string_view name) {
  // A late call for a piece that has already been replaced must not stop its successor.
  if (Sound::Music() == name) Sound::StopMusic();
}
