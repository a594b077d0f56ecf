#include "engine/SavesLock.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/Files.h"
#include "engine/Log.h"

bool LockSaves() {
  const int file = open((Files::Saves() + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true; // it ends with the process
  close(file);
  return false;
}

void TellSavesAreLocked() {
  constexpr const char* kText = "The game is already running.";
  Log::Error(kText);
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Emberwing", kText, nullptr);
}
