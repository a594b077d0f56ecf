// What the Play button checks, takes and starts.

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Input.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/play/PopupMapDetails.h"

// IsPlay is set once a start is accepted and cleared if the change of scene is refused; in
// between, further presses do nothing.
void PopupMapDetails::OnPlay() {
  if (IsPlay) return;
  const ModeInfo& mode = Mode();
  // A mode that isn't launched from here has nothing to start, so the button only closes the
  // popup.
  if (!mode.isLaunched) return OnClose();
  if (!ProfileManager::Instance()->IsEnoughLifeToPlay(mode.lifeCost)) return AskForLives();
  mode.needsStrongShip ? OnStartCampaignMode() : OnPlayLevel();
}

void PopupMapDetails::AskForLives() { OpenPopup(UIID::ASK_LIFE, {}, false); }

// A ship that is too weak is told so first.
void PopupMapDetails::OnStartCampaignMode() {
  const int level = Profile().GetSelectedLevel();
  const LevelCondition* condition = Catalogue().GetLevelCondition(level);
  // A level without a condition counts as ready.
  const bool isReady = !condition || condition->IsGoodToPlay(Profile().GetCurrentPartLevel(PartType::MAIN),
                                                             Profile().GetCurrentPartLevel(PartType::SUB));
  // The reminder takes the place of the start: this press opens it and doesn't begin the level.
  if (isReady || !Profile().IsGoodToShowUpgradeRemind()) return OnPlayLevel();
  OpenPopup(UIID::UPGRADE_REMIND, level, false);
}

void PopupMapDetails::OnPlayLevel() { StartMode(Profile().GetCurrentPlayMode()); }

void PopupMapDetails::StartMode(PlayMode chosen) {
  const ModeInfo& mode = ModeOf(chosen);
  // Stands before pay(), so a second call during a start can't pay twice.
  if (IsPlay) return;
  // A refusal ends here, before this method has changed the play mode, the lives or IsPlay.
  if (!mode.pay()) return;
  Profile().SetPlayMode(chosen);
  // OnPlay tests lifeCost, but what is taken here is livesAtPlay, which may be 0.
  if (mode.livesAtPlay > 0) Profile().ConsumeLife(mode.livesAtPlay);
  SoundManager::PlayButtonClick(GetObject()->Position());
  IsPlay = true;
  const bool isSeen = mode.isLifeSeen && IsActive(); // a duel starts from its lobby
  isSeen ? FlyLife(mode.scene) : GoTo(mode.scene);
}

// Lifts the effect from 23 to 105 within half a second and changes the scene only after that. The
// blocker stays on meanwhile.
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
        // The popup may be gone when the movement ends, and then the scene isn't changed.
        if (!self) return;
        self->_ConsumeLifeEff->SetActive(false);
        self->GoTo(scene);
      });
}

// A change of scene that is refused must not leave the popup locked.
void PopupMapDetails::GoTo(const std::string& scene) {
  Hub().ChangeScene(scene, [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_INGAME); });
  // A change under way means that it was accepted: IsPlay stays true and keeps both OnPlay and
  // OnClose from acting.
  if (Hub().IsChangingScene()) return;
  IsPlay = false;
  _Blocker->SetActive(false);
}

void PopupMapDetails::OnClose() {
  if (IsPlay || IsClosing) return;
  _Blocker->SetActive(true);
  const std::string& scene = Hub().GetScenename();
  // In a scene other than the two menus the popup is destroyed and the game goes home. The return
  // matters, since the rest of the method still uses the object.
  if (scene.find("MainMenu") == std::string::npos && scene.find("AlienMenu") == std::string::npos) {
    GetObject()->Destroy();
    Hub().OnHome({}, false);
    return;
  }
  EventManager::TriggerEvent("UpdateGameMode");
  UICanvas::OnClose();
  SoundManager::PlayButtonClick(GetObject()->Position());
  ClearBullet();
}

// Clears what OnClose and FlyLife have switched on, so the popup isn't blocked when it is shown
// again.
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
  // Acts only on the return to the game, and only if the popup is active and the lobby was joined.
  if (!isPaused && IsActive() && PhotonNetworkManager::Instance()->IsJoinedLobby()) Reconnect();
}

void PopupMapDetails::EachFrame() {
  // The keys work for developers only: E drops the connection and C builds it up again.
  if (const GameManager* hub = GameManager::Instance(); !hub || !hub->IsDeveloper()) return;
  if (Input::HasKeyBegun("E")) PhotonNetworkManager::Instance()->Disconnect();
  if (Input::HasKeyBegun("C")) Reconnect();
}
