#pragma once

#include <vector>

#include "profile/MissionEvents.h"
#include "ui/base/Widgets.h"

enum class GameMode;

// A mission with its mark and what it still pays. The details of a level, its pause and its result all list them.
class UIMissionRow : public Component {
 public:
  FIELDS(Component, m_Label, m_ImageCompleted, m_PanelClaimed, m_PanelReward, m_TextReward)
  void Show(bool isCompleted, int reward);
  void SendCoins(Object* counter) const;
  Routine TurnOver(); // from the reward to the mark of a claimed one

 private:
  Ref<Text> m_Label, m_TextReward;
  Ref<Object> m_ImageCompleted, m_PanelClaimed, m_PanelReward;
};

using MissionRows = std::vector<Ref<UIMissionRow>>;

inline constexpr MissionTargetID kCampaignMissions[] = {MissionTargetID::PASSED_LEVEL, MissionTargetID::DESTROY_ALL,
                                                        MissionTargetID::UNDAMAGED};
// The three missions of a campaign level as the player stands with them. A result reveals one after the other.
void ShowCampaignMissions(const MissionRows& rows, int level, GameMode mode, size_t revealed = 3);

// Of the panels for all play modes, shows those that the chosen mode names. False when there are none.
bool ShowModePanels(const Ref<Object>& panels);

// Names and colours of the difficulties.
const std::string& NameOf(GameMode mode);
Color ColorOf(GameMode mode);
void ShowDifficulty(Text& label, GameMode mode); // of a fight: the lowest is white
void SayModeIsLocked();
