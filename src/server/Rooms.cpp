/*
 * Turns the wishes of players into steps of the Redis scripts, and their replies into Data for the
 * game. Input is checked and packed into strings first. Enter then runs a step that gives the
 * player a place and notes room, number and feed in the Player, while Do runs the steps that need
 * such a place. Forget drops the local note again when he leaves, is lost or turns out to be gone.
 * Beat, TellLobbies and TellSums work for many players or rooms at once.
 */
#include "server/Rooms.h"

#include "engine/Pack.h"

namespace {

constexpr size_t kLongestName = 80, kLongestMessage = 4 << 10, kLongestValue = 1 << 10;
constexpr size_t kMostProperties = 100, kMostNames = 10;
constexpr int kLongestAbsence = 60;                    // seconds for which a lost member's place may be kept
constexpr int kMostPlayers = 16;                       // but for crowds
constexpr std::string_view kBossLobby = "/BossLobby";  // where only operators open rooms
constexpr const char *kOfRoom = "p:", *kShared = "s:"; // before the names of a room's values; see scripts/rooms.lua

std::string NameIn(const Data& data) {
  const std::string& name = data.Text();
  // The cast matters where char is signed: the bytes of UTF-8 letters from 0x80 up would be
  // negative there and pass for control characters.
  const auto isControl = [](char letter) { return uint8_t(letter) < ' '; };
  if (name.empty() || name.size() > kLongestName || std::ranges::any_of(name, isControl)) throw Refusal("no such name");
  return name;
}

Data NamesIn(const Data& list) {
  if (list.Count() > kMostNames) throw Refusal("too many names");
  Data names = Data::List{};
  for (const Data& name : list.Items()) names.Add(NameIn(name));
  return names;
}

std::string Rights(const Player& player) { return player.who.isOperator ? "1" : "0"; }

// Adds them as they are kept, names and values by turns. They also travel as one message.
void AddProperties(std::vector<std::string>& arguments, const std::string& start, const Data& properties) {
  // Counts names without their prefix, plus the packed values. The sum is judged after the loop,
  // so on a refusal the arguments are already partly filled and the caller has to drop them.
  size_t size = 0;
  for (const auto& [name, value] : properties.Rows()) {
    arguments.push_back(start + NameIn(name));
    arguments.push_back(Pack(value));
    if (arguments.back().size() > kLongestValue) throw Refusal("too long a value");
    size += name.size() + arguments.back().size();
  }
  if (properties.Count() > kMostProperties || size > kLongestMessage) throw Refusal("too many properties");
}

// Packs the player's own properties into one argument, so that a step can take them at a fixed
// place. The values inside are packed already, so they are packed twice.
std::string Mine(const Data& wish) {
  std::vector<std::string> values;
  AddProperties(values, "", wish["mine"]);
  return Pack(Data::List(values.begin(), values.end()));
}

// What is published, of a hash's values whose names begin so.
Data PropertiesOf(const Data& hash, std::string_view start = {}) {
  // With the start "p:", a field "p:map" becomes "map" and "master" is passed over; with an empty
  // start every field is taken whole.
  Data properties = Data::Table{};
  ForPairs(hash, [&](std::string_view name, const std::string& value) {
    if (!name.starts_with(start)) return;
    Data unpacked;
    Unpack(value, unpacked);
    properties.Set(name.substr(start.size()), std::move(unpacked));
  });
  return properties;
}

// Gives an empty string for a field that is not there, which atoi in Described turns into 0.
std::string FieldOf(const Data& hash, std::string_view field) {
  std::string found;
  ForPairs(hash, [&](const std::string& name, const std::string& value) {
    if (name == field) found = value;
  });
  return found;
}

// The room as the one who enters it gets to know it.
Data Described(const Data& reply) {
  // The reply holds room, number, feed, moment, the room's hash and the members, in this order. A
  // member is a user, a text and a hash of properties. The text begins with his number, where atoi
  // stops at the first character that is no digit, and its third character from the end is '1'
  // while he is active, so it must have at least three.
  const Data& hash = reply[4];
  Data::List members;
  for (const Data& member : reply[5].Items()) {
    const std::string& own = member[1].Text();
    members.push_back(Data::Table{{"number", std::atoi(own.c_str())},
                                  {"user", member[0]},
                                  {"isActive", own[own.size() - 3] == '1'},
                                  {"properties", PropertiesOf(member[2])}});
  }
  return Data::Table{{"room", reply[0]},
                     {"number", reply[1]},
                     {"moment", Feeds::MomentOf(reply[3].Text())},
                     {"master", std::atoi(FieldOf(hash, "master").c_str())},
                     {"properties", PropertiesOf(hash, kOfRoom)},
                     {"members", std::move(members)}};
}

}

Task<Data> Rooms::Enter(Player& player, const std::string& room, const char* step, std::vector<std::string> arguments) {
  // He leaves another room before the step runs, so if the step is refused he is in no room.
  // Entering the same room again skips this.
  if (!player.room.empty() && player.room != room) co_await Leave(player, false);
  const Data reply = co_await m_Redis.Run(step, std::move(arguments));
  // A text is the reason of a refusal; a list is a place. Nothing in the player changes before
  // this is known.
  if (reply.IsText()) throw Refusal(reply.Text());
  player.room = reply[0].Text();
  player.number = reply[1].Whole();
  player.roomFeed = reply[2].Text();
  // Who is in a room gets no more lists from TellLobbies, which goes by this field.
  player.lobby.clear();
  // Follows the feed from the moment the reply names, not from whenever this line runs. The weak
  // pointer does not keep the player alive.
  player.next.emplace(m_Feeds.Follow(player.roomFeed, Feeds::MomentOf(reply[3].Text()), player.weak_from_this()));
  // A reply of four entries has no hash and no members to describe, so the answer is empty.
  co_return reply.Count() > 4 ? Described(reply) : Data();
}

Task<Data> Rooms::Create(Player& player, const Data& options) {
  const int most = std::max(options["max"].Int(), 0);
  // A "max" of 0 or less stands for a crowd, which keeps no places. Otherwise "keep" is held
  // between -1 and 60: 90 becomes 60, and -5 becomes -1.
  const int keep = most == 0 ? 0 : std::clamp(options["keep"].Int(), -1, kLongestAbsence);
  const std::string lobby = NameIn(options["lobby"]);
  // Operators pass whatever the numbers. For others "max" has to be from 1 to 16, and the lobby's
  // name must not end with the boss lobby's, whatever stands before it.
  if (!player.who.isOperator && (most < 1 || most > kMostPlayers || lobby.ends_with(kBossLobby)))
    throw Refusal("only operators gather a crowd");
  // These six have fixed places; after them come names and values by turns.
  std::vector<std::string> arguments{NameIn(options["name"]), player.who.id, Rights(player),
                                     Mine(options),           lobby,         options["shared"].Flag() ? "1" : "0"};
  for (const auto& [name, number] : {std::pair("max", most), {"keep", keep}, {"listed", options["listed"].Int()}})
    arguments.insert(arguments.end(), {name, std::to_string(number)});
  for (const char* names : {"shown", "watched"})
    arguments.insert(arguments.end(), {names, Pack(NamesIn(options[names]))});
  const Data sums = NamesIn(options["sums"]);
  // A sum named "hp" goes along as the pair "s:hp" and "1", apart from the properties under "p:".
  for (const Data& name : sums.Items()) arguments.insert(arguments.end(), {kShared + name.Text(), "1"});
  AddProperties(arguments, kOfRoom, options["properties"]);
  // A copy, because the arguments are moved away in the same call that still needs the name.
  const std::string room = arguments[0];
  co_return co_await Enter(player, room, "rooms.create", std::move(arguments));
}

Task<Data> Rooms::Join(Player& player, const Data& wish) {
  const std::string room = NameIn(wish["name"]);
  std::vector<std::string> arguments{room, player.who.id, Rights(player), Mine(wish)};
  co_return co_await Enter(player, room, "rooms.join", std::move(arguments));
}

Task<Data> Rooms::JoinRandom(Player& player, const Data& wish) {
  std::vector<std::string> arguments{
      NameIn(wish["lobby"]), player.who.id, Rights(player), Mine(wish), "max", std::to_string(wish["max"].Int())};
  AddProperties(arguments, kOfRoom, wish["properties"]);
  // The room is not known before the search, so the empty name makes Enter leave whatever room he
  // is in. Enter then takes the name from the reply.
  co_return co_await Enter(player, "", "rooms.search", std::move(arguments));
}

Task<Data> Rooms::Return(Player& player, const Data& place) {
  const std::string room = NameIn(place[0]);
  std::vector<std::string> arguments{room, player.who.id, Rights(player)};
  co_await Enter(player, room, "rooms.return", std::move(arguments));
  // The place is [room, moment]. Enter has followed the feed from the reply's moment; this
  // replaces that with the moment the game names, so that it goes on from there.
  player.next.emplace(m_Feeds.Follow(player.roomFeed, place[1].Whole(), player.weak_from_this()));
  co_return Data();
}

// Changes only what this server notes, not Redis. An empty room is the sign of having none: the
// number stays as it was and means nothing then.
void Rooms::Forget(Player& player) {
  player.room.clear();
  m_Feeds.Unfollow(std::exchange(player.roomFeed, {}), player);
}

Task<Data> Rooms::Leave(Player& player, const Data& keepsPlace) {
  if (player.room.empty()) co_return Data();
  const std::string room = player.room;
  // Comes before the wait, so that another request of his meanwhile finds him in no room, and so
  // that he is out here even when Redis fails. The name was copied for the step above.
  Forget(player);
  const std::string how = keepsPlace.Flag() ? "left" : "out";
  co_await m_Redis.Run("rooms.leave", room, player.who.id, how);
  co_return Data();
}

// Holds the player by shared_ptr, since he has to outlast the wait for Redis though his line is
// gone.
Task<> Rooms::Lose(std::shared_ptr<Player> player) {
  if (player->room.empty()) co_return;
  const std::string room = player->room;
  Forget(*player);
  co_await m_Redis.Run("rooms.leave", room, player->who.id, "lost");
}

// What only who is in a room may do, or its master.
Task<Data> Rooms::Do(Player& player, const char* step, std::vector<std::string> words) {
  // Room and user always lead the arguments, and the step's own words follow. A text in reply is a
  // refusal; "gone" means that the place no longer exists there, so the local note is dropped
  // before the throw.
  if (player.room.empty()) throw Refusal("gone");
  std::vector<std::string> arguments{player.room, player.who.id};
  std::ranges::move(words, std::back_inserter(arguments));
  const Data refusal = co_await m_Redis.Run(step, std::move(arguments));
  if (!refusal.IsText()) co_return Data();
  if (refusal.Text() == "gone") Forget(player);
  throw Refusal(refusal.Text());
}

Task<Data> Rooms::Remove(Player& player, const Data& member) {
  // No coroutine itself: the words are made at once and moved into the Task of Do, so member need
  // not live on, but the player must.
  return Do(player, "rooms.remove", {std::to_string(member.Whole())});
}

Task<Data> Rooms::Open(Player& player, const Data& isOpen) {
  return Do(player, "rooms.open", {isOpen.Flag() ? "1" : "0"});
}

Task<Data> Rooms::Say(Player& player, const Data& message, int64_t number) {
  std::string body = Pack(message[0].Flag()) + Pack(message[1].Int()) + Pack(message[2]);
  // The limit holds for the three packed parts together.
  if (body.size() > kLongestMessage) throw Refusal("too long a message");
  return Do(player, "rooms.say", {std::to_string(number), std::move(body)});
}

Task<Data> Rooms::Publish(Player& player, const Data& change) {
  const bool isOwn = change[0].Flag();
  const int64_t owner = isOwn ? player.number : 0;
  // The message for the others is packed here, with the sender's number as owner, or 0 for the
  // room's properties. The same properties follow as pairs to be kept; AddProperties checks them
  // before anything is sent.
  std::vector<std::string> words{isOwn ? "1" : "0", Pack(Data::List{"properties", owner, change[1]})};
  AddProperties(words, isOwn ? "" : kOfRoom, change[1]);
  // Only the flag and the message are there, so nothing would change and Redis is not asked.
  if (words.size() == 2) co_return Data();
  co_return co_await Do(player, "rooms.publish", std::move(words));
}

Task<Data> Rooms::Add(Player& player, const Data& sum) {
  return Do(player, "rooms.add", {NameIn(sum[0]), std::to_string(sum[1].Whole())});
}

namespace {

// Takes the lobby by value: the player's own field may change while this waits.
Task<Data> ListOf(Redis& redis, std::string lobby) {
  Data::List rooms;
  const Data found = co_await redis.Run("rooms.list", lobby);
  for (const Data& room : found.Items()) {
    Data shown, properties = Data::Table{};
    Unpack(FieldOf(room[2], "shown"), shown);
    const Data all = PropertiesOf(room[2], kOfRoom);
    // Only properties that the room was created to show, and that are set, get into the list.
    for (const Data& name : shown.Items())
      if (all.Has(name.Text())) properties.Set(name.Text(), all[name.Text()]);
    rooms.push_back(Data::Table{{"name", room[0]}, {"players", room[1]}, {"properties", std::move(properties)}});
  }
  co_return rooms;
}

}

Task<Data> Rooms::JoinLobby(Player& player, const Data& lobby) {
  const std::string name = NameIn(lobby);
  if (!player.room.empty()) throw Refusal("in a room");
  player.lobby = name;
  co_return co_await ListOf(m_Redis, name);
}

Task<> Rooms::TellLobbies(std::vector<std::shared_ptr<Player>> players) {
  std::map<std::string, Frame> frames;
  for (const auto& player : players) {
    if (player->lobby.empty()) continue;
    // Rooms are listed and packed once per lobby and call: twenty players in two lobbies cost two
    // lists. The reference stays good over the wait, as a map does not move its entries.
    Frame& frame = frames[player->lobby];
    if (!frame) {
      const Data rooms = co_await ListOf(m_Redis, player->lobby);
      frame = std::make_shared<const std::string>(Pack(Data::List{0, 0, Data::List{"rooms", rooms}}));
    }
    player->Tell(frame);
  }
}

Task<> Rooms::Beat(std::vector<std::shared_ptr<Player>> players) {
  // Two words per player make 500 to a step: 1200 players go as 500, 500 and 200.
  constexpr size_t kAtOnce = Redis::kMostWords / 2; // each with his room
  std::erase_if(players, [](const auto& player) { return player->room.empty(); });
  for (size_t start = 0; start < players.size(); start += kAtOnce) {
    const std::span some = std::span(players).subspan(start, std::min(kAtOnce, players.size() - start));
    std::vector<std::string> arguments;
    for (const auto& player : some) arguments.insert(arguments.end(), {player->room, player->who.id});
    const Data gone = co_await m_Redis.Run("rooms.beat", std::move(arguments));
    for (const Data& place : gone.Items())
      for (const auto& player : some)
        if (player->room == place[0].Text() && player->who.id == place[1].Text()) {
          Forget(*player);
          player->Tell(std::make_shared<const std::string>(Pack(Data::List{0, 0, Data::List{"gone"}})));
        }
  }
  // Repeats the step until it has nothing more to report; between the calls Redis can serve
  // others.
  while ((co_await m_Redis.Run("rooms.late")).Int() > 0) {}
}

// What members have taken from a boss's hit points since the last time. It is added here, because a script there would
// count in decimal numbers.
Task<> Rooms::TellSums() {
  const Data sums = co_await m_Redis.Run("rooms.sums");
  for (const Data& entry : sums.Items()) {
    const std::string &room = entry[0].Text(), &name = entry[1].Text(), &old = entry[2].Text(), &sum = entry[3].Text();
    Data number;
    Unpack(old, number);
    const int64_t change = std::strtoll(sum.c_str(), nullptr, 10);
    int64_t total = 0;
    // If the old value is no number or the sum would overflow, the old value stays. With 1000 kept
    // and "-30" added, the value becomes 970 and rest "30", the amount with its sign turned.
    const bool isSound = number.IsNumber() && !__builtin_add_overflow(number.Whole(), change, &total);
    const std::string value = isSound ? Pack(total) : old, rest = std::to_string(-change);
    co_await m_Redis.Run("rooms.settle", room, name, old, value, rest);
  }
}
