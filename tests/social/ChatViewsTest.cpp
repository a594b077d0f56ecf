/*
 * Takes pictures of the chat's views in four screen shapes and languages and checks that no text
 * is cut. A chat in memory stands in for the server: the game leaves its callback there on
 * connecting, and Say uses it to speak for others. The constructor leads the game to the main menu
 * with eight friends, and the one test walks from view to view with Look.
 */
#include <gtest/gtest.h>

#include "../Harness.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Object.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/ports/ChatPort.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "social/AssistiveTouch.h"
#include "social/ChatManager.h"
#include "ui/base/GUIManager.h"

namespace {

// A chat in which the test says what others write.
struct FakeChat : ChatPort {
  // Filled when the game connects. Calling it earlier would throw, so the menu has to be reached
  // before anybody speaks.
  static inline std::function<void(const ChatEvent&)> tell;
  static inline std::vector<std::string> sent;
  void Connect(const std::string&, std::function<void(const ChatEvent&)> onEvent) override {
    tell = onEvent;
    // Told from within Connect, so the game learns of the connection before its own call returns.
    tell({ChatEvent::Kind::CONNECTED});
  }
  bool IsConnected() const override { return bool(tell); }
  void Publish(const std::string&, const std::string& content) override { sent.push_back(content); }
  void SendPrivate(const std::string& id, const std::string& content) override { sent.push_back(id + content); }
};

struct Shape {
  const char* name;
  int width, height;
  LANGUAGE_ID language;
};

class ChatViews : public testing::TestWithParam<Shape> {
 protected:
  // The fake is in place before the menu opens, and the language is loaded between the start scene
  // and the menu, so the menu is filled with the right texts. The sent messages are cleared
  // because the list is static.
  ChatViews() {
    FakeChat::sent.clear();
    ChatPort::Use(std::make_unique<FakeChat>());
    Settings::SetInt("PopupDroneFeature", 1);
    EXPECT_TRUE(game.WaitForScene("StartMenu"));
    GameManager::GameData().LoadGameText(GetParam().language);
    EXPECT_TRUE(game.OpenMenu(60));
    Profile().m_Diamond = 1000;
    // The sender "me" in Say is matched with this id, which makes such a message the player's own.
    Profile().m_FacebookID = "me";
    Profile().m_FacebookName = "Ada Lovelace-Byron";
    for (int i = 0; i < 8; ++i)
      Profile().AddFriend({"f" + std::to_string(i), i ? "Friend " + std::to_string(i) : "Gottfried Wilhelm Leibniz",
                           "de", i % 4, "What do you say to a duel tomorrow at eight o'clock?"});
    GUIManager::Instance()->HideAllUIPopup(); // what the day offers
    game.Wait(1);
  }
  ~ChatViews() override { ChatPort::Use(nullptr); }

  // A partner turns the message into a private one and names its conversation. The time is fixed,
  // and the message is a copy, so the fields set here leave the list in the test unchanged.
  static void Say(const std::string& sender, PlayerMessageData message, const std::string& partner = "") {
    message.fbid = sender;
    message.plrName = sender == "me" ? "Ada" : "Gottfried Wilhelm Leibniz";
    message.msgTime = "2024-05-14T12:00:00";
    FakeChat::tell({partner.empty() ? ChatEvent::Kind::MESSAGE : ChatEvent::Kind::PRIVATE_MESSAGE, partner, sender,
                    message.ToJsonString()});
  }
  // The wait lets the view come to rest. The picture is named after view and shape, as in
  // "chat-world-9x16", so the four runs don't overwrite each other.
  void Look(const char* view) {
    game.Wait(0.5);
    game.Picture(std::string("chat-") + view + "-" + GetParam().name);
    EXPECT_EQ(Harness::CutTexts(*GUIManager::Instance()->GetUICanvasByID(UIID::POPUP_CHATING_MESSAGE)->GetObject()),
              "");
  }

  // Built before the constructor's body runs; GoogleTest has set the parameter by then, so the
  // window can take its size from it.
  Harness game{{.width = GetParam().width, .height = GetParam().height}};
};

TEST_P(ChatViews, ShowWhateverOthersWrite) {
  ASSERT_TRUE(game.Tap("AssistiveTouch"));
  // 2147483647 is the greatest 32-bit number, for the widest figures and for any sum that would
  // overflow.
  const PlayerInviteBase room{"0123456789", 2147483647, 2147483647};
  // Each entry strains a row in another way: direction marks, stacked accents, markup and format
  // signs, an emoji number that fits no 32 bits, an invitation whose room is absent, and type 77,
  // which has no name.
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
  // One state for each friend: f0 gets 0 and f7 gets 7.
  for (int status = 0; status < 8; ++status)
    FakeChat::tell({.kind = ChatEvent::Kind::STATUS, .sender = "f" + std::to_string(status), .status = status});
  Look("friends");
  game.Tap("BtnStatus");
  Look("status");
  // Words from two friends, so that the conversation view has both to deal with.
  Say("f1", {.plrMessage = "Are you there?"}, "f1");
  Say("f2", {.plrMessage = "And you?"}, "f2");
  Look("conversation");
}

// The last argument names the runs "Shape9x16" and so on, since such names may hold only letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(Shapes, ChatViews,
                         testing::Values(Shape{"9x16", 540, 960, LANGUAGE_ID::EN},
                                         Shape{"9x19", 540, 1170, LANGUAGE_ID::GR},
                                         Shape{"3x4", 720, 960, LANGUAGE_ID::RU},
                                         Shape{"9x20", 540, 1200, LANGUAGE_ID::JP}),
                         [](const auto& info) { return std::string("Shape") + info.param.name; });

}
