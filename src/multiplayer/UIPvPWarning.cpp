/*
 * Setup puts the PvP manager, if there is one, into spectating mode and picks the warning by
 * isWin; each frame then shows the manager's cooldown time.
 */
#include "multiplayer/UIPvPWarning.h"

#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonEndlessPvPManager.h"

REGISTER(UIPvPWarning)

void UIPvPWarning::Setup(bool isWin) {
  if (PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance()) referee->spectatingMode = true;
  m_TextWarning->Set(GameText(isWin ? 307 : 371));
}

void UIPvPWarning::EachFrame() {
  if (const auto* referee = PhotonEndlessPvPManager::Instance()) m_TextTime->Set(referee->GetCooldownTime());
}
