/*
 * Runs one device's share of a cooperative match. Four times a second updateKeyUI compares the
 * stage the master has published with the local one: if the master is ahead it starts the fight,
 * otherwise GameControll looks for the end of the match. Combat reports through three named
 * events, and the answers go into the player's own data, which UpdatePlayerData hands on to the
 * others. isInStage separates the fight from the wait, and both the panel's button and the timer
 * lead to StartFight. Leaving sets m_IsLeaving, after which the timer and the room's events change
 * nothing more.
 */
#include "multiplayer/CoopMultiplayerManager.h"

#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/MessageDispatcher.h"
#include "combat/player/Fighter.h"
#include "combat/player/FighterStates.h"
#include "core/EventManager.h"
#include "data/ItemPackage.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/EventSpawners.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupMessage.h"
#include "ui/play/PanelIngame.h"

REGISTER(CoopMultiplayerManager)

namespace {

// Indexed by stage: the key of stage 1 brings 2 stones and that of stage 2 brings 4, while stage 3
// brings none with its key. The 6 for the win come separately, through ClaimReward.
constexpr int kStonesForKey[] = {0, 2, 4, 0}, kStonesForWin = 6;
constexpr double kAfterStage = 7;      // seconds until one who is through with it meets the others
constexpr double kLongestAbsence = 30; // that the others have to bear

// The key of stage n stands at index n - 1. Stage 0 has no entry, so the range has to be checked
// before the lookup.
constexpr bool PhotonPlayerData::*kKeys[] = {&PhotonPlayerData::key_1, &PhotonPlayerData::key_2,
                                             &PhotonPlayerData::key_3};

Ref<CoopMultiplayerManager> g_CoopMatch;

// False when nobody else is active. Without the test for an empty list all_of would be true, and a
// lone player's pause would be cut short for no one.
bool DoOthersWait() {
  std::vector<RoomMember> others = PhotonNetworkManager::ActiveMembers();
  std::erase_if(others, &RoomMember::isLocal);
  const auto isReady = [](const RoomMember& other) { return PhotonPlayerExtension::Of(other).ready; };
  return !others.empty() && std::ranges::all_of(others, isReady);
}

// Takes active members only, so one who has dropped out isn't waited for, although
// GetTotalKeyByStage still counts his key.
std::vector<PhotonPlayerData> Players() {
  std::vector<PhotonPlayerData> players;
  for (const RoomMember& member : PhotonNetworkManager::ActiveMembers())
    players.push_back(PhotonPlayerExtension::Of(member));
  return players;
}

}

CoopMultiplayerManager* CoopMultiplayerManager::Instance() { return g_CoopMatch.Get(); }
void CoopMultiplayerManager::Created() { g_CoopMatch = this; }

void CoopMultiplayerManager::FirstFrame() {
  MyWallet().ConsumeCOOPPlayTime();
  EventManager::StartListening("ChangeToWait", this, &CoopMultiplayerManager::ChangeToWait);
  EventManager::StartListening("CallFailedStage", this, &CoopMultiplayerManager::CallFailedStage);
  EventManager::StartListening("AddKeyCoop", this, &CoopMultiplayerManager::addKey);
  Network().Happened.Listen(this, &CoopMultiplayerManager::OnRoomEvent);
  // A match that began without a room has no connection to lose: m_HadRoom then keeps away the
  // question about it, and GameControll's verdict as well.
  m_HadRoom = Network().IsInRoom();
  Every(0.25, 0.25, [this] { updateKeyUI(); });
  // Set before SetStage, whose UpdatePlayerData then covers both ready and the stage.
  Own().ready = true;
  SetStage(0);
  if (PanelIngame* display = GUIManager::Instance()->GetPanelIngame()) display->ShowPanelWaitStage(true);
}

// The range test comes first, as it guards the index: for stage 0 or 4 the answer is false, and
// kKeys isn't read.
bool CoopMultiplayerManager::checkPlayerHasKey(int stage, const PhotonPlayerData& player) {
  return stage >= 1 && stage <= kLastStage && player.*kKeys[stage - 1];
}

// Also those of one who has just left: whoever goes home first doesn't take the others' win along.
int CoopMultiplayerManager::GetTotalKeyByStage(int stage) {
  const auto hasKey = [stage](const RoomMember& member) {
    return checkPlayerHasKey(stage, PhotonPlayerExtension::Of(member));
  };
  return int(std::ranges::count_if(RoomsPort::Get().Members(), hasKey));
}

// Needs both conditions. The state becomes Succeeded as soon as the key is won, but ready returns
// only in EndStage, when the player is back from the stage. With no active players the answer is
// true.
bool CoopMultiplayerManager::isAllReadyToNextStage() {
  return std::ranges::all_of(Players(), [](const PhotonPlayerData& player) {
    return player.ready && player.stageState != int(StageState::InProgress);
  });
}

void CoopMultiplayerManager::updateKeyUI() {
  const bool isAway = m_HadRoom && !Network().IsInRoom();
  Connecting->SetActive(isAway && !m_IsLeaving);
  if (m_IsLeaving) return;
  if (isAway) return ShowConnectionLost();
  Time::Scale = 1; // nobody flies slower than the others
  if (const auto master = PhotonNetworkManager::Master()) {
    // Held to kLastStage, because stage is later used as an index into kKeysNeeded and
    // kStonesForKey.
    const int opened = std::min(PhotonPlayerExtension::Of(*master).stage, kLastStage);
    // Only a higher number counts. A master who has published a lower one, perhaps after the role
    // has passed on, sends nobody back.
    if (opened > stage) {
      stage = opened;
      StartFight();
    }
  }
  GameControll();
  ShowStage();
}

void CoopMultiplayerManager::ShowStage() {
  const std::string number = " " + std::to_string(stage);
  t_stage->Set(gameOver ? GameText(isWin ? 107 : 108) : GameText(626) + number);
  t_keyInfo->Set(stage > 0 ? GameText(627) + number : GameText(629));
}

// Decides when all have come back from a stage.
void CoopMultiplayerManager::GameControll() {
  if (gameOver || isInStage || !m_HadRoom || !isAllReadyToNextStage()) return;
  // With one key after stage 2 the match is lost, as 1 < 2; with two keys nothing happens here and
  // the master may go on. Stage 0 needs no key, so the wait before the first stage can't end the
  // match.
  if (GetTotalKeyByStage(stage) < kKeysNeeded[stage]) return EndGame(false);
  if (stage == kLastStage) EndGame(true);
}

void CoopMultiplayerManager::EndGame(bool won) {
  gameOver = true;
  isWin = won;
}

// Says only whose turn it is to press. Missing keys and members who aren't ready don't lock the
// button; StartNextStageOrClaimReward refuses those with a message. After a win the reward has to
// be claimed first, after a loss the way home is open at once.
bool CoopMultiplayerManager::CanPressStageButton() const {
  if (m_IsLeaving || isInStage) return false;
  return gameOver ? !isWin || isClaimed : PhotonNetworkManager::IsMaster();
}

void CoopMultiplayerManager::StartNextStageOrClaimReward() {
  if (isInStage || m_IsLeaving) return;
  Log::Info("StartNextStageOrClaimReward");
  const auto refuse = [](int text) { GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(text)); };
  if (gameOver) {
    if (isWin && !isClaimed) return refuse(630);
    // Set before the result is started, so that the timer can neither open another stage nor ask
    // about a lost connection meanwhile.
    m_IsLeaving = true;
    GUIManager::Instance()->GetPanelIngame()->ShowPanelWaitStage(false);
    Hub().Level().IsPreLose = false; // a ship that was lost on the way doesn't matter any more
    return isWin ? Hub().Win() : Hub().Lose(3);
  }
  if (!isAllReadyToNextStage()) return refuse(632);
  if (stage == kLastStage || GetTotalKeyByStage(stage) < kKeysNeeded[stage]) return refuse(631);
  // Publishing comes first: the other devices see the higher number at their next check and start
  // by themselves. Here stage is already equal to it, so the timer doesn't start the same fight
  // twice.
  SetStage(stage + 1);
  StartFight();
}

// Keeps the local number, the published one and the hub's record in step.
void CoopMultiplayerManager::SetStage(int number) {
  stage = Own().stage = number;
  PhotonPlayerExtension::UpdatePlayerData();
  SaveCoopData();
}

// Can be reached while the previous fight still runs, when the master has gone on without this
// player. That is why it also clears popups, lifts the pause, sends the remaining enemies away and
// revives the ship.
void CoopMultiplayerManager::StartFight() {
  isInStage = true;
  gameOver = isWin = false;
  if (Fighter* ship = Ship()) ship->GetFSM().ChangeState(FighterCoopNextState::Instance());
  // Cleared before UpdateStageState, which publishes it along with the new state.
  Own().ready = false;
  UpdateStageState(StageState::InProgress);
  GUIManager::Instance()->HideAllUIPopup(); // also the pause of one whom the others haven't waited for
  Hub().SetPauseGame(false);
  for (const MessageTypes message : {MessageTypes::Msg_MoveOut, MessageTypes::Msg_BossMoveOut})
    IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = message});
  Hub().ReviveCoop();
  SaveCoopData();
  if (CoopSpawner* spawner = CoopSpawner::Instance()) spawner->ChangeMap();
}

// The stage is over for this player: its boss has fallen, or the ship is lost for good.
void CoopMultiplayerManager::ChangeToWait() {
  // Only the first report in a stage counts. A second one, such as the ship being lost after the
  // boss has fallen, finds isInStage false and schedules nothing.
  if (!std::exchange(isInStage, false)) return;
  if (Fighter* ship = Ship()) ship->GetFSM().ChangeState(FighterCoopClearState::Instance());
  Time::Scale = 1;
  After(kAfterStage, [this] { EndStage(); });
}

void CoopMultiplayerManager::EndStage() {
  if (isInStage) return; // the others have gone on without him, and he has just followed them
  Own().ready = true;
  // From here on addKey refuses a key that comes too late, since the state is Prepare.
  UpdateStageState(StageState::Prepare);
  GUIManager::Instance()->GetPanelIngame()->ShowPanelWaitStage(true);
  AnalyticsManager::LogCoopStage(stage - 1, checkPlayerHasKey(stage, Own()));
}

// Changes only what the others see. ready stays false and isInStage true until ChangeToWait and
// EndStage have run, and a key won after this still turns the state into Succeeded.
void CoopMultiplayerManager::CallFailedStage() { UpdateStageState(StageState::Failed); }

void CoopMultiplayerManager::addKey() {
  // A stage below 1 would put the index into kKeys below zero.
  if (stage < 1 || Own().stageState == int(StageState::Prepare)) return;
  if (Hub().IsPreLoseGame()) { // the last shots have done it: the ship comes back without a price
    GUIManager::Instance()->HideAllUIPopup();
    Hub().ReviveCoop();
    if (Fighter* ship = Ship()) ship->GetFSM().ChangeState(FighterCoopClearState::Instance());
  }
  UpdateStageState(StageState::Succeeded);
  Log::Info("Add Key " + std::to_string(stage));
  Own().*kKeys[stage - 1] = true;
  // UpdateStageState has published before the key was set, so the key needs an update of its own.
  // SaveCoopData comes last for the same reason.
  PhotonPlayerExtension::UpdatePlayerData();
  if (kStonesForKey[stage] > 0) DropStone(kStonesForKey[stage]);
  SaveCoopData();
}

void CoopMultiplayerManager::DropStone(int amount) {
  const ItemPackage stones(Item::ENERGY_STONE, amount);
  ProfileManager::Instance()->ProcessItemPack(stones, PACK_SOURCE::EVENT, true);
  Hub().Level().currentIngameItemList.push_back(stones);
}

void CoopMultiplayerManager::ClaimReward() {
  // Pays once, whether through the panel's button or through Quit, which calls this so that a win
  // isn't left unpaid. Without a win isClaimed stays false.
  if (isWin && !std::exchange(isClaimed, true)) DropStone(kStonesForWin);
}

// Publishes the player's own data after setting the state, so callers change ready before they
// call it.
void CoopMultiplayerManager::UpdateStageState(StageState state) {
  Own().stageState = int(state);
  PhotonPlayerExtension::UpdatePlayerData();
}

// Stores a fresh copy in the hub. It doesn't follow later changes, so it has to be made again
// after them.
void CoopMultiplayerManager::SaveCoopData() const {
  const PhotonPlayerData& own = Own();
  Hub().coopData =
      std::make_shared<COOPData>(COOPData{stage, StageState(own.stageState), own.key_1, own.key_2, own.key_3});
}

// One who has paused, or thinks about a revival, doesn't keep the others waiting for ever.
void CoopMultiplayerManager::EachFrame() {
  const bool isAbsent = isInStage && (Hub().IsPauseGame() || Hub().IsPreLoseGame());
  // Counts in real time, as the game is paused meanwhile. The count falls back to 0 once the
  // player flies again or one of the others is busy: 20 seconds of pause, a short return and
  // another 20 don't add up to 30.
  m_Absence = isAbsent && DoOthersWait() ? m_Absence + Time::RealDelta : 0;
  if (m_Absence < kLongestAbsence) return;
  m_Absence = 0;
  // Answers the topmost popup as the back button would, and leaves it to that popup what follows.
  if (UICanvas* top = GUIManager::Instance()->GetCurrentPopup()) top->OnBack();
}

void CoopMultiplayerManager::OnRoomEvent(const RoomEvent& event) {
  using Kind = RoomEvent::Kind;
  if (m_IsLeaving || Hub().IsChangingScene()) return;
  switch (event.kind) {
    // The second half of Reconnect: the connection is there, now the same room is entered by its
    // pass.
    case Kind::CONNECTED: m_IsReturning = true; return Network().JoinRoom(Hub().GetMultiPlayerInfo()->roomPass);
    case Kind::ROOM_JOINED: return OnReturn();
    case Kind::CONNECT_FAILED:
    case Kind::DISCONNECTED:
    // A loss out of the blue leaves m_HasFailed false, so the question offers a way back. If a
    // return was under way it becomes true, and only going home is left.
    case Kind::JOIN_FAILED: m_HasFailed = std::exchange(m_IsReturning, false); return;
    case Kind::MEMBER_JOINED:
      if (!isWin) gameOver = false; // his key may be the one that was missing
      return;
    case Kind::MEMBER_LEFT:
      for (const RoomMember& member : RoomsPort::Get().Members())
        if (member.number == event.member) ShowNotice(PhotonPlayerExtension::Of(member).pvp_name + " " + GameText(633));
      return;
    default: return;
  }
}

// The others may have gone on to a later stage.
void CoopMultiplayerManager::OnReturn() {
  m_IsReturning = m_HasFailed = false;
  if (auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE); message && message->IsActive())
    GUIManager::Instance()->HideUIPopup(message, true, true);
  // The pause set by ShowConnectionLost is lifted, unless the player has his own pause popup open.
  if (!Hub().IsPopupPauseShow()) Hub().SetPauseGame(false);
  const auto master = PhotonNetworkManager::Master();
  // Breaks off a fight that the master has already left behind. The next updateKeyUI then takes
  // over the higher stage, and StartFight revives the ship.
  if (master && PhotonPlayerExtension::Of(*master).stage > stage && isInStage && Ship()) Ship()->OnStartDead();
}

// The question stands until it is answered: without the others there is nothing to play.
void CoopMultiplayerManager::ShowConnectionLost() {
  auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
  if (m_IsReturning || !message || message->IsActive()) return;
  Hub().SetPauseGame(true);
  if (m_HasFailed) {
    message->SetupOKState(GameText(83), GameText(636), [this] { Quit(); });
  } else {
    message->Setup2ButtonState(
        GameText(83), GameText(634), GameText(94), GameText(635), [this] { Quit(); }, [this] { Reconnect(); });
  }
  GUIManager::Instance()->ShowUIPopup(message, false);
}

void CoopMultiplayerManager::Reconnect() {
  m_IsReturning = true;
  // Still connected but out of the room, he can join directly. Otherwise the join waits for the
  // CONNECTED event.
  Network().isConnected() ? Network().JoinRoom(Hub().GetMultiPlayerInfo()->roomPass) : Network().ConnectUsingSettings();
}

void CoopMultiplayerManager::Quit() {
  ClaimReward();
  Hub().OnHome({}, false);
}

void CoopMultiplayerManager::ShowNotice(const std::string& text) {
  // Each notice is a copy of its own, so two members leaving within three seconds don't overwrite
  // each other.
  Object* notice = Object::Copy(*UserDisconnectInfo->GetObject());
  notice->SetActive(true);
  Need<Text>(*notice).Set(text);
  // The notice may be gone before the three seconds are over, hence the Ref and the test.
  After(3, [shown = Ref<Object>(notice)] {
    if (shown) shown->Destroy();
  });
}
