// The social network: login, the player's name, friends and picture.

#include <optional>

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/Web.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/QuillorDataController.h"
#include "online/ports/SocialPort.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

constexpr const char *kAccount = "FacebookID", *kConnected = "key_connected_to_data";

// Tests the first bytes for the PNG or JPEG signature, so that an error page sent as an answer
// doesn't get stored as the picture.
bool IsPicture(std::string_view bytes) { return bytes.starts_with("\x89PNG") || bytes.starts_with("\xFF\xD8\xFF"); }

}

void ProfileManager::InitFacebook() { InitCallback(); }

// Goes on only for a player whose login still holds. The flag in the settings lets the connection
// be switched on here a single time; otherwise each start would undo the false that LoginFacebook
// sets.
void ProfileManager::InitCallback() {
  Log::Info("Init Facebook success");
  if (!IsLoggedInFB()) return;
  Log::Info("FB is LoggedIn");
  Authenticate(false);
  if (Settings::GetInt(GameData::key_first_check_fb_new_version) != 0) return;
  Settings::SetInt(GameData::key_first_check_fb_new_version, 1);
  SetConnectedToData(true);
}

void ProfileManager::OnHideUnity(bool isGameShown) { Time::Scale = isGameShown ? 1 : 0; }

// Needs the account id in the settings, where FBLogin puts it. The cloud state is reset before the
// request goes out, so nothing known from before counts for this login.
void ProfileManager::Authenticate(bool showLoading) {
  if (showLoading) ShowFBLoading();
  m_FacebookID = Settings::GetText(kAccount);
  m_IsCloudKnown = false;
  GetMyInfo();
}

void ProfileManager::ShowFBLoading() { EventManager::TriggerEvent("TurnOnLoading"); }

void ProfileManager::GetMyInfo() {
  Log::Info("Get FB Info");
  SocialPort::Get().Request(
      "/me?fields=id,first_name,last_name,friends.limit(100).fields(name,id,picture.width(256).height(256))",
      [self = Ref<ProfileManager>(this)](const SocialReply& reply) {
        // An error and a cancelled request both arrive as an empty text, which gives
        // GetInfoCallback one path for failure. The reference is tested because the manager may be
        // gone by the time the answer comes.
        if (self) self->GetInfoCallback(reply.error.empty() && !reply.isCancelled ? reply.result.Write() : "");
      });
}

// Either failure, no answer or an unreadable one, ends in OnSynchronizeFailed before a name or
// setting changes. On success it stores the name, tells the listeners, and starts two separate
// jobs: synchronizing the record and fetching the friends.
void ProfileManager::GetInfoCallback(const std::string& result) {
  Data info;
  if (result.empty()) return OnSynchronizeFailed();
  Log::Info("The player's social profile has " + std::to_string(result.size()) + " bytes");
  if (!Data::Parse(result, info) || !info.IsTable()) {
    Log::Error("The player's social profile can't be read");
    return OnSynchronizeFailed();
  }
  const std::string &first = info["first_name"].Text(), &last = info["last_name"].Text();
  // The space depends on the last name: "Ann" with an empty one stays "Ann", with nothing
  // trailing.
  m_NewUserName = first + (last.empty() ? "" : " ") + last;
  Settings::SetInt("FacebookLogined", 1);
  EventManager::TriggerEvent("FacebookStatusChanged");
  Log::Info("Friends: " + std::to_string(Utilss::DeserializeJSONFriends(result).size()));
  EventManager::TriggerEvent("IngameFriendLoaded");
  // Put off to the next frame, so the friend request below is made before synchronizing begins.
  EventManager::AddEventNextFrame([self = Ref<ProfileManager>(this)] {
    if (self) self->SynchronizeUserData();
  });

  const Ref<ProfileManager> self = this;
  const auto onSuccess = [self](const std::vector<PlayerFriend>& friends) {
    if (self) self->OnGetFriendSuccess(friends);
  };
  const auto onFail = [self](const std::string&) {
    if (self) self->OnGetFriendFailed();
  };
  Hub().GetFriends(true, onSuccess, onFail);
}

// Relies on m_FacebookID, which Authenticate has set before the request that leads here.
void ProfileManager::OnGetFriendSuccess(const std::vector<PlayerFriend>& friends) {
  Log::Info("OnGetFriendSuccess, obj.Count = " + std::to_string(friends.size()));
  for (const PlayerFriend& playerFriend : friends) {
    MyProfile().AddFriend(playerFriend);
    QuillorDataController::Instance()->RequestFriend({}, m_FacebookID, playerFriend.fbid);
  }
}

void ProfileManager::OnGetFriendFailed() { Log::Warn("OnGetFriendFailed"); }

// The callback is stored first because FBLogin gets its answer later and FBLoginCallback then
// looks for it. A player who is already logged in skips that path, and the callback runs right
// away without a new Authenticate.
void ProfileManager::LoginFacebook(std::function<void()> callback) {
  m_LoginCallback = std::move(callback);
  SetConnectedToData(false);
  if (!IsLoggedInFB()) return FBLogin();
  if (m_LoginCallback) m_LoginCallback();
}

void ProfileManager::FBLogin() {
  SocialPort::Get().Login([self = Ref<ProfileManager>(this)](const SocialReply& reply) {
    // The id is stored before FBLoginCallback runs, since Authenticate reads it back from the
    // settings. It is kept even if the manager is gone by then.
    if (reply.error.empty() && !reply.isCancelled) Settings::SetText(kAccount, reply.result["id"].Text());
    if (self) self->FBLoginCallback();
  });
}

// Asks the port again instead of trusting the reply, so a cancelled login counts as failed if no
// session exists. The login callback runs only on success, and that branch returns before
// TurnOffLoading.
void ProfileManager::FBLoginCallback() {
  if (IsLoggedInFB()) {
    Authenticate(true);
    if (m_LoginCallback) {
      Log::Info("LOGGED IN CALLBACK: ");
      return m_LoginCallback();
    }
  } else {
    Log::Warn("FB LOGIN FAILED: ");
    EventManager::TriggerEvent("UpdateLoginButton");
  }
  EventManager::TriggerEvent("TurnOffLoading");
}

void ProfileManager::FBLogout() {
  IsLoggedIn = m_Authenticated = false;
  SocialPort::Get().Logout();
}

bool ProfileManager::IsLoggedInFB() const { return SocialPort::Get().IsLoggedIn(); }

void ProfileManager::SetConnectedToData(bool isConnected) { Settings::SetInt(kConnected, isConnected); }
bool ProfileManager::IsConnectedToData() const { return Settings::GetInt(kConnected) == 1; }

// Fetches the picture without blocking the game. Without an address, or with an answer that fails
// the tests, it ends silently: the old file stays and no event is sent.
Routine ProfileManager::LoadMyAvatar() {
  const std::string address = SocialPort::Get().PictureAddress(m_FacebookID);
  if (address.empty()) co_return;
  // Shared by this routine and the web callback, so the answer has a place to go even if the
  // routine ends first. The optional stays empty until an answer, good or bad, has come.
  const auto reply = std::make_shared<std::optional<WebReply>>();
  Fetch({.url = address}, [reply](const WebReply& answer) { *reply = answer; });
  const auto hasReply = [reply] { return reply->has_value(); };
  co_await Until(hasReply);
  // The first star opens the shared pointer and the second the optional; the reply itself is then
  // tested.
  if (!**reply || !IsPicture((*reply)->body)) co_return;
  // Written before the event, so that a listener finds the new file.
  Files::Write(GetMyAvatarFilePath(), (*reply)->body);
  EventManager::TriggerEvent("MyAvatarLoaded");
}

void ProfileManager::LogFBPurchaseEvent(double amount, const std::string& currency, const std::string& packageName) {
  SocialPort::Get().LogPurchase(amount, currency, packageName);
}
