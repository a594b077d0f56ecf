/*
 * Lays out the interface: a root canvas covers the camera's view, a Rect takes its size and place
 * from its parent's through anchors and offsets, and Grid and Column place children. Layout runs
 * downwards: a rect fits itself, passes a changed size on to its children, then lets its arranger
 * work. Arrangers may stretch their own rect to hold what they place. A size asked for before
 * layout is worked out on demand, which can climb through the parents.
 */
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Painter.h"
#include "engine/Register.h"

REGISTER(Rect)
REGISTER(Canvas)
REGISTER(Group)
REGISTER(Arranger)
REGISTER(Grid)
REGISTER(Column)

namespace {

constexpr double kUnit = 0.01; // of a canvas in the world
constexpr double kSame = 1e-6; // anchors and offsets don't add up to every size exactly

std::vector<Canvas*> g_Canvases;

Vec2 Scaled(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }

// Moves the middle of a control there.
void Place(Object& object, Vec2 middle) {
  const auto* rect = object.Get<Rect>();
  // An object's position is that of its pivot. A rect 100 wide with its pivot at the left edge
  // goes to x 150 to have its middle at 200.
  const Vec2 place = rect ? middle - (rect->Low() + rect->High()) / 2 : middle;
  if (object.LocalPosition() != place) object.SetLocalPosition(place);
}

// What a row of a column would like to have, at its present width.
double HeightOf(const Rect& row) {
  const Rect* shown = &row;
  // A list asks for the height of its content, not of the window that shows it.
  if (const auto* list = row.Get<ScrollList>(); list && list->m_Content) shown = list->m_Content->Get<Rect>();
  if (!shown) return row.Size().y;
  // Comes before measuring, as arranging can change the size.
  if (auto* arranger = shown->Get<Arranger>()) arranger->Arrange();
  const auto* text = shown->Get<Text>();
  return text && !text->IsShrunkToFit ? text->Measure().y : shown->Size().y;
}

}

Vec2 Rect::Size() const {
  if (!m_IsLaid) const_cast<Rect*>(this)->Fit();
  return m_Size;
}

Vec2 Rect::Low() const { return -Scaled(Size(), Pivot); }
Vec2 Rect::High() const { return Low() + Size(); }

void Rect::Created() {
  if (!m_IsLaid) Fit();
}

void Rect::Fit() {
  const Object* parent = GetObject()->Parent();
  const Rect* around = parent ? parent->Get<Rect>() : nullptr;
  const Canvas* canvas = Get<Canvas>();
  if (canvas && canvas->IsRoot()) {
    m_Size = Canvas::Size();
    m_IsLaid = true;
    return;
  }
  // Without a rect above, room and start are zero and the offsets alone decide.
  const Vec2 room = around ? around->Size() : Vec2{}, start = around ? around->Low() : Vec2{};
  // A move made since the last fit goes into both offsets, so it outlives the new fit: from x 50
  // to 70 adds 20 to each and leaves the size alone.
  if (m_IsLaid) {
    const Vec2 moved = GetObject()->LocalPosition() - m_Laid;
    OffsetMin += moved;
    OffsetMax += moved;
  }
  // In a parent 200 wide from -100, anchors 0.25 and 0.75 with offsets 10 and -10 give -40 to 40,
  // a width of 80.
  const Vec2 low = start + Scaled(room, AnchorMin) + OffsetMin, high = start + Scaled(room, AnchorMax) + OffsetMax;
  m_Size = {std::max(0.0, high.x - low.x), std::max(0.0, high.y - low.y)};
  m_Laid = low + Scaled(m_Size, Pivot);
  m_IsLaid = true;
  if (GetObject()->LocalPosition() != m_Laid) GetObject()->SetLocalPosition(m_Laid);
}

void Rect::Spread() {
  const Vec2 before = m_Size;
  const bool wasLaid = m_IsLaid;
  Fit();
  // An unchanged size ends the walk here; a first fit goes on to the children.
  if (wasLaid && m_Size == before) return;
  for (Object* child : GetObject()->Children())
    if (auto* rect = child->Get<Rect>()) rect->Layout();
}

void Rect::Layout() {
  Spread();
  if (auto* arranger = Get<Arranger>()) arranger->Arrange();
}

// Leaves out the rect's own arranger, because arrangers call this themselves and would run in a
// circle. SetSize is the way in from outside.
void Rect::Stretch(Vec2 size) {
  const Vec2 more = size - Size();
  if (std::abs(more.x) < kSame && std::abs(more.y) < kSame) return;
  // The growth is split so that the pivot stays in place: 100 more with a pivot of 0.25 moves the
  // left edge by 25 and the right by 75.
  OffsetMin -= Scaled(more, Pivot);
  OffsetMax += Scaled(more, Vec2::One() - Pivot);
  Spread();
}

void Rect::SetSize(Vec2 size) {
  Stretch(size);
  if (auto* arranger = Get<Arranger>()) arranger->Arrange();
}

// Counted from the middle of the anchors: both at 1 in a parent that ends at 100 turn a local x of
// 80 into -20.
Vec2 Rect::AnchoredPosition() const {
  const Object* parent = GetObject()->Parent();
  const Rect* around = parent ? parent->Get<Rect>() : nullptr;
  if (!around) return GetObject()->LocalPosition();
  return GetObject()->LocalPosition() - around->Low() - Scaled(around->Size(), (AnchorMin + AnchorMax) / 2);
}

void Rect::SetAnchoredPosition(Vec2 position) {
  GetObject()->SetLocalPosition(GetObject()->LocalPosition() + position - AnchoredPosition());
}

bool Rect::Contains(Vec2 world) const {
  const Vec2 point = GetObject()->ToLocal(world), low = Low(), high = High();
  return point.x >= low.x && point.x <= high.x && point.y >= low.y && point.y <= high.y;
}

Vec2 Canvas::Size() { return Camera::Size() / kUnit; }
const std::vector<Canvas*>& Canvas::Active() { return g_Canvases; }

bool Canvas::IsRoot() const { return !GetObject()->Parent() || !GetObject()->Parent()->GetInParents<Canvas>(); }

void Canvas::Created() {
  if (!Get<Rect>()) {
    auto* rect = GetObject()->Add<Rect>();
    rect->AnchorMin = {0, 0};
    rect->AnchorMax = {1, 1};
    rect->Layout();
  }
  Follow();
}

void Canvas::Enabled() {
  g_Canvases.push_back(this);
  Follow();
}

void Canvas::Disabled() { std::erase(g_Canvases, this); }
void Canvas::SetOrder(int order) { Order = order; }

// Keeps a root canvas centred on the camera. A view 10 units wide makes it 1000 wide, and a
// changed view lays out the tree again.
void Canvas::Follow() {
  if (!IsRoot()) return;
  Object* object = GetObject();
  if (object->LocalScale() != Vec2{kUnit, kUnit}) object->SetLocalScale(kUnit);
  if (const Vec2 camera = Camera::Position(); object->Position() != camera) object->SetPosition(camera);
  if (auto* rect = Get<Rect>(); rect->m_Size != Size()) rect->Layout();
}

void Grid::Arrange() {
  auto* rect = Get<Rect>();
  if (!rect) return;
  const auto& children = GetObject()->Children();
  // Inactive children take no cell. Seven active ones in 3 columns make 3 rows; without Columns
  // they form a single row.
  const int count = int(std::ranges::count_if(children, &Object::IsSelfActive)),
            columns = std::max(1, Columns > 0 ? std::min(Columns, count) : count),
            rows = (count + columns - 1) / columns;
  const Vec2 step = Cell + Gap;
  const Vec2 whole{columns * step.x - Gap.x + 2 * Margin, std::max(0.0, rows * step.y - Gap.y) + 2 * Margin};
  if (IsGrowing) rect->Stretch(Columns > 0 ? Vec2{rect->Size().x, whole.y} : Vec2{whole.x, rect->Size().y});
  // Read after Stretch, which can move both edges.
  const Vec2 low = rect->Low(), high = rect->High();
  const double left = (IsCentered ? (low.x + high.x - whole.x) / 2 : low.x) + Margin;
  const double top = Columns > 0 ? high.y - Margin : (low.y + high.y + Cell.y) / 2;
  int i = 0;
  for (Object* child : children) {
    if (!child->IsSelfActive()) continue;
    // Both divisions are of whole numbers: child 4 of 3 columns stands in column 1, row 1, counted
    // from 0.
    Place(*child, {left + i % columns * step.x + Cell.x / 2, top - i / columns * step.y - Cell.y / 2});
    ++i;
  }
}

void Column::Arrange() {
  auto* rect = Get<Rect>();
  if (!rect) return;
  std::vector<std::pair<Rect*, double>> rows; // and their heights
  // Each row adds a gap, one more than lie between them. Without rows this can fall below zero,
  // hence the limit at Stretch.
  double whole = Top + Bottom - Gap;
  for (Object* child : GetObject()->Children()) {
    auto* row = child->IsSelfActive() ? child->Get<Rect>() : nullptr;
    // Only rows anchored at half height are stacked; a background stretched from 0 to 1 stays out.
    if (!row || row->AnchorMin.y != 0.5 || row->AnchorMax.y != 0.5) continue;
    rows.emplace_back(row, HeightOf(*row));
    whole += rows.back().second + Gap;
  }
  // Lists give way in order, other rows don't. With Highest 600 and a whole of 900, lists of 200
  // and 400 become 0 and 300.
  if (Highest > 0)
    for (auto& [row, height] : rows) {
      if (!row->Get<ScrollList>()) continue;
      const double less = std::clamp(whole - Highest, 0.0, height);
      height -= less;
      whole -= less;
    }
  rect->Stretch({rect->Size().x, std::max(0.0, whole)});
  double top = rect->High().y - Top;
  for (const auto& [row, height] : rows) {
    row->Stretch({row->Size().x, height});
    // Place wants the middle, so the row's x is turned from pivot to middle and stays where it
    // was.
    Place(*row->GetObject(),
          {row->GetObject()->LocalPosition().x + (row->Low().x + row->High().x) / 2, top - height / 2});
    top -= height + Gap;
  }
}
