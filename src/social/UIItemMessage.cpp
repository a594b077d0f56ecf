/*
 * Shows chat messages and carries out what can be done from them, and posts invitations to new
 * rooms. ChatList copies one of two sample rows for each message, and the row's Setup keeps the
 * message, from which the buttons later work. Joining goes from GoInvite through the checks of
 * JoinCoop or JoinDuel to the chat manager. UIItemRequest is the other end: SetStake sets what a
 * duel costs, and Post makes the room code and sends the invitation. Both ends pass CanPlayCoop
 * before a stage for three.
 */
#include "social/UIItemMessage.h"

#include <ranges>

#include "core/BigNumber.h"
#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "engine/DateTime.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "online/AnalyticsManager.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "social/ChatGui.h"
#include "social/ChatManager.h"
#include "social/PopupProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"

REGISTER(UIItemMessage)
REGISTER(ChatList)
REGISTER(UIItemRequest)

namespace {

constexpr size_t kMostRows = 100;
constexpr int kCoopLevel = 50;

// Local time and day; nothing for a text that is no date.
std::string TimeOf(const std::string& universal) {
  DateTime time;
  if (!DateTime::Parse(universal, time)) return "";
  // The shift comes before the parts are read, because it can change the day: 23:30:00 on Mar 04
  // with an offset of 3600 seconds becomes "00:30:00 AM   Mar 05".
  time = time.AddSeconds(Clock::OffsetSeconds());
  const auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  constexpr const char* kMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                     "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  return two(time.Hour()) + ":" + two(time.Minute()) + ":" + two(time.Second()) + (time.Hour() < 12 ? " AM" : " PM") +
         "   " + kMonths[time.Month() - 1] + " " + two(time.Day());
}

// The stages for three players open late, and cost a ticket a day.
bool CanPlayCoop() {
  // Whoever is refused is told why in here, so callers just return.
  if (!Tutorials().IsGoodToUnlockCoopMode()) return RefuseUntilLevel(kCoopLevel), false;
  if (Profile().IsEnoughCoopTicket()) return true;
  GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(200));
  return false;
}

}

void UIItemMessage::Setup(const PlayerMessageData& pmd) {
  pMessageData = pmd;
  Hub().chatManager->ShowAvatar(ImgAvatar, pmd.fbid);
  TxtPlayerName->Set(pmd.plrName);
  TxtTime->Set(TimeOf(pmd.msgTime));
  const std::string emoji = "emoji-" + std::to_string(pmd.Emoji());
  // An emoji whose picture doesn't exist isn't shown as one; the text field stays on in its place.
  const bool isEmoji = pmd.type == CommandInviteType::NORMAL_EMOJI && Picture::Exists(emoji);
  ImgEmoji->SetActive(isEmoji);
  if (isEmoji) ImgEmoji->SetPicture(Picture(emoji));
  TxtMessage->SetActive(!isEmoji && !pmd.Invitation());
  // This relies on the order of CommandInviteType: kinds from INVITE_PVP on show no text. The
  // field is emptied for them, not just hidden.
  TxtMessage->Set(pmd.type < CommandInviteType::INVITE_PVP ? pmd.plrMessage : "");
  InviteRequestPanel->SetActive(pmd.Invitation());
  if (pmd.Invitation()) ShowInvitation();
  SetupFriend();
}

// Needs a message with an invitation, and for INVITE_PVP also its plrRequestPVP, as neither is
// checked here. Level and combat power are common to both kinds; stake and currency are hidden for
// the stages.
void UIItemMessage::ShowInvitation() {
  const PlayerInviteBase& invitation = *pMessageData.Invitation();
  const auto& duel = pMessageData.plrRequestPVP;
  const bool isDuel = pMessageData.type == CommandInviteType::INVITE_PVP;
  txtKind->Set(GameText(isDuel ? 1522 : 1388));
  txtLevel->Set(GameText(86) + " " + std::to_string(invitation.level));
  txtCmbPower->Set(std::to_string(invitation.combatPower));
  txtAmount->SetActive(isDuel);
  imgCurrency->SetActive(isDuel);
  if (isDuel) {
    txtAmount->Set(BigNumber(duel->betAmount).ToString2());
    imgCurrency->SetPicture(SpriteManager::GetItemSprite(duel->isGem ? Item::GEM : Item::GOLD));
  }
  SetPVPButtonStatus(true);
}

bool UIItemMessage::IsMine() const { return pMessageData.fbid == Profile().m_FacebookID; }

// Passing true still leaves the button off on the player's own invitation, so a caller may go over
// all rows without asking whose they are.
void UIItemMessage::SetPVPButtonStatus(bool check) { BtnJoin->IsInteractable = check && !IsMine(); }

void UIItemMessage::SetupFriend() {
  const bool isStranger = !IsMine() && !Profile().CheckFriendExist(pMessageData.fbid);
  BtnAddFriend->SetActive(isStranger);
  BtnBlock->SetActive(isStranger);
}

void UIItemMessage::ShowFriend() {
  auto* card = GUIManager::Instance()->Get<PopupProfile>(UIID::POPUP_PROFILE);
  const auto& player = pMessageData.up;
  if (!card || !player) return;
  card->ShowPlayer(*player, player->pName, pMessageData.fbid, player->ccode, ImgAvatar->Source);
  GUIManager::Instance()->ShowUIPopup(card, false);
}

void UIItemMessage::AddFriend() {
  // The answer comes later, when the row may already be gone from the list, so the callback holds
  // its own copy of the message. The event goes last, so that its listeners find the friend in the
  // profile.
  Ask(GameText(552), GameText(553), [message = pMessageData] {
    Profile().AddFriend({message.fbid, message.plrName, message.Country(), 0, message.plrMessage});
    QuillorDataController::Instance()->RequestFriend({}, Profile().m_FacebookID, message.fbid);
    EventManager::TriggerEvent("UpdateFriendListUI");
  });
}

void UIItemMessage::Block() {
  Ask(pMessageData.plrName, GameText(1541),
      [message = pMessageData] { Hub().chatManager->Block(message.fbid, message.plrName); });
}

void UIItemMessage::GoInvite() {
  // Checked here too, and not only by the button's state, because the Join methods use the
  // invitation without a check.
  if (IsMine() || !pMessageData.Invitation()) return;
  pMessageData.type == CommandInviteType::INVITE_COOP ? JoinCoop() : JoinDuel();
}

void UIItemMessage::JoinCoop() {
  if (!CanPlayCoop()) return;
  const std::string& code = pMessageData.plrRequestCOOP->roomCode;
  if (code.empty()) return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(324));
  Hub().chatManager->EnterCoop(code, false);
  AnalyticsManager::LogJoinCoopRoom();
}

// The stake came from another player, so it may be anything.
void UIItemMessage::JoinDuel() {
  const PlayerInvitePVP& duel = *pMessageData.plrRequestPVP;
  // A stake of 0 or -5 is turned away here, before it is taken for a price that the player could
  // pay.
  if (duel.roomCode.empty() || duel.betAmount < 1)
    return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(324));
  const Shortage missing = ShortageOf({duel.isGem ? Item::GEM : Item::GOLD, duel.betAmount});
  if (missing != Shortage::NONE) return RefusePayment(missing);
  const std::string code = duel.roomCode; // this row may go with its screen
  Hub().chatManager->EnterDuel(duel, RoomMode::AUTO_JOIN);
  Hub().chatManager->PostPVPRoomExpired(code);
}

void ChatList::Add(const PlayerMessageData& message) {
  // The sample decides the look of the row, and further down also whether the list follows the
  // message.
  const Ref<UIItemMessage>& sample = message.fbid == Profile().m_FacebookID ? m_Own : m_Other;
  Object* copy = Object::Copy(*sample->GetObject());
  copy->SetActive(true);
  auto* row = copy->Get<UIItemMessage>();
  row->Setup(message);
  m_Rows.emplace_back(row);
  m_TextNothing->SetActive(false);
  // Each call adds one row, so removing one is enough: the 101st message pushes out the first.
  if (m_Rows.size() > kMostRows) {
    m_Rows.front()->GetObject()->Destroy();
    m_Rows.erase(m_Rows.begin());
  }
  // After his own message the player is taken to the end, even if he had scrolled up. EachFrame
  // does the scrolling once the content's height has changed.
  if (sample == m_Own) m_IsAtEnd = true;
}

void ChatList::EachFrame() {
  auto* window = Get<ScrollList>();
  const double height = Need<Rect>(*window->m_Content).Size().y;
  // Uses m_IsAtEnd from the frame before, since content that has just grown moves the end away. If
  // it grows from 800 to 860, a reader who was at the end is taken to the new one, and one further
  // up stays. The exchange stands first so that the height is stored in either case.
  if (std::exchange(m_Height, height) != height && m_IsAtEnd) window->ScrollTo(1.0);
  // Content that fits into the window counts as being at the end, so a list follows its messages
  // from the first one that no longer fits.
  m_IsAtEnd = window->Share() > 0.98 || height <= window->GetRect()->Size().y;
}

void ChatList::Drop(const std::string& sender) {
  std::erase_if(m_Rows, [&sender](const Ref<UIItemMessage>& row) {
    const bool isHis = row && row->Message().fbid == sender;
    // The object is destroyed while its reference is still in the list; erase_if then takes the
    // reference out.
    if (isHis) row->GetObject()->Destroy();
    return isHis;
  });
  m_TextNothing->SetActive(m_Rows.empty());
}

std::string ChatList::LastText() const {
  // Goes from the newest row back and skips emojis; without another message the result is empty.
  for (const Ref<UIItemMessage>& row : std::views::reverse(m_Rows))
    if (row && row->Message().Emoji() == 0) return row->Message().plrMessage;
  return "";
}

void ChatList::Clear() {
  for (const Ref<UIItemMessage>& row : std::exchange(m_Rows, {}))
    if (row) row->GetObject()->Destroy();
  m_TextNothing->SetActive(true);
}

void UIItemRequest::SetStake(int stake, bool isInGems) {
  // Kept for Post, which puts these values into the duel's invitation; without this call the stake
  // is 0.
  amount = stake;
  isGem = isInGems;
  Amount->Set(BigNumber(stake).ToString2());
  Currency->SetPicture(SpriteManager::GetItemSprite(isGem ? Item::GEM : Item::GOLD));
}

void UIItemRequest::Post() {
  const bool isCoop = type == CommandInviteType::INVITE_COOP;
  if (isCoop && !CanPlayCoop()) return;
  // Made after the ticket check, so a refusal leaves the earlier code in place. The hub and the
  // invitation must hold the same code, so the invitation takes it from there.
  Hub().inviteCode = Utilss::RandomString(10);
  const PlayerInviteBase room{Hub().inviteCode, Profile().m_IndexLevelPass, Profile().GetCombatPower().ToInt()};
  // Duels end here with the stake; what follows is for the stages only.
  if (!isCoop) return Hub().chatManager->GoPVP({room, amount, isGem});
  Hub().chatManager->GoCoop({room, bossType, 3, Profile().m_FacebookID});
  AnalyticsManager::LogCreatCoopRoom();
}
