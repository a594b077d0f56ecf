/*
 * Carries chat over the game's line to its server. Requests go out through the link as a short
 * name and a value; what the server sends unasked arrives in Take, which turns it into a ChatEvent
 * for the listener given to Connect. Channels and messages need an accepted Connect first, while
 * status and friends are kept at any time, for Return to send again after a broken line. Each
 * letter and channel message has a moment, and only one later than the last heard gets through.
 */
#include "engine/App.h"
#include "engine/Files.h"
#include "online/ports/LinkedPort.h"
#include "online/ports/OnServer.h"

namespace {

class ChatOnServer : public LinkedPort<ChatPort, ChatEvent> {
 public:
  using LinkedPort::LinkedPort;

  // The server knows by his login who the player is, and lets only those with an account in. It sends all the letters
  // that it keeps, and the device remembers up to where he has had them.
  void Connect(const std::string& userID, std::function<void(const ChatEvent&)> onEvent) override {
    m_On = std::move(onEvent);
    // One setting for each player, so that two accounts on one device don't share their mark.
    m_Memory = userID.empty() ? "" : "letters_" + userID;
    m_Old = std::strtoll(Settings::GetText(m_Memory).c_str(), nullptr, 10);
    m_Letters = 0;
    AskToEnter("chat", 0, [this](const ServerAnswer& answer) {
      // Set before Tell, because the listener may subscribe at once and Subscribe does nothing
      // while this is false.
      m_Guest->isOnline = bool(answer);
      // A device without a mark takes the server's. With an answer of 500, a letter of moment 480
      // counts as old and one of 510 as new.
      if (answer && !m_Old) Remember(m_Old = answer.value.Whole());
      Tell({answer ? ChatEvent::Kind::CONNECTED : ChatEvent::Kind::DISCONNECTED});
    });
  }
  void Disconnect() override {
    // GiveUpEntering stands first so that it runs in either case; a late answer to "chat" then
    // tells nobody CONNECTED. The server may have let him in by then, so it hears "quiet" too.
    if (GiveUpEntering() || m_Guest->isOnline) m_Link->Ask("quiet", {});
    m_Guest->isOnline = false;
    m_Channels.clear();
  }
  bool IsConnected() const override { return m_Guest->isOnline; }

  void Subscribe(const std::string& channel, int history) override {
    if (!IsConnected()) return;
    // A fresh entry forgets the last moment, so subscribing again asks for the history again.
    m_Channels[channel] = {history};
    Ask("subscribe", WishFor(channel), [this, channel](const ServerAnswer& answer) {
      if (answer) Tell({ChatEvent::Kind::SUBSCRIBED, channel});
    });
  }
  void Publish(const std::string& channel, const std::string& content, std::function<void()> onFailed) override {
    if (!IsConnected()) return;
    m_Link->Ask("post", Data::List{channel, content}, [onFailed = std::move(onFailed)](const ServerAnswer& answer) {
      if (!answer && onFailed) onFailed();
    });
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
  struct Channel {
    int history = 0;  // messages from before he came
    int64_t last = 0; // the moment of the last one that he has heard
  };

  // With a history of 20 and nothing heard yet it asks for 20 old messages; once a message of
  // moment 700 was heard, for none of them but for what came since 700.
  Data WishFor(const std::string& channel) const {
    const auto [history, last] = m_Channels.at(channel);
    return last ? Data::List{channel, 0, last} : Data::List{channel, history};
  }

  void Return() override {
    m_Link->Ask("chat", m_Letters);
    for (const auto& [name, channel] : m_Channels) m_Link->Ask("subscribe", WishFor(name));
    if (m_Status) m_Link->Ask("status", m_Status);
    if (!m_Friends.empty()) m_Link->Ask("friends", ToData(m_Friends));
  }
  void End() override { Tell({ChatEvent::Kind::DISCONNECTED}); }

  void Remember(int64_t moment) {
    if (!m_Memory.empty()) Settings::SetText(m_Memory, std::to_string(moment));
  }

  // What was asked for again over a broken line may come twice.
  static bool IsNew(int64_t moment, int64_t& last) { return moment > std::exchange(last, std::max(last, moment)); }

  // True also for events that are dropped here, since false means that the kind belongs to another
  // port. In a "status" event the second field is the player and the third his status.
  bool Take(int64_t moment, const Data& event) override {
    const std::string &kind = event[0].Text(), &place = event[1].Text(), &sender = event[2].Text();
    if (kind == "status") {
      Tell({.kind = ChatEvent::Kind::STATUS, .sender = place, .status = event[2].Int()});
    } else if (kind == "letter") {
      if (!IsNew(moment, m_Letters)) return true;
      // m_Old stays as it was at Connect while the setting moves on, so a letter that is new in
      // this session is old in the next. The channel is the other player either way: the receiver
      // of his own letter, the sender of one to him.
      const bool isOld = moment <= m_Old, isMine = sender == m_Link->PlayerID();
      // Old letters don't write, or the first of them would set the mark back.
      if (!isOld) Remember(moment);
      Tell({.kind = ChatEvent::Kind::PRIVATE_MESSAGE,
            .channel = isMine ? place : sender,
            .sender = sender,
            .content = event[3].Text(),
            .isOld = isOld,
            .name = event[4].Text()});
    } else if (kind == "chat") {
      const auto channel = m_Channels.find(place);
      if (channel != m_Channels.end() && IsNew(moment, channel->second.last))
        Tell({.kind = ChatEvent::Kind::MESSAGE,
              .channel = place,
              .sender = sender,
              .content = event[3].Text(),
              .name = event[4].Text()});
    } else {
      return false;
    }
    return true;
  }

  int64_t m_Letters = 0; // the last one's moment
  int64_t m_Old = 0;     // what it was when the player came
  std::string m_Memory;  // the setting that keeps it
  std::map<std::string, Channel> m_Channels;
  int m_Status = 0;
  std::vector<std::string> m_Friends;
};

}

std::unique_ptr<ChatPort> ChatOver(std::shared_ptr<ServerLink> link) {
  return std::make_unique<ChatOnServer>(std::move(link));
}
