/*
 * Draws the small pieces of the battle screen and starts their animations. Hit points, armour,
 * boosters and the state of the ultimate are pushed in through setters, while the charge, the
 * shield's place, the kill count and the event's earnings are read anew in each frame. Code that
 * needs the ship asks for it through Ship() at every use and copes with null, so no widget here
 * holds on to a ship between frames.
 */
#include "ui/play/PanelIngameWidgets.h"

#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "combat/player/SatellitePart.h"
#include "combat/weapons/Bullet.h"
#include "core/SpriteManager.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Tween.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/Widgets.h"
#include "ui/play/MissionRow.h"
#include "ui/play/PanelIngame.h"

REGISTER(UIHpBar)
REGISTER(UIArmorBar)
REGISTER(UIIngameBooster)
REGISTER(UIIngameMainShipUltimate)
REGISTER(UIShieldTime)
REGISTER(UIButtonOverFight)
REGISTER(UIStartingLevel)
REGISTER(UIWinText)
REGISTER(UIDefeateText)
REGISTER(UIDestroyedEnemy)
REGISTER(UIInstageEarningShocks)
REGISTER(UIButtonSuperBooster)

namespace {

SatellitePart* Satellites() {
  const Fighter* ship = Ship();
  return ship ? ship->GetInChildren<SatellitePart>() : nullptr;
}

// Shows a new player how to steer, until he has or the flight is over.
class UISteerHint : public Component {
 public:
  FIELDS(Component)
  void FirstFrame() override {
    // Only a player who has passed no level yet, and who is flying level 1, gets to see the hint.
    if (MyProgress().GetLevelPass() > 0 || Hub().GetCurrentLevel() != 1) SetActive(false);
  }
  void EachFrame() override {
    const Fighter* ship = Ship();
    if (!ship) return;
    const double x = ship->Position().x;
    // Adds up sideways movement in both directions, so going from 0 to 1 and back counts as 2.
    // m_LastX begins at 0, so the first frame with a ship also adds its distance from there.
    m_Way += std::abs(x - std::exchange(m_LastX, x));
    if (m_Way > 3 || !Hub().IsGoodToPause()) SetActive(false);
  }

 private:
  double m_Way = 0, m_LastX = 0;
};
REGISTER(UISteerHint)

// Two beats: it comes with the first, and goes on with the second for as long as it is shown.
void PlayBanner(const Ref<Animator>& banner, const std::string& name) {
  banner->Play(name + "1");
  banner->Queue(name + "2", true);
}

}

void UIHpBar::SetCurrentHpBar(double percentage) {
  const Color colors[] = {m_Color5, m_Color4, m_Color3, m_Color2, m_Color1};
  // Each band spans 25 points between two neighbouring colours. At 60 the band is ceil(2.4) - 1 =
  // 2 and the share (60 - 50) / 25 = 0.4, so the colour lies 0.4 of the way from m_Color3 to
  // m_Color2. At 100 the band is 3, which keeps band + 1 inside the array.
  const int band = percentage > 25 && percentage <= 100 ? int(std::ceil(percentage / 25)) - 1 : 0;
  const float share = float(std::clamp((percentage - band * 25) / 25, 0.0, 1.0));
  const Color low = colors[band], high = colors[band + 1];
  const Color color{std::lerp(low.r, high.r, share), std::lerp(low.g, high.g, share), std::lerp(low.b, high.b, share),
                    std::lerp(low.a, high.a, share)};
  m_Background->Tint = color;
  m_ProgresBar->Tint = color;
  m_ProgresBar->Fill = percentage / 100;
}

void UIArmorBar::SetProgress(double share) { m_ArmorBar->SetProgress(share); }

void UIIngameBooster::Setup(int maxBooster) {
  // Only the tiles that are still lacking are made, so a repeated call is harmless and a smaller
  // number removes none. Giving up when no tile can be made keeps the loop from running forever.
  while (int(m_UIBoosterTiles.size()) < maxBooster) {
    Object* tile = m_UIBoosterTilePrefab.Make(m_Parent.Get());
    if (!tile) return;
    tile->SetActive(false);
    m_UIBoosterTiles.emplace_back(tile->Get<Animator>());
  }
}

void UIIngameBooster::UpdateBoosterBar(int booster) {
  const Fighter* ship = Ship();
  // Without a ship the previous number equals the new one, so nothing blinks.
  const int previous = ship ? ship->GetPreviousBooster() : booster;
  for (int i = 0; i < int(m_UIBoosterTiles.size()); ++i) {
    m_UIBoosterTiles[i]->SetActive(i < booster);
    if (i < booster) m_UIBoosterTiles[i]->SetTrigger("FadeOut");
  }
  if (previous >= booster || m_UIBoosterTiles.empty()) return;
  // The clamp keeps the index inside the list: 7 boosters on 5 tiles blink the last tile, index 4.
  const int newest = std::clamp(booster, 1, int(m_UIBoosterTiles.size())) - 1;
  Start(Blink(m_UIBoosterTiles[newest]));
}

Routine UIIngameBooster::Blink(Ref<Animator> tile) {
  tile->SetTrigger("Blink");
  // Ends after 1.5 seconds, or earlier when a later update has hidden the tile.
  for (double elapsed = Time::Delta; elapsed < 1.5 && tile->IsActive(); elapsed += Time::Delta) co_await EndOfFrame();
  tile->SetTrigger("FadeOut");
}

void UIIngameMainShipUltimate::Setup(int id) {
  if (const Picture satellite = SpriteManager::GetSatelliteSprite(id)) m_ImageSkill->SetPicture(satellite);
}

void UIIngameMainShipUltimate::SetCurrentState(SatelliteState state) {
  m_SatelliteState = state;
  m_ImageActive->SetActive(state == SatelliteState::FULL_CHARGE);
}

void UIIngameMainShipUltimate::ActiveUltimate() {
  Fighter* ship = Ship();
  if (m_SatelliteState != SatelliteState::FULL_CHARGE || !ship || !Hub().IsGoodToPause()) return;
  ship->ActiveUltimate();
  // EachFrame fills the bottle only while charging, so it has to be emptied here. The state itself
  // is not touched and changes through SetCurrentState.
  UpdateChargeBottle(0);
}

void UIIngameMainShipUltimate::EachFrame() {
  if (m_SatelliteState != SatelliteState::CHARGING) return;
  if (const SatellitePart* satellites = Satellites()) UpdateChargeBottle(satellites->GetChargingProgress());
}

void UIShieldTime::EachFrame() {
  if (m_Owner) SetPosition(m_Owner->Position());
}

void UIButtonOverFight::TriggerStayed(Trigger& other) {
  const Bullet* shot = other.Get<Bullet>();
  // Anything that is not a bullet counts as covering, and of the bullets only those aimed at the
  // main fighter. Every contact starts the 0.2 seconds afresh, so short gaps between contacts
  // don't make the button flicker.
  if (!shot || shot->GetTargetType() == IngameType::MAIN_FIGHTER) m_CoveringTime = 0.2;
}

void UIButtonOverFight::EachFrame() {
  m_CoveringTime -= Time::Delta;
  // Full when the button is not resting, otherwise 0.35 over something and 0.6 over nothing. The
  // alpha moves by at most 5 per second, so going from 1 to 0.6 takes 0.08 seconds.
  const double wish = !m_IsResting ? 1 : m_CoveringTime > 0 ? 0.35 : 0.6, step = 5 * Time::RealDelta;
  m_Alpha += std::clamp(wish - m_Alpha, -step, step);
  SetAlpha(*GetObject(), m_Alpha);
}

void UIStartingLevel::Setup(int level, GameMode mode) {
  m_TextLevel->Set(GameText(86) + " " + std::to_string(level));
  ShowDifficulty(*m_TextMode, mode);
}

void UIWinText::OnPlayStartAnim() {
  if (const PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) PlayBanner(panel->m_WinEffect, "victory");
}

void UIDefeateText::OnPlayStartAnim() {
  if (const PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) PlayBanner(panel->m_DefeatEffect, "defeat");
}

void UIDestroyedEnemy::EachFrame() {
  m_LabelDestroyed->Set(std::to_string(MyProgress().GetLastDestroyedEnemyEndlessMode()));
}

void UIInstageEarningShocks::FirstFrame() {
  if (!GameEventManager::Instance()->IsInChristmasEvent() || !Tutorials().IsGoodToUnlockChristmasEvent())
    SetActive(false);
  // Read once at the start, unlike the amount, which is refreshed in every frame.
  imgDouble->SetActive(MyWallet().IsDoubleChristmasEventItem());
}

void UIInstageEarningShocks::EachFrame() { textAmount->Set(std::to_string(Hub().GetInstageNoelShocks())); }
