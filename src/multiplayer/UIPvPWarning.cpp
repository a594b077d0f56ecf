#include "multiplayer/UIPvPWarning.h"

#include "engine/Register.h"
#include "game/GameManager.h"

REGISTER(UIPvPWarning)

void UIPvPWarning::Setup(bool isWin) { m_TextWarning->Set(GameManager::GetGameTextByID(isWin ? 307 : 371)); }
