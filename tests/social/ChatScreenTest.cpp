/*
 * Plays the chat popup and its floating button against a chat that exists only in memory. The game
 * hands FakeChat a callback on connecting; Say speaks through it for other players, and what the
 * game sends gathers in FakeChat::sent. ChatScreen brings the game to the main menu with eight
 * friends and 1000 gems, and nobody can speak before the game has connected. ChatViews repeats one
 * tour through the views in four screen shapes and languages, looking for cut texts.
 */
#include <gtest/gtest.h>

#include "../Harness.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Object.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/ports/ChatPort.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "social/AssistiveTouch.h"
#include "social/ChatManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

// A chat in which the test says what others write.
struct FakeChat : ChatPort {
  // Empty until the game connects, and calling an empty std::function throws, so Say needs a
  // connection first. IsConnected asks the same variable.
  static inline std::function<void(const ChatEvent&)> tell;
  static inline std::function<void()> fail;
  static inline std::vector<std::string> sent;
  void Connect(const std::string&, std::function<void(const ChatEvent&)> onEvent) override {
    tell = onEvent;
    // The event is told before Connect returns, so the game has to cope with an answer from within
    // its own call.
    tell({ChatEvent::Kind::CONNECTED});
  }
  bool IsConnected() const override { return bool(tell); }
  void Publish(const std::string&, const std::string& content, std::function<void()> onFailed) override {
    sent.push_back(content);
    // Kept so that a test can let the message fail later. Only the callback of the latest message
    // is held.
    fail = std::move(onFailed);
  }
  // The receiver's id is glued to the front, so one list serves both kinds: a private message to
  // f3 starts with "f3{", a public one with the brace.
  void SendPrivate(const std::string& id, const std::string& content) override { sent.push_back(id + content); }
};

// The name ends up in the names of pictures and tests, so it has to keep to letters, digits and
// underscores, which is what GoogleTest accepts.
struct Shape {
  const char* name;
  int width, height;
  LANGUAGE_ID language;
};

// A player with eight friends, in the main menu.
class ChatScreen : public testing::Test {
 protected:
  explicit ChatScreen(const Shape& shape = {"", 540, 960, LANGUAGE_ID::EN})
      : m_Shape(shape), game({.width = shape.width, .height = shape.height}) {
    // The list is static and still holds what the test before has sent.
    FakeChat::sent.clear();
    ChatPort::Use(std::make_unique<FakeChat>());
    Settings::SetInt("PopupDroneFeature", 1);
    EXPECT_TRUE(game.WaitForScene("StartMenu"));
    // The texts are changed before the main menu opens, so that its screens are filled in the
    // language of the shape.
    Catalogue().LoadGameText(shape.language);
    EXPECT_TRUE(game.OpenMenu(60));
    // Say compares the sender with "me", so this id decides which messages count as the player's
    // own.
    Profile().m_Diamond = 1000;
    Profile().m_FacebookID = "me";
    Profile().m_FacebookName = "Ada Lovelace-Byron";
    // Friend 0 gets the long name that puts a row to the test, the others are "Friend 1" to
    // "Friend 7". The saved message is long on purpose too.
    for (int i = 0; i < 8; ++i)
      Profile().AddFriend({"f" + std::to_string(i), i ? "Friend " + std::to_string(i) : "Gottfried Wilhelm Leibniz",
                           "de", i % 4, "What do you say to a duel tomorrow at eight o'clock?"});
    GUIManager::Instance()->HideAllUIPopup(); // what the day offers
    game.Wait(1);
  }
  // The body runs before the members are destroyed, so the fake chat goes while the game still
  // stands.
  ~ChatScreen() override { ChatPort::Use(nullptr); }

  // A failed ASSERT leaves only this function, not the test that called it.
  void OpenChat() {
    ASSERT_TRUE(game.Tap("AssistiveTouch"));
    game.Wait(0.5);
  }
  static UICanvas* Popup() { return GUIManager::Instance()->GetUICanvasByID(UIID::POPUP_CHATING_MESSAGE); }
  // The partner names the conversation, not the speaker: Say("me", ..., "f3") is what the player
  // wrote to f3. Without a partner the message goes to everybody. It is taken by value because the
  // sender, the name and a fixed time are filled in here.
  static void Say(const std::string& sender, PlayerMessageData message, const std::string& partner = "") {
    message.fbid = sender;
    message.plrName = sender == "me" ? "Ada" : "Gottfried Wilhelm Leibniz";
    message.msgTime = "2024-05-14T12:00:00";
    FakeChat::tell({.kind = partner.empty() ? ChatEvent::Kind::MESSAGE : ChatEvent::Kind::PRIVATE_MESSAGE,
                    .channel = partner,
                    .sender = sender,
                    .content = message.ToJsonString(),
                    .name = message.plrName});
  }
  // What stands on the labels of a name, from the top.
  static std::string Texts(std::string_view label) {
    // The bar divides the messages, as they contain spaces themselves.
    std::string texts;
    for (const Text* text : Popup()->GetObject()->GetAllInChildren<Text>(false))
      if (text->IsActive() && text->Name() == label) texts += text->Value + "|";
    return texts;
  }

  const Shape m_Shape;
  Harness game;
};

TEST_F(ChatScreen, AMessageToEverybodyCostsGemsAndTime) {
  OpenChat();
  // The empty text is not sent and costs nothing. "First" goes out for 10 gems, and "Second" comes
  // half a second later, too early, so a message box opens and the gems stay at 990.
  for (const char* text : {"", "First", "Second"}) {
    Harness::Type("InputFieldChat", text);
    game.Tap("BtnSendPublish");
    game.Wait(0.5);
  }
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE)) << "the second one has to wait";
  game.Picture("chat-wait");
  ASSERT_EQ(FakeChat::sent.size(), 1u);
  EXPECT_EQ(Profile().m_Diamond, 990);
  FakeChat::fail();
  EXPECT_EQ(Profile().m_Diamond, 1000) << "what nobody gets is free";
  // The sender that the chat reports has to be the one inside the message. The same content is
  // readable as coming from "me" and refused as coming from "f1".
  const auto message = PlayerMessageData::Read(FakeChat::sent[0], "me", "Ada");
  ASSERT_TRUE(message && message->up);
  EXPECT_EQ(message->plrMessage, "First");
  EXPECT_FALSE(PlayerMessageData::Read(FakeChat::sent[0], "f1", "Ada")) << "nobody speaks for another one";

  game.Tap("LeftButton");
  // Six seconds are enough for the waiting time to pass. With 9 gems for a price of 10, only the
  // price can hold the third message back.
  game.Wait(6);
  Profile().m_Diamond = 9;
  Harness::Type("InputFieldChat", "Third");
  game.Tap("BtnSendPublish");
  EXPECT_EQ(FakeChat::sent.size(), 1u);
}

TEST_F(ChatScreen, EnterSendsWhatIsTyped) {
  // A private message before the opening makes the chat start in the conversation with f3. There
  // the second text may follow at once, while a message to everybody would have to wait.
  Say("f3", {.plrMessage = "Hello"}, "f3");
  OpenChat();
  ASSERT_TRUE(game.Tap("InputFieldChat"));
  for (const char* text : {"Hello", "How are you?"}) {
    Input::Type(text);
    // Press and release fall into different steps, so the game sees the key go down and up. The
    // field is tapped only once, so it must stay ready for typing after the first text is sent.
    Input::Key("Return", true);
    game.Steps(1);
    Input::Key("Return", false);
    game.Steps(1);
  }
  EXPECT_EQ(FakeChat::sent.size(), 2u);
}

TEST_F(ChatScreen, FriendsWriteToTheButtonAndABlockedOneIsSilent) {
  Say("f3", {.plrMessage = "Hello"}, "f3");
  Say("f3", {.plrMessage = "Are you there?"}, "f3");
  // A private message from somebody who is no friend is dropped: the button counts 2, not 3, and
  // the conversation holds only the two from f3.
  Say("stranger", {.plrMessage = "Buy gems"}, "stranger");
  game.Wait(0.5);
  game.Picture("chat-button");
  EXPECT_EQ(Hub().assistiveTouch->GetObject()->Find("TxtNotifyCount")->Get<Text>()->Value, "2");
  OpenChat();
  EXPECT_EQ(Texts("TxtMessage"), "Hello|Are you there?|");
  Harness::Type("InputFieldChat", "Yes");
  game.Tap("BtnSendPrivate");
  ASSERT_EQ(FakeChat::sent.size(), 1u);
  EXPECT_TRUE(FakeChat::sent[0].starts_with("f3{")) << "to him alone";

  Say("stranger", {.plrMessage = "Buy gems"});
  game.Tap("TabWorld");
  game.Wait(0.2);
  EXPECT_EQ(Texts("TxtMessage"), "Buy gems|");
  game.Tap("BtnBlock");
  // The block has to be confirmed in a box. After that the stranger's earlier message disappears
  // along with the new one.
  game.Tap("RightButton");
  Say("stranger", {.plrMessage = "Buy more gems"});
  game.Wait(0.5);
  EXPECT_EQ(Texts("TxtMessage"), "");

  game.Tap("TabFriends");
  game.Wait(0.2);
  game.Picture("chat-blocked");
  ASSERT_TRUE(game.Tap("BtnUnblock")) << "it may have been a mistake";
  Say("stranger", {.plrMessage = "Sorry"});
  game.Tap("TabWorld");
  game.Wait(0.2);
  // What he wrote before and during the block does not come back; only the message after the
  // unblocking is there.
  EXPECT_EQ(Texts("TxtMessage"), "Sorry|");
}

TEST_F(ChatScreen, ARoomThatIsTakenCantBeJoined) {
  OpenChat();
  Say("f1", {.type = CommandInviteType::INVITE_PVP, .plrRequestPVP = PlayerInvitePVP{{"room", 9, 9}, 500, false}});
  game.Wait(0.5);
  EXPECT_TRUE(Harness::FindControl("BtnJoin"));
  // The same room code with kWithdrawn as its first number takes the invitation back. It comes
  // from f2 although f1 had invited, so the code has to connect the two, not the sender.
  const PlayerInviteBase taken{"room", PlayerInviteBase::kWithdrawn, 9};
  Say("f2", {.type = CommandInviteType::INVITE_PVP, .plrRequestPVP = PlayerInvitePVP{taken, 1, false}});
  for (const char* view : {"TabWorld", "TabInvitations"}) {
    game.Tap(view);
    game.Wait(0.2);
    // The cast gives null when there is no such control or it is no button, and the check fails
    // then too. The button has to remain, but refuse taps, in both views.
    const Button* join = dynamic_cast<Button*>(Harness::FindControl("BtnJoin"));
    EXPECT_TRUE(join && !join->IsInteractable) << view;
  }
}

TEST_F(ChatScreen, ARoomIsTakenBackForNothing) {
  OpenChat();
  // Two withdrawals in a row go out at once and leave the 1000 gems untouched: neither the price
  // nor the waiting time of a public message applies to them.
  Hub().chatManager->PostPVPRoomExpired("duel");
  Hub().chatManager->PostCOOPRoomExpired("flight");
  EXPECT_EQ(Profile().m_Diamond, 1000);
  ASSERT_EQ(FakeChat::sent.size(), 2u);
  for (int i = 0; i < 2; ++i) {
    const auto message = PlayerMessageData::Read(FakeChat::sent[size_t(i)], "me", "Ada");
    ASSERT_TRUE(message && message->IsWithdrawal());
    EXPECT_EQ(message->Invitation()->roomCode, i ? "flight" : "duel");
  }
}

TEST_F(ChatScreen, AFriendsRowShowsWhatWasSaidLast) {
  OpenChat();
  Say("f3", {.plrMessage = "Hello"}, "f3");
  Say("me", {.plrMessage = "Good evening"}, "f3");
  // An emoji is no text to quote, so the row keeps "Good evening", although that is older and the
  // player's own. f3 was the fourth friend added, yet his row has to come first.
  Say("f3", {.type = CommandInviteType::NORMAL_EMOJI, .plrMessage = "@@@@3"}, "f3");
  game.Tap("TabFriends");
  game.Wait(0.2);
  EXPECT_TRUE(Texts("TxtLastMessage").starts_with("Good evening|")) << Texts("TxtLastMessage");
}

TEST_F(ChatScreen, WithoutAServerItSaysSoAndCloses) {
  // The plain port stands for a game without a chat server. It replaces the fake after the menu
  // has opened, so the popup has to notice it on opening.
  ChatPort::Use(std::make_unique<ChatPort>());
  OpenChat();
  game.Picture("chat-offline");
  EXPECT_EQ(Texts("ConnectingLabel"), GameText(1457) + "|");
  game.Back();
  game.Wait(1);
  EXPECT_FALSE(Harness::IsOpen(UIID::POPUP_CHATING_MESSAGE));
}

TEST_F(ChatScreen, TheButtonGlidesToTheNearestEdge) {
  // Places are fractions of the view, and so are the distances. From (0.7, 0.8) the upper or lower
  // edge is 0.2 away and the side 0.3, so y goes to 0.95, although in pixels of 540 by 960 the
  // side would be nearer. In a tie, as at (0.5, 0.5), the left edge wins.
  for (const auto& [from, to] : {std::pair<Vec2, Vec2>({0.3, 0.3}, {0.05, 0.3}),
                                 {{0.4, 0.2}, {0.4, 0.05}},
                                 {{0.7, 0.8}, {0.7, 0.95}},
                                 {{0.5, 0.5}, {0.05, 0.5}}}) {
    // The press starts wherever the round before has left the button.
    game.Press(Camera::ToView(Hub().assistiveTouch->Position()));
    game.Steps(2);
    game.Move(from);
    game.Steps(2);
    game.Release();
    game.Wait(3);
    const Vec2 place = Camera::ToView(Hub().assistiveTouch->Position());
    EXPECT_NEAR(place.x, to.x, 0.01);
    EXPECT_NEAR(place.y, to.y, 0.01);
  }
  // Four drags have begun and ended on the button, and none of them may count as a tap.
  EXPECT_FALSE(Harness::IsOpen(UIID::POPUP_CHATING_MESSAGE));

  OpenPopup(UIID::SETTING); // it makes room for what stands at the edges there
  game.Wait(3);
  // The last drag left the button resting at 0.05; now it has to move on to the very edge at 0.
  EXPECT_NEAR(Camera::ToView(Hub().assistiveTouch->Position()).x, 0, 0.01);
}

class ChatViews : public ChatScreen, public testing::WithParamInterface<Shape> {
 protected:
  ChatViews() : ChatScreen(GetParam()) {}
  // Half a second lets the view settle before the picture. An empty list from CutTexts means that
  // no label of the popup is cut.
  void Look(const char* view) {
    game.Wait(0.5);
    game.Picture(std::string("chat-") + view + "-" + GetParam().name);
    EXPECT_EQ(Harness::CutTexts(*Popup()->GetObject()), "");
  }
};

TEST_P(ChatViews, ShowWhateverOthersWrite) {
  OpenChat();
  // The greatest 32-bit number in both places gives the widest figures a row can get, and leaves
  // no room for adding to them.
  const PlayerInviteBase room{"0123456789", 2147483647, 2147483647};
  // The hardest things to show: scripts from right to left with marks that turn the direction, a
  // letter under a pile of accents, markup and format signs, an emoji number beyond 32 bits, an
  // invitation without a room, and a type that the enumeration does not have. None may break a
  // view.
  const PlayerMessageData messages[] = {
      {.plrMessage = "Hello"},
      {.plrMessage = "שלום עולם  مرحبا بالعالم \u202eright to left\u202c"},
      {.plrMessage = "Z\u0301\u0302\u0303\u0304\u0305\u0306\u0307\u0308\u0309\u030a\u030b\u030c <color=red>{0} %s\\n"},
      {.type = CommandInviteType::NORMAL_EMOJI, .plrMessage = "@@@@3"},
      {.type = CommandInviteType::NORMAL_EMOJI, .plrMessage = "@@@@-99999999999"},
      {.type = CommandInviteType::INVITE_PVP, .plrRequestPVP = PlayerInvitePVP{room, 2147483647, true}},
      {.type = CommandInviteType::INVITE_COOP, .plrRequestCOOP = PlayerInviteCOOP{room, 1, 3, "x"}},
      {.type = CommandInviteType::INVITE_PVP},
      {.type = CommandInviteType(77), .plrMessage = "?"}};
  for (const PlayerMessageData& message : messages) Say("stranger", message);
  Say("me", {.plrMessage = "Who are you?"});
  Look("world");
  game.Tap("OpenPanelEmoji");
  Look("emoji");
  game.Tap("OpenPVPRequest");
  Look("invite");
  game.Tap("TabInvitations");
  Look("invitations");
  game.Tap("TabFriends");
  // The friends f0 to f7 get the states 0 to 7, so one picture of the list shows all eight.
  for (int status = 0; status < 8; ++status)
    FakeChat::tell({.kind = ChatEvent::Kind::STATUS, .sender = "f" + std::to_string(status), .status = status});
  Look("friends");
  game.Tap("BtnStatus");
  Look("status");
  // Two conversations with unread words, so the last view has more than one to offer.
  Say("f1", {.plrMessage = "Are you there?"}, "f1");
  Say("f2", {.plrMessage = "And you?"}, "f2");
  Look("conversation");
}

// Shape and language change together, so four runs cover four of each. 540 by 1170 is 9 to 19.5,
// but a test name takes no point, hence "9x19"; the digits get "Shape" put in front.
INSTANTIATE_TEST_SUITE_P(Shapes, ChatViews,
                         testing::Values(Shape{"9x16", 540, 960, LANGUAGE_ID::EN},
                                         Shape{"9x19", 540, 1170, LANGUAGE_ID::GR},
                                         Shape{"3x4", 720, 960, LANGUAGE_ID::RU},
                                         Shape{"9x20", 540, 1200, LANGUAGE_ID::JP}),
                         [](const auto& info) { return std::string("Shape") + info.param.name; });

}
