-- What the scripts share; it stands before each of them. Their functions in `steps` are what the server asks for. Redis
-- takes each of them whole, so that two players can take a room's last place at two servers at once.
local steps = {}

local GRACE = 8 -- seconds without a sign after which somebody is taken for lost

local function now() return tonumber(redis.call('TIME')[1]) end

-- An entry of a feed, of which the latest are kept, and the word to all who follow it.
local function post(feed, kept, payload)
  local id = redis.call('XADD', feed, 'MAXLEN', '~', kept, '*', 'e', payload)
  redis.call('EXPIRE', feed, 7776000) -- what nobody has written to for three months
  redis.call('PUBLISH', feed, id .. ' ' .. payload)
end

local function packed(...) return string.char(0x90 + select('#', ...)) .. cmsgpack.pack(...) end

-- Messages are numbered; the high half of a number is its game's, which begins anew at each start.
local function is_again(count, last)
  count, last = tonumber(count), tonumber(last or 0)
  return last >= count and math.floor(last / 4294967296) == math.floor(count / 4294967296)
end

-- Some of those in an ordered set who should have been seen again by now. While Redis or the servers were away nobody
-- could be seen, so all get their time anew.
local function overdue(set)
  local at, last = now(), redis.call('GET', set .. ':looked')
  redis.call('SET', set .. ':looked', at)
  if last and at - last > 3 then redis.call('SET', set .. ':waits', 1, 'EX', GRACE) end
  if redis.call('EXISTS', set .. ':waits') == 1 then return {} end
  return redis.call('ZRANGEBYSCORE', set, '-inf', '(' .. at, 'LIMIT', 0, 100)
end

-- How often this was done since the first time, which is forgotten after so many seconds.
local function tally(key, seconds)
  local times = redis.call('INCR', key)
  if times == 1 then redis.call('EXPIRE', key, seconds) end
  return times
end
