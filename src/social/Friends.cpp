/*
 * Fills the rows of the chat's friend, request and blocked lists, and turns their taps into
 * changes of the player's friends, his blocked players and the requests kept online. Requests are
 * fetched anew whenever their list is shown, sifted against the friends and blocked players
 * already known, and dropped with their rows when it is hidden. Accepting and deleting change the
 * friends first and trigger UpdateFriendListUI afterwards, so that a listener finds the new state.
 */
#include "social/Friends.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerFriend.h"
#include "social/ChatGui.h"
#include "social/ChatManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIItemFriend)
REGISTER(FriendRequestManager)
REGISTER(UIItemFriendRequest)
REGISTER(UIItemBlocked)

namespace {

constexpr int kStatusTexts = 1527; // of "offline"; the others follow
constexpr Color kGrey{0.5f, 0.55f, 0.65f, 1}, kGreen{0.35f, 0.95f, 0.45f, 1}, kYellow{1, 0.8f, 0.25f, 1},
    kRed{1, 0.35f, 0.35f, 1}, kBlue{0.4f, 0.75f, 1, 1};
// Indexed by the status, so it needs an entry for each from 0 to 6. Invisible is as grey as
// offline.
constexpr Color kLights[] = {kGrey, kGrey, kGreen, kYellow, kRed, kBlue, kBlue};

// What a list of friends says of the last message.
std::string Preview(const std::string& text) {
  if (text.starts_with(PlayerMessageData::kEmoji)) return "";
  // The texts of an invitation and of a withdrawal both begin like this, so one test covers both.
  return text.starts_with("$$$$$$ $$$$$$") ? GameText(1524) : text;
}

}

void ShowStatus(const Ref<Image>& icon, const Ref<Text>& label, int status) {
  // 1 to 6 pass; 7 or -1 becomes 0, which keeps the index inside kLights.
  if (status != 1 && !IsThere(status)) status = 0;
  icon->Tint = kLights[status];
  label->Set(GameText(kStatusTexts + status));
}

void UIItemFriend::Setup(const PlayerFriend& pf, int status, const std::string& lastMessage) {
  fbid = pf.fbid;
  Hub().chatManager->ShowAvatar(ImgAvatar, fbid);
  TxtPlayerName->Set(pf.playerName);
  TxtLastMessage->Set(Preview(lastMessage));
  ShowStatus(IconStatus, TxtStatus, status);
}

void UIItemFriend::ShowUnread(int count) {
  GONewMsg->SetActive(count > 0);
  TxtCount->Set(std::to_string(count));
}

void UIItemFriend::SelectFriend() { GetInParents<ChatGui>()->SelectChatTarget(fbid); }

void UIItemFriend::DelFriend() {
  // The id is copied, since the row may be gone when the player answers.
  Ask(GameText(552), GameText(1521), [id = fbid] {
    MyDuels().DeleteFriend(id);
    EventManager::TriggerEvent("UpdateFriendListUI");
  });
}

void FriendRequestManager::Fetch(std::function<void(const std::vector<FriendRequest>&)> onFetched) {
  QuillorDataController::Instance()->FetRequest([onFetched](const std::vector<FriendRequest>* requests) {
    if (!requests) return onFetched({});
    std::vector<FriendRequest> waiting;
    for (const FriendRequest& request : *requests) {
      // A blocked player's request is deleted online as well. One from a friend is only left out
      // here.
      if (MyDuels().CheckFriendBlocked(request.fId))
        QuillorDataController::Instance()->DeleteRequest({}, request.reqId.value_or(""));
      else if (!MyDuels().CheckFriendExist(request.fId))
        waiting.push_back(request);
    }
    onFetched(waiting);
  });
}

void FriendRequestManager::Enabled() {
  // Shown twice in a row, the first answer carries 1 while m_Times is already 2, and is dropped.
  Fetch([self = Ref<FriendRequestManager>(this), time = ++m_Times](const std::vector<FriendRequest>& requests) {
    if (self && self->IsActive() && self->m_Times == time) self->Show(requests);
  });
}

void FriendRequestManager::Disabled() { Show({}); }

void FriendRequestManager::Show(const std::vector<FriendRequest>& requests) {
  // A row that was answered has destroyed itself, hence the test.
  for (const Ref<UIItemFriendRequest>& row : std::exchange(m_Requests, {}))
    if (row) row->GetObject()->Destroy();
  FillList(m_Requests, m_Request, requests.size(),
           [&requests](UIItemFriendRequest& row, int i) { row.Setup(requests[size_t(i)]); });
}

void UIItemFriendRequest::Setup(const FriendRequest& frdReq) {
  m_Request = frdReq;
  // Cleaned once here, so that accepting and blocking store the same name that the row shows.
  m_Request.fName = OneLine(frdReq.fName);
  Hub().chatManager->ShowAvatar(ImgAvatar, frdReq.fId);
  TxtPlayerName->Set(m_Request.fName);
}

void UIItemFriendRequest::DoAccept() {
  MyDuels().AddFriend({m_Request.fId, m_Request.fName, "unknow"});
  // The friend is in already; this only removes the request and the row.
  DoDecline();
  EventManager::TriggerEvent("UpdateFriendListUI");
}

void UIItemFriendRequest::DoDecline() {
  QuillorDataController::Instance()->DeleteRequest({}, m_Request.reqId.value_or(""));
  GetObject()->Destroy();
}

void UIItemFriendRequest::DoBlock() {
  Hub().chatManager->Block(m_Request.fId, m_Request.fName);
  DoDecline();
}

void UIItemBlocked::Setup(const std::string& id) {
  fbid = id;
  Hub().chatManager->ShowAvatar(ImgAvatar, id);
  TxtPlayerName->Set(ChatManager::BlockedName(id));
}

// A copy, because the row that owns the id may not outlive the call.
void UIItemBlocked::Unblock() { Hub().chatManager->Unblock(std::string(fbid)); }
