// The copy of the record in the cloud, and the player's choice when two records meet.

#include "core/EventManager.h"
#include "core/Format.h"
#include "data/LevelRecords.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/FirebaseManager.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/AchievementManager.h"

namespace {

void TellSynchronized(std::initializer_list<const char*> more) {
  for (const char* event : {"TurnOffLoading", "Synchronize done", "UpdateGold", "UpdateDiamond", "UpdateLevel",
                            "UpdateStar", "UpdateLife", "UpdateShopInfo", "UpdateTutorial"})
    EventManager::TriggerEvent(event);
  for (const char* event : more) EventManager::TriggerEvent(event);
}

bool IsAccount(const std::string& id) { return !id.empty() && id != "-1"; }

}

void ProfileManager::SynchronizeUserData() {
  const Ref<ProfileManager> self = this;
  QuillorDataController::Instance()->LoadPlayerProfile(
      [self](const UserDataObject* data) {
        if (self) self->OnStartingSynchronizeCloudnLocal(data);
      },
      [self] {
        if (self) self->OnSynchronizeFailed();
      });
}

void ProfileManager::OnStartingSynchronizeCloudnLocal(const UserDataObject* data) {
  if (!data || data->data.empty()) {
    Log::Info(data ? "LoadPlayerProfile: use local 1" : "LoadPlayerProfile: use local 2");
    return OnSynchronizeCloudAndLocalDataComplete(nullptr);
  }
  Log::Info("LoadPlayerProfile: have data on server, user server");
  const auto cloud = PlayerProfile::FromJsonString(data->data);
  cloud ? OnSynchronizeCloudAndLocalDataComplete(cloud) : OnSynchronizeFailed();
}

void ProfileManager::OnSynchronizeFailed() {
  m_IsCloudKnown = false;
  Log::Warn("The cloud copy can't be had; the local record stays as it is");
  EventManager::TriggerEvent("TurnOffLoading");
}

// A game that was started without a network has no copy in the cloud until it has asked. Not in a battle: the answer
// may replace the record.
void ProfileManager::AskCloudAgain() {
  if (IsLoggedInFB() && !m_IsCloudKnown && Hub().GetGameState() == GameState::MENU) GetMyInfo();
}

void ProfileManager::OnGetFromFirebaseFirst(std::shared_ptr<PlayerProfile> data) {
  if (data) return OnSynchronizeCloudAndLocalDataComplete(std::move(data));
  Log::Info("LoadPlayerProfile : Firebase is null, new user or deleted");
  SynchronizeUserData();
}

// An answer that comes during a battle waits for the menu: it may replace the record that is being played with.
Routine ProfileManager::SynchronizeInMenu(std::shared_ptr<PlayerProfile> cloudUserData) {
  const auto isInMenu = [] { return Hub().GetGameState() == GameState::MENU; };
  co_await Until(isInMenu);
  OnSynchronizeCloudAndLocalDataComplete(cloudUserData);
}

void ProfileManager::OnSynchronizeCloudAndLocalDataComplete(std::shared_ptr<PlayerProfile> cloudUserData) {
  if (Hub().GetGameState() != GameState::MENU) {
    Start(SynchronizeInMenu(std::move(cloudUserData)));
    return;
  }
  Log::Info("Get User Data Complete");
  SetConnectedToData(true);
  m_IsCloudKnown = true;
  PlayerProfile& local = MyProfile();
  m_CloudProfile = std::move(cloudUserData);
  if (m_CloudProfile) {
    PlayerProfile& cloud = *m_CloudProfile;
    cloud.UpdateGold();
    if (!Guarded("The cloud copy", [&cloud] { cloud.LoadTotalPlayTime(); })) return OnSynchronizeFailed();
    if (!local.m_LinkedFacebook.empty() && local.m_LinkedFacebook != cloud.m_LinkedFacebook) {
      Log::Info("Not Match ID ");
      return EventManager::TriggerEvent("ShowConfirmPopupServer");
    }
    Log::Info(Format("Total play Time :{0} cloud {1}", local.GetTotalPlayTime(), cloud.GetTotalPlayTime()));
    const bool isOverride = cloud.IsOverride && cloud.m_IndexLevelPass >= local.m_IndexLevelPass;
    if ((isOverride || local.GetTotalPlayTime() < cloud.GetTotalPlayTime()) && !TakeCloudRecord())
      return OnSynchronizeFailed();
  } else {
    Log::Info("Cloud Null");
    if (!local.m_LinkedFacebook.empty() && local.IsSavedDataToCloud && local.m_LinkedFacebook != m_FacebookID)
      return EventManager::TriggerEvent("ShowConfirmPopupNew");
  }
  TieToAccount();
  TellSynchronized({"UpdateOfferPack", "UpdateMainQuest"});
  Start(LoadMyAvatar());
  SaveUserDataToCloud();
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
  if (!Adopt(m_CloudProfile)) return false;
  m_AchievementManager->Load();
  Hub().SetBalloonState(Hub().GetBalloonState()); // shows the chat button, if the player wants it
  return true;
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
  if (!m_CloudProfile || !Adopt(m_CloudProfile)) return OnSynchronizeFailed();
  TakeOverName();
  TieToAccount();
  m_AchievementManager->Load();
  TellSynchronized({"UpdateOfferPack", "UpdateMainQuest"});
  Start(LoadMyAvatar());
  SaveUserDataToCloud();
  Log::Info("End Confirm Cloud Account");
}

void ProfileManager::ConfirmLocalProfile() {
  m_FacebookID = MyProfile().m_FacebookID;
  FBLogout();
  TellSynchronized({"UpdateMainQuest"});
}

void ProfileManager::ConfirmNewAccount() {
  Log::Info("Start Confirm New Account");
  ForceSaveData(); // the record that goes, under its own account
  CreateNewPlayer();
  m_AchievementManager->Load();
  TakeOverName();
  TieToAccount();
  TellSynchronized({});
  Start(LoadMyAvatar());
  SaveUserDataToCloud();
  Log::Info("End Confirm New Account");
}

bool ProfileManager::HasToChooseAccount() const {
  return IsLoggedInFB() && m_IsCloudKnown && MyProfile().m_LinkedFacebook != m_FacebookID;
}

bool ProfileManager::IsReadyToCloudSave() const {
  if (IsLoggedInFB() && !m_IsCloudKnown) return false;
  return IsAccount(MyProfile().m_FacebookID) ||
         (IsLoggedInFB() && IsConnectedToData() && FirebaseManager::Instance()->IsFirebaseReady());
}

void ProfileManager::SaveUserDataToCloud() {
  if (IsReadyToCloudSave()) m_SavingMachine.Save();
}
void ProfileManager::ForceSaveData() {
  if (IsReadyToCloudSave()) m_SavingMachine.ForceSave();
}

void ProfileManager::SaveDataToFirebase() {
  MyProfile().PrepareDataToSave();
  QuillorDataController::Instance()->SavePlayerProfile(
      [self = Ref<ProfileManager>(this)](const QuillorResponse* reply) {
        if (self && reply) self->OnSaveSuccess(reply->status);
      });
}

void ProfileManager::OnSaveSuccess(int status) {
  Log::Info("Saving status " + std::to_string(status));
  if (status != 0) return;
  Log::Info("Save success");
  FirebaseManager::Instance()->GetDatabaseManager()->DeleteUserData();
}
