#pragma once

#include "events/EventHub.h"

class ChatList;

// The stages that three players beat together: their shop, and the way into a room.
class PopupCoopShop : public EventHub {
 public:
  FIELDS(EventHub, m_StageCounts, m_Invites)
  void Setup() override;

 protected:
  std::shared_ptr<EventShop> GetShop() const override;
  bool IsOver() const override { return false; } // it is no season

 private:
  std::vector<Ref<Text>> m_StageCounts;
  Ref<ChatList> m_Invites; // into the rooms of others
};
