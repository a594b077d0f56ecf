/*
 * Answers a game's packed requests about saved records, leaderboards and friend requests. Answer
 * unpacks the request, picks a method by its type and packs what that returns. The methods compare
 * the request with `who`, the caller's identity, and answer with a status other than 0 when it
 * doesn't fit. The leaderboard types are turned into an index of kBoards, whose lambdas make the
 * row and its score. What lasts is kept in Redis; the methods share nothing else.
 */
#include "server/Backend.h"

#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Pack.h"
#include "online/QuillorClient.h"
#include "server/Row.h"

namespace {

using Kind = QuillorClient::RequestType;

constexpr int kMostRequests = 200;
constexpr size_t kLongestRecord = 512 << 10; // of a player; they have some 30 KB, and six copies are kept
constexpr const char* kWorld = "gl";

// A leaderboard's row as it may stand there, and what it is ranked by: the first number, then the second.
struct Row {
  Data data;
  std::string country;
  double score = 0;
};

template <class Record, class Score>
Row RowOf(const Data& data, const Identity& who, Score score) {
  const Record record = OwnRow<Record>(data, who);
  const auto [first, second] = score(record);
  // The first number weighs 1e7 and the second stays below that, so it can only break ties: level
  // 12 with 30 stars gives 120000030. Negative numbers count as 0. The highest score is about
  // 1e15, where a double still holds whole numbers exactly.
  const double points = std::clamp(double(first), 0.0, 1e8) * 1e7 + std::clamp(double(second), 0.0, 1e7 - 1);
  return {ToData(record), record.up.ccode, points};
}

struct Board {
  const char* name;
  bool isWeekly;
  // A plain function pointer, so the lambdas in kBoards must not capture anything.
  Row (*row)(const Data& data, const Identity& who);
};
// Answer works out the index from the request's type, so the order here must follow the pairs of
// push and read types.
constexpr Board kBoards[] = {
    {"campaign", false,
     [](const Data& data, const Identity& who) {
       return RowOf<GameRankUserJson>(data, who, [](const auto& row) { return std::pair(row.up.lv, row.up.star); });
     }},
    {"duels", false,
     [](const Data& data, const Identity& who) {
       return RowOf<PvPRankUserJson>(data, who, [](const auto& row) { return std::pair(row.pPoint, row.wRate); });
     }},
    {"arena", false,
     [](const Data& data, const Identity& who) {
       // Fewer losses rank higher: 12 wins give 120000097 with 3 losses and 120000095 with 5. From
       // 100 losses on, the second number is 0.
       return RowOf<ArenaObjectRanking>(data, who, [](const auto& row) { return std::pair(row.win, 100 - row.lose); });
     }},
    {"alien", true,
     [](const Data& data, const Identity& who) {
       return RowOf<AlienObjectRanking>(data, who,
                                        [](const auto& row) { return std::pair(row.alienCoin, row.alienStar); });
     }},
};

// Weeks begin on Sunday, as the aliens' do in the game. The first day of all was a Thursday.
std::string KeyOf(const Board& board) {
  // The 4 moves the change of weeks to Sunday: day 2, a Saturday, gives 6 / 7 = 0, and day 3 gives
  // 7 / 7 = 1.
  const int64_t day = Clock::Utc().Milliseconds() / 86'400'000, week = (day + 4) / 7;
  // A new week has a key of its own and so starts with an empty board, while "board:campaign"
  // stays the same.
  return std::string("board:") + board.name + (board.isWeekly ? ":" + std::to_string(week) : "");
}

std::string CountryOf(const std::string& code) {
  // A country named like the world's area would mix its rows with the world's, so that code
  // becomes "unknown", as unfit ones do.
  return code.size() <= 8 && Files::IsPlainName(code) && code != kWorld && code != "rows" ? code : "unknown";
}

Data Status(int status) { return Data::Table{{"status", status}}; }

}

Task<std::string> Backend::Answer(Identity who, std::string body) {
  Data request, reply;
  if (!Unpack(body, request, kMostValues)) throw Refusal("no request");
  const Kind kind = Kind(request["type"].Int());
  // A push type and the read type after it share a board: offsets 0 and 1 give 0, offsets 2 and 3
  // give 1. For other types the result isn't used.
  const int board = (int(kind) - int(Kind::PUSH_LEADERBOARD)) / 2;
  if (kind == Kind::SAVE_GAME) {
    reply = co_await Save(who, request);
  } else if (kind == Kind::LOAD_GAME) {
    reply = co_await Load(who, request);
  } else if (kind >= Kind::PUSH_LEADERBOARD && kind <= Kind::READ_ALIEN_LEADERBOARD) {
    // Relies on the enum's numbers: pushes are even, reads odd.
    const bool isPush = int(kind) % 2 == 0;
    if (isPush) reply = co_await Push(who, request, board);
    if (!isPush) reply = co_await Read(who, request, board);
  } else if (kind == Kind::SEND_FRIEND_REQUEST) {
    reply = co_await SendRequest(who, request);
  } else if (kind == Kind::FETCH_FRIEND_REQUEST || kind == Kind::FETCH_SENT_FRIEND_REQUEST) {
    reply = co_await FetchRequests(who, request, kind == Kind::FETCH_SENT_FRIEND_REQUEST);
  } else if (kind == Kind::ANSWER_FRIEND_REQUEST || kind == Kind::DELETE_FRIEND_REQUEST) {
    // Answering a request and deleting it both end in its removal.
    reply = co_await DeleteRequest(who, request);
  } else {
    throw Refusal("no such request");
  }
  co_return Pack(reply);
}

Task<Data> Backend::Save(const Identity& who, const Data& request) {
  UserDataObject copy;
  if (!FromData(request["data"], copy)) throw Refusal("no profile");
  // A guest can't save even under his own id. An operator may save anybody's record, which the
  // script is told by "1".
  const bool isOwn = who.HasAccount() && copy.id == who.id;
  if (!isOwn && !who.isOperator) co_return Status(1);
  copy.device = who.device;
  // Packed again after the device was set, so the limit counts the bytes that are stored, not
  // those received.
  const std::string packed = Pack(ToData(copy));
  if (packed.size() > kLongestRecord) throw Refusal("too long a record");
  const Data isKept = co_await m_Redis.Run("backend.save", copy.id, packed, isOwn ? "0" : "1");
  co_return Status(isKept.Int() == 1 ? 0 : QuillorResponse::kOutgrown);
}

Task<Data> Backend::Load(const Identity& who, const Data& request) {
  const std::string id = request["id"].Text();
  Data reply = Status(id == who.id || who.isOperator ? 0 : 1), profile;
  // Redis is asked only once the status allows it; a refused caller gets status 1 with empty data.
  if (reply["status"].Int() == 0) Unpack((co_await m_Redis.Do("GET", "profile:" + id)).Text(), profile);
  reply.Set("data", std::move(profile));
  co_return reply;
}

Task<Data> Backend::Push(const Identity& who, const Data& request, int index) {
  const Board& board = kBoards[index];
  if (!who.HasAccount()) co_return Status(1);
  const Row row = board.row(request["data"], who);
  const std::string packed = Pack(row.data);
  if (packed.size() > kLongestRow) co_return Status(2);
  const std::string seconds = board.isWeekly ? "1814400" : "0"; // three weeks
  co_await m_Redis.Run("backend.push", KeyOf(board), who.id, CountryOf(row.country), std::to_string(row.score), packed,
                       seconds);
  co_return Status(0);
}

Task<Data> Backend::Read(const Identity& who, const Data& request, int index) {
  // Tested before CountryOf, which would turn "gl" into "unknown".
  const bool isWorld = request["global"].Flag() || request["cc"].Text() == kWorld;
  const std::string area = isWorld ? kWorld : CountryOf(request["cc"].Text());
  const Data found = co_await m_Redis.Run("backend.read", KeyOf(kBoards[index]), area, who.id,
                                          std::to_string(std::clamp(request["size"].Int(), 0, int(kMostRows))));
  Data::List rows;
  // The entry is added before Unpack fills it, so bytes that can't be read still leave an entry,
  // and the rows after it keep their places.
  for (const Data& packed : found[0].Items()) Unpack(packed.Text(), rows.emplace_back());
  co_return Data::Table{{"records", std::move(rows)}, {"status", 0}, {"rank", found[1]}};
}

Task<Data> Backend::SendRequest(const Identity& who, const Data& request) {
  FriendRequest wish;
  if (!who.HasAccount() || !FromData(request["req"], wish) || wish.fId != who.id || wish.tId == who.id)
    co_return Status(1);
  // One pair of players has one id, such as "a1-b2". DeleteRequest splits it at the first dash,
  // which relies on the sender's id having none.
  wish.reqId = who.id + "-" + wish.tId;
  wish.fName = who.name;
  // The minimum matters for short names, which resize would otherwise fill up with zeros.
  wish.tName.resize(std::min<size_t>(wish.tName.size(), 64));
  wish.stt = int(FriendReqStt::PENDING);
  wish.time = int64_t(Clock::Utc().Unix());
  const Data isSent =
      co_await m_Redis.Run("backend.request", who.id, wish.tId, Pack(ToData(wish)), std::to_string(kMostRequests));
  co_return Status(isSent.Int() == 1 ? 0 : 2);
}

Task<Data> Backend::FetchRequests(const Identity& who, const Data& request, bool isSent) {
  const std::string key = (isSent ? "requests:from:" : "requests:to:") + who.id;
  const Data found = co_await m_Redis.Do("HVALS", key);
  Data::List all;
  for (const Data& packed : found.Items()) Unpack(packed.Text(), all.emplace_back());
  // HVALS gives the entries in no particular order, and paging needs a steady one.
  std::ranges::sort(all, {}, [](const Data& entry) { return entry["time"].Whole(); });
  // Of 5 entries, a skip of 4 and a limit of 10 leave one; a skip of 9 is cut to 5 and leaves
  // none.
  const size_t first = std::min(all.size(), size_t(std::max(0, request["skip"].Int())));
  const size_t count = std::min(all.size() - first, size_t(std::clamp(request["limit"].Int(), 0, kMostRequests)));
  const auto start = all.begin() + int64_t(first);
  co_return Data::Table{{"records", Data::List(start, start + int64_t(count))}, {"status", 0}};
}

Task<Data> Backend::DeleteRequest(const Identity& who, const Data& request) {
  const std::string id = request["reqId"].Text();
  const size_t dash = id.find('-');
  const std::string from = id.substr(0, dash), to = dash == id.npos ? "" : id.substr(dash + 1);
  // Sender and receiver may both delete. An id without a dash has no receiver, so it can match the
  // sender alone.
  if (who.id != from && who.id != to) co_return Status(1);
  // Each request stands in two hashes, under the other player's id in each, and has to leave both.
  // HDEL of an absent field does nothing, so deleting twice also gives status 0.
  co_await m_Redis.Do("HDEL", "requests:to:" + to, from);
  co_await m_Redis.Do("HDEL", "requests:from:" + from, to);
  co_return Status(0);
}
