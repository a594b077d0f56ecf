#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "engine/Template.h"

class PanelMainMenu;
class UILevelInfo;

// A line of the map that can draw itself, from its start.
class PathLevelDirect : public Component {
 public:
  FIELDS(Component)
  void StartFill();
  void EachFrame() override;

 private:
  bool IsFill = false;
};

// The campaign's map: a strip of level buttons, joined by lines, with a boss at every fifth.
class LevelActiveManager : public Component {
 public:
  FIELDS(Component, LevelSample, LineSample, BossSample, _SelectedPoint)

  void Created() override;
  void EachFrame() override;
  void LoadPlayerLevel();
  void ActiveSelectedLevel(int level); // marks it
  static bool FirstActive(int level);  // it has never been shown open on this device
  int GetLevelPassMax() const { return _LevelPassMax; }

 private:
  void Lay();
  void Select(int level);

  Ref<UILevelInfo> LevelSample;
  Ref<PathLevelDirect> LineSample;
  Ref<Object> BossSample, _SelectedPoint;
  std::vector<Ref<UILevelInfo>> ListLevel;      // by level, from 1; the last one is still to come
  std::vector<Ref<PathLevelDirect>> _PathLines; // from each level to the next
  std::vector<Ref<Object>> _PointBosses;
  Ref<PanelMainMenu> _PanelMainMenu;
  int _LevelPassMax = 0;
};

// One level's button: locked, open with its stars, or selected.
class UILevelInfo : public Component {
 public:
  FIELDS(Component, Stars, _TxtLevelIndex)

  void Created() override;
  void SetUp(int level, PanelMainMenu* menu, LevelActiveManager* map);
  void ActiveLevel();
  void DisActiveLevel();
  void OnSelect(); // a press
  void OnSetLevelSelect();
  void OnCancleSelect();
  void ChangeViewMainMenyByGameMode(); // offers the difficulties that the stars have opened
  void SetAvatar();

 private:
  void LoadStarView();
  void Show(int look); // 0 locked, 1 open, 2 selected

  std::vector<Ref<Image>> Stars; // a row for each difficulty
  Ref<Text> _TxtLevelIndex;
  Ref<PanelMainMenu> _PanelMainMenu;
  Ref<LevelActiveManager> m_Map;
  int _IndexLevel = 0;
  bool _IsLevelBoss = false, _IsSelect = false;
};
