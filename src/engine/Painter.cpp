/*
 * Sorts the visuals of the world and the contents of the screens into one list, back to front, and
 * turns it into textured four-cornered shapes in batches. Paint takes in the camera, gathers, then
 * lets each visual or control draw itself back through the Draw methods, which all end in
 * DrawShape. Meanwhile m_World, m_Alpha and m_Zoom describe what is being drawn, so those methods
 * depend on what Paint has set. ControlAt gathers the same list and walks it backwards, so that a
 * press meets what is drawn on top. The gathered lists hold bare pointers and must be gathered
 * anew once objects change.
 */
#include "engine/Painter.h"

#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Window.h"

namespace {

constexpr double kLeastAlpha = 0.002; // what is fainter isn't seen
constexpr const char* kLayers[] = {"Background", "Ground", "Enemy", "Item",   "PlayerBullet", "Player",
                                   "Bullet",     "Effect", "Front", "Screen", "Popup",        "Top"};

// Rounds to the nearest step: 0.5 gives 127.5 + 0.5, so 128. The clamp keeps colours brighter than
// 1 from wrapping round in the cast.
uint8_t Byte(double value) { return uint8_t(std::clamp(value * 255 + 0.5, 0.0, 255.0)); }

// The colour is multiplied by its alpha here, once. Where such colours are blended, an alpha of 0
// hides nothing of what is below, so a glowing shape only adds its light.
void SetColor(Corner& corner, Color color, bool isGlowing) {
  corner.r = Byte(color.r * color.a);
  corner.g = Byte(color.g * color.a);
  corner.b = Byte(color.b * color.a);
  corner.a = isGlowing ? 0 : Byte(color.a);
}

// Layer, order and place as one number, so that sorting compares once.
uint64_t SortKey(int layer, int order, uint32_t place) {
  // From the top: 8 bits of layer, 24 of order, 32 of place. The shift by 1 << 23 keeps negative
  // orders below positive ones: -1 becomes 8388607 and 0 becomes 8388608. The clamp stops a huge
  // order from spilling into the layer.
  return uint64_t(layer) << 56 | uint64_t(std::clamp(order + (1 << 23), 0, (1 << 24) - 1)) << 32 | place;
}

// The place in the scene as a path of child numbers, so that a screen put last among its siblings covers them.
std::vector<Canvas*> InOrderOfTree(const std::vector<Canvas*>& canvases) {
  std::vector<std::pair<std::vector<int>, Canvas*>> paths;
  for (Canvas* canvas : canvases) {
    std::vector<int> path;
    // Each ancestor goes in front, so the path reads from the root down. Paths compare number by
    // number, and a parent comes before its children: {0, 2}, then {0, 2, 1}, then {0, 10}.
    for (const Object* at = canvas->GetObject(); at; at = at->Parent()) path.insert(path.begin(), at->SiblingIndex());
    paths.emplace_back(std::move(path), canvas);
  }
  std::ranges::sort(paths);
  std::vector<Canvas*> ordered;
  for (const auto& [path, canvas] : paths) ordered.push_back(canvas);
  return ordered;
}

Clip Bounds(const Painter::Space& space, Vec2 low, Vec2 high) {
  const Vec2 corners[] = {space.At(low), space.At({high.x, low.y}), space.At(high), space.At({low.x, high.y})};
  // Starts inside out, so that the first corner sets all four sides. A turned box gets the upright
  // one around it, since a clip can't be turned.
  Clip clip{1 << 20, 1 << 20, -(1 << 20), -(1 << 20)};
  for (const Vec2 corner : corners) {
    clip.left = std::min(clip.left, int(std::lround(corner.x)));
    clip.right = std::max(clip.right, int(std::lround(corner.x)));
    clip.top = std::min(clip.top, int(std::lround(corner.y)));
    clip.bottom = std::max(clip.bottom, int(std::lround(corner.y)));
  }
  return clip;
}

}

Painter::Space Painter::Space::Turned(double degrees, Vec2 zoom) const {
  // Without a turn the axes are only stretched, which keeps them exactly upright.
  if (degrees == 0) return {origin, right * zoom.x, up * zoom.y};
  const double c = std::cos(degrees / kDegrees), s = std::sin(degrees / kDegrees);
  // Positive angles turn counterclockwise: at 90 degrees the new right is the old up, and the new
  // up is the old left. The zoom acts along the turned axes.
  return {origin, (right * c + up * s) * zoom.x, (up * c - right * s) * zoom.y};
}

Painter& Painter::Get() {
  static Painter painter;
  return painter;
}

int Painter::LayerIndex(std::string_view name) {
  for (int i = 0; i < int(std::size(kLayers)); ++i)
    if (name == kLayers[i]) return i;
  Log::Once("There is no sorting layer called " + std::string(name));
  // An unknown name falls back to "Effect", whose place in kLayers this number is. It must follow
  // when layers are put in or moved.
  return 7;
}

void Painter::Add(Visual* visual) {
  if (visual->m_DrawIndex >= 0) return;
  // The visual remembers its own place in m_Visuals, with -1 for none, so that Remove needs no
  // search and a second Add does nothing.
  visual->m_DrawIndex = int32_t(m_Visuals.size());
  m_Visuals.push_back(visual);
}

void Painter::Remove(Visual* visual) {
  if (visual->m_DrawIndex < 0) return;
  // The last visual fills the gap, so the list keeps no order and sorting relies on m_Place
  // instead. When the visual is itself the last, these lines change nothing, which is why -1 is
  // written at the very end.
  m_Visuals.back()->m_DrawIndex = visual->m_DrawIndex;
  m_Visuals[size_t(visual->m_DrawIndex)] = m_Visuals.back();
  m_Visuals.pop_back();
  visual->m_DrawIndex = -1;
}

void Painter::LookAt() {
  const Clip& area = Window::Area();
  const double scale = (area.bottom - area.top) / Camera::Size().y;
  const Vec2 camera = Camera::Position();
  const Vec2 middle{(area.left + area.right) / 2.0, (area.top + area.bottom) / 2.0};
  // Pixels count downwards and the world upwards, hence the negative step for up. The origin is
  // set so that the camera's position falls on the middle of the area. An area 900 pixels high
  // with a camera size of 10 gives 90 pixels a unit.
  m_World = {{middle.x - camera.x * scale, middle.y + camera.y * scale}, {scale, 0}, {0, -scale}};
}

Painter::Space Painter::Of(const Object& object) const {
  // Moved comes first, since the position is measured along the world's axes and not along the
  // object's own.
  return m_World.Moved(object.Position()).Turned(object.Angle(), object.Scale());
}

bool Painter::Sees(Vec2 pixel, Vec2 reach) const {
  // Tests against the clip in force now, so inside a scroll list it is the list's box that counts.
  const Clip& clip = m_Batches.GetClip();
  return pixel.x + reach.x > clip.left && pixel.x - reach.x < clip.right && pixel.y + reach.y > clip.top &&
         pixel.y - reach.y < clip.bottom;
}

void Painter::Paint() {
  const Clip& area = Window::Area();
  Atlas::MakeRoom();
  LookAt();
  Gather();
  // With equal margins on both sides, left + right is the whole width: an area from 100 to 700
  // makes 800.
  m_Batches.Start(area.right + area.left, area.bottom + area.top);
  const Space still = m_World;
  Space shaken = still;
  // The shake is given in world units and moves only the visuals of the world. Screens are drawn
  // with the still space.
  shaken.origin += still.right * Camera::Shaking.x + still.up * Camera::Shaking.y;
  for (const Entry& entry : m_Entries) {
    // Set anew for each entry, because a screen before it may have left a narrower clip and a
    // fainter alpha.
    m_Batches.SetClip(area);
    m_Alpha = 1;
    if (entry.visual) {
      m_World = shaken;
      entry.visual->Draw(*this);
      continue;
    }
    m_World = still;
    for (size_t i = entry.first; i < entry.end; ++i) {
      const Shown& shown = m_Shown[i];
      if (shown.alpha <= kLeastAlpha) continue;
      m_Alpha = shown.alpha;
      m_Batches.SetClip(shown.clip);
      if (shown.control) {
        // How large the control stands compared with its full size on the canvas. Detail divides
        // by it, so a control that pops up from half size asks for the same texels all the way.
        // Outside 0.01 to 1.5 the real scale is used.
        const double zoom = shown.control->GetObject()->Scale().x * Canvas::Size().x / Camera::Size().x;
        m_Zoom = zoom > 0.01 && zoom < 1.5 ? zoom : 1;
        shown.control->Draw(*this);
        m_Zoom = 1;
      }
      if (shown.visual) shown.visual->Draw(*this);
    }
  }
  m_World = still;
  m_Alpha = 1;
}

// Screens first: what stands on one is drawn with it, not with the world.
void Painter::Gather() {
  m_Entries.clear();
  m_Shown.clear();
  for (Canvas* canvas : InOrderOfTree(Canvas::Active())) {
    canvas->Follow();
    double alpha = 1;
    bool takesPresses = true;
    // Groups above the screen count too, and multiply: two of 0.5 leave 0.25. GatherTree begins at
    // the canvas and would miss them.
    for (const Object* above = canvas->GetObject()->Parent(); above; above = above->Parent()) {
      const Group* group = above->Get<Group>();
      if (!group) continue;
      alpha *= group->Alpha;
      takesPresses = takesPresses && group->TakesPresses;
    }
    const size_t first = m_Shown.size();
    GatherTree(*canvas->GetObject(), alpha, takesPresses, Window::Area());
    // The number of entries so far serves as place, so screens of equal layer and order keep the
    // order of the tree. The entry holds indices into m_Shown, since pointers would break as it
    // grows.
    m_Entries.push_back({SortKey(LayerIndex(canvas->SortingLayer), canvas->Order, uint32_t(m_Entries.size())), nullptr,
                         canvas, first, m_Shown.size()});
  }
  // Marks what a screen has already taken. The loop below gives an entry of its own to each visual
  // without the mark, and clears the mark for the next gathering.
  for (const Shown& shown : m_Shown)
    if (shown.visual) shown.visual->m_IsOnScreen = true;
  for (Visual* visual : m_Visuals)
    if (!std::exchange(visual->m_IsOnScreen, false))
      m_Entries.push_back({SortKey(visual->m_LayerIndex, visual->Order, visual->m_Place), visual, nullptr, 0, 0});
  std::ranges::sort(m_Entries, {}, &Entry::key);
}

void Painter::GatherTree(Object& object, double alpha, bool takesPresses, Clip clip) {
  bool isList = false, hasRect = false;
  const size_t start = m_Shown.size();
  for (const auto& component : object.Components()) {
    if (!component->IsEnabled()) continue;
    if (auto* control = component->As<Control>()) {
      m_Shown.push_back({control, nullptr, alpha, takesPresses && control->TakesPresses, clip});
      isList = isList || component->As<ScrollList>();
      hasRect = true;
    } else if (auto* group = component->As<Group>()) {
      alpha *= group->Alpha;
      takesPresses = takesPresses && group->TakesPresses;
      // A group also covers the components listed before it on the same object, so their alpha is
      // brought up to the new product.
      for (size_t i = start; i < m_Shown.size(); ++i)
        m_Shown[i].alpha = alpha, m_Shown[i].takesPresses = m_Shown[i].takesPresses && group->TakesPresses;
    } else if (auto* visual = component->As<Visual>()) {
      m_Shown.push_back({nullptr, visual, alpha, false, clip});
    } else if (component->As<Rect>()) {
      hasRect = true;
    }
  }
  if (!hasRect) {
    // Without a rect this is a piece of the world on a screen. What was just collected is dropped,
    // because GatherWorldly takes the object's own visuals again, to be sorted with those of its
    // children.
    m_Shown.resize(start);
    std::vector<Visual*> visuals;
    std::vector<Object*> rest;
    GatherWorldly(object, visuals, rest);
    std::ranges::stable_sort(visuals, {}, [](const Visual* visual) {
      return SortKey(visual->m_LayerIndex, visual->Order, visual->m_Place);
    });
    for (Visual* visual : visuals) m_Shown.push_back({nullptr, visual, alpha, false, clip});
    for (Object* child : rest) GatherTree(*child, alpha, takesPresses, clip);
    return;
  }
  // Only the children are cut to the list's box. The list's own components were added above with
  // the wider clip.
  if (isList) clip = clip & Bounds(Of(object), object.Get<Rect>()->Low(), object.Get<Rect>()->High());
  if (clip.IsEmpty()) return;
  // A child with a canvas is a screen of its own and has its own entry. Going into it here would
  // draw it twice.
  for (Object* child : object.Children())
    if (child->IsActive() && !child->Get<Canvas>()) GatherTree(*child, alpha, takesPresses, clip);
}

// A ship on a screen is made of visuals that sort among themselves, as they do in the world.
void Painter::GatherWorldly(Object& object, std::vector<Visual*>& visuals, std::vector<Object*>& rest) {
  for (const auto& component : object.Components())
    if (auto* visual = component->As<Visual>(); visual && visual->IsEnabled()) visuals.push_back(visual);
  for (Object* child : object.Children()) {
    if (!child->IsActive() || child->Get<Canvas>()) continue;
    // A child with a rect goes back to GatherTree, after all the visuals of this branch, and is
    // drawn above them.
    if (child->Get<Rect>()) {
      rest.push_back(child);
    } else {
      GatherWorldly(*child, visuals, rest);
    }
  }
}

Control* Painter::ControlAt(Vec2 world) {
  LookAt();
  Gather();
  const Vec2 pixel = m_World.At(world);
  for (auto entry = m_Entries.rbegin(); entry != m_Entries.rend(); ++entry) {
    // Backwards, from the topmost down. Entries of world visuals have first and end at 0, so they
    // are passed over.
    for (size_t i = entry->end; i > entry->first; --i) {
      const Shown& shown = m_Shown[i - 1];
      // Visuals never take presses, so past this test shown.control is set. The clip matters
      // because a row scrolled out of its list still has a rect there. Alpha isn't looked at;
      // IsSeen answers that.
      if (!shown.takesPresses || pixel.x < shown.clip.left || pixel.x >= shown.clip.right || pixel.y < shown.clip.top ||
          pixel.y >= shown.clip.bottom)
        continue;
      if (shown.control->GetRect()->Contains(world)) return shown.control;
    }
  }
  return nullptr;
}

bool Painter::IsSeen(const Control& control) const {
  // Answers from the last gathering, by Paint or ControlAt.
  return std::ranges::any_of(
      m_Shown, [&](const Shown& shown) { return shown.control == &control && shown.alpha > kLeastAlpha; });
}

void Painter::DrawShape(const Piece& piece, const Point (&points)[4], bool isGlowing) {
  if (piece.page < 0) return;
  Corner* corners = m_Batches.AddShape(piece.page);
  for (int i = 0; i < 4; ++i) {
    const Point& point = points[i];
    corners[i].x = float(point.at.x);
    corners[i].y = float(point.at.y);
    SetColor(corners[i], point.color.WithAlpha(point.color.a * float(m_Alpha)), isGlowing);
    corners[i].u = piece.left + float(point.u) * (piece.right - piece.left);
    // Places count up from the lower edge but texels down from the top, so v = 0 lands on
    // piece.bottom.
    corners[i].v = piece.bottom - float(point.v) * (piece.bottom - piece.top);
  }
}

void Painter::Draw(const Space& space, Vec2 low, Vec2 high, ::Picture picture, const Brush& brush, Vec2 from, Vec2 to) {
  if (picture.Index() == 0 || brush.tint.a * m_Alpha < 0.002) return;
  // `size` is what the whole drawing would measure: a box 2 units wide that shows 0.25 to 0.75 of
  // it gives 4.
  const Vec2 pixels = picture.Size() * 100,
             size{(high.x - low.x) / (to.x - from.x), (high.y - low.y) / (to.y - from.y)};
  const double scale =
      std::max(std::abs(size.x) * space.right.Length() / pixels.x, std::abs(size.y) * space.up.Length() / pixels.y);
  // The flash is a second pass, with the white copy laid over the drawing. Its strength stops at 1
  // and follows the tint's alpha.
  for (const bool isFlash : {false, true}) {
    if (isFlash && brush.flash <= 0) continue;
    const Piece piece = Drawings::Find(picture.Index(), Detail(scale), isFlash);
    if (piece.page < 0) return;
    // A drawing fades out over the texel around it, which keeps its edges smooth at every angle.
    const Vec2 edge{1 / (piece.right - piece.left), 1 / (piece.bottom - piece.top)};
    // Only the drawing's outer edges grow. A cut inside it, such as at 0.5, stays put, or texels
    // from beyond the cut would show.
    const auto grow = [&piece](double at, double edge) {
      return piece.isSolid || (at > 0 && at < 1) ? 0 : at <= 0 ? -edge : edge;
    };
    const Vec2 growLow{grow(from.x, edge.x), grow(from.y, edge.y)}, growHigh{grow(to.x, edge.x), grow(to.y, edge.y)};
    // The box and the places in the piece grow by the same share, so the drawing itself doesn't
    // move. With 50 texels across, the share is 0.02, which is 0.04 units on a drawing 2 units
    // wide.
    const Vec2 lower{low.x + growLow.x * size.x, low.y + growLow.y * size.y},
        upper{high.x + growHigh.x * size.x, high.y + growHigh.y * size.y};
    const Vec2 start = from + growLow, end = to + growHigh;
    const Color color = isFlash ? Color{1, 1, 1, brush.tint.a * float(std::min(brush.flash, 1.0))} : brush.tint;
    DrawShape(piece,
              {{space.At(lower), color, start.x, start.y},
               {space.At({upper.x, lower.y}), color, end.x, start.y},
               {space.At(upper), color, end.x, end.y},
               {space.At({lower.x, upper.y}), color, start.x, end.y}},
              brush.isGlowing);
  }
}

void Painter::DrawFramed(const Space& space, Vec2 low, Vec2 high, ::Picture picture, double border,
                         const Brush& brush) {
  const Vec2 pixels = picture.Size() * 100;
  // A box too small for both corners shares what there is.
  const double keeps = std::min({1.0, (high.x - low.x) / 2 / border, (high.y - low.y) / 2 / border}) * border;
  // The border as a share of the drawing: 20 of 100 pixels is 0.2. In the box it may shrink to
  // `keeps`, but the same part of the drawing is shown, only smaller: a box 30 wide leaves 15.
  const double cutX = std::min(border / pixels.x, 0.5), cutY = std::min(border / pixels.y, 0.5);
  const double xs[] = {low.x, low.x + keeps, high.x - keeps, high.x},
               ys[] = {low.y, low.y + keeps, high.y - keeps, high.y};
  const double us[] = {0, cutX, 1 - cutX, 1}, vs[] = {0, cutY, 1 - cutY, 1};
  const Piece piece = Drawings::Find(picture.Index(), Detail(space.Scale()));
  if (piece.page < 0) return;
  // One pixel of the window in units of the space. Together with `texel` it widens the frame
  // outwards for the soft edge.
  const double pixel = piece.isSolid ? 0 : 1 / space.Scale();
  const Vec2 texel = piece.isSolid ? Vec2{} : Vec2{1 / (piece.right - piece.left), 1 / (piece.bottom - piece.top)};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      if (xs[column + 1] <= xs[column] || ys[row + 1] <= ys[row]) continue;
      // Each is 1 only on the outside of the frame. Inner seams aren't widened, since overlapping
      // cells would show as lines when the tint is see-through.
      const double left = column == 0 ? 1 : 0, right = column == 2 ? 1 : 0, bottom = row == 0 ? 1 : 0,
                   top = row == 2 ? 1 : 0;
      const Vec2 lower{xs[column] - left * pixel, ys[row] - bottom * pixel},
          upper{xs[column + 1] + right * pixel, ys[row + 1] + top * pixel};
      const double u0 = us[column] - left * texel.x, u1 = us[column + 1] + right * texel.x,
                   v0 = vs[row] - bottom * texel.y, v1 = vs[row + 1] + top * texel.y;
      DrawShape(piece,
                {{space.At(lower), brush.tint, u0, v0},
                 {space.At({upper.x, lower.y}), brush.tint, u1, v0},
                 {space.At(upper), brush.tint, u1, v1},
                 {space.At({lower.x, upper.y}), brush.tint, u0, v1}},
                brush.isGlowing);
    }
  }
}

void Painter::DrawPiece(const Piece& piece, const Space& space, Vec2 low, Vec2 high, double edge, Color color) {
  // The margin as a share of the box: an edge of 1 around a box 10 wide runs from -0.1 to 1.1. The
  // space around the piece must be clear that far.
  const Vec2 more{edge / (high.x - low.x), edge / (high.y - low.y)};
  DrawShape(piece,
            {{space.At({low.x - edge, low.y - edge}), color, -more.x, -more.y},
             {space.At({high.x + edge, low.y - edge}), color, 1 + more.x, -more.y},
             {space.At({high.x + edge, high.y + edge}), color, 1 + more.x, 1 + more.y},
             {space.At({low.x - edge, high.y + edge}), color, -more.x, 1 + more.y}},
            false);
}

void Painter::DrawPlain(const Space& space, Vec2 low, Vec2 high, const Brush& brush) {
  // A plain box needs a page to take its texel from. With none yet, looking up a picture brings
  // the first one.
  if (Atlas::Pages().empty()) Drawings::Find(::Picture("LightSpot").Index(), 1);
  // Staying on the page of the last batch avoids a change of texture between a picture and a plain
  // box. The piece has no extent, so every corner reads the same spot.
  const int page = m_Batches.All().empty() ? 0 : m_Batches.All().back().page;
  const Piece spot{page, Atlas::kPlainSpot, Atlas::kPlainSpot, Atlas::kPlainSpot, Atlas::kPlainSpot, 1, true};
  DrawShape(spot,
            {{space.At(low), brush.tint},
             {space.At({high.x, low.y}), brush.tint},
             {space.At(high), brush.tint},
             {space.At({low.x, high.y}), brush.tint}},
            brush.isGlowing);
}
