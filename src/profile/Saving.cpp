// The save on the device: when it is written, and where it is found again.

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/Utilss.h"
#include "engine/App.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "events/Event7DayManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "quests/AchievementManager.h"
#include "ui/base/GUIManager.h"

namespace {

constexpr double kThrottle = 5; // seconds between ordinary saves
constexpr const char* kSaveKey = "SuperFetch";
// 1 while the copy in the settings is newer than the file.
constexpr const char* kIsFileBehind = "key_save_file_behind";

bool IsInBattle() {
  const GameManager* hub = GameManager::Instance();
  return hub && hub->GetGameState() == GameState::INGAME && !hub->IsWon() && !hub->IsLoss();
}

// The file's password: five letters of this installation, beside the save and for its owner alone.
std::string Password() {
  const std::string path = ProfileManager::GetDataFolderPath() + "/mi.key";
  const auto isLetter = [](char c) { return c >= 'a' && c <= 'z'; };
  std::string password;
  if (Files::Read(path, password) && password.size() == 5 && std::ranges::all_of(password, isLetter)) return password;
  password = SecureRandom(5);
  for (char& c : password) c = char('a' + uint8_t(c) % 26);
  if (!Files::Write(path, password, true)) Log::Error("The key of the save can't be written");
  return password;
}

// The last key of a saved record is the hash of what stands before it: enough to tell a flipped letter.
constexpr std::string_view kSumKey = R"(,"sum":")", kSumEnd = R"("})";
constexpr size_t kSumSize = 32;

std::string Sealed(std::string record) {
  if (record.empty()) return record;
  record.pop_back(); // its closing brace
  const std::string sum = Hex(Md5(record));
  return record.append(kSumKey).append(sum).append(kSumEnd);
}

// Also true for early saves, which have no hash.
bool IsWhole(std::string_view record) {
  const size_t tail = kSumKey.size() + kSumSize + kSumEnd.size();
  if (record.size() < tail) return true;
  const std::string_view seal = record.substr(record.size() - tail);
  return !seal.starts_with(kSumKey) ||
         seal.substr(kSumKey.size(), kSumSize) == Hex(Md5(record.substr(0, record.size() - tail)));
}

}

void PlayerProfile::SaveDataToLocal(bool checkCooldown) {
  m_IsSaveOwed = checkCooldown && m_SaveCooldownTime > 0;
  if (m_IsSaveOwed) return;
  m_SaveCooldownTime = kThrottle;
  if (ProfileManager* service = ProfileManager::Instance()) service->SaveWithin(0);
}

void PlayerProfile::SaveCounters() {
  if (ProfileManager* service = ProfileManager::Instance()) service->SaveWithin(1);
}

void PlayerProfile::UpdateSaveCooldownTime() {
  if (m_SaveCooldownTime > 0) m_SaveCooldownTime -= Time::RealDelta;
  if (m_SaveCooldownTime <= 0 && m_IsSaveOwed) SaveDataToLocal(true);
}

void PlayerProfile::PrepareDataToSave() {
  m_sCurrentOnlineTime = TextOf(m_CurrentOnlineTime);
  m_sTotalPlayTime = TextOf(m_TotalPlayTime);
  for (const PartList* parts : {&m_MainShips, &m_SubShips, &m_CorePowers})
    for (const auto& part : *parts) part->PrepareDataToSave();
  Seasons().UpdateEventItemToData();
  SaveTimers();
}

// Writing.

void ProfileManager::SaveWithin(double seconds) {
  m_WriteAt = std::min(m_WriteAt, Time::RealNow + seconds);
  if (!m_Writing.IsRunning()) m_Writing = Start(WriteInTime());
}

Routine ProfileManager::WriteInTime() {
  while (m_WriteAt != kNever) {
    co_await EndOfFrame();
    if (Time::RealNow >= m_WriteAt || !IsInBattle()) Flush();
  }
}

void ProfileManager::Flush() {
  if (std::exchange(m_WriteAt, kNever) == kNever || !m_LocalProfile) return;
  if (std::exchange(m_IsAsOne, false)) Settings::SetInt(kIsFileBehind, 1);
  m_LocalProfile->PrepareDataToSave();
  SaveDataText(Sealed(m_LocalProfile->ToJsonString()));
}

// The settings go first, with the record's copy in them, and that copy counts until the file is written, too.
void ProfileManager::SaveAsOne() {
  m_IsAsOne = true;
  SaveWithin(0);
}

void ProfileManager::FlushAsOne() {
  SaveAsOne();
  Flush();
}

void ProfileManager::Mark(const std::string& key, int value) {
  Settings::SetInt(key, value);
  SaveAsOne();
}

// The file is complete when this returns. The copy in the settings follows within a second, and waits for the disk.
bool ProfileManager::SaveDataText(const std::string& data) {
  constexpr int kAttempts = 3;
  if (data.empty()) return false; // it would wipe both copies
  Settings::SetText(kSaveKey, data);
  const bool isFileBehind = Settings::GetInt(kIsFileBehind) == 1;
  if (isFileBehind) Settings::Save(); // that copy counts until the file is up to date
  const std::string bytes = Utilss::GetBytes(Utilss::EnCryptMD5(data, Password()));
  do {
    if (!Files::Write(GetObfuscatePlayerFile(), bytes, true, true)) continue;
    m_SaveFailTime = 0;
    Settings::SetInt(kIsFileBehind, 0);
    if (isFileBehind) Settings::Save();
    return true;
  } while (++m_SaveFailTime < kAttempts);
  Log::Error("Save Error " + GetObfuscatePlayerFile() + " can't be written");
  Settings::SetInt(kIsFileBehind, 1);
  if (!Settings::Save() && Scene::Name() == "MainMenu" && !std::exchange(m_HasToldLoss, true))
    GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(1040));
  return false;
}

// Reading.

void ProfileManager::CreateNewPlayer() {
  m_LocalProfile = std::make_shared<PlayerProfile>();
  m_LocalProfile->CreateNewPlayer();
  m_LocalProfile->SaveDataToLocal(true);
  FollowRecord();
}

void ProfileManager::CreateOrLoadLocalProfile() {
  Log::Info("Create Or Load Data");
  const bool isFileBehind = Settings::GetInt(kIsFileBehind) == 1;
  if (!isFileBehind || !LoadWhole(Settings::GetText(kSaveKey))) {
    if (Files::Exists(GetPlayerCacheFile()))
      LoadLegacyFile();
    else if (Files::Exists(GetObfuscatePlayerFile()))
      LoadFile();
    else if (isFileBehind)
      LoadDataFromPref();
    else
      CreateNewPlayer();
  }
  TakeOverFreeReselects();
}

// What shows a part of the record elsewhere, and begins anew with another one.
void ProfileManager::FollowRecord() {
  m_AchievementManager->Load();
  EventManager::TriggerEvent("UpdateMainQuestContent");
  InitialPhotonData();
  Event7DayManager::Instance()->UpdateRemoteConfig();
}

void ProfileManager::LoadFile() {
  const std::string path = GetObfuscatePlayerFile(), text = GetDataFromPath(path);
  if (LoadWhole(text)) return;
  KeepFileAside(path);
  if (LoadWhole(Settings::GetText(kSaveKey))) return;
  if (LoadDataToPlayerProfile(text)) return m_LocalProfile->SaveDataToLocal(false);
  LoadDataFromPref();
}

bool ProfileManager::LoadWhole(const std::string& data) { return IsWhole(data) && LoadDataToPlayerProfile(data); }

// Early versions wrote plain text.
void ProfileManager::LoadLegacyFile() {
  const std::string path = GetPlayerCacheFile();
  std::string text;
  if (Files::Exists(GetObfuscatePlayerFile())) {
    LoadFile();
  } else if (!Files::Read(path, text) || !LoadDataToPlayerProfile(text)) {
    if (!text.empty()) Files::KeepAside(path);
    LoadDataFromPref();
  }
  m_LocalProfile->SaveDataToLocal(true);
  Flush();
  if (m_SaveFailTime == 0) Files::Delete(path);
}

std::string ProfileManager::GetDataFromPath(const std::string& path) {
  std::string bytes;
  Files::Read(path, bytes);
  std::string text = Utilss::DeCryptMD5(Utilss::GetString(bytes), Password());
  if (!text.empty()) return text;
  KeepFileAside(path);
  text = Settings::GetText(kSaveKey);
  if (!text.empty()) return text;

  SetConnectedToData(false);
  if (IsLoggedInFB()) FBLogout();
  CreateNewPlayer();
  AnalyticsManager::LogEvent("NULL_DATA", "blank", 1);
  return m_LocalProfile->ToJsonString();
}

// From here until the next write the settings hold the only copy.
void ProfileManager::KeepFileAside(const std::string& path) {
  if (!Files::Exists(path)) return;
  Settings::SetInt(kIsFileBehind, 1);
  Settings::Save();
  Files::KeepAside(path);
}

bool ProfileManager::LoadDataToPlayerProfile(const std::string& data) {
  const auto profile = data.empty() ? nullptr : PlayerProfile::FromJsonString(data);
  if (profile) profile->m_IsNewerThanSettings = Settings::GetText(kSaveKey) != data;
  return Adopt(profile);
}

bool ProfileManager::Adopt(std::shared_ptr<PlayerProfile> profile) {
  if (!profile) return false;
  std::swap(m_LocalProfile, profile); // its set-up reads the current record
  if (!m_LocalProfile->LoadLocalProfile()) {
    m_LocalProfile = std::move(profile);
    return false;
  }
  FollowRecord();
  return true;
}

void ProfileManager::LoadDataFromPref() {
  const std::string text = Settings::GetText(kSaveKey);
  if (LoadWhole(text)) return;
  if (!text.empty()) {
    const std::string path = GetDataFolderPath() + "/settings-copy";
    Files::Write(path, text, true);
    Files::KeepAside(path);
  }
  // A record with a flipped letter is better than none.
  if (!LoadDataToPlayerProfile(text)) CreateNewPlayer();
}

std::string ProfileManager::GetCacheFolderPath() { return Files::Saves() + "/cache"; }
std::string ProfileManager::GetDataFolderPath() { return Files::Saves() + "/atad"; }
std::string ProfileManager::GetPlayerCacheFile() { return Files::Saves() + "/pi.txt"; }
std::string ProfileManager::GetObfuscatePlayerFile() { return GetDataFolderPath() + "/mi.dat"; }
std::string ProfileManager::GetMyAvatarFilePath() { return GetCacheFolderPath() + "/myAvatar.png"; }
std::string ProfileManager::GetAvatarFilePathFromFacebookID(const std::string& id) {
  return GetCacheFolderPath() + "/" + Files::PlainName(id) + ".png";
}
std::string ProfileManager::GetFriendListCacheFile() { return GetCacheFolderPath() + "/friendlist.txt"; }
std::string ProfileManager::GetRequestListCacheFile() { return GetCacheFolderPath() + "/requestlist.txt"; }
std::string ProfileManager::GetInviteAbleFriendListCacheFile() {
  return GetCacheFolderPath() + "/inviteablefriendlist.txt";
}
