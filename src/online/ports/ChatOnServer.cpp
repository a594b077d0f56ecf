#include "engine/App.h"
#include "engine/Files.h"
#include "online/ServerLink.h"
#include "online/ports/OnServer.h"

namespace {

class ChatOnServer : public ChatPort {
 public:
  explicit ChatOnServer(std::shared_ptr<ServerLink> link) : m_Link(std::move(link)) {
    m_Guest->onEvent = [this](int64_t moment, const Data& event) { return Take(moment, event); };
    m_Guest->onReturn = [this] { Return(); };
    m_Guest->onLost = [this] { Tell({ChatEvent::Kind::DISCONNECTED}); };
    m_Link->Add(m_Guest);
  }
  ~ChatOnServer() override { m_Link->Remove(m_Guest); }

  // The server knows by his login who the player is, and lets only those with an account in. It sends all the letters
  // that it keeps, and the device remembers up to where he has had them.
  void Connect(const std::string& userID, std::function<void(const ChatEvent&)> onEvent) override {
    m_On = std::move(onEvent);
    m_Memory = userID.empty() ? "" : "letters_" + userID;
    m_Letters = m_Old = std::strtoll(Settings::GetText(m_Memory).c_str(), nullptr, 10);
    m_Link->Ask("chat", 0, [this, guest = std::weak_ptr(m_Guest)](const ServerAnswer& answer) {
      if (guest.expired()) return;
      m_Guest->isOnline = bool(answer);
      if (answer && !m_Old) Remember(m_Old = answer.value.Whole());
      Tell({answer ? ChatEvent::Kind::CONNECTED : ChatEvent::Kind::DISCONNECTED});
    });
  }
  void Disconnect() override {
    if (std::exchange(m_Guest->isOnline, false)) m_Link->Ask("quiet", {});
    m_Channels.clear();
  }
  bool IsConnected() const override { return m_Guest->isOnline; }

  void Subscribe(const std::string& channel, int history) override {
    if (!IsConnected()) return;
    m_Channels[channel] = 0;
    m_Link->Ask("subscribe", Data::List{channel, history},
                [this, channel, guest = std::weak_ptr(m_Guest)](const ServerAnswer& answer) {
                  if (guest.expired() || !answer || !m_Channels.contains(channel)) return;
                  m_Channels[channel] = answer.value.Whole();
                  Tell({ChatEvent::Kind::SUBSCRIBED, channel});
                });
  }
  void Publish(const std::string& channel, const std::string& content) override {
    if (IsConnected()) m_Link->Ask("post", Data::List{channel, content});
  }
  void SendPrivate(const std::string& userID, const std::string& content) override {
    if (IsConnected()) m_Link->Ask("letter", Data::List{userID, content});
  }
  void SetStatus(int status) override {
    m_Status = status;
    if (IsConnected()) m_Link->Ask("status", status);
  }
  void SetFriends(const std::vector<std::string>& userIDs) override {
    m_Friends = userIDs;
    if (IsConnected()) m_Link->Ask("friends", ToData(userIDs));
  }

 private:
  void Return() {
    m_Link->Ask("chat", m_Letters);
    for (const auto& [channel, moment] : m_Channels) m_Link->Ask("subscribe", Data::List{channel, 0, moment});
    if (m_Status) m_Link->Ask("status", m_Status);
    if (!m_Friends.empty()) m_Link->Ask("friends", ToData(m_Friends));
  }

  void Tell(const ChatEvent& event) {
    const auto call = m_On; // which may connect anew
    if (call) call(event);
  }

  void Remember(int64_t moment) {
    m_Letters = std::max(m_Letters, moment);
    if (!m_Memory.empty()) Settings::SetText(m_Memory, std::to_string(m_Letters));
  }

  bool Take(int64_t moment, const Data& event) {
    const std::string &kind = event[0].Text(), &place = event[1].Text(), &sender = event[2].Text();
    if (kind == "status") {
      Tell({.kind = ChatEvent::Kind::STATUS, .sender = place, .status = event[2].Int()});
    } else if (kind == "letter") {
      Remember(moment);
      const bool isMine = sender == m_Link->PlayerID();
      Tell({.kind = ChatEvent::Kind::PRIVATE_MESSAGE,
            .channel = isMine ? place : sender,
            .sender = sender,
            .content = event[3].Text(),
            .isOld = moment <= m_Old});
    } else if (kind == "chat") {
      const auto channel = m_Channels.find(place);
      if (channel == m_Channels.end()) return true;
      channel->second = std::max(channel->second, moment);
      Tell({ChatEvent::Kind::MESSAGE, place, sender, event[3].Text()});
    } else {
      return false;
    }
    return true;
  }

  std::shared_ptr<ServerLink> m_Link;
  std::shared_ptr<ServerLink::Guest> m_Guest = std::make_shared<ServerLink::Guest>();
  std::function<void(const ChatEvent&)> m_On;
  int64_t m_Letters = 0;                     // the last one's moment
  int64_t m_Old = 0;                         // what it was when the player came
  std::string m_Memory;                      // the setting that keeps it
  std::map<std::string, int64_t> m_Channels; // and the moments of their last messages
  int m_Status = 0;
  std::vector<std::string> m_Friends;
};

}

std::unique_ptr<ChatPort> ChatOver(std::shared_ptr<ServerLink> link) {
  return std::make_unique<ChatOnServer>(std::move(link));
}
