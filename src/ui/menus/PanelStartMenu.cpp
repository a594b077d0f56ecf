/*
 * Runs the title screen until the next scene takes over. FirstFrame starts two routines side by
 * side: OnDownloadingAsset fetches the alien levels if they are due and then sets IsDownloadDone,
 * while DrawAhead prepares pictures. A tap seen in EachFrame, or an unfinished demo tutorial,
 * leads to OnStart, which may change m_NextScene and then starts LoadScreen. That routine loads
 * the scene behind the bar and the fade and lets it in last, and OnArrived puts up what the scene
 * needs.
 */
#include "ui/menus/PanelStartMenu.h"

#include "core/AssetsBundleManager.h"
#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "core/SpineTextureManager.h"
#include "core/Yielders.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Input.h"
#include "engine/Painter.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerOffers.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerQuests.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIMiniSelector.h"

REGISTER(PanelStartMenu)

namespace {

constexpr int kLevelsBeforeAliens = 25; // passed levels from which on the alien levels are fetched in advance
// Both are added once a frame: the bar needs about 50 frames from empty to full, the fade about
// 20.
constexpr double kBarStep = 0.02, kFadeStep = 0.05;
constexpr double kDownloaded = 0.3;         // of the bar; the rest is for the next scene
constexpr double kShipInList = 126 / 256.0; // pixels of the screen for one of the drawing
constexpr const char* kPopupParts[] = {"panel",      "panel-title", "panel-row",         "panel-inset", "panel-light",
                                       "panel-sky",  "btn-green",   "btn-blue",          "btn-orange",  "btn-red",
                                       "btn-yellow", "btn-steel",   "btn-square-yellow", "bar-back"};

void OnArrived(const std::string& scene) {
  GUIManager* root = GUIManager::Instance();
  // The new scene brings its own canvas, which must be found before a panel can be shown on it.
  root->FindMainCanvas();
  Hub().SetSceneName(scene);
  if (scene != "MainMenu") return SoundManager::StopAllBackgroundSound(); // the level has its own
  root->ShowUIPanel(UIID::PANEL_MAIN_MENU);
  if (MyQuests().IsGoodToLoadMainQuest()) root->ShowUIPanel(UIID::MAIN_QUEST);
  // Sent after the panels are up, so that they can hear it.
  EventManager::TriggerEvent("UpdateMainQuestContent");
}

}

void PanelStartMenu::FirstFrame() {
  SoundManager::PlayMenuBG();
  DateTimeManager::Instance()->LoadTimeCurrent();
  MyOffers().GetDateTimeSellPieceDevice();
  Start(OnDownloadingAsset());
  Start(DrawAhead());
}

// What popups are made of and the ships in the hangar's list are drawn while the player looks at the title, one a
// frame, so that no popup opens late.
Routine PanelStartMenu::DrawAhead() {
  std::vector<std::pair<Picture, double>> pictures; // with the size at which screens show them
  for (const char* name : kPopupParts) pictures.emplace_back(name, 1);
  for (const int id : *Catalogue().GetActiveMachine(PartType::MAIN))
    pictures.emplace_back(UIMiniSelector::PictureOf(id, PartType::MAIN), kShipInList);
  for (const auto& [picture, size] : pictures) {
    co_await NextFrame();
    // The result isn't needed here; asking for the picture is what gets it drawn. The size must
    // match the one that screens ask for: at a world scale of 200 a popup part comes to 2 and a
    // ship to about 0.98.
    Drawings::Find(picture.Index(), size * Painter::Get().World().Scale() / 100);
  }
}

void PanelStartMenu::ShowReady(bool isReady) {
  GrMain->SetActive(isReady);
  GrLoad->SetActive(!isReady);
}

Routine PanelStartMenu::OnDownloadingAsset() {
  ShowReady(false);
  m_TextLoading->Set(GameText(64));
  // Lets the loading label reach the screen before the work begins.
  co_await Yielders::EndOfFrame();
  if (MyProgress().GetLevelPass() >= kLevelsBeforeAliens) {
    // A failure ends the wait, too: the alien mode asks again when it is entered.
    const auto status = std::make_shared<DownloadStatus>(DownloadStatus::Busy);
    // The callback shares ownership of the status, so an answer that comes after the routine has
    // ended still has a valid place to go.
    AssetsBundleManager::Instance()->LoadAlienLevelBundle(
        [status](DownloadStatus answer, const AssetBundle*) { *status = answer; });
    for (const double start = Time::RealNow; *status == DownloadStatus::Busy; co_await Yielders::EndOfFrame()) {
      const double elapsed = Time::RealNow - start;
      // The bar follows the clock and not the download: it stands at 0.1 after a tenth of a second
      // and rests at 0.3 until the answer comes.
      BarLoading->Fill = std::min(elapsed, kDownloaded);
      // One more dot every half second, starting over after three: 1.2 seconds give two dots, 2
      // seconds give none.
      m_TextLoading->Set(GameText(600) + std::string(size_t(elapsed * 2) % 4, '.') + "   0/1");
    }
  }
  m_TextLoading->Set(GameText(600) + "...   1/1");
  // Without this wait "1/1" would be hidden by ShowReady before it was ever drawn.
  co_await Yielders::EndOfFrame();
  BarLoading->Fill = kDownloaded;
  IsDownloadDone = true;
  ShowReady(true);
  // A new player isn't asked to tap.
  if (!Tutorials().IsPassedDemoTutorial()) OnStart();
}

void PanelStartMenu::EachFrame() {
  // Taps during the download are ignored, and _isTap keeps a second one from loading the scene
  // twice.
  if (Input::HasTouchBegun() && !_isTap && IsDownloadDone) OnStart();
}

void PanelStartMenu::OnStart() {
  _isTap = true;
  ShowReady(false);
  if (!Tutorials().IsPassedDemoTutorial()) {
    const FirebaseManager* services = FirebaseManager::Instance();
    // Without loaded services the first level serves as the tutorial. A configured value other
    // than 1 or 2 sets up neither, and m_NextScene keeps the main menu.
    int tutorial = 1;
    if (services->IsLoaded) {
      AnalyticsManager::LogStartTutorial();
      tutorial = services->GetConfigValue("tutorial_type").Int();
    }
    if (tutorial == 1) SetupLevel_1_Tutorial();
    if (tutorial == 2) SetupDemoTutorial();
  }
  m_TextLoading->Set(GameText(64));
  Start(LoadScreen());
  QuillorDataController::Instance()->LoadSelfGameRankingData({}, FlagManager::Instance()->GetMyCountryCode(), true);
}

void PanelStartMenu::SetupLevel_1_Tutorial() {
  PlayerProgress& profile = MyProgress();
  ProfileManager::Instance()->SetCurrentPlayMode(PlayMode::PM_CAMPAIGN);
  // Mode() answers for the current play mode, so the scene is read only after the mode has been
  // set.
  m_NextScene = Mode().scene;
  profile.SetSelectedLevel(1);
  profile.SetCurrentGameMode(GameMode::NORMAL);
}

void PanelStartMenu::SetupDemoTutorial() {
  ProfileManager* service = ProfileManager::Instance();
  service->SetCurrentPlayMode(PlayMode::PM_DEMO_TUTORIAL);
  m_NextScene = Mode().scene;
  service->SelectMainPart(101);
  service->SelectSubPart(8);
  service->SelectShieldPart(4);
  constexpr int kBooster = 0, kMagnet = 2;
  MyWallet().UsePreBooster(kBooster, true);
  MyWallet().UsePreBooster(kMagnet, true);
}

Routine PanelStartMenu::LoadScreen() {
  // The callback may run when this panel is already gone, so it gets its own copy of the name.
  const std::string next = m_NextScene;
  Scene::Load(next, false, [next] { OnArrived(next); });
  for (double bar = kBarStep; bar <= 1; bar += kBarStep) {
    // After the download the bar already stands at 0.3, so it holds still for the first 15 steps
    // or so instead of jumping back.
    BarLoading->Fill = std::max(BarLoading->Fill, bar);
    co_await NextFrame();
  }
  SpineTextureManager* textures = SpineTextureManager::Instance();
  textures->LoadPermanentMaterial();
  // Only a level has a sky to load; the menu does without.
  if (next != "MainMenu") textures->LoadBackgroundMaterialByName(Mode().sky());
  while (Scene::Progress() < 0.9) co_await NextFrame();
  _FadeImage->SetActive(true);
  for (; _FadeImage->Tint.a < 1; _FadeImage->Tint.a += kFadeStep) co_await NextFrame();
  // The scene is held back until the picture is opaque, so the change itself isn't seen.
  Scene::Allow();
}
