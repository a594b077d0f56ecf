-- What games ask for now and then:
--   profile:A       the copy of a player's record; ":before" has earlier ones, and ":day" stands while today has its own
--   board:B:AREA    a leaderboard's players by their points, in the world and in each country
--   board:B:rows, board:B:countries
--   requests:to:A, requests:from:A  friend requests by the other one's account

-- A copy of a player's record takes the place of the one that it grew from, and of its own device's. It is refused when
-- another device has played on, except by an operator. What another device made is put aside, and one a day.
function steps.save(id, profile, is_forced)
  local key, copy = 'profile:' .. id, cmsgpack.unpack(profile)
  local packed = redis.call('GET', key)
  local latest = packed and cmsgpack.unpack(packed) or {}
  local is_others = latest.device ~= copy.device
  if is_others and (latest.copy or 0) ~= 0 and latest.copy ~= copy.grewFrom and is_forced == '0' then return 0 end
  local is_due = redis.call('SET', key .. ':day', 1, 'NX', 'EX', 86400)
  if packed and (is_others or is_due) then
    redis.call('LPUSH', key .. ':before', packed)
    redis.call('LTRIM', key .. ':before', 0, 4)
  end
  redis.call('SET', key, profile)
  return 1
end

function steps.push(board, id, country, score, row, seconds)
  local before = redis.call('HGET', board .. ':countries', id)
  if before and before ~= country then redis.call('ZREM', board .. ':' .. before, id) end
  redis.call('HSET', board .. ':countries', id, country)
  redis.call('HSET', board .. ':rows', id, row)
  for _, area in ipairs({'gl', country}) do redis.call('ZADD', board .. ':' .. area, score, id) end
  if seconds == '0' then return end
  for _, part in ipairs({'countries', 'rows', 'gl', country}) do redis.call('EXPIRE', board .. ':' .. part, seconds) end
end

-- The best rows, and the player's own place.
function steps.read(board, area, id, size)
  local ids = tonumber(size) > 0 and redis.call('ZREVRANGE', board .. ':' .. area, 0, size - 1) or {}
  local rows = #ids > 0 and redis.call('HMGET', board .. ':rows', unpack(ids)) or {}
  local rank = redis.call('ZREVRANK', board .. ':' .. area, id)
  return {rows, rank and tostring(rank + 1) or ''}
end

-- Both sides see a request, and either may delete it.
function steps.request(from, to, request, most)
  most = tonumber(most)
  if redis.call('EXISTS', 'account:' .. to) == 0 or redis.call('HLEN', 'requests:to:' .. to) >= most or
     redis.call('HLEN', 'requests:from:' .. from) >= most then
    return 0
  end
  redis.call('HSET', 'requests:to:' .. to, from, request)
  redis.call('HSET', 'requests:from:' .. from, to, request)
  return 1
end
