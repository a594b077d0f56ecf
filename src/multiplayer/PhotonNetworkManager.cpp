/*
 * Passes the screens' wishes on to the one RoomsPort and its news back: operations return nothing,
 * and what the port reports arrives in Hear, which raises Happened for the listeners. A connection
 * has to come first, and the port's state decides what a call may do. A random search starts with
 * JoinRandomRoom; after a failure the caller turns to CreateRoomAfterJoinRandomFailed, and
 * arenaIndexer keeps the place in the search between these calls. Members are read anew from the
 * port at each question, so no answer about master or opponent is stored here.
 */
#include "multiplayer/PhotonNetworkManager.h"

#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/ArenaPlayerData.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UICanvas.h"
#include "ui/base/UIID.h"

REGISTER(PhotonNetworkManager)

namespace {

using RoomsState = RoomsPort::State;

constexpr const char* kVersion = "1.20"; // only games of one version meet
constexpr int kFriendSeconds = 10, kCoopSeconds = 20, kWhileThereIsPlace = -1;

RoomsPort& Rooms() { return RoomsPort::Get(); }

// Players with different stakes meet: each pays and wins his own.
Data DuelProperties(const std::string& combatPower) {
  // The search and the new room both use this table, so they agree on its values. The stake is a
  // fixed 2000 and therefore never keeps two players apart.
  return Data::Table{{"BettingAmount", 2000}, {"GameStarted", false}, {"CombatPower", combatPower}};
}
Data ArenaProperties(const std::string& window) { return Data::Table{{"CombatPower", window}}; }

RoomOptions Hidden(const std::string& name, int maxPlayer, int seconds) {
  return {.name = name, .maxPlayers = maxPlayer, .secondsToRejoin = seconds, .isListed = false};
}

}

void PhotonNetworkManager::Created() {
  SetInstance(this);
  GetObject()->KeepAcrossScenes();
}

// The port's Disconnect ends the connection, unlike this class's own Disconnect, which only leaves
// the room.
void PhotonNetworkManager::AppQuit() {
  if (IsInRoom()) Rooms().Disconnect();
}

// Anything but OFFLINE counts, a lobby or a room too. True doesn't mean that JoinRoom will act, as
// that needs exactly CONNECTED.
bool PhotonNetworkManager::isConnected() const { return Rooms().GetState() != RoomsState::OFFLINE; }
bool PhotonNetworkManager::IsInRoom() const { return Rooms().GetState() == RoomsState::IN_ROOM; }
bool PhotonNetworkManager::IsJoinedLobby() const { return Rooms().GetState() == RoomsState::IN_LOBBY; }

void PhotonNetworkManager::ConnectUsingSettings() {
  if (isConnected()) return;
  // The Ref is tested at each event, and an empty one drops the event.
  Rooms().Connect(kVersion, Profile().m_FacebookID, [self = Ref<PhotonNetworkManager>(this)](const RoomEvent& event) {
    if (self) self->Hear(event);
  });
}

// The screen before a level that waits for the lobby gets into it.
void PhotonNetworkManager::Hear(const RoomEvent& event) {
  // The lobby is asked for before the event is passed on, so the request is already out when
  // listeners hear CONNECTED. The popup is tested first because none may be open.
  if (event.kind == RoomEvent::Kind::CONNECTED && Hub().GetScenename() == "MainMenu" &&
      GUIManager::Instance()->GetCurrentPopup() && GUIManager::Instance()->GetCurrentPopup()->ID() == UIID::MAP_DETAILS)
    JoinLobby();
  Happened.Raise(event);
}

// When offline this only connects; the lobby then follows through Hear, if the map details are
// open in the main menu.
void PhotonNetworkManager::ReconnectToPhotonServer() { isConnected() ? JoinLobby() : ConnectUsingSettings(); }
void PhotonNetworkManager::JoinLobby() { Rooms().JoinLobby(kBossLobby); }
void PhotonNetworkManager::LeaveLobby() { Rooms().LeaveLobby(); }

void PhotonNetworkManager::JoinRandomRoom(int maxPlayer, const std::string& combatPower, bool isArena) {
  // Each new search begins at the first window, wherever the last one stopped. For an arena,
  // combatPower is ignored.
  arenaIndexer = 0;
  Rooms().JoinRandom(
      maxPlayer, isArena ? ArenaProperties(ArenaPlayerData::GetCustomOption().front()) : DuelProperties(combatPower));
}

void PhotonNetworkManager::CreateRoomAfterJoinRandomFailed(int maxPlayer, const std::string& combatPower,
                                                           bool isArena) {
  const std::vector<std::string> windows = ArenaPlayerData::GetCustomOption();
  // With three windows, the first failure tries index 1, the second index 2, and the third opens a
  // room. isArena is tested first, so a duel never moves the index and opens its room at once.
  if (isArena && ++arenaIndexer < int(windows.size()))
    return Rooms().JoinRandom(maxPlayer, ArenaProperties(windows[size_t(arenaIndexer)]));
  arenaIndexer = 0;
  const Data properties = isArena ? ArenaProperties(ArenaPlayerData::myTarget()) : DuelProperties(combatPower);
  Log::Info("Create game with info :" + properties.Write());
  // The listed keys are those that DuelProperties fills; an arena search asks for CombatPower
  // alone.
  Rooms().Create({.maxPlayers = maxPlayer,
                  .secondsToRejoin = isArena ? kFriendSeconds : kWhileThereIsPlace,
                  .isShared = true,
                  .properties = properties,
                  .listedProperties = {"BettingAmount", "GameStarted", "CombatPower"}});
}

void PhotonNetworkManager::CreateRoom(const std::string& roomName, int maxPlayer) {
  Rooms().Create(Hidden(roomName, maxPlayer, kFriendSeconds));
}
void PhotonNetworkManager::CreateRoomCoop(const std::string& roomName, int maxPlayer) {
  Rooms().Create(Hidden(roomName, maxPlayer, kCoopSeconds));
}
void PhotonNetworkManager::JoinRoom(const std::string& roomName) {
  // In any other state the call is dropped without an event, so the caller must have left its
  // lobby or room before.
  if (Rooms().GetState() == RoomsState::CONNECTED) Rooms().Join(roomName);
}

void PhotonNetworkManager::Disconnect() { Rooms().Leave(true); }

void PhotonNetworkManager::RaiseEvent(RoomEventCode eventCode, const Data& content, bool isToAll) {
  Log::Info("Event raised = " + std::to_string(int(eventCode)));
  Rooms().Send(int(eventCode), content, isToAll);
}

// Hear raises events unfiltered, so a listener has to ask this before it obeys one. A new code
// that only the master or operator may send needs its own case, or the default accepts it from
// anyone.
bool PhotonNetworkManager::IsTrusted(const RoomEvent& event) {
  switch (RoomEventCode(event.code)) {
    case RoomEventCode::START_GAME:
    case RoomEventCode::KICK:
    case RoomEventCode::ROOM_CLOSED: return event.isFromMaster;
    case RoomEventCode::BOSS_DEAD:
    case RoomEventCode::BOSS_GIFT: return event.isFromOperator;
    default: return true;
  }
}

std::vector<RoomMember> PhotonNetworkManager::ActiveMembers() {
  std::vector<RoomMember> members = Rooms().Members();
  std::erase_if(members, [](const RoomMember& member) { return !member.isActive; });
  return members;
}

std::optional<RoomMember> PhotonNetworkManager::FirstOther() {
  for (const RoomMember& member : ActiveMembers())
    if (!member.isLocal) return member;
  return std::nullopt;
}

// A master who is no longer active isn't found, and until another is named IsMaster is false for
// everyone.
std::optional<RoomMember> PhotonNetworkManager::Master() {
  for (const RoomMember& member : ActiveMembers())
    if (member.isMaster) return member;
  return std::nullopt;
}

bool PhotonNetworkManager::IsMaster() {
  const auto master = Master();
  return master && master->isLocal;
}
