#include <string_view>

#include "engine/App.h"
#include "engine/SavesLock.h"
#include "game/Pictures.h"
#include "game/Start.h"

// game [--verbose] | --pictures FOLDER
int main(int count, char** arguments) {
  const std::string_view wish = count > 1 ? arguments[1] : "";
  if (wish == "--pictures") return SavePictures(count > 2 ? arguments[2] : "pictures") ? 0 : 1;
  if (!LockSaves()) {
    TellSavesAreLocked();
    return 1;
  }
  App::Open({.isVerbose = wish == "--verbose"});
  StartGame();
  App::Run();
  App::Close();
}
