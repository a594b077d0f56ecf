-- Who is who:
--   device:D   the hash of its secret, and its account
--   tokens:D   the hashes of its latest tokens, which are valid
--   token:T    the device that has it
--   name:N     an account by its name in capitals
--   account:A  the name of an account
--   operators  accounts
local KEPT = 2592000       -- seconds that a token is valid, and a device without an account is known: 30 days
local TOKENS = 4           -- of a device
local DEVICES = 600        -- new ones from a home in an hour
local ACCOUNTS = 20        -- new ones from a home in a minute
local WRONG_PASSWORDS = 10 -- from a home in a minute

-- The first secret that a device shows is its own from then on.
function steps.device(device, secret, home)
  local key = 'device:' .. device
  local known = redis.call('HGET', key, 'secret')
  if known and known ~= secret then return 'bad device' end
  if not known and tally('devices:' .. home, 3600) > DEVICES then return 'too many devices' end
  redis.call('HSET', key, 'secret', secret)
  if redis.call('HEXISTS', key, 'account') == 0 then redis.call('EXPIRE', key, KEPT) end
end

-- Counted before the password is looked at, so that many at once are no way around it.
function steps.try(home)
  if tally('wrong:' .. home, 60) > WRONG_PASSWORDS then return 'too many tries' end
end

function steps.forgive(home)
  if redis.call('EXISTS', 'wrong:' .. home) == 1 then redis.call('DECR', 'wrong:' .. home) end
end

-- A name is taken by the first who uses it.
function steps.create(key, name, salt, hash, home)
  if redis.call('EXISTS', 'name:' .. key) == 1 then return {'wrong password'} end
  if tally('new:' .. home, 60) > ACCOUNTS then return {'too many tries'} end
  local id = tostring(100000000 + redis.call('INCR', 'accounts'))
  redis.call('HSET', 'name:' .. key, 'id', id, 'name', name, 'salt', salt, 'hash', hash)
  redis.call('SET', 'account:' .. id, name)
  return {'', id}
end

-- No account is none any more.
function steps.use(device, account)
  local key = 'device:' .. device
  if account ~= '' then
    redis.call('HSET', key, 'account', account)
    redis.call('PERSIST', key)
  else
    redis.call('HDEL', key, 'account')
    redis.call('EXPIRE', key, KEPT)
  end
end

function steps.login(device, token)
  redis.call('SET', 'token:' .. token, device, 'EX', KEPT)
  redis.call('LPUSH', 'tokens:' .. device, token)
  redis.call('EXPIRE', 'tokens:' .. device, KEPT)
  if redis.call('LLEN', 'tokens:' .. device) > TOKENS then
    redis.call('DEL', 'token:' .. redis.call('RPOP', 'tokens:' .. device))
  end
end

function steps.who(token)
  local device = redis.call('GET', 'token:' .. token)
  if not device then return end
  local account = redis.call('HGET', 'device:' .. device, 'account') or ''
  local name = redis.call('GET', 'account:' .. account) or ''
  return {device, account, name, redis.call('SISMEMBER', 'operators', account)}
end
