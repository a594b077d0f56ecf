/*
 * Packs the player's profile into the records used for sharing and rankings.
 * GetSharableUserProfile gathers the common part, writing machines and devices as comma-separated
 * text, and each ranking function puts the player's ID and its own scores in front of it. The
 * functions only read from the profile and the managers, so a record shows the state at the moment
 * of the call and has to be built after scores were updated.
 */
#include "game/HubRecords.h"

#include "data/DeviceItem.h"
#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonPlayerData.h"
#include "online/FlagManager.h"
#include "online/UserProfile.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"

namespace {

// The comma is left out while the text is empty, so the parts themselves must not be empty. The
// callers here give numbers, which never are.
template <class List, class Call>
std::string Joined(const List& list, Call call) {
  std::string text;
  for (const auto& item : list) text += (text.empty() ? "" : ",") + call(item);
  return text;
}

// An entry for every machine of the catalogue, also for those that he doesn't have.
std::string Machines(PartType type) {
  return Joined(*Catalogue().GetActiveMachine(type), [type](int id) {
    // A machine that isn't owned keeps this default part. Skipping it would shift the later
    // entries, as they carry no ID and are known only by their place in the catalogue's list.
    MachinePart part;
    for (const auto& owned : *Profile().GetAllMachinePart(type))
      if (owned->id == id) part = *owned;
    const std::string level = std::to_string(part.level);
    if (type == PartType::DRONE) return level;
    // Level 3, rank 1 and 120 EXP become "3-1-120"; a drone is just "3".
    return level + "-" + std::to_string(part.rank) + "-" + std::to_string(part.currentEXP);
  });
}

std::string Devices(const std::vector<std::shared_ptr<DeviceItem>>& slots) {
  // An empty slot is written as -1 to keep the places of the others, as in "12,-1,7".
  return Joined(slots, [](const auto& item) { return std::to_string(item ? item->GetDeviceItemDataID() : -1); });
}

}

UserProfile GetSharableUserProfile() {
  const PlayerProfile& profile = Profile();
  UserProfile shared;
  // The duel name stands in when there is no Facebook name.
  shared.pName = profile.m_FacebookName.empty() ? profile.m_pvp_name : profile.m_FacebookName;
  shared.ccode = FlagManager::Instance()->GetMyCountryCode();
  shared.lv = profile.m_IndexLevelPass;
  shared.star = profile.GetTotalStar();
  shared.endl = profile.m_EndlessHighestScores;
  shared.cp = profile.GetCombatPower().ToInt();
  shared.spshp = Machines(PartType::MAIN);
  shared.tishp = Machines(PartType::SUB);
  shared.drn = Machines(PartType::DRONE);
  shared.core = Machines(PartType::COREPOWER);
  shared.mainDevices = Devices(profile.GetEquippedMainShipDeviceItems());
  shared.subDevices = Devices(profile.GetEquippedSubShipDeviceItems());
  shared.coreDevices = Devices(profile.GetEquippedCoreDeviceItems());
  shared.vip = profile.m_VipRank;
  shared.pP = ProfileManager::Instance()->playerData->pvp_point;
  shared.med = profile.GetTotalMedal();
  return shared;
}

GameRankUserJson GetJsonGameRankUser() { return {Profile().m_FacebookID, GetSharableUserProfile()}; }

PvPRankUserJson GetJsonPvPRankUser() {
  const PlayerProfile& profile = Profile();
  // The values go in by position, so their order must match the struct. The win rate loses its
  // fraction: 57.9 becomes 57.
  return {profile.m_FacebookID, profile.m_rank_icon_id, int(profile.GetWinRate()), profile.m_pvp_point,
          GetSharableUserProfile()};
}

ArenaObjectRanking GetJsonArenaObjectRanking() {
  return {Profile().m_FacebookID, Hub().GetArenaWinStreak(), Hub().GetArenaTotalLose(), GetSharableUserProfile()};
}

AlienObjectRanking GetJsonAlienObjectRanking() {
  const PlayerProfile& profile = Profile();
  return {profile.m_FacebookID, profile.GetTotalAlienStar(), profile.Seasons().GetCurrentWeekEventIten().ToInt(),
          GetSharableUserProfile()};
}

BossEventDamageRanking GetJsonBossEventDamageRanking() {
  return {Profile().m_FacebookID, BossEvent::Get().m_bossEventPointPerEvent, GetSharableUserProfile()};
}
