#include "multiplayer/ArenaManager.h"

#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"

void ArenaManager::Load() { m_CurrentMatch = Profile().m_ArenaMatch; }
