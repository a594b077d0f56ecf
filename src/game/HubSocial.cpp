// The social network as the screens use it: friends, invitations, avatars. And the platform's leaderboard.

#include "core/MyImageLoader.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "engine/Web.h"
#include "game/GameManager.h"
#include "online/PushNotificationManager.h"
#include "online/ports/SocialPort.h"
#include "profile/PlayerFriend.h"

namespace {

// 1 << 20 is 1,048,576 bytes, the most that a download of a picture may bring.
constexpr size_t kLargestAvatar = 1 << 20;

// What went wrong, or nothing when the friends were handed on.
std::string ReadFriends(const SocialReply& reply,
                        const std::function<void(const std::vector<PlayerFriend>&)>& onSuccess) {
  // The checks run from the outside in: cancelled, then failed, then a reply without a list. An
  // empty list is no failure, and onSuccess gets an empty vector.
  if (reply.isCancelled) return "Cancelled == true";
  if (!reply.error.empty()) return "Error = " + reply.error;
  if (!reply.result["data"].IsList()) return "Exception = no list of friends";
  std::vector<PlayerFriend> friends;
  for (const Data& entry : reply.result["data"].Items()) friends.push_back({entry["id"].Text(), entry["name"].Text()});
  onSuccess(friends);
  return {};
}

// Players without a picture of their own keep one of ours.
Picture FaceOf(const std::string& id) {
  // The letters' codes are added up, and the remainder by 8 plus 1 gives a number from 1 to 8. The
  // id "12" gives 49 + 50 = 99, remainder 3, so avatar-4. The same id thus gets the same face
  // every time.
  constexpr unsigned kFaces = 8;
  unsigned sum = 0;
  for (const char letter : id) sum += static_cast<unsigned char>(letter);
  return Picture("avatar-" + std::to_string(sum % kFaces + 1));
}

}

void GameManager::GetFriends(bool isFriendAndPlayed, std::function<void(const std::vector<PlayerFriend>&)> onSuccess,
                             std::function<void(const std::string&)> onFail) {
  // Every failure goes through here, so a caller without onFail gets a log line instead of a call
  // to an empty function.
  const auto fail = [onFail = std::move(onFail)](const std::string& reason) {
    onFail ? onFail(reason) : Log::Info("No friends: " + reason);
  };
  if (!SocialPort::Get().IsLoggedIn()) return fail("Is not logged in");
  // Without a receiver the request isn't sent at all.
  if (!onSuccess) return fail("onSuccess null");
  SocialPort::Get().Request(isFriendAndPlayed
                                ? "/me/friends?fields=id,name"
                                : "/me/invitable_friends?fields=id,name,picture.width(100).height(100)&limit=1000",
                            [fail, onSuccess = std::move(onSuccess)](const SocialReply& reply) {
                              const std::string failure = ReadFriends(reply, onSuccess);
                              if (!failure.empty()) fail(failure);
                            });
}

// Shows one of the game's own faces at once, then replaces it when the download succeeds. On
// failure that face stays, and the callback gets an empty picture. The callback may run before
// this returns, namely when there is no address.
void GameManager::GetProfilePictureById(const std::string& id, Ref<Image> avatar,
                                        std::function<void(const Picture&)> callback) {
  const auto end = [callback = std::move(callback)](const Picture& picture) {
    if (callback) callback(picture);
  };
  if (const Picture face = FaceOf(id); avatar && face) avatar->SetPicture(face);
  const std::string address = SocialPort::Get().PictureAddress(id);
  if (address.empty()) return end({});
  Fetch({.url = address, .maxBytes = kLargestAvatar}, [id, avatar, end](const WebReply& reply) {
    // The image may have been destroyed during the download, so avatar is tested before Show, and
    // end reads its source only if Show succeeded.
    const bool isShown =
        reply && avatar && !reply.body.empty() && MyImageLoader::Show(*avatar, "avatar-" + id, reply.body);
    end(isShown ? avatar->Source : Picture());
  });
}

void GameManager::Invitefriend() {
  Log::Info("Call invite dialog");
  SocialPort::Get().Invite("This game is awesome, join me now!", "Emberwing");
}

void GameManager::SubmitScores(int score) { GPGManager::SubmitScore(score); }
void GameManager::ShowLeaderboard() { GPGManager::ShowLeaderboard(); }
