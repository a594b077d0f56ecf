/*
 * Opens the game against a test's own server and goes through its online menus as a player would.
 * The fetcher and the server's address are set before Enter opens the menu. Login begins in the
 * chat that OpenChat opens, and what others have to answer is awaited with OnlineSide::WaitFor,
 * which steps the game meanwhile.
 */
#include "OnlineGame.h"

#include <gtest/gtest.h>

#include "core/BigNumber.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Object.h"
#include "engine/Web.h"
#include "game/Shortcuts.h"
#include "profile/PlayerWallet.h"

OnlineGame::OnlineGame(const std::string& server, int levelsPassed) {
  SetFetcher({});
  Settings::SetText("server", server);
  Enter(levelsPassed);
}

void OnlineGame::Enter(int levelsPassed) {
  for (const char* seen : {"PopupDroneFeature", "OpenedPanelPVPInfo"}) Settings::SetInt(seen, 1);
  EXPECT_TRUE(OpenMenu(levelsPassed));
  Settings::SetInt("CreatePvPName", 2);
  MyWallet().m_Diamond = 1000;
  MyWallet().AddGold(500000);
  Wait(1);
}

void OnlineGame::OpenChat() {
  EXPECT_TRUE(Tap("AssistiveTouch"));
  Wait(1);
}

void OnlineGame::Login(const std::string& name) {
  EXPECT_TRUE(Tap("LoginFacebook"));
  // Without the form there is nothing to type into. ASSERT leaves just this method, so the caller
  // goes on after the failure.
  ASSERT_TRUE(Sees("InputName"));
  Type("InputName", name);
  Type("InputPassword", "secret");
  Tap("ButtonLogin");
  EXPECT_TRUE(Sees("InputFieldChat")) << "the chat follows the account";
  Wait(1);
}

bool OnlineGame::Sees(std::string_view control) {
  return OnlineSide::WaitFor([control] { return FindControl(control); });
}

bool OnlineGame::Reads(const std::string& text, double seconds) {
  const auto isShown = [&text] {
    for (Object* root : Scene::Roots())
      for (const ::Text* label : root->GetAllInChildren<::Text>(false))
        if (label->IsActive() && label->Value == text) return true;
    return false;
  };
  return OnlineSide::WaitFor(isShown, seconds);
}
