#include <string_view>

#include "engine/App.h"
#include "game/Start.h"
#include "workbench/Workbench.h"

// game [--verbose] | PLACE [--picture FILE], where the place is one of the workbench's.
int main(int count, char** arguments) {
  const std::string_view wish = count > 1 ? arguments[1] : "";
  if (!wish.empty() && wish != "--verbose") return Workbench::Run(count, arguments);
  App::Open({.isVerbose = !wish.empty()});
  StartGame();
  App::Run();
  App::Close();
}
