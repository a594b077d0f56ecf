#pragma once

#include "events/EventHub.h"

struct PlayerMessageData;

// Another player's room for the shared stages.
class UICoopInvite : public Component {
 public:
  FIELDS(Component, m_Name, m_Level)
  HANDLERS(Component, OnJoin)
  void Setup(const PlayerMessageData& message);
  void OnJoin();

 private:
  Ref<Text> m_Name, m_Level;
  std::string m_RoomCode;
};

// The stages that three players beat together: their shop, and the way into a room.
class PopupCoopShop : public EventHub {
 public:
  FIELDS(EventHub, m_StageCounts, m_InviteSample)
  HANDLERS(EventHub, OnFight)

  void Setup() override;
  void OnFight(); // in a room of his own

 protected:
  std::shared_ptr<EventShop> GetShop() const override;

 private:
  std::vector<Ref<Text>> m_StageCounts;
  Ref<UICoopInvite> m_InviteSample;
  std::vector<Ref<UICoopInvite>> m_Invites;
};
