#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/ItemPackage.h"
#include "online/ports/CloudDatabasePort.h"

// What a gift code holds.
struct ItemGiftPackage {
  std::vector<ItemPackage> listItem;
  RECORD(listItem)
};

enum class DataType { BOSS_DATA, BOSS_RANK, EVENT_1_RANK, GIFT_CAMPAIGN };
enum class SingleDataType { BOSS_DATA, USER_DATA, USER_OTHER_DATA, GIFT_CAMPAIGN, USER_DATA_BY_FACEBOOK };

// The game's paths in the cloud database, and an operation for each kind of record there. Who reads gets null when
// there is no such record; when the database can't be reached, too, unless he gives an `onFailed`.
class FirebaseDBManager {
 public:
  template <class T>
  using OnRecord = std::function<void(const T*)>;
  template <class T>
  using OnList = std::function<void(const std::vector<T>*)>;
  using OnFailed = std::function<void()>;
  using OnDone = std::function<void(bool)>;

  static constexpr int ROW_COUNT = 30; // of a ranking
  // All below one root. A player's id or a country's name follows where a path ends in "/".
  static constexpr const char *USER_DATA_PATH = "/UserProfile/", *BOSS_DATA_PATH = "/BossEventData/1",
                              *GIFT_CAMPAIGN_DATA_PATH = "/GiftCampaign",
                              *BOSS_RANK_DATA_PATH = "/RankingArea/Boss/Rank_22",
                              *PVP_GLOBAL_DATA_PATH = "/RankingArea/PvP/Global_v3",
                              *PVP_NATION_DATA_PATH = "/RankingArea/PvP/Nation_v3/",
                              *GAME_GLOBAL_DATA_PATH = "/RankingArea/Game/Global_v3",
                              *GAME_NATION_DATA_PATH = "/RankingArea/Game/Nation_v3/",
                              *ARENA_RANK_DATA_PATH = "/RankingArea/ArenaV2";

  template <class T>
  void Pull(const std::string& path, OnRecord<T> onRecord, OnFailed onFailed = {}) {
    Read(path, 0, [onRecord = std::move(onRecord), onFailed = std::move(onFailed)](const CloudAnswer& answer) {
      if (!answer.isReached && onFailed) return onFailed();
      if (answer.value.IsNone()) return onRecord(nullptr);
      T record{};
      FromData(answer.value, record);
      onRecord(&record);
    });
  }
  template <class T>
  void PullList(const std::string& path, int amount, OnList<T> onList, OnFailed onFailed = {}) { // 0 is all
    Read(path, amount, [onList = std::move(onList), onFailed = std::move(onFailed)](const CloudAnswer& answer) {
      if (!answer.isReached && onFailed) return onFailed();
      if (answer.value.IsNone()) return onList(nullptr);
      std::vector<T> list;
      for (const auto& [name, value] : answer.value.Rows()) FromData(value, list.emplace_back());
      onList(&list);
    });
  }
  void Push(const Data& value, const std::string& path, OnDone onDone = {});

  // Gift codes. A code that can't be one isn't looked up, nor is another player's prize.
  static bool IsGiftCode(const std::string& code);
  template <class T>
  void GetGiftDataUser(const std::string& code, OnRecord<T> onComplete, OnFailed onFailed = {}) {
    Pull<T>(IsGiftCode(code) ? GiftPath(code) : "", std::move(onComplete), std::move(onFailed));
  }
  // Of all players who try, one gets the gift, and the code is gone.
  void TakeGift(const std::string& code, std::function<void(bool isReached, const ItemGiftPackage*)> onTaken);
  void PushGiftDataUser(const std::string& code, const ItemGiftPackage& gift, OnDone onComplete); // by operators

  template <class T>
  void GetFromFirebase(OnRecord<T> callback, SingleDataType type, const std::string& id, OnFailed onFailed = {}) {
    Pull<T>(PathOf(type, id), std::move(callback), std::move(onFailed));
  }
  template <class T>
  void GetFromFirebase(OnList<T> callback, DataType type, OnFailed onFailed = {}) {
    if (type == DataType::BOSS_RANK)
      PullList<T>(BOSS_RANK_DATA_PATH, ROW_COUNT, std::move(callback), std::move(onFailed));
    else if (type == DataType::GIFT_CAMPAIGN)
      PullList<T>(GIFT_CAMPAIGN_DATA_PATH, ROW_COUNT, std::move(callback), std::move(onFailed));
  }
  void UploadToFirebase(DataType type); // the player's own damage to the world boss
  void UploadToFirebase(SingleDataType type, const std::string& id, const std::string& json, OnDone onComplete);

  // Rankings from before the game had a server of its own; those of a nation are the player's.
  template <class T>
  void GetPVPGlobalRankingData(OnList<T> onComplete) {
    PullList<T>(PVP_GLOBAL_DATA_PATH, ROW_COUNT, std::move(onComplete));
  }
  template <class T>
  void GetPVPNationRankingData(OnList<T> onComplete) {
    PullList<T>(PVP_NATION_DATA_PATH + Nation(), ROW_COUNT, std::move(onComplete));
  }
  template <class T>
  void GetGameGlobalRankingData(OnList<T> onComplete) {
    PullList<T>(GAME_GLOBAL_DATA_PATH, ROW_COUNT, std::move(onComplete));
  }
  template <class T>
  void GetGameNationRankingData(OnList<T> onComplete) {
    PullList<T>(GAME_NATION_DATA_PATH + Nation(), ROW_COUNT, std::move(onComplete));
  }
  template <class T>
  void GetArenaRankingData(OnList<T> onComplete) {
    PullList<T>(ARENA_RANK_DATA_PATH, ROW_COUNT, std::move(onComplete));
  }

  // The player's record, which the game's own server keeps in its place by now.
  void PushUserData();
  void PushOtherUserData(OnDone onComplete, const std::string& id, const std::string& json);
  void DeleteUserData();

 private:
  static std::string Nation();
  void PushJson(const std::string& json, const std::string& path, OnDone onDone);
  static void Read(const std::string& path, int last, std::function<void(const CloudAnswer&)> onRead);
  static std::string GiftPath(const std::string& code) { return std::string(GIFT_CAMPAIGN_DATA_PATH) + "/" + code; }
  static std::string PathOf(SingleDataType type, const std::string& id);
};
