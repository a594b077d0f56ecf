#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

enum class AlienLevelState { Active, Lock, Unlock, War, Freedom };

// A level of the alien map. It opens with a star on the one before it, and is at war until it has all three.
class UILevelAlienInfo : public Component {
 public:
  FIELDS(Component, m_Backgrounds, m_Number, stars, m_Lock)
  HANDLERS(Component, OnSelect)
  void Setup(int level, int starLevel, bool isOpen); // from 0
  void OnSelect();

 private:
  std::vector<Picture> m_Backgrounds; // one for each AlienLevelState
  Ref<Text> m_Number;
  std::vector<Ref<Image>> stars;
  Ref<Object> m_Lock;
  int _IndexLevel = 0;
  bool _IsActive = false;
};

// The map of the week's alien levels.
class PanelAlienMode : public UICanvas {
 public:
  FIELDS(UICanvas, m_LevelSample, m_Map, m_MapList, pointer)
  HANDLERS(UICanvas, OnOpenShop, OnOpenRank, OnHome)

  void Created() override;
  void Enabled() override;
  void OnOpenShop();
  void OnOpenRank();
  void OnHome();
  void OnBack() override { OnHome(); }

 private:
  void UpdateMap(); // the mark stands at the chosen level

  Ref<UILevelAlienInfo> m_LevelSample;
  std::vector<Ref<UILevelAlienInfo>> listLevel;
  Ref<Rect> m_Map, pointer;
  Ref<ScrollList> m_MapList;
};

// How many stars the next fight is for. Each opens with the one before it.
class UISelectAlienCampaignDif : public Component {
 public:
  FIELDS(Component, m_ToggleList)
  HANDLERS(Component, OnSelect)
  void Enabled() override;
  void OnSelect(int stars);

 private:
  Ref<Tabs> m_ToggleList;
};
