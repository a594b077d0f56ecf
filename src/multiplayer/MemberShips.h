#pragma once

#include <map>

#include "engine/Component.h"
#include "engine/Vec2.h"

struct RoomEvent;

// The other members' ships over this player's own fight, where their pilots have them. Each device tells ten times a
// second where its ship is; between two reports the others' ships glide. It belongs to the screen, so that both go on
// while this player has paused.
class MemberShips : public Component {
 public:
  FIELDS(Component)
  void Created() override;
  void EachFrame() override;

 private:
  static constexpr double kSilence = 1.5; // seconds after which a ship is gone
  struct Other {
    Ref<Object> object;
    Vec2 goal;                // a share of the view, since each flies through a sky of his own
    double heard = -kSilence; // in game time
  };
  void Tell();
  void OnRoomEvent(const RoomEvent& event);
  void Dress(int member, Object& ship) const;
  std::map<int, Other> m_Ships; // by the members' numbers
  double m_LastReport = 0;      // by the clock on the wall, as the line has only so much room
};
