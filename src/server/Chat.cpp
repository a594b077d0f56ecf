#include "server/Chat.h"

#include "engine/Files.h"
#include "engine/Pack.h"

namespace {

constexpr size_t kLongestMessage = 8 << 10, kMostFriends = 300;
constexpr int kMostChannels = 10;

// Each of a player's messages has a higher number than the one before; one that comes again after a broken line is
// known. Nobody writes so much that the others' messages go under.
Script g_Post{std::string(Feeds::kPost) + R"(
local said, amount = 'said:' .. ARGV[1], 'amount:' .. ARGV[1]
if is_again(ARGV[2], redis.call('GET', said)) then return end
local written = redis.call('INCR', amount)
if written == 1 then redis.call('EXPIRE', amount, 60) end
if written > 60 then return 'too many messages' end
redis.call('SET', said, ARGV[2], 'EX', 3600)
for i = 4, #ARGV do post(ARGV[i], 200, ARGV[3]) end)"};

Script g_Status{std::string(Feeds::kPost) + R"(
local who, status = ARGV[1], tonumber(ARGV[2])
post('feed:who:' .. who, 1, packed('status', who, status))
if status == 0 then redis.call('ZREM', 'due', 'who\n' .. who) end)"};

Script g_Beat{R"(
local time = tonumber(redis.call('TIME')[1])
for _, who in ipairs(ARGV) do redis.call('ZADD', 'due', time + 8, 'who\n' .. who) end)"};

std::string FeedOf(const char* kind, const Data& name) {
  if (name.Text().size() > 64 || !Files::IsPlainName(name.Text())) throw Refusal("no such name");
  return std::string("feed:") + kind + ":" + name.Text();
}

void CheckAccount(const Player& player) {
  if (!player.who.HasAccount()) throw Refusal("no account");
}

}

void Chat::Hear(Player& player, const std::string& feed, const Data& after, int past) {
  player.channels.insert(feed);
  player.next.emplace(after.IsNumber() ? m_Feeds.Follow(feed, after.Whole(), player.weak_from_this())
                                       : m_Feeds.FollowLatest(feed, past, player.weak_from_this()));
}

Task<Data> Chat::Enter(Player& player, const Data& after) {
  CheckAccount(player);
  Hear(player, FeedOf("letters", player.who.id), after, 0);
  co_return Feeds::Now();
}

Task<Data> Chat::Leave(Player& player) {
  if (player.channels.empty()) co_return Data();
  for (const std::string& feed : player.channels) m_Feeds.Unfollow(feed, player);
  player.channels.clear();
  co_return co_await SetStatus(player, 0);
}

Task<Data> Chat::Subscribe(Player& player, const Data& wish) {
  CheckAccount(player);
  const std::string feed = FeedOf("channel", wish[0]);
  const auto isChannel = [](const std::string& other) { return other.starts_with("feed:channel:"); };
  if (!player.channels.contains(feed) && std::ranges::count_if(player.channels, isChannel) >= kMostChannels)
    throw Refusal("too many channels");
  Hear(player, feed, wish[2], std::clamp(wish[1].Int(), 0, 200));
  co_return Feeds::Now();
}

Task<> Chat::Post(std::string user, int64_t number, std::string payload, std::vector<std::string> feeds) {
  if (payload.size() > kLongestMessage) throw Refusal("too long a message");
  std::vector<std::string> arguments{std::move(user), std::to_string(number), std::move(payload)};
  arguments.insert(arguments.end(), feeds.begin(), feeds.end());
  const Data refusal = co_await m_Redis.Run(g_Post, std::move(arguments));
  if (refusal.IsText()) throw Refusal(refusal.Text());
}

Task<Data> Chat::Publish(Player& player, const Data& message, int64_t number) {
  CheckAccount(player);
  const std::vector<std::string> feeds{FeedOf("channel", message[0])};
  if (!player.channels.contains(feeds[0])) throw Refusal("not on this channel");
  std::string payload = Pack(Data::List{"chat", message[0], player.who.id, message[1].Text()});
  co_await Post(player.who.id, number, std::move(payload), feeds);
  co_return Data();
}

Task<Data> Chat::SendPrivate(Player& player, const Data& message, int64_t number) {
  CheckAccount(player);
  std::vector<std::string> feeds{FeedOf("letters", message[0])};
  if ((co_await m_Redis.Do("EXISTS", "account:" + message[0].Text())).Int() == 0) throw Refusal("no such player");
  if (message[0].Text() != player.who.id) feeds.push_back(FeedOf("letters", player.who.id));
  std::string payload = Pack(Data::List{"letter", message[0], player.who.id, message[1].Text()});
  co_await Post(player.who.id, number, std::move(payload), std::move(feeds));
  co_return Data();
}

Task<Data> Chat::SetStatus(Player& player, const Data& status) {
  CheckAccount(player);
  const std::string number = std::to_string(std::clamp(status.Int(), 0, 6));
  co_await m_Redis.Run(g_Status, player.who.id, number);
  co_return Data();
}

Task<Data> Chat::WatchFriends(Player& player, const Data& ids) {
  CheckAccount(player);
  std::set<std::string> feeds;
  for (const Data& id : ids.Items())
    if (feeds.size() < kMostFriends) feeds.insert(FeedOf("who", id));
  for (auto feed = player.channels.begin(); feed != player.channels.end();) {
    const bool isOld = feed->starts_with("feed:who:") && !feeds.erase(*feed);
    if (isOld) m_Feeds.Unfollow(*feed, player);
    feed = isOld ? player.channels.erase(feed) : std::next(feed);
  }
  for (const std::string& feed : feeds) {
    player.channels.insert(feed);
    asio::co_spawn(m_Redis.Executor(), m_Feeds.FollowLatest(feed, 1, player.weak_from_this()), asio::detached);
  }
  co_return Data();
}

Task<> Chat::Beat(std::vector<std::shared_ptr<Player>> players) {
  std::vector<std::string> there;
  for (const auto& player : players)
    if (!player->channels.empty()) there.push_back(player->who.id);
  if (!there.empty()) co_await m_Redis.Run(g_Beat, std::move(there));
}
