/*
 * Lets the rewards of an arena run appear one by one in a centred grid. StartShow writes the score
 * and starts a routine that copies the hidden sample for each package and sends the copy to its
 * place. The claim button stays hidden until the routine is through. The copies are kept in a
 * list, so that they can be destroyed when the component is disabled.
 */
#include "multiplayer/ArenaRewardManager.h"

#include "core/Format.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"

REGISTER(ArenaRewardItem)
REGISTER(ArenaRewardManager)

namespace {

constexpr Vec2 kCell{276, 320};
constexpr double kFlight = 1;

}

void ArenaRewardItem::Show(const ItemPackage& pack, Vec2 place) {
  SetActive(true);
  Need<UIItemPack>(*this).Setup(pack, "x");
  GetObject()->SetLocalScale(0);
  ScaleTo(GetObject(), {1, 1}, kFlight).With(Ease::BACK).Real();
  MoveLocalTo(GetObject(), place, kFlight).With(Ease::BACK).Real();
}

std::vector<Vec2> ArenaRewardManager::GetListPoint(int count) {
  // Two and four rewards stand in twos, other counts in threes. The division rounds up, so 5
  // rewards take two rows.
  const int columns = count == 2 || count == 4 ? 2 : 3, rows = (count + columns - 1) / columns;
  std::vector<Vec2> points;
  for (int i = 0; i < count; ++i) {
    // A last row that isn't full is centred by its own length. With 5 rewards the second row holds
    // two, at x -138 and 138, and the rows lie at y 160 and -160.
    const int row = i / columns, inRow = std::min(columns, count - row * columns);
    points.push_back({(i % columns - (inRow - 1) / 2.0) * kCell.x, ((rows - 1) / 2.0 - row) * kCell.y});
  }
  return points;
}

void ArenaRewardManager::StartShow(const std::vector<ItemPackage>& packs, int win, int lose) {
  SetActive(true);
  BTN_Claim->SetActive(false);
  Txt_Result->Set(Format("{0} {1} : {2} {3}", GameText(252), win, GameText(253), lose));
  Start(Reveal(packs));
}

// Takes its own copy of the packages, because the routine goes on after StartShow has returned and
// the caller's list may be gone by then.
Routine ArenaRewardManager::Reveal(std::vector<ItemPackage> packs) {
  co_await RealSeconds(0.25);
  const std::vector<Vec2> points = GetListPoint(int(packs.size()));
  for (size_t i = 0; i < packs.size(); ++i) {
    listObjects.emplace_back(Object::Copy(*ItemReward->GetObject())->Get<ArenaRewardItem>());
    listObjects.back()->Show(packs[i], points[i]);
    co_await RealSeconds(0.1);
  }
  co_await RealSeconds(2);
  BTN_Claim->SetActive(true);
}

void ArenaRewardManager::Disabled() {
  // The list is emptied as it is read, so the next show starts without old items. An item that is
  // already gone is passed over.
  for (const Ref<ArenaRewardItem>& item : std::exchange(listObjects, {}))
    if (item) item->GetObject()->Destroy();
}
