/*
 * Passes messages between players and keeps track of who is there, through Redis scripts and
 * feeds. Enter, Subscribe and WatchFriends make a player follow feeds and note their names in
 * player.channels; Publish requires the channel to be noted there, Leave unfollows all of them,
 * and Beat skips players who have none. Publish and SendPrivate pack the message with the sender's
 * identity and let Post send it.
 */
#include "server/Chat.h"

#include "engine/Files.h"
#include "engine/Pack.h"

namespace {

constexpr size_t kLongestLetter = 8 << 10, kMostFriends = 300;
constexpr std::string_view kChannels[] = {"global"}; // all there are: what players write there is kept for months

// An id "a1" gives "feed:letters:a1". It throws for an unfit name, so SendPrivate can call it for
// the check alone.
std::string FeedOf(const char* kind, const Data& name) {
  if (name.Text().size() > 64 || !Files::IsPlainName(name.Text())) throw Refusal("no such name");
  return std::string("feed:") + kind + ":" + name.Text();
}

void CheckAccount(const Player& player) {
  if (!player.who.HasAccount()) throw Refusal("no account");
}

// Who says it is who has logged in, whatever the message claims.
std::string Signed(const char* kind, const Player& player, const Data& message) {
  return Pack(Data::List{kind, message[0], player.who.id, message[1].Text(), player.who.name});
}

}

void Chat::Hear(Player& player, const std::string& feed, const Data& after, int past) {
  // Noted at once, while the following itself is put into player.next and not awaited here. A
  // number in `after` goes on from that moment; otherwise the last `past` entries come first, none
  // of them for Enter. The feeds get a weak pointer, which doesn't keep a player alive.
  player.channels.insert(feed);
  player.next.emplace(after.IsNumber() ? m_Feeds.Follow(feed, after.Whole(), player.weak_from_this())
                                       : m_Feeds.FollowLatest(feed, past, player.weak_from_this()));
}

Task<Data> Chat::Enter(Player& player, const Data& after) {
  CheckAccount(player);
  co_await m_Redis.Run("chat.enter", player.who.id, player.who.device);
  Hear(player, FeedOf("letters", player.who.id), after, 0);
  co_return Feeds::Now();
}

Task<Data> Chat::Leave(Player& player) {
  // Enter notes at least the player's own letters, so no channels means that there is nothing to
  // leave. Lose may therefore follow a Leave.
  if (player.channels.empty()) co_return Data();
  for (const std::string& feed : player.channels) m_Feeds.Unfollow(feed, player);
  // Emptied before the wait, so that another Leave in the meantime finds nothing to do.
  player.channels.clear();
  co_await m_Redis.Run("chat.leave", player.who.id, player.who.device);
  co_return Data();
}

// Holds the player by value, so he lives until Leave has finished.
Task<> Chat::Lose(std::shared_ptr<Player> player) { co_await Leave(*player); }

Task<Data> Chat::Subscribe(Player& player, const Data& wish) {
  CheckAccount(player);
  if (std::ranges::find(kChannels, wish[0].Text()) == std::end(kChannels)) throw Refusal("no such channel");
  Hear(player, FeedOf("channel", wish[0]), wish[2], std::clamp(wish[1].Int(), 0, 200));
  co_return Feeds::Now();
}

// Redis refuses with a reason.
Task<Data> Chat::Post(const char* step, const Player& player, int64_t number, std::string place, std::string payload) {
  // The limit of 8192 bytes is for the packed message, with the sender's id and name.
  if (payload.size() > kLongestLetter) throw Refusal("too long a message");
  const Data refusal = co_await m_Redis.Run(step, player.who.id, std::to_string(number), place, payload);
  if (refusal.IsText()) throw Refusal(refusal.Text());
  co_return Data();
}

Task<Data> Chat::Publish(Player& player, const Data& message, int64_t number) {
  CheckAccount(player);
  const std::string feed = FeedOf("channel", message[0]);
  if (!player.channels.contains(feed)) throw Refusal("not on this channel");
  // Publish is no coroutine and its `feed` is gone when it returns, so Post takes its texts by
  // value.
  return Post("chat.publish", player, number, feed, Signed("chat", player, message));
}

Task<Data> Chat::SendPrivate(Player& player, const Data& message, int64_t number) {
  CheckAccount(player);
  FeedOf("letters", message[0]); // a name of ours
  return Post("chat.letter", player, number, message[0].Text(), Signed("letter", player, message));
}

Task<Data> Chat::SetStatus(Player& player, const Data& status) {
  CheckAccount(player);
  const std::string number = std::to_string(std::clamp(status.Int(), 0, 6));
  co_await m_Redis.Run("chat.status", player.who.id, number);
  co_return Data();
}

Task<Data> Chat::WatchFriends(Player& player, const Data& ids) {
  CheckAccount(player);
  std::set<std::string> feeds;
  std::vector<std::string> friends{player.who.id};
  for (const Data& id : ids.Items()) {
    // Counts different friends, since the set refuses repeats: 300 ids with one twice leave 299.
    if (feeds.size() == kMostFriends) break;
    if (feeds.insert(FeedOf("who", id)).second) friends.push_back(id.Text());
  }
  // Comes before any change to the feeds, so a refused list leaves the player with his old
  // friends.
  const Data refusal = co_await m_Redis.Run("chat.befriend", std::move(friends));
  if (refusal.IsText()) throw Refusal(refusal.Text());
  // Compares the old feeds with the new: a player who follows A and B and asks for B and C loses A
  // and keeps B. Erasing B from `feeds` leaves only C for the loop below. Feeds of other kinds
  // aren't touched.
  for (auto feed = player.channels.begin(); feed != player.channels.end();) {
    const bool isOld = feed->starts_with("feed:who:") && !feeds.erase(*feed);
    if (isOld) m_Feeds.Unfollow(*feed, player);
    feed = isOld ? player.channels.erase(feed) : std::next(feed);
  }
  for (const std::string& feed : feeds) {
    player.channels.insert(feed);
    // Runs by itself, so the reply doesn't wait for up to 300 feeds. Each starts with its latest
    // entry.
    asio::co_spawn(m_Redis.Executor(), m_Feeds.FollowLatest(feed, 1, player.weak_from_this()), asio::detached);
  }
  co_return Data();
}

Task<> Chat::Beat(std::vector<std::shared_ptr<Player>> players) {
  std::vector<std::string> there;
  for (const auto& player : players) {
    if (player->channels.empty()) continue;
    there.insert(there.end(), {player->who.id, player->who.device});
    // Each player adds two words; a full batch is sent before more are gathered.
    if (there.size() < Redis::kMostWords) continue;
    co_await m_Redis.Run("chat.beat", there);
    there.clear();
  }
  if (!there.empty()) co_await m_Redis.Run("chat.beat", there);
  // Repeated until a call reports that nothing was left to do.
  while ((co_await m_Redis.Run("chat.late")).Int() > 0) {}
}
