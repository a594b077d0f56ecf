#pragma once

#include <functional>
#include <string>

#include "engine/Data.h"
#include "online/ports/Port.h"

struct SocialReply {
  bool isCancelled = false;
  std::string error; // empty on success
  Data result;
};

// The social network: who the player is there, friends, invitations, pictures.
class SocialPort : public Port<SocialPort> {
 public:
  virtual bool IsLoggedIn() const { return false; }
  virtual void Login(std::function<void(const SocialReply&)> onReply); // the result has "id" and "name"
  virtual void Logout() {}
  virtual void Request(const std::string& path, std::function<void(const SocialReply&)> onReply);
  virtual bool CanInvite() const { return false; } // whether it has such a dialog
  virtual void Invite(const std::string& message, const std::string& title) {}
  virtual std::string PictureHost() const { return {}; } // such as "https://pictures.example", or nothing
  std::string PictureAddress(std::string_view id) const; // nothing without a host, or for a player without an account
  virtual void LogPurchase(double amount, const std::string& currency, const std::string& productID) {}
};
