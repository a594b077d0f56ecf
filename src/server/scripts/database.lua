-- Branches of the tree that all games share: a hash of children each, and "<branch>:rank" for those with an order.
local WRONG_CODES = 10 -- from a home in a minute

-- Children as their names, values and ranks by turns; without a value one goes.
function steps.write(key)
  for i = 3, #ARGV, 3 do
    local child, value, rank = ARGV[i], ARGV[i + 1], ARGV[i + 2]
    redis.call('HDEL', key, child)
    redis.call('ZREM', key .. ':rank', child)
    if value ~= '' then redis.call('HSET', key, child, value) end
    if rank ~= '' then redis.call('ZADD', key .. ':rank', rank, child) end
  end
end

function steps.replace(key)
  redis.call('DEL', key, key .. ':rank')
  steps.write(key)
end

-- Those with the highest rank.
function steps.best(key, most)
  local rows = {}
  for _, child in ipairs(redis.call('ZRANGE', key .. ':rank', -most, -1)) do
    rows[#rows + 1] = child
    rows[#rows + 1] = redis.call('HGET', key, child)
  end
  return rows
end

-- A gift's value, or why there is none. Who takes it gets it again when he asks again: the first answer may have been
-- lost. `home` is where he calls from, and empty when nothing is guessed.
function steps.gift(key, code, user, home, takes)
  local wrong = 'codes:' .. home
  if home ~= '' and tonumber(redis.call('GET', wrong) or 0) >= WRONG_CODES then return {'too many tries'} end
  local value, taken = redis.call('HGET', key, code), 'taken:' .. key .. '/' .. code
  if value and takes == '1' then
    redis.call('HDEL', key, code)
    redis.call('DEL', taken)
    redis.call('HSET', taken, user, value)
    redis.call('EXPIRE', taken, 86400)
  end
  value = value or takes == '1' and redis.call('HGET', taken, user)
  if not value and home ~= '' then tally(wrong, 60) end
  return {'', value or ''}
end
