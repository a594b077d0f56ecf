/*
 * Lays out the campaign map and keeps its buttons in step with the player's progress. Created
 * places the buttons, lines and bosses along a wave, then LoadPlayerLevel opens the levels, fills
 * the newest line and selects a level; the "UpdateLevel" event repeats that second part. A press
 * on a button ends in OnSetLevelSelect, which saves the choice and updates the marker and the main
 * menu.
 */
#include "ui/menus/LevelActiveManager.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/menus/PanelMainMenu.h"

REGISTER(LevelActiveManager)
REGISTER(UILevelInfo)
REGISTER(PathLevelDirect)

namespace {

constexpr int kLevels = PlayerProgress::LevelMax, kLevelsOfWorld = 5;
constexpr double kFirstX = 230, kStepX = 215, kWaveHeight = 170, kWaveLength = 6.3; // of the way through the map

// From the left end of the strip, in its middle.
Vec2 PlaceOf(int level) {
  // Level 1 lies at x 230 and y about 143, level 2 at x 445. The wave repeats after 6.3 levels.
  return {kFirstX + kStepX * (level - 1), kWaveHeight * std::sin(level * 2 * std::numbers::pi / kWaveLength)};
}

std::string KeyOf(int level) { return "_IsActiveFirst" + std::to_string(level); }

}

void PathLevelDirect::StartFill() {
  IsFill = true;
  Need<Image>(*this).Fill = 0;
}

void PathLevelDirect::EachFrame() {
  if (!IsFill) return;
  Image* line = Get<Image>();
  // The step is per frame, not per second, so a line is full after about five frames.
  line->Fill = std::min(line->Fill + 0.2, 1.0);
  IsFill = line->Fill < 1;
}

void LevelActiveManager::Created() {
  _PanelMainMenu = GetInParents<PanelMainMenu>();
  // LoadPlayerLevel indexes the lists that Lay fills, and Lay hands the menu found above to the
  // buttons, so this order matters.
  Lay();
  LoadPlayerLevel();
  EventManager::StartListening("UpdateLevel", this, &LevelActiveManager::LoadPlayerLevel);
}

void LevelActiveManager::Lay() {
  // The strip ends as far behind the last button as the first one stands from its left end.
  if (Rect* strip = Get<Rect>()) strip->SetSize({PlaceOf(kLevels + 1).x + kFirstX, strip->Size().y});
  FillList(_PathLines, LineSample, kLevels, [](PathLevelDirect& line, int i) {
    const Vec2 start = PlaceOf(i + 1), way = PlaceOf(i + 2) - start;
    Rect* rect = line.Get<Rect>();
    rect->SetSize({way.Length(), rect->Size().y});
    line.GetObject()->SetLocalPosition(start);
    line.GetObject()->SetLocalAngle(way.Angle() + 90); // it lies along its own x axis
  });
  FillList(_PointBosses, BossSample, kLevels / kLevelsOfWorld,
           [](Object& boss, int i) { boss.SetLocalPosition(PlaceOf(kLevelsOfWorld * (i + 1))); });
  // There is one button more than there are levels. It gives the last line an end and stays
  // locked.
  FillList(ListLevel, LevelSample, kLevels + 1, [this](UILevelInfo& level, int i) {
    level.GetObject()->SetLocalPosition(PlaceOf(i + 1));
    level.SetUp(i + 1, _PanelMainMenu.Get(), this);
  });
}

bool LevelActiveManager::FirstActive(int level) { return Settings::GetInt(KeyOf(level)) == 0; }

// The newest open level is selected when the player has just passed the one before it.
void LevelActiveManager::LoadPlayerLevel() {
  _LevelPassMax = MyProgress().GetLevelPass();
  const int newest = std::min(_LevelPassMax + 1, kLevels);
  for (int level = 1; level <= kLevels + 1; ++level)
    level <= newest ? At(ListLevel, level - 1)->ActiveLevel() : At(ListLevel, level - 1)->DisActiveLevel();
  // The key must be read before the loop below sets it. With 4 levels passed, the newest is 5 and
  // the line at index 3, from level 4 to 5, draws itself once. Level 1 has no line before it.
  if (FirstActive(newest) && newest > 1) At(_PathLines, newest - 2)->StartFill();
  for (int level = 1; level <= newest; ++level) Settings::SetInt(KeyOf(level), 1);
  At(ListLevel, newest - 1)->SetAvatar();
  const int selected = std::clamp(MyProgress().GetSelectedLevel(), 1, newest);
  // With newest 5, a stored selection of 4 moves on to 5, while 2 stays as it is.
  Select(selected == newest - 1 ? newest : selected);
}

void LevelActiveManager::Select(int level) {
  UILevelInfo& button = *At(ListLevel, level - 1);
  if (ScrollList* view = GetInParents<ScrollList>()) view->ScrollTo(button.GetObject());
  button.OnSetLevelSelect();
}

void LevelActiveManager::ActiveSelectedLevel(int level) {
  const int index = std::clamp(level, 1, int(ListLevel.size())) - 1;
  _SelectedPoint->SetPosition(ListLevel[index]->Position());
}

// Only what can be seen takes part in the frame.
void LevelActiveManager::EachFrame() {
  const auto show = [](Object* object, double margin) {
    const double x = Camera::ToView(object->Position()).x;
    // Hidden objects are still visited by these loops, so they come back when they scroll into
    // view. The margin is a share of the view: 0.1 keeps a button until its centre is a tenth of
    // the width outside.
    object->SetActive(x > -margin && x < 1 + margin);
  };
  for (const Ref<UILevelInfo>& level : ListLevel) show(level->GetObject(), 0.1);
  for (const Ref<Object>& boss : _PointBosses) show(boss.Get(), 0.5);
  for (const Ref<PathLevelDirect>& line : _PathLines) show(line->GetObject(), 0.3);
}

void UILevelInfo::Created() {
  Need<Button>(*this).AddListener([this] { OnSelect(); });
}

void UILevelInfo::SetUp(int level, PanelMainMenu* menu, LevelActiveManager* map) {
  _IndexLevel = level;
  _IsLevelBoss = level % kLevelsOfWorld == 0;
  _PanelMainMenu = menu;
  m_Map = map;
  _TxtLevelIndex->Set(std::to_string(level));
}

void UILevelInfo::Show(int look) {
  Image* face = Get<Image>();
  face->SetPicture(Picture((_IsLevelBoss ? "level-boss-" : "level-") + std::to_string(look)));
  face->SetNativeSize();
  _TxtLevelIndex->SetActive(look != 0);
}

void UILevelInfo::ActiveLevel() {
  LoadStarView();
  Show(_IsSelect ? 2 : 1);
}

void UILevelInfo::DisActiveLevel() {
  for (const Ref<Image>& row : Stars) row->SetActive(false);
  _IsSelect = false;
  Show(0);
}

// A difficulty's stars are shown from the first star of the one before it on.
void UILevelInfo::LoadStarView() {
  const std::array<int, 3> stars = MyProgress().GetStarProgressByLevel(_IndexLevel);
  bool isOpen = true;
  // Stars of 3, 0 and 0 show the first two rows and hide the third.
  for (size_t i = 0; i < std::min(Stars.size(), stars.size()); ++i) {
    Stars[i]->SetActive(isOpen);
    Stars[i]->SetPicture(Picture("stars-" + std::to_string(stars[i])));
    isOpen = isOpen && stars[i] > 0;
  }
}

void UILevelInfo::OnSelect() {
  // When all levels are passed, the extra button gets through this check and meets the message
  // below; before that it is ignored like any locked level.
  if (_IndexLevel > m_Map->GetLevelPassMax() + 1 || _IsSelect) return;
  if (_IndexLevel > kLevels) return GUIManager::Instance()->ShowErrorMessage(GameText(202), GameText(306));
  SoundManager::PlaySelectMapEffect(Position());
  OnSetLevelSelect();
}

void UILevelInfo::OnSetLevelSelect() {
  _IsSelect = true;
  Show(2);
  m_Map->ActiveSelectedLevel(_IndexLevel);
  // The choice is stored and saved before the menu is looked at, so it is kept even without one.
  MyProgress().SetSelectedLevel(_IndexLevel);
  Profile().SaveDataToLocal(false);
  if (!_PanelMainMenu) return;
  _PanelMainMenu->SetLevelCurrent(this);
  _PanelMainMenu->SetSelectedEffect(this, _IsLevelBoss);
  ChangeViewMainMenyByGameMode();
}

void UILevelInfo::OnCancleSelect() {
  if (!_IsSelect) return; // it has been locked meanwhile
  _IsSelect = false;
  Show(1);
}

void UILevelInfo::ChangeViewMainMenyByGameMode() {
  const std::array<int, 3> stars = MyProgress().GetStarProgressByLevel(_IndexLevel);
  // One star on the second difficulty opens all three, one on the first opens two. The limit is
  // set before the menu refreshes its view.
  _PanelMainMenu->SetGameModeMax(stars[1] > 0 ? 3 : stars[0] > 0 ? 2 : 1);
  _PanelMainMenu->ChangeViewGameModeByLevel();
}

void UILevelInfo::SetAvatar() {
  if (!_PanelMainMenu) return;
  _PanelMainMenu->SetAvatarPosition(GetObject()->LocalPosition() + Vec2{100, 50});
}
