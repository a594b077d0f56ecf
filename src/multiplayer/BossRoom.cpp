/*
 * Keeps this player's part in the world boss event on the device, and reads and writes what the
 * shared room shows. BossEvent is a single record that starts at zero, so Load must run before its
 * saved numbers count. BossRoom keeps nothing itself: the marks, the opening times and the board
 * are worked out anew from the record or the room's members. The damage that PublishDamage sets on
 * a player is what Board later ranks.
 */
#include "multiplayer/BossRoom.h"

#include <charconv>

#include "core/ToInt.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/ports/RoomsPort.h"

namespace {

constexpr const char* kScore = PhotonPlayerProperties::PlayerScoreProp;

DateTime TimeOf(const std::string& text) {
  DateTime time;
  DateTime::Parse(text, time);
  return time;
}

}

BossEvent& BossEvent::Get() {
  static BossEvent event;
  return event;
}

void BossEvent::Load() {
  // The boss himself isn't saved, so after loading he is unknown until somebody sets him again.
  m_bossInfor = nullptr;
  m_bossEventPoint = Settings::GetFloat("BossEventPoint");
  // The damage is kept as a text, since a floating-point number can't hold every 64-bit value
  // exactly.
  m_bossEventPointPerEvent = std::strtoll(Settings::GetText("m_bossEventPointPerEvent", "0").c_str(), nullptr, 10);
}

void BossEvent::Save() const {
  Settings::SetFloat("BossEventPoint", m_bossEventPoint);
  Settings::SetText("m_bossEventPointPerEvent", std::to_string(m_bossEventPointPerEvent));
}

Data BossRoom::Marks(const BossInfor& record) {
  return Data::Table{{EventId, record.id},
                     {EventName, record.mEventName},
                     {EventBossName, record.mBossName},
                     {EventBossType, record.mBossLevel}};
}

int64_t BossRoom::Number(const Data& room, const char* name) {
  const Data& value = room[name];
  if (value.IsNumber()) return value.Whole();
  const std::string& text = value.Text();
  const char* end = text.data() + text.size();
  int64_t number = 0;
  const auto [stop, failure] = std::from_chars(text.data(), end, number);
  // The whole text must be a number: "120" gives 120, while "120x" and an empty text give -1, as
  // does a number too big for 64 bits.
  return failure == std::errc() && stop == end ? number : -1;
}

bool BossRoom::IsOpen(const BossInfor* record, bool isStarting) {
  // A missing record, a room that isn't available and a dead boss close the event before the dates
  // are looked at.
  if (!record || !record->isRoomAvailable || record->isDead) return false;
  const DateTime now = Clock::Local(), start = TimeOf(record->mStartDate), end = TimeOf(record->mEndDate);
  return isStarting ? start < now && now < end : start <= now && now <= end;
}

void BossRoom::PublishDamage(int64_t damage) {
  // The score travels as an int, the type in which Board reads it back.
  RoomsPort::Get().SetMyProperties(Data::Table{{kScore, ToInt(double(damage))}});
}

std::string BossRoom::Board(size_t most) {
  std::vector<RoomMember> members = RoomsPort::Get().Members();
  const auto score = [](const RoomMember& member) { return member.properties[kScore].Int(); };
  std::erase_if(members, [score](const RoomMember& member) { return score(member) <= 0; });
  // The sort is stable, so players with equal scores keep the order in which the room lists them.
  std::ranges::stable_sort(members, std::greater(), score);
  // Cut only after sorting, so that the best remain. The smaller of the two sizes keeps a short
  // list from being filled up with empty members.
  members.resize(std::min(members.size(), most));
  std::string board;
  for (const RoomMember& member : members)
    board += PhotonPlayerExtension::Of(member).pvp_name + " dealed " + std::to_string(score(member)) + " damage\n";
  return board;
}
