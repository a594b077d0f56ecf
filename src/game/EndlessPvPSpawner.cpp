/*
 * Runs a duel in which the members of a room are to meet the same waves and bosses. FirstFrame
 * reports this player as ready, and EachFrame waits first for the others, then for a list of IDs,
 * and after that starts a map whenever the last one is done. Lists come from OnEventCall or are
 * made by SendNewWavesToOther; both fill m_PVPPlayerSpawner and set IsReceiverFirstWave. If nobody
 * else is there or the wait gets too long, the stake is returned and the duel ends.
 */
#include "game/EndlessPvPSpawner.h"

#include <numeric>

#include "core/Utilss.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonEndlessPvPManager.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/AnalyticsManager.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayMode.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/play/PanelIngame.h"

REGISTER(EndlessPvPSpawner)

namespace {

constexpr int kLastWorld = 20, kLastFirstWorld = 4, kFirstLaterWorld = 5;
constexpr int kHarder = 5; // levels
constexpr size_t kWavesOfMap = 3;
constexpr double kBetweenWaves = 3;
constexpr double kLongestWait = 45; // seconds that the others may take to load
constexpr double kForWaves = 10;    // and then the room's master to tell what comes

void EndGameDisconnect() {
  PhotonNetworkManager::Instance()->Disconnect();
  Hub().OnHome({}, false);
}

}

void PVPPlayerSpawner::AddWaveIDs(const std::vector<int>& list) {
  // The first kBosses entries are bosses and the rest waves, the order in which CreateWaveList
  // writes them. New entries go to the end, so leftovers of an earlier list are played first.
  for (size_t i = 0; i < list.size(); ++i) (i < kBosses ? remainingBosses : remainingWaves).push_back(list[i]);
}

std::vector<int> PVPPlayerSpawner::GetWavesToGenerate() {
  // Fewer than three waves stay where they are until a new list joins them. Of seven waves, two
  // calls take three each and the third call gets nothing.
  if (remainingWaves.size() < kWavesOfMap) return {};
  const auto end = remainingWaves.begin() + kWavesOfMap;
  const std::vector<int> waves(remainingWaves.begin(), end);
  remainingWaves.erase(remainingWaves.begin(), end);
  return waves;
}

int PVPPlayerSpawner::GetBossToGenerate() {
  if (remainingBosses.empty()) return RandomInt(1, 7);
  const int boss = remainingBosses.front();
  remainingBosses.pop_front();
  return boss;
}

PvPSpawningData PvPSpawningData::FromJsonString(const std::string& json) {
  Data data;
  PvPSpawningData lists;
  // Text that can't be parsed gives lists at their defaults, not an error.
  if (Data::Parse(json, data)) FromData(data, lists);
  return lists;
}

void EndlessPvPSpawner::FirstFrame() {
  m_PvPAllWaveConfig = PvPAllWaveConfig::Read();
  if (waitingForReady) waitingForReady->SetActive(true);
  // Listening starts before the ready flag goes out, as that flag may be what makes the master
  // send its list.
  PhotonNetworkManager::Instance()->Happened.Listen(this, &EndlessPvPSpawner::OnEventCall);
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::ready, true);
}

void EndlessPvPSpawner::EachFrame() {
  if (!gameStated && !AllGetReady()) return;
  if (!IsReceiverFirstWave) PrepareToPlay();
  // Not an else: PrepareToPlay may just have set the flag, and then the first map starts in the
  // same frame.
  if (IsReceiverFirstWave && IsMapDone()) PrepareNextWave();
}

void EndlessPvPSpawner::PrepareToPlay() {
  // The master sends its list at once. Any other member waits for one and makes its own after more
  // than 10 seconds.
  m_Waited += Time::RealDelta;
  if (PhotonNetworkManager::IsMaster() || m_Waited > kForWaves) SendNewWavesToOther(); // whoever is it by now
}

bool EndlessPvPSpawner::AllGetReady() {
  // Keeps EndWithoutOpponent from running again in the next frame, which would pay the stake back
  // twice.
  if (isAllOpponentsDisconnected) return false;
  const std::vector<RoomMember> members = PhotonNetworkManager::ActiveMembers();
  // True for an empty room as well. Time is added only while somebody else is there, one frame's
  // worth at a call.
  if (std::ranges::all_of(members, &RoomMember::isLocal) || (m_Waited += Time::RealDelta) > kLongestWait) {
    EndWithoutOpponent();
    return false;
  }
  if (!std::ranges::all_of(members, [](const RoomMember& member) { return member.properties["ready"].Flag(); }))
    return false;
  if (waitingForReady) waitingForReady->SetActive(false);
  gameStated = true;
  // PrepareToPlay counts with the same field. After 40 seconds of loading it would otherwise be
  // past its 10 at once.
  m_Waited = 0;
  if (PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance()) referee->ShowAlert();
  return true;
}

// The stake comes back, and the loss that was booked.
void EndlessPvPSpawner::EndWithoutOpponent() {
  isAllOpponentsDisconnected = true;
  if (waitingForReady) waitingForReady->SetActive(false);
  ProfileManager& service = *ProfileManager::Instance();
  const PhotonPlayerData& own = *service.playerData;
  // The stake goes back in the currency in which it was placed.
  if (static_cast<BettingMode>(own.betting_mode) == BettingMode::DIAMOND)
    service.AddGem(own.betting_amount, CURRENCY_CHANNEL::PVP, true);
  else
    service.AddGold(own.betting_amount, CURRENCY_CHANNEL::PVP, true);
  if (MyProgress().GetCurrentPlayMode() == PlayMode::PM_PVP_ARENA)
    Hub().ArenaRevertLose();
  else
    MyDuels().TakeBackDuel();
  GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(391), EndGameDisconnect);
}

void EndlessPvPSpawner::PrepareNextWave() {
  // From two maps on a boss comes unless IsBossFighting is set. The second argument is half the
  // number of maps, rounded down: 2 gives 1, and 5 gives 2.
  if (m_TotalGenerateMap >= 2 && !IsBossFighting)
    return SpawnBossWave(m_PVPPlayerSpawner.GetBossToGenerate(), m_TotalGenerateMap / 2);
  PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
  if (referee && m_TotalGenerateMap == 0) referee->StartTimer();
  // Looks at the world of the map before, so it must stay ahead of the exchange below. Each map
  // that follows one in world 20 is 5 levels harder, say 35 after 30.
  if (m_CurrentWorld == kLastWorld) m_Level += kHarder;
  std::vector<int> waves = m_PVPPlayerSpawner.GetWavesToGenerate();
  // The queue has run dry, so a new list is made and shared. The front() below relies on it
  // bringing at least three waves.
  if (waves.empty()) {
    SendNewWavesToOther();
    waves = m_PVPPlayerSpawner.GetWavesToGenerate();
  }
  // The first wave can speak for the whole map, since CreateWaveList draws each group of three
  // from one world.
  m_PreviousWorld = std::exchange(m_CurrentWorld, GetWorldByWaveID(waves.front()));
  StartMap();
  for (const int id : waves) SpawnNextWave(FindWavePrefabById(id), m_Level, kBetweenWaves);
}

Template EndlessPvPSpawner::FindWavePrefabById(int id) const {
  // An ID that isn't in the configuration leads to a template with an empty path.
  const PvPWaveConfig* wave = m_PvPAllWaveConfig.GetWave(id);
  return Template(wave ? wave->GetPath() : "");
}

int EndlessPvPSpawner::GetWorldByWaveID(int id) const {
  const PvPWaveConfig* wave = m_PvPAllWaveConfig.GetWave(id);
  return wave ? wave->world : 1;
}

std::vector<int> EndlessPvPSpawner::CreateWaveList() const {
  Log::Info("Create Wave");
  std::vector<int> list(PVPPlayerSpawner::kBosses);
  // Numbers the bosses from 1 and shuffles them, so each comes once in a list.
  std::iota(list.begin(), list.end(), 1);
  Utilss::Shuffle(list);
  int world = RandomInt(1, kLastFirstWorld + 1);
  for (size_t i = 1; i <= PVPPlayerSpawner::kWaves; ++i) {
    const PvPWaveConfig* wave = m_PvPAllWaveConfig.GetRandomWaveByWorld(world);
    // A 0 holds the place of a wave that wasn't found, so that the groups of three don't shift.
    list.push_back(wave ? wave->id : 0);
    // Counting from 1 makes the world change after waves 3, 6, 9 and so on.
    if (i % kWavesOfMap) continue;
    // Draws until the world differs from the last, so that two maps in a row of one list don't
    // share theirs.
    for (const int last = world; world == last;) world = RandomInt(kFirstLaterWorld, kLastWorld + 1);
  }
  return list;
}

void EndlessPvPSpawner::PushData() const {
  RoomsPort::Get().SetRoomProperties(Data::Table{{"WaveIDs", ToData(CreateWaveList()).Write()}, {"LockerID", "1"}});
}

void EndlessPvPSpawner::SendNewWavesToOther() {
  const std::vector<int> list = CreateWaveList();
  PhotonNetworkManager::Instance()->RaiseEvent(RoomEventCode::WAVE_IDS, ToData(list).Write(), false);
  // The list that is sent is also queued here, so that both sides play from the same one.
  m_PVPPlayerSpawner.AddWaveIDs(list);
  IsReceiverFirstWave = true;
}

bool EndlessPvPSpawner::ConvertStringToList(const std::string& json, std::vector<int>& list) const {
  Data data;
  // The length must fit exactly, because only the position tells a boss from a wave.
  if (!Data::Parse(json, data) || data.Count() != PVPPlayerSpawner::kBosses + PVPPlayerSpawner::kWaves) return false;
  list.clear();
  for (const Data& entry : data.Items()) {
    const int id = entry.IsNumber() ? entry.Int() : 0;
    // The size so far is the index of this entry. An entry that isn't a number became 0, which
    // fails the range of the bosses. After a false result the list may be half filled and mustn't
    // be used.
    const bool isBoss = list.size() < PVPPlayerSpawner::kBosses;
    if (isBoss ? id < 1 || id > int(PVPPlayerSpawner::kBosses) : !m_PvPAllWaveConfig.GetWave(id)) return false;
    list.push_back(id);
  }
  return true;
}

void EndlessPvPSpawner::OnEventCall(const RoomEvent& event) {
  const std::vector<RoomMember> members = RoomsPort::Get().Members();
  // Messages count only from somebody who is in the room at this moment.
  const bool isMember = std::ranges::find(members, event.member, &RoomMember::number) != members.end();
  if (event.kind != RoomEvent::Kind::MESSAGE || !isMember) return;
  switch (static_cast<RoomEventCode>(event.code)) {
    case RoomEventCode::WAVE_IDS: {
      std::vector<int> list;
      // Checked before anything is queued, so a list that is turned down changes neither the
      // queues nor the flag.
      if (!ConvertStringToList(event.content.Text(), list)) return Log::Warn("A list of waves from the room is none");
      m_PVPPlayerSpawner.AddWaveIDs(list);
      IsReceiverFirstWave = true;
      return;
    }
    case RoomEventCode::OPPONENT_FINISHED:
      if (PanelIngame* display = GUIManager::Instance()->GetPanelIngame()) display->TurnOnPvPWarning(false);
      return;
    case RoomEventCode::REQUEST_WAVES:
      // Only the master answers, or several members would each send a different list.
      if (PhotonNetworkManager::IsMaster()) SendNewWavesToOther();
      return;
    default: return;
  }
}
