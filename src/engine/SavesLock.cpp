/*
 * Takes an exclusive lock on a file in the saves folder and keeps it by leaving the descriptor
 * open.
 */
#include "engine/SavesLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/Files.h"

bool LockSaves() {
  const int file = open((Files::Saves() + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  // Only a lock held elsewhere gives false; a file that can't be opened or locked for another
  // reason doesn't count.
  if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true; // stays open
  close(file);
  return false;
}
