/*
 * Logs devices and accounts in, and finds out whom a token belongs to. Login has the device's
 * secret checked, lets Account find or create the account if a name is given, and then issues a
 * new token. Redis receives hashes of secrets, tokens and passwords, not the values themselves.
 * Who turns a token back into an Identity, which Login uses for its own reply as well.
 */
#include "server/Accounts.h"

#include "engine/Crypto.h"
#include "engine/Files.h"

namespace {

// Counts code points, not bytes, so the limit of 20 is the same in every script.
bool IsName(const std::string& name) {
  const std::u32string letters = CodePoints(name);
  return letters.size() >= 3 && letters.size() <= 20 && letters.front() != ' ' && letters.back() != ' ' &&
         std::ranges::all_of(letters,
                             [](char32_t letter) { return letter == ShownLetter(letter) && letter != U'\uFFFD'; });
}

void Refuse(const Data& reason) {
  if (!reason.Text().empty()) throw Refusal(reason.Text());
}

}

Task<std::string> Accounts::Account(Data request, std::string home) {
  const std::string name = request["name"].Text(), password = request["password"].Text();
  if (!IsName(name)) throw Refusal("bad name");
  if (password.size() < 6 || password.size() > 200) throw Refusal("bad password");
  // Asked before the lookup and the hashing, so a refused home costs neither.
  Refuse(co_await m_Redis.Run("accounts.try", home));

  // "Ann" and "ANN" share the key "name:ANN"; MakeOperator has to build it the same way.
  const std::string key = UpperCase(name);
  const Data known = co_await m_Redis.Do("HMGET", "name:" + key, "id", "salt", "hash");
  // A known account needs its stored salt again, or the right password would give another hash.
  const std::string salt = known[0].IsNone() ? SecureRandom(16) : known[1].Text();
  const auto hash = [password, salt]() -> Task<std::string> { co_return PasswordHash(password, salt); };
  const std::string found = co_await asio::co_spawn(m_Hashing, hash, asio::use_awaitable);
  std::string id = known[0].Text();
  // An unknown name is no error: it becomes a new account with this password.
  if (id.empty()) {
    const Data made = co_await m_Redis.Run("accounts.create", key, name, salt, found, home);
    Refuse(made[0]); // somebody else may just have taken the name
    id = made[1].Text();
  } else if (found != known[2].Text()) {
    throw Refusal("wrong password");
  }
  co_await m_Redis.Run("accounts.forgive", home);
  co_return id;
}

Task<Data> Accounts::Login(Data request, std::string home) {
  const std::string device = request["device"].Text(), secret = request["secret"].Text();
  if (device.size() < 16 || device.size() > 64 || !Files::IsPlainName(device) || secret.size() < 32 ||
      secret.size() > 256)
    throw Refusal("bad device");
  Refuse(co_await m_Redis.Run("accounts.device", device, Hex(Sha256(secret)), home));
  std::string account;
  if (request.Has("name")) account = co_await Account(request, home);
  // With neither a name nor `leaves`, the device stays with the account it had.
  if (!account.empty() || request["leaves"].Flag()) co_await m_Redis.Run("accounts.use", device, account);
  const std::string token = Hex(SecureRandom(32));
  co_await m_Redis.Run("accounts.login", device, Hex(Sha256(token)));
  const auto who = co_await Who(token, home);
  if (!who) throw Refusal("bad device");
  co_return Data::Table{{"token", token}, {"id", who->id}, {"name", who->name}, {"isOperator", who->isOperator}};
}

Task<std::optional<Identity>> Accounts::Who(std::string token, std::string home) {
  const Data found = co_await m_Redis.Run("accounts.who", Hex(Sha256(token)));
  if (found.IsNone()) co_return std::nullopt;
  const std::string &device = found[0].Text(), &account = found[1].Text();
  // Without an account the id is "g" and 20 hex digits of the device's hash, so it is the same at
  // every login.
  co_return Identity{.id = account.empty() ? "g" + Hex(Sha256(device)).substr(0, 20) : account,
                     .device = device,
                     .name = found[2].Text(),
                     .home = std::move(home),
                     .isOperator = found[3].Int() == 1};
}

Task<bool> Accounts::MakeOperator(std::string name) {
  const Data id = co_await m_Redis.Do("HGET", "name:" + UpperCase(name), "id");
  if (id.IsNone()) co_return false;
  co_await m_Redis.Do("SADD", "operators", id.Text());
  co_return true;
}
