#pragma once

#include "events/EventHub.h"

// The five bosses of the Lost Ring, one after the other. Each pays once in an edition of the event.
class PopupRingEventShop : public EventHub {
 public:
  FIELDS(EventHub, m_Bosses, m_RewardSample, m_ButtonFight, m_ButtonClaim, m_PanelLock)
  HANDLERS(EventHub, OnSelectBoss, OnFight, OnClaim)

  void Setup() override;
  void OnBuyTickets() override;
  void OnSelectBoss(int boss); // from 0
  void OnFight();
  void OnClaim();
  static std::vector<ItemPackage> Claim(int boss); // gives what a defeated boss pays, once

 private:
  Ref<Tabs> m_Bosses;
  Ref<UIItemPack> m_RewardSample;
  std::vector<Ref<UIItemPack>> m_Rewards;
  Ref<Button> m_ButtonFight, m_ButtonClaim;
  Ref<Object> m_PanelLock;
};
