/*
 * Prepares a level before its start: the missions, difficulty, machines and boosters to take
 * along. Setup fills the whole popup from the profile and the current mode, and runs again on the
 * "Resetup" event. The player's choices are written to the profile first and then read back by the
 * matching Load or Update method, so the display follows the record. Ranks, level and difficulty
 * are kept in members that later steps rely on, which makes the order of calls in Setup matter.
 */
#include "ui/play/PopupMapDetails.h"

#include <sstream>

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "ui/base/Deadline.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UICompanions.h"
#include "ui/menus/UIPreBooster.h"
#include "ui/play/PopupBuyPrebooster.h"

REGISTER(PopupMapDetails)

namespace {

constexpr int kGlowRank = 3; // from here on a machine shines

}

void PopupMapDetails::Created() {
  Init(false);
  EventManager::StartListening("Resetup", this, &PopupMapDetails::Setup);
  // Both kinds of booster share this event, so a purchase of either refreshes both rows.
  EventManager::StartListening("UpdatePreBooster", this, &PopupMapDetails::UpdatePreBooster);
  EventManager::StartListening("UpdatePreBooster", this, &PopupMapDetails::UpdateSuperPrebooster);
  EventManager::StartListening("PlayLevel", this, &PopupMapDetails::OnPlayLevel);
  // Another popup opening may cover this one, and the glow then has to go out.
  EventManager::StartListening("PopupOpen", this, &PopupMapDetails::UpdateEffect);
  // The index is captured by value, since each button must keep its own after the loop has moved
  // on.
  for (int i = 0; i < int(m_ButtonPreBoosters.size()); ++i)
    m_ButtonPreBoosters[size_t(i)]->AddListener([this, i] { TogglePreBooster(i); });
  for (int i = 0; i < int(m_ButtonAddPreBoosters.size()); ++i)
    m_ButtonAddPreBoosters[size_t(i)]->AddListener([this, i] { AddPreBooster(i); });
}

void PopupMapDetails::OnStartOpen() {
  UICanvas::OnStartOpen();
  // Stays up while the popup is opening; OnOpened takes it away.
  _Blocker->SetActive(true);
}

void PopupMapDetails::OnOpened() {
  _Blocker->SetActive(false);
  UpdateEffect();
}

void PopupMapDetails::Setup() {
  EventManager::TriggerEvent("HideCrossAds");
  if (Hub().GetScenename().find("MainMenu") == std::string::npos) GUIManager::Instance()->ShowPanelMainButtons(true);
  // Goes back to the permanent machines, in the order main ship, wingman, shield; the list must
  // hold at least these three. This comes before LoadShips, which shows the parts in use.
  const std::vector<int>& kept = Profile().GetPernamentSelectionParts();
  ProfileManager::Instance()->SelectMainPart(kept[0]);
  ProfileManager::Instance()->SelectSubPart(kept[1]);
  ProfileManager::Instance()->SelectShieldPart(kept[2]);

  IsPlay = false;
  _IndexLevelCurrent = Profile().GetSelectedLevel();
  LoadShips();
  // Sets _GameModeCurrent, which LoadModes needs further down to mark the right tab.
  LoadMissions();
  UpdatePreBooster();
  UpdateSuperPrebooster();
  // A description still fading from an earlier choice would otherwise go on changing the alpha and
  // then hide the label.
  m_InfoRoutine.Stop();
  m_LabelPreBoosterInfo->Set(GameText(121));
  m_LabelPreBoosterInfo->Tint.a = 1;
  m_LabelPreBoosterInfo->SetActive(true);

  const ModeInfo& mode = Mode();
  const Season* season = SeasonOf(Profile().GetCurrentPlayMode());
  const bool isRunning = season && season == GameEventManager::Instance()->GetRunningSeason();
  // Only a season that was running at Setup can close the popup by ending. Once IsPlay is set, its
  // end no longer matters.
  CloseWhenOver(*this, [this, season, isRunning] { // before it has taken a ticket
    return isRunning && !IsPlay && season != GameEventManager::Instance()->GetRunningSeason();
  });
  m_LabelTitle->Set(mode.Title());
  ShowModePanels(m_ModePanels);
  buttonDoubleGold->SetActive(mode.hasBoosters);
  buttonMagnet->SetActive(mode.hasBoosters);
  SetActiveLifeCostPanel(mode.isPaidAtStart);
  m_TextLifeCost->Set("-" + std::to_string(mode.lifeCost));
  LoadModes();
  LoadAlienMissions();
  UpdateBossBonus();
  ShowBoss();
}

void PopupMapDetails::ShowBoss() {
  const auto& match = Hub().GetBossMatchInfo();
  if (!match) return;
  m_LabelBossWorld->Set(std::to_string(match->world));
  ShowDifficulty(*m_LabelBossMode, match->mode);
  if (const size_t icon = size_t(match->mode); icon < _SpriteBossModeIcons.size())
    m_ImageBossModeIcon->SetPicture(_SpriteBossModeIcons[icon]);
}

void PopupMapDetails::SetActiveLifeCostPanel(bool isActive) {
  // Whoever has unlimited lives sees no cost, even in a mode that takes lives at the start.
  _PanelLifeCost->SetActive(isActive && !Profile().IsGoodToUnlimitedLife());
}

// Each difficulty opens with the first star on the one before it.
void PopupMapDetails::LoadModes() {
  const auto stars = Profile().GetStarProgressByLevel(_IndexLevelCurrent);
  // Stars of 2 on normal and 0 on hard give 2: normal and hard are open, crazy is locked.
  _modeMaxCurrent = stars[1] > 0 ? 3 : stars[0] > 0 ? 2 : 1;
  _ButtonHardModeLock->SetActive(_modeMaxCurrent < 2);
  _ButtonCrazyModeLock->SetActive(_modeMaxCurrent < 3);
  const Ref<Button> tabs[] = {_ButtonNormalMode, _ButtonHardMode, _ButtonCrazyMode};
  for (int mode = 0; mode < 3; ++mode) {
    // The current tab can't be pressed again, and locked ones can't be pressed at all.
    tabs[mode]->IsInteractable = mode < _modeMaxCurrent && mode != int(_GameModeCurrent);
    if (Image* image = tabs[mode]->Get<Image>())
      image->SetPicture(Picture(mode == int(_GameModeCurrent) ? "tab-on" : "tab-off"));
  }
}

void PopupMapDetails::SelectMode(GameMode mode) {
  if (int(mode) >= _modeMaxCurrent) return;
  // LoadMissions reads this choice back into _GameModeCurrent, and LoadModes draws the tabs from
  // that, so the three steps must keep their order.
  Profile().SetSelectedGameModeByLevel(_IndexLevelCurrent, mode);
  LoadMissions();
  LoadModes();
}

void PopupMapDetails::OnSelectLockedMode() { SayModeIsLocked(); }

void PopupMapDetails::LoadMissions() {
  const int level = Profile().GetSelectedLevel();
  _GameModeCurrent = Profile().GetSelectedGameModeByLevel(level);
  ShowCampaignMissions(m_Missions, level, _GameModeCurrent);
}

void PopupMapDetails::LoadAlienMissions() {
  const int level = Profile().GetSelectedLevelAlien();
  const auto& levels = Profile().GetAlienLevelDic();
  const auto found = levels.find(std::to_string(level));
  // A level without an entry counts as having no stars.
  const int stars = found == levels.end() ? 0 : found->second;
  // Row i is marked as done when i is below the stars, so 2 stars mark the first two rows. The
  // catalogue counts both level and difficulty from 1, hence the added ones.
  for (int i = 0; i < int(m_AlienMissions.size()); ++i)
    m_AlienMissions[size_t(i)]->Show(
        i < stars, Catalogue().GetAlienRewardPointByLevel(level + 1, static_cast<AlienDifficultLevel>(i + 1)));
}

void PopupMapDetails::UpdateBossBonus() {
  constexpr const char* kBonuses[] = {GameData::boss1, GameData::boss2, GameData::boss3, GameData::boss4,
                                      GameData::boss5};
  const int level = Profile().GetSelectedLevelAlien(), difficulty = int(Hub().GetDifficultLevel());
  if (difficulty < 1 || difficulty > 3) return;
  // Every third level has a boss: 2, 5, 8, 11 and 14 map to the five entries 0 to 4. Level 17
  // would be entry 5 and shows no bonus.
  const bool hasBoss = level % 3 == 2 && level / 3 < int(std::size(kBonuses));
  m_BossBonus->SetActive(hasBoss);
  if (!hasBoss) return;
  std::istringstream bonuses(kBonuses[level / 3]);
  std::string bonus;
  // Each pass overwrites the last, so difficulty 2 leaves the second of the comma-separated
  // values.
  for (int i = 0; i < difficulty; ++i) std::getline(bonuses, bonus, ',');
  m_TextBossBonus->Set(bonus);
}

// The machines in use.

Image* PopupMapDetails::GetMainShipImage(int id) const {
  const std::string name = "UIMainShip_" + std::to_string(id);
  for (const Ref<Image>& image : m_MainShips)
    if (image->Name() == name) return image.Get();
  // A ship without a picture of its own falls back to the first one, or to null if there are none.
  return m_MainShips.empty() ? nullptr : m_MainShips.front().Get();
}

void PopupMapDetails::LoadShips() {
  const int ship = Profile().GetUsingPartID(PartType::MAIN), wingman = Profile().GetUsingPartID(PartType::SUB);
  mainShipRank = Profile().GetMachineRankByID(ship, PartType::MAIN);
  subShipRank = Profile().GetMachineRankByID(wingman, PartType::SUB);
  Image* shown = GetMainShipImage(ship);
  for (const Ref<Image>& image : m_MainShips) image->SetActive(image.Get() == shown);
  for (const Ref<Object>& tail : m_Tails) tail->SetActive(tail->Name() == "Tail Particle_" + std::to_string(ship));
  if (shown) {
    // A new look every ten levels, up to the fifth: level 27 gives stage 3, level 40 and above
    // stage 5.
    const int stage = std::min(Profile().GetPartLevelByID(ship, PartType::MAIN) / 10 + 1, 5);
    shown->SetPicture(SpriteManager::GetMachineSprite(ship, mainShipRank, stage, PartType::MAIN));
  }
  // Ranks above 2 share a sprite, so wingman 3 at rank 4 uses "sub_3_2".
  const std::string sprite = "sub_" + std::to_string(wingman) + "_" + std::to_string(std::min(subShipRank, 2));
  for (const Ref<Image>& image : m_SubShip) image->SetPicture(Hub().GetUISubShipSprite(sprite));
  m_Companions->Show(ship);
  m_ShieldAura->Tint = GameData::GetAuraItemColor(Profile().GetUsingPartID(PartType::COREPOWER)).WithAlpha(0.4f);
  // Has to follow the reading of both ranks, which decide who glows.
  UpdateEffect();
  _ButtonSelect->SetActive(Tutorials().IsShowPartItemHelper());
}

void PopupMapDetails::UpdateEffect() {
  // The glow shows only while this is the current popup, so it is checked again when the popup has
  // opened, when the ships are loaded and when another popup opens.
  const bool isOnTop = GUIManager::Instance()->GetCurrentPopup() == this;
  ssEffectMainShip->SetActive(isOnTop && mainShipRank >= kGlowRank);
  ssEffectSubShip1->SetActive(isOnTop && subShipRank >= kGlowRank);
  ssEffectSubShip2->SetActive(isOnTop && subShipRank >= kGlowRank);
}

void PopupMapDetails::ClearBullet() {
  for (const Ref<Image>& image : m_MainShips) image->GetObject()->Call("ClearBullet");
}

void PopupMapDetails::OnReselect() {
  SoundManager::PlayButtonClick();
  ClearBullet();
  OpenPopup(UIID::RESELECT);
}

// Boosters to take along. The choice stays in the record; the level's start takes them from the stock.

void PopupMapDetails::UpdatePreBooster() {
  for (int i = 0; i < int(m_ButtonPreBoosters.size()); ++i) {
    const int stock = Profile().GetTotalPreBooster(i);
    // Drops the choice of a booster that has run out, so the record doesn't keep one that can't be
    // taken along.
    if (stock < 1) Profile().UsePreBooster(i, false);
    m_ButtonPreBoosters[size_t(i)]->IsInteractable = stock > 0;
    // The opposite of the line above: more can be added only when none are left.
    if (i < int(m_ButtonAddPreBoosters.size())) m_ButtonAddPreBoosters[size_t(i)]->IsInteractable = stock < 1;
    auto* slot = m_ButtonPreBoosters[size_t(i)]->GetInParents<UIPreBooster>();
    if (!slot) continue;
    // -1 is out of stock, 0 available and 1 chosen.
    slot->SetState(stock < 1 ? -1 : Profile().IsUsingPreBooster(i) ? 1 : 0);
    slot->SetAmount(stock);
  }
}

void PopupMapDetails::TogglePreBooster(int index) { ChoosePreBooster(index, !Profile().IsUsingPreBooster(index)); }

void PopupMapDetails::ChoosePreBooster(int index, bool isUsing) {
  SoundManager::PlayButtonClick();
  Profile().UsePreBooster(index, isUsing);
  UpdatePreBooster();
  if (!isUsing) return;
  // Two routines at once would both write the label's alpha, so the old one ends first. Dropping a
  // booster shows no description.
  m_InfoRoutine.Stop();
  m_InfoRoutine = Start(ShowPreBoosterInfo(index));
}

void PopupMapDetails::AddPreBooster(int index) {
  SoundManager::PlayButtonClick();
  PopupBuyPrebooster::Open(index);
}

Routine PopupMapDetails::ShowPreBoosterInfo(int index) {
  const PreBoosterPackageInfo* info = Catalogue().GetPreBoosterPackagedInfo(static_cast<PreBoosterType>(index));
  m_LabelPreBoosterInfo->Set(info ? info->GetDescription() : "");
  m_LabelPreBoosterInfo->SetActive(true);
  struct {
    double seconds, from, to;
  } const fades[] = {{0.25, 0, 1}, {2.5, 1, 1}, {2, 1, 0}};
  for (const auto& fade : fades)
    for (double time = 0; time < fade.seconds; time += Time::RealDelta) {
      // Eases the start and end of each fade. A quarter of the way through, x = 0.25 gives about
      // 0.16, so a fade-out still stands at 0.84.
      const double x = time / fade.seconds, eased = x * x * (3 - 2 * x);
      m_LabelPreBoosterInfo->Tint.a = float(fade.from + (fade.to - fade.from) * eased);
      co_await EndOfFrame();
    }
  m_LabelPreBoosterInfo->SetActive(false);
}

void PopupMapDetails::UpdateSuperPrebooster() {
  Profile().ClearTempSuperBooster();
  constexpr SuperPreBoosterType kTypes[] = {SuperPreBoosterType::SUPER_SHIELD, SuperPreBoosterType::SUPER_BOOM};
  for (size_t i = 0; i < std::min(m_UISuperBoosters.size(), std::size(kTypes)); ++i) {
    // A negative count is treated as none.
    const int stock = std::max(0, Profile().GetTempSuperPreBooster(kTypes[i]));
    m_UISuperBoosters[i]->Setup(kTypes[i], stock);
    // As many as the stock and the carrying limit allow: a stock of 5 with a limit of 2 sets 2 in
    // use.
    m_UISuperBoosters[i]->SetUsing(std::min(stock, Profile().GetMaxCarriableSuperBooster(kTypes[i])));
    m_UISuperBoosters[i]->UpdateActiveState();
  }
}
