/*
 * Reads the kept picture when created and again on MyAvatarLoaded, and hands its bytes to
 * MyImageLoader; when the file can't be read, the image stays as it is.
 */
#include "social/PlayerAvatar.h"

#include "core/EventManager.h"
#include "core/MyImageLoader.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "profile/ProfileManager.h"

REGISTER(PlayerAvatar)

void PlayerAvatar::Created() {
  EventManager::StartListening("MyAvatarLoaded", this, &PlayerAvatar::LoadPlayerAvatar);
  LoadPlayerAvatar();
}

void PlayerAvatar::LoadPlayerAvatar() {
  std::string file;
  if (!Files::Read(ProfileManager::GetMyAvatarFilePath(), file)) return;
  MyImageLoader::Show(*this, "myAvatar", std::move(file));
}
