#include <string_view>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/SavesLock.h"
#include "game/Start.h"
#include "workbench/Workbench.h"

// game [--verbose] [--player=NAME] [operator] | PLACE [--picture FILE], where the place is one of the workbench's. Each
// player has saves of his own, so that several can play on one machine, and so have the operators' tools.
int main(int count, char** arguments) {
  constexpr std::string_view kPlayer = "--player=";
  App::Options options;
  bool isOperator = false;
  for (int i = 1; i < count; ++i) {
    const std::string_view argument = arguments[i];
    if (argument == "--verbose")
      options.isVerbose = true;
    else if (argument.starts_with(kPlayer))
      Files::SetSaves(Files::Saves() + "/players/" + Files::PlainName(argument.substr(kPlayer.size())));
    else if (argument == "operator")
      isOperator = true;
    else
      return Workbench::Run(count, arguments);
  }
  if (isOperator) Files::SetSaves(Files::Saves() + "/operator");
  const bool isAlone = LockSaves();
  App::Open(options);
  const auto start = isOperator ? StartOperator : StartGame;
  isAlone ? start() : StartFarewell();
  App::Run();
  App::Close();
  return isAlone ? 0 : 1;
}
