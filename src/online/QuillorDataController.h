#pragma once

#include <functional>
#include <string>

#include "online/QuillorClient.h"
#include "online/QuillorConnector.h"

class PlayerProfile;

// The game's own server: the cloud copy of the profile, leaderboards, friend requests. Nothing is sent for a player
// without an account. Callbacks may be missing; when the server can't be reached, only `onFailed` is called.
class QuillorDataController {
 public:
  using OnResponse = std::function<void(const QuillorResponse* reply)>; // null for an empty reply
  using OnFailed = QuillorConnector::OnFailed;
  template <class Row>
  using OnRows = std::function<void(const std::vector<Row>* rows)>;

  static QuillorDataController* Instance();

  // Null when the server has none.
  void LoadPlayerProfile(std::function<void(const UserDataObject*)> callback, OnFailed onFailed = {});
  void LoadPlayerProfile(std::function<void(const UserDataObject*)> callback, const std::string& id, OnFailed onFailed);
  void SavePlayerProfile(OnResponse callback);
  // By operators. False for a record of nobody.
  bool SavePlayerProfile(const PlayerProfile& profile, OnResponse callback);
  void SaveOtherPlayerProfile(OnResponse callback, const std::string& id, const std::string& json);

  // `code` is a country's, or "gl" for the whole world.
  void LoadSelfGameRankingData(OnRows<GameRankUserJson> callback, const std::string& code, bool global);
  void LoadGameRankingData(OnRows<GameRankUserJson> callback, const std::string& code, bool global,
                           OnFailed onFailed = {});
  void LoadPVPRankingData(OnRows<PvPRankUserJson> callback, const std::string& code, OnFailed onFailed = {});
  void LoadArenaRankingData(OnRows<ArenaObjectRanking> callback, const std::string& code, OnFailed onFailed = {});
  void LoadAlienRankingData(OnRows<AlienObjectRanking> callback, const std::string& code, OnFailed onFailed = {});
  void SaveGameRankingData();
  void SavePVPRankingData();
  void SaveArenaRankingData();
  void SaveAlienRankingData();

  void RequestFriend(OnResponse callback, const std::string& source, const std::string& des);
  void FetRequest(OnRows<FriendRequest> callback, OnFailed onFailed = {});     // from others
  void FetRequestSend(OnRows<FriendRequest> callback, OnFailed onFailed = {}); // to others
  void DeleteRequest(OnResponse callback, const std::string& reqId);

  QuillorConnector connector;
  int size = 50; // rows of a leaderboard
};
