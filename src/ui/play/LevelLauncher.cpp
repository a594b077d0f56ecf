// What the Play button checks, takes and starts.

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Input.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/play/PopupMapDetails.h"

namespace {

struct Launch {
  PlayMode mode;
  const char* scene;
  int lives;       // taken here; boss mode and the alien mode take more when the level starts
  bool isLifeSeen; // a life flies up before the scene changes
  void (*log)() = nullptr;
};

using enum PlayMode;

constexpr Launch kLaunches[] = {
    {PM_CAMPAIGN, "Level_Scene", 1, true},
    {PM_ALIEN, "Level_Alien_Scene", 1, false},
    {PM_ENDLESS, "EndlessMode", 1, true},
    {PM_PVP, "EndlessPvPMode", 1, true, AnalyticsManager::LogEventPvP},
    {PM_PVP_ARENA, "EndlessPvPMode", 0, true, AnalyticsManager::LogEventArenaPvP},
    {PM_ENDLESS_EDITOR, "EndlessModeEditor", 1, true},
    {PM_BOSS_EVENT, "BossEventMode", 3, false, AnalyticsManager::LogPlayBossMode},
    {PM_BOSS_EVENT_CHRISTMAS, "ChristmasMode", 0, false},
    {PM_BOSS_MODE, "BossMode", 0, false},
    {PM_EVENT_LOST_RING, "ChallengeLostRingBoss", 0, false},
    {PM_EVENT_HALLOWEEN, "HalloweenMode", 0, false},
    {PM_EVENT_DARK_RISE, "WeeklyMode", 0, false},
};

}

void PopupMapDetails::OnPlay() {
  if (IsPlay) return;
  const PlayMode mode = Profile().GetCurrentPlayMode();
  if (!IsDuel(mode) && !ProfileManager::Instance()->IsEnoughLifeToPlay(GameData::GetPlayModeLifeCost(mode)))
    return AskForLives();
  if (mode == PM_CAMPAIGN || mode == PM_ALIEN) return OnStartCampaignMode();
  if (mode == PM_COOP) return OnStartCoopMode();
  StartMode(mode);
}

void PopupMapDetails::AskForLives() { OpenPopup(UIID::ASK_LIFE, {}, false); }

// A ship that is too weak is told so first.
void PopupMapDetails::OnStartCampaignMode() {
  const int level = Profile().GetSelectedLevel();
  const LevelCondition* condition = GameManager::GameData().GetLevelCondition(level);
  const bool isReady = !condition || condition->IsGoodToPlay(Profile().GetCurrentPartLevel(PartType::MAIN),
                                                             Profile().GetCurrentPartLevel(PartType::SUB));
  if (isReady || !Profile().IsGoodToShowUpgradeRemind()) return OnPlayLevel();
  OpenPopup(UIID::UPGRADE_REMIND, level, false);
}

void PopupMapDetails::OnPlayLevel() { StartMode(Profile().GetCurrentPlayMode() == PM_ALIEN ? PM_ALIEN : PM_CAMPAIGN); }

// What the mode takes besides lives. False when the player lacks it; nothing is taken then.
bool PopupMapDetails::PayFor(PlayMode mode) {
  if (mode == PM_BOSS_EVENT) {
    if (!ProfileManager::Instance()->IsEnoughLifeToPlayBossMode(3)) {
      AskForLives();
      return false;
    }
    Hub().isPlayingBossEvent = true;
  }
  if (mode == PM_BOSS_EVENT_CHRISTMAS) {
    const int boss = Hub().SPECIAL_EVENT_SELECTED_BOSS_ID;
    if (boss < 0 || boss >= int(GameData::m_BossDuelTicketArray.size())) return false;
    const int price =
        GameData::m_BossDuelTicketArray[size_t(boss)] * (Profile().GetCurrentGameMode() == GameMode::HARD ? 2 : 1);
    if (Profile().GetDuelTicket() < price) return false;
    Profile().ConsumeDuelTicket(price);
  }
  return true;
}

void PopupMapDetails::StartMode(PlayMode mode) {
  const auto launch = std::ranges::find(kLaunches, mode, &Launch::mode);
  if (IsPlay || launch == std::end(kLaunches)) return;
  if (!Scene::Exists(launch->scene)) return ShowComingSoon();
  if (!PayFor(mode)) return;
  Profile().SetPlayMode(mode);
  if (mode == PM_CAMPAIGN) Profile().SetCurrentGameMode(_GameModeCurrent);
  if (launch->log) launch->log();
  if (launch->lives > 0) Profile().ConsumeLife(launch->lives);
  SoundManager::PlayButtonClick(GetObject()->Position());
  IsPlay = true;
  if (launch->isLifeSeen) {
    FlyLife(launch->scene);
  } else {
    GoTo(launch->scene);
  }
}

void PopupMapDetails::FlyLife(std::string scene) {
  _Blocker->SetActive(true);
  _ConsumeLifeEff->SetActive(true);
  const Ref<PopupMapDetails> self = this;
  Change(_ConsumeLifeEff->GetObject(), 23, 105, 0.5,
         [life = _ConsumeLifeEff](double y) {
           if (life) life->SetAnchoredPosition({-67, y});
         })
      .Real()
      .OnEnd([self, scene = std::move(scene)] {
        if (!self) return;
        self->_ConsumeLifeEff->SetActive(false);
        self->GoTo(scene);
      });
}

// A change of scene that is refused must not leave the popup locked.
void PopupMapDetails::GoTo(const std::string& scene) {
  Hub().ChangeScene(scene, [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_INGAME); });
  if (Hub().IsChangingScene()) return;
  IsPlay = false;
  _Blocker->SetActive(false);
}

void PopupMapDetails::OnClose() {
  if (IsPlay || IsClosing) return;
  _Blocker->SetActive(true);
  const std::string& scene = Hub().GetScenename();
  if (scene.find("MainMenu") == std::string::npos && scene.find("AlienMenu") == std::string::npos) {
    GetObject()->Destroy();
    Hub().OnHome({}, false);
    return;
  }
  if (Profile().GetCurrentPlayMode() == PM_CAMPAIGN) EventManager::TriggerEvent("UpdateGameMode");
  UICanvas::OnClose();
  SoundManager::PlayButtonClick(GetObject()->Position());
  ClearBullet();
}

void PopupMapDetails::Disabled() {
  _Blocker->SetActive(false);
  _ConsumeLifeEff->SetActive(false);
}

// The lobby of the duels, which a phone drops while the game is in the background.

void PopupMapDetails::Reconnect() {
  LoadingEffect->SetActive(true);
  PhotonNetworkManager::Instance()->ReconnectToPhotonServer();
}

void PopupMapDetails::AppPaused(bool isPaused) {
  if (!isPaused && IsActive() && PhotonNetworkManager::Instance()->IsJoinedLobby()) Reconnect();
}

void PopupMapDetails::EachFrame() {
  if (const GameManager* hub = GameManager::Instance(); !hub || !hub->IsDeveloper()) return;
  if (Input::HasKeyBegun("E")) PhotonNetworkManager::Instance()->Disconnect();
  if (Input::HasKeyBegun("C")) Reconnect();
}
