#pragma once

#include <string>

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// The first screen: it fetches what an experienced player will need, waits for a tap, and leads into the main menu.
// A new player is taken straight into the first level.
class PanelStartMenu : public UICanvas {
 public:
  FIELDS(UICanvas, GrMain, GrLoad, BarLoading, m_TextLoading, _FadeImage)

  void FirstFrame() override;
  void EachFrame() override;
  void OnStart();
  void SetupLevel_1_Tutorial();
  void SetupDemoTutorial();

 private:
  Routine OnDownloadingAsset();
  Routine DrawAhead();
  Routine LoadScreen();
  void ShowReady(bool isReady);

  Ref<Object> GrMain, GrLoad; // "tap to start", and the bar with its label
  Ref<Image> BarLoading, _FadeImage;
  Ref<Text> m_TextLoading;
  std::string m_NextScene = "MainMenu";
  bool IsDownloadDone = false, _isTap = false;
};
