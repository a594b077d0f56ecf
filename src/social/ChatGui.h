#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Controls.h"
#include "social/PlayerMessageData.h"

class ChatList;
class Tabs;
class UIFriendTab;
class UIItemBlocked;
class UIItemEmoji;
class UIItemFriend;
class UIItemRequest;
class UIPriceButton;

// The chat window. It shows everybody's channel, the friends, the conversation with one of them, or all invitations,
// and sends what the player writes to where he looks. It is there from the start, so that nothing is missed.
class ChatGui : public Component {
 public:
  FIELDS(Component, FBrequire, ConnectingLabel, Indicator, BtnRetry, ChatPanel, Views, UserIdText, TxtStatus,
         IconStatus, PanelStatus, MessageParrent, MessagePrivateParrent, InviteBossTabParent, GlobalChatPanel,
         ChatFriendUIPanel, ChatInputOutPutUIPanel, InviteBossPanel, InputBar, InputFieldChat, BtnSendPublish,
         BtnSendPrivate, PanelEmoji, ItemEmoji, PanelInvite, TxtInvitePrice, Requests, ItemFriendTab, FriendUIItem,
         BlockedItem, TxtNoFriends, FriendNotice)
  HANDLERS(Component, SelectChatTarget, OnBackToFriendList, OnClickSend, OnEnterSend, ActivePanelEmoji,
           ActivePanelInvite, ActivePanelStatus, Reconnect, SetStatus)

  void Created() override;
  void FirstFrame() override;
  void Enabled() override;
  void EachFrame() override;
  void Disabled() override { ClosePanels(); }

  // What the connection tells.
  void ConnectChat(bool isOtherPlayer); // it begins anew
  void OnConnected();
  void OnDisconnected();
  void OnStatusUpdate(const std::string& id, int status);
  void PostNewMessage(const PlayerMessageData& pmd);
  void OnPrivateMessage(const std::string& partner, const PlayerMessageData& pmd, bool isOld);

  void Forget(const std::string& sender);
  void SelectChatTarget(const std::string& id); // "global", "friend", "invite" or a friend's id
  void OnBackToFriendList() { SelectChatTarget("friend"); }
  void CloseChatTab(const std::string& id);
  void OnClickSend();
  void OnEnterSend(); // the return key, or any other way out of the text
  void PostEmoji(int number);
  void ActivePanelEmoji() { Toggle(PanelEmoji); }
  void ActivePanelInvite();
  void ActivePanelStatus() { Toggle(PanelStatus); }
  void Reconnect();
  void SetStatus(int status);

  void UpdateFriendListUI() { m_HasNewFriends = true; } // as soon as somebody looks

 private:
  struct Conversation {
    Ref<ChatList> list;
    Ref<UIFriendTab> tab;
    int unread = 0;
  };
  enum class State { LOGIN, CONNECTING, OFFLINE, CHAT };

  void Show(State state);
  void ClosePanels();
  void Toggle(const Ref<Object>& panel);
  void Send(const std::string& text, bool isEmoji);
  void ShowFriends();
  void ShowUnread();
  void UpdatePVPStatus(const std::string& roomCode);
  Conversation& Converse(const std::string& id);
  std::vector<ChatList*> Lists() const;

  Ref<Object> FBrequire, Indicator, BtnRetry, ChatPanel, PanelStatus, GlobalChatPanel, ChatFriendUIPanel,
      ChatInputOutPutUIPanel, InviteBossPanel, InputBar, BtnSendPrivate, PanelEmoji, PanelInvite, TxtInvitePrice,
      TxtNoFriends, FriendNotice;
  Ref<Text> ConnectingLabel, UserIdText, TxtStatus;
  Ref<UIPriceButton> BtnSendPublish;
  Ref<Image> IconStatus;
  Ref<Tabs> Views;
  Ref<ChatList> MessageParrent, MessagePrivateParrent, InviteBossTabParent;
  Ref<TextInput> InputFieldChat;
  Ref<UIItemEmoji> ItemEmoji;
  std::vector<Ref<UIItemRequest>> Requests; // duels, by their stakes
  Ref<UIFriendTab> ItemFriendTab;
  Ref<UIItemFriend> FriendUIItem;

  std::map<std::string, Conversation> FriendsMessageTabDictionary;
  std::map<std::string, Ref<UIItemFriend>> FriendsListUI;
  Ref<UIItemBlocked> BlockedItem;
  std::vector<Ref<UIItemBlocked>> m_Blocked;
  std::map<std::string, int> m_Status;
  std::string m_Target = "global";
  bool m_HasNewFriends = false, m_HasRequests = false;
};

// An open conversation among the others: its friend's face, and how many messages are unread.
class UIFriendTab : public Component {
 public:
  FIELDS(Component, Avatar, Pointer, ButtonCloseTab, GONewMsg, TxtCount)
  HANDLERS(Component, Open, Close)
  void Setup(const std::string& id);
  void Show(bool isChosen, int unread);
  void Open();
  void Close();

 private:
  std::string fbid;
  Ref<Image> Avatar;
  Ref<Object> Pointer, ButtonCloseTab, GONewMsg; // the first two on the chosen one
  Ref<Text> TxtCount;
};

class UIItemEmoji : public Component {
 public:
  FIELDS(Component, Icon)
  HANDLERS(Component, Post)
  void Setup(int number);
  void Post();

 private:
  int m_Number = 0;
  Ref<Image> Icon;
};
