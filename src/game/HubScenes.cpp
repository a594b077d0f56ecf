// The hub's way from scene to scene.

#include "combat/entities/IngameEntityManager.h"
#include "core/AssetsBundleManager.h"
#include "core/EventManager.h"
#include "core/SimplePool.h"
#include "core/SoundManager.h"
#include "core/SpineTextureManager.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/HubState.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/CrossAdsManager.h"
#include "profile/PlayMode.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerQuests.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIMachineDetails.h"
#include "ui/menus/PopupLoading.h"

namespace {

// Looks for a part of the name, so "Level" also matches "Level_Alien". Test for the longer name
// where the two must differ.
bool Has(const std::string& name, std::string_view part) { return name.find(part) != name.npos; }

// The panel opens only when a main quest is ready, but the event goes out either way.
void ShowMainQuests() {
  if (MyQuests().IsGoodToLoadMainQuest()) GUIManager::Instance()->ShowUIPanel(UIID::MAIN_QUEST);
  EventManager::TriggerEvent("UpdateMainQuestContent");
}

}

// The scene change waits inside the callback until the first materials are loaded.
void GameManager::ChangeToStartMenu() {
  SpineTextureManager::Instance()->LoadFirstSceneMaterials([this] {
    ChangeScene("StartMenu", [] {
      GUIManager::Instance()->ShowUIPanel(UIID::PANEL_START_MENU);
      GUIManager::Instance()->m_PopupLoading->SetActive(false);
    });
  });
}

// A call during a running change is dropped together with its callback. Otherwise the target and
// callback are stored first, then OnChangingScene does the loading over several frames, and
// OnSceneActive ends the change when the new scene reports itself.
void GameManager::ChangeScene(std::string_view name, std::function<void()> callback) {
  if (IsChangingScene()) return;
  UpdatePvPCombatK();
  m_State->IsChanging = true;
  m_State->_SceneNext = name;
  m_State->m_ChangeSceneCallback = std::move(callback);
  Level().SetActive(false); // nobody wins or loses any more what the player has left
  Time::Scale = 1;
  if (GetScenename() != "StartMenu") SoundManager::StopAllBackgroundSound();
  IngameEntityManager::Instance()->ClearCharacterMap();
  GUIManager::Instance()->ClearAllOpenedPanelList();
  GUIManager::Instance()->ClearAllOpenedPopupList();
  CrossAdsManager::Instance()->HideFloatAds();
  Start(OnChangingScene());
}

Routine GameManager::OnChangingScene() {
  // Both names are copied because the routine runs on over many frames.
  const std::string from = GetScenename(), to = m_State->_SceneNext;
  if (Has(from, "MainMenu")) SoundManager::StopMenuBG();
  if (Has(from, "Level")) SoundManager::StopIngameBG();
  EventManager::TriggerEvent("StopFire");
  Time::Scale = 1;
  // The start menu comes up without the loading popup. For the other scenes the popup gets a
  // second on screen before loading begins.
  if (!Has(to, "StartMenu")) {
    if (PopupLoading* loading = GUIManager::Instance()->Get<PopupLoading>(UIID::LOADING)) {
      loading->SetTip(GameData().GetRandomTips());
      GUIManager::Instance()->ShowUIPopup(loading, true);
      co_await RealSeconds(1);
    }
  }
  // The scene loads here but isn't entered until Scene::Allow at the end, so that bundles and
  // backgrounds can be fetched in between.
  Scene::Load(to, false);
  co_await EndOfFrame();

  if (Has(to, "Level_Alien")) co_await LoadAlienLevels();
  // Only the scene of the current mode needs a sky. For any other target the number is 0 and
  // nothing is loaded.
  if (const int background = to == Mode().scene ? Mode().sky() : 0; background > 0) {
    SetGameState(::GameState::INGAME);
    co_await LoadBackground(background);
  }
  if (Has(to, "MainMenu")) {
    SetGameState(::GameState::MENU);
    // Taking the number out and leaving 0 keeps the same background from being unloaded twice.
    const int loaded = std::exchange(m_State->m_LoadedBackground, 0);
    if (loaded > 0) SpineTextureManager::Instance()->UnloadBackgroundMaterialByName(loaded);
  }
  if (Has(from, "Level")) co_await RealSeconds(0.5);
  while (Scene::Progress() < 0.9) co_await EndOfFrame();
  // The old pools go only when the next scene has loaded, just before it is let in.
  SimplePool::Release();
  Scene::Allow();
}

Routine GameManager::LoadAlienLevels() {
  PopupLoading* loading = GUIManager::Instance()->Get<PopupLoading>(UIID::LOADING);
  const Ref<PopupLoading> shown = loading;
  if (shown) shown->SetDownloading(true);
  // The callback may come on a later frame, so it writes to a shared status that both sides keep
  // alive.
  const auto answer = std::make_shared<DownloadStatus>(DownloadStatus::Busy);
  AssetsBundleManager::Instance()->LoadAlienLevelBundle(
      [answer](DownloadStatus status, const AssetBundle*) { *answer = status; });
  while (*answer != DownloadStatus::Success) co_await EndOfFrame();
  if (shown) shown->SetDownloading(false);
}

Routine GameManager::LoadBackground(int world) {
  // Noted before the wait, so that the next trip to the main menu knows which background to
  // unload.
  m_State->m_LoadedBackground = world;
  co_await SpineTextureManager::Instance()->WaitForBackground(world);
}

// Hears every scene that starts, also those that the hub didn't ask for: the boot scene, and the first level, into
// which the start screen puts a new player by itself.
void GameManager::OnSceneActive(const std::string& name) {
  HubState& state = *m_State;
  // Only the scene that ChangeScene asked for may end the change and run the callback.
  const bool isAskedFor = state.IsChanging && name == state._SceneNext;
  // Before the hub's first ChangeScene there is no target yet, and scenes pass without any work
  // here. Later, a scene nobody asked for still gets its music, name and canvas.
  if (!isAskedFor && state._SceneNext.empty()) return;
  if (!Has(name, "StartMenu"))
    if (PopupLoading* loading = GUIManager::Instance()->Get<PopupLoading>(UIID::LOADING)) loading->Hide();
  GUIManager::Instance()->ClearAllOpenedPopupList();
  if (Has(name, "MainMenu")) SoundManager::PlayMenuBG();
  if (Has(name, "Level")) SoundManager::PlayIngameBG(Mode().sky());
  state.m_CurrentSceneName = name;
  GUIManager::Instance()->FindMainCanvas();
  if (!isAskedFor) return;
  // Cleared before the callback runs, so that the callback can itself call ChangeScene without
  // being turned away.
  state.IsChanging = false;
  // The field is emptied before the call. A callback that starts another change stores a new one
  // there, and clearing afterwards would wipe it.
  if (const auto callback = std::exchange(state.m_ChangeSceneCallback, nullptr)) callback();
}

// With quitAlien set, a mode that has its own menu goes there instead. OnAlienHome comes back here
// with false when that menu doesn't exist, which keeps the two from calling each other for ever.
void GameManager::OnHome(std::function<void()> callback, bool quitAlien) {
  const ModeInfo& mode = Mode();
  if (mode.hasOwnMenu && quitAlien) return OnAlienHome();
  isPlayingBossEvent = false;
  MyMachines().ClearSelects(true);
  ProfileManager::Instance()->InitialPhotonData();
  IngameEntityManager::Instance()->ClearCharacterMap();
  // isTrial is copied now, because the mode may be another one by the time the callback runs.
  ChangeScene("MainMenu", [callback = std::move(callback), isTrial = mode.isTrial] {
    GUIManager::Instance()->ShowUIPanel(UIID::PANEL_MAIN_MENU); // which may choose a mode of its own
    ShowMainQuests();
    if (isTrial) UIMachineDetails::ComeHome();
    if (callback) callback();
  });
  // A mode led by its room keeps the connection; all others leave the room on the way home.
  if (!mode.isLedByRoom && PhotonNetworkManager::Instance()->IsInRoom()) PhotonNetworkManager::Instance()->Disconnect();
}

void GameManager::OnAlienHome() {
  constexpr const char* kMenu = "AlienMenu";
  if (!Scene::Exists(kMenu)) return OnHome({}, false);
  ChangeScene(kMenu, [] {
    GUIManager::Instance()->ShowUIPanel(UIID::PANEL_ALIEN_MODE);
    // A trial flight has put its own mode in place, so the alien mode is set again for the menu.
    if (Mode().isTrial) MyProgress().SetPlayMode(PlayMode::PM_ALIEN);
  });
}

void GameManager::GotoMultiplayerMatch() {
  ChangeScene("MultiPlayerMenu", [] {
    MyProgress().SetPlayMode(PlayMode::PM_COOP);
    GUIManager::Instance()->ShowUIPopup(UIID::COOP_LOBBY, false);
  });
}

// The scene is asked of PM_COOP by name, since the play mode changes only in the callback, once
// the scene is active.
void GameManager::GotoCoopMatch() {
  ChangeScene(ModeOf(PlayMode::PM_COOP).scene, [] { MyProgress().SetPlayMode(PlayMode::PM_COOP); });
}

// Unlike OnHome, this keeps the selected machines and stays in the room.
void GameManager::OnHomeNextMatch() {
  Log::Info("On Home Next Match");
  ProfileManager::Instance()->InitialPhotonData();
  IngameEntityManager::Instance()->ClearCharacterMap();
  ChangeScene("MainMenu", [this] {
    Log::Info("Change Screen callback");
    // Read when the menu is up, not when the change was asked for, so a value set in between still
    // counts.
    if (pvpNextMatch) GUIManager::Instance()->ShowUIInPanel(UIID::PANEL_MAIN_MENU, *pvpNextMatch);
    ShowMainQuests();
  });
}
