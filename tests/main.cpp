#include <gtest/gtest.h>

#include <filesystem>

#include "engine/Files.h"

// Every run has a folder of its own for saves, so that tests meet neither each other nor a real player.
int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  const auto folder = std::filesystem::temp_directory_path() / ("game-tests-" + std::to_string(getpid()));
  Files::SetSaves(folder.string());
  const int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(folder);
  return result;
}
