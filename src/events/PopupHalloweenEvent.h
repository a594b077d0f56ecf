#pragma once

#include "events/EventHub.h"

// The pumpkins' boss: for a duel ticket, or once a day for a video.
class PopupHalloweenEvent : public EventHub {
 public:
  FIELDS(EventHub, m_ButtonBossDuel, m_ButtonFreeBossDuel, m_DropSample)
  HANDLERS(EventHub, OnTicketBossDuel, OnFreeBossDuel)

  void Created() override;
  void Setup() override;
  void OnTicketBossDuel();
  void OnFreeBossDuel();

 private:
  void UpdateBossDuelButton();

  Ref<Button> m_ButtonBossDuel, m_ButtonFreeBossDuel;
  Ref<UIBossDrop> m_DropSample;
  std::vector<Ref<UIBossDrop>> m_Drops;
};
