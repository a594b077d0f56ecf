#pragma once

#include <functional>
#include <string>
#include <vector>

#include "online/ports/Port.h"

struct ChatEvent {
  enum class Kind { CONNECTED, DISCONNECTED, SUBSCRIBED, MESSAGE, PRIVATE_MESSAGE, STATUS };
  Kind kind;
  std::string channel = {}, sender = {}, content = {}; // a private message's channel is the other one's id
  int status = 0;                                      // of the sender: 0 offline, 2 online
  bool isOld = false;    // a private message that this device has had before, or from before the player's time on it
  std::string name = {}; // of the sender's account
};

// Messages to everybody on a channel or to one player.
class ChatPort : public Port<ChatPort> {
 public:
  virtual void Connect(const std::string& userID, std::function<void(const ChatEvent&)> onEvent);
  virtual void Disconnect() {}
  virtual bool IsConnected() const { return false; }
  virtual void Subscribe(const std::string& channel, int history) {}
  virtual void Publish(const std::string& channel, const std::string& content, std::function<void()> onFailed = {}) {}
  virtual void SendPrivate(const std::string& userID, const std::string& content) {}
  virtual void SetStatus(int status) {}
  virtual void SetFriends(const std::vector<std::string>& userIDs) {} // whose status is reported
};
