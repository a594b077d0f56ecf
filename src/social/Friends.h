#pragma once

#include <functional>
#include <vector>

#include "engine/Controls.h"
#include "online/QuillorClient.h"

struct PlayerFriend;

// 0 is offline, 1 invisible, 2 online; up to 6 he is there, but somehow busy.
inline bool IsThere(int status) { return status > 1 && status <= 6; }
void ShowStatus(const Ref<Image>& icon, const Ref<Text>& label, int status);

// A friend in the chat window. A tap opens the conversation.
class UIItemFriend : public Component {
 public:
  FIELDS(Component, ImgAvatar, TxtPlayerName, TxtLastMessage, IconStatus, TxtStatus, GONewMsg, TxtCount)
  HANDLERS(Component, SelectFriend, DelFriend)
  void Setup(const PlayerFriend& pf, int status, const std::string& lastMessage);
  void ShowUnread(int count);
  void SelectFriend();
  void DelFriend();

 private:
  std::string fbid;
  Ref<Image> ImgAvatar, IconStatus;
  Ref<Text> TxtPlayerName, TxtLastMessage, TxtStatus, TxtCount;
  Ref<Object> GONewMsg;
};

class UIItemFriendRequest;

// Who wants to be the player's friend. It asks whenever it is shown.
class FriendRequestManager : public Component {
 public:
  FIELDS(Component, m_Request)
  // Those that still wait for an answer.
  static void Fetch(std::function<void(const std::vector<FriendRequest>&)> onFetched);
  void Enabled() override;
  void Disabled() override;

 private:
  void Show(const std::vector<FriendRequest>& requests);
  Ref<UIItemFriendRequest> m_Request;
  std::vector<Ref<UIItemFriendRequest>> m_Requests;
  int m_Times = 0; // that it was shown: only the last answer counts
};

class UIItemFriendRequest : public Component {
 public:
  FIELDS(Component, ImgAvatar, TxtPlayerName)
  HANDLERS(Component, DoAccept, DoDecline, DoBlock)
  void Setup(const FriendRequest& frdReq);
  void DoAccept();
  void DoDecline();
  void DoBlock();

 private:
  FriendRequest m_Request;
  Ref<Image> ImgAvatar;
  Ref<Text> TxtPlayerName;
};

// One who was blocked, and may be heard again.
class UIItemBlocked : public Component {
 public:
  FIELDS(Component, ImgAvatar, TxtPlayerName)
  HANDLERS(Component, Unblock)
  void Setup(const std::string& id);
  void Unblock();

 private:
  std::string fbid;
  Ref<Image> ImgAvatar;
  Ref<Text> TxtPlayerName;
};
