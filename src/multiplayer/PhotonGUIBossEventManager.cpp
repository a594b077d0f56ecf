/*
 * Shows on the event page whether a boss can be fought, how he stands, and which rewards the
 * player has earned. While the page is open it asks the database for the record again and again;
 * an open event leads on through connection and lobby to the list of rooms, from which the boss's
 * state is read. Each answer or room event takes this path one step further, and wherever it
 * breaks off, SetEmptyEvent puts a notice in place of the countdown. Points and claims are kept on
 * the device and cleared when a record with a higher id arrives.
 */
#include "multiplayer/PhotonGUIBossEventManager.h"

#include "core/BigNumber.h"
#include "core/Utilss.h"
#include "data/ItemPackage.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerData.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(PhotonGUIBossEventManager)

namespace {

constexpr double kNewsSeconds = 5;

struct Milestone {
  double points;
  int epicBoxes;
};
// The points have to rise from row to row, as the last row gives the full length of the progress
// bar. Rewards, RewardsLight and ClaimAlert need an entry for each row.
constexpr std::array<Milestone, 3> kMilestones{{{2770, 1}, {5806, 3}, {10000, 5}}};

// Counted from 0, so the first is "reward0". A value of 0 means not yet claimed.
std::string ClaimKey(size_t milestone) { return "reward" + std::to_string(milestone); }

// Null when there is no record. The pointer holds only until the next answer replaces the record,
// so it is fetched anew for each use.
const BossInfor* Event() { return BossEvent::Get().m_bossInfor.get(); }

}

void PhotonGUIBossEventManager::Created() { Network().Happened.Listen(this, &PhotonGUIBossEventManager::OnRoomEvent); }

void PhotonGUIBossEventManager::Enabled() {
  SetEmptyEvent(GameText(1592));
  UpdateRewardProgress();
  Start(LookForNews());
}

Routine PhotonGUIBossEventManager::LookForNews() {
  for (;;) {
    // This also serves as the retry: a step towards the lobby that has failed is taken again with
    // the next answer.
    ConnectToBoss();
    co_await RealSeconds(kNewsSeconds);
  }
}

void PhotonGUIBossEventManager::EachFrame() {
  // The button can be pressed only while a boss is shown. Without this check the countdown would
  // overwrite the notice from SetEmptyEvent.
  if (!BossRoom::IsOpen(Event()) || !EventButtonStart->IsInteractable) return;
  DateTime end;
  DateTime::Parse(Event()->mEndDate, end);
  EventTime->Set(Utilss::GetTimeStringFromSecond(end - Clock::Local()));
}

void PhotonGUIBossEventManager::ConnectToBoss() {
  const auto take = [self = Ref<PhotonGUIBossEventManager>(this)](const BossInfor* record) {
    // The answer comes later, when the page may be gone or closed. The record is copied because it
    // is kept beyond this call.
    if (self && self->IsActive())
      self->OnBossEventDataComplete(record ? std::make_shared<const BossInfor>(*record) : nullptr);
  };
  const auto fail = [self = Ref<PhotonGUIBossEventManager>(this)] {
    if (self) self->SetEmptyEvent(GameText(309));
  };
  FirebaseManager::Instance()->GetDatabaseManager()->GetFromFirebase<BossInfor>(take, SingleDataType::BOSS_DATA, "-1",
                                                                                fail);
}

void PhotonGUIBossEventManager::OnBossEventDataComplete(std::shared_ptr<const BossInfor> record) {
  BossEvent::Get().m_bossInfor = std::move(record);
  // With 4 stored and 5 in the record, points and claims are cleared once; at the next answer 5 is
  // no longer less than 5. The console gives an ended event the id 1, so its end leaves the points
  // of a player who took part to be claimed.
  if (Event() && Settings::GetInt("bossEventId") < Event()->id) {
    Settings::SetInt("bossEventId", Event()->id);
    ResetEvent();
    UpdateRewardProgress();
  }
  if (BossRoom::IsOpen(Event())) return Connect();
  SetEmptyEvent(GameText(384));
}

void PhotonGUIBossEventManager::ResetEvent() {
  BossEvent::Get().m_bossEventPoint = 0;
  BossEvent::Get().m_bossEventPointPerEvent = 0;
  BossEvent::Get().Save();
  for (size_t i = 0; i < std::size(kMilestones); ++i) Settings::SetInt(ClaimKey(i), 0);
}

void PhotonGUIBossEventManager::Connect() {
  // Only one step is taken per call. OnRoomEvent goes on when the connection or the lobby is
  // there.
  if (!Network().isConnected()) return Network().ConnectUsingSettings();
  if (!Network().IsJoinedLobby()) return Network().JoinLobby();
  UpdateLobby();
}

void PhotonGUIBossEventManager::OnRoomEvent(const RoomEvent& event) {
  using enum RoomEvent::Kind;
  // The listener stays while the page is closed, and other pages use the same connection.
  if (!IsActive()) return;
  if (event.kind == CONNECTED && BossRoom::IsOpen(Event())) Network().JoinLobby();
  if (event.kind == CONNECT_FAILED) SetEmptyEvent(GameText(309));
  if (event.kind == DISCONNECTED && m_Running->IsActive()) SetEmptyEvent(GameText(2002)); // else another page's
  if (event.kind == LOBBY_JOINED) {
    // The name and country are published here, before the player can enter the boss's room from
    // this page.
    PhotonPlayerData& own = Own();
    own.pvp_name = ProfileManager::Instance()->GetPublishedName();
    own.countryCode = FlagManager::Instance()->GetMyCountryCode();
    PhotonPlayerExtension::UpdatePlayerData();
  }
  if (event.kind == LOBBY_JOINED || event.kind == ROOMS_CHANGED) UpdateLobby();
}

void PhotonGUIBossEventManager::UpdateLobby() {
  const std::vector<ListedRoom> rooms = RoomsPort::Get().Rooms();
  const auto isOurs = [](const ListedRoom& room) {
    const int64_t id = BossRoom::GetBossRoomByProperty(room.properties, BossRoom::EventId);
    // A room that carries no event id reads as a negative number and is accepted; one with an id
    // has to belong to the current record.
    return room.properties.Has(BossRoom::BossHPDefault) && (id < 0 || (Event() && id == Event()->id));
  };
  const auto room = std::ranges::find_if(rooms, isOurs);
  const int64_t most =
      room == rooms.end() ? 0 : BossRoom::GetBossRoomByProperty(room->properties, BossRoom::BossHPDefault);
  const int64_t left = room == rooms.end() ? 0 : BossRoom::GetBossRoomByProperty(room->properties, BossRoom::BossHP);
  // Without a room both numbers are 0, so this return also guards the uses of room below.
  if (left <= 0 || !BossRoom::IsOpen(Event())) return SetEmptyEvent(GameText(384));
  EventBossName->Set(room->properties[BossRoom::EventBossName].Text());
  EventBossLevel->Set(room->properties[BossRoom::EventBossType].Text());
  TotalPlayerConnected->Set(std::to_string(room->players - 1)); // the console is there, too
  EventBossHP->Set(BigNumber(left).ToString2());
  // 750000 left of 1000000 fill three quarters of the bar.
  BossHPSliderBar->Fill = std::clamp(double(left) / double(most), 0.0, 1.0);
  m_Running->SetActive(true);
  EventButtonStart->IsInteractable = true;
}

void PhotonGUIBossEventManager::SetEmptyEvent(const std::string& text) {
  // The same text field holds the countdown, which EachFrame stops writing once the button is off.
  EventTime->Set(text);
  m_Running->SetActive(false);
  EventButtonStart->IsInteractable = false;
}

void PhotonGUIBossEventManager::UpdateRewardProgress() {
  // Only the bar is limited. At 12500 points it is full, while the text still tells the whole
  // number.
  const double most = kMilestones.back().points, points = std::clamp(BossEvent::Get().m_bossEventPoint, 0.0, most);
  TextPoints->Set(GameText(319) + " " + BigNumber(std::floor(BossEvent::Get().m_bossEventPoint)).ToString2());
  CurrentPointProgress->Fill = points / most;
  for (size_t i = 0; i < std::size(kMilestones); ++i) {
    const bool isReached = points >= kMilestones[i].points;
    // 5806 points reach the first two rows. Both are lit, but only those not yet claimed have an
    // alert and a button that works.
    const bool isWaiting = isReached && Settings::GetInt(ClaimKey(i)) == 0;
    At(Rewards, i)->IsInteractable = isWaiting;
    At(RewardsLight, i)->SetActive(isReached);
    At(ClaimAlert, i)->SetActive(isWaiting);
  }
}

void PhotonGUIBossEventManager::ClaimReward(int index) {
  Log::Info("Reward " + std::to_string(index));
  // Marked before the boxes are given, and under the key by which UpdateRewardProgress afterwards
  // finds the reward claimed.
  ProfileManager::Instance()->Mark(ClaimKey(size_t(index)));
  GiveReward({Item::EPIC_BOX, At(kMilestones, size_t(index)).epicBoxes}, PACK_SOURCE::EVENT,
             At(Rewards, size_t(index))->Position());
  UpdateRewardProgress();
}

void PhotonGUIBossEventManager::PlayBossMode() {
  FirebaseManager::Instance()->GetDatabaseManager()->UploadToFirebase(DataType::BOSS_RANK);
  // The event may have closed since the last answer, so it is checked once more. If it has, the
  // button stays off until UpdateLobby finds a running room again.
  if (BossRoom::IsOpen(Event(), true)) return OpenPopup(UIID::MAP_DETAILS);
  EventButtonStart->IsInteractable = false;
}

void PhotonGUIBossEventManager::ShowBossRank() { OpenPopup(UIID::BOSS_RANK); }
