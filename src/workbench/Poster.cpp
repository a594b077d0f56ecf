/*
 * Plays through three fights and one screen and saves a picture of each in a single strip.
 * SavePoster opens the scenes in turn, and Fly steers the ship in steps of the app until the
 * moment to be shown. The duel needs a partner, so OpenDuel puts a made-up room in place of the
 * real one. Profile changes carry over from scene to scene, which makes their order matter.
 */
#include "workbench/Poster.h"

#include "combat/player/Fighter.h"
#include "data/PartType.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/DateTime.h"
#include "engine/Input.h"
#include "engine/Strip.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/ports/RoomsPort.h"
#include "profile/MachinePart.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "workbench/Workbench.h"

namespace {

// Somebody to fight a duel with, where there is no server.
class SparringRoom : public RoomsPort {
 public:
  State GetState() const override { return State::IN_ROOM; }
  // Kept only to be handed back by Members, as a server would do.
  void SetMyProperties(const Data& properties) override { m_Own = properties; }
  std::vector<RoomMember> Members() const override {
    const Data::Table partner{{"pvp_name", "Nova"}, {"ready", true},       {"pvp_life", 1},       {"shipHP", 72},
                              {"shipType", 5},      {"ship5Rank", 4},      {"ship5baseLevel", 4}, {"shipLevel", 3},
                              {"tinyShipType", 2},  {"match_point", 44200}};
    // The player is the master, and the partner's properties never change.
    return {{.number = 1, .isLocal = true, .isMaster = true, .properties = m_Own},
            {.number = 2, .properties = partner}};
  }

 private:
  Data m_Own;
};

void OpenDuel() {
  RoomsPort::Use(std::make_unique<SparringRoom>());
  // Fills the player's record from the ship in use; the name is set after it.
  PhotonPlayerExtension::FillShipRecord(Own(), Profile().GetUsingPartID(PartType::MAIN), 1);
  Own().pvp_name = "Ada";
  for (const PartType type : {PartType::MAIN, PartType::SUB})
    for (const auto& part : *Profile().GetAllMachinePart(type)) part->level = part->rank = 1; // or nobody gets near it
  Profile().SetPlayMode(PlayMode::PM_PVP);
  // The change takes many steps. The loop ends only when the scene stands, the ship is there and
  // the pause is over, since Fly uses the ship at once.
  Hub().ChangeScene("EndlessPvPMode");
  while (Hub().IsChangingScene() || !Ship() || Hub().IsPauseGame()) App::Step(false);
}

void Fly(double seconds) {
  // The finger goes down on the ship itself and then swings 0.1 to either side of that point.
  const Vec2 home = Camera::ToView(Ship()->Position());
  Input::Press(home);
  for (int step = 0; step < int(seconds / Time::kStep); ++step) {
    Input::Move(home + Vec2{0.1 * std::sin(step * Time::kStep), 0});
    App::Step(false);
    // A lost ship is revived, so that the flight lasts its full time.
    if (Hub().IsPreLoseGame()) Hub().Revive();
  }
}

}

bool SavePoster(const std::string& file) {
  constexpr int kGap = 8;                // pixels
  Clock::Set(DateTime(2024, 5, 14, 12)); // when there is no season
  Strip strip;
  const auto addFight = [&strip](double seconds) {
    Fly(seconds);
    // The picture is taken while the finger is still down, as it would be in play.
    strip.Add();
    Input::Release();
  };
  if (!Workbench::Open({"level", "4"})) return false;
  addFight(7);
  OpenDuel();
  addFight(22.2);
  // Must come before the boss fight opens, so that the fight starts with this ship.
  Profile().SetMainPart(3, false);
  if (!Workbench::Open({"boss", "10"})) return false;
  addFight(14.2);
  if (!Workbench::Open({"screen", "PopupUpgrade2"})) return false;
  for (int step = 0; step < 60; ++step) App::Step(false); // it opens
  strip.Add();
  // Takes the made-up room away again.
  RoomsPort::Use(nullptr);
  return strip.Save(file, kGap);
}
