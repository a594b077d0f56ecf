#pragma once

#include "events/EventHub.h"

// Dark Rise: nine levels, one above the other, each for a duel ticket. Every four hours a video brings one.
class PopupWeeklyEvent : public EventHub {
 public:
  FIELDS(EventHub, m_BtnLevels, m_BtnFreeTicket, m_ButtonFight, m_TxtRemainingTimeToNextFreeTicket, m_Drops)
  HANDLERS(EventHub, OnSelectLevel, OnFight, OnWatchVideoToGetTicket)

  void Setup() override;
  void EachFrame() override;
  void OnSelectLevel(int level); // from 1
  void OnFight();
  void OnWatchVideoToGetTicket();

 private:
  Ref<Tabs> m_BtnLevels;
  Ref<Button> m_BtnFreeTicket, m_ButtonFight;
  Ref<Text> m_TxtRemainingTimeToNextFreeTicket;
  Ref<UIDarkRiseBossRewards> m_Drops;
};
