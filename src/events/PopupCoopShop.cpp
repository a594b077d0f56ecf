#include "events/PopupCoopShop.h"

#include "core/Utilss.h"
#include "engine/App.h"
#include "engine/Register.h"
#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "social/PlayerMessageData.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupCoopShop)
REGISTER(UICoopInvite)

namespace {

constexpr int kPlayers = 3;

void EnterRoom(const std::string& code, bool isHost) {
  if (!Profile().IsEnoughCoopTicket()) return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(200));
  if (!Scene::Exists("MultiPlayerMenu")) return ShowComingSoon();
  Hub().SetupMultiMatch(std::make_shared<MultiPlayerMatchInfo>(
      MultiPlayerMatchInfo{.type = MultiPlayerType::COOP_3, .isKey = isHost, .roomPass = code, .maxPlayer = kPlayers}));
  Hub().GotoMultiplayerMatch();
}

}

void UICoopInvite::Setup(const PlayerMessageData& message) {
  m_Name->Set(message.plrName);
  m_Level->Set(GameText(86) + " " + std::to_string(message.plrRequestCOOP->level));
  m_RoomCode = message.plrRequestCOOP->roomCode;
}

void UICoopInvite::OnJoin() { EnterRoom(m_RoomCode, false); }

std::shared_ptr<EventShop> PopupCoopShop::GetShop() const {
  auto shop = std::make_shared<EventShop>(GAME_EVENT_TYPE::COOP);
  shop->Setup();
  return shop;
}

void PopupCoopShop::Setup() {
  EventHub::Setup();
  const PlayerProfile& profile = Profile();
  const int passed[] = {profile.Stage1_coop_pass, profile.Stage2_coop_pass, profile.Stage3_coop_pass};
  for (size_t i = 0; i < std::min(m_StageCounts.size(), std::size(passed)); ++i)
    m_StageCounts[i]->Set(std::to_string(passed[i]));
  std::vector<PlayerMessageData> invites = Hub().listInviteBoss;
  std::erase_if(invites, [](const PlayerMessageData& message) { return !message.plrRequestCOOP; });
  FillList(m_Invites, m_InviteSample, invites.size(),
           [&invites](UICoopInvite& row, int i) { row.Setup(invites[size_t(i)]); });
}

void PopupCoopShop::OnFight() {
  Hub().inviteCode = Utilss::RandomString(10);
  EnterRoom(Hub().inviteCode, true);
  AnalyticsManager::LogCreatCoopRoom();
}
