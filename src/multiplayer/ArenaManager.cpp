#include "multiplayer/ArenaManager.h"

#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

void ArenaManager::Load() { m_CurrentMatch = ProfileManager::MyProfile().m_ArenaMatch; }
