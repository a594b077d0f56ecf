#pragma once

#include <functional>
#include <string>

// A profile as the game's server keeps it.
struct UserDataObject {
  std::string id, data;
  double playTime = 0;
};

struct QuillorResponse {
  int status = 0; // 0 is success
};

// The game's own server: the cloud copy of the profile, leaderboards, friend requests.
class QuillorDataController {
 public:
  static QuillorDataController* Instance();

  // Null when the server has none. A server that can't be reached says nothing about it: that is `onFailed`.
  void LoadPlayerProfile(std::function<void(const UserDataObject*)> callback, std::function<void()> onFailed = {});
  void SavePlayerProfile(std::function<void(const QuillorResponse*)> callback);
  void LoadSelfGameRankingData(std::function<void()> callback, const std::string& code, bool global) {}
  void SaveGameRankingData() {}
  void SavePVPRankingData() {}
  void SaveArenaRankingData() {}
  void SaveAlienRankingData() {}
  void RequestFriend(std::function<void(const QuillorResponse*)> callback, const std::string& source,
                     const std::string& des) {}
};
