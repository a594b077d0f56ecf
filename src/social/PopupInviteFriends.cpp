/*
 * Lists the friends from the social network together with those known from the game, and offers
 * login and invitations. Showing the popup or logging in starts GetFriends, which ends either in
 * the rows or in a text that takes their place. Answers come later, so they go through a Ref and
 * are dropped when the popup is gone.
 */
#include "social/PopupInviteFriends.h"

#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/ports/SocialPort.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerFriend.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(FacebookPlayerItem)
REGISTER(PopupInviteFriends)

void FacebookPlayerItem::SetPlayerInfo(const std::string& id, const std::string& name) {
  DisplayName->Set(name);
  Hub().GetProfilePictureById(id, Avatar);
}

void PopupInviteFriends::Enabled() {
  // The button is there only where the social network can invite.
  FbInvite->SetActive(SocialPort::Get().CanInvite());
  GetFriends();
}

// The rows aren't used again: a picture that is still on its way to one belongs to its friend.
void PopupInviteFriends::Disabled() {
  for (const Ref<FacebookPlayerItem>& row : std::exchange(friends, {}))
    if (row) row->GetObject()->Destroy();
}

void PopupInviteFriends::GetFriends() {
  const bool isLoggedIn = SocialPort::Get().IsLoggedIn();
  // Either the warning or the waiting sign is shown, never both. Without a login nothing is asked
  // for.
  WarningLoggin->SetActive(!isLoggedIn);
  Indicator->SetActive(isLoggedIn);
  m_TextNothing->SetActive(false);
  if (!isLoggedIn) return;
  const Ref<PopupInviteFriends> self(this);
  Hub().GetFriends(
      true,
      [self](const std::vector<PlayerFriend>& list) {
        // Rows made in a hidden popup would miss the cleaning in Disabled.
        if (self && self->IsActive()) self->OnGetFriendSuccess(list);
      },
      [self](const std::string& reason) {
        Log::Info("Get friend failed: " + reason);
        if (self) self->Say(1457);
      });
}

void PopupInviteFriends::OnGetFriendSuccess(std::vector<PlayerFriend> list) {
  Log::Info("listFriends.Count " + std::to_string(list.size()));
  for (const auto& known : MyDuels().GetFriends()) // also those whom he has met in the game
    if (!std::ranges::count(list, known->fbid, &PlayerFriend::fbid)) list.push_back(*known);
  Indicator->SetActive(false);
  if (list.empty()) Say(1517);
  FillList(friends, ItemFriend, list.size(), [&list](FacebookPlayerItem& row, int i) {
    row.SetPlayerInfo(list[size_t(i)].fbid, list[size_t(i)].playerName);
  });
}

void PopupInviteFriends::Say(int text) {
  // Also for the failed request, which doesn't pass through OnGetFriendSuccess.
  Indicator->SetActive(false);
  m_TextNothing->SetActive(true);
  m_TextNothing->Set(GameText(text));
}

void PopupInviteFriends::Login() {
  ProfileManager::Instance()->LoginFacebook([self = Ref<PopupInviteFriends>(this)] {
    // The login may end after the popup was closed; Enabled asks anew at the next opening.
    if (self && self->IsActive()) self->GetFriends();
  });
}

void PopupInviteFriends::Invite() { Hub().Invitefriend(); }
