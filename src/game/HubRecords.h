#pragma once

struct AlienObjectRanking;
struct ArenaObjectRanking;
struct BossEventDamageRanking;
struct GameRankUserJson;
struct PvPRankUserJson;
struct UserProfile;

// What other players see of this one, made afresh at each call: the profile that goes along with his messages, and his
// rows of the leaderboards.
UserProfile GetSharableUserProfile();
GameRankUserJson GetJsonGameRankUser();
PvPRankUserJson GetJsonPvPRankUser();
ArenaObjectRanking GetJsonArenaObjectRanking();
AlienObjectRanking GetJsonAlienObjectRanking();
BossEventDamageRanking GetJsonBossEventDamageRanking();
