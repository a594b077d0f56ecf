/*
 * Turns what ChatManager hears from the connection into rows, tabs and counts, and hands back what
 * the player sends. Each private partner has a Conversation, made by Converse on first need and
 * removed by CloseChatTab, while SelectChatTarget alone decides which view, list and send button
 * are active. It also sets the hub's isGlobalTab and current friend, which Send here and Announce
 * in ChatManager rely on. Changes to friends, statuses and messages merely raise m_HasNewFriends;
 * the next EachFrame rebuilds the friend list and its unread counts once for all of them.
 */
#include "social/ChatGui.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "engine/Input.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonGUIManager.h"
#include "online/AnalyticsManager.h"
#include "online/ports/ChatPort.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "social/AssistiveTouch.h"
#include "social/ChatManager.h"
#include "social/Friends.h"
#include "social/UIItemMessage.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"

REGISTER(ChatGui)
REGISTER(UIFriendTab)
REGISTER(UIItemEmoji)

namespace {

constexpr const char* kViews[] = {"global", "friend", "invite"};
constexpr int kEmojis = 18;

bool IsView(const std::string& target) { return std::ranges::find(kViews, target) != std::end(kViews); }
ChatManager& Chat() { return *Hub().chatManager; }

}

void ChatGui::Created() {
  // The first window to be created keeps the place in the hub; a later one doesn't replace it.
  if (!Hub().chatGui) Hub().chatGui = this;
  EventManager::StartListening("UpdateFriendListUI", this, &ChatGui::UpdateFriendListUI);
}

void ChatGui::FirstFrame() {
  std::vector<Ref<UIItemEmoji>> emojis;
  // The list counts from 0 but emojis from 1, so the numbers run from 1 to 18.
  FillList(emojis, ItemEmoji, kEmojis, [](UIItemEmoji& emoji, int i) { emoji.Setup(i + 1); });
}

void ChatGui::Enabled() {
  if (Chat().IsLoggedIn())
    FriendRequestManager::Fetch([self = Ref<ChatGui>(this)](const std::vector<FriendRequest>& requests) {
      // The answer may come after the window is gone; the Ref then tests false.
      if (!self) return;
      self->m_HasRequests = !requests.empty();
      self->ShowUnread();
    });
}

void ChatGui::EachFrame() {
  // The flag is lowered before the rebuild, so a request raised during the rebuild isn't lost but
  // served in the next frame.
  if (std::exchange(m_HasNewFriends, false)) ShowFriends();
}

// Another player on the same device sees nothing of the conversations.
void ChatGui::ConnectChat(bool isOtherPlayer) {
  MessageParrent->Clear();
  InviteBossTabParent->Clear();
  for (auto& [id, conversation] : FriendsMessageTabDictionary) conversation.list->Clear(); // all of it comes again
  m_Status.clear();
  // CloseChatTab erases from the map, which would break a range loop, so the first entry is taken
  // until none is left. After a mere reconnection the tabs stay, with their lists emptied.
  while (isOtherPlayer && !FriendsMessageTabDictionary.empty())
    CloseChatTab(FriendsMessageTabDictionary.begin()->first);
  Show(Chat().IsLoggedIn() ? State::CONNECTING : State::LOGIN);
}

void ChatGui::OnConnected() {
  Show(State::CHAT);
  InputFieldChat->Hint = GameText(1540);
  BtnSendPublish->Show({Item::GEM, ChatManager::kPublicPrice});
  UserIdText->Set(Format(GameText(1526), ProfileManager::Instance()->GetPublishedName()));
  ShowStatus(IconStatus, TxtStatus, ChatManager::kOnline);
  UpdateFriendListUI();
  SelectChatTarget("global");
}

void ChatGui::OnDisconnected() { Show(State::OFFLINE); }
// True gets past the check in ChatManager that leaves a live or pending connection alone. The tabs
// survive, because ChatManager compares the ids itself to see whether the player is another.
void ChatGui::Reconnect() { Chat().ConnectChat(true); }

void ChatGui::Show(State state) {
  FBrequire->SetActive(state == State::LOGIN);
  Indicator->SetActive(state == State::CONNECTING);
  ConnectingLabel->SetActive(state == State::CONNECTING || state == State::OFFLINE);
  ConnectingLabel->Set(GameText(state == State::OFFLINE ? 1457 : 329));
  BtnRetry->SetActive(state == State::OFFLINE);
  ChatPanel->SetActive(state == State::CHAT);
}

void ChatGui::PostNewMessage(const PlayerMessageData& pmd) {
  // A withdrawal gets no row of its own; it switches off the buttons of the invitation that it
  // takes back.
  if (pmd.IsWithdrawal()) return UpdatePVPStatus(pmd.Invitation()->roomCode);
  MessageParrent->Add(pmd);
  if (pmd.Invitation()) InviteBossTabParent->Add(pmd);
}

void ChatGui::OnPrivateMessage(const std::string& partner, const PlayerMessageData& pmd, bool isOld) {
  if (pmd.IsWithdrawal()) return UpdatePVPStatus(pmd.Invitation()->roomCode);
  // Both are settled before Converse, which would add the partner and make isFirst false every
  // time. A message is the player's own when its sender isn't the partner.
  const bool isFirst = !FriendsMessageTabDictionary.contains(partner), isMine = partner != pmd.fbid;
  Conversation& conversation = Converse(partner);
  conversation.list->Add(pmd);
  UpdateFriendListUI();
  // History only fills the list: it changes no counters, opens no tab and leaves the badge alone.
  if (isOld) return;
  Profile().IncreaseMessageByID(partner);
  if (!isMine) Profile().UpdateLastMessage(partner, pmd.plrMessage);
  // Not while he types: a change of target would clear his unsent text.
  if (isFirst && !TextInput::IsTyping()) SelectChatTarget(partner);
  // Read after the selection above, which may just have made this list active; such a message
  // isn't counted as unread.
  const bool isSeen = conversation.list->IsActive();
  if (!isMine && !isSeen) ++conversation.unread;
  if (!isMine && Hub().assistiveTouch) Hub().assistiveTouch->UpdateNewMsgPanel();
}

// Nobody can join any more, wherever the invitation stands.
void ChatGui::UpdatePVPStatus(const std::string& roomCode) {
  for (ChatList* list : Lists())
    list->ForEach([&roomCode](UIItemMessage& row) {
      const auto& duel = row.Message().plrRequestPVP;
      if (duel && duel->roomCode == roomCode) row.SetPVPButtonStatus(false);
    });
}

void ChatGui::Forget(const std::string& sender) {
  for (ChatList* list : Lists()) list->Drop(sender);
}

// Built anew at each call, since conversations come and go. Don't keep the pointers beyond a
// CloseChatTab, which destroys the list.
std::vector<ChatList*> ChatGui::Lists() const {
  std::vector<ChatList*> lists{MessageParrent.Get(), InviteBossTabParent.Get()};
  for (const auto& [id, conversation] : FriendsMessageTabDictionary) lists.push_back(conversation.list.Get());
  return lists;
}

ChatGui::Conversation& ChatGui::Converse(const std::string& id) {
  // try_emplace leaves an existing conversation untouched. The returned reference stays good while
  // others are added, as the nodes of a map don't move.
  const auto [found, isNew] = FriendsMessageTabDictionary.try_emplace(id);
  if (!isNew) return found->second;
  found->second.list = Object::Copy(*MessagePrivateParrent->GetObject())->Get<ChatList>();
  Object* tab = Object::Copy(*ItemFriendTab->GetObject());
  found->second.tab = tab->Get<UIFriendTab>();
  found->second.tab->Setup(id);
  tab->SetActive(true);
  tab->SetLocalScale(0);
  ScaleTo(tab, Vec2::One(), 0.3).With(Ease::BACK).Real();
  return found->second;
}

void ChatGui::SelectChatTarget(const std::string& id) {
  const bool isFriend = !IsView(id);
  if (isFriend) Converse(id);
  if (std::exchange(m_Target, id) != id) InputFieldChat->Value.clear(); // what was meant for one isn't sent to another
  // True for the friend list and the invitations as well, not just for the global channel: it
  // means that no single friend is being written to.
  Hub().isGlobalTab = !isFriend;
  if (isFriend) Hub().SetCurrentFriendTab(id);
  if (id == "friend") m_HasRequests = false; // he sees them
  GlobalChatPanel->SetActive(id == "global");
  ChatFriendUIPanel->SetActive(id == "friend");
  InviteBossPanel->SetActive(id == "invite");
  ChatInputOutPutUIPanel->SetActive(isFriend);
  InputBar->SetActive(isFriend || id == "global");
  BtnSendPublish->SetActive(id == "global");
  BtnSendPrivate->SetActive(isFriend);
  // A conversation has no place in kViews and counts as part of the friends, at index 1; "invite"
  // gives 2.
  Views->Choose(isFriend ? 1 : int(std::ranges::find(kViews, id) - std::begin(kViews)));
  if (isFriend) Need<Button>(Need(*Views->GetObject(), "TabFriends")).IsInteractable = true; // back to all of them
  for (auto& [partner, conversation] : FriendsMessageTabDictionary) {
    conversation.list->SetActive(partner == id);
    if (partner == id) conversation.unread = 0;
  }
  ClosePanels();
  ShowUnread();
}

void ChatGui::CloseChatTab(const std::string& id) {
  const auto found = FriendsMessageTabDictionary.find(id);
  if (found == FriendsMessageTabDictionary.end()) return;
  found->second.list->GetObject()->Destroy();
  found->second.tab->GetObject()->Destroy();
  // The id may refer to the very key that is erased here, as it does when ConnectChat calls, so it
  // must not be read after this.
  FriendsMessageTabDictionary.erase(found);
  SelectChatTarget("global");
}

void ChatGui::ShowUnread() {
  int all = 0;
  for (const auto& [id, conversation] : FriendsMessageTabDictionary) {
    conversation.tab->Show(id == m_Target, conversation.unread);
    // A conversation can be older than its friend's row, which is made in ShowFriends; until then
    // there is nothing to mark.
    if (const auto row = FriendsListUI.find(id); row != FriendsListUI.end() && row->second)
      row->second->ShowUnread(conversation.unread);
    all += conversation.unread;
  }
  FriendNotice->SetActive(all > 0 || m_HasRequests);
}

void ChatGui::OnClickSend() {
  Send(InputFieldChat->Value, false);
  InputFieldChat->Value.clear();
}

void ChatGui::OnEnterSend() {
  if (!Input::IsKeyDown("Return")) return; // he has only left the field
  OnClickSend();
  InputFieldChat->Focus(); // for the next one
}

void ChatGui::PostEmoji(int number) {
  ClosePanels();
  Send(PlayerMessageData::kEmoji + std::to_string(number), true);
}

void ChatGui::Send(const std::string& text, bool isEmoji) {
  if (!Hub().isGlobalTab) {
    // Private messages go out without the waiting time that public ones have to respect below.
    if (Chat().SendPrivateMessages(text, m_Target, isEmoji)) AnalyticsManager::LogMessageChatCommit(0);
    return;
  }
  if (!Chat().isAbleChat()) return Chat().ShowPopupWait();
  // The waiting time starts only after a message was accepted; one that is refused, for instance
  // because it can't be paid, costs no wait.
  if (!Chat().SendPublicMessages(text, isEmoji)) return;
  Chat().ResetTimer();
  AnalyticsManager::LogMessageChatCommit(0);
}

void ChatGui::ClosePanels() {
  for (const Ref<Object>& panel : {PanelEmoji, PanelInvite, PanelStatus}) panel->SetActive(false);
}

void ChatGui::Toggle(const Ref<Object>& panel) {
  // Must be read before ClosePanels, which closes this panel too; otherwise a second click would
  // open it again.
  const bool isOpen = panel->IsSelfActive();
  ClosePanels();
  panel->SetActive(!isOpen);
}

void ChatGui::ActivePanelInvite() {
  Toggle(PanelInvite);
  TxtInvitePrice->SetActive(Hub().isGlobalTab);
  const std::vector<PVPModeConfig> stakes = PhotonGUIManager::StakesFor(Profile().m_IndexLevelPass);
  // Stops at the shorter of the two: three stakes and five buttons set the first three buttons and
  // leave the others as they were.
  for (size_t i = 0; i < std::min(stakes.size(), Requests.size()); ++i)
    Requests[i]->SetStake(stakes[i].bettingAmount, stakes[i].bettingMode == BettingMode::DIAMOND);
}

void ChatGui::SetStatus(int status) {
  ChatPort::Get().SetStatus(status);
  ShowStatus(IconStatus, TxtStatus, status);
  PanelStatus->SetActive(false);
}

void ChatGui::OnStatusUpdate(const std::string& id, int status) {
  // Kept apart from the rows, because a status may arrive before its friend has one; ShowFriends
  // looks it up here.
  m_Status[id] = status;
  UpdateFriendListUI();
}

// Those who are there come first, and among them those with whom the player writes most; whom he has blocked stands
// below. The messages are told who is a friend.
void ChatGui::ShowFriends() {
  const std::string& own = Profile().m_FacebookID;
  // Rows are reused from one rebuild to the next, so those of former friends have to be destroyed
  // here.
  std::erase_if(FriendsListUI, [](const auto& entry) {
    if (Profile().CheckFriendExist(entry.first)) return false;
    if (entry.second) entry.second->GetObject()->Destroy();
    return true;
  });
  Profile().SortFriends();
  std::vector<UIItemFriend*> rows, absent;
  for (const auto& each : Profile().GetFriends()) {
    if (each->fbid == own) continue;
    Ref<UIItemFriend>& row = FriendsListUI[each->fbid];
    if (!row) row = Object::Copy(*FriendUIItem->GetObject())->Get<UIItemFriend>();
    row->SetActive(true);
    const int status = m_Status[each->fbid];
    const auto talk = FriendsMessageTabDictionary.find(each->fbid);
    // The newest line of an open conversation wins over the stored last message, which serves when
    // there is no conversation or its list has no text.
    const std::string last = talk == FriendsMessageTabDictionary.end() ? "" : talk->second.list->LastText();
    row->Setup(*each, status, last.empty() ? each->lastMessage : last);
    (IsThere(status) ? rows : absent).push_back(row.Get());
  }
  rows.insert(rows.end(), absent.begin(), absent.end());
  // Each row in turn moves to the end, which leaves them in the order of the vector. If A and C
  // are there and B isn't, a sorted A, B, C ends as A, C, B.
  for (UIItemFriend* row : rows) row->GetObject()->SetSiblingIndex(std::numeric_limits<int>::max());
  const std::vector<std::string>& blocked = Profile().m_PlayerBlocked;
  FillList(m_Blocked, BlockedItem, blocked.size(),
           [&blocked](UIItemBlocked& row, int i) { row.Setup(blocked[size_t(i)]); });
  // Has to follow the loop above, which would otherwise put the friends below the blocked ones.
  BlockedItem->GetObject()->Parent()->SetSiblingIndex(std::numeric_limits<int>::max());
  TxtNoFriends->SetActive(rows.empty() && blocked.empty());
  for (ChatList* list : Lists()) list->ForEach([](UIItemMessage& row) { row.SetupFriend(); });
  ShowUnread();
}

void UIFriendTab::Setup(const std::string& id) {
  fbid = id;
  Chat().ShowAvatar(Avatar, id);
}

void UIFriendTab::Show(bool isChosen, int unread) {
  Pointer->SetActive(isChosen);
  ButtonCloseTab->SetActive(isChosen);
  GONewMsg->SetActive(unread > 0);
  TxtCount->Set(std::to_string(unread));
}

void UIFriendTab::Open() { GetInParents<ChatGui>()->SelectChatTarget(fbid); }
// Passes a copy, because closing destroys this tab and its fbid with it while the id is still in
// use.
void UIFriendTab::Close() { GetInParents<ChatGui>()->CloseChatTab(std::string(fbid)); }

void UIItemEmoji::Setup(int number) {
  m_Number = number;
  Icon->SetPicture(Picture("emoji-" + std::to_string(number)));
}

void UIItemEmoji::Post() { GetInParents<ChatGui>()->PostEmoji(m_Number); }
