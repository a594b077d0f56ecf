/*
 * Gathers three players in a cooperative room and sends them into the match together. FirstFrame
 * publishes the own record and connects; ConnectToMaster then creates the room for the holder of
 * the key or joins it by its pass. Readiness travels in each player's record, and
 * SetPlayerConnectedUI redraws the slots from those records on a timer and on room events. When
 * all are ready the master raises START_GAME, and each client that receives it runs Fly. GiveUp
 * ends a failed attempt with a reason, Close a deliberate one.
 */
#include "multiplayer/PhotonNetworkController.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "data/PartType.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "profile/PlayMode.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "social/ChatManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(PhotonPlayerNewUI)
REGISTER(UIItemInviteFriend)
REGISTER(PhotonNetworkController)

namespace {

constexpr size_t kPlayers = 3;
constexpr double kPatience = 20; // seconds that the way into the room may take

// This player in front.
std::vector<RoomMember> Members() {
  // The partition is stable, so the others keep their order behind the local player.
  // SetPlayerConnectedUI relies on index 0 being himself when it decides who can be removed.
  std::vector<RoomMember> members = PhotonNetworkManager::ActiveMembers();
  std::ranges::stable_partition(members, &RoomMember::isLocal);
  return members;
}

// A room of two is not enough, even if both are ready.
bool AllReady(const std::vector<RoomMember>& members) {
  return members.size() == kPlayers &&
         std::ranges::all_of(members, [](const RoomMember& member) { return PhotonPlayerExtension::Of(member).ready; });
}

}

// Called at least twice a second for a taken slot, so the avatar is asked for only when the id
// differs from the one shown.
void PhotonPlayerNewUI::ClosedSlot(const RoomMember& member, bool canBeRemoved) {
  const PhotonPlayerData player = PhotonPlayerExtension::Of(member);
  // Kept for KickPlayer, which removes by this number but addresses its message by fbid.
  m_Member = member.number;
  if (std::exchange(fbid, player.fbId) != player.fbId) {
    Avatar->SetPicture({}); // of the one before
    Hub().chatManager->ShowAvatar(Avatar, fbid);
  }
  PanelWait->SetActive(false);
  PanelInfo->SetActive(true);
  PhotonPlayerUI::Show(&player);
  // Without a picture for the ship the icon keeps the one it had.
  if (const Picture ship = PhotonPlayerExtension::MainShip(player)) shipIcon->SetPicture(ship);
  if (const Picture ship = PhotonPlayerExtension::SubShip(player))
    for (const auto& icon : {tinyShipIcon, tinyShipIcon2}) icon->SetPicture(ship);
  ReadyObject->SetActive(player.ready);
  UnreadyObject->SetActive(!player.ready);
  KickPlayerBtn->SetActive(canBeRemoved);
}

void PhotonPlayerNewUI::ActiveSlot() {
  // Forgetting the id makes ClosedSlot load the avatar again, even if the same player comes back
  // to this slot.
  fbid.clear();
  PanelWait->SetActive(true);
  PanelInfo->SetActive(false);
}

// He hears of it before his place is gone.
void PhotonPlayerNewUI::KickPlayer() {
  // The message carries the id, and OnMessage on the other side compares it with its own, so the
  // remaining players stay.
  Network().RaiseEvent(RoomEventCode::KICK, fbid, true);
  RoomsPort::Get().Remove(m_Member);
}

void UIItemInviteFriend::setup(const std::string& id, const std::string& name) {
  fbid = id;
  textName->Set(name);
  // send turns the button off against a second invitation; setting up the row makes it usable
  // again.
  btnSend->IsInteractable = true;
  Hub().chatManager->ShowAvatar(imgAvatar, id);
}

void UIItemInviteFriend::send() {
  btnSend->IsInteractable = false;
  if (const auto& invitation = Hub().currentRequestCoop)
    Hub().chatManager->SendPrivateMessages(PlayerMessageData::kInvitation, fbid, *invitation);
}

void PhotonNetworkController::FirstFrame() {
  if (Profile().GetCurrentPlayMode() != PlayMode::PM_COOP) return; // it is only looked at
  // Comes first, as the room's pass and the key are read from it below and in ConnectToMaster.
  mpmi = Hub().GetMultiPlayerInfo();
  SoundManager::PlayMenuBG();
  EventManager::StartListening("CoopUpdateShip", this, &PhotonNetworkController::PrepareData);
  Network().Happened.Listen(this, &PhotonNetworkController::OnRoomEvent);
  RoomCode->Set(GameText(1558) + " " + mpmi->roomPass);
  BtnShowListFriend->SetActive(mpmi->isKey);
  ProfileManager::Instance()->InitialPhotonData(); // an earlier match may have left keys
  // Before connecting, so that the ship is in the own record by the time the others can see it.
  PrepareData();
  ConnectToMaster();
  // Redraws twice a second besides the events, so a change that came without one shows within half
  // a second.
  Every(0.5, 0.5, [this] { SetPlayerConnectedUI(); });
  // Covers the whole way, connecting and entering together. If another failure was reported
  // earlier, GiveUp ignores this one.
  After(kPatience, [this] {
    if (!Network().IsInRoom()) GiveUp(368);
  });
}

// Takes two calls: without a connection it only asks for one, and the CONNECTED event calls it
// again to enter the room. autoConnect is used up on the way, so a later CONNECTED doesn't create
// or join a second time.
void PhotonNetworkController::ConnectToMaster() {
  if (!Network().isConnected()) return Network().ConnectUsingSettings();
  if (!std::exchange(autoConnect, false)) return;
  Network().LeaveLobby();
  if (!mpmi->isKey) return Network().JoinRoom(mpmi->roomPass);
  Network().CreateRoomCoop(mpmi->roomPass, kPlayers);
  // The holder of the key counts as ready from the start; guests have to say so with GetReady.
  SendReady(true);
}

// Who and with what this player flies.
void PhotonNetworkController::PrepareData() {
  PhotonPlayerExtension::FillShipRecord(Own(), Profile().GetUsingPartID(PartType::MAIN),
                                        Profile().GetUsingPartID(PartType::SUB));
  PhotonPlayerExtension::UpdatePlayerData();
}

void PhotonNetworkController::SendReady(bool isReady) {
  Own().ready = isReady;
  PhotonPlayerExtension::UpdatePlayerData();
  // Redrawn at once, without waiting for the timer or an event.
  SetPlayerConnectedUI();
}

void PhotonNetworkController::GetReady() { SendReady(!Own().ready); }

void PhotonNetworkController::OnRoomEvent(const RoomEvent& event) {
  using Kind = RoomEvent::Kind;
  // GiveUp sets m_IsOver before it disconnects, so the events of that disconnection don't raise
  // another message. During a change of scene they are ignored as well.
  if (m_IsOver || Hub().IsChangingScene()) return;
  switch (event.kind) {
    case Kind::CONNECTED: return ConnectToMaster();
    case Kind::ROOM_JOINED: return OnJoinedRoom();
    case Kind::CREATE_FAILED: return GiveUp(352);
    case Kind::JOIN_FAILED: return GiveUp(324);
    case Kind::ROOM_LEFT: return GiveUp(636);
    case Kind::CONNECT_FAILED:
    case Kind::DISCONNECTED: return GiveUp(368);
    case Kind::MESSAGE: return OnMessage(event);
    default: return SetPlayerConnectedUI();
  }
}

void PhotonNetworkController::OnMessage(const RoomEvent& event) {
  if (!PhotonNetworkManager::IsTrusted(event) || Profile().GetCurrentPlayMode() != PlayMode::PM_COOP) return;
  const std::string& own = Profile().m_FacebookID;
  switch (RoomEventCode(event.code)) {
    // The master flies on this message too; CallStarGame only sends it.
    case RoomEventCode::START_GAME: return Fly();
    case RoomEventCode::ROOM_CLOSED: return GiveUp(636);
    case RoomEventCode::KICK:
      // An own id that is empty or "-1" never matches, whatever the message holds.
      if (!own.empty() && own != "-1" && event.content.Text() == own) GiveUp(1556, 2000);
      return;
    default: return;
  }
}

void PhotonNetworkController::OnJoinedRoom() {
  // Counts the player himself, so the third to enter gets 2.
  Own().slotOrder = int(PhotonNetworkManager::ActiveMembers().size()) - 1;
  PhotonPlayerExtension::UpdatePlayerData();
  // Only for the key's holder, and not again if he enters anew.
  if (mpmi->isKey && !std::exchange(isTriggered, true)) EventManager::TriggerEvent("OnJoinedCOOP");
  SetPlayerConnectedUI();
}

// Without a room the list is empty: all slots wait and the start button is off.
void PhotonNetworkController::SetPlayerConnectedUI() {
  const std::vector<RoomMember> members = Network().IsInRoom() ? Members() : std::vector<RoomMember>();
  const bool isMaster = PhotonNetworkManager::IsMaster();
  for (size_t i = 0; i < PhotonSlots.size(); ++i)
    i < members.size() ? PhotonSlots[i]->ClosedSlot(members[i], isMaster && i > 0) : PhotonSlots[i]->ActiveSlot();
  ReadyState->Set(GameText(Own().ready ? 63 : 347));
  BtnShowListFriend->IsInteractable = members.size() < kPlayers;
  StartGame->SetActive(isMaster);
  StartGame->IsInteractable = AllReady(members);
}

void PhotonNetworkController::CallStarGame() {
  // Asked again at the click, because someone may have withdrawn or left since the last redraw.
  if (AllReady(Members())) Network().RaiseEvent(RoomEventCode::START_GAME, "startGame", true);
}

void PhotonNetworkController::Fly() {
  // The list is rebuilt with everyone present, the local player included, and has to be complete
  // before the change of scene.
  Hub().listCoop.clear();
  for (const RoomMember& member : PhotonNetworkManager::ActiveMembers()) {
    const PhotonPlayerData player = PhotonPlayerExtension::Of(member);
    Hub().listCoop.push_back({.fbid = player.fbId, .playerName = player.pvp_name});
  }
  Log::Info("List coop player = " + std::to_string(Hub().listCoop.size()));
  Hub().GotoCoopMatch();
}

// Whoever can't stay learns why, and goes home.
void PhotonNetworkController::GiveUp(int reason, int title) {
  // The first reason wins, and later ones are dropped. The way home is taken when the message is
  // closed.
  if (std::exchange(m_IsOver, true)) return;
  Network().Disconnect();
  GUIManager::Instance()->ShowErrorMessage(GameText(title), GameText(reason), [] { Hub().OnHome({}, false); });
}

void PhotonNetworkController::Close() {
  // Sent before disconnecting, while the room can still be reached. The others then give up with
  // their own message; a guest who closes just leaves.
  if (PhotonNetworkManager::IsMaster()) Network().RaiseEvent(RoomEventCode::ROOM_CLOSED, "cancel", true);
  Network().Disconnect();
  Hub().OnHome({}, false);
}

void PhotonNetworkController::ChangeShipFunc() { OpenPopup(UIID::RESELECT, {}, false); }

void PhotonNetworkController::ShowListFriends() {
  // A copy, so taking out those already in the room leaves the chat's own list as it is.
  std::vector<std::string> friends = Hub().chatManager->listFriendOnline;
  for (const RoomMember& member : PhotonNetworkManager::ActiveMembers())
    std::erase(friends, PhotonPlayerExtension::Of(member).fbId);
  OnlinePanel->SetActive(true);
  TextNobody->SetActive(friends.empty());
  // The lambda refers to the local list, so the rows have to be filled before this method returns.
  FillList(m_OnlineFriends, OnlineFriendInviteItem, friends.size(), [&friends](UIItemInviteFriend& row, int i) {
    row.setup(friends[size_t(i)], Profile().GetFriendNameByID(friends[size_t(i)]));
  });
}

void PhotonNetworkController::CloseListFriend() { OnlinePanel->SetActive(false); }
