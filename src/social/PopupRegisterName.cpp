#include "social/PopupRegisterName.h"

#include "engine/Files.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonGUIManager.h"
#include "profile/PlayerProfile.h"

REGISTER(PopupRegisterName)

void PopupRegisterName::SaveName() {
  pvpPlayerName->Leave();
  const std::string& typed = pvpPlayerName->Value;
  const size_t first = typed.find_first_not_of(' ');
  if (first == typed.npos) return;
  constexpr const char* kTimesNamed = "CreatePvPName";
  Profile().SavePvpName(typed.substr(first, typed.find_last_not_of(' ') - first + 1));
  Settings::SetInt(kTimesNamed, Settings::GetInt(kTimesNamed) + 1);
  if (PhotonGUIManager* lobby = PhotonGUIManager::Shown()) lobby->LoadPvpInfo();
  OnClose();
}
