/*
 * Passes on what is published on Redis channels to the players who follow them. A new follower
 * starts out catching up: Follow subscribes first, then CatchUp reads from the stream of the same
 * name what came after his moment. Meanwhile Take leaves him out and only moves the feed's last
 * moment on, by which CatchUp sees whether to ask again. A feed stays in m_Feeds while it has
 * followers, and as the map may change during a co_await, CatchUp looks its follower up again
 * after one.
 */
#include "server/Feeds.h"

#include <charconv>

#include "engine/DateTime.h"
#include "engine/Pack.h"

namespace {

constexpr int kSequenceBits = 20;

// The inverse of MomentOf: milliseconds above, the sequence number in the lower 20 bits. 5242883
// is 5 * 1048576 + 3 and gives "5-3".
std::string IdOf(Moment moment) {
  return std::to_string(moment >> kSequenceBits) + "-" + std::to_string(moment & ((1 << kSequenceBits) - 1));
}

// [0, moment, payload]: the 0 tells it from an answer.
Frame FrameOf(Moment moment, std::string_view payload) {
  std::string bytes("\x93\x00", 2);
  bytes += Pack(moment);
  bytes += payload;
  return std::make_shared<const std::string>(std::move(bytes));
}

}

Moment Feeds::MomentOf(std::string_view id) {
  int64_t time = 0, sequence = 0;
  const char* const end = id.data() + id.size();
  const auto [dash, error] = std::from_chars(id.data(), end, time);
  if (dash != end) std::from_chars(dash + 1, end, sequence);
  return time << kSequenceBits | sequence;
}

Moment Feeds::Now() { return int64_t(Clock::Utc().Unix() * 1000) << kSequenceBits; }

Feeds::Feeds(Redis& redis) : m_Redis(redis) {
  redis.onMessage = [this](const std::string& feed, std::string_view message) { Take(feed, message); };
  redis.onReturn = [this] {
    for (const auto& [name, feed] : m_Feeds) asio::co_spawn(m_Redis.Executor(), Return(name), asio::detached);
  };
}

void Feeds::Take(const std::string& name, std::string_view message) {
  const auto found = m_Feeds.find(name);
  if (found == m_Feeds.end()) return;
  Feed& feed = found->second;
  const size_t gap = message.find(' ');
  feed.last = std::max(feed.last, MomentOf(message.substr(0, gap)));
  const Frame frame = FrameOf(feed.last, message.substr(gap + 1));
  for (auto& [key, follower] : feed.followers) {
    // One who is catching up gets this entry from the stream. Told here as well, he would hear it
    // before older ones that he still lacks.
    if (follower.isCatchingUp || follower.last >= feed.last) continue;
    follower.last = feed.last;
    if (const auto player = follower.player.lock()) player->Tell(frame);
  }
  std::erase_if(feed.followers, [](const auto& follower) { return follower.second.player.expired(); });
  if (feed.followers.empty()) Leave(name);
}

// The name must not refer to the key inside m_Feeds: erase destroys that key, and Unsubscribe
// still needs the name.
void Feeds::Leave(const std::string& name) {
  m_Feeds.erase(name);
  m_Redis.Unsubscribe(name);
}

Task<> Feeds::Follow(std::string name, Moment after, std::weak_ptr<Player> player) {
  const Player* key = player.lock().get();
  if (!key || !key->Hears(name)) co_return;
  // Entered before the first co_await, so that Take notes what is published meanwhile and Unfollow
  // can remove him. From here on the pointer is only a key.
  m_Feeds[name].followers[key] = {player, after, true};
  co_await m_Redis.Subscribe(name); // also for the second one: the first one's may still be on its way
  co_await CatchUp(std::move(name), key);
}

// What is published while the missed entries are on their way comes with the next round of them. The last one that was
// published may be gone from the store, so nobody waits for it to turn up.
Task<> Feeds::CatchUp(std::string name, const Player* key) {
  constexpr size_t kAtOnce = 100; // so that nobody else waits for long
  for (;;) {
    const auto find = [&]() -> Follower* {
      const auto feed = m_Feeds.find(name);
      if (feed == m_Feeds.end()) return nullptr;
      const auto follower = feed->second.followers.find(key);
      return follower == feed->second.followers.end() ? nullptr : &follower->second;
    };
    Follower* follower = find();
    if (!follower) co_return;
    const Moment known = m_Feeds.find(name)->second.last;
    const Data missed =
        co_await m_Redis.Do("XRANGE", name, "(" + IdOf(follower->last), "+", "COUNT", std::to_string(kAtOnce));
    follower = find();
    const auto player = follower ? follower->player.lock() : nullptr;
    if (!player) co_return;
    for (const Data& entry : missed.Items()) {
      follower->last = MomentOf(entry[0].Text());
      player->Tell(FrameOf(follower->last, entry[1][1].Text()));
    }
    const Moment last = m_Feeds.find(name)->second.last;
    // A full round may have left more behind. Otherwise he asks again only if the feed moved on
    // meanwhile: with him at 5 and the feed at 7 both before and after, 7 is gone from the store
    // and he is done; had it moved to 8, another round would follow.
    follower->isCatchingUp = missed.Count() == kAtOnce || (follower->last < last && last != known);
    if (!follower->isCatchingUp) co_return;
  }
}

// Redis was away: what was posted before the feed is heard again has to be asked for.
Task<> Feeds::Return(std::string name) {
  const auto feed = m_Feeds.find(name);
  if (feed == m_Feeds.end()) co_return;
  std::vector<const Player*> players;
  for (auto& [key, follower] : feed->second.followers) {
    // Marked before subscribing, or else Take could tell him a new entry and move his moment past
    // those he missed.
    follower.isCatchingUp = true;
    players.push_back(key);
  }
  co_await m_Redis.Subscribe(name);
  for (const Player* player : players) co_await CatchUp(name, player);
}

void Feeds::Unfollow(const std::string& name, const Player& player) {
  const auto feed = m_Feeds.find(name);
  if (feed == m_Feeds.end()) return;
  feed->second.followers.erase(&player);
  if (feed->second.followers.empty()) Leave(name);
}

Task<> Feeds::FollowLatest(std::string name, int entries, std::weak_ptr<Player> player) {
  const Data latest = co_await m_Redis.Do("XREVRANGE", name, "+", "-", "COUNT", std::to_string(entries + 1));
  // The one entry asked for beyond those wanted marks where to start. For 50 entries, latest[50]
  // is the oldest of 51, and he gets what came after it; when no more than 50 exist, 0 gives him
  // all.
  const Moment after = latest.Count() > size_t(entries) ? MomentOf(latest[entries][0].Text()) : 0;
  co_await Follow(std::move(name), after, std::move(player));
}
