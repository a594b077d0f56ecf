#include "ui/play/PopupResult.h"

#include "engine/Register.h"
#include "game/GameManager.h"

REGISTER(PopupResult)

void PopupResult::Setup(bool isWin, bool) { m_TextTitle->Set(GameManager::GetGameTextByID(isWin ? 107 : 108)); }

void PopupResult::OnBack() { GameManager::Instance()->OnHome(); }
