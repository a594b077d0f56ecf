#pragma once

#include <functional>
#include <vector>

#include "engine/Controls.h"
#include "multiplayer/MatchRecords.h"

struct RoomEvent;

// Writes the record of the world boss, from which all games know of it.
class FirebaseServerManager {
 public:
  static void CreateBossInformation(const BossInfor& record, std::function<void(bool isDone)> onComplete);
};

// The operator's console of the world boss. It asks for the boss, opens the room in which everybody fights it, watches
// its hit points, sends gifts to players drawn by lot, and ends the event: when the boss is dead, at the operator's
// word or when the console closes.
class PhotonBossServerManager : public Component {
 public:
  int giftTimeRate = 60; // seconds from gift to gift
  FIELDS(Component, giftTimeRate, PanelStart, PanelSettingUp, PanelMonitoring, TextConnectStatus, m_TextFault, m_Inputs,
         m_Monitors, MonitorPlayerConnected, MonitorCurrentHP, m_Board)
  HANDLERS(Component, StartConnect, InitBossInformation, LeaveRoom)

  void Created() override;
  void Enabled() override;
  void EachFrame() override;
  void AppQuit() override;

  void StartConnect();
  void InitBossInformation(); // as the form says
  void CreateBoss(const BossInfor& record);
  void UpdateRoomInfor();
  void LeaveRoom(); // and ends the event

 private:
  void OnRoomEvent(const RoomEvent& event);
  void Show(const Ref<Object>& panel); // none of them while the answer is on its way
  void ReturnToRoom();
  void ActivePanelSettingUp();
  void ActivePanelMonitoring();
  void BossGiftDistribution();
  void Terminate();

  Ref<Object> PanelStart, PanelSettingUp, PanelMonitoring;
  Ref<Text> TextConnectStatus, m_TextFault, MonitorPlayerConnected, MonitorCurrentHP, m_Board;
  std::vector<Ref<TextInput>> m_Inputs; // one for each text of the record, in its order
  std::vector<Ref<Text>> m_Monitors;

  BossInfor bossInformation; // as it was written last
  bool isEndedorDead = true;
  int64_t m_Gifts = 0; // periods that have passed
};
