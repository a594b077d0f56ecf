/*
 * Asks a caller's test once a frame on the screen's own object and, at its first yes, closes the
 * screen and shows a message.
 */
#include "ui/base/Deadline.h"

#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UICanvas.h"

namespace {

class ScreenDeadline : public Component {
 public:
  FIELDS(Component)
  std::function<bool()> m_IsOver;

  void EachFrame() override {
    UICanvas& screen = *Get<UICanvas>();
    if (screen.IsClosing || !m_IsOver || !m_IsOver()) return;
    // Emptied before closing, so that later frames can't raise the message again.
    m_IsOver = {};
    CloseAsOver(screen);
  }
};
REGISTER(ScreenDeadline)

}

void CloseWhenOver(UICanvas& screen, std::function<bool()> isOver) {
  screen.GetObject()->GetOrAdd<ScreenDeadline>()->m_IsOver = std::move(isOver);
}

void CloseAsOver(UICanvas& screen) {
  screen.OnClose();
  GUIManager::Instance()->ShowErrorMessage(GameText(202), GameText(1399));
}
