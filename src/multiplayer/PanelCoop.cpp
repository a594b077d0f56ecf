/*
 * Draws the room between the stages by asking again every 15 steps, not by listening to events.
 * Seats and gates read what the members have published, and the panel reads the local match. The
 * buttons only pass the wish on to CoopMultiplayerManager, which decides whether it is granted.
 */
#include "multiplayer/PanelCoop.h"

#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/CoopMultiplayerManager.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "social/ChatManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIItemInRoom)
REGISTER(UICoopGate)
REGISTER(PanelCoop)

namespace {

constexpr int kRefresh = 15; // steps

CoopMultiplayerManager* Match() { return CoopMultiplayerManager::Instance(); }

}

void UIItemInRoom::EachFrame() {
  if (Time::Step % kRefresh == 0) UpdateUI();
}

void UIItemInRoom::UpdateUI() {
  const std::vector<RoomMember> members = PhotonNetworkManager::ActiveMembers();
  // Seat is a place in the list of active members, so when one leaves, those after him move up.
  // With two members there, seat 2 is hidden.
  const bool isThere = Seat < int(members.size()) && Match();
  Member->SetActive(isThere);
  if (!isThere) return;
  const PhotonPlayerData player = PhotonPlayerExtension::Of(members[size_t(Seat)]);
  const bool isFighting = player.stageState == int(StageState::InProgress);
  // The picture is asked for only when another player takes the seat, not at every refresh.
  if (Avatar && std::exchange(id, player.fbId) != player.fbId) {
    Avatar->SetPicture({}); // of the one before
    Hub().chatManager->ShowAvatar(Avatar, id);
  }
  PlayerName->Set(player.pvp_name);
  Key->SetActive(CoopMultiplayerManager::checkPlayerHasKey(Match()->stage, player));
  if (status) status->Set(GameText(isFighting ? 655 : 347));
  statusBG->SetPicture(isFighting ? NotReady : Ready);
}

void PanelCoop::OnStartOpen() {
  UICanvas::OnStartOpen();
  Refresh();
}

void PanelCoop::EachFrame() {
  if (Time::Step % kRefresh == 0) Refresh();
}

void UICoopGate::Show() {
  const int keys = CoopMultiplayerManager::GetTotalKeyByStage(Stage),
            needed = CoopMultiplayerManager::kKeysNeeded[Stage];
  // Stage must lie within kKeysNeeded. Gate 2 with one key reads "1 / 2" and stays dim; a second
  // key lights it.
  Key->Tint = keys >= needed ? Color() : Color{0.35f, 0.4f, 0.6f, 1};
  Count->Set(std::to_string(keys) + " / " + std::to_string(needed));
}

void PanelCoop::Refresh() {
  for (const Ref<UICoopGate>& gate : Gates) gate->Show();
  const CoopMultiplayerManager* match = Match();
  // The gates come before this test, as counting keys needs only the room and not the match.
  if (!match) return;
  const bool isOver = match->gameOver, isWon = isOver && match->isWin;
  t_stage->Set(GameText(!isOver ? 1388 : isWon ? 107 : 108));
  TextKeyControll->Set(GameText(isOver ? 628 : 1551));
  ButtonKeyControll->IsInteractable = match->CanPressStageButton();
  t_host->SetActive(!isOver && !PhotonNetworkManager::IsMaster());
  TextRule->SetActive(!isOver);
  Reward->SetActive(isWon);
  ButtonClaimReward->SetActive(!match->isClaimed);
}

void PanelCoop::OnGoOn() {
  if (Match()) Match()->StartNextStageOrClaimReward();
}

void PanelCoop::OnClaim() {
  if (Match()) Match()->ClaimReward();
  // Shows at once that the claim button is gone and the way home is open, instead of up to 15
  // steps later.
  Refresh();
}

void PanelCoop::OnBack() {
  Ask(GameText(83), GameText(1557), [] {
    // The match is looked up again when the answer comes, since it may have ended while the
    // question stood.
    if (Match()) Match()->Quit();
  });
}
