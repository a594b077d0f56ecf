#pragma once

#include <vector>

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

struct PlayerFriend;

// A friend from the social network.
class FacebookPlayerItem : public Component {
 public:
  FIELDS(Component, Avatar, DisplayName)
  void SetPlayerInfo(const std::string& id, const std::string& name);

 private:
  Ref<Image> Avatar;
  Ref<Text> DisplayName;
};

// The player's friends who have the game, and the way to invite others.
class PopupInviteFriends : public UICanvas {
 public:
  FIELDS(UICanvas, ItemFriend, Indicator, WarningLoggin, FbInvite, m_TextNothing)
  HANDLERS(UICanvas, Login, Invite)

  void Enabled() override;
  void Disabled() override;
  void Login();
  void Invite();

 private:
  void GetFriends();
  void OnGetFriendSuccess(std::vector<PlayerFriend> list);
  void Say(int text); // in place of the list

  Ref<FacebookPlayerItem> ItemFriend;
  std::vector<Ref<FacebookPlayerItem>> friends;
  Ref<Object> Indicator, WarningLoggin, FbInvite;
  Ref<Text> m_TextNothing;
};
