/*
 * Draws the pictures named in the variable SHEET, separated by spaces, with captions in a grid and
 * saves them as one image. GoogleTest skips it by default because of its DISABLED_ prefix.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "data/ArtKit.h"
#include "engine/Object.h"
#include "engine/Visuals.h"

TEST(Sheet, DISABLED_Pictures) {
  Harness stage({.width = 1080, .height = 1920, .startsGame = false});
  ArtKit::Install();
  std::vector<std::string> names;
  std::string list = std::getenv("SHEET");
  for (size_t at = 0; at < list.size();) {
    size_t end = std::min(list.find(' ', at), list.size());
    names.push_back(list.substr(at, end - at));
    at = end + 1;
  }
  int i = 0;
  for (const std::string& name : names) {
    Object* o = Object::Make(name);
    auto* s = o->Add<Sprite>();
    s->Image = Picture(name);
    // Five in a row: number 7 stands in column 2 of row 1, at (0, 5.9).
    o->SetPosition({-4.2 + 2.1 * (i % 5), 8.2 - 2.3 * (i / 5)});
    Object* t = Object::Make("t");
    auto* w = t->Add<WorldText>();
    w->Value = name;
    w->Height = 0.25;
    t->SetPosition(o->Position() - Vec2{0, 1.1});
    ++i;
  }
  stage.Steps(2);
  stage.Picture("sheet");
}
