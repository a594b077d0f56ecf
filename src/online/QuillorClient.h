#pragma once

#include <optional>

#include "online/UserProfile.h"

// What the game and its server say to each other: each request is one record, and so is each reply. They travel packed,
// as tables of their fields' names.

enum class DeviceType { WINDOW, ANDROID, IOS, FACEBOOK };
enum class FriendReqStt { PENDING, ACCEPTED, DENIED, BLOCKED };

// A profile as the server keeps it. Each copy has a number, and knows that of the copy which it grew from; early ones
// have none.
struct UserDataObject {
  std::string id, data;
  float playTime = 0; // seconds
  int64_t copy = 0, grewFrom = 0;
  std::string device; // which sent it, as the server knows
  RECORD(id, data, playTime, copy, grewFrom, device)
};

struct FriendRequest {
  std::optional<std::string> reqId; // the server gives it
  std::string fId, fName, tId, tName;
  int stt = 0;
  int64_t time = 0;
  RECORD(reqId, fId, fName, tId, tName, stt, time)
};

// The alien mode's ranking as a file keeps it.
struct RankJson {
  std::vector<AlienObjectRanking> records;
  RECORD(records)
};

namespace QuillorClient {

enum class RequestType {
  SAVE_GAME = 2,
  LOAD_GAME,
  PUSH_LEADERBOARD,
  READ_LEADERBOARD,
  PUSH_PVP_LEADERBOARD,
  READ_PVP_LEADERBOARD,
  PUSH_ARENA_LEADERBOARD,
  READ_ARENA_LEADERBOARD,
  PUSH_ALIEN_LEADERBOARD,
  READ_ALIEN_LEADERBOARD,
  SEND_FRIEND_REQUEST,
  ANSWER_FRIEND_REQUEST,
  FETCH_FRIEND_REQUEST,
  FETCH_SENT_FRIEND_REQUEST,
  DELETE_FRIEND_REQUEST
};

template <class T>
struct SavePlayerDataRequest {
  RequestType type{};
  T data;
  DeviceType deviceType{};
  RECORD(type, data, deviceType)
};

template <class T>
struct SaveRankingDataRequest {
  RequestType type{};
  T data;
  RECORD(type, data)
};

struct GetPlayerDataRequest {
  RequestType type{};
  DeviceType deviceType{};
  std::string id;
  RECORD(type, deviceType, id)
};

struct GetGameRankingDataRequest {
  RequestType type{};
  std::string id;
  int size = 0;
  std::string cc;
  bool global = false;
  RECORD(type, id, size, cc, global)
};

struct GetRankingDataRequest {
  RequestType type{};
  std::string id;
  int size = 0;
  std::string cc; // "gl" is the whole world
  RECORD(type, id, size, cc)
};

struct SendFriendReqRequest {
  RequestType type{};
  FriendRequest req;
  RECORD(type, req)
};

struct AnswerFriendReqRequest {
  RequestType type{};
  std::string reqId;
  int stt = 0;
  RECORD(type, reqId, stt)
};

struct FetchFriendReqRequest {
  RequestType type{};
  std::string tId;
  int skip = 0, limit = 0;
  RECORD(type, tId, skip, limit)
};

struct FetchSentFriendReqRequest {
  RequestType type{};
  std::string fId;
  int skip = 0, limit = 0;
  RECORD(type, fId, skip, limit)
};

struct DeleteFriendReqRequest {
  RequestType type{};
  std::string reqId;
  RECORD(type, reqId)
};

struct QuillorResponse {
  static constexpr int kOutgrown = 3; // of a save: the account's copy is newer than the one that this grew from

  int status = 0; // 0 is success
  RECORD(status)
};

template <class T>
struct QuillorMultiResponse {
  std::optional<std::vector<T>> records;
  int status = 0;
  std::string rank; // the asking player's own, on the campaign's board
  RECORD(records, status, rank)
};

template <class T>
struct QuillorSingleResponse {
  std::optional<T> data;
  int status = 0;
  RECORD(data, status)
};

}

using QuillorClient::QuillorResponse;
