/*
 * Leaves the duel for home; the referee, if there is one, is first switched off and made to end
 * the match.
 */
#include "multiplayer/PopupPvPConfirmQuit.h"

#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonEndlessPvPManager.h"

REGISTER(PopupPvPConfirmQuit)

void PopupPvPConfirmQuit::OnQuit() {
  if (PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance()) {
    referee->SetEnabled(false);
    referee->EndPvpMatch();
  }
  Hub().OnHome();
}
