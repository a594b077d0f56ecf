// How a level ends: the check that nothing hostile is left, victory, revival, defeat, and the way to the result.

#include "combat/entities/CameraController.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/MessageDispatcher.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "core/SoundManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/Detectors.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonEndlessPvPManager.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/QuestManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupTutorial.h"
#include "ui/play/PanelIngame.h"
#include "ui/play/PopupAskRevive.h"

namespace {

// May be null, so each caller here tests it before use.
PanelIngame* Display() { return GUIManager::Instance()->GetPanelIngame(); }

void StopFlight() {
  if (Player* player = Hub().GetPlayer()) player->Explode();
  if (CameraController* camera = BattleCamera()) camera->Stop();
}

// Win and Judge both use this. ReviveCoop brings back the skill, pause and booster buttons, so a
// button hidden here that a revived player needs must be shown again there.
void HideButtons() {
  PanelIngame* display = Display();
  if (!display) return;
  display->ShowSkillButton(false);
  display->ShowPauseButton(false);
  display->ShowSuperPreBooster(false);
  display->ShowPvPQuitButton(false);
  display->ShowBlackPanel(false);
}

}

// Arms the check that OnCheckingWin then carries on. Endless and boss modes never enter it; a
// boss's death wins through WinAfter instead.
void GameManager::StartWin() {
  if (Mode().isEndless || Mode().hasBoss) return;
  Level().IsCheckingWin = true;
  Level().m_CheckingTime = 1;
}

// Expects to be called every frame, as it counts down by the frame's time. While the player waits
// for a revival it returns early but leaves the check armed, so it resumes by itself after Revive.
void GameManager::OnCheckingWin() {
  RunningLevel& level = Level();
  if (!level.IsCheckingWin || level.IsPreLose) return;
  level.m_CheckingTime -= Time::Delta;
  if (level.m_CheckingTime > 0) return;
  // Starts the next second before testing, so a field that is not yet clear is looked at once a
  // second and not every frame.
  level.m_CheckingTime = 1;
  if (!IsGoodToWin()) return;
  // Disarmed first, so that the detector is placed once and not again every second.
  level.IsCheckingWin = false;
  if (!level.IsLoss) SetupWin2();
}

// A spawner that is still there counts as hostile even with no enemy alive, since more may come
// from it. Without a map only the living enemies matter.
bool GameManager::IsGoodToWin() const {
  const MapGroup* map = Level().m_MapGroup.Get();
  return !IngameEntityManager::Instance()->HasAnyEnemyLive() && !(map && map->IsHasAnySpawner());
}

void GameManager::SetupWin2() { ActiveWinDetectingCollider2(Camera::Position() - Vec2::Up()); }

void GameManager::ActiveWinDetectingCollider2(Vec2 position) {
  WinDetectingCollider* detector = Level().m_WinDetectCollider2.Get();
  if (!detector) return;
  detector->SetActive(false); // so that the detector enters it anew
  detector->SetPosition(position);
  detector->SetActive(true);
}

void GameManager::ForceCheckWin() {
  // If the outcome is decided or the field is clear after a second, this wins directly, without
  // the detector; otherwise it goes back to checking every second.
  Level().Later(1, [this] { Level().IsDecided || IsGoodToWin() ? Win() : StartWin(); });
}

void GameManager::WinAfter(double seconds) {
  // Set now and not when the time is up, so that a ForceCheckWin falling due meanwhile wins even
  // with enemies left. The later of the two calls to Win then finds the level won and returns.
  Level().IsDecided = true;
  Level().Later(seconds, [this] { Win(); });
}

void GameManager::OnBossDead() { WinAfter(2); }
void GameManager::OnWaitingBossDead() { WinAfter(8); }

int GameManager::GetAlienEventBossPoint() const {
  constexpr std::array kRanges{::GameData::boss1, ::GameData::boss2, ::GameData::boss3, ::GameData::boss4,
                               ::GameData::boss5};
  const int level = Profile().GetSelectedLevelAlien();
  // Only levels 2, 5, 8, 11 and 14 have boss points; dividing by 3 turns them into the indices 0
  // to 4.
  if (level < 2 || level > 14 || level % 3 != 2) return 0;
  std::string_view range = kRanges[size_t(level / 3)];
  // The ranges are separated by commas, one for each difficulty. With "10-20,30-40,50-60" and
  // difficulty 2 one entry is cut off, and the scan reads 30 and 40 and stops at the next comma.
  // When no comma is left, npos + 1 wraps to 0 and nothing is cut, so the last range is used.
  for (int star = 1; star < int(GetDifficultLevel()); ++star) range.remove_prefix(range.find(',') + 1);
  // These stay 0 if the text can't be read as a range.
  int low = 0, high = 0;
  std::sscanf(std::string(range).c_str(), "%d-%d", &low, &high);
  return RandomInt(low, high);
}

void GameManager::AlienBossDead(Vec2 position) {
  // The points are random, so they are drawn once and stored; a second draw could differ from the
  // figure shown to the player.
  const int points = Level().m_AlienInStagePointBossReward = GetAlienEventBossPoint();
  if (PanelIngame* display = Display()) display->SetEventEarningPoint(points, position);
}

bool GameManager::IsHasBoss() const {
  const MapGroup* map = Level().m_MapGroup.Get();
  return Mode().isEndless || Mode().hasBoss || (map && map->IsHasBoss);
}

bool GameManager::IsBossEnemy(int id) const { return GetEnemyType(id) == EnemyType::BOSS; }

// Settles the level at once and leaves the rest to timers: ShowWin after three seconds, or
// immediately if the mode says so, and the mode's end three seconds after that. Only the first
// ending counts, so a late Win or Lose has no effect.
void GameManager::Win() {
  RunningLevel& level = Level();
  if (level.IsWon || level.IsLoss) return;
  // A player waiting for revival hasn't won yet, except in a duel, where the one who waits can
  // still be the winner.
  if (level.IsPreLose && !Mode().isDuel) {
    level.IsCheckingWin = true; // the player may still come back to it
    return;
  }
  CalculateExpEarned();
  Log::Info("WIn");
  level.IsWon = true;
  level.IsCheckingWin = false;
  Time::Scale = 1;
  PlayerProfile& profile = Profile();
  profile.ClearLoseStreak();
  // The mode settles its rewards here; the result is copied through both timers and comes back to
  // the mode in end.
  const LevelResult result = Mode().win();
  IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut});
  SoundManager::Victory();
  if (Fighter* ship = Ship()) ship->Win();
  HideButtons();
  if (PanelIngame* display = Display()) display->TurnOffPvPWarning();
  if (level.m_CameraController) level.m_CameraController->Stop();
  profile.SaveDataToLocal(false); // the stars and the gold came after the pass was saved
  if (Mode().isWonAtOnce) return ShowWin(result);
  level.Later(3, [this, result] { ShowWin(result); });
}

void GameManager::ConfirmNoelBossDead() { Profile().AddKilledBossEventNoelCount(GetBossNoelEventType()); }

void GameManager::UpdateQuestProgress(bool isWin) {
  if (Mode().hasMissions) ProfileManager::Instance()->questManager->UpdateQuestProgress(isWin);
}

void GameManager::ShowWin(const LevelResult& result) {
  if (PanelIngame* display = Display()) display->ShowWin();
  Level().Later(3, [this, result] {
    Profile().ClearSelects(true);
    // The display is fetched again below and not captured, as three seconds pass before this runs.
    SoundManager::PlayMenuBG();
    Mode().end(result);
    if (PanelIngame* display = Display()) display->HideWinEffect();
  });
}

void GameManager::ShowEndDemoTutorial() {
  Tutorials().PassDemoTutorial();
  PopupTutorial* tutorial = GUIManager::Instance()->Get<PopupTutorial>(UIID::Tutorial);
  // Without the popup there is no button to lead on, so the player is sent home directly.
  if (!tutorial) return OnHome({}, false);
  tutorial->SetTutorialWithButtonOK(GetGameTextByID(525), true,
                                    [] { GUIManager::Instance()->ShowUIPopup(UIID::POPUP_EARNING, true); });
  GUIManager::Instance()->ShowUIPopup(tutorial, true);
}

// Decides what follows the player's death: an offer to revive while revivals are left, otherwise
// giving up.
void GameManager::Judge() {
  if (IsWon()) return;
  HideButtons();
  StopFlight();
  if (!IsGoodToRevive()) return GiveUp(3);
  // Holds back OnCheckingWin and, outside duels, Win until the player has answered.
  Level().IsPreLose = true;
  Level().Later(3, [this] { AskingRevive(); });
}

// A mode's own way of giving up replaces Lose altogether, and the waiting time is then not used.
void GameManager::GiveUp(double waitingTime) {
  const auto giveUp = Mode().giveUp;
  giveUp ? giveUp() : Lose(waitingTime);
}

void GameManager::WaitForWinner() {
  if (PanelIngame* display = Display()) display->ShowBlackPanel(false);
  StopFlight();
  PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
  if (!referee) return Lose(3);
  // The player with the highest score doesn't lose yet but waits, and his opponent is told three
  // seconds later. IsPreLose doesn't stop Win in a duel. Anyone else is out at once.
  if (referee->IsHighestMatchPoint()) {
    Level().IsPreLose = true;
    PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::isWaittingForWin, true);
    Level().Later(3, [this] {
      SpectatorOpponentComplete();
      PhotonNetworkManager::Instance()->RaiseEvent(RoomEventCode::OPPONENT_FINISHED, "", false);
    });
  } else {
    referee->isGameOver = true;
  }
  referee->EndPvpMatch();
}

bool GameManager::IsGoodToRevive() const {
  // The smaller limit decides. If the mode allows 2 and the profile 1, the first revival makes
  // this 1 < 1 and no further one is offered.
  return Level().m_TotalReviveThisGame < std::min(Mode().revives, Profile().m_MaxReviveTime);
}

void GameManager::AskingRevive() {
  // Three seconds have passed since Judge, and the level may have left this state.
  if (!IsPreLoseGame()) return;
  PopupAskRevive* offer = GUIManager::Instance()->Get<PopupAskRevive>(UIID::ASK_REVIVE);
  if (!offer) return GiveUp(0);
  offer->Setup(Level().m_TotalReviveThisGame);
  GUIManager::Instance()->ShowUIPopup(offer, true);
}

void GameManager::Revive() {
  ++Level().m_TotalReviveThisGame;
  ReviveCoop();
}

// Restores the fight without counting a revival; Revive does the counting and then comes here.
void GameManager::ReviveCoop() {
  Log::Info("Revive");
  RunningLevel& level = Level();
  if (level.m_CameraController) level.m_CameraController->Go();
  level.IsLoss = level.IsPreLose = level.IsDecided = false; // the next stage is another fight
  if (PanelIngame* display = Display()) {
    display->ShowSkillButton(true);
    display->ShowPauseButton(true);
    display->ShowSuperPreBooster(true);
  }
  if (!level.m_Player) return;
  if (Fighter* ship = Ship()) ship->ActiveBlueShield(5);
  level.m_Player->Revive();
}

void GameManager::Lose(double waitingTime) {
  RunningLevel& level = Level();
  if (level.IsWon || level.IsLoss) return;
  CalculateExpEarned();
  PlayerProfile& profile = Profile();
  profile.AddLoseStreak(1);
  level.IsLoss = true;
  level.IsCheckingWin = false;
  UpdateQuestProgress(false);
  if (PanelIngame* display = Display()) {
    display->TurnOffPvPWarning();
    display->ShowPvPQuitButton(false);
  }
  // The result is taken now, though it may be shown later, so that it reflects the moment of the
  // loss.
  const LevelResult result = Mode().lose();
  if (Mode().isDuel) {
    ShowLoss(result);
  } else {
    level.Later(waitingTime, [this, result] { ShowLoss(result); });
  }
  // Runs without waiting for the timers, so on a loss the mode's end can't rely on the selections;
  // what it needs must be in the result.
  profile.ClearSelects(true);
}

void GameManager::ShowLoss(const LevelResult& result) {
  SoundManager::Defeat();
  if (PanelIngame* display = Display()) display->ShowLose();
  if (CameraController* camera = GetCameraController()) camera->Stop();
  // Adds three seconds to the wait in Lose: after GiveUp(3) the mode's end comes six seconds
  // later, unless it is a duel or the mode gives up in its own way.
  Level().Later(3, [result] {
    SoundManager::PlayMenuBG();
    Mode().end(result);
    if (PanelIngame* display = Display()) display->HideDefeatEffect();
  });
}

bool GameManager::IsHighestMatchPoint() const {
  // Without a referee there is no match to lead, so the answer is false.
  const PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
  return referee && referee->IsHighestMatchPoint();
}

void GameManager::SpectatorOpponentComplete() {
  if (PanelIngame* display = Display()) display->TurnOnPvPWarning(true);
}
