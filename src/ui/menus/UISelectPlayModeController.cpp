/*
 * Lets the player choose a play mode and the difficulty of the selected level. Entries ties each
 * mode to its button, page and method; such a method asks ChangeTo to show the page and, if the
 * mode is open, stores it as the current one. Enabled runs the same methods to restore the stored
 * mode when the menu asks for it. The difficulties are separate: OnModeSelect saves the choice and
 * sends an event, and OnUpdateGameMode draws it.
 */
#include "ui/menus/UISelectPlayModeController.h"

#include "core/EventManager.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/AnalyticsManager.h"
#include "online/FirebaseManager.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PanelMainMenu.h"

REGISTER(UISelectPlayModeController)

namespace {

constexpr double kGapBetweenDifficulties = 12;

void Store(PlayMode mode) { ProfileManager::Instance()->SetCurrentPlayMode(mode); }

}

std::vector<UISelectPlayModeController::Entry> UISelectPlayModeController::Entries() const {
  using enum PlayMode;
  using C = UISelectPlayModeController;
  // The order also decides which of the ConnectObjects belongs to which mode. PM_BOSS_MODE has no
  // page and so no entry; UpdatePlayModeState handles it by itself.
  return {{PM_CAMPAIGN, m_ButtonCampagin, _PanelCampaign, &C::OnChangeToCampaignMode},
          {PM_ENDLESS, m_ButtonEndless, _PanelEndless, &C::OnChangeToEndlessMode},
          {PM_PVP, m_ButtonPvP, _PanelPvP, &C::OnChangeToPvPMode},
          {PM_PVP_ARENA, m_ButtonPVPArena, _PanelPVPArena, &C::OnChangeToPVPArena},
          {PM_BOSS_EVENT, m_ButtonBossMode, pgbem, &C::OnChangeBossEventMode}};
}

void UISelectPlayModeController::FirstFrame() {
  // The listener keeps its own copy of the method pointer, because the table made for this loop is
  // gone by the time of a press.
  for (const Entry& entry : Entries())
    entry.button->AddButtonEvent([this, choose = entry.choose] { (this->*choose)(); });
  GUIManager::AddClickEvent(_ButtonNormalMode, [this] { OnModeSelect(1); });
  GUIManager::AddClickEvent(_ButtonHardMode, [this] { OnModeSelect(2); });
  GUIManager::AddClickEvent(_ButtonCrazyMode, [this] { OnModeSelect(3); });
}

// Each time the menu comes back, it goes on where the player left it.
void UISelectPlayModeController::Enabled() {
  PanelMainMenu* menu = GetInParents<PanelMainMenu>();
  // The menu's flag is lowered as it is read, so the checks run once each time it is raised, not
  // each time this object is enabled.
  if (!menu || !std::exchange(menu->IsNeedChecking, false)) return;
  // CheckAlert hides the boss mark and CheckBossData may show it again, so they must keep this
  // order. The locks come last, after the restored mode has set which buttons can be pressed.
  CheckAlert();
  CheckBossData();
  UpdatePlayModeState();
  After(0, [this] { CheckingTutorialGameMode(); });
}

// A mode that has opened carries a mark until it is first chosen; the world boss's, while there is one to fight.
void UISelectPlayModeController::CheckAlert() {
  BossMark->SetActive(false);
  PvPMark->SetActive(_PanelPvP && ModeOf(PlayMode::PM_PVP).IsOpen() && Settings::GetInt("PvPButtonClicked") == 0);
}

// While the world boss is there, his button says so.
void UISelectPlayModeController::CheckBossData() {
  // The record may arrive after this object is gone, so the callback holds a Ref and tests it
  // before touching anything.
  const auto take = [self = Ref<UISelectPlayModeController>(this)](const BossInfor* record) {
    if (!self) return;
    const bool isThere = ModeOf(PlayMode::PM_BOSS_EVENT).IsOpen() && BossRoom::IsOpen(record);
    self->BossNotification->SetActive(isThere);
    // The notification stays as long as the boss is there; the mark needs the page too, and goes
    // for good after the first press.
    self->BossMark->SetActive(isThere && self->pgbem && Settings::GetInt("BossButtonClicked") == 0);
  };
  FirebaseManager::Instance()->GetDatabaseManager()->GetFromFirebase<BossInfor>(take, SingleDataType::BOSS_DATA, "-1");
}

void UISelectPlayModeController::UpdatePlayModeState() {
  PhotonNetworkManager::Instance()->Disconnect();
  const PlayMode mode = MyProgress().GetCurrentPlayMode();
  if (mode == PlayMode::PM_BOSS_MODE) return OnChangeToBossMode();
  for (const Entry& entry : Entries())
    if (entry.mode == mode) return (this->*entry.choose)();
  // A stored mode that has no entry falls back to the campaign.
  OnChangeToCampaignMode();
}

void UISelectPlayModeController::CheckingTutorialGameMode() {
  if (!Hub().m_IsTurnOnTutorial) return;
  for (const Entry& entry : Entries()) ModeOf(entry.mode).IsOpen() ? entry.button->Unlock() : entry.button->Lock();
}

bool UISelectPlayModeController::ChangeTo(PlayMode mode) {
  const std::vector<Entry> entries = Entries();
  // A locked mode is refused before anything changes, so the old page stays. Callers store the new
  // mode only when this returns true.
  if (!ModeOf(mode).IsOpen()) {
    RefuseUntilLevel(ModeOf(mode).opensAfter);
    return false;
  }
  RoomsPort& rooms = RoomsPort::Get(); // before the page that may want them again
  // Modes marked as duels keep the connection to the rooms; for the others it is closed unless it
  // is already offline.
  if (!ModeOf(mode).isDuel && rooms.GetState() != RoomsPort::State::OFFLINE) rooms.Disconnect();
  ButtonPlayCampaign->SetActive(!ModeOf(mode).isOnline); // the campaign's page may hide it again
  for (size_t i = 0; i < entries.size(); ++i) {
    const bool isChosen = entries[i].mode == mode;
    // The chosen button can't be pressed again, so its page isn't set up twice by a second press.
    entries[i].button->Interactable(!isChosen);
    entries[i].page->SetActive(isChosen);
    if (i < ConnectObjects.size()) ConnectObjects[i]->SetActive(isChosen);
  }
  return true;
}

void UISelectPlayModeController::OnChangeToCampaignMode() {
  if (ChangeTo(PlayMode::PM_CAMPAIGN)) Store(PlayMode::PM_CAMPAIGN);
}

void UISelectPlayModeController::OnChangeToEndlessMode() {
  if (!ChangeTo(PlayMode::PM_ENDLESS)) return;
  // Both kinds of endless share one button and page; the setting alone decides which of them is
  // stored.
  Store(Settings::GetInt("key_endlessEditor") != 0 ? PlayMode::PM_ENDLESS_EDITOR : PlayMode::PM_ENDLESS);
}

void UISelectPlayModeController::OnChangeToPvPMode() {
  // Logged before the lock is checked, so a refused choice counts as well.
  AnalyticsManager::LogClickEventPvP();
  if (!ChangeTo(PlayMode::PM_PVP)) return;
  PvPMark->SetActive(false);
  Settings::SetInt("PvPButtonClicked", 1);
  if (Settings::GetInt("OpenedPanelPVPInfo") == 0) {
    _PanelPVPInfo->SetActive(true);
    Settings::SetInt("OpenedPanelPVPInfo", 1);
  }
  Store(PlayMode::PM_PVP);
  // The registration comes up on each visit until the setting is made and the name is no longer
  // "Unnamed".
  if (Settings::GetInt("CreatePvPName") == 0 || MyDuels().m_pvp_name == "Unnamed") {
    UICanvas* registration = PreparePopup(UIID::PVP_REGISTER_NAME);
    if (registration) registration->IsAvoidBackKey = true;
    GUIManager::Instance()->ShowUIPopup(registration, true);
  }
  // Called after Store, so the page's own code runs with this mode already the current one.
  _PanelPvP->Call("SwitchMode");
}

void UISelectPlayModeController::OnChangeToPVPArena() {
  if (!ChangeTo(PlayMode::PM_PVP_ARENA)) return;
  Store(PlayMode::PM_PVP_ARENA);
  _PanelPVPArena->Call("SwitchMode");
}

void UISelectPlayModeController::OnChangeBossEventMode() {
  // Unlike the PvP mark, this one is cleared before the lock is checked, so even a refused press
  // uses it up.
  Settings::SetInt("BossButtonClicked", 1);
  BossMark->SetActive(false);
  if (!ChangeTo(PlayMode::PM_BOSS_EVENT)) return;
  AnalyticsManager::LogClickBossMode();
  Store(PlayMode::PM_BOSS_EVENT);
}

// Opens a menu of its own instead of a page, without passing through ChangeTo.
void UISelectPlayModeController::OnChangeToBossMode() { OpenModeMenu(PlayMode::PM_BOSS_MODE, UIID::POPUP_BOSS); }

void UISelectPlayModeController::SetInteractable(bool isInteractable) {
  for (const Entry& entry : Entries()) entry.button->Interactable(isInteractable);
  for (const Ref<Button>& button : {_ButtonNormalMode, _ButtonHardMode, _ButtonCrazyMode})
    button->IsInteractable = isInteractable;
}

// The difficulties.

void UISelectPlayModeController::UpdateViewByGameMode() {
  OnUpdateGameMode(MyProgress().GetSelectedGameModeByLevel(MyProgress().GetSelectedLevel()));
}

void UISelectPlayModeController::OnUpdateGameMode(GameMode mode) {
  const std::pair<Ref<Button>, const std::vector<Picture>&> buttons[] = {
      {_ButtonNormalMode, _SpriteNormalMode}, {_ButtonHardMode, _SpriteHardMode}, {_ButtonCrazyMode, _SpriteCrazyMode}};
  const int chosen = int(mode);
  const Object* row = _ButtonNormalMode->GetObject()->Parent();
  const double width = row && row->Get<Rect>() ? row->Get<Rect>()->Size().x : 0;
  // In a row 424 wide, a share is (424 - 24) / 4 = 100. With the second chosen, the widths are
  // 100, 200 and 100, the centres 50, 212 and 374, and the last one ends at 424.
  const double share = (width - 2 * kGapBetweenDifficulties) / 4; // the chosen one is twice as wide as the others
  double left = 0;
  for (int i = 0; i < 3; ++i) {
    const auto& [button, pictures] = buttons[i];
    // Picture 1 is for the chosen one, 0 for one that can be chosen, 2 for a locked one. With
    // _modeMaxCurrent 2 and the first chosen, the looks are 1, 0 and 2. Taking the larger number
    // keeps those below the chosen one from looking locked.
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
  // _modeMaxCurrent is the highest difficulty allowed, counted from 1 as the buttons are, while
  // GameMode counts from 0. With 2 allowed, button 3 only warns, and button 2 saves the value 1.
  if (_modeMaxCurrent < mode) return Warning(GameText(924));
  const GameMode chosen = static_cast<GameMode>(mode - 1);
  MyProgress().SetSelectedGameModeByLevel(MyProgress().GetSelectedLevel(), chosen);
  // The buttons aren't redrawn here; that is left to whoever listens to the event.
  EventManager::TriggerEvent("UpdateGameMode");
}

void UISelectPlayModeController::Warning(const std::string& text) {
  // An earlier warning still running would hide the panel too soon: started at 0 it ends at 4.75
  // seconds, which would cut short one started at 3.
  StopRoutines();
  _LabelWarning->Set(UpperCase(text));
  Start(ShowWarning());
}

Routine UISelectPlayModeController::ShowWarning() {
  Object* label = _LabelWarning->GetObject();
  _PanelWarning->SetActive(true);
  _LabelWarning->Tint.a = 0;
  FadeTo(label, 1, 0.25).With(Ease::IN_OUT);
  // The wait includes the 0.25 seconds of fading in, so the text stands in full for 2.5. The panel
  // goes only after the 2 seconds of fading out.
  co_await Seconds(2.75);
  FadeTo(label, 0, 2).With(Ease::IN_OUT);
  co_await Seconds(2);
  _PanelWarning->SetActive(false);
}
