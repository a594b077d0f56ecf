#pragma once

#include <string>
#include <string_view>

#include "engine/Component.h"

// Music and the named effects, switched by the player's settings. All operations are static, so
// that a bullet can sound whether or not the service has started. A sound without a file is silent.
class SoundManager : public Component {
 public:
  static inline double m_MaxBGVolume = 0.5;
  static inline bool IsLockSound = false; // effects and pauses do nothing

  void Created() override;

  // Music plays silently while it is switched off.
  static void PlayMenuBG() { PlayMusic(kMenuMusic); }
  static void PlayIngameBG(int world) { PlayMusic(kIngameMusic[size_t(world) % std::size(kIngameMusic)]); }
  static void PlayBossBG() { PlayMusic(kBossMusic); }
  static void PauseMenuBG() { PauseMusic(kMenuMusic); }
  static void PauseIngameBG();
  static void StopMenuBG() { StopMusic(kMenuMusic); }
  static void StopIngameBG(); // also the boss's
  static void StopAllBackgroundSound();
  void OnMusicChange();
  void OnSoundChange() {}

  static void PlayShootingSound(int fighterID, Vec2 position) {
    PlayFxAt(GetShootingSoundByFighterID(fighterID), position, 0.5);
  }
  static void PlayExplosionFx(int size, Vec2 position) { PlayFxAt(GetExplosionFx(size), position); }
  static void EnemyHit(Vec2 position) { PlayFxAt("EnemyHit", position); }
  static void PlayButtonClickByLevel(int id) { PlayFx("ButtonClick_" + std::to_string(id)); }
  static void PlayButtonClick(Vec2 position = {}) { PlayFx("ButtonClick"); }
  static void PlaySelectMapEffect(Vec2 position = {}) { PlayFx("SelectMap"); }
  static void PlayGetItemFx(Vec2 position = {}) { PlayFx("GetItem"); }
  static void PlayGetGoldFx(Vec2 position = {}) { PlayFx("GetGold"); }
  static void PlayGetPowerUpFx(Vec2 position = {}) { PlayFx("GetPowerUp"); }
  static void PlayGetTopRankingUpFx() { PlayFx("TopRankingUp"); }
  static void PlayCountDown() { PlayFx("CountDown"); }
  static void PlayFoundPlayer() { PlayFx("FoundPlayer"); }
  static void PlayLigtningBall() { PlayFx("LightningBall"); }
  static void PlayRadarScan() { PlayFx("RadarScan"); }
  static void PlayRadarScan2() { PlayFx("RadarScan"); }
  static void PlayMissileAlert() { PlayFx("MissileAlert"); }
  static void FighterExplode(Vec2 position) { PlayFxAt("FighterExplode", position); }
  static void FighterHit(Vec2 position) { PlayFxAt("FighterHit", position); }
  static void BossExplode(Vec2 position) { PlayFxAt("BossExplode", position); }
  static void SuperBoom() { PlayFx("SuperBoom"); }
  static void PowerCore() { PlayFx("PowerCore"); }
  static void OpenBox() { PlayFx("OpenBox"); }
  static void OnBoxItemShow() { PlayFx("BoxReward"); }
  static void OnBestBoxItemShow() { PlayFx("BoxBestReward"); }
  static void StartWheel() { PlayFx("StartWheel"); }
  static void OnWheelSpinning() { PlayFx("WheelSpin"); }
  static void OnWheelItemShow() { PlayFx("WheelReward"); }
  static void OnWheelItemLeave() { PlayFx("WheelRewardLeave"); }
  static void OnClaim() { PlayFx("Claim"); }
  static void OnUpgradeSuccess() { PlayFx("UpgradeSuccess"); }
  static void OnBuySuccess() { PlayFx("BuySuccess"); }
  static void OnDroneApprear() { PlayFx("DroneAppear"); }
  static void OnDroneDisapprear() { PlayFx("DroneDisappear"); }
  static void OnFighterShieldOn() { PlayFx("ShieldOn"); }
  static void OnFighterRevive() { PlayFx("FighterRevive"); }
  static void WarningBoss() { PlayFx("WarningBoss"); }
  static void Victory(); // in place of the music of the fight, as the next one
  static void Defeat();
  static void IAPSuccess() { PlayFx("IAPSuccess"); }
  static void PlayLaser(Vec2 position = {}) {}

  // The names of the sounds, or "" where there is none.
  static std::string GetShootingSoundByFighterID(int fighterID);
  static std::string GetExplosionFx(int size);

 private:
  static constexpr std::string_view kMenuMusic = "MenuMusic", kBossMusic = "BossMusic",
                                    kIngameMusic[] = {"IngameMusic", "IngameMusic_2", "IngameMusic_3"};

  static void PlayFx(std::string_view name, double volume = 1, double side = 0);
  static void PlayFxAt(std::string_view name, Vec2 position, double volume = 1); // from where it is seen
  static void PlayMusic(std::string_view name);
  static void PauseMusic(std::string_view name);
  static void StopMusic(std::string_view name);
};
