/*
 * Stores the player's answer and hands control back through a callback that runs at most once for
 * each time it is set.
 */
#include "ui/menus/PopupRateGame.h"

#include "core/SoundManager.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Register.h"

REGISTER(PopupRateGame)

namespace {

constexpr const char* kAnswer = "Rate_Game"; // 0 not yet, 1 rated, 2 refused

}

void PopupRateGame::Leave(int answer) {
  if (IsClosing) return;
  SoundManager::PlayButtonClick();
  // An answer of 0 is not written, so leaving with "later" after OnRate keeps the stored 1.
  if (answer != 0) Settings::SetInt(kAnswer, answer);
  const auto callback = std::exchange(_MyCallback, {});
  OnClose();
  if (callback) callback();
}

// The popup stays open behind the store's page.
void PopupRateGame::OnRate() {
  SoundManager::PlayButtonClick();
  Settings::SetInt(kAnswer, 1);
  if (const auto callback = std::exchange(_MyCallback, {})) callback();
  App::OpenWebPage(linkRate);
}
