/*
 * Maps between world units and a view that runs from 0 to 1. The size is worked out from the
 * window's area at each call, and the place is read from one scene object, so the conversions
 * follow a resize or a moved camera.
 */
#include "engine/Camera.h"

#include "engine/Object.h"
#include "engine/Time.h"
#include "engine/Window.h"

namespace {

Ref<Object> g_Camera;

}

Vec2 Camera::Size() {
  const Clip& area = Window::Area();
  // At 1080 x 2400 the ratio is 2.22, above 1.78, which gives 10.8 x 24 units; at 1200 x 1920 it
  // is 1.6, which gives 12 x 19.2.
  const double ratio = double(area.bottom - area.top) / double(area.right - area.left);
  return ratio > kHeight / kWidth ? Vec2{kWidth, kWidth * ratio} : Vec2{kHeight / ratio, kHeight};
}

Vec2 Camera::Position() { return g_Camera ? g_Camera->Position() : Vec2{}; }
void Camera::SetPosition(Vec2 position) { Main()->SetPosition(position); }

Object* Camera::Main() {
  if (!g_Camera) g_Camera = Object::Make("Camera");
  return g_Camera.Get();
}

Vec2 Camera::ToView(Vec2 world) {
  const Vec2 size = Size(), way = world - Position();
  return {way.x / size.x + 0.5, way.y / size.y + 0.5};
}

Vec2 Camera::FromView(Vec2 view) {
  const Vec2 size = Size();
  return Position() + Vec2{(view.x - 0.5) * size.x, (view.y - 0.5) * size.y};
}

bool Camera::Sees(Vec2 world, double margin) {
  const Vec2 size = Size(), way = world - Position();
  return std::abs(way.x) <= size.x / 2 + margin && std::abs(way.y) <= size.y / 2 + margin;
}

int Screen::Width() { return Window::Width(); }
int Screen::Height() { return Window::Height(); }
double Screen::Ratio() { return double(Height()) / Width(); }
