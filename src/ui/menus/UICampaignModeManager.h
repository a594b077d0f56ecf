#pragma once

#include "engine/Controls.h"
#include "engine/Object.h"

// The campaign's page: the level map at first, later three ways into it.
class UICampaignModeManager : public Component {
 public:
  FIELDS(Component, m_ButtonCampaignMode, m_ButtonChallengeMode, m_ButtonEventManager, m_ButtonPlay,
         m_PanelCampaignView, m_PanelSelectMode, Difficulties, m_PanelLostRingEventNotif, m_PanelChristmasEventNotif,
         m_ImageShip, m_ImageBoss, m_ImageSeason, m_TextLevel, m_TextWorld, m_TextSeason)

  void FirstFrame() override;
  void Enabled() override;
  void UpdateStatus();
  void OnSelectCampaignMode();
  void OnSelectChallengeMode();
  void OnEventOpen();

 private:
  void DressEntries(); // with the player's ship, the latest boss and the season

  Ref<Button> m_ButtonCampaignMode, m_ButtonChallengeMode, m_ButtonEventManager, m_ButtonPlay;
  Ref<Object> m_PanelCampaignView, m_PanelSelectMode, Difficulties, m_PanelLostRingEventNotif,
      m_PanelChristmasEventNotif;
  Ref<Image> m_ImageShip, m_ImageBoss, m_ImageSeason;
  Ref<Text> m_TextLevel, m_TextWorld, m_TextSeason;
};
