#pragma once

#include "server/Player.h"

// Who is who. A device shows the secret that it made at its first start; a player who wants his record on several
// devices has an account of his own name and password. Both get a token, which goes along with every request.
class Accounts {
 public:
  explicit Accounts(Redis& redis) : m_Redis(redis) {}

  // {device, secret}, with `name` and `password` to use an account, or with `leaves` to use none. `home` is where he
  // calls from. Throws a Refusal.
  Task<Data> Login(Data request, std::string home);
  Task<std::optional<Identity>> Who(std::string token, std::string home); // nothing when it isn't valid, or no longer
  Task<bool> MakeOperator(std::string name);

 private:
  Task<std::string> Account(Data request, std::string home);

  Redis& m_Redis;
  asio::thread_pool m_Hashing{2}; // passwords, which take a while, beside all else
};
