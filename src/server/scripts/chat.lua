-- Who is there, and what is written:
--   online:U   the devices on which player U is there
--   seen       until when each device is believed to be there
--   status:U   what U has said of himself last
--   friends:U  whom he has made his friends
--   unread:U   sender -> how many of his letters wait for U, who isn't there
local MOST_IN_MINUTE = 60 -- messages of a player
local MOST_KEPT = 200     -- messages of a channel, letters of a player
local MOST_LISTS = 60     -- of friends that a player sends in a minute: each may begin 300 feeds
-- Letters that wait for one who isn't there: of a friend, of a stranger, of all strangers.
local OF_FRIEND, OF_STRANGER, OF_STRANGERS = 40, 3, 20

local function tell_status(user, status)
  post('feed:who:' .. user, 1, packed('status', user, status))
end

-- Whether the device wasn't thought to be there.
local function note(user, device)
  redis.call('ZADD', 'seen', now() + GRACE, user .. '\n' .. device)
  return redis.call('SADD', 'online:' .. user, device) == 1
end

-- Each of a player's messages has a higher number than the one before; one that comes again after a broken line is
-- known. Nobody writes so much that the others' messages go under.
local function may_write(user, count)
  local said = 'said:' .. user
  if is_again(count, redis.call('GET', said)) then return false end
  if tally('amount:' .. user, 60) > MOST_IN_MINUTE then return false, 'too many messages' end
  redis.call('SET', said, count, 'EX', 3600)
  return true
end

-- Whether one more letter may wait for a player: nobody buries what a friend has written.
local function may_wait(user, sender)
  if redis.call('EXISTS', 'online:' .. user) == 1 or user == sender then return true end
  local unread, is_friend = 'unread:' .. user, redis.call('SISMEMBER', 'friends:' .. user, sender) == 1
  local own, all = unpack(redis.call('HMGET', unread, sender, 'strangers'))
  if tonumber(own or 0) >= (is_friend and OF_FRIEND or OF_STRANGER) then return false end
  if not is_friend and tonumber(all or 0) >= OF_STRANGERS then return false end
  redis.call('HINCRBY', unread, sender, 1)
  if not is_friend then redis.call('HINCRBY', unread, 'strangers', 1) end
  return true
end

function steps.publish(sender, count, feed, message)
  local may, refusal = may_write(sender, count)
  if may then post(feed, MOST_KEPT, message) end
  return refusal
end

function steps.letter(sender, count, user, letter)
  if redis.call('EXISTS', 'account:' .. user) == 0 then return 'no such player' end
  local may, refusal = may_write(sender, count)
  if not may then return refusal end
  if not may_wait(user, sender) then return 'he has to read your other letters first' end
  post('feed:letters:' .. user, MOST_KEPT, letter)
  if user ~= sender then post('feed:letters:' .. sender, MOST_KEPT, letter) end
end

function steps.enter(user, device)
  redis.call('DEL', 'unread:' .. user)
  note(user, device)
end

function steps.status(user, status)
  redis.call('SET', 'status:' .. user, status, 'EX', 86400)
  tell_status(user, tonumber(status))
end

function steps.befriend(user, ...)
  if tally('lists:' .. user, 60) > MOST_LISTS then return 'too many lists' end
  redis.call('DEL', 'friends:' .. user)
  if ... then redis.call('SADD', 'friends:' .. user, ...) end
end

-- He is gone with the last of his devices.
function steps.leave(user, device)
  redis.call('ZREM', 'seen', user .. '\n' .. device)
  local was_there = redis.call('SREM', 'online:' .. user, device) == 1
  if was_there and redis.call('EXISTS', 'online:' .. user) == 0 then tell_status(user, 0) end
end

-- Who has changed to another server is there, though the old one has just taken him for gone.
function steps.beat(...)
  local there = {...}
  for i = 1, #there, 2 do
    local status = note(there[i], there[i + 1]) and redis.call('GET', 'status:' .. there[i])
    if status then tell_status(there[i], tonumber(status)) end
  end
end

function steps.late()
  local entries = overdue('seen')
  for _, entry in ipairs(entries) do steps.leave(entry:match('^(.*)\n(.*)$')) end
  return #entries
end
