/*
 * Finds the game's folders and reads, writes and lists files through POSIX calls and
 * std::filesystem. The saves folder lives in one shared variable, which SetSaves fills, or else
 * the first call of Saves from the environment; the cache lies beneath it. Write makes the parent
 * folder, fills a draft beside the target and renames it into place.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/Crypto.h"
#include "engine/Log.h"

namespace fs = std::filesystem;

namespace {

std::string g_Saves;

// An empty variable counts as unset. With HOME=/home/a and no XDG_DATA_HOME the result is
// /home/a/.local/share/emberwing. The second argument needs its leading slash, as it is joined
// directly.
std::string HomeFolder(const char* variable, const char* otherwise) {
  if (const char* folder = std::getenv(variable); folder && *folder) return std::string(folder) + "/emberwing";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : "/tmp") + otherwise + "/emberwing";
}

bool WriteAll(int file, std::string_view content) {
  // write may take fewer bytes than offered, so the rest is offered again.
  while (!content.empty()) {
    const ssize_t written = write(file, content.data(), content.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    content.remove_prefix(size_t(written));
  }
  return true;
}

}

std::string Files::Assets() {
  // Worked out once; a later change of GAME_ASSETS has no effect.
  static const std::string folder = [] {
    const char* named = std::getenv("GAME_ASSETS");
    if (named) return std::string(named);
    std::error_code error;
    const fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path();
    // Climbs from the program's folder: for /p/build/bin it tries that, /p/build and /p, but not
    // the root. An unreadable link gives an empty path and skips the loop.
    for (fs::path at = program; !at.empty() && at != at.root_path(); at = at.parent_path())
      if (fs::exists(at / "assets", error)) return (at / "assets").string();
    return std::string("assets");
  }();
  return folder;
}

std::string Files::Saves() {
  if (g_Saves.empty()) SetSaves(HomeFolder("XDG_DATA_HOME", "/.local/share"));
  return g_Saves;
}

std::string Files::Cache() {
  const std::string folder = Saves() + "/cache";
  MakeFolder(folder);
  return folder;
}

void Files::SetSaves(const std::string& folder) {
  g_Saves = folder;
  MakeFolder(folder);
}

bool Files::Exists(const std::string& path) {
  std::error_code error;
  return fs::exists(path, error);
}

bool Files::Read(const std::string& path, std::string& content) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return false;
  // Gathered apart, so that the caller's content stays as it was when reading fails.
  std::string read;
  char block[65536];
  ssize_t count;
  while ((count = ::read(file, block, sizeof block)) > 0) read.append(block, size_t(count));
  close(file);
  if (count < 0) return false;
  content = std::move(read);
  return true;
}

bool Files::Write(const std::string& path, std::string_view content, bool isPrivate, bool hasOtherCopy) {
  MakeFolder(fs::path(path).parent_path().string());
  // In the same folder, because rename can't cross file systems.
  const std::string draft = path + ".new";
  const int file = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, isPrivate ? 0600 : 0644);
  if (file < 0) return false;
  // The data must be on the disk before the rename, or a power cut could leave the new name on an
  // incomplete file.
  bool isWritten = WriteAll(file, content) && (hasOtherCopy || fsync(file) == 0);
  // close stands first, so that it runs after a failed write too.
  isWritten = close(file) == 0 && isWritten;
  if (isWritten && rename(draft.c_str(), path.c_str()) == 0) return true;
  unlink(draft.c_str());
  return false;
}

void Files::Delete(const std::string& path) {
  std::error_code error;
  fs::remove(path, error);
}

bool Files::MakeFolder(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  return !error;
}

std::vector<std::string> Files::List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (const auto& entry : fs::directory_iterator(folder, error)) names.push_back(entry.path().filename().string());
  std::ranges::sort(names);
  return names;
}

std::string Files::KeepAside(const std::string& path) {
  // Taken numbers are skipped, so that earlier broken files aren't overwritten.
  for (int i = 1; i < 1000; ++i) {
    const std::string aside = path + ".broken-" + std::to_string(i);
    if (Exists(aside)) continue;
    std::error_code error;
    fs::rename(path, aside, error);
    Log::Error(path + " can't be read and is kept as " + aside);
    return error ? "" : aside;
  }
  return "";
}

bool Files::IsPlainName(std::string_view name) {
  return !name.empty() && name.size() <= 100 &&
         std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; });
}

std::string Files::PlainName(std::string_view name) { return IsPlainName(name) ? std::string(name) : Hex(Md5(name)); }

bool Files::IsInside(std::string_view path) {
  if (path.empty() || path[0] == '/' || path.find('\\') != path.npos || path.find('\0') != path.npos) return false;
  // Whole parts are compared: "a..b" passes, while "a/../b" is refused although it ends inside.
  for (const fs::path& part : fs::path(path))
    if (part == "..") return false;
  return true;
}
