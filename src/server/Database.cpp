#include "server/Database.h"

#include "engine/Pack.h"

namespace {

enum class May { ALL, OWNER, OPERATOR };

// Whose path ends in "/" has a child for each country, with the rows below. The last children are those with the most
// of `rank`, which Redis keeps in order beside them, else by their names.
struct Branch {
  std::string_view path;
  May readAll, readOne, write;
  const char* rank = "";
};
constexpr size_t kLongestRow = 4 << 10, kMostRows = 100; // of a ranking
constexpr Branch kBranches[] = {
    {"UserData/UserProfile", May::OPERATOR, May::OWNER, May::OWNER},
    {"UserData/GiftCampaign", May::OPERATOR, May::ALL, May::OPERATOR}, // who knows a code may use it
    {"UserData/BossEventData", May::ALL, May::ALL, May::OPERATOR},
    {"UserData/RankingArea/ArenaV2", May::ALL, May::ALL, May::OPERATOR}, // the games write to Backend's boards
    {"UserData/RankingArea/Boss/Rank_22", May::ALL, May::ALL, May::OWNER, "damage"},
    {"UserData/RankingArea/Game/Global_v3", May::ALL, May::ALL, May::OPERATOR},
    {"UserData/RankingArea/Game/Nation_v3/", May::ALL, May::ALL, May::OPERATOR},
    {"UserData/RankingArea/PvP/Global_v3", May::ALL, May::ALL, May::OPERATOR},
    {"UserData/RankingArea/PvP/Nation_v3/", May::ALL, May::ALL, May::OPERATOR},
};
constexpr const char* kGifts = "UserData/GiftCampaign";

struct Place {
  const Branch* branch;
  std::string key, child; // no child: all of the branch
};

bool IsSegment(std::string_view name) {
  return !name.empty() && name.size() <= 128 && name != "." && name != ".." &&
         std::ranges::none_of(name, [](char letter) { return uint8_t(letter) < ' '; });
}

Place PlaceOf(const Data& path) {
  std::string clean; // without empty segments at its ends
  std::vector<std::string> segments;
  for (size_t at = 0; at <= path.Text().size();) {
    const size_t end = std::min(path.Text().find('/', at), path.Text().size());
    if (end > at) segments.push_back(path.Text().substr(at, end - at));
    at = end + 1;
  }
  for (const std::string& segment : segments) {
    if (!IsSegment(segment)) throw Refusal("no such path");
    clean += (clean.empty() ? "" : "/") + segment;
  }
  for (const Branch& branch : kBranches) {
    if (!clean.starts_with(branch.path)) continue;
    size_t end = branch.path.size();
    if (branch.path.ends_with('/')) end = std::min(clean.find('/', end), clean.size());
    if (end < clean.size() && clean[end] != '/') continue;
    std::string child = end < clean.size() ? clean.substr(end + 1) : "";
    if (child.find('/') == child.npos) return {&branch, "tree:" + clean.substr(0, end), std::move(child)};
  }
  throw Refusal("no such path");
}

void Check(const Player& player, May may, const std::string& child) {
  const bool isOwner = !child.empty() && (child == player.who.id || child == player.who.device);
  if (may == May::ALL || player.who.isOperator || (may == May::OWNER && isOwner)) return;
  throw Refusal("not yours");
}

// A prize's code names the player before the comma.
void CheckPrize(const Player& player, const Place& place) {
  const size_t comma = place.child.find(',');
  if (place.branch->path == kGifts && comma != std::string::npos && place.child.substr(0, comma) != player.who.id &&
      !player.who.isOperator)
    throw Refusal("not yours");
}

Data Unpacked(const std::string& bytes) {
  Data value;
  Unpack(bytes, value);
  return value;
}

// Children as their names, values and ranks by turns; without a value one goes.
constexpr const char* kWrite = R"(
local key = ARGV[1]
for i = 2, #ARGV, 3 do
  local child, value, rank = ARGV[i], ARGV[i + 1], ARGV[i + 2]
  redis.call('HDEL', key, child)
  redis.call('ZREM', key .. ':rank', child)
  if value ~= '' then redis.call('HSET', key, child, value) end
  if rank ~= '' then redis.call('ZADD', key .. ':rank', rank, child) end
end)";
Script g_Write{kWrite};
Script g_Replace{std::string("redis.call('DEL', ARGV[1], ARGV[1] .. ':rank')") + kWrite};

Script g_Best{R"(
local best, rows = redis.call('ZRANGE', ARGV[1] .. ':rank', -ARGV[2], -1), {}
for _, child in ipairs(best) do
  rows[#rows + 1] = child
  rows[#rows + 1] = redis.call('HGET', ARGV[1], child)
end
return rows)"};

void AddChild(std::vector<std::string>& arguments, const Place& place, const std::string& name, const Data& value) {
  const std::string_view rank = place.branch->rank;
  arguments.insert(arguments.end(), {name, value.IsNone() ? "" : Pack(value), ""});
  if (rank.empty() || value.IsNone()) return;
  if (arguments[arguments.size() - 2].size() > kLongestRow) throw Refusal("too long a row");
  arguments.back() = std::to_string(value[rank].Whole());
}

Script g_Take{R"(
local key, child, user = ARGV[1], ARGV[2], ARGV[3]
local value, taken = redis.call('HGET', key, child), 'taken:' .. key .. '/' .. child
if value then
  redis.call('HDEL', key, child)
  redis.call('DEL', taken)
  redis.call('HSET', taken, user, value)
  redis.call('EXPIRE', taken, 86400)
  return value
end
return redis.call('HGET', taken, user))"};

}

Task<Data> Database::Read(Player& player, const Data& wish) {
  const Place place = PlaceOf(wish[0]);
  Check(player, place.child.empty() ? place.branch->readAll : place.branch->readOne, place.child);
  CheckPrize(player, place);
  if (!place.child.empty()) co_return Unpacked((co_await m_Redis.Do("HGET", place.key, place.child)).Text());
  size_t last = size_t(std::max(0, wish[1].Int()));
  if (!player.who.isOperator) last = last ? std::min(last, kMostRows) : kMostRows;
  const bool isRanked = last && *place.branch->rank;
  Data found;
  if (isRanked) found = co_await m_Redis.Run(g_Best, place.key, std::to_string(last));
  if (!isRanked) found = co_await m_Redis.Do("HGETALL", place.key);
  Data::Table children;
  ForPairs(found, [&children](const auto& name, const auto& value) { children.emplace_back(name, Unpacked(value)); });
  if (!isRanked) std::ranges::sort(children, {}, &Data::Table::value_type::first);
  if (last && children.size() > last) children.erase(children.begin(), children.end() - ptrdiff_t(last));
  co_return children.empty() ? Data() : Data(std::move(children));
}

Task<Data> Database::Write(Player& player, const Data& change) {
  const Place place = PlaceOf(change[0]);
  Check(player, place.branch->write, place.child);
  std::vector<std::string> arguments{place.key};
  if (!place.child.empty()) {
    AddChild(arguments, place, place.child, change[1]);
    co_await m_Redis.Run(g_Write, std::move(arguments));
    co_return true;
  }
  for (const auto& [name, item] : change[1].Rows()) {
    if (!IsSegment(name) || name.find('/') != name.npos) throw Refusal("no such path");
    AddChild(arguments, place, name, item);
  }
  co_await m_Redis.Run(g_Replace, std::move(arguments));
  co_return true;
}

Task<Data> Database::Take(Player& player, const Data& path) {
  const Place place = PlaceOf(path);
  if (place.branch->path != kGifts || place.child.empty()) throw Refusal("no such path");
  CheckPrize(player, place);
  co_return Unpacked((co_await m_Redis.Run(g_Take, place.key, place.child, player.who.id)).Text());
}

Task<Data> Database::Config(Player&) {
  const Data found = co_await m_Redis.Do("HGETALL", "config");
  Data values = Data::Table{};
  ForPairs(found, [&values](const auto& name, const auto& value) { values.Set(name, value); });
  co_return values;
}
