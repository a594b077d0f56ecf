#include <gtest/gtest.h>

#include <filesystem>

#include "engine/Files.h"

// Every run has a folder of its own for saves, so that tests meet neither each other nor a real player. In memory,
// where there is such a place: a game that ends waits for the disk.
int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  const std::filesystem::path memory = "/dev/shm";
  const auto folder =
      (exists(memory) ? memory : std::filesystem::temp_directory_path()) / ("game-tests-" + std::to_string(getpid()));
  Files::SetSaves(folder.string());
  const int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(folder);
  return result;
}
