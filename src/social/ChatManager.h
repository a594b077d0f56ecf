#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Picture.h"
#include "social/PlayerMessageData.h"

class Image;
struct ChatEvent;
enum class RoomMode;

// The game's one connection to the chat. It lives on the hub, follows the player's account, and hands on what it hears
// to the chat screen. A blocked player isn't heard at all.
class ChatManager : public Component {
 public:
  static constexpr int kPublicPrice = 10; // gems
  static constexpr int kOnline = 2;       // of the statuses
  FIELDS(Component, reloadTime, HistoryLengthToFetch)

  void Created() override;
  void EachFrame() override;
  void Destroyed() override;

  void ConnectChat(bool isChangeAccount); // again from the start, or only when there is no connection
  bool IsConnected() const;
  bool IsLoggedIn() const; // only players with an account chat

  // Nothing is sent without a text. A message to everybody costs gems, but for a withdrawn invitation, and is refused
  // to who hasn't got them; one to a single player is free. True when it was sent.
  //   SendPublicMessages("Hello");  SendPublicMessages("@@@@3", true);  SendPublicMessages(text, invitation);
  bool SendPublicMessages(const std::string& message, const MessageExtra& extra = {});
  bool SendPrivateMessages(const std::string& message, const std::string& playerID, const MessageExtra& extra = {});
  PlayerMessageData GeneratePMD(const std::string& message, const MessageExtra& extra) const;

  // A player's next text or emoji to everybody has to wait for some seconds.
  bool isAbleChat() const { return ableChat; }
  void ResetTimer() { ableChat = false; }
  void ShowPopupWait();

  // Open a room for an invitation, which is sent as soon as the player is in it: to everybody, or to the friend whose
  // conversation is open.
  void GoPVP(const PlayerInvitePVP& invitation);
  void GoCoop(const PlayerInviteCOOP& invitation);
  // Go into the room of an invitation, from wherever the player is.
  void EnterDuel(const PlayerInvitePVP& invitation, RoomMode mode);
  void EnterCoop(const std::string& roomCode, bool isHost);
  // Take an invitation back, where it was sent.
  void PostPVPRoomExpired(const std::string& roomCode);
  void PostCOOPRoomExpired(const std::string& roomCode);

  // The pictures of players that were loaded in this run. ShowAvatar loads one that isn't there.
  void AddAvatarDic(const std::string& id, const Picture& sprite) { TemporaryAvatarDictionary[id] = sprite; }
  Picture GetSprite(const std::string& id) const;
  void ShowAvatar(const Ref<Image>& image, const std::string& id);

  void Block(const std::string& id, const std::string& name); // with all that he has written
  void Unblock(const std::string& id);
  static std::string BlockedName(const std::string& id); // his id on a device that doesn't know it
  void UpdateFriends();                                  // whose status is reported
  std::vector<std::string> listFriendOnline;

 private:
  void Hear(const ChatEvent& event);
  void OnMessage(const ChatEvent& event);
  void OnStatusUpdate(const std::string& id, int status);
  void OnAutoCreatePVPDone();
  void OnJoinedCOOP();
  void OnRoomExpired();
  bool Announce(const std::string& text, const MessageExtra& invitation);

  std::string ChatID; // the account that is connected, or that asked to be
  std::map<std::string, Picture> TemporaryAvatarDictionary;
  int HistoryLengthToFetch = 50;
  double reloadTime = 5, remainning = 5;
  bool ableChat = true, m_IsConnecting = false;
};
