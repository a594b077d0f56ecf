#include "social/Friends.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "social/ChatGui.h"
#include "social/ChatManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIItemFriend)
REGISTER(FriendRequestManager)
REGISTER(UIItemFriendRequest)

namespace {

constexpr int kStatusTexts = 1527; // of "offline"; the others follow
constexpr Color kGrey{0.5f, 0.55f, 0.65f, 1}, kGreen{0.35f, 0.95f, 0.45f, 1}, kYellow{1, 0.8f, 0.25f, 1},
    kRed{1, 0.35f, 0.35f, 1}, kBlue{0.4f, 0.75f, 1, 1};
constexpr Color kLights[] = {kGrey, kGrey, kGreen, kYellow, kRed, kBlue, kBlue};

// What a list of friends says of the last message.
std::string Preview(const std::string& text) {
  if (text.starts_with(PlayerMessageData::kEmoji)) return "";
  return text.starts_with("$$$$$$ $$$$$$") ? GameText(1524) : text;
}

}

void ShowStatus(const Ref<Image>& icon, const Ref<Text>& label, int status) {
  if (status < 0 || status >= int(std::size(kLights))) status = 0;
  icon->Tint = kLights[status];
  label->Set(GameText(kStatusTexts + status));
}

void UIItemFriend::Setup(const PlayerFriend& pf, int status) {
  fbid = pf.fbid;
  Hub().chatManager->ShowAvatar(ImgAvatar, fbid);
  TxtPlayerName->Set(pf.playerName);
  TxtLastMessage->Set(Preview(pf.lastMessage));
  ShowStatus(IconStatus, TxtStatus, status);
}

void UIItemFriend::ShowUnread(int count) {
  GONewMsg->SetActive(count > 0);
  TxtCount->Set(std::to_string(count));
}

void UIItemFriend::SelectFriend() { GetInParents<ChatGui>()->SelectChatTarget(fbid); }

void UIItemFriend::DelFriend() {
  Ask(GameText(552), GameText(1521), [id = fbid] {
    Profile().DeleteFriend(id);
    EventManager::TriggerEvent("UpdateFriendListUI");
  });
}

void FriendRequestManager::Enabled() {
  QuillorDataController::Instance()->FetRequest(
      [self = Ref<FriendRequestManager>(this)](const std::vector<FriendRequest>* requests) {
        if (self && self->IsActive() && requests) self->Show(*requests);
      });
}

void FriendRequestManager::Disabled() { Show({}); }

void FriendRequestManager::Show(const std::vector<FriendRequest>& requests) {
  for (const Ref<UIItemFriendRequest>& row : std::exchange(m_Requests, {}))
    if (row) row->GetObject()->Destroy();
  std::vector<FriendRequest> shown;
  for (const FriendRequest& request : requests) {
    if (Profile().CheckFriendBlocked(request.fId))
      QuillorDataController::Instance()->DeleteRequest({}, request.reqId.value_or(""));
    else if (!Profile().CheckFriendExist(request.fId))
      shown.push_back(request);
  }
  FillList(m_Requests, m_Request, shown.size(),
           [&shown](UIItemFriendRequest& row, int i) { row.Setup(shown[size_t(i)]); });
}

void UIItemFriendRequest::Setup(const FriendRequest& frdReq) {
  m_Request = frdReq;
  Hub().chatManager->ShowAvatar(ImgAvatar, frdReq.fId);
  TxtPlayerName->Set(frdReq.fName);
}

void UIItemFriendRequest::DoAccept() {
  Profile().AddFriend({m_Request.fId, m_Request.fName, "unknow"});
  DoDecline();
  EventManager::TriggerEvent("UpdateFriendListUI");
}

void UIItemFriendRequest::DoDecline() {
  QuillorDataController::Instance()->DeleteRequest({}, m_Request.reqId.value_or(""));
  GetObject()->Destroy();
}

void UIItemFriendRequest::DoBlock() {
  Hub().chatManager->Block(m_Request.fId);
  DoDecline();
}
