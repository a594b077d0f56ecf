#include <string_view>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/SavesLock.h"
#include "game/Start.h"
#include "workbench/Workbench.h"

// game [--verbose] [--player=NAME] | PLACE [--picture FILE], where the place is one of the workbench's. Each player has
// saves of his own, so that several can play on one machine.
int main(int count, char** arguments) {
  constexpr std::string_view kPlayer = "--player=";
  App::Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view argument = arguments[i];
    if (argument == "--verbose")
      options.isVerbose = true;
    else if (argument.starts_with(kPlayer))
      Files::SetSaves(Files::Saves() + "/players/" + Files::PlainName(argument.substr(kPlayer.size())));
    else
      return Workbench::Run(count, arguments);
  }
  const bool isAlone = LockSaves();
  App::Open(options);
  isAlone ? StartGame() : StartFarewell();
  App::Run();
  App::Close();
  return isAlone ? 0 : 1;
}
