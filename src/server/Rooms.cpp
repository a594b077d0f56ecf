#include "server/Rooms.h"

#include "engine/Pack.h"

namespace {

constexpr size_t kLongestName = 80, kLongestMessage = 16 << 10, kLongestValue = 1 << 10;
constexpr size_t kMostProperties = 100;
constexpr int kMostPlayers = 16;           // but for crowds
constexpr int64_t kMostAtOnce = INT32_MAX; // that a player takes from a room's number

// How a room is kept:
//   room:R     its options, `master`, "p<owner>:<name>" for published values (owner 0 is the room), and "n:<user>",
//              the last message that a member has sent
//   members:R  user -> "number state rights"; a state is 1 here, 0 lost and expected back, 2 gone but free to return
//   crowd:R:N  what member N of a crowd publishes
//   lobby:L    the rooms that searches find
//   due        who has to be seen again by when
//   sums       the rooms' numbers to which players have added, until all are told
// A room without a limit is a crowd, which operators open: its players hear of the room and of operators, and only
// operators hear of them.
const char* const kSteps = R"(
local GRACE = 8
local function now() return tonumber(redis.call('TIME')[1]) end
local function split(own) return own:match('^(%d+) (%d) (%d)$') end
local function due(room, user, seconds)
  redis.call('ZADD', 'due', now() + seconds, 'room\n' .. room .. '\n' .. user)
end
local function feed(room) return 'feed:room:' .. room end
local function is_crowd(room) return redis.call('HGET', 'room:' .. room, 'max') == '0' end
local function shelf(room, number)
  return number ~= '0' and is_crowd(room) and 'crowd:' .. room .. ':' .. number or 'room:' .. room
end
local function tell_of_member(room, payload)
  return post(feed(room), 1000, (is_crowd(room) and '!' or '') .. payload)
end

local function show(room)
  local lobby, open, listed = unpack(redis.call('HMGET', 'room:' .. room, 'lobby', 'open', 'listed'))
  redis.call(open == '1' and listed == '1' and 'SADD' or 'SREM', 'lobby:' .. (lobby or ''), room)
end

-- The master is here; the one who has been here longest follows him. In a crowd only operators can be it.
local function elect(room)
  local master, first, crowd = redis.call('HGET', 'room:' .. room, 'master'), nil, is_crowd(room)
  for _, own in ipairs(redis.call('HVALS', 'members:' .. room)) do
    local number, state, rights = split(own)
    if state == '1' and (rights == '1' or not crowd) then
      if number == master then return tonumber(master) end
      if not first or tonumber(number) < first then first = tonumber(number) end
    end
  end
  if first then redis.call('HSET', 'room:' .. room, 'master', first) end
  return first or 0
end

local function drop(room)
  local members = redis.call('HGETALL', 'members:' .. room)
  for i = 1, #members, 2 do
    redis.call('ZREM', 'due', 'room\n' .. room .. '\n' .. members[i])
    redis.call('DEL', shelf(room, (split(members[i + 1]))))
  end
  redis.call('SREM', 'lobby:' .. (redis.call('HGET', 'room:' .. room, 'lobby') or ''), room)
  redis.call('DEL', 'room:' .. room, 'members:' .. room, feed(room))
end

-- Whether there is a free place, or one that waits for this user; and how many are here.
local function has_place(room, user)
  local most, keep = unpack(redis.call('HMGET', 'room:' .. room, 'max', 'keep'))
  local here, taken, waits = 0, 0, false
  local members = redis.call('HGETALL', 'members:' .. room)
  for i = 1, #members, 2 do
    local _, state = split(members[i + 1])
    if state == '1' then here = here + 1 end
    if state ~= '2' or keep ~= '-1' then
      taken = taken + 1
      waits = waits or members[i] == user
    end
  end
  return most == '0' or waits or taken < tonumber(most), here
end

-- `mine` is what he publishes already, names and values by turns.
local function enter(room, user, rights, mine)
  local own = redis.call('HGET', 'members:' .. room, user)
  local number = own and split(own) or redis.call('HINCRBY', 'room:' .. room, 'next', 1)
  redis.call('HSET', 'members:' .. room, user, number .. ' 1 ' .. rights)
  due(room, user, GRACE)
  mine = mine and cmsgpack.unpack(mine) or {}
  local properties = string.char(0xde, math.floor(#mine / 512), #mine / 2 % 256)
  for i = 1, #mine, 2 do
    redis.call('HSET', shelf(room, number), 'p' .. number .. ':' .. mine[i], mine[i + 1])
    properties = properties .. cmsgpack.pack(mine[i]) .. mine[i + 1]
  end
  local head = cmsgpack.pack('joined', tonumber(number), user, tonumber(rights), elect(room))
  local id = tell_of_member(room, string.char(0x96) .. head .. properties)
  local values, members = redis.call('HGETALL', 'room:' .. room), {user, redis.call('HGET', 'members:' .. room, user)}
  if rights == '1' or not is_crowd(room) then members = redis.call('HGETALL', 'members:' .. room) end
  for i = 2, is_crowd(room) and #members or 0, 2 do
    for _, value in ipairs(redis.call('HGETALL', shelf(room, (split(members[i]))))) do values[#values + 1] = value end
  end
  return {room, tonumber(number), id, values, members}
end

-- A room with a place for the user in which all of this stands, names and values by turns.
local function find(lobby, user, wish)
  for _, room in ipairs(redis.call('SMEMBERS', 'lobby:' .. lobby)) do
    local fits = true
    for i = 1, #wish, 2 do fits = fits and redis.call('HGET', 'room:' .. room, wish[i]) == wish[i + 1] end
    if fits then
      local has, here = has_place(room, user)
      if has and here > 0 then return room end
    end
  end
end

-- `how` is 'lost', 'left' (free to return if the room allows it), 'out', or 'late' for one who was lost and hasn't come
-- back. Where he may return for ever he has only left, so that the others can go on without him.
local function leave(room, user, how)
  local own = redis.call('HGET', 'members:' .. room, user)
  if not own then return end
  local number, _, rights = split(own)
  local keep = tonumber(redis.call('HGET', 'room:' .. room, 'keep') or 0)
  if how == 'late' then how = keep < 0 and 'left' or 'out' end
  local seconds = keep < 0 and 3600 or keep
  if how == 'lost' then seconds = math.max(keep, GRACE) end
  local stays = how ~= 'out' and seconds > 0
  if stays then
    redis.call('HSET', 'members:' .. room, user, number .. (how == 'lost' and ' 0 ' or ' 2 ') .. rights)
    due(room, user, seconds)
  else
    redis.call('HDEL', 'members:' .. room, user)
    redis.call('ZREM', 'due', 'room\n' .. room .. '\n' .. user)
    for _, name in ipairs(redis.call('HKEYS', shelf(room, number))) do
      if name:sub(1, #number + 2) == 'p' .. number .. ':' then redis.call('HDEL', shelf(room, number), name) end
    end
  end
  for _, other in ipairs(redis.call('HVALS', 'members:' .. room)) do
    local _, state = split(other)
    if state ~= '2' then
      tell_of_member(room, packed('left', tonumber(number), stays, elect(room)))
      return
    end
  end
  drop(room)
end
)";

Script Step(const char* body) { return {std::string(Feeds::kPost) + kSteps + body}; }

Script g_Create = Step(R"(
local room, user, rights, mine, lobby, is_shared = ARGV[1], ARGV[2], ARGV[3], ARGV[4], ARGV[5], ARGV[6] == '1'
if redis.call('EXISTS', 'room:' .. room) == 1 then
  return redis.call('HEXISTS', 'members:' .. room, user) == 1 and enter(room, user, rights, mine) or 'taken'
end
local same = is_shared and find(lobby, user, {unpack(ARGV, 7)}) -- opened since he has looked
if same then return enter(same, user, rights, mine) end
redis.call('HSET', 'room:' .. room, 'lobby', lobby, 'open', 1, unpack(ARGV, 7))
show(room)
return enter(room, user, rights, mine))");

Script g_Join = Step(R"(
local room, user, rights, mine = unpack(ARGV)
local own = redis.call('HGET', 'members:' .. room, user)
if own and own:match(' [01] ') then return enter(room, user, rights, mine) end
if redis.call('HGET', 'room:' .. room, 'open') ~= '1' then return 'none' end
if not has_place(room, user) then return 'full' end
return enter(room, user, rights, mine))");

Script g_Return = Step(R"(
local room, user, rights = ARGV[1], ARGV[2], ARGV[3]
if redis.call('HEXISTS', 'members:' .. room, user) == 0 or not has_place(room, user) then return 'gone' end
return enter(room, user, rights))");

Script g_JoinRandom = Step(R"(
local room = find(ARGV[1], ARGV[2], {unpack(ARGV, 5)})
return room and enter(room, ARGV[2], ARGV[3], ARGV[4]) or 'none')");

Script g_Leave = Step("leave(ARGV[1], ARGV[2], ARGV[3])");

Script g_Remove = Step(R"(
local room, number = ARGV[1], ARGV[2]
local members = redis.call('HGETALL', 'members:' .. room)
for i = 1, #members, 2 do
  if split(members[i + 1]) == number then leave(room, members[i], 'out') end
end)");

Script g_Open = Step(R"(
redis.call('HSET', 'room:' .. ARGV[1], 'open', ARGV[2])
show(ARGV[1]))");

Script g_Say = Step(R"(
local room, user, count = ARGV[1], ARGV[2], ARGV[3]
local own = redis.call('HGET', 'members:' .. room, user)
if not own then return 'gone' end
local master, last, most = unpack(redis.call('HMGET', 'room:' .. room, 'master', 'n:' .. user, 'max'))
local number, _, rights = split(own)
if most == '0' and rights ~= '1' then return end
if is_again(count, last) then return end -- sent again after a broken line
redis.call('HSET', 'room:' .. room, 'n:' .. user, count)
local head = cmsgpack.pack('message', tonumber(number), number == master, rights == '1')
post(feed(room), 1000, string.char(0x97) .. head .. ARGV[4]))");

Script g_Publish = Step(R"(
local room, payload, owner = ARGV[1], ARGV[2], ARGV[3]
local place = shelf(room, owner)
if redis.call('HLEN', place) > 2000 then return 'full' end
redis.call('HSET', place, unpack(ARGV, 4))
if owner == '0' then post(feed(room), 1000, payload) else tell_of_member(room, payload) end)");

// Where nobody was quicker.
Script g_Swap = Step(R"(
local room, name, old, value = unpack(ARGV)
if redis.call('HGET', 'room:' .. room, 'p0:' .. name) ~= old then return 0 end
redis.call('HSET', 'room:' .. room, 'p0:' .. name, value)
redis.call('SADD', 'sums', room .. '\n' .. name)
return 1)");

Script g_Master = Step("return elect(ARGV[1])");

Script g_Beat = Step(R"(
local gone = {}
for i = 1, #ARGV, 2 do
  local own = redis.call('HGET', 'members:' .. ARGV[i], ARGV[i + 1])
  if own and own:match(' 1 ') then
    due(ARGV[i], ARGV[i + 1], GRACE)
  elseif own and has_place(ARGV[i], ARGV[i + 1]) then
    enter(ARGV[i], ARGV[i + 1], own:sub(-1))
  else
    gone[#gone + 1] = ARGV[i + 1]
  end
end
for _, entry in ipairs(redis.call('ZRANGEBYSCORE', 'due', '-inf', '(' .. now(), 'LIMIT', 0, 100)) do
  local room, user = entry:match('^room\n(.*)\n(.*)$')
  local own = room and redis.call('HGET', 'members:' .. room, user)
  redis.call('ZREM', 'due', entry)
  if own then
    leave(room, user, own:match(' 1 ') and 'lost' or own:match(' 0 ') and 'late' or 'out')
  elseif not room then
    local who = entry:sub(5)
    post('feed:who:' .. who, 1, packed('status', who, 0))
  end
end
for _, entry in ipairs(redis.call('SPOP', 'sums', 1000)) do
  local room, name = entry:match('^(.*)\n(.*)$')
  local value = redis.call('HGET', 'room:' .. room, 'p0:' .. name)
  local head = string.char(0x93) .. cmsgpack.pack('properties', 0) .. string.char(0x81) .. cmsgpack.pack(name)
  if value then post(feed(room), 1000, head .. value) end
end
return gone)");

Script g_List = Step(R"(
local rooms = {}
for _, room in ipairs(redis.call('SMEMBERS', 'lobby:' .. ARGV[1])) do
  local _, here = has_place(room)
  if is_crowd(room) and here > 0 and #rooms < 100 then rooms[#rooms + 1] = {room, here, redis.call('HGETALL', 'room:' .. room)} end
end
return rooms)");

std::string NameIn(const Data& data) {
  const std::string& name = data.Text();
  const auto isControl = [](char letter) { return uint8_t(letter) < ' '; };
  if (name.empty() || name.size() > kLongestName || std::ranges::any_of(name, isControl)) throw Refusal("no such name");
  return name;
}

std::string Rights(const Player& player) { return player.who.isOperator ? "1" : "0"; }

std::string StartOf(int64_t owner) { return "p" + std::to_string(owner) + ":"; }

// Adds them as they are kept, names and values by turns.
void AddProperties(std::vector<std::string>& arguments, const std::string& start, const Data& properties) {
  if (properties.Count() > kMostProperties) throw Refusal("too many properties");
  for (const auto& [name, value] : properties.Rows()) {
    arguments.push_back(start + NameIn(name));
    arguments.push_back(Pack(value));
    if (arguments.back().size() > kLongestValue) throw Refusal("too long a value");
  }
}

std::string Mine(const Data& wish) {
  std::vector<std::string> values;
  AddProperties(values, "", wish["mine"]);
  return Pack(Data::List(values.begin(), values.end()));
}

Data PropertiesOf(const Data& hash, int64_t owner) {
  const std::string start = StartOf(owner);
  Data properties = Data::Table{};
  ForPairs(hash, [&](std::string_view name, const std::string& value) {
    if (!name.starts_with(start)) return;
    Data unpacked;
    Unpack(value, unpacked);
    properties.Set(name.substr(start.size()), std::move(unpacked));
  });
  return properties;
}

std::string FieldOf(const Data& hash, std::string_view field) {
  std::string found;
  ForPairs(hash, [&](const std::string& name, const std::string& value) {
    if (name == field) found = value;
  });
  return found;
}

// The room as the one who enters it gets to know it.
Data Described(const Data& reply) {
  const Data& hash = reply[3];
  Data::List members;
  ForPairs(reply[4], [&](const std::string& user, const std::string& own) {
    const int number = std::atoi(own.c_str());
    members.push_back(Data::Table{{"number", number},
                                  {"user", user},
                                  {"isActive", own[own.size() - 3] == '1'},
                                  {"properties", PropertiesOf(hash, number)}});
  });
  return Data::Table{{"room", reply[0]},
                     {"number", reply[1]},
                     {"moment", Feeds::MomentOf(reply[2].Text())},
                     {"master", std::atoi(FieldOf(hash, "master").c_str())},
                     {"properties", PropertiesOf(hash, 0)},
                     {"members", std::move(members)}};
}

}

Task<Data> Rooms::Enter(Player& player, const std::string& room, Script& script, std::vector<std::string> arguments) {
  if (!player.room.empty() && player.room != room) co_await Leave(player, false);
  const Data reply = co_await m_Redis.Run(script, std::move(arguments));
  if (reply.IsText()) throw Refusal(reply.Text());
  player.room = reply[0].Text();
  player.number = reply[1].Whole();
  player.lobby.clear();
  player.next.emplace(
      m_Feeds.Follow("feed:room:" + player.room, Feeds::MomentOf(reply[2].Text()), player.weak_from_this()));
  co_return Described(reply);
}

Task<Data> Rooms::Create(Player& player, const Data& options) {
  const int most = options["max"].Int();
  if (!player.who.isOperator && (most < 1 || most > kMostPlayers)) throw Refusal("only operators gather a crowd");
  std::vector<std::string> arguments{NameIn(options["name"]),  player.who.id,
                                     Rights(player),           Mine(options),
                                     NameIn(options["lobby"]), options["shared"].Flag() ? "1" : "0"};
  for (const char* number : {"max", "keep", "listed"}) {
    arguments.push_back(number);
    arguments.push_back(std::to_string(std::clamp(options[number].Int(), -1, 3600)));
  }
  arguments.push_back("shown");
  arguments.push_back(Pack(options["shown"]));
  AddProperties(arguments, StartOf(0), options["properties"]);
  const std::string room = arguments[0];
  co_return co_await Enter(player, room, g_Create, std::move(arguments));
}

Task<Data> Rooms::Join(Player& player, const Data& wish) {
  const std::string room = NameIn(wish["name"]);
  std::vector<std::string> arguments{room, player.who.id, Rights(player), Mine(wish)};
  co_return co_await Enter(player, room, g_Join, std::move(arguments));
}

Task<Data> Rooms::JoinRandom(Player& player, const Data& wish) {
  std::vector<std::string> arguments{
      NameIn(wish["lobby"]), player.who.id, Rights(player), Mine(wish), "max", std::to_string(wish["max"].Int())};
  AddProperties(arguments, StartOf(0), wish["properties"]);
  co_return co_await Enter(player, "", g_JoinRandom, std::move(arguments));
}

Task<Data> Rooms::Return(Player& player, const Data& place) {
  const std::string room = NameIn(place[0]);
  std::vector<std::string> arguments{room, player.who.id, Rights(player)};
  const Data described = co_await Enter(player, room, g_Return, std::move(arguments));
  player.next.emplace(m_Feeds.Follow("feed:room:" + room, place[1].Whole(), player.weak_from_this()));
  co_return described;
}

void Rooms::Forget(Player& player) {
  m_Feeds.Unfollow("feed:room:" + player.room, player);
  player.room.clear();
}

Task<Data> Rooms::Leave(Player& player, const Data& keepsPlace) {
  if (player.room.empty()) co_return Data();
  const std::string room = player.room;
  Forget(player);
  const std::string how = keepsPlace.Flag() ? "left" : "out";
  co_await m_Redis.Run(g_Leave, room, player.who.id, how);
  co_return Data();
}

Task<> Rooms::Lose(std::shared_ptr<Player> player) {
  if (player->room.empty()) co_return;
  const std::string room = player->room;
  Forget(*player);
  co_await m_Redis.Run(g_Leave, room, player->who.id, "lost");
}

Task<std::string> Rooms::Mastered(const Player& player) {
  const std::string room = player.room; // he may lose it meanwhile
  if (room.empty()) throw Refusal("gone");
  if ((co_await m_Redis.Run(g_Master, room)).Whole() != player.number) throw Refusal("only the room's master");
  co_return room;
}

Task<Data> Rooms::Remove(Player& player, const Data& member) {
  const std::string room = co_await Mastered(player), number = std::to_string(member.Whole());
  co_await m_Redis.Run(g_Remove, room, number);
  co_return Data();
}

Task<Data> Rooms::Open(Player& player, const Data& isOpen) {
  const std::string room = co_await Mastered(player), state = isOpen.Flag() ? "1" : "0";
  co_await m_Redis.Run(g_Open, room, state);
  co_return Data();
}

Task<Data> Rooms::Say(Player& player, const Data& message, int64_t number) {
  if (player.room.empty()) throw Refusal("gone");
  std::string body = Pack(message[0].Flag()) + Pack(message[1].Int()) + Pack(message[2]);
  if (body.size() > kLongestMessage) throw Refusal("too long a message");
  const Data reply = co_await m_Redis.Run(g_Say, player.room, player.who.id, std::to_string(number), std::move(body));
  if (!reply.IsText()) co_return Data();
  Forget(player);
  throw Refusal(reply.Text());
}

Task<Data> Rooms::Publish(Player& player, const Data& change) {
  if (player.room.empty()) throw Refusal("gone");
  const bool isOwn = change[0].Flag();
  std::string room = player.room;
  if (!isOwn) room = co_await Mastered(player);
  const int64_t owner = isOwn ? player.number : 0;
  std::vector<std::string> arguments{room, Pack(Data::List{"properties", owner, change[1]}), std::to_string(owner)};
  AddProperties(arguments, StartOf(owner), change[1]);
  if (arguments.size() == 3) co_return Data();
  const Data reply = co_await m_Redis.Run(g_Publish, std::move(arguments));
  if (reply.IsText()) throw Refusal(reply.Text());
  co_return Data();
}

// Everybody may take from a shared boss's hit points. The sum is made here, because a script there would count in
// decimal numbers. All are told with the next beat.
Task<Data> Rooms::Add(Player& player, const Data& sum) {
  if (player.room.empty()) throw Refusal("gone");
  if (!player.who.isOperator && (sum[1].Whole() > 0 || sum[1].Whole() < -kMostAtOnce)) throw Refusal("out of range");
  const std::string name = NameIn(sum[0]), room = player.room;
  for (;;) {
    const Data old = co_await m_Redis.Do("HGET", "room:" + room, "p0:" + name);
    Data number;
    int64_t total = 0;
    if (!Unpack(old.Text(), number) || !number.IsNumber()) throw Refusal("no number");
    if (__builtin_add_overflow(number.Whole(), sum[1].Whole(), &total)) throw Refusal("too large a number");
    if ((co_await m_Redis.Run(g_Swap, room, name, old.Text(), Pack(total))).Int() == 1) co_return Data();
  }
}

namespace {

Task<Data> ListOf(Redis& redis, std::string lobby) {
  Data::List rooms;
  const Data found = co_await redis.Run(g_List, lobby);
  for (const Data& room : found.Items()) {
    Data shown, properties = Data::Table{};
    Unpack(FieldOf(room[2], "shown"), shown);
    const Data all = PropertiesOf(room[2], 0);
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
    Frame& frame = frames[player->lobby];
    if (!frame) {
      const Data rooms = co_await ListOf(m_Redis, player->lobby);
      frame = std::make_shared<const std::string>(Pack(Data::List{0, 0, Data::List{"rooms", rooms}}));
    }
    player->Tell(frame);
  }
}

Task<> Rooms::Beat(std::vector<std::shared_ptr<Player>> players) {
  std::vector<std::string> arguments;
  for (const auto& player : players)
    if (!player->room.empty()) arguments.insert(arguments.end(), {player->room, player->who.id});
  const Data gone = co_await m_Redis.Run(g_Beat, std::move(arguments));
  for (const Data& user : gone.Items())
    for (const auto& player : players)
      if (player->who.id == user.Text() && !player->room.empty()) {
        Forget(*player);
        player->Tell(std::make_shared<const std::string>(Pack(Data::List{0, 0, Data::List{"gone"}})));
      }
}
