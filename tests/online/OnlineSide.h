#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class ServerLink;

// The online side as serve.sh starts it, in a folder of its own: Redis and a server, which end with it.
class OnlineSide {
 public:
  OnlineSide();
  ~OnlineSide();

  void StartRedis();
  void StopRedis();
  std::string StartServer(int port = 0, const std::vector<std::string>& options = {}); // gives its address, or nothing
  void StopServer(const std::string& address);
  bool Run(const std::string& option); // one call of the server's program that ends by itself
  bool Run(std::vector<std::string> command);

  // A device that has never been here, or one with a known name.
  std::shared_ptr<ServerLink> Device(const std::string& address, const std::string& name = "");

  std::string Log() const; // what the programs have written
  const std::string& Folder() const { return m_Folder; }
  int Start(std::vector<std::string> command, int output = -1); // a program that ends with the tests
  static void Stop(int process);

  // How much faster than the clock on the wall games run beside others. Faster, and a game runs out of patience before
  // a busy machine has answered it.
  static constexpr double kPace = 4;
  // Seconds by the clock on the wall, also for the slowest machine: only a test that fails waits for so long.
  static constexpr double kPatience = 300;
  // Steps the game until the condition holds, since others have to answer.
  static bool WaitFor(const std::function<bool()>& condition, double seconds = kPatience);

 private:
  std::string Launch(int port, const std::vector<std::string>& options);

  std::string m_Folder, m_Program;
  int m_Redis = 0;
  std::map<std::string, int> m_Servers;
};
