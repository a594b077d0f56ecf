/*
 * Starts the tests' own program a second time as another player and listens to it through a pipe.
 * In the new process IsAsked recognises the arguments, and Run sets the name, the saves and the
 * server before the role plays. What the role says goes to its standard output, from which Hear
 * cuts one line at a time.
 */
#include "OtherPlayer.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <memory>

#include "OnlineSide.h"
#include "engine/Files.h"
#include "engine/Web.h"

namespace {

constexpr const char* kOption = "--role";

std::string g_Name;

}

std::map<std::string, std::function<std::unique_ptr<OtherPlayer::Role>()>>& OtherPlayer::Roles() {
  // Roles are added while static variables are still being set up, in whatever order the files
  // come. A static inside the function exists by the first call.
  static std::map<std::string, std::function<std::unique_ptr<Role>()>> roles;
  return roles;
}

OtherPlayer::Role::Role()
    : name(g_Name), game({.seed = std::hash<std::string>()(name), .isNewPlayer = false, .pace = OnlineSide::kPace}) {}

OtherPlayer::OtherPlayer(OnlineSide& side, const std::string& server, const std::string& name,
                         const std::string& role) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) return;
  m_Ear = ends[0];
  m_Process = side.Start({std::filesystem::read_symlink("/proc/self/exe"), kOption, role, name,
                          side.Folder() + "/" + Files::PlainName(name), server},
                         ends[1]);
  // Otherwise Hear would never see that the player has ended.
  close(ends[1]);
}

OtherPlayer::~OtherPlayer() {
  Kill();
  close(m_Ear);
}

void OtherPlayer::Kill() {
  // The number is cleared, so the destructor doesn't kill a second time.
  if (m_Process) OnlineSide::Stop(std::exchange(m_Process, 0));
}

void OtherPlayer::Sleep(bool isAsleep) { kill(m_Process, isAsleep ? SIGSTOP : SIGCONT); }

std::string OtherPlayer::Hear(double seconds) {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + std::chrono::duration<double>(seconds);
  for (;;) {
    if (const size_t line = m_Heard.find('\n'); line != m_Heard.npos) {
      const std::string said = m_Heard.substr(0, line);
      m_Heard.erase(0, line + 1);
      return said;
    }
    const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
    pollfd ear{m_Ear, POLLIN, 0};
    char letters[256];
    // A negative time would make poll wait for ever.
    if (poll(&ear, 1, int(std::max<int64_t>(left, 0))) <= 0) return "";
    const ssize_t count = read(m_Ear, letters, sizeof letters);
    if (count <= 0) return "";
    m_Heard.append(letters, size_t(count));
  }
}

bool OtherPlayer::Says(const std::string& line, double seconds) {
  // An empty line would look like silence, and the seconds begin anew with each line.
  for (std::string said = Hear(seconds); !said.empty(); said = Hear(seconds))
    if (said == line) return true;
  return false;
}

void OtherPlayer::Role::Say(const std::string& line) {
  const std::string whole = line + "\n";
  if (write(STDOUT_FILENO, whole.data(), whole.size()) < 0) return; // nobody listens any more
}

bool OtherPlayer::IsAsked(int count, char** arguments) {
  return count == 6 && std::string_view(arguments[1]) == kOption;
}

int OtherPlayer::Run(char** arguments) {
  const auto role = Roles().find(arguments[2]);
  if (role == Roles().end()) return 1;
  // Needed before the role is made, since its constructor takes the name and starts the game.
  g_Name = arguments[3];
  Files::SetSaves(arguments[4]);
  const std::unique_ptr<Role> player = role->second();
  SetFetcher({}); // there is a world outside
  Settings::SetText("server", arguments[5]);
  player->Play();
  return 0;
}
