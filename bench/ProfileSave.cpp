// What one save costs the frame in which it is made, for a player who owns everything.

#include <filesystem>

#include "Figure.h"
#include "core/EventManager.h"
#include "data/DeviceItem.h"
#include "data/GameData.h"
#include "data/SkillInfo.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "game/GameManager.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

void OwnEverything(PlayerProfile& profile) {
  const GameData& data = Catalogue();
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const int id : *data.GetActiveMachine(type)) profile.UnlockMachine(id, type);
  for (const int id : data.GetActiveDrones()) profile.UnlockDrone(id);
  // Each level of a card is a separate unlock, so a card with three of them takes three calls.
  for (const CardInfo& card : data.GetCardInfoList())
    for (int level = 1; level <= card.GetCardCount(); ++level) profile.UnlockCard(card.id, level, false);
  for (const SkillInfo& skill : data.GetListSkillInfo()) profile.UnlockSkill(skill.id);
  for (int i = 0; i < 500; ++i) profile.AddDeviceItem(1);
  for (int i = 0; i < 200; ++i) profile.AddIAPBought(i);
  // The IDs have 15 digits and differ from each other, so 200 separate friends go into the save.
  for (int i = 0; i < 200; ++i)
    profile.AddFriend({std::to_string(100000000000000 + i), "A friend of some name", "de", 12, "See you at the boss!"});
}

FIGURE(profile_save_ms, 10) {
  // Comes before the managers are made, so that what other runs have saved doesn't get into the
  // number.
  std::filesystem::remove_all(Files::Saves());
  App::Open({.hasWindow = false});
  Object::Make("EventManager")->Add<EventManager>();
  Object::Make("GameManager")->Add<GameManager>()->SetEnabled(false);
  auto* service = Object::Make("ProfileManager")->Add<ProfileManager>();
  OwnEverything(service->MyProfile());
  // By the clock, because waiting for the disk holds up the frame too, and a count of this
  // thread's work would leave that out.
  const double taken = Milliseconds(Count::TIME, 20, [service] {
    // Changes the profile before each save, so that no round writes the same state as the one
    // before.
    service->MyProfile().AddGem(1);
    service->SaveWithin(0);
    service->Flush();
  });
  App::Close();
  return taken;
}

}
