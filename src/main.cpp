#include <string_view>

#include "engine/App.h"
#include "engine/SavesLock.h"
#include "game/Start.h"
#include "workbench/Workbench.h"

// game [--verbose] | PLACE [--picture FILE], where the place is one of the workbench's.
int main(int count, char** arguments) {
  const std::string_view wish = count > 1 ? arguments[1] : "";
  if (!wish.empty() && wish != "--verbose") return Workbench::Run(count, arguments);
  const bool isAlone = LockSaves();
  App::Open({.isVerbose = !wish.empty()});
  isAlone ? StartGame() : StartFarewell();
  App::Run();
  App::Close();
  return isAlone ? 0 : 1;
}
