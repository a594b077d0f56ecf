/*
 * Puts the missions of a level into rows and gives other screens the names, colours and panels
 * that go with a difficulty or play mode. ShowCampaignMissions reads the stars and rewards of one
 * level and mode and hands them to Show, which puts a row into one of two states, reward or
 * claimed mark. TurnOver plays the way from the first state to the second over several frames and
 * ends with the same panel active that Show picks for a completed mission.
 */
#include "ui/play/MissionRow.h"

#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProgress.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIMissionRow)

namespace {

constexpr Color kCompleted{1, 0.92f, 0.016f, 1};

}

void UIMissionRow::Show(bool isCompleted, int reward) {
  m_Label->Tint = isCompleted ? kCompleted : Color();
  m_ImageCompleted->SetActive(isCompleted);
  m_PanelClaimed->SetActive(isCompleted);
  // TurnOver leaves the reward panel at height 0, so a row that is filled again needs both scales
  // set back or its panel would be active but flat.
  m_PanelClaimed->SetLocalScale(1);
  m_PanelReward->SetActive(!isCompleted);
  m_PanelReward->SetLocalScale(1);
  m_TextReward->Set(std::to_string(reward));
}

void UIMissionRow::SendCoins(Object* counter) const {
  for (int i = 0; i < 8; ++i) FlyCoin(m_PanelReward->Position(), counter, i * 0.05);
}

Routine UIMissionRow::TurnOver() {
  m_PanelClaimed->SetActive(false);
  m_PanelReward->SetActive(true);
  // Ten frames shrink the height from 0.9 to 0, then eleven raise the other panel from 0 to 1. The
  // length therefore follows the frame rate.
  for (int left = 9; left >= 0; --left) {
    m_PanelReward->SetLocalScale({1, left / 10.0});
    co_await NextFrame();
  }
  m_PanelReward->SetActive(false);
  m_PanelClaimed->SetActive(true);
  for (int done = 0; done <= 10; ++done) {
    m_PanelClaimed->SetLocalScale({1, done / 10.0});
    co_await NextFrame();
  }
}

void ShowCampaignMissions(const MissionRows& rows, int level, GameMode mode, size_t revealed) {
  const auto stars = MyProgress().GetStarProgressByLevelAndMode(level, mode);
  // The shorter of the two lists ends the loop, so surplus rows stay as they were. With revealed =
  // 1 only the first row can show as completed; the other two still show their reward.
  for (size_t i = 0; i < std::min(rows.size(), std::size(kCampaignMissions)); ++i)
    rows[i]->Show(i < revealed && stars[i] == 1, Catalogue().GetMissionReward(level, mode, kCampaignMissions[i]));
}

bool ShowModePanels(const Ref<Object>& panels) {
  bool hasAny = false;
  for (Object* panel : panels->Children()) {
    const bool isShown = std::ranges::find(Mode().panels, panel->Name()) != Mode().panels.end();
    panel->SetActive(isShown);
    // Only a shown panel with a "Picture" child, in a mode that has a portrait, gets a new
    // picture.
    if (Object* boss = panel->Find("Picture"); isShown && boss && Mode().portrait)
      Need<Image>(*boss).SetPicture(Picture(Mode().portrait()));
    hasAny = hasAny || isShown;
  }
  return hasAny;
}

const std::string& NameOf(GameMode mode) {
  return GameText(mode == GameMode::HARD ? 2 : mode == GameMode::CRAZY ? 3 : 1);
}

Color ColorOf(GameMode mode) {
  if (mode == GameMode::HARD) return kCompleted;
  return mode == GameMode::CRAZY ? Color{1, 0, 0, 1} : Color{0.32f, 1, 0.27f, 1};
}

void ShowDifficulty(Text& label, GameMode mode) {
  label.Set(NameOf(mode));
  label.Tint = mode == GameMode::NORMAL ? Color() : ColorOf(mode);
}

void SayModeIsLocked() { GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(300)); }
