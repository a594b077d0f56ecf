/*
 * Offers a tree of values by path, kept as Redis hashes with a packed value in each field. PlaceOf
 * turns a path into a branch of kBranches, a key and perhaps a child, and refuses whatever lies
 * outside them. Read and Write then have Check apply the branch's rule to the player before they
 * ask Redis. A gift's code goes through Gift, which Read uses to look and Take to take. Config
 * reads a hash of its own outside the tree.
 */
#include "server/Database.h"

#include "engine/Pack.h"
#include "server/Row.h"

namespace {

enum class May { ALL, OWNER, OPERATOR }; // the owner of what stands under his account's id

// Whose path ends in "/" has a child for each country, with the rows below. The last children are those with the most
// of `rank`, which Redis keeps in order beside them, else by their names.
struct Branch {
  std::string_view path;
  // readAll is for the branch as a whole and readOne for a child; `write` covers both.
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

// Letters are compared as unsigned, since bytes above 127 may be negative as char and would count
// as control characters.
bool IsSegment(std::string_view name) {
  return !name.empty() && name.size() <= 128 && name != "." && name != ".." &&
         std::ranges::none_of(name, [](char letter) { return uint8_t(letter) < ' '; });
}

Place PlaceOf(const Data& path) {
  std::string clean; // without empty segments at its ends
  std::vector<std::string> segments;
  for (size_t at = 0; at <= path.Text().size();) {
    const size_t end = std::min(path.Text().find('/', at), path.Text().size());
    // Empty segments are dropped wherever they stand: "/a//b/" becomes "a/b".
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
    // The country belongs to the key: below "Nation_v3/", "us/a1" gives a key ending in
    // "Nation_v3/us" and the child "a1". As `clean` never ends in a slash, the country is never
    // empty.
    if (branch.path.ends_with('/')) end = std::min(clean.find('/', end), clean.size());
    // Without this, "UserData/UserProfiles" would pass for the branch "UserData/UserProfile".
    if (end < clean.size() && clean[end] != '/') continue;
    std::string child = end < clean.size() ? clean.substr(end + 1) : "";
    // A child is a single segment; a deeper path matches no branch and is refused.
    if (child.find('/') == child.npos) return {&branch, "tree:" + clean.substr(0, end), std::move(child)};
  }
  throw Refusal("no such path");
}

void Check(const Player& player, May may, const std::string& child) {
  // For a whole branch the child is empty and matches no account's id, so under OWNER that takes
  // an operator.
  const bool isOwner = player.who.HasAccount() && child == player.who.id;
  if (may == May::ALL || player.who.isOperator || (may == May::OWNER && isOwner)) return;
  throw Refusal("not yours");
}

Data Unpacked(const std::string& bytes) {
  Data value;
  Unpack(bytes, value);
  return value;
}

// Whoever knows a code may use it, but nobody finds one by trying. A prize's code names its player before the comma.
Task<Data> Gift(Redis& redis, const Player& player, const Place& place, bool isTaken) {
  const size_t comma = place.child.find(',');
  const bool isPrize = comma != std::string::npos;
  // A code such as "a1,x" works for the player a1 and for operators.
  if (isPrize && place.child.substr(0, comma) != player.who.id && !player.who.isOperator) throw Refusal("not yours");
  // Left empty for a prize, whose player has just been checked, and for operators.
  const std::string home = isPrize || player.who.isOperator ? "" : player.who.home;
  const Data found =
      co_await redis.Run("database.gift", place.key, place.child, player.who.id, home, isTaken ? "1" : "0");
  // The first entry is the reason for a refusal, empty if there is none; the second is the packed
  // gift.
  if (!found[0].Text().empty()) throw Refusal(found[0].Text());
  co_return Unpacked(found[1].Text());
}

void AddChild(std::vector<std::string>& arguments, const Place& place, const std::string& name, const Data& value) {
  const std::string_view rank = place.branch->rank;
  // Three words for each child: its name, its packed value and its rank. The last two stay empty
  // for an absent value, the rank also where the branch has none.
  arguments.insert(arguments.end(), {name, value.IsNone() ? "" : Pack(value), ""});
  if (rank.empty() || value.IsNone()) return;
  // The packed value is the last word but one, as the rank's place has been added already.
  if (arguments[arguments.size() - 2].size() > kLongestRow) throw Refusal("too long a row");
  arguments.back() = std::to_string(value[rank].Whole());
}

}

Task<Data> Database::Read(Player& player, const Data& wish) {
  const Place place = PlaceOf(wish[0]);
  Check(player, place.child.empty() ? place.branch->readAll : place.branch->readOne, place.child);
  if (!place.child.empty() && place.branch->path == kGifts) co_return co_await Gift(m_Redis, player, place, false);
  if (!place.child.empty()) co_return Unpacked((co_await m_Redis.Do("HGET", place.key, place.child)).Text());
  size_t last = size_t(std::max(0, wish[1].Int()));
  // For players 0 means 100 and 500 is cut to 100; for an operator 0 means no limit.
  if (!player.who.isOperator) last = last ? std::min(last, kMostRows) : kMostRows;
  // An operator who sets no limit gets even a ranked branch whole, sorted by name.
  const bool isRanked = last && *place.branch->rank;
  Data found;
  if (isRanked) found = co_await m_Redis.Run("database.best", place.key, std::to_string(last));
  if (!isRanked) found = co_await m_Redis.Do("HGETALL", place.key);
  Data::Table children;
  ForPairs(found, [&children](const auto& name, const auto& value) { children.emplace_back(name, Unpacked(value)); });
  // HGETALL promises no order, and the cut below needs the names sorted. Ranked rows stay as the
  // script returned them.
  if (!isRanked) std::ranges::sort(children, {}, &Data::Table::value_type::first);
  // Keeps the end of the list: of 120 children and a limit of 100, the first 20 go.
  if (last && children.size() > last) children.erase(children.begin(), children.end() - ptrdiff_t(last));
  co_return children.empty() ? Data() : Data(std::move(children));
}

Task<Data> Database::Write(Player& player, const Data& change) {
  const Place place = PlaceOf(change[0]);
  Check(player, place.branch->write, place.child);
  std::vector<std::string> arguments{place.key};
  if (!place.child.empty()) {
    // A player's row in a ranked branch is rebuilt with his identity; an operator's value and an
    // absent one pass unchanged. The record's type fits because the one branch with a rank holds
    // the boss damage.
    const bool isRow = *place.branch->rank && !player.who.isOperator && !change[1].IsNone();
    AddChild(arguments, place, place.child,
             isRow ? ToData(OwnRow<BossEventDamageRanking>(change[1], player.who)) : change[1]);
    co_await m_Redis.Run("database.write", std::move(arguments));
    co_return true;
  }
  // Without a child the value's rows replace the whole branch. They are all gathered and checked
  // before the script runs, so one bad name leaves the branch as it was.
  for (const auto& [name, item] : change[1].Rows()) {
    if (!IsSegment(name) || name.find('/') != name.npos) throw Refusal("no such path");
    AddChild(arguments, place, name, item);
  }
  co_await m_Redis.Run("database.replace", std::move(arguments));
  co_return true;
}

Task<Data> Database::Take(Player& player, const Data& path) {
  const Place place = PlaceOf(path);
  // Take needs a single code; the branch of gifts as a whole is refused.
  if (place.branch->path != kGifts || place.child.empty()) throw Refusal("no such path");
  co_return co_await Gift(m_Redis, player, place, true);
}

Task<Data> Database::Config(Player&) {
  const Data found = co_await m_Redis.Do("HGETALL", "config");
  // Starts as a table, so with no settings the reply is an empty table rather than none. These
  // values are plain text and aren't unpacked as the tree's are.
  Data values = Data::Table{};
  ForPairs(found, [&values](const auto& name, const auto& value) { values.Set(name, value); });
  co_return values;
}
