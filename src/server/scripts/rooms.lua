-- How a room is kept:
--   room:R     its options, `master`, "p:<name>" for what its master publishes, "s:<name>" for the numbers that all
--              members may take from, and "n:<user>", the last message that a member has sent
--   members:R  user -> "number state rights"; a state is 1 here, 0 lost and expected back, 2 gone but free to return
--   crowd:R    the same for a crowd's players, whose operators are its members
--   own:R:N    what member N publishes
--   sums:R     what was added to the room's numbers since they were told
--   lobby:L    the rooms that searches find
--   due        who has to be seen again by when
--   added      the rooms that have sums
-- A room without a limit is a crowd, which operators open: its players hear of the room and of operators, and only
-- operators hear of them. So nothing that a player does there takes longer with more of them.
local MOST_VALUES = 200    -- that a member publishes, or a room holds
local MOST_IN_SECOND = 5e6 -- that a player takes from a shared number; the strongest ships do a thirtieth of it
local MOST_SECONDS = 30    -- for which he may take at once, since his line may have been broken

local function split(own) return own:match('^(%d+) (%d) (%d)$') end
local function is_crowd(room) return redis.call('HGET', 'room:' .. room, 'max') == '0' end
local function list_for(room, rights) return (rights == '0' and is_crowd(room) and 'crowd:' or 'members:') .. room end
local function feed_for(room, rights)
  return (rights == '1' and is_crowd(room) and 'feed:operators:' or 'feed:room:') .. room
end
local function find_member(room, user)
  return redis.call('HGET', 'members:' .. room, user) or redis.call('HGET', 'crowd:' .. room, user)
end

local function due(room, user, seconds)
  redis.call('ZADD', 'due', now() + seconds, 'room\n' .. room .. '\n' .. user)
end

local function tell_operators(room, payload)
  post(feed_for(room, '1'), 1000, payload)
end
local function tell(room, payload)
  post('feed:room:' .. room, 1000, payload)
  if is_crowd(room) then tell_operators(room, payload) end
end

-- The master is here; the one who has been here longest follows him.
local function elect(room)
  local master, first = redis.call('HGET', 'room:' .. room, 'master'), nil
  for _, own in ipairs(redis.call('HVALS', 'members:' .. room)) do
    local number, state = split(own)
    if state == '1' then
      if number == master then return tonumber(master) end
      if not first or tonumber(number) < first then first = tonumber(number) end
    end
  end
  if first then redis.call('HSET', 'room:' .. room, 'master', first) end
  return first or 0
end

-- Searches find a room while it is open and somebody is here, so that those that were given up cost them nothing.
local function show(room)
  local lobby, open, listed = unpack(redis.call('HMGET', 'room:' .. room, 'lobby', 'open', 'listed'))
  local is_shown = open == '1' and listed == '1' and (is_crowd(room) or elect(room) > 0)
  redis.call(is_shown and 'SADD' or 'SREM', 'lobby:' .. lobby, room)
end

-- Nothing when the user may change the room, else why not.
local function refuse(room, user)
  local own = find_member(room, user)
  if not own then return 'gone' end
  if tonumber((split(own))) ~= elect(room) then return "only the room's master" end
end

local function drop(room)
  local lobby = redis.call('HGET', 'room:' .. room, 'lobby')
  if lobby then redis.call('SREM', 'lobby:' .. lobby, room) end
  local members = redis.call('HGETALL', 'members:' .. room)
  for i = 1, #members, 2 do
    redis.call('ZREM', 'due', 'room\n' .. room .. '\n' .. members[i])
    redis.call('DEL', 'own:' .. room .. ':' .. split(members[i + 1]))
  end
  for _, part in ipairs({'room:', 'members:', 'sums:', 'feed:room:', 'feed:operators:'}) do
    redis.call('DEL', part .. room)
  end
end

-- Whether there is a free place, or one that waits for this user; and how many are here.
local function has_place(room, user)
  local most, keep = unpack(redis.call('HMGET', 'room:' .. room, 'max', 'keep'))
  if most == '0' then return true, redis.call('HLEN', 'members:' .. room) + redis.call('HLEN', 'crowd:' .. room) end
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
  return waits or taken < tonumber(most), here
end

-- What a member publishes, or as much of it as the room's `watched` names: thousands of players fit into one answer.
local function values_of(room, number, watched)
  local key, values = 'own:' .. room .. ':' .. number, {}
  if #watched == 0 then return redis.call('HGETALL', key) end
  for i, value in ipairs(redis.call('HMGET', key, unpack(watched))) do
    if value then values[#values + 1], values[#values + 2] = watched[i], value end
  end
  return values
end

-- What the one who enters gets to know: the room, his number, his feed and its moment, the room's values, and the others
-- with theirs. `mine` is all that he publishes by now, names and values by turns. Without it he has only been away: his
-- old values stand, and he knows the rest.
local function enter(room, user, rights, mine)
  local own, list, feed = find_member(room, user), list_for(room, rights), feed_for(room, rights)
  local number = own and split(own) or redis.call('HINCRBY', 'room:' .. room, 'next', 1)
  redis.call('HDEL', list_for(room, rights == '1' and '0' or '1'), user) -- he may have become an operator
  redis.call('HSET', list, user, number .. ' 1 ' .. rights)
  due(room, user, GRACE)
  show(room)
  if mine then redis.call('DEL', 'own:' .. room .. ':' .. number) end
  local values = mine and cmsgpack.unpack(mine) or {}
  local properties = string.char(0xde, math.floor(#values / 512), #values / 2 % 256)
  for i = 1, #values, 2 do
    redis.call('HSET', 'own:' .. room .. ':' .. number, values[i], values[i + 1])
    properties = properties .. cmsgpack.pack(values[i]) .. values[i + 1]
  end
  local head = cmsgpack.pack('joined', tonumber(number), user, tonumber(rights), elect(room))
  local news = string.char(0x96) .. head .. properties
  if list == 'crowd:' .. room then tell_operators(room, news) else tell(room, news) end

  local last = redis.call('XREVRANGE', feed, '+', '-', 'COUNT', 1)[1]
  local place = {room, tonumber(number), feed, last and last[1] or '0-0'}
  if not mine then return place end

  local members, watched = {}, cmsgpack.unpack(redis.call('HGET', 'room:' .. room, 'watched'))
  local function describe(other, state)
    members[#members + 1] = {other, state, values_of(room, split(state), watched)}
  end
  if list == 'crowd:' .. room then
    describe(user, number .. ' 1 ' .. rights)
  else
    for _, part in ipairs({'members:', 'crowd:'}) do
      local all = redis.call('HGETALL', part .. room)
      for i = 1, #all, 2 do describe(all[i], all[i + 1]) end
    end
  end
  place[5], place[6] = redis.call('HGETALL', 'room:' .. room), members
  return place
end

-- A room with a place for the user in which all of this stands, names and values by turns.
local function find(lobby, user, wish)
  local names, values = {'max'}, {}
  for i = 1, #wish, 2 do names[#names + 1], values[#values + 1] = wish[i], wish[i + 1] end
  for _, room in ipairs(redis.call('SMEMBERS', 'lobby:' .. lobby)) do
    local found = redis.call('HMGET', 'room:' .. room, unpack(names))
    if not found[1] then redis.call('SREM', 'lobby:' .. lobby, room) end
    local fits = found[1]
    for i, value in ipairs(values) do fits = fits and found[i + 1] == value end
    if fits and has_place(room, user) then return room end
  end
end

-- `how` is 'lost', 'left' (free to return if the room allows it), 'out', or 'late' for one who was lost and hasn't come
-- back. Where he may return for ever he has only left, so that the others can go on without him.
local function leave(room, user, how)
  local own = find_member(room, user)
  if not own then return end
  local number, _, rights = split(own)
  local list = list_for(room, rights)
  local keep = tonumber(redis.call('HGET', 'room:' .. room, 'keep'))
  if how == 'late' then how = keep < 0 and 'left' or 'out' end
  local seconds = keep < 0 and 3600 or keep
  if how == 'lost' then seconds = math.max(keep, GRACE) end
  local stays = how ~= 'out' and seconds > 0
  if stays then
    redis.call('HSET', list, user, number .. (how == 'lost' and ' 0 ' or ' 2 ') .. rights)
    due(room, user, seconds)
  else
    redis.call('HDEL', list, user)
    redis.call('ZREM', 'due', 'room\n' .. room .. '\n' .. user)
    redis.call('DEL', 'own:' .. room .. ':' .. number)
  end
  local is_anybody_here = redis.call('EXISTS', 'crowd:' .. room) == 1
  for _, other in ipairs(redis.call('HVALS', 'members:' .. room)) do
    is_anybody_here = is_anybody_here or not other:match(' 2 ')
  end
  if not is_anybody_here then return drop(room) end
  show(room)
  local news = packed('left', tonumber(number), stays, elect(room))
  if list == 'crowd:' .. room then tell_operators(room, news) else tell(room, news) end
end

function steps.create(room, user, rights, mine, lobby, is_shared, ...)
  if redis.call('EXISTS', 'room:' .. room) == 1 then
    return find_member(room, user) and enter(room, user, rights, mine) or 'taken'
  end
  local same = is_shared == '1' and find(lobby, user, {...}) -- opened since he has looked
  if same then return enter(same, user, rights, mine) end
  redis.call('HSET', 'room:' .. room, 'lobby', lobby, 'open', 1, ...)
  return enter(room, user, rights, mine)
end

function steps.join(room, user, rights, mine)
  local own = find_member(room, user)
  if own and own:match(' [01] ') then return enter(room, user, rights, mine) end
  if redis.call('HGET', 'room:' .. room, 'open') ~= '1' then return 'none' end
  if not has_place(room, user) then return 'full' end
  return enter(room, user, rights, mine)
end

-- After a broken line.
steps['return'] = function(room, user, rights)
  if not find_member(room, user) or not has_place(room, user) then return 'gone' end
  return enter(room, user, rights)
end

function steps.search(lobby, user, rights, mine, ...)
  local room = find(lobby, user, {...})
  return room and enter(room, user, rights, mine) or 'none'
end

steps.leave = leave

function steps.remove(room, user, number)
  local refusal = refuse(room, user)
  if refusal then return refusal end
  local members = redis.call('HGETALL', 'members:' .. room)
  for i = 1, #members, 2 do
    if split(members[i + 1]) == number then leave(room, members[i], 'out') end
  end
end

function steps.open(room, user, is_open)
  local refusal = refuse(room, user)
  if refusal then return refusal end
  redis.call('HSET', 'room:' .. room, 'open', is_open)
  show(room)
end

function steps.say(room, user, count, message)
  local own = find_member(room, user)
  if not own then return 'gone' end
  local number, _, rights = split(own)
  if rights == '0' and is_crowd(room) then return 'only operators speak here' end
  local master, last = unpack(redis.call('HMGET', 'room:' .. room, 'master', 'n:' .. user))
  if is_again(count, last) then return end -- sent again after a broken line
  redis.call('HSET', 'room:' .. room, 'n:' .. user, count)
  local head = cmsgpack.pack('message', tonumber(number), number == master, rights == '1')
  tell(room, string.char(0x97) .. head .. message)
end

-- What a member tells of himself, or the master of the room. What comes late doesn't bring back a room that has gone.
function steps.publish(room, user, is_own, news, ...)
  local own = find_member(room, user)
  local refusal = not own and 'gone' or is_own == '0' and refuse(room, user)
  if refusal then return refusal end
  local place = is_own == '1' and 'own:' .. room .. ':' .. split(own) or 'room:' .. room
  if redis.call('HLEN', place) > MOST_VALUES then return 'too many properties' end
  redis.call('HSET', place, ...)
  if is_own == '1' and list_for(room, own:sub(-1)) == 'crowd:' .. room then
    tell_operators(room, news)
  else
    tell(room, news)
  end
end

-- The sums are whole numbers of 64 bits, which Redis adds and this language can't.
function steps.add(room, user, name, amount)
  local own = find_member(room, user)
  if not own then return 'gone' end
  local shared, value = unpack(redis.call('HMGET', 'room:' .. room, 's:' .. name, 'p:' .. name))
  if not shared or not value then return 'no shared number' end
  if own:sub(-1) == '0' then
    local key, time = 'load:' .. room .. '\n' .. user, redis.call('TIME')
    local at = time[1] + time[2] / 1e6
    local load = math.max(at, tonumber(redis.call('GET', key) or 0)) - amount / MOST_IN_SECOND
    if amount:sub(1, 1) ~= '-' or load > at + MOST_SECONDS then return 'out of range' end
    redis.call('SET', key, load, 'EX', MOST_SECONDS)
  end
  redis.call('HINCRBY', 'sums:' .. room, name, amount)
  redis.call('SADD', 'added', room)
end

-- The rooms' numbers to which something was added: room, name, value, sum.
function steps.sums()
  local all = {}
  for _, room in ipairs(redis.call('SMEMBERS', 'added')) do
    local sums = redis.call('HGETALL', 'sums:' .. room)
    if #sums == 0 then redis.call('SREM', 'added', room) end
    for i = 1, #sums, 2 do
      all[#all + 1] = {room, sums[i], redis.call('HGET', 'room:' .. room, 'p:' .. sums[i]), sums[i + 1]}
    end
  end
  return all
end

-- Unless another server was quicker, or the room's master has changed the number.
function steps.settle(room, name, old, value, rest)
  if redis.call('HGET', 'room:' .. room, 'p:' .. name) ~= old then return end
  redis.call('HSET', 'room:' .. room, 'p:' .. name, value)
  if redis.call('HINCRBY', 'sums:' .. room, name, rest) == 0 then redis.call('HDEL', 'sums:' .. room, name) end
  tell(room, string.char(0x93) .. cmsgpack.pack('properties', 0) .. string.char(0x81) .. cmsgpack.pack(name) .. value)
end

-- These players are there, each after his room. Gives the pairs that are no longer true.
function steps.beat(...)
  local there, gone = {...}, {}
  for i = 1, #there, 2 do
    local room, user = there[i], there[i + 1]
    local own = find_member(room, user)
    if own and own:match(' 1 ') then
      due(room, user, GRACE)
    elseif own and has_place(room, user) then
      enter(room, user, own:sub(-1))
    else
      gone[#gone + 1] = {room, user}
    end
  end
  return gone
end

-- Those who were due by now. Gives how many there were: the next ones may wait.
function steps.late()
  local entries = overdue('due')
  for _, entry in ipairs(entries) do
    local room, user = entry:match('^room\n(.*)\n(.*)$')
    local own = room and find_member(room, user)
    redis.call('ZREM', 'due', entry)
    if own then leave(room, user, own:match(' 1 ') and 'lost' or own:match(' 0 ') and 'late' or 'out') end
  end
  return #entries
end

function steps.list(lobby)
  local rooms = {}
  for _, room in ipairs(redis.call('SMEMBERS', 'lobby:' .. lobby)) do
    if redis.call('EXISTS', 'room:' .. room) == 0 then redis.call('SREM', 'lobby:' .. lobby, room) end
    if is_crowd(room) and #rooms < 100 then
      local _, here = has_place(room)
      rooms[#rooms + 1] = {room, here, redis.call('HGETALL', 'room:' .. room)}
    end
  end
  return rooms
end
