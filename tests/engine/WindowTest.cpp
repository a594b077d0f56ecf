/*
 * Checks what part of the field a window of a given shape shows, which system events pause the
 * game, and how keys, mouse and clipboard arrive. Events go into SDL's queue and take effect when
 * App::Step runs, which Send does at once. The dummy video driver has to be chosen before
 * App::Open, so that a window needs no display.
 */
#include "engine/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Input.h"
#include "engine/Register.h"

namespace {

class PauseWitness : public Component {
 public:
  std::string Heard;
  void AppPaused(bool isPaused) override { Heard += isPaused ? "paused " : "back "; }
};
REGISTER(PauseWitness)

TEST(Window, EveryShapeShowsTheWholeField) {
  struct Shape {
    int width, height;
  };
  // 540 x 960 has exactly the proportion of the field, 10.8 to 19.2. The others are wider or
  // narrower and may show more of the world, but not less.
  for (const auto& [width, height] : {Shape{540, 960}, {720, 960}, {411, 960}, {1536, 2048}, {960, 540}, {300, 1200}}) {
    App::Open({.hasWindow = false, .width = width, .height = height});
    const Vec2 size = Camera::Size(), canvas = Canvas::Size();
    EXPECT_GE(size.x, 10.8 - 1e-9) << width << " x " << height;
    EXPECT_GE(size.y, 19.2 - 1e-9) << width << " x " << height;
    EXPECT_NEAR(canvas.x / canvas.y, size.x / size.y, 1e-9);
    const Clip& area = Window::Area(); // pixels stay square
    EXPECT_NEAR((area.right - area.left) / size.x, (area.bottom - area.top) / size.y, 0.5);
    App::Close();
  }
}

void Send(SDL_WindowEventID what) {
  SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(what)}};
  SDL_PushEvent(&event);
  App::Step();
}

TEST(Window, MinimisedIsPausedUnfocusedIsNotAndKeysAndMouseArrive) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  App::Open({.width = 960, .height = 540}); // wider than the game: black on both sides
  PauseWitness* witness = Object::Make("Witness")->Add<PauseWitness>();
  Send(SDL_WINDOWEVENT_FOCUS_LOST);
  EXPECT_EQ(witness->Heard, "");
  Send(SDL_WINDOWEVENT_MINIMIZED);
  Send(SDL_WINDOWEVENT_RESTORED);
  EXPECT_EQ(witness->Heard, "paused back ");

  SDL_Event key{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_AC_BACK}}};
  SDL_PushEvent(&key);
  const Clip& area = Window::Area();
  SDL_Event press{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}};
  // One pixel inside the top right corner of the area, not of the window. Touches are measured
  // from the middle with y upwards, so this must give half the camera's size on both axes.
  press.button.x = area.right - 1;
  press.button.y = area.top + 1;
  SDL_PushEvent(&press);
  App::Step();
  EXPECT_TRUE(Input::HasKeyBegun("Escape"));
  EXPECT_TRUE(Input::HasTouchBegun());
  EXPECT_NEAR(Input::TouchPosition().x, Camera::Size().x / 2, 0.1);
  EXPECT_NEAR(Input::TouchPosition().y, Camera::Size().y / 2, 0.1);
  // No release was sent for the key or the button, so minimising itself has to let go of both.
  Send(SDL_WINDOWEVENT_MINIMIZED);
  EXPECT_FALSE(Input::IsTouching());
  EXPECT_FALSE(Input::IsKeyDown("Escape"));
  App::Close();
}

TEST(Window, WhatWasCopiedCanBePasted) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  App::Open({});
  TextInput* field = Object::Make("Field")->Add<TextInput>();
  field->Focus();
  // The line break must be gone after pasting, since the field is expected to hold just the word.
  SDL_SetClipboardText("SPRING\n");
  SDL_Event key{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}}};
  SDL_PushEvent(&key);
  App::Step();
  EXPECT_EQ(field->Value, "SPRING");
  App::Close();
}

}
