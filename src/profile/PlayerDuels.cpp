// The duel record and friends.

#include "core/Format.h"
#include "multiplayer/PhotonPlayerData.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"
#include "profile/SavedTexts.h"

namespace {

constexpr int kFriendRoom = 2; // pvp_mode of a duel between friends

// It holds a value from the booking of a loss until the next result or TakeBackDuel. It lives in
// memory alone, so after a restart the loss stands.
std::optional<int> g_PointsBeforeDuel; // that is booked as lost: its win takes the loss back

// A count that is kept beside what it counts.
void ReadCount(std::string& text, double& count) {
  if (ReadDecimal(text, count)) return;
  text = "0";
  count = 0;
}

}

const std::array<int, 15> SavedDuels::pvpLevelList{0,     50,    100,   200,    500,    1000,   2000,   5000,
                                                   10000, 20000, 50000, 100000, 200000, 500000, 1000000};

void SavedDuels::Repair() {
  FloorAtZero({&m_pvp_point});
  // The icon id is the level less one, so the level has to stay within 1 to 15.
  m_pvp_level = std::clamp(m_pvp_level, 1, int(pvpLevelList.size()));
}

void PlayerDuels::SavePvPInformation(int pvpPoint, bool isWin) {
  if (ProfileManager::Instance()->playerData->pvp_mode == kFriendRoom) return;
  // This must come before Raise, since it keeps the points as they were before the loss. A win
  // empties it, so a second win in a row takes back no further loss. Example: 3 wins and 2 losses
  // become 3 and 3 when the duel begins, then 4 and 2 when it is won.
  const auto before = std::exchange(g_PointsBeforeDuel, isWin ? std::nullopt : std::optional(m_pvp_point));
  if (before && isWin) --m_pvp_lose;
  ++(isWin ? m_pvp_win : m_pvp_lose);
  Raise(m_pvp_point, pvpPoint);
  SaveDuelRecord();
}

void PlayerDuels::TakeBackDuel() {
  if (!g_PointsBeforeDuel || ProfileManager::Instance()->playerData->pvp_mode == kFriendRoom) return;
  // The points go back to the remembered value instead of having the loss added again, because the
  // floor at zero may have cut it: 5 points that fell to 0 come back as 5.
  m_pvp_point = *std::exchange(g_PointsBeforeDuel, std::nullopt);
  --m_pvp_lose;
  SaveDuelRecord();
}

void PlayerDuels::SaveDuelRecord() {
  ProfileManager::Instance()->playerData->pvp_point = m_pvp_point;
  m_pvp_point = std::max(m_pvp_point, 0);
  // The counts are doubles, so the fraction survives: 4 wins and 2 losses give about 66.7. Without
  // a win the rate is 0, which also avoids 0 / 0.
  m_win_rate = m_pvp_win > 0 ? m_pvp_win / (m_pvp_win + m_pvp_lose) * 100 : 0;
  // The counts themselves aren't saved, so their texts must be renewed before the level is worked
  // out, which saves too.
  m_pvp_win_string = TextOf(m_pvp_win);
  m_pvp_lose_string = TextOf(m_pvp_lose);
  m_win_rate_string = TextOf(m_win_rate);
  UpPvPLevelByPvPPoint(m_pvp_point);
  Whole(this).SaveDataToLocal(true);
}

int PlayerDuels::UpPvPLevelByPvPPoint(int pvpPoint) {
  // upper_bound finds how many thresholds the points have reached, and that number is the level:
  // 120 points reach 0, 50 and 100, so level 3 and icon 2. Negative points leave the level as it
  // was.
  if (pvpPoint >= 0) m_pvp_level = int(std::ranges::upper_bound(pvpLevelList, pvpPoint) - pvpLevelList.begin());
  m_rank_icon_id = m_pvp_level - 1;
  if (const auto& published = ProfileManager::Instance()->playerData) published->pvp_level = m_pvp_level;
  Whole(this).SaveDataToLocal(false);
  return m_pvp_level;
}

// Friends.

void PlayerDuels::AddFriend(const PlayerFriend& playerFriend) {
  if (!CheckFriendExist(playerFriend.fbid)) m_PlayerFriends.push_back(std::make_shared<PlayerFriend>(playerFriend));
}

void PlayerDuels::DeleteFriend(const std::string& id) {
  std::erase_if(m_PlayerFriends, [&id](const auto& playerFriend) { return playerFriend->fbid == id; });
}

void PlayerDuels::SortFriends() {
  auto& all = m_PlayerFriends;
  for (size_t i = 0; i < all.size(); ++i)
    for (size_t j = i + 1; j < all.size(); ++j)
      if (all[i]->msgCount < all[j]->msgCount) std::swap(all[i], all[j]);
}

std::shared_ptr<PlayerFriend> PlayerDuels::GetFriendByID(const std::string& id) const {
  const auto found = std::ranges::find_if(m_PlayerFriends, [&id](const auto& other) { return other->fbid == id; });
  return found == m_PlayerFriends.end() ? nullptr : *found;
}

std::vector<std::string> PlayerDuels::GetFriendIDs() const {
  std::vector<std::string> ids;
  for (const auto& playerFriend : m_PlayerFriends) ids.push_back(playerFriend->fbid);
  return ids;
}

std::string PlayerDuels::GetFriendNameByID(const std::string& id) const {
  const auto playerFriend = GetFriendByID(id);
  return playerFriend ? playerFriend->playerName : "";
}

void PlayerDuels::IncreaseMessageByID(const std::string& id) {
  if (id == Whole(this).m_FacebookID) return;
  if (const auto playerFriend = GetFriendByID(id)) playerFriend->IncreaseMessageCount();
}

void PlayerDuels::UpdateLastMessage(const std::string& id, const std::string& message) {
  if (const auto playerFriend = GetFriendByID(id)) playerFriend->lastMessage = message;
}

void PlayerDuels::AddBlock(const std::string& id) {
  if (!CheckFriendBlocked(id)) m_PlayerBlocked.push_back(id);
}
bool PlayerDuels::CheckFriendBlocked(const std::string& id) const {
  return std::ranges::count(m_PlayerBlocked, id) > 0;
}

// The duel rank.

double PlayerDuels::GetProgressRank() const {
  // The share runs from zero, not from the start of the level: 120 points on the way to 200 give
  // 0.6.
  const auto next = std::ranges::upper_bound(pvpLevelList, m_pvp_point);
  return next == pvpLevelList.end() ? 1 : double(m_pvp_point) / *next;
}

std::string PlayerDuels::GetProgressRankString() const {
  // On the last level there is no next threshold and the text ends in "/0".
  const auto next = std::ranges::upper_bound(pvpLevelList, m_pvp_point);
  return std::to_string(m_pvp_point) + "/" + std::to_string(next == pvpLevelList.end() ? 0 : *next);
}

void PlayerDuels::UpPvPRankIDIconByPvPLevel(int level) {
  m_rank_icon_id = level - 1;
  Whole(this).SaveDataToLocal(false);
}

void PlayerDuels::LoadDuelRecord() {
  ReadCount(m_pvp_lose_string, m_pvp_lose);
  ReadCount(m_pvp_win_string, m_pvp_win);
  ReadCount(m_win_rate_string, m_win_rate);
}
