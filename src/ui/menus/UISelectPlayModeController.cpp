#include "ui/menus/UISelectPlayModeController.h"

#include "core/EventManager.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/AnalyticsManager.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/menus/PanelMainMenu.h"

REGISTER(UISelectPlayModeController)

namespace {

enum { CAMPAIGN, ENDLESS, PVP, ARENA, BOSS_EVENT }; // the modes in the order of their buttons

struct Gate {
  bool (TutorialManager::*isOpen)() const;
  int levels; // to be passed before it opens
};
constexpr Gate kGates[] = {{nullptr, 0},
                           {&TutorialManager::IsGoodToUnlockEndlessMode, 10},
                           {&TutorialManager::IsGoodToUnlockPvPMode, 20},
                           {&TutorialManager::IsGoodToUnlockArenaMode, 30},
                           {&TutorialManager::IsGoodToUnlockBossMode, 25}};
constexpr double kGapBetweenDifficulties = 12;

bool IsOpen(int mode) { return !kGates[mode].isOpen || (Tutorials().*kGates[mode].isOpen)(); }
void Store(PlayMode mode) { ProfileManager::Instance()->SetCurrentPlayMode(mode); }

}

void UISelectPlayModeController::FirstFrame() {
  m_ButtonCampagin->AddButtonEvent([this] { OnChangeToCampaignMode(); });
  m_ButtonEndless->AddButtonEvent([this] { OnChangeToEndlessMode(); });
  m_ButtonPvP->AddButtonEvent([this] { OnChangeToPvPMode(); });
  m_ButtonPVPArena->AddButtonEvent([this] { OnChangeToPVPArena(); });
  m_ButtonBossMode->AddButtonEvent([this] { OnChangeBossEventMode(); });
  GUIManager::AddClickEvent(_ButtonNormalMode, [this] { OnModeSelect(1); });
  GUIManager::AddClickEvent(_ButtonHardMode, [this] { OnModeSelect(2); });
  GUIManager::AddClickEvent(_ButtonCrazyMode, [this] { OnModeSelect(3); });
}

// Each time the menu comes back, it goes on where the player left it.
void UISelectPlayModeController::Enabled() {
  PanelMainMenu* menu = GetInParents<PanelMainMenu>();
  if (!menu || !std::exchange(menu->IsNeedChecking, false)) return;
  CheckAlert();
  UpdatePlayModeState();
  After(0, [this] { CheckingTutorialGameMode(); });
}

// A mode that has opened carries a mark until it is first chosen.
void UISelectPlayModeController::CheckAlert() {
  BossMark->SetActive(IsOpen(BOSS_EVENT) && Settings::GetInt("BossButtonClicked") == 0);
  PvPMark->SetActive(IsOpen(PVP) && Settings::GetInt("PvPButtonClicked") == 0);
}

void UISelectPlayModeController::UpdatePlayModeState() {
  PhotonNetworkManager::Instance()->Disconnect();
  switch (Profile().GetCurrentPlayMode()) {
    case PlayMode::PM_CAMPAIGN:
    case PlayMode::PM_BOSS_EVENT_CHRISTMAS: return OnChangeToCampaignMode();
    case PlayMode::PM_ENDLESS: return OnChangeToEndlessMode();
    case PlayMode::PM_PVP: return OnChangeToPvPMode();
    case PlayMode::PM_BOSS_EVENT: return OnChangeBossEventMode();
    case PlayMode::PM_PVP_ARENA: return OnChangeToPVPArena();
    case PlayMode::PM_BOSS_MODE: return OnChangeToBossMode();
    default: return;
  }
}

void UISelectPlayModeController::CheckingTutorialGameMode() {
  if (!Hub().m_IsTurnOnTutorial) return;
  const std::vector<Ref<UIButton>> buttons = Buttons();
  for (int mode = ENDLESS; mode <= BOSS_EVENT; ++mode) IsOpen(mode) ? buttons[mode]->Unlock() : buttons[mode]->Lock();
}

bool UISelectPlayModeController::ChangeTo(int mode) {
  if (!IsOpen(mode)) {
    RefuseUntilLevel(kGates[mode].levels);
    return false;
  }
  if (!Pages()[mode]) {
    ShowComingSoon();
    return false;
  }
  ShowChosen(mode);
  return true;
}

void UISelectPlayModeController::ShowChosen(int mode) {
  ButtonPlayCampaign->SetActive(mode == CAMPAIGN || mode == ENDLESS); // the campaign's page may hide it again
  const std::vector<Ref<UIButton>> buttons = Buttons();
  const std::vector<Ref<Object>> pages = Pages();
  for (int i = CAMPAIGN; i <= BOSS_EVENT; ++i) {
    buttons[i]->Interactable(i != mode);
    pages[i]->SetActive(i == mode);
    if (i < int(ConnectObjects.size())) ConnectObjects[i]->SetActive(i == mode);
  }
  RoomsPort& rooms = RoomsPort::Get();
  if (mode != PVP && mode != ARENA && rooms.GetState() != RoomsPort::State::OFFLINE) rooms.Disconnect();
}

void UISelectPlayModeController::OnChangeToCampaignMode() {
  if (ChangeTo(CAMPAIGN)) Store(PlayMode::PM_CAMPAIGN);
}

void UISelectPlayModeController::OnChangeToEndlessMode() {
  if (!ChangeTo(ENDLESS)) return;
  Store(Settings::GetInt("key_endlessEditor") != 0 ? PlayMode::PM_ENDLESS_EDITOR : PlayMode::PM_ENDLESS);
}

void UISelectPlayModeController::OnChangeToPvPMode() {
  AnalyticsManager::LogClickEventPvP();
  if (!ChangeTo(PVP)) return;
  PvPMark->SetActive(false);
  Settings::SetInt("PvPButtonClicked", 1);
  if (Settings::GetInt("OpenedPanelPVPInfo") == 0) {
    _PanelPVPInfo->SetActive(true);
    Settings::SetInt("OpenedPanelPVPInfo", 1);
  }
  Store(PlayMode::PM_PVP);
  if (Settings::GetInt("CreatePvPName") == 0 || Profile().m_pvp_name == "Unnamed") {
    UICanvas* registration = PreparePopup(UIID::PVP_REGISTER_NAME);
    if (registration) registration->IsAvoidBackKey = true;
    GUIManager::Instance()->ShowUIPopup(registration, true);
  }
  _PanelPvP->Call("SwitchMode");
}

void UISelectPlayModeController::OnChangeToPVPArena() {
  if (!ChangeTo(ARENA)) return;
  Store(PlayMode::PM_PVP_ARENA);
  _PanelPVPArena->Call("SwitchMode");
}

void UISelectPlayModeController::OnChangeBossEventMode() {
  Settings::SetInt("BossButtonClicked", 1);
  BossMark->SetActive(false);
  if (!ChangeTo(BOSS_EVENT)) return;
  AnalyticsManager::LogClickBossMode();
  Store(PlayMode::PM_BOSS_EVENT);
}

void UISelectPlayModeController::OnChangeToBossMode() {
  Store(PlayMode::PM_BOSS_MODE);
  OpenPopup(UIID::POPUP_BOSS);
}

void UISelectPlayModeController::SetInteractable(bool isInteractable) {
  for (const Ref<UIButton>& button : Buttons()) button->Interactable(isInteractable);
  for (const Ref<Button>& button : {_ButtonNormalMode, _ButtonHardMode, _ButtonCrazyMode})
    button->IsInteractable = isInteractable;
}

// The difficulties.

void UISelectPlayModeController::UpdateViewByGameMode() {
  OnUpdateGameMode(Profile().GetSelectedGameModeByLevel(Profile().GetSelectedLevel()));
}

void UISelectPlayModeController::OnUpdateGameMode(GameMode mode) {
  const std::pair<Ref<Button>, const std::vector<Picture>&> buttons[] = {
      {_ButtonNormalMode, _SpriteNormalMode}, {_ButtonHardMode, _SpriteHardMode}, {_ButtonCrazyMode, _SpriteCrazyMode}};
  const int chosen = int(mode);
  const Object* row = _ButtonNormalMode->GetObject()->Parent();
  const double width = row && row->Get<Rect>() ? row->Get<Rect>()->Size().x : 0;
  const double share = (width - 2 * kGapBetweenDifficulties) / 4; // the chosen one is twice as wide as the others
  double left = 0;
  for (int i = 0; i < 3; ++i) {
    const auto& [button, pictures] = buttons[i];
    const int look = i == chosen ? 1 : i < std::max(_modeMaxCurrent, chosen) ? 0 : 2;
    if (Image* face = button->Get<Image>(); face && pictures.size() == 3) face->SetPicture(pictures[look]);
    Rect* rect = button->GetRect();
    if (!rect) continue;
    const double size = i == chosen ? 2 * share : share;
    rect->SetSize({size, rect->Size().y});
    rect->SetAnchoredPosition({left + size / 2, rect->AnchoredPosition().y});
    left += size + kGapBetweenDifficulties;
  }
}

void UISelectPlayModeController::OnModeSelect(int mode) {
  if (_modeMaxCurrent < mode) return Warning(GameText(924));
  const GameMode chosen = static_cast<GameMode>(mode - 1);
  Profile().SetSelectedGameModeByLevel(Profile().GetSelectedLevel(), chosen);
  EventManager::TriggerEvent("UpdateGameMode");
}

void UISelectPlayModeController::Warning(const std::string& text) {
  StopRoutines();
  _LabelWarning->Set(UpperCase(text));
  Start(ShowWarning());
}

Routine UISelectPlayModeController::ShowWarning() {
  Object* label = _LabelWarning->GetObject();
  _PanelWarning->SetActive(true);
  _LabelWarning->Tint.a = 0;
  FadeTo(label, 1, 0.25).With(Ease::IN_OUT);
  co_await Seconds(2.75);
  FadeTo(label, 0, 2).With(Ease::IN_OUT);
  co_await Seconds(2);
  _PanelWarning->SetActive(false);
}
