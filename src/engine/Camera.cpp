#include "engine/Camera.h"

#include "engine/Object.h"
#include "engine/Time.h"
#include "engine/Window.h"

namespace {

Ref<Object> g_Camera;
struct {
  double strength = 0, start = 0, seconds = 0;
} g_Shake;

}

Vec2 Camera::Size() {
  const Clip& area = Window::Area();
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

void Camera::Shake(double strength, double seconds) {
  if (strength < Shaking().Length()) return;
  g_Shake = {strength, Time::RealNow, seconds};
}

Vec2 Camera::Shaking() {
  const double age = Time::RealNow - g_Shake.start;
  if (age < 0 || age >= g_Shake.seconds || Time::Scale == 0) return {}; // the clock starts anew with each game
  const double strength = g_Shake.strength * (1 - age / g_Shake.seconds);
  return {std::sin(age * 71) * strength, std::cos(age * 89) * strength};
}

int Screen::Width() { return Window::Width(); }
int Screen::Height() { return Window::Height(); }
double Screen::Ratio() { return double(Height()) / Width(); }
