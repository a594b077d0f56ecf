/*
 * Saves the name for duels, either the typed one or the profile's name that stands as the hint,
 * and then lets a lobby that is on screen load its duel info.
 */
#include "social/PopupRegisterName.h"

#include "core/Format.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonGUIManager.h"
#include "profile/PlayerDuels.h"
#include "profile/ProfileManager.h"

REGISTER(PopupRegisterName)

void PopupRegisterName::Enabled() { pvpPlayerName->Hint = ProfileManager::Instance()->GetPlayerName(); }

void PopupRegisterName::SaveName() {
  pvpPlayerName->Leave();
  const std::string name(Trimmed(pvpPlayerName->Value.empty() ? pvpPlayerName->Hint : pvpPlayerName->Value));
  // Typed blanks don't fall back to the hint, as the choice is made before trimming; the popup
  // then stays open.
  if (name.empty()) return;
  constexpr const char* kTimesNamed = "CreatePvPName";
  MyDuels().SavePvpName(name);
  Settings::SetInt(kTimesNamed, Settings::GetInt(kTimesNamed) + 1);
  if (PhotonGUIManager* lobby = PhotonGUIManager::Shown()) lobby->LoadPvpInfo();
  OnClose();
}
