#pragma once

#include <memory>

#include "multiplayer/PhotonGUIManager.h"
#include "ui/base/UICanvas.h"

struct MultiPlayerMatchInfo;
struct RoomMember;

// A seat in the lobby of the shared stages.
class PhotonPlayerNewUI : public PhotonPlayerUI {
 public:
  FIELDS(PhotonPlayerUI, PanelWait, PanelInfo, Avatar, shipIcon, tinyShipIcon, tinyShipIcon2, ReadyObject,
         UnreadyObject, KickPlayerBtn)
  HANDLERS(PhotonPlayerUI, KickPlayer)
  void ClosedSlot(const RoomMember& member, bool canBeRemoved);
  void ActiveSlot(); // nobody sits here
  void KickPlayer();

 private:
  Ref<Object> PanelWait, PanelInfo, ReadyObject, UnreadyObject, KickPlayerBtn;
  Ref<Image> Avatar, shipIcon, tinyShipIcon, tinyShipIcon2;
  int m_Member = 0; // his number in the room
  std::string fbid;
};

// A friend who is online, and can be asked to come.
class UIItemInviteFriend : public Component {
 public:
  FIELDS(Component, imgAvatar, textName, btnSend)
  HANDLERS(Component, send)
  void setup(const std::string& id, const std::string& name);
  void send();

 private:
  Ref<Image> imgAvatar;
  Ref<Text> textName;
  Ref<Button> btnSend;
  std::string fbid;
};

// The lobby of the shared stages. The host's room has the name that his invitation tells, and who knows it comes in.
// When three are there and ready, the room's master starts, and all fly off together.
class PhotonNetworkController : public UICanvas {
 public:
  FIELDS(UICanvas, PhotonSlots, OnlinePanel, OnlineFriendInviteItem, TextNobody, StartGame, BtnShowListFriend,
         ReadyState, RoomCode)
  HANDLERS(UICanvas, CallStarGame, GetReady, ChangeShipFunc, ShowListFriends, CloseListFriend)

  void FirstFrame() override;
  void OnBack() override { Close(); }
  void Close(); // the master's room closes with him

  void GetReady();
  void CallStarGame();
  void ChangeShipFunc();
  void ShowListFriends();
  void CloseListFriend();

 private:
  void OnRoomEvent(const RoomEvent& event);
  void OnMessage(const RoomEvent& event);
  void ConnectToMaster();
  void OnJoinedRoom();
  void PrepareData();
  void SendReady(bool isReady);
  void SetPlayerConnectedUI();
  void Fly();
  void GiveUp(int reason, int title = 1388); // texts

  std::shared_ptr<MultiPlayerMatchInfo> mpmi;
  std::vector<Ref<PhotonPlayerNewUI>> PhotonSlots;
  Ref<Object> OnlinePanel;
  Ref<UIItemInviteFriend> OnlineFriendInviteItem;
  std::vector<Ref<UIItemInviteFriend>> m_OnlineFriends;
  Ref<Button> StartGame, BtnShowListFriend;
  Ref<Text> ReadyState, RoomCode, TextNobody;
  bool autoConnect = true;  // until the room is opened or entered
  bool isTriggered = false; // the invitation is on its way
  bool m_IsOver = false;    // the player has been told why
};
