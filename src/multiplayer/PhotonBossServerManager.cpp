/*
 * Takes a world boss event from the operator's form to its end. The entries become a record, which
 * is written to the database first; only when that has worked is the room created from it. Once
 * the room is joined, a step each second shows the shared hit points, sends gifts and ends the
 * event when nothing is left. isEndedorDead ties this together: it decides whether the lobby leads
 * to the form or back to a running room, and it keeps the timer and the closing console from
 * ending an event that is over.
 */
#include "multiplayer/PhotonBossServerManager.h"

#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/FirebaseManager.h"

REGISTER(PhotonBossServerManager)

namespace {

constexpr size_t kListed = 20; // of those who have done most

// What the operator types, and the settings that keep it for the next time.
struct Entry {
  const char* key;
  std::string BossInfor::*text;
};
// The order is that of m_Inputs and m_Monitors, which are reached with the same index. A new row
// needs a control at the same place in both.
constexpr Entry kEntries[] = {{"mEventName", &BossInfor::mEventName}, {"mBossName", &BossInfor::mBossName},
                              {"mBossLevel", &BossInfor::mBossLevel}, {"mBossMaxHP", &BossInfor::mBossMaxHP},
                              {"mStartDate", &BossInfor::mStartDate}, {"mEndDate", &BossInfor::mEndDate}};

FirebaseDBManager& Database() { return *FirebaseManager::Instance()->GetDatabaseManager(); }

// To the second; the first moment of all when it is none.
std::string DateOf(std::string typed) {
  // The length of a text such as 2024-05-01T10:00:00, without fractions of a second.
  constexpr size_t kSeconds = 19;
  std::ranges::replace(typed, ' ', 'T');
  DateTime date;
  DateTime::Parse(typed, date);
  return date.Text().substr(0, kSeconds);
}

BossInfor Ended() {
  const std::string never = DateOf("");
  return {.id = 1, .mBossMaxHP = "0", .mStartDate = never, .mEndDate = never, .isDead = true};
}

}

void FirebaseServerManager::CreateBossInformation(const BossInfor& record, std::function<void(bool)> onComplete) {
  Database().Push(ToData(record), FirebaseDBManager::BOSS_DATA_PATH, [onComplete](bool isDone) {
    Log::Info(isDone ? "Update IsCompleted" : "Update IsFaulted");
    onComplete(isDone);
  });
}

void PhotonBossServerManager::Created() {
  Network().Happened.Listen(this, &PhotonBossServerManager::OnRoomEvent);
  Every(1, 1, [this] { UpdateRoomInfor(); });
}

void PhotonBossServerManager::Enabled() {
  // Within a room the monitoring panel has to stay, so enabling the console again changes nothing
  // there.
  if (!Network().IsInRoom()) Show(PanelStart);
}

void PhotonBossServerManager::EachFrame() {
  // Indexed with the number of the connection's state, so the order has to follow that
  // enumeration.
  constexpr const char* kStates[] = {"Offline", "Connected", "In the lobby", "In the boss's room"};
  TextConnectStatus->Set(kStates[int(RoomsPort::Get().GetState())]);
  if (Input::HasKeyBegun("Space") && !TextInput::IsTyping() && Network().IsInRoom())
    Network().RaiseEvent(RoomEventCode::BOSS_DEAD, "dead", true);
}

void PhotonBossServerManager::Show(const Ref<Object>& panel) {
  // An empty reference equals none of the three, so Show({}) hides them all.
  for (const Ref<Object>& each : {PanelStart, PanelSettingUp, PanelMonitoring}) each->SetActive(each == panel);
}

void PhotonBossServerManager::StartConnect() {
  Show({});
  Network().isConnected() ? Network().JoinLobby() : Network().ConnectUsingSettings();
}

void PhotonBossServerManager::OnRoomEvent(const RoomEvent& event) {
  using enum RoomEvent::Kind;
  if (event.kind == CONNECTED) Network().JoinLobby();
  // After a broken connection isEndedorDead is still false, as only Terminate sets it. The
  // operator then gets back to the running room instead of an empty form.
  if (event.kind == LOBBY_JOINED) isEndedorDead ? ActivePanelSettingUp() : ReturnToRoom();
  if (event.kind == RANDOM_JOIN_FAILED) { // everybody has gone meanwhile, and the room with them
    Terminate();
    ActivePanelSettingUp();
  }
  if (event.kind == ROOM_JOINED) ActivePanelMonitoring();
  if (event.kind == CONNECT_FAILED || event.kind == DISCONNECTED || event.kind == CREATE_FAILED) {
    Log::Error("The boss's console has no room service");
    Show(PanelStart);
  }
}

// After a long break, while the players go on fighting.
void PhotonBossServerManager::ReturnToRoom() {
  RoomsPort::Get().JoinRandom(0, BossRoom::Marks(bossInformation), PhotonNetworkManager::kBossLobby);
}

void PhotonBossServerManager::ActivePanelSettingUp() {
  // Only empty fields are filled from the settings, so what has been typed survives a failed
  // attempt.
  for (size_t i = 0; i < std::size(kEntries); ++i)
    if (At(m_Inputs, i)->Value.empty()) m_Inputs[i]->Value = Settings::GetText(kEntries[i].key);
  Show(PanelSettingUp);
}

void PhotonBossServerManager::InitBossInformation() {
  BossInfor record{.isRoomAvailable = true};
  for (size_t i = 0; i < std::size(kEntries); ++i) {
    record.*kEntries[i].text = At(m_Inputs, i)->Value;
    Settings::SetText(kEntries[i].key, At(m_Inputs, i)->Value);
  }
  // The entries have been stored by now, so a refused form is still there the next time.
  if (BossRoom::GetBossRoomByProperty(ToData(record), "mBossMaxHP") <= 0)
    return m_TextFault->Set("The boss's hit points must be a whole number");
  record.mStartDate = DateOf(record.mStartDate);
  record.mEndDate = DateOf(record.mEndDate);
  // The dates are compared as texts, which works because DateOf has given both the same form. An
  // end that can't be read has become the first moment of all and is refused here, whatever the
  // start is.
  if (record.mEndDate <= record.mStartDate) return m_TextFault->Set("The event has to end after its start");
  m_TextFault->Set("");
  // Players' devices compare this number with the last one they have seen and clear their points
  // when it is higher. It is stored before the write, so a failed attempt uses up a number, and
  // the next one still gets a higher one.
  record.id = Settings::GetInt("bossEventId") + 1;
  Settings::SetInt("bossEventId", record.id);
  Show({});
  bossInformation = record;
  FirebaseServerManager::CreateBossInformation(record, [self = Ref<PhotonBossServerManager>(this)](bool isDone) {
    if (!self) return;
    if (isDone) return self->CreateBoss(self->bossInformation);
    self->m_TextFault->Set("The server has not taken the event");
    self->Show(self->PanelSettingUp);
  });
}

void PhotonBossServerManager::CreateBoss(const BossInfor& record) {
  Database().Push({}, FirebaseDBManager::BOSS_RANK_DATA_PATH); // its board begins anew
  Data properties = BossRoom::Marks(record);
  std::vector<std::string> names;
  properties.Set(BossRoom::BossHPDefault, record.mBossMaxHP);
  // The maximum stays the text that was typed, while the current value is stored as a number,
  // because it is the one the players count down together.
  properties.Set(BossRoom::BossHP, BossRoom::GetBossRoomByProperty(properties, BossRoom::BossHPDefault));
  for (const auto& [name, value] : properties.Rows()) names.push_back(name);
  RoomsPort::Get().Create({.lobby = PhotonNetworkManager::kBossLobby,
                           .properties = properties,
                           .listedProperties = names,
                           .sharedNumbers = {BossRoom::BossHP},
                           .watchedProperties = {"pvp_name", PhotonPlayerProperties::PlayerScoreProp}});
}

void PhotonBossServerManager::ActivePanelMonitoring() {
  // Only now is there something to end. Before this the timer's step does nothing, and closing the
  // console writes no record.
  isEndedorDead = false;
  m_Gifts = 0;
  for (size_t i = 0; i < std::size(kEntries); ++i) At(m_Monitors, i)->Set(bossInformation.*kEntries[i].text);
  Show(PanelMonitoring);
}

void PhotonBossServerManager::UpdateRoomInfor() {
  if (!Network().IsInRoom() || isEndedorDead) return;
  BossGiftDistribution();
  MonitorPlayerConnected->Set(std::to_string(PhotonNetworkManager::ActiveMembers().size()));
  m_Board->Set(BossRoom::Board(kListed));
  const int64_t left = BossRoom::GetBossRoomByProperty(RoomsPort::Get().RoomProperties(), BossRoom::BossHP);
  MonitorCurrentHP->Set(std::to_string(std::max<int64_t>(left, 0)));
  if (left > 0) return;
  // The room is marked and closed before anybody is told, so that nobody new comes into a fight
  // that is decided. Terminate then sets isEndedorDead, and the next second's step stops at its
  // first line.
  RoomsPort::Get().SetRoomProperties(Data::Table{{BossRoom::EventName, BossRoom::kEnded}});
  RoomsPort::Get().SetOpen(false);
  Network().RaiseEvent(RoomEventCode::BOSS_DEAD, "dead", true);
  Terminate();
}

// Each period has one, however late this second's step comes.
void PhotonBossServerManager::BossGiftDistribution() {
  DateTime start;
  DateTime::Parse(bossInformation.mStartDate, start);
  // With a rate of 60, 130 seconds after the start give 2. The lower bound of 1 keeps a rate of 0
  // from dividing by zero.
  const int64_t passed = int64_t(Clock::Local() - start) / std::max(giftTimeRate, 1);
  std::vector<RoomMember> players = PhotonNetworkManager::ActiveMembers();
  std::erase_if(players, &RoomMember::isLocal);
  // The exchange stands first, so a period counts as used even when nobody is there to get its
  // gift. If m_Gifts is 1 and passed is 2, a gift goes out; a second later both are 2 and none
  // does.
  if (std::exchange(m_Gifts, passed) == passed || passed <= 0 || players.empty()) return;
  const RoomMember& lucky = players[size_t(RandomInt(0, int(players.size())))];
  const std::string name = PhotonPlayerExtension::Of(lucky).pvp_name; // which several may have
  Log::Info("Gift " + name);
  Network().RaiseEvent(RoomEventCode::BOSS_GIFT, Data::Table{{"pvp_name", name}, {"number", lucky.number}}, true);
}

void PhotonBossServerManager::LeaveRoom() {
  Show({});
  Terminate();
}

void PhotonBossServerManager::Terminate() {
  // Set before the write, whose answer comes later: in the meantime neither the timer nor AppQuit
  // may end the event again.
  isEndedorDead = true;
  bossInformation = Ended();
  FirebaseServerManager::CreateBossInformation(bossInformation, [](bool) { // whatever came of it
    // The connection is given up only after this message, which needs the room to reach the
    // players.
    Network().RaiseEvent(RoomEventCode::BOSS_DEAD, "dead", true);
    Network().Disconnect();
  });
}

void PhotonBossServerManager::AppQuit() {
  if (isEndedorDead) return;
  Terminate();
  Network().RaiseEvent(RoomEventCode::BOSS_DEAD, "dead", true); // no answer comes any more
}
