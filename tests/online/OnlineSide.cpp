/*
 * Runs Redis and the servers as child processes whose files lie in one temporary folder. The
 * servers are given the same Redis socket, so players at different servers can share a room. Start
 * puts each program's errors into a common log, and Launch learns a server's address from the
 * first line it prints. WaitFor is the clock of the tests: it steps the App, without which no
 * answer would be handled.
 */
#include "OnlineSide.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/App.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "online/ServerLink.h"

OnlineSide::OnlineSide()
    : m_Folder("/tmp/online-" + Hex(SecureRandom(6))), // short: a socket's path may have 107 letters
      m_Program(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server") {
  std::filesystem::create_directory(m_Folder);
  StartRedis();
}

OnlineSide::~OnlineSide() {
  for (const auto& [address, process] : m_Servers) Stop(process);
  StopRedis();
  std::filesystem::remove_all(m_Folder);
}

std::string OnlineSide::Log() const {
  std::string log;
  Files::Read(m_Folder + "/log", log);
  return log;
}

// It ends with the tests, also when they crash.
int OnlineSide::Start(std::vector<std::string> command, int output) {
  std::vector<char*> words;
  for (std::string& word : command) words.push_back(word.data());
  words.push_back(nullptr);
  // The parent's number is taken before the fork. If the parent dies before prctl is called, no
  // signal will come any more, and getppid then gives another number.
  const pid_t parent = getpid(), process = fork();
  if (process != 0) return process;
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  if (getppid() != parent) _exit(1);
  const int log = open((m_Folder + "/log").c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
  dup2(output < 0 ? log : output, STDOUT_FILENO);
  dup2(log, STDERR_FILENO);
  execvp(words[0], words.data());
  _exit(127);
}

void OnlineSide::Stop(int process) {
  kill(process, SIGKILL);
  waitpid(process, nullptr, 0);
}

void OnlineSide::StartRedis() {
  m_Redis = Start({"redis-server", "--port", "0", "--unixsocket", m_Folder + "/redis", "--dir", m_Folder,
                   "--appendonly", "yes", "--save", "", "--loglevel", "warning"});
}

void OnlineSide::StopRedis() {
  if (m_Redis) Stop(std::exchange(m_Redis, 0));
}

// A server that starts again needs its own port, so it gets none of those that the system lends to every caller.
// Another test may have the same idea.
std::string OnlineSide::StartServer(int port, const std::vector<std::string>& options) {
  std::string address;
  for (int tries = 0; tries < 5 && address.empty(); ++tries) {
    const std::string lot = SecureRandom(2);
    // The port lies between 10000 and 31999, below the range that Linux lends by default. The
    // bytes 0x12 and 0x34 make 4660, so port 14660.
    address = Launch(port ? port : 10000 + (uint8_t(lot[0]) << 8 | uint8_t(lot[1])) % 22000, options);
  }
  return address;
}

std::string OnlineSide::Launch(int port, const std::vector<std::string>& options) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) return "";
  std::vector<std::string> command{m_Program, "--redis=" + m_Folder + "/redis", "--port=" + std::to_string(port)};
  command.insert(command.end(), options.begin(), options.end());
  const int process = Start(std::move(command), ends[1]);
  // With this end still open here, the read below would never see the end of a server that dies
  // silently.
  close(ends[1]);
  std::string told;
  for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';) told += letter;
  close(ends[0]);
  if (told.empty())
    Stop(process);
  else
    m_Servers[told] = process;
  return told;
}

// The address must be that of a running server, since an unknown one gives an empty node.
void OnlineSide::StopServer(const std::string& address) { Stop(m_Servers.extract(address).mapped()); }

bool OnlineSide::Run(const std::string& option) {
  return Run(std::vector{m_Program, "--redis=" + m_Folder + "/redis", option});
}

bool OnlineSide::Run(std::vector<std::string> command) {
  // If waitpid fails, the 1 stays, which doesn't read as a normal exit, so the call counts as
  // failed.
  int status = 1;
  waitpid(Start(std::move(command)), &status, 0);
  return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

std::shared_ptr<ServerLink> OnlineSide::Device(const std::string& address, const std::string& name) {
  // The same name gives the same id again, so a device can come back.
  const std::string id = name.empty() ? Hex(SecureRandom(16)) : Hex(Md5(name));
  return std::make_shared<ServerLink>([address] { return address; }, ServerLink::Device{id, Hex(Sha256(id))});
}

bool OnlineSide::WaitFor(const std::function<bool()>& condition, double seconds) {
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::duration<double> step(Time::kStep / kPace);
  // The condition is asked after a step, so with 0 seconds it is never asked.
  for (const auto end = Clock::now() + std::chrono::duration<double>(seconds); Clock::now() < end;) {
    const auto next = Clock::now() + step;
    App::Step(false);
    if (condition()) return true;
    std::this_thread::sleep_until(next);
  }
  return false;
}
