#pragma once

#include "events/EventHub.h"

// Four bosses, each normal or heroic, for duel tickets. One opens the next, and its own heroic form.
class PopupChrismasEvent : public EventHub {
 public:
  FIELDS(EventHub, m_Bosses, m_Modes, m_TextTicketCost, m_ButtonBossDuel, m_DropSample)
  HANDLERS(EventHub, OnSelectBoss, OnSelectMode, OnBossDuel)

  void Created() override;
  void Setup() override;
  void OnBuyItems() override;
  void OnSelectBoss(int boss);
  void OnSelectMode(int mode); // 1 is heroic
  void OnBossDuel();

 private:
  void Select(int boss, int mode);
  void UpdateBossDuelButton();

  Ref<Tabs> m_Bosses, m_Modes;
  Ref<Text> m_TextTicketCost;
  Ref<Button> m_ButtonBossDuel;
  Ref<UIBossDrop> m_DropSample;
  std::vector<Ref<UIBossDrop>> m_Drops;
};
