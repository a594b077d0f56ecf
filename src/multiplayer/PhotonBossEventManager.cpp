/*
 * Runs one player's fight against a world boss whose health all members of a room share.
 * JoinRandomRoom and the room's events lead step by step into a room, and OnJoined starts the
 * boss. From then on timers take over: one books the damage dealt, one shows the shared health,
 * one counts the time down and one looks for the end of the event. BackToHome is the common way
 * out, and Settle books and uploads what is still open before the room is left.
 */
#include "multiplayer/PhotonBossEventManager.h"

#include "combat/player/Fighter.h"
#include "core/Format.h"
#include "core/Utilss.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Spawner.h"
#include "game/modes/Mode.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/AnalyticsManager.h"
#include "online/FirebaseManager.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerTimers.h"

REGISTER(PhotonBossEventManager)

namespace {

constexpr int kPowerOfPoint = 50;
constexpr double kAboveView = 15;
constexpr double kWayIntoBossRoom = 20; // seconds that the way into the room may take

Ref<PhotonBossEventManager> g_BossMatch;

}

PhotonBossEventManager* PhotonBossEventManager::Instance() { return g_BossMatch.Get(); }

void PhotonBossEventManager::Created() { g_BossMatch = this; }

void PhotonBossEventManager::FirstFrame() {
  currentInGameDuration = InGameDuration;
  // The damage as it stood at the start. Settle compares against it and uploads only if some has
  // been added.
  m_Listed = BossEvent::Get().m_bossEventPointPerEvent;
  ratio = MyMachines().GetCombatPower().ToDouble() / kPowerOfPoint;
  Network().Happened.Listen(this, &PhotonBossEventManager::OnRoomEvent);
  Every(1, 1, [this] { UpdateHP(); });
  Every(1, 1, [this] { CountDown(); });
  Every(2, 2, [this] { OnUpdateDamage(); });
  Every(10, 10, [this] { CheckBossData(); });
  AnalyticsManager::InGameBossWorld();
  // With the boss closed nothing is joined, and BackToHome also stops the timers started just
  // above.
  if (!BossRoom::IsOpen(BossEvent::Get().m_bossInfor.get())) return BackToHome();
  After(kWayIntoBossRoom, [this] {
    if (!isConnected) BackToHome();
  });
  // If the room was entered before this scene began, no ROOM_JOINED will come for it, so OnJoined
  // has to be called here.
  Network().IsInRoom() ? OnJoined() : JoinRandomRoom();
}

void PhotonBossEventManager::Destroyed() {
  if (!isConnected) return;
  // Settled while still in the room, since the boss's health can only be lowered from inside.
  Settle();
  RoomsPort::Get().Leave(false);
  BossRoom::PublishDamage(0); // in the next room, whatever it is for
}

void PhotonBossEventManager::OnRoomEvent(const RoomEvent& event) {
  using enum RoomEvent::Kind;
  if (event.kind == MESSAGE && isConnected) return OnMessage(event);
  if (event.kind == DISCONNECTED) Log::Warn("The boss's room is lost");
  // isConnected stays true once a room was entered. Losing the room later doesn't end the fight:
  // damage still counts for the player, but no longer lowers the shared health.
  if (isConnected || m_IsOver) return;
  if (event.kind == CONNECTED || event.kind == LOBBY_JOINED) JoinRandomRoom();
  if (event.kind == ROOM_JOINED) OnJoined();
  if (event.kind == RANDOM_JOIN_FAILED || event.kind == CONNECT_FAILED || event.kind == DISCONNECTED) BackToHome();
}

// Takes one step at a time: connect, enter the lobby, look for a room. The event that ends a step
// calls this again for the next one. It creates no room, so when none is found OnRoomEvent goes
// home.
void PhotonBossEventManager::JoinRandomRoom() {
  if (!Network().isConnected()) return Network().ConnectUsingSettings();
  if (!Network().IsJoinedLobby()) return Network().JoinLobby();
  const Data marks = BossRoom::Marks(*BossEvent::Get().m_bossInfor);
  Log::Info("Find game with info :" + marks.Write());
  RoomsPort::Get().JoinRandom(MAX_PLAYER, marks, PhotonNetworkManager::kBossLobby);
}

void PhotonBossEventManager::OnJoined() {
  isConnected = true;
  onceSpawner->SetPosition(Camera::Position() + Vec2{0, kAboveView});
  onceSpawner->m_Level = MyMachines().GetCurrentPartLevel(PartType::MAIN); // a match for every player
  onceSpawner->StartSpawn();
  BossRoom::PublishDamage(BossEvent::Get().m_bossEventPointPerEvent);
  PhotonPlayerExtension::UpdatePlayerData();
}

// A stronger ship needs more damage for the same points.
void PhotonBossEventManager::OnUpdateDamage() {
  if (!Hub().isPlayingBossEvent || ratio <= 0 || totalDamageTakenTemp == 0) return;
  // Taken out and set to 0 in one go, so that no hit is booked twice.
  const int64_t damage = std::exchange(totalDamageTakenTemp, 0);
  if (Network().IsInRoom() && RoomsPort::Get().RoomProperties()[BossRoom::EventName].Text() != BossRoom::kEnded)
    RoomsPort::Get().AddToRoom(BossRoom::BossHP, -damage);
  // A combat power of 5000 gives a ratio of 5000 / 50 = 100, so 1000 damage are worth 10 points.
  // The damage itself is summed undivided in the next line.
  BossEvent::Get().m_bossEventPoint += double(damage) / ratio;
  BossEvent::Get().m_bossEventPointPerEvent += damage;
  BossEvent::Get().Save();
  BossRoom::PublishDamage(BossEvent::Get().m_bossEventPointPerEvent);
}

// May run twice, from BackToHome and then from Destroyed. The second time the sum equals m_Listed
// and nothing is uploaded.
void PhotonBossEventManager::Settle() {
  OnUpdateDamage();
  const int64_t damage = BossEvent::Get().m_bossEventPointPerEvent;
  if (std::exchange(m_Listed, damage) != damage)
    FirebaseManager::Instance()->GetDatabaseManager()->UploadToFirebase(DataType::BOSS_RANK);
}

void PhotonBossEventManager::UpdateHP() {
  if (!Boss9Instance || !Network().IsInRoom()) return;
  const Data room = RoomsPort::Get().RoomProperties();
  const int64_t currentHp = BossRoom::GetBossRoomByProperty(room, BossRoom::BossHP);
  const int64_t totalHP = BossRoom::GetBossRoomByProperty(room, BossRoom::BossHPDefault);
  // Several members can push the health below zero together; -300 of 1000 then shows as an empty
  // bar.
  bossHPProgressBar->Fill = std::clamp(double(currentHp) / double(totalHP), 0.0, 1.0);
  TotalHP->Set(std::to_string(totalHP));
  if (currentHp == 0) return; // the console tells this end
  // The panel opens with the first health value other than 0, and isCountered also lets CountDown
  // show its clock from then on.
  if (!std::exchange(isCountered, true)) {
    panelHP->SetActive(true);
    BossName->Set(room[BossRoom::EventBossName].Text());
  }
  CurrentHP->Set(std::to_string(std::max<int64_t>(currentHp, 0)));
  if (currentHp > 0) return;
  Boss9Instance->Dead();
  // Cleared so that the next tick returns at the top and the boss doesn't die a second time.
  Boss9Instance = nullptr;
}

// The console's word may have been missed.
void PhotonBossEventManager::CheckBossData() {
  if (Network().IsInRoom() && RoomsPort::Get().RoomProperties()[BossRoom::EventName].Text() == BossRoom::kEnded)
    BackToHome();
}

void PhotonBossEventManager::CountDown() {
  // -1 means that the time is up. The clock stands still while the player has paused.
  if (Hub().IsPauseGame() || currentInGameDuration < 0) return;
  --currentInGameDuration;
  if (!isCountered) return;
  const bool isOver = currentInGameDuration < 1;
  InGameDurationText->Set(isOver ? GameText(1590) : Utilss::GetMinutes(currentInGameDuration));
  if (!isOver) return;
  currentInGameDuration = -1;
  // The end of the time costs the ship; going home isn't started from here.
  if (Ship()) Ship()->OnStartDead();
}

void PhotonBossEventManager::BackToHome() {
  // Timers, messages and a failed join can all lead here, so only the first call counts. The flag
  // is set before Disconnect, so that its event finds the match over.
  if (std::exchange(m_IsOver, true)) return;
  // Must come before Disconnect, as the last damage still has to reach the room.
  Settle();
  StopRoutines();
  StopTimers();
  if (!isConnected) MyTimers().AddLife(Mode().livesAtPlay); // there was no fight
  Network().Disconnect();
  Hub().Win();
}

void PhotonBossEventManager::OnMessage(const RoomEvent& event) {
  if (!PhotonNetworkManager::IsTrusted(event)) return;
  const RoomEventCode code = RoomEventCode(event.code);
  if (code == RoomEventCode::BOSS_DEAD) BackToHome();
  if (code != RoomEventCode::BOSS_GIFT) return;
  // Every member reads who has won the gift, but it drops only on the device whose own number
  // matches.
  ShowToast(Format(GameText(1591), event.content["pvp_name"].Text()));
  const std::vector<RoomMember> members = RoomsPort::Get().Members();
  const auto own = std::ranges::find(members, true, &RoomMember::isLocal);
  const bool isOurs = own != members.end() && own->number == event.content["number"].Int();
  // receceived is set last in the chain, so the one gift isn't used up by a message for someone
  // else or by one that comes when the boss is gone.
  if (!isOurs || !Boss9Instance || std::exchange(receceived, true)) return;
  Hub().DropBossModeReward(Boss9Instance->Position(), ItemType::REWARD_BOSS_MODE_2);
  AnalyticsManager::LogClaimEpicBoxLucky();
}

void PhotonBossEventManager::ShowToast(const std::string& message) {
  ToastMessage->Set(message);
  m_Toast->SetActive(true);
  m_Toast->Get<Animator>()->Play("Tell");
}
