#include <gtest/gtest.h>

#include "Harness.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/ContentCheck.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

namespace {

bool IsAnswered(const Control& control, const std::string& call) {
  for (const Object* at = control.GetObject(); at; at = at->Parent())
    for (const auto& part : at->Components())
      if (part->Class()->handlers.contains(call)) return true;
  return call.empty();
}

template <class Kind>
void ExpectAnswers(const Object& screen) {
  for (const Kind* control : screen.GetAllInChildren<Kind>())
    EXPECT_TRUE(IsAnswered(*control, control->Call))
        << screen.Name() << "/" << control->Name() << ": " << control->Call;
}

}

// A mistake in a level or a screen doesn't wait for a player to get there.
TEST(TemplateTest, AllNameOnlyWhatTheGameHas) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(23));
  for (int level = 1; level <= 200; ++level) EXPECT_TRUE(Template("levels/Level_" + std::to_string(level))) << level;
  EXPECT_EQ(CheckContent(), 0);

  for (int id = 0; id < int(UIID::END); ++id) {
    const UICanvas* canvas = GUIManager::Instance()->GetUICanvasByID(id);
    if (!canvas) continue;
    ExpectAnswers<Button>(*canvas->GetObject());
    ExpectAnswers<Toggle>(*canvas->GetObject());
    ExpectAnswers<Slider>(*canvas->GetObject());
    ExpectAnswers<TextInput>(*canvas->GetObject());
  }
}
