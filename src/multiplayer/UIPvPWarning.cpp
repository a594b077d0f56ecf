#include "multiplayer/UIPvPWarning.h"

#include "engine/Register.h"
#include "game/Shortcuts.h"

REGISTER(UIPvPWarning)

void UIPvPWarning::Setup(bool isWin) { m_TextWarning->Set(GameText(isWin ? 307 : 371)); }
