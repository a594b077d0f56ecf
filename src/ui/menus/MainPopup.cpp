#include "ui/menus/MainPopup.h"

#include "engine/Register.h"

REGISTER(MainPopup)

void MainPopup::OnBack() {
  if (IsClosing) return;
  if (const CloseEvent callback = _CloseCallback) callback();
  OnClose();
}
