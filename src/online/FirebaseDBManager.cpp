/*
 * Turns ids, gift codes and kinds of record into paths below one root and hands them to the cloud
 * database port. An empty path is the shared sign for a request that must not go out: the path
 * builders return it for an unfit id or code. Read and Push then answer it themselves through the
 * frame loop, Read as a missing record and Push as a failure.
 */
#include "online/FirebaseDBManager.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/HubRecords.h"
#include "game/Shortcuts.h"
#include "online/FlagManager.h"
#include "online/UserProfile.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

constexpr const char* kRoot = "UserData";

// An id or code is one segment of a path, whatever was typed.
bool IsSegment(const std::string& name) {
  // A slash would lead into another branch, and an empty name would address the whole table of
  // players. The cast matters where char is signed: letters beyond ASCII would be negative there
  // and count as control characters.
  return !name.empty() && name != "-1" && name != "." && name != ".." &&
         std::ranges::none_of(name, [](char letter) { return uint8_t(letter) <= ' ' || letter == '/'; });
}

std::string UserPath(const std::string& id) { return IsSegment(id) ? FirebaseDBManager::USER_DATA_PATH + id : ""; }

}

void FirebaseDBManager::Read(const std::string& path, int last, std::function<void(const CloudAnswer&)> onRead) {
  // Reported as reached but without a value, so that Pull and PullList give their reader null and
  // don't call onFailed.
  if (path.empty()) return PostToFrameLoop([onRead = std::move(onRead)] { onRead({.isReached = true}); });
  CloudDatabasePort::Get().Read(kRoot + path, last, std::move(onRead));
}

void FirebaseDBManager::Push(const Data& value, const std::string& path, OnDone onDone) {
  if (!onDone) onDone = [](bool) {};
  if (path.empty()) return PostToFrameLoop([onDone = std::move(onDone)] { onDone(false); });
  CloudDatabasePort::Get().Write(kRoot + path, value, std::move(onDone));
}

// No text deletes what is there; one that can't be read doesn't.
void FirebaseDBManager::PushJson(const std::string& json, const std::string& path, OnDone onDone) {
  Data value;
  // Text that can't be parsed goes to the empty path, where Push reports false without asking the
  // database.
  const bool isSound = json.empty() || Data::Parse(json, value);
  Push(value, isSound ? path : "", std::move(onDone));
}

// Typed codes are plain names. A prize's code has its winner's id before the comma.
bool FirebaseDBManager::IsGiftCode(const std::string& code) {
  const size_t comma = code.find(',');
  // For the player with id 123, "123,box" can pass and "124,box" can't. The limits of 4 and 32
  // characters hold only for codes without a comma.
  if (comma != code.npos)
    return code.substr(0, comma) == Profile().m_FacebookID && Files::IsPlainName(code.substr(comma + 1));
  return code.size() >= 4 && code.size() <= 32 && Files::IsPlainName(code);
}

void FirebaseDBManager::TakeGift(const std::string& code, std::function<void(bool, const ItemGiftPackage*)> onTaken) {
  // An impossible code is told as reached with no gift, so the caller can tell it from a lost
  // connection.
  if (!IsGiftCode(code)) return PostToFrameLoop([onTaken = std::move(onTaken)] { onTaken(true, nullptr); });
  CloudDatabasePort::Get().Take(kRoot + GiftPath(code), [onTaken = std::move(onTaken)](const CloudAnswer& answer) {
    ItemGiftPackage gift;
    const bool isThere = !answer.value.IsNone() && FromData(answer.value, gift);
    // The gift lives only as long as this call; a receiver who needs it later must copy it.
    onTaken(answer.isReached, isThere ? &gift : nullptr);
  });
}

void FirebaseDBManager::PushGiftDataUser(const std::string& code, const ItemGiftPackage& gift, OnDone onComplete) {
  Push(ToData(gift), IsGiftCode(code) ? GiftPath(code) : "", std::move(onComplete));
}

std::string FirebaseDBManager::PathOf(SingleDataType type, const std::string& id) {
  switch (type) {
    case SingleDataType::BOSS_DATA: return BOSS_DATA_PATH;
    // Only USER_OTHER_DATA uses the id that was passed in; for the player's own record it is
    // ignored.
    case SingleDataType::USER_DATA: return UserPath(Profile().GetUniqueID());
    case SingleDataType::USER_OTHER_DATA: return UserPath(id);
    case SingleDataType::GIFT_CAMPAIGN: return GIFT_CAMPAIGN_DATA_PATH;
    case SingleDataType::USER_DATA_BY_FACEBOOK: return UserPath(ProfileManager::Instance()->GetFacebookID());
  }
  return "";
}

void FirebaseDBManager::UploadToFirebase(DataType type) {
  if (type != DataType::BOSS_RANK) return;
  const BossEventDamageRanking row = GetJsonBossEventDamageRanking();
  // The row's name is the player's id, so a later upload goes to the same place and adds no second
  // row.
  if (IsSegment(row.id)) Push(ToData(row), BOSS_RANK_DATA_PATH + ("/" + row.id));
}

void FirebaseDBManager::UploadToFirebase(SingleDataType type, const std::string& id, const std::string& json,
                                         OnDone onComplete) {
  // At most one of these conditions holds, so onComplete is moved from once at most.
  if (type == SingleDataType::USER_DATA) PushUserData();
  if (type == SingleDataType::USER_OTHER_DATA) PushOtherUserData(std::move(onComplete), id, json);
  if (type == SingleDataType::GIFT_CAMPAIGN) PushJson(json, GIFT_CAMPAIGN_DATA_PATH, std::move(onComplete));
}

std::string FirebaseDBManager::Nation() { return FlagManager::Instance()->GetMyContryName(); }

void FirebaseDBManager::PushUserData() {
  // Has to come before ToJsonString, which writes the profile as it stands at that moment.
  Profile().PrepareDataToSave();
  PushOtherUserData({}, Profile().GetUniqueID(), Profile().ToJsonString());
}

void FirebaseDBManager::PushOtherUserData(OnDone onComplete, const std::string& id, const std::string& json) {
  PushJson(json, UserPath(id), std::move(onComplete));
}

void FirebaseDBManager::DeleteUserData() {
  Push({}, UserPath(Profile().GetUniqueID()),
       [](bool isDone) { Log::Info(isDone ? "Delete Complete" : "Delete failed"); });
}
