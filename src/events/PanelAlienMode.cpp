/*
 * Draws the alien map and lets the player pick a level and the number of stars to fight for.
 * Opening the panel switches the profile to the alien play mode, builds the nodes and marks the
 * selected one. The selected level in the profile links the classes: a tap on an open node stores
 * it, the event "UpdateMap" makes the panel move its mark, and the difficulty tabs read it to know
 * which of them are open.
 */
#include "events/PanelAlienMode.h"

#include "core/EventManager.h"
#include "data/LevelRecords.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/play/MissionRow.h"
#include "ui/play/PopupMapDetails.h"

REGISTER(PanelAlienMode)
REGISTER(UILevelAlienInfo)
REGISTER(UISelectAlienCampaignDif)

namespace {

constexpr int kLevels = 15, kMostStars = 3;
constexpr double kStep = 230, kSwing = 260, kMargin = 260; // of the way up the map

// A level without a record counts as 0 stars.
int StarsOf(int level) {
  const auto& levels = Profile().GetAlienLevelDic();
  const auto found = levels.find(std::to_string(level));
  return found == levels.end() ? 0 : found->second;
}

// Stars win over isOpen: 3 give Freedom, 1 or 2 give War, and only at 0 does isOpen choose between
// Active and Lock.
AlienLevelState StateOf(int stars, bool isOpen) {
  using enum AlienLevelState;
  if (stars > 0) return stars == kMostStars ? Freedom : War;
  return isOpen ? Active : Lock;
}

}

void UILevelAlienInfo::Setup(int level, int starLevel, bool isOpen) {
  _IndexLevel = level;
  _IsActive = isOpen;
  m_Number->Set(std::to_string(level + 1));
  m_Number->SetActive(isOpen);
  m_Lock->SetActive(!isOpen);
  // The state's number is the index, so the pictures must stand in the order of AlienLevelState.
  Need<Image>(*this).SetPicture(At(m_Backgrounds, size_t(StateOf(starLevel, isOpen))));
  for (int i = 0; i < int(stars.size()); ++i) {
    stars[size_t(i)]->SetActive(isOpen);
    stars[size_t(i)]->SetPicture(Picture(i < starLevel ? "ico-star" : "ico-star-off"));
  }
}

void UILevelAlienInfo::OnSelect() {
  if (!_IsActive) return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(1380));
  // Stored before the event goes out, because UpdateMap reads the level back from the profile.
  Profile().SetSelectedLevelAlien(_IndexLevel);
  EventManager::TriggerEvent("UpdateMap");
  OpenPopup(UIID::MAP_DETAILS);
}

void PanelAlienMode::Created() {
  Init(false);
  EventManager::StartListening("UpdateMap", this, &PanelAlienMode::UpdateMap);
}

void PanelAlienMode::Enabled() {
  PlayerProfile& profile = Profile();
  profile.SetPlayMode(PlayMode::PM_ALIEN);
  profile.CheckAlienMode();
  m_Map->SetSize({m_Map->Size().x, kLevels * kStep + kMargin});
  FillList(listLevel, m_LevelSample, kLevels, [&profile](UILevelAlienInfo& node, int level) {
    // Level 0 stands at 130 + 115 = 245 and level 14 at 3465, which is 245 short of the map's
    // height of 15 * 230 + 260 = 3710.
    Need<Rect>(node).SetAnchoredPosition({kSwing * std::sin(level * 1.1), kMargin / 2 + kStep * (level + 0.5)});
    // A pass of 3 opens levels 0 to 4. The second condition matters only for a pass below 0, where
    // a star on level 0 opens level 1.
    node.Setup(level, StarsOf(level), profile.GetLevelAlienPass() + 1 >= level || (level == 1 && StarsOf(0) > 0));
  });
  UpdateMap();
}

void PanelAlienMode::UpdateMap() {
  const int selected = Profile().GetSelectedLevelAlien();
  // A selection outside 0 to 14 falls back to the first level.
  const auto& level = listLevel.at(selected >= 0 && selected < kLevels ? size_t(selected) : 0);
  pointer->SetAnchoredPosition(Need<Rect>(*level).AnchoredPosition() + Vec2{0, 130});
  m_MapList->ScrollTo(level->GetObject(), 0.3);
}

void PanelAlienMode::OnOpenShop() { OpenPopup(UIID::POPUP_ALIEN_MODE_SHOP); }
void PanelAlienMode::OnOpenRank() { OpenPopup(UIID::POPUP_ALIEN_RANKING); }
void PanelAlienMode::OnHome() { Hub().OnHome({}, false); }

void UISelectAlienCampaignDif::Enabled() {
  const int stars = StarsOf(Profile().GetSelectedLevelAlien());
  int i = 0;
  // Tab i stands for i + 1 stars: with 1 star won, tabs 0 and 1 are open, tab 2 is locked, and 2
  // stars are chosen below.
  for (const Object* tab : m_ToggleList->GetObject()->Children()) Need(*tab, "Lock").SetActive(i++ > stars);
  OnSelect(std::min(stars + 1, kMostStars));
}

void UISelectAlienCampaignDif::OnSelect(int stars) {
  if (stars > StarsOf(Profile().GetSelectedLevelAlien()) + 1) return SayModeIsLocked();
  m_ToggleList->Choose(stars - 1);
  Hub().SetDifficultLevel(static_cast<AlienDifficultLevel>(stars));
  if (auto* details = GUIManager::Instance()->Get<PopupMapDetails>(UIID::MAP_DETAILS)) details->UpdateBossBonus();
}
