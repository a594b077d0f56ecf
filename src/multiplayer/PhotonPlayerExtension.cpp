/*
 * Turns the profile into a published record, and the records of others into pictures.
 * FillShipRecord writes a record, UpdatePlayerData publishes this player's own, and Of reads a
 * member's, from which MainShip and SubShip choose what to show. Both directions use the same two
 * tables of ship ids, so a ship is published and drawn by one row. A change to Own() reaches the
 * others only when UpdatePlayerData runs; UpdateInDuel does both, but in duels only.
 */
#include "multiplayer/PhotonPlayerExtension.h"

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/PartType.h"
#include "engine/Picture.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/FlagManager.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

using Record = PhotonPlayerData;

// What the record says of each ship that may be shown.
struct ShipFields {
  // Pointers to members let one loop reach the numbered fields. baseLevel is null in kSubShips, so
  // code that walks those rows may use rank alone.
  int id;
  int Record::*baseLevel;
  int Record::*rank;
};
constexpr ShipFields kMainShips[] = {
    {1, &Record::ship1baseLevel, &Record::ship1Rank},       {2, &Record::ship2baseLevel, &Record::ship2Rank},
    {3, &Record::ship3baseLevel, &Record::ship3Rank},       {4, &Record::ship4baseLevel, &Record::ship4Rank},
    {5, &Record::ship5baseLevel, &Record::ship5Rank},       {6, &Record::ship6baseLevel, &Record::ship6Rank},
    {7, &Record::ship7baseLevel, &Record::ship7Rank},       {8, &Record::ship8baseLevel, &Record::ship8Rank},
    {101, &Record::ship101baseLevel, &Record::ship101Rank}, {352, &Record::ship352baseLevel, &Record::ship352Rank}};
constexpr ShipFields kSubShips[] = {{1, nullptr, &Record::tinyShip1Rank},    {2, nullptr, &Record::tinyShip2Rank},
                                    {3, nullptr, &Record::tinyShip3Rank},    {4, nullptr, &Record::tinyShip4Rank},
                                    {5, nullptr, &Record::tinyShip5Rank},    {6, nullptr, &Record::tinyShip6Rank},
                                    {7, nullptr, &Record::tinyShip7Rank},    {8, nullptr, &Record::tinyShip8Rank},
                                    {299, nullptr, &Record::tinyShip299Rank}};

// Ten levels make a step: 0 to 9 give 1, 25 gives 3, and 40 or more give 5.
int BaseLevel(int level) { return std::clamp(level / 10, 0, 4) + 1; }

}

// This is the ProfileManager's record itself, not a copy; the manager and its playerData must
// exist before the first call.
PhotonPlayerData& Own() { return *ProfileManager::Instance()->playerData; }

void PhotonPlayerExtension::UpdatePlayerData() { RoomsPort::Get().SetMyProperties(ToData(Own())); }

PhotonPlayerData PhotonPlayerExtension::Of(const RoomMember& member) {
  PhotonPlayerData record;
  // Set before the properties are read, so that it remains when no id was published; the score
  // board then loads no avatar.
  record.fbId = "-1";
  FromData(member.properties, record);
  record.pvp_name = OneLine(record.pvp_name);
  return record;
}

// Levels and ranks of all listed ships are written, not just of the chosen two, so a later change
// of shipType alone still finds its values. Nothing is published here.
void PhotonPlayerExtension::FillShipRecord(PhotonPlayerData& record, int mainShip, int subShip) {
  const PlayerProfile& profile = Profile();
  for (const ShipFields& ship : kMainShips) {
    record.*ship.baseLevel = BaseLevel(profile.GetPartLevelByID(ship.id, PartType::MAIN));
    record.*ship.rank = profile.GetMachineRankByID(ship.id, PartType::MAIN);
  }
  for (const ShipFields& ship : kSubShips) record.*ship.rank = profile.GetMachineRankByID(ship.id, PartType::SUB);
  // Full health, no boosters, and below no super mode and no drone: whatever the last fight left
  // in the record is cleared.
  record.shipHP = 100;
  record.shipLevel = 0;
  record.shipType = mainShip;
  record.tinyShipType = subShip;
  record.pvp_name = ProfileManager::Instance()->GetPublishedName();
  record.countryCode = FlagManager::Instance()->GetMyCountryCode();
  record.isSuper = false;
  record.droneType = 0;
  record.fbId = profile.m_FacebookID;
}

Picture PhotonPlayerExtension::MainShip(const PhotonPlayerData& record) {
  const auto ship = std::ranges::find(kMainShips, record.shipType, &ShipFields::id);
  if (ship == std::end(kMainShips)) return {};
  // The level comes from another player's record, where an unpublished one is 0; the clamp makes
  // that 1, and a claimed 9 becomes 5.
  return SpriteManager::GetMachineSprite(ship->id, record.*ship->rank, std::clamp(record.*ship->baseLevel, 1, 5),
                                         PartType::MAIN);
}

Picture PhotonPlayerExtension::SubShip(const PhotonPlayerData& record) {
  const auto ship = std::ranges::find(kSubShips, record.tinyShipType, &ShipFields::id);
  if (ship == std::end(kSubShips)) return {};
  return SpriteManager::GetMachineSprite(ship->id, record.*ship->rank, 1, PartType::SUB);
}

// Others may claim any level.
Picture PhotonPlayerExtension::Emblem(int rankIcon) {
  constexpr int kEmblems = 7;
  // Levels 0 and 1 give rank-1, 2 and 3 give rank-2, and 12 or more give rank-7.
  return SpriteManager::GetSpriteByName("rank-" + std::to_string(std::clamp(rankIcon / 2 + 1, 1, kEmblems)));
}

PhotonPlayerData* PhotonPlayerExtension::InDuel() { return Mode().isDuel ? &Own() : nullptr; }
