#include "server/Accounts.h"

#include "engine/Crypto.h"
#include "engine/Files.h"

namespace {

constexpr const char* kTokenSeconds = "2592000";      // 30 days
constexpr int kTriesInMinute = 10, kNewInMinute = 20; // for a name; from one home

// The first secret that a device shows is its own from then on.
Script g_Device{R"(
local key, secret = 'device:' .. ARGV[1], ARGV[2]
redis.call('HSETNX', key, 'secret', secret)
return redis.call('HGET', key, 'secret') == secret and 1 or 0)"};

Script g_Try{R"(
local tries = redis.call('INCR', ARGV[1])
if tries == 1 then redis.call('EXPIRE', ARGV[1], 60) end
return tries)"};

// A name is taken by the first who uses it.
Script g_Account{R"(
local key, name, salt, hash = 'name:' .. ARGV[1], ARGV[2], ARGV[3], ARGV[4]
if redis.call('EXISTS', key) == 1 then return end
local id = tostring(100000000 + redis.call('INCR', 'accounts'))
redis.call('HSET', key, 'id', id, 'name', name, 'salt', salt, 'hash', hash)
redis.call('SET', 'account:' .. id, name)
return id)"};

Script g_Who{R"(
local device = redis.call('GET', 'token:' .. ARGV[1])
if not device then return end
local account = redis.call('HGET', 'device:' .. device, 'account') or ''
return {device, account, redis.call('GET', 'account:' .. account) or '', redis.call('SISMEMBER', 'operators', account)})"};

bool IsName(const std::string& name) {
  const std::u32string letters = CodePoints(name);
  return letters.size() >= 3 && letters.size() <= 20 && letters.front() != ' ' && letters.back() != ' ' &&
         std::ranges::none_of(letters, [](char32_t letter) { return letter < U' ' || letter == U'\uFFFD'; });
}

}

Task<std::string> Accounts::Account(Data request, std::string home) {
  const std::string name = request["name"].Text(), password = request["password"].Text();
  if (!IsName(name)) throw Refusal("bad name");
  if (password.size() < 6 || password.size() > 200) throw Refusal("bad password");
  const std::string key = UpperCase(name);
  if ((co_await m_Redis.Run(g_Try, "tries:" + key)).Int() > kTriesInMinute) throw Refusal("too many tries");

  const Data known = co_await m_Redis.Do("HMGET", "name:" + key, "id", "salt", "hash");
  if (known[0].IsNone() && (co_await m_Redis.Run(g_Try, "new:" + home)).Int() > kNewInMinute)
    throw Refusal("too many tries");
  const std::string salt = known[0].IsNone() ? SecureRandom(16) : known[1].Text();
  const auto hash = [password, salt]() -> Task<std::string> { co_return PasswordHash(password, salt); };
  const std::string found = co_await asio::co_spawn(m_Hashing, hash, asio::use_awaitable);
  if (known[0].IsNone()) {
    const Data made = co_await m_Redis.Run(g_Account, key, name, salt, found);
    if (made.IsNone()) throw Refusal("wrong password"); // somebody else has just taken the name
    co_return made.Text();
  }
  if (found != known[2].Text()) throw Refusal("wrong password");
  co_return known[0].Text();
}

Task<Data> Accounts::Login(Data request, std::string home) {
  const std::string device = request["device"].Text(), secret = request["secret"].Text();
  if (device.size() < 16 || device.size() > 64 || !Files::IsPlainName(device) || secret.size() < 32 ||
      secret.size() > 256)
    throw Refusal("bad device");
  const Data isOwn = co_await m_Redis.Run(g_Device, device, Hex(Sha256(secret)));
  if (isOwn.Int() == 0) throw Refusal("bad device");
  if (request.Has("name")) {
    const std::string account = co_await Account(request, std::move(home));
    co_await m_Redis.Do("HSET", "device:" + device, "account", account);
  } else if (request["leaves"].Flag()) {
    co_await m_Redis.Do("HDEL", "device:" + device, "account");
  }
  const std::string token = Hex(SecureRandom(32));
  co_await m_Redis.Do("SET", "token:" + Hex(Sha256(token)), device, "EX", kTokenSeconds);
  const auto who = co_await Who(token);
  if (!who) throw Refusal("bad device");
  co_return Data::Table{{"token", token}, {"id", who->id}, {"name", who->name}, {"isOperator", who->isOperator}};
}

Task<std::optional<Identity>> Accounts::Who(std::string token) {
  const Data found = co_await m_Redis.Run(g_Who, Hex(Sha256(token)));
  if (found.IsNone()) co_return std::nullopt;
  const std::string &device = found[0].Text(), &account = found[1].Text();
  co_return Identity{account.empty() ? "g" + Hex(Sha256(device)).substr(0, 20) : account, device, found[2].Text(),
                     found[3].Int() == 1};
}

Task<bool> Accounts::MakeOperator(std::string name) {
  const Data id = co_await m_Redis.Do("HGET", "name:" + UpperCase(name), "id");
  if (id.IsNone()) co_return false;
  co_await m_Redis.Do("SADD", "operators", id.Text());
  co_return true;
}
