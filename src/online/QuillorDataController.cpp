/*
 * Turns the game's wishes into request records for the server and its replies into callbacks.
 * Writes go through PostChange, leaderboard and friend lists through Read, and profiles through
 * Load; these three share the one connector of the singleton. The player's id and the rows to push
 * are taken from the current profile at the moment of the call. Reading the campaign's board also
 * writes to that profile.
 */
#include "online/QuillorDataController.h"

#include <charconv>

#include "engine/Log.h"
#include "game/HubRecords.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

using namespace QuillorClient;
using OnFailed = QuillorDataController::OnFailed;
using OnResponse = QuillorDataController::OnResponse;

const std::string& OwnID() { return Profile().m_FacebookID; }

// Both "" and "-1" stand for nobody. `refused` names the action in the log: "push pvp rank" ends
// the line with "push pvp rank failed".
bool IsUsable(const std::string& id, const char* refused) {
  if (!id.empty() && id != "-1") return true;
  Log::Info(std::string("fbid null, login facebook first, ") + refused + " failed");
  return false;
}

QuillorConnector& Connector() { return QuillorDataController::Instance()->connector; }

// Sends a change for which only the reply matters. No failure handler is passed on, so `callback`
// stays silent when the server can't be reached or understood; for an empty reply it runs with
// null.
template <class Request>
void PostChange(const Request& request, OnResponse callback = {}) {
  Connector().Request<QuillorResponse>(request, [callback = std::move(callback)](const QuillorResponse* reply) {
    if (callback) callback(reply);
  });
}

// Fetches rows of one kind. `onFailed` is copied into the reply handler and also given to the
// connector, because either may have to call it.
template <class Row, class Request>
void Read(const Request& request, QuillorDataController::OnRows<Row> callback, OnFailed onFailed) {
  Connector().Request<QuillorMultiResponse<Row>>(
      request,
      [callback = std::move(callback), onFailed](const QuillorMultiResponse<Row>* reply) {
        // An empty reply counts as a failure here, while PostChange hands it on as null.
        if (!reply) return onFailed ? onFailed() : void();
        // Only the campaign's request leads to a reply with the player's own rank. It is stored
        // before the callback runs, so the callback can already read it from the profile. A
        // missing rank, or a player with the id "-1", is stored as "0", even if the server sent
        // "17".
        if constexpr (std::is_same_v<Request, GetGameRankingDataRequest>) {
          Profile().m_SelfGameRanking = reply->rank.empty() || OwnID() == "-1" ? "0" : reply->rank;
          Log::Debug("Rank user is : " + reply->rank);
        }
        // Null means that the reply had no list at all, which differs from an empty list.
        if (callback) callback(reply->records ? &*reply->records : nullptr);
      },
      onFailed);
}

// Drops a row that belongs to nobody before it reaches the server. The result of a push isn't
// reported to the caller.
template <class Row>
void Push(RequestType type, const Row& row, const char* refused) {
  if (IsUsable(row.id, refused)) PostChange(SaveRankingDataRequest<Row>{type, row});
}

// False means that nothing was sent and that `callback` will not run. True only means that the
// request is on its way; whether the server took it is in the reply's status, such as kOutgrown.
// For that judgement the record carries both its own number and that of the copy it grew from.
bool Save(const PlayerProfile& profile, int64_t copy, DeviceType device, OnResponse callback) {
  if (!IsUsable(profile.m_FacebookID, "save game")) return false;
  const UserDataObject data{profile.m_FacebookID, profile.ToJsonString(), float(profile.GetTotalPlayTime()), copy,
                            profile.GetLatestCopy()};
  PostChange(SavePlayerDataRequest<UserDataObject>{RequestType::SAVE_GAME, data, device}, std::move(callback));
  return true;
}

// What an operator brings back is new to the player's devices, also when they have had it before.
int64_t NewCopyNumber() { return Clock::Utc().Milliseconds(); }

// Keeps "no such record" apart from "no answer": `callback` gets null only when the server reports
// success without data, and an empty reply or another status goes to `onFailed`. A caller that
// mixed the two could take a failed read for a player without a cloud copy.
void Load(const std::string& id, std::function<void(const UserDataObject*)> callback, OnFailed onFailed) {
  Connector().Request<QuillorSingleResponse<UserDataObject>>(
      GetPlayerDataRequest{RequestType::LOAD_GAME, DeviceType::ANDROID, id},
      [callback = std::move(callback), onFailed](const QuillorSingleResponse<UserDataObject>* reply) {
        if (!reply || reply->status != 0) { // which says nothing about the record
          if (onFailed) onFailed();
        } else if (callback) {
          callback(reply->data ? &*reply->data : nullptr);
        }
      },
      onFailed);
}

}

// Created at the first call and kept until the program ends, so the pointer may be stored but not
// deleted.
QuillorDataController* QuillorDataController::Instance() {
  static QuillorDataController instance;
  return &instance;
}

void QuillorDataController::LoadPlayerProfile(std::function<void(const UserDataObject*)> callback, OnFailed onFailed) {
  Load(ProfileManager::Instance()->GetFacebookID(), std::move(callback), std::move(onFailed));
}
void QuillorDataController::LoadPlayerProfile(std::function<void(const UserDataObject*)> callback,
                                              const std::string& id, OnFailed onFailed) {
  Load(id, std::move(callback), std::move(onFailed));
}

// Keeps the profile's own copy number, unlike the operators' saves, which take a new one from the
// clock. For a player without an id the callback doesn't run, and the result of Save is dropped.
void QuillorDataController::SavePlayerProfile(OnResponse callback) {
  Save(Profile(), Profile().GetCopyNumber(), DeviceType::ANDROID, std::move(callback));
}
bool QuillorDataController::SavePlayerProfile(const PlayerProfile& profile, OnResponse callback) {
  return Save(profile, NewCopyNumber(), DeviceType::IOS, std::move(callback));
}

// Sends `json` unchanged and parses it only to find the play time that the record carries beside
// it. The copy it grew from stays 0, since only the text is known here.
void QuillorDataController::SaveOtherPlayerProfile(OnResponse callback, const std::string& id,
                                                   const std::string& json) {
  if (!IsUsable(id, "save game")) return;
  Data profile;
  Data::Parse(json, profile);
  const std::string& text = profile["m_sTotalPlayTime"].Text();
  // Stays 0 when the text doesn't begin with a number, because from_chars then leaves it
  // untouched. "120.5" gives 120.5.
  float playTime = 0;
  std::from_chars(text.data(), text.data() + text.size(), playTime);
  Log::Info("Play Time " + std::to_string(playTime));
  const UserDataObject data{id, json, playTime, NewCopyNumber()};
  PostChange(SavePlayerDataRequest<UserDataObject>{RequestType::SAVE_GAME, data, DeviceType::ANDROID},
             std::move(callback));
}

// Sends a size of 0 where the other boards send `size`. The player's own rank still reaches the
// profile through Read.
void QuillorDataController::LoadSelfGameRankingData(OnRows<GameRankUserJson> callback, const std::string& code,
                                                    bool global) {
  Read(GetGameRankingDataRequest{RequestType::READ_LEADERBOARD, OwnID(), 0, code, global}, std::move(callback), {});
}
void QuillorDataController::LoadGameRankingData(OnRows<GameRankUserJson> callback, const std::string& code, bool global,
                                                OnFailed onFailed) {
  // `size` is shared by the four boards read from here on, so changing it changes the next request
  // of each.
  Read(GetGameRankingDataRequest{RequestType::READ_LEADERBOARD, OwnID(), size, code, global}, std::move(callback),
       std::move(onFailed));
}
void QuillorDataController::LoadPVPRankingData(OnRows<PvPRankUserJson> callback, const std::string& code,
                                               OnFailed onFailed) {
  Read(GetRankingDataRequest{RequestType::READ_PVP_LEADERBOARD, OwnID(), size, code}, std::move(callback),
       std::move(onFailed));
}
void QuillorDataController::LoadArenaRankingData(OnRows<ArenaObjectRanking> callback, const std::string& code,
                                                 OnFailed onFailed) {
  Read(GetRankingDataRequest{RequestType::READ_ARENA_LEADERBOARD, OwnID(), size, code}, std::move(callback),
       std::move(onFailed));
}
void QuillorDataController::LoadAlienRankingData(OnRows<AlienObjectRanking> callback, const std::string& code,
                                                 OnFailed onFailed) {
  Read(GetRankingDataRequest{RequestType::READ_ALIEN_LEADERBOARD, OwnID(), size, code}, std::move(callback),
       std::move(onFailed));
}

void QuillorDataController::SaveGameRankingData() {
  Push(RequestType::PUSH_LEADERBOARD, GetJsonGameRankUser(), "push game rank");
}
void QuillorDataController::SavePVPRankingData() {
  Push(RequestType::PUSH_PVP_LEADERBOARD, GetJsonPvPRankUser(), "push pvp rank");
}
void QuillorDataController::SaveArenaRankingData() {
  Push(RequestType::PUSH_ARENA_LEADERBOARD, GetJsonArenaObjectRanking(), "push arena rank");
}
void QuillorDataController::SaveAlienRankingData() {
  Push(RequestType::PUSH_ALIEN_LEADERBOARD, GetJsonAlienObjectRanking(), "push alien rank");
}

void QuillorDataController::RequestFriend(OnResponse callback, const std::string& source, const std::string& des) {
  // Only the ids are passed in, so the other player's name goes out as a fixed text. The request's
  // own id is left for the server, and `stt` stays 0, which is PENDING.
  const FriendRequest request{.fId = source, .fName = Profile().m_FacebookName, .tId = des, .tName = "==="};
  PostChange(SendFriendReqRequest{RequestType::SEND_FRIEND_REQUEST, request}, std::move(callback));
}
void QuillorDataController::FetRequest(OnRows<FriendRequest> callback, OnFailed onFailed) {
  // Skips 0 and takes at most 99, with no further pages. The player is the receiver, `tId`.
  Read(FetchFriendReqRequest{RequestType::FETCH_FRIEND_REQUEST, OwnID(), 0, 99}, std::move(callback),
       std::move(onFailed));
}
void QuillorDataController::FetRequestSend(OnRows<FriendRequest> callback, OnFailed onFailed) {
  // The same window of 99, but here the player is the sender, `fId`.
  Read(FetchSentFriendReqRequest{RequestType::FETCH_SENT_FRIEND_REQUEST, OwnID(), 0, 99}, std::move(callback),
       std::move(onFailed));
}
void QuillorDataController::DeleteRequest(OnResponse callback, const std::string& reqId) {
  PostChange(DeleteFriendReqRequest{RequestType::DELETE_FRIEND_REQUEST, reqId}, std::move(callback));
}
