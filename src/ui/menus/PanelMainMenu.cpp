#include "ui/menus/PanelMainMenu.h"

#include "engine/Register.h"

REGISTER(PanelMainMenu)
