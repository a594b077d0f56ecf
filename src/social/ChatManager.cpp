/*
 * Keeps the chat connection in step with the player's account and carries messages both ways.
 * EachFrame notices a changed account and ConnectChat starts over; the port's events then arrive
 * in Hear, which passes them to ChatGui once unreadable and blocked messages are dropped. Outgoing
 * text and invitations are wrapped by GeneratePMD and sent to the global channel for gems, or
 * privately for nothing. An invitation is first stored in the hub while the room is entered, and
 * is announced when the event for that room comes in.
 */
#include "social/ChatManager.h"

#include "core/BigNumber.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/HubRecords.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/AnalyticsManager.h"
#include "online/ports/ChatPort.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "social/ChatGui.h"
#include "ui/base/GUIManager.h"
#include "ui/base/Price.h"
#include "ui/base/UIID.h"

REGISTER(ChatManager)

namespace {

constexpr double kRetrySeconds = 60;
constexpr size_t kMostInvitations = 100;
const std::string kBlockedName = "blocked_"; // the settings that keep the names of those whom the player has blocked

}

void ChatManager::Created() {
  Hub().chatManager = this;
  EventManager::StartListening("OnAutoCreatePVPDone", this, &ChatManager::OnAutoCreatePVPDone);
  EventManager::StartListening("OnJoinedCOOP", this, &ChatManager::OnJoinedCOOP);
  EventManager::StartListening("PVPRoomExpired", this, &ChatManager::OnRoomExpired);
  EventManager::StartListening("UpdateFriendListUI", this, &ChatManager::UpdateFriends);
  Every(kRetrySeconds, kRetrySeconds, [this] {
    // Harmless while the chat is connected or connecting, since ConnectChat(false) then returns at
    // once.
    if (IsLoggedIn()) ConnectChat(false);
  });
}

void ChatManager::Destroyed() { ChatPort::Get().Disconnect(); }

void ChatManager::EachFrame() {
  // ConnectChat stores the new id, so a change of account leads to one new connection and not to
  // one in every frame.
  if (ChatID != Profile().m_FacebookID) ConnectChat(true);
  if (ableChat) return;
  remainning -= Time::Delta;
  if (remainning > 0) return;
  ableChat = true;
  // Filled up again for the next wait; the countdown stands still as long as ableChat is true.
  remainning = reloadTime;
}

bool ChatManager::IsConnected() const { return ChatPort::Get().IsConnected(); }
// An id of "-1" counts as no account, just like an empty one.
bool ChatManager::IsLoggedIn() const { return !ChatID.empty() && ChatID != "-1"; }

void ChatManager::ConnectChat(bool isChangeAccount) {
  if (!isChangeAccount && (IsConnected() || m_IsConnecting)) return;
  ChatPort::Get().Disconnect();
  listFriendOnline.clear();
  // The exchange gives back the old id for the comparison and already stores the new one. It has
  // to come before the window is told, because ChatGui asks IsLoggedIn to choose between
  // connecting and login.
  const bool isOtherPlayer = std::exchange(ChatID, Profile().m_FacebookID) != Profile().m_FacebookID;
  if (Hub().chatGui) Hub().chatGui->ConnectChat(isOtherPlayer);
  m_IsConnecting = IsLoggedIn();
  if (!m_IsConnecting) return;
  // The port may still call after this object is gone, so the callback holds a Ref and tests it.
  ChatPort::Get().Connect(ChatID, [self = Ref<ChatManager>(this)](const ChatEvent& event) {
    if (self) self->Hear(event);
  });
}

void ChatManager::Hear(const ChatEvent& event) {
  switch (event.kind) {
    case ChatEvent::Kind::CONNECTED:
      m_IsConnecting = false;
      ChatPort::Get().Subscribe(::GameData::GlobalChatChannel, HistoryLengthToFetch);
      ChatPort::Get().SetStatus(kOnline);
      // The port gets the friends with each new connection, and again whenever
      // "UpdateFriendListUI" is triggered.
      UpdateFriends();
      if (Hub().chatGui) Hub().chatGui->OnConnected();
      break;
    case ChatEvent::Kind::DISCONNECTED:
      m_IsConnecting = false;
      if (Hub().chatGui) Hub().chatGui->OnDisconnected();
      break;
    case ChatEvent::Kind::MESSAGE:
    case ChatEvent::Kind::PRIVATE_MESSAGE: OnMessage(event); break;
    case ChatEvent::Kind::STATUS: OnStatusUpdate(event.sender, event.status); break;
    case ChatEvent::Kind::SUBSCRIBED: break;
  }
}

void ChatManager::OnMessage(const ChatEvent& event) {
  const auto message = PlayerMessageData::Read(event.content, event.sender, event.name);
  // Applies to public and private messages alike, before anything is stored or shown.
  if (!message || Profile().CheckFriendBlocked(event.sender)) return;
  ChatGui* screen = Hub().chatGui.Get();
  if (event.kind == ChatEvent::Kind::PRIVATE_MESSAGE) {
    // Strangers can't write to a player.
    if (screen && Profile().CheckFriendExist(event.channel))
      screen->OnPrivateMessage(event.channel, *message, event.isOld);
    return;
  }
  if (message->plrRequestCOOP && !message->IsWithdrawal()) {
    std::vector<PlayerMessageData>& invitations = Hub().listInviteBoss;
    invitations.push_back(*message);
    // The 101st invitation pushes out the oldest, at the front, so the latest hundred remain.
    if (invitations.size() > kMostInvitations) invitations.erase(invitations.begin());
  }
  if (screen) screen->PostNewMessage(*message);
}

void ChatManager::OnStatusUpdate(const std::string& id, int status) {
  if (Hub().chatGui) Hub().chatGui->OnStatusUpdate(id, status);
  // Erased first in every case: an id can't stand in the list twice, and whoever is no longer
  // online drops out.
  std::erase(listFriendOnline, id);
  if (status == kOnline) listFriendOnline.push_back(id);
}

void ChatManager::Block(const std::string& id, const std::string& name) {
  Profile().AddBlock(id);
  Settings::SetText(kBlockedName + id, name);
  // Messages already received are removed as well: the stored invitations here, the rows through
  // Forget. The event at the end makes ChatGui rebuild its friend list and gives the port the
  // friends anew.
  std::erase_if(Hub().listInviteBoss, [&id](const PlayerMessageData& message) { return message.fbid == id; });
  if (Hub().chatGui) Hub().chatGui->Forget(id);
  EventManager::TriggerEvent("UpdateFriendListUI");
}

void ChatManager::Unblock(const std::string& id) {
  std::erase(Profile().m_PlayerBlocked, id);
  Settings::Delete(kBlockedName + id);
  EventManager::TriggerEvent("UpdateFriendListUI");
}

std::string ChatManager::BlockedName(const std::string& id) { return Settings::GetText(kBlockedName + id, id); }

void ChatManager::UpdateFriends() { ChatPort::Get().SetFriends(Profile().GetFriendIDs()); }

PlayerMessageData ChatManager::GeneratePMD(const std::string& message, const MessageExtra& extra) const {
  PlayerMessageData data{.fbid = ChatID,
                         .plrName = ProfileManager::Instance()->GetPublishedName(),
                         .plrMessage = message,
                         .msgTime = Clock::Utc().Text(),
                         .up = GetSharableUserProfile()};
  // The type held in extra decides the kind of message: a bool means plain text or an emoji, and
  // an invitation brings its own data.
  if (const auto* isEmoji = std::get_if<bool>(&extra)) {
    data.type = *isEmoji ? CommandInviteType::NORMAL_EMOJI : CommandInviteType::NORMAL_TXT;
  } else if (const auto* duel = std::get_if<PlayerInvitePVP>(&extra)) {
    data.type = CommandInviteType::INVITE_PVP;
    data.plrRequestPVP = *duel;
  } else {
    data.type = CommandInviteType::INVITE_COOP;
    // Whatever is neither a bool nor a duel must be a coop invitation here. A further type in
    // MessageExtra needs its own branch above, or std::get throws.
    data.plrRequestCOOP = std::get<PlayerInviteCOOP>(extra);
  }
  return data;
}

bool ChatManager::SendPublicMessages(const std::string& message, const MessageExtra& extra) {
  // Checked before paying, so an empty text or a lost connection costs nothing.
  if (message.empty() || !IsConnected()) return false;
  const PlayerMessageData data = GeneratePMD(message, extra);
  // Taking an invitation back is free, so a player without gems can still do it.
  const int price = data.IsWithdrawal() ? 0 : kPublicPrice;
  if (price > 0 && !Pay({Item::GEM, price}, CONSUME_CHANNEL::NONE)) return false;
  // The price is captured by value, as the callback can run after this method has returned, and it
  // gives back exactly what was paid. The true returned below means paid and handed over, not
  // delivered.
  ChatPort::Get().Publish(::GameData::GlobalChatChannel, data.ToJsonString(), [price] {
    if (price > 0) ProfileManager::Instance()->AddGem(price, CURRENCY_CHANNEL::NONE, true); // nobody has read it
  });
  return true;
}

bool ChatManager::SendPrivateMessages(const std::string& message, const std::string& playerID,
                                      const MessageExtra& extra) {
  if (message.empty() || playerID.empty() || !IsConnected()) return false;
  ChatPort::Get().SendPrivate(playerID, GeneratePMD(message, extra).ToJsonString());
  return true;
}

void ChatManager::ShowPopupWait() {
  // The cast cuts off the fraction: 4.7 seconds left are shown as 4.
  GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(624) + " " + std::to_string(int(remainning)) + "s!");
}

void ChatManager::GoPVP(const PlayerInvitePVP& invitation) {
  // Stored before the room is made, because OnAutoCreatePVPDone reads it from the hub to announce
  // the invitation.
  Hub().currentRequestPVP = std::make_shared<PlayerInvitePVP>(invitation);
  EnterDuel(invitation, RoomMode::AUTO_CREATE);
}

void ChatManager::GoCoop(const PlayerInviteCOOP& invitation) {
  Hub().currentRequestCoop = std::make_shared<PlayerInviteCOOP>(invitation);
  EnterCoop(invitation.roomCode, true);
}

// The lobby of the duels is a part of the main menu.
void ChatManager::EnterDuel(const PlayerInvitePVP& invitation, RoomMode mode) {
  PhotonNetworkManager::Instance()->Disconnect();
  Profile().SetPlayMode(PlayMode::PM_PVP);
  Hub().pvpNextMatch = std::make_shared<PvPNextMatch>(
      PvPNextMatch{2, invitation.betAmount, invitation.isGem ? BettingMode::DIAMOND : BettingMode::GOLD,
                   PhotonGameMode::PVP_Friend, invitation.roomCode});
  // May run later, after a change of scene, so it copies the mode and reads the match from the hub
  // instead of referring to anything local.
  const auto enter = [mode] {
    GUIManager::Instance()->ShowUIInPanelInvite(UIID::PANEL_MAIN_MENU, mode, *Hub().pvpNextMatch);
  };
  Hub().GetScenename() == "MainMenu" ? enter() : Hub().OnHome(enter);
}

void ChatManager::EnterCoop(const std::string& roomCode, bool isHost) {
  PhotonNetworkManager::Instance()->Disconnect();
  Hub().SetupMultiMatch(std::make_shared<MultiPlayerMatchInfo>(
      MultiPlayerMatchInfo{.type = MultiPlayerType::COOP_3, .isKey = isHost, .roomPass = roomCode, .maxPlayer = 3}));
  Hub().GotoMultiplayerMatch();
}

void ChatManager::OnAutoCreatePVPDone() {
  // Without a stored invitation nothing is announced. The request stays in the hub afterwards,
  // because OnRoomExpired needs its room code.
  if (Hub().currentRequestPVP && Announce(PlayerMessageData::kInvitation, *Hub().currentRequestPVP))
    AnalyticsManager::LogMessageChatCommit(1);
}
void ChatManager::OnJoinedCOOP() {
  if (Hub().currentRequestCoop && Announce(PlayerMessageData::kInvitation, *Hub().currentRequestCoop))
    AnalyticsManager::LogMessageChatCommit(2);
}
void ChatManager::OnRoomExpired() {
  // Takes the request out of the hub, so a second expiry finds none and posts nothing.
  if (const auto left = std::exchange(Hub().currentRequestPVP, nullptr)) PostPVPRoomExpired(left->roomCode);
}

void ChatManager::PostPVPRoomExpired(const std::string& roomCode) {
  const int power = Profile().GetCombatPower().ToInt();
  // ChatGui finds the rows of a withdrawn duel by the room code alone, so it has to be the code
  // that was announced.
  Announce(PlayerMessageData::kWithdrawal, PlayerInvitePVP{{roomCode, PlayerInviteBase::kWithdrawn, power}, 1, false});
}
void ChatManager::PostCOOPRoomExpired(const std::string& roomCode) {
  const int power = Profile().GetCombatPower().ToInt();
  Announce(PlayerMessageData::kWithdrawal,
           PlayerInviteCOOP{{roomCode, PlayerInviteBase::kWithdrawn, power}, 1, 3, ChatID});
}

bool ChatManager::Announce(const std::string& text, const MessageExtra& invitation) {
  // The destination is what the player looks at when the announcement is made, which may differ
  // from where he was when he set out. The friend list and the invitations count as global.
  return Hub().isGlobalTab ? SendPublicMessages(text, invitation)
                           : SendPrivateMessages(text, Hub().GetCurrentFriendTab(), invitation);
}

Picture ChatManager::GetSprite(const std::string& id) const {
  const auto found = TemporaryAvatarDictionary.find(id);
  return found == TemporaryAvatarDictionary.end() ? Picture() : found->second;
}

void ChatManager::ShowAvatar(const Ref<Image>& image, const std::string& id) {
  // A known face is set at once. Otherwise it is fetched and also kept, so that the next request
  // for the same id needn't fetch it again.
  if (const Picture known = GetSprite(id)) return image->SetPicture(known);
  Hub().GetProfilePictureById(id, image, [self = Ref<ChatManager>(this), id](const Picture& picture) {
    if (self && picture) self->AddAvatarDic(id, picture);
  });
}
