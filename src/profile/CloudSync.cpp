// The copy of the record in the cloud, and the player's choice when two records meet.

#include "core/EventManager.h"
#include "core/Format.h"
#include "data/LevelRecords.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/FirebaseManager.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"

namespace {

void TellSynchronized(std::initializer_list<const char*> more) {
  for (const char* event : {"TurnOffLoading", "Synchronize done", "UpdateGold", "UpdateDiamond", "UpdateLevel",
                            "UpdateStar", "UpdateLife", "UpdateShopInfo", "UpdateTutorial"})
    EventManager::TriggerEvent(event);
  for (const char* event : more) EventManager::TriggerEvent(event);
}

bool IsAccount(const std::string& id) { return !id.empty() && id != "-1"; }

// The cloud's answer may replace the record: not in a battle, nor while one is being arranged with others.
bool IsAtRest() { return Hub().GetGameState() == GameState::MENU && Scene::Name() != "MultiPlayerMenu"; }

enum class Newer { DEVICE, CLOUD, UNCLEAR };

// Which of an account's two records goes on. When each has what the other lacks, only the player knows; and a guest's
// record belongs to no account yet.
Newer FindNewer(const PlayerProfile& device, const PlayerProfile& cloud) {
  if (device.m_LinkedFacebook.empty() || device.m_LinkedFacebook != cloud.m_LinkedFacebook) {
    Log::Info("Not Match ID ");
    return Newer::UNCLEAR;
  }
  const int64_t here = device.GetCopyNumber(), there = cloud.GetLatestCopy();
  if (there == 0 && (device.GetLatestCopy() != 0 || here == cloud.GetCopyNumber())) return Newer::DEVICE;
  if (device.HasGrownFrom(there)) return Newer::DEVICE;
  if (cloud.IsOverride && cloud.m_IndexLevelPass >= device.m_IndexLevelPass) return Newer::CLOUD;
  return device.HasGrownFrom(here) || cloud.HasGrownFrom(here) ? Newer::CLOUD : Newer::UNCLEAR;
}

}

// A check of a record that is known already may fail without a word: the server refuses what is too old.
void ProfileManager::SynchronizeUserData() {
  const Ref<ProfileManager> self = this;
  QuillorDataController::Instance()->LoadPlayerProfile(
      [self](const UserDataObject* data) {
        if (self) self->OnStartingSynchronizeCloudnLocal(data);
      },
      [self] {
        if (self && !self->m_IsCloudKnown) self->OnSynchronizeFailed();
      });
}

void ProfileManager::OnStartingSynchronizeCloudnLocal(const UserDataObject* data) {
  if (!data || data->data.empty()) {
    Log::Info(data ? "LoadPlayerProfile: use local 1" : "LoadPlayerProfile: use local 2");
    return OnSynchronizeCloudAndLocalDataComplete(nullptr);
  }
  Log::Info("LoadPlayerProfile: have data on server, user server");
  const auto cloud = PlayerProfile::FromJsonString(data->data);
  if (!cloud) return OnSynchronizeFailed();
  cloud->GrowFrom(data->copy);
  if (data->device == Hub().GetDeviceID()) MyProfile().GrowFrom(data->copy);
  OnSynchronizeCloudAndLocalDataComplete(cloud);
}

void ProfileManager::OnSynchronizeFailed() {
  m_IsCloudKnown = false;
  Log::Warn("The cloud copy can't be had; the local record stays as it is");
  EventManager::TriggerEvent("TurnOffLoading");
}

// A game that was started without a network has no copy in the cloud until it has asked, and another device may have
// played while this one rested.
void ProfileManager::AskCloudAgain() {
  if (!IsLoggedInFB() || !IsAtRest()) return;
  m_IsCloudKnown ? SynchronizeUserData() : GetMyInfo();
}

void ProfileManager::OnGetFromFirebaseFirst(std::shared_ptr<PlayerProfile> data) {
  if (data) return OnSynchronizeCloudAndLocalDataComplete(std::move(data));
  Log::Info("LoadPlayerProfile : Firebase is null, new user or deleted");
  SynchronizeUserData();
}

Routine ProfileManager::SynchronizeInMenu(std::shared_ptr<PlayerProfile> cloudUserData) {
  co_await Until(IsAtRest);
  OnSynchronizeCloudAndLocalDataComplete(cloudUserData);
}

void ProfileManager::OnSynchronizeCloudAndLocalDataComplete(std::shared_ptr<PlayerProfile> cloudUserData) {
  if (!IsAtRest()) {
    Start(SynchronizeInMenu(std::move(cloudUserData)));
    return;
  }
  Log::Info("Get User Data Complete");
  SetConnectedToData(true);
  const bool isChecked = std::exchange(m_IsCloudKnown, true); // once more
  m_HasToChoose = false;
  PlayerProfile& local = MyProfile();
  local.PrepareDataToSave();
  m_CloudProfile = std::move(cloudUserData);
  if (m_CloudProfile) {
    PlayerProfile& cloud = *m_CloudProfile;
    cloud.UpdateGold();
    if (!Guarded("The cloud copy", [&cloud] { cloud.LoadTotalPlayTime(); })) return OnSynchronizeFailed();
    Log::Info(Format("Total play Time :{0} cloud {1}", local.GetTotalPlayTime(), cloud.GetTotalPlayTime()));
    switch (FindNewer(local, cloud)) {
      case Newer::UNCLEAR: return LetPlayerChoose("ShowConfirmPopupServer");
      case Newer::CLOUD:
        if (!TakeCloudRecord()) return OnSynchronizeFailed();
        break;
      case Newer::DEVICE:
        local.GrowFrom(cloud.GetLatestCopy());
        if (isChecked) return SaveUserDataToCloud();
    }
  } else {
    Log::Info("Cloud Null");
    if (!local.m_LinkedFacebook.empty() && local.IsSavedDataToCloud && local.m_LinkedFacebook != m_FacebookID)
      return LetPlayerChoose("ShowConfirmPopupNew");
    local.grewFrom.clear();
  }
  FinishSynchronization();
}

void ProfileManager::LetPlayerChoose(const char* question) {
  m_HasToChoose = true;
  EventManager::TriggerEvent(question);
}

// The cloud's record goes on where this device's timers stand. Their limits are its own: they grow with the VIP rank.
bool ProfileManager::TakeCloudRecord() {
  Log::Info("Pick Cloud data");
  const PlayerProfile& local = MyProfile();
  for (const auto field :
       {&PlayerProfile::m_LifeRefill, &PlayerProfile::m_FreeSpinRefill, &PlayerProfile::m_AdsSpinRefill,
        &PlayerProfile::m_FreeNormalBoxRefill, &PlayerProfile::m_AdsNormalBoxRefill}) {
    TimeRefillUnit& timer = (*m_CloudProfile).*field;
    timer.m_CurrentValue = (local.*field).m_CurrentValue;
    timer.m_LastTimeChange = (local.*field).m_LastTimeChange;
  }
  m_CloudProfile->IsOverride = false;
  if (!AdoptCloudRecord()) return false;
  if (GUIManager* screens = GUIManager::Instance()) screens->HideAllUIPopup(); // they show the old record
  return true;
}

bool ProfileManager::AdoptCloudRecord() {
  const int64_t copy = m_CloudProfile ? m_CloudProfile->GetLatestCopy() : 0;
  if (!Adopt(m_CloudProfile)) return false;
  PlayerProfile& profile = MyProfile();
  profile.PrepareDataToSave();
  for (const int64_t same : {profile.GetCopyNumber(), copy}) profile.GrowFrom(same); // the set-up may have changed it
  Hub().SetBalloonState(Hub().GetBalloonState()); // shows the chat button, if the player wants it
  return true;
}

void ProfileManager::FinishSynchronization() {
  TieToAccount();
  TellSynchronized({"UpdateOfferPack", "UpdateMainQuest"});
  Start(LoadMyAvatar());
  SaveUserDataToCloud();
}

void ProfileManager::TieToAccount() {
  PlayerProfile& profile = MyProfile();
  if (!profile.m_pvp_name.empty()) Settings::SetInt("CreatePvPName", 2);
  if (profile.m_FacebookName.empty()) TakeOverName();
  profile.m_FacebookID = profile.m_LinkedFacebook = m_FacebookID;
  profile.IsSavedDataToCloud = true;
  profile.SaveDataToLocal(false);
}

void ProfileManager::TakeOverName() {
  Settings::SetText("PlayerName", m_NewUserName);
  MyProfile().m_FacebookName = m_NewUserName;
}

void ProfileManager::ConfirmCloudAccount() {
  Log::Info("Start Confirm Cloud Account");
  ForceSaveData(); // the record that goes, under its own account
  m_HasToChoose = false;
  if (!AdoptCloudRecord()) return OnSynchronizeFailed();
  TakeOverName();
  FinishSynchronization();
  Log::Info("End Confirm Cloud Account");
}

// Of two records of one account the device's goes on, and the server puts the other aside.
void ProfileManager::ConfirmLocalProfile() {
  m_HasToChoose = false;
  if (m_CloudProfile && MyProfile().m_LinkedFacebook == m_FacebookID) {
    MyProfile().GrowFrom(m_CloudProfile->GetLatestCopy());
    return FinishSynchronization();
  }
  m_FacebookID = MyProfile().m_FacebookID;
  FBLogout();
  TellSynchronized({"UpdateMainQuest"});
}

void ProfileManager::ConfirmNewAccount() {
  Log::Info("Start Confirm New Account");
  ForceSaveData(); // the record that goes, under its own account
  m_HasToChoose = false;
  CreateNewPlayer();
  TakeOverName();
  TieToAccount();
  TellSynchronized({});
  Start(LoadMyAvatar());
  SaveUserDataToCloud();
  Log::Info("End Confirm New Account");
}

bool ProfileManager::HasToChooseAccount() const { return IsLoggedInFB() && m_HasToChoose; }

bool ProfileManager::IsReadyToCloudSave() const {
  const bool isAsked = m_HasToChoose && MyProfile().m_FacebookID == m_FacebookID; // the answer isn't taken for granted
  if (IsLoggedInFB() && (!m_IsCloudKnown || isAsked)) return false;
  return IsAccount(MyProfile().m_FacebookID) ||
         (IsLoggedInFB() && IsConnectedToData() && FirebaseManager::Instance()->IsFirebaseReady());
}

void ProfileManager::SaveUserDataToCloud() {
  if (IsReadyToCloudSave()) m_SavingMachine.Save();
}
void ProfileManager::ForceSaveData() {
  if (IsReadyToCloudSave()) m_SavingMachine.ForceSave();
}

// What only came from the cloud doesn't go back: the device that made it goes on with it, too.
void ProfileManager::SaveDataToFirebase() {
  MyProfile().PrepareDataToSave();
  if (MyProfile().HasGrownFrom(MyProfile().GetCopyNumber())) return Log::Info("Nothing is new for the cloud");
  QuillorDataController::Instance()->SavePlayerProfile(
      [self = Ref<ProfileManager>(this)](const QuillorResponse* reply) {
        if (self && reply) self->OnSaveSuccess(reply->status);
      });
}

void ProfileManager::OnSaveSuccess(int status) {
  Log::Info("Saving status " + std::to_string(status));
  if (status == QuillorResponse::kOutgrown && IsLoggedInFB()) { // another device has played on
    m_IsCloudKnown = false;
    return SynchronizeUserData();
  }
  if (status != 0) return;
  Log::Info("Save success");
  FirebaseManager::Instance()->GetDatabaseManager()->DeleteUserData();
}
