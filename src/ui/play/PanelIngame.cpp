/*
 * Drives the display of a running battle. Created subscribes to the ship's health and to named
 * events, FirstFrame arranges the parts for the play mode, and EachFrame keeps the gold, the super
 * bar and the skill button up to date. Pausing, slow motion and the powers act on the hub, and the
 * buttons follow. IsSlowMode and IsReadyPause are shared by several methods and by routines that
 * finish later, so those routines are stopped or look at the state again before they act.
 */
#include "ui/play/PanelIngame.h"

#include "combat/entities/AIController.h"
#include "combat/entities/CameraController.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "events/UIEarningEventPoint.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/UIPvPWarning.h"
#include "profile/PlayerDevices.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/play/PopupPause.h"

REGISTER(PanelIngame)

namespace {

// At a height of 2160 these give widths of 1440 and 1620.
constexpr double kBackgroundShape = 1440.0 / 2160, kWideBackgroundShape = 1620.0 / 2160; // width / height
constexpr int kAlternativeCore = 4, kAlternativeCoreSkill = 22; // the skill changes what the core's button does

// Where the three buttons around the ship stand from it, if there is room.
constexpr Vec2 kSkillAtShip{0, 2}, kBoomAtShip{1.5, 1.5}, kShieldAtShip{-1.5, 1.5};

// They keep their distance from each other and are seen as a whole: near a side they move over together, near the top
// they stand below the ship.
Vec2 AtShip(Vec2 ship, Vec2 button) {
  const Vec2 middle = Camera::Position(), room = Camera::Size() / 2 - Vec2{0.9, 0.9};
  // The group moves as one, so the outer buttons set the limit. With room.x = 4 the reach is 2.5:
  // a ship 3.5 right of the middle gets its buttons at 1, 2.5 and 4. The clamp needs a reach of at
  // least 0, which means a view at least 4.8 wide.
  const double reach = room.x - kBoomAtShip.x;
  // The skill button stands highest and decides for all three. With room.y = 7 and a ship 5.5
  // above the middle it would be at 7.5, so the group turns over and it lands at 3.5.
  const bool isBelow = ship.y + kSkillAtShip.y > middle.y + room.y;
  return {std::clamp(ship.x, middle.x - reach, middle.x + reach) + button.x, ship.y + (isBelow ? -button.y : button.y)};
}

bool IsDecided() { return Hub().IsLoss() || Hub().IsWon(); }

}

void PanelIngame::Created() {
  Init(false);
  Hub().Level().ShipHealth.Listen(this, &PanelIngame::SetCurrentHpBar);
  EventManager::StartListening("UpdateSkillButton", this, &PanelIngame::UpdateSkillButton);
  EventManager::StartListening("BossWarning", this, &PanelIngame::ShowBossWarningEffect);
  EventManager::StartListening("ActiveDangerousTime", this, &PanelIngame::DangerStarts);
  EventManager::StartListening("DeactiveDangerousTime", this, &PanelIngame::DangerEnds);
  EventManager::StartListening("UpdateArmorBar", this, &PanelIngame::UpdateArmorBar);
  EventManager::StartListening("UpdateEventItem", this, &PanelIngame::UpdateEventItem);
  // The tutorial for the power core belongs to level 1; OnActiveSkill asks for the same level
  // before it hides it.
  if (Hub().GetCurrentLevel() == 1)
    EventManager::StartListening("TurnOffPowerCoreTut", this, &PanelIngame::HidePowerCoreTutorial);
  GUIManager::Instance()->HoldBackkey(false);
}

void PanelIngame::FirstFrame() {
  ShowBlackPanel(false);
  m_HUDInfo->SetActive(false);
  if (Mode().isDuel || Mode().isDemo) m_ButtonPause->SetActive(false);
  if (!Tutorials().IsPassedDemoTutorial()) ShowPauseButton(false);
  // Comes before ArrangeForMode, which writes its own boom amount for the demo. The other way
  // round, that label could be overwritten.
  UpdateSuperBoosterButton();
  ArrangeForMode();
  Start(FitBackground());
  ShowSkillButton(Tutorials().IsShownPowerCoreHelper());
  if (Mode().hasDifficulties) {
    m_UIStartingLevel->SetActive(true);
    m_UIStartingLevel->Setup(Hub().GetCurrentLevel(), Hub().GetCurrentGameMode());
  }
  SetupEvent();
  ActiveAllTool(false);
}

void PanelIngame::ArrangeForMode() {
  ShowDestroyedEnemy(Mode().isEndless);
  if (Mode().isDuel) {
    m_UIHpBar->SetActive(false);
    m_SuperBarImage->SetActive(false);
    // The players' panels take the place below the upper edge.
    uiEventItemAmount->Get<Rect>()->SetAnchoredPosition({-560, -124});
    if (Object* notices = GetObject()->Find("QuestNotices")) notices->Get<Rect>()->SetAnchoredPosition({0, -460});
  }
  if (Mode().isDemo) {
    m_LabelBoomAmount->Set("1");
    // Makes ChangeStateSkillButton return at once, so in the demo it doesn't move the buttons to
    // the ship or back.
    IsHoldingButtonLeftBar = true;
  }
}

Routine PanelIngame::FitBackground() {
  const double height = m_BackgroundImage->Size().y;
  m_BackgroundImage->SetSize({height * kBackgroundShape, height});
  // The narrower width holds until the end of the frame, then the wider one takes over. Both are
  // worked out from the height read at the start.
  co_await EndOfFrame();
  m_BackgroundImage->SetSize({height * kWideBackgroundShape, height});
}

void PanelIngame::SetupEvent() {
  const Season* season = GameEventManager::Instance()->GetOpenSeason();
  // Without an open season the counter is hidden and its picture is left as it is.
  uiEventItemAmount->SetActive(season);
  if (season) m_ImageEventItemImage->SetPicture(SpriteManager::GetItemSprite(season->item));
}

void PanelIngame::EachFrame() {
  // The back key pauses only when no popup is open and the short wait after the last pause is
  // over.
  if (IsReadyPause && !Mode().isDuel && Input::HasKeyBegun("Escape") && !GUIManager::Instance()->GetCurrentPopup())
    OnPause();
  m_LabelGold->Set(MyWallet().GetGold().ToString2());
  const Player* player = Hub().GetPlayer();
  if (m_BoosterMode == 2 && player) m_SuperBarImage->Fill = player->GetCurrentSuperTime() / player->GetMaxSuperTime();
  // ChangeStateSkillButton places all three buttons once; during slow motion the skill button
  // alone is moved after the ship in each frame.
  if (const Fighter* ship = IsSlowMode ? Ship() : nullptr)
    m_ButtonSkill->SetPosition(AtShip(ship->Position(), kSkillAtShip));
}

void PanelIngame::ShowGold(Vec2 from) { FlyCoin(from, m_IconGold); }

void PanelIngame::ShowHUD(bool isShow) {
  m_UIHpBar->SetActive(isShow);
  m_ButtonPause->SetActive(isShow);
  m_NormalBarGroup->SetActive(isShow);
  m_PanelAlienState->SetActive(isShow);
  ShowSkillButton(isShow);
}

void PanelIngame::UpdateBorder() {
  const CameraController* camera = BattleCamera();
  if (!camera) return;
  const auto move = [](Object* border, const Ref<Rect>& edge) {
    // Only x is taken from the edge; the border keeps its own height.
    if (border && edge) border->SetPosition({edge->Position().x, border->Position().y});
  };
  move(camera->LeftBorder(), m_LeftBorder);
  move(camera->RightBorder(), m_RightBorder);
}

void PanelIngame::SetCurrentHpBar(double percentage) { m_UIHpBar->SetCurrentHpBar(percentage); }

void PanelIngame::UpdateArmorBar() {
  if (const Fighter* ship = Ship()) SetCurrentArmorBar(ship->GetArmorProgress());
}

void PanelIngame::ChangeBoosterMode(int mode) {
  m_BoosterMode = mode;
  // Mode 1 always hides the super bar. Mode 2 shows it unless god mode is on, though m_BoosterMode
  // changes in either case.
  if (mode == 1 || !Hub().IsInGodMode()) m_SuperBarGroup->SetActive(mode != 1);
}

void PanelIngame::UpdateUltimate(int mainShipID, int rank) {
  m_UIUltimateCharge->SetActive(GameData::IsGoodRankToUseUltimate(rank));
  m_UIUltimateCharge->Setup(mainShipID);
}

void PanelIngame::ActiveShieldTime(bool isActive) {
  // The owner is looked up anew at each start, before the shield display is switched on. Switching
  // off needs none.
  if (isActive) m_ShieldTime->SetOwner(AIController::Instance()->FindingPlayer());
  m_ShieldTime->SetActiveShieldTime(isActive);
}

void PanelIngame::SetSkillCooldownTime(double share) {
  m_SkillCooldownButtonImage->Fill = share;
  m_SkillCooldownButtonImage->SetActive(share > 0);
}

void PanelIngame::UpdateEventItem() {
  uiEventItemAmount->SetTrigger("Ping");
  textEventItemAmount->Set(std::to_string(MyWallet().GetInStageEventItemEarn()));
}

void PanelIngame::SetEventEarningPoint(int amount, Vec2 position) {
  const Object* effect = m_EffectEarningEventPointPrefab.Make(position);
  if (UIEarningEventPoint* point = effect ? effect->Get<UIEarningEventPoint>() : nullptr) point->Setup(amount);
}

void PanelIngame::ShowPauseButton(bool isShow) {
  // The request can only hide the button for sure; showing it also takes a mode that isn't a duel
  // and a passed demo tutorial. The back key gets the same answer through SetReadyPause.
  const bool isShown = isShow && !Mode().isDuel && Tutorials().IsPassedDemoTutorial();
  m_ButtonPause->SetActive(isShown);
  SetReadyPause(isShown);
}

// Not at once: the press of the back key that closed the pause must not open it again.
void PanelIngame::SetReadyPause(bool isReady) {
  // A wait still running from an earlier call would set IsReadyPause after all. If the pause is
  // allowed at 0 s and forbidden at 0.1 s, the old routine would allow it again at 0.2 s.
  m_GettingReady.Stop();
  if (isReady) {
    m_GettingReady = Start(BecomeReady());
  } else {
    IsReadyPause = false;
  }
}

Routine PanelIngame::BecomeReady() {
  co_await Seconds(0.2);
  IsReadyPause = true;
}

void PanelIngame::OnPause() {
  // The button, the back key and AppPaused all end up here, so a second call during a pause does
  // nothing.
  if (Hub().IsPauseGame() || !Hub().IsGoodToPause()) return;
  SoundManager::PlayButtonClick();
  Hub().NormalUp();
  Hub().SetPauseGame(true);
  SetReadyPause(false);
  const bool isPlain = Mode().isEndless || Mode().IsOnLoan();
  GUIManager* root = GUIManager::Instance();
  // Either popup is fetched as a PopupPauseEndless, so Setup is called the same way for both.
  auto* pause = root->Get<PopupPauseEndless>(isPlain ? UIID::PAUSE_ENDLESS : UIID::PAUSE);
  if (pause) pause->Setup();
  root->ShowUIPopup(pause, true);
}

void PanelIngame::AppPaused(bool isPaused) {
  // Asks what OnPause asks as well, because slow mode is switched on first and would stay on if
  // the pause were then refused.
  if (!isPaused || Mode().isDuel || Mode().isDemo || Hub().IsPauseGame() || !Hub().IsGoodToPause()) return;
  ActiveSlowMode(true);
  OnPause();
}

void PanelIngame::ShowPanelWaitStage(bool isOn) {
  GUIManager* root = GUIManager::Instance();
  isOn ? root->ShowUIPopup(UIID::PANEL_COOP, false) : root->HideUIPopup(UIID::PANEL_COOP, true);
}

void PanelIngame::ShowSkillButton(bool isShow) {
  // A decided battle or god mode outweighs the request, so callers can ask for the button without
  // checking either.
  m_ButtonSkill->SetActive(isShow && !IsDecided() && !Hub().IsInGodMode());
}

void PanelIngame::ShowPvPQuitButton(bool isShow) { m_ButtonConfirmQuit->SetActive(isShow && !IsDecided()); }

void PanelIngame::ShowSuperPreBooster(bool isShow) {
  m_ButtonSuperShield->SetActive(isShow);
  m_ButtonSuperBoom->SetActive(isShow);
  // Both buttons were just switched on; this hides the ones with nothing left, so it has to come
  // last.
  if (isShow) UpdateSuperBoosterButton();
}

void PanelIngame::UpdateSuperBoosterButton() {
  const auto& carried = ProfileManager::Instance()->GetUsingSuperPreBooster();
  const auto update = [&carried](SuperPreBoosterType type, Object& button, Text& label) {
    // A booster that isn't in the map counts as 0, the same as one that is used up.
    const auto found = carried.find(type);
    const int amount = found == carried.end() ? 0 : found->second;
    button.SetActive(amount != 0);
    if (amount != 0) label.Set(std::to_string(amount));
  };
  update(SuperPreBoosterType::SUPER_SHIELD, *m_ButtonSuperShield, *m_LabelShieldAmount);
  update(SuperPreBoosterType::SUPER_BOOM, *m_ButtonSuperBoom, *m_LabelBoomAmount);
}

void PanelIngame::Spend(SuperPreBoosterType type) {
  MyWallet().UseSuperBooster(type, 1);
  MyWallet().ConsumeSuperBooster(type, 1);
  UpdateSuperBoosterButton();
}

// A power works in full light and at full speed, although the finger is up.
void PanelIngame::RunOn() {
  // Comes before the check for a ship, so time runs normally again even when there is none.
  Hub().NormalUp();
  Fighter* ship = Ship();
  if (!ship) return;
  ship->HoldSlowMode();
  ship->SetActiveControll(true);
}

void PanelIngame::OnActiveSuperShield() {
  // While a shield is up the press ends here and costs no booster.
  if (const Fighter* ship = Ship(); !ship || ship->IsShielded()) return;
  Hub().ActiveSuperShield(5);
  RunOn();
  Spend(SuperPreBoosterType::SUPER_SHIELD);
}

void PanelIngame::OnActiveSuperBoom() {
  Hub().ActiveSuperBoom();
  // The demo leaves before Spend, so its boom isn't taken from the wallet. The call also ends the
  // pause in which the tutorial waited for this press.
  if (Mode().isDemo) return TriggerTurorialBoomActive(false);
  RunOn();
  Spend(SuperPreBoosterType::SUPER_BOOM);
}

void PanelIngame::TriggerTurorialBoomActive(bool isTrigger) {
  if (!Mode().isDemo) return;
  // With true the battle stands still while the hand points at the boom button; pressing that
  // button calls this again with false.
  Hub().SetPauseGame(isTrigger);
  m_ButtonSuperBoom->SetActive(isTrigger);
  isTrigger ? m_UITutorialHand->Active(m_ButtonSuperBoom.Get()) : m_UITutorialHand->Deactive();
}

void PanelIngame::OnActiveSkill() {
  Hub().ActiveSkill();
  RunOn();
  if (Hub().GetCurrentLevel() == 1) HidePowerCoreTutorial();
}

void PanelIngame::UpdateSkillButton() {
  const Fighter* ship = Ship(); // which may fly a core that it has found
  // The ship in battle comes first, and the player's own equipment is used only when there is no
  // ship.
  const int id = ship ? ship->GetUsingPartID(PartType::COREPOWER) : MyMachines().GetUsingPartID(PartType::COREPOWER);
  std::string name = "btn-skill-core-" + std::to_string(id);
  // Core 3 gives "btn-skill-core-3". Core 4 has two pictures: "btn-skill-core-4-2" with the skill
  // active, "btn-skill-core-4-1" without.
  if (id == kAlternativeCore) name += MyDevices().GetActiveSkillByID(kAlternativeCoreSkill) ? "-2" : "-1";
  m_SkillButtonImage->SetPicture(Picture(name));
}

void PanelIngame::ActiveSlowMode(bool isActive) {
  // A duel has no slow motion; lifting the finger only brings up the button for quitting.
  if (Mode().isDuel) return ShowPvPQuitButton(isActive);
  // Only the way into slow motion is barred after the decision. The way out stays open, so normal
  // speed can still come back.
  if (isActive && Hub().Level().IsDecided) return; // nobody needs the time any more
  IsSlowMode = isActive;
  ShowBlackPanel(isActive && !Hub().IsInGodMode());
  if (isActive) {
    if (const Fighter* ship = Ship()) ChangeStateSkillButton(true, ship->Position());
    Hub().SlowDown();
  } else {
    Start(BringButtonsBack());
    Hub().NormalUp();
  }
}

Routine PanelIngame::BringButtonsBack() {
  co_await Seconds(0.1);
  // Slow motion may have started again during the wait. With a finger down for only 0.05 s the
  // buttons then stay at the ship instead of jumping away.
  if (!IsSlowMode) ChangeStateSkillButton(false, {});
}

void PanelIngame::ChangeStateSkillButton(bool isShow, Vec2 position) {
  if (IsHoldingButtonLeftBar) return;
  // After a loss the buttons go to their resting places even when they are asked to the ship.
  const bool isAtShip = isShow && !Hub().IsLoss();
  const auto place = [&](Object& button, Vec2 besideShip, const Rect& rest) {
    button.SetPosition(isAtShip ? AtShip(position, besideShip) : rest.Position());
    if (auto* overFight = button.Get<UIButtonOverFight>()) overFight->SetResting(!isAtShip);
  };
  place(*m_ButtonSkill, kSkillAtShip, *m_ButtonSkillLeftPosition);
  place(*m_ButtonSuperBoom, kBoomAtShip, *m_ButtonBoomLeftPosition);
  place(*m_ButtonSuperShield, kShieldAtShip, *m_ButtonShieldLeftPosition);
}

void PanelIngame::OnConfirmQuit() { GUIManager::Instance()->ShowUIPopup(UIID::PVP_CONFIRM_QUIT, true); }

void PanelIngame::OnWin() { Hub().Win(); }

void PanelIngame::ShowBossWarningEffect() {
  // The event can arrive in a level without a boss; then neither sound nor picture starts.
  if (!Hub().IsHasBoss()) return;
  SoundManager::WarningBoss();
  SoundManager::PlayBossBG();
  ShowBossWarning(3);
}

void PanelIngame::ShowWarning() {
  Log::Info("Show boss warning!!!");
  ShowBossWarning(1);
}

void PanelIngame::ShowBossWarning(double seconds) {
  // The effect is made at the first warning and used again for later ones. English gets the
  // picture with text, other languages the one without.
  if (!m_BossWarningEffect) {
    const bool hasText = Hub().GetCurrentLanguage() == LANGUAGE_ID::EN;
    const Object* effect = (hasText ? m_BossWarningPrefab : m_BossWarningPrefabNoText).Make(GetObject());
    m_BossWarningEffect = effect ? effect->Get<Animator>() : nullptr;
    // Leaves before the timer is set, so its callback doesn't run without an effect.
    if (!m_BossWarningEffect) return;
  }
  // Set for each warning, because the camera may have moved since the last one.
  m_BossWarningEffect->SetPosition(Camera::Position() + Vec2{0, 3});
  m_BossWarningEffect->SetActive(true);
  m_BossWarningEffect->Play("start");
  m_BossWarningEffect->Queue("idle", true);
  // The timer of an earlier warning would hide this one too soon: with one of 3 s at 0 s and
  // another at 2 s, the second would vanish after 1 s.
  Cancel(m_WarningTimer);
  m_WarningTimer = After(seconds, [this] { m_BossWarningEffect->SetActive(false); });
}

void PanelIngame::TurnOnPvPWarning(bool isWin) {
  m_UIPvPWarning->SetActive(!IsDecided());
  m_UIPvPWarning->Setup(isWin);
}

void PanelIngame::TurnOffPvPWarning() { m_UIPvPWarning->SetActive(false); }

void PanelIngame::ShowLose() {
  // Only a defeat takes the super boosters away here; ShowWin goes straight to ShowEnd.
  ShowSuperPreBooster(false);
  ShowEnd(m_DefeatEffect);
}

void PanelIngame::ShowEnd(const Ref<Animator>& banner) {
  TurnOffPvPWarning();
  // Hiding a banner later doesn't lift this dark panel; that takes its own call to ShowBlackPanel.
  ShowBlackPanel(true);
  ShowSkillButton(false);
  banner->SetActive(true);
  banner->SetTrigger("Appear");
}
