#include "engine/App.h"
#include "game/Start.h"

int main() {
  App::Open({});
  StartGame();
  App::Run();
  App::Close();
}
