/*
 * Puts the ports over our own server in place of the offline ones. UseServer makes the one link
 * that they share: rooms and chat listen on it as guests, while the classes here only send
 * requests and turn each answer into their port's own reply. The social port also keeps the
 * account in the settings, and a logout leaves a note there until the server has confirmed it.
 * Everything goes through g_Link, so UseServer has to run before any of it.
 */
#include "online/ports/OnServer.h"

#include "engine/App.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "online/ServerLink.h"
#include "online/ports/BackendPort.h"
#include "online/ports/CloudDatabasePort.h"
#include "online/ports/RemoteConfigPort.h"
#include "online/ports/SocialPort.h"
#include "social/PopupAccount.h"

namespace {

constexpr const char *kAccount = "server_account", *kSecret = "server_secret", *kLeaves = "server_leaves";
constexpr const char* kHere = "http://127.0.0.1:7350";

std::shared_ptr<ServerLink> g_Link;

std::string Address() {
  // Both settings fall back to this machine, so playing without a server has to be spelled out as
  // "none", which becomes an empty address.
  const char* key = Settings::GetInt("ServerTest") == 1 ? "test_server" : "server";
  const std::string address = Settings::GetText(key, kHere);
  return address == "none" ? "" : address;
}

// The server knows the device's name only together with its secret. So both stand in files of their own, and the device
// doesn't lose its account with a damaged settings file.
ServerLink::Device ThisDevice() {
  const std::string path = Files::Saves() + "/device.key";
  std::string secret;
  // An empty file counts as a missing one. A new secret is made only when neither the file nor the
  // setting has one, as the server wouldn't know the device by another.
  if (!Files::Read(path, secret) || secret.empty()) {
    secret = Settings::GetText(kSecret); // where early versions kept it
    if (secret.empty()) secret = Hex(SecureRandom(32));
    // The setting goes only once the file is written. If writing fails, the secret stays in the
    // settings, where the next start finds it.
    Files::Write(path, secret, true) ? Settings::Delete(kSecret) : Settings::SetText(kSecret, secret);
  }
  return {App::DeviceId(), std::move(secret)};
}

// The device leaves its account. The server may be out of reach; then the next start tells it.
void LeaveAccount() {
  // Without a good answer the note stays, and UseServer calls this again at the next start.
  g_Link->Login(Data::Table{{"leaves", true}}, [](const ServerAnswer& answer) {
    if (answer) Settings::Delete(kLeaves);
  });
}

class DatabaseOnServer : public CloudDatabasePort {
 public:
  void Read(const std::string& path, int last, std::function<void(const CloudAnswer&)> onRead) override {
    Ask("read", Data::List{path, last}, std::move(onRead));
  }
  void Take(const std::string& path, std::function<void(const CloudAnswer&)> onTaken) override {
    Ask("take", path, std::move(onTaken));
  }
  void Write(const std::string& path, const Data& value, std::function<void(bool)> onWritten) override {
    Ask("write", Data::List{path, value}, [onWritten = std::move(onWritten)](const CloudAnswer& answer) {
      // An answer alone isn't enough: the write counts as done only when the server's value says
      // so too.
      if (onWritten) onWritten(answer.isReached && answer.value.Flag());
    });
  }

 private:
  // What a player may not see isn't there for him.
  static void Ask(const char* name, Data value, std::function<void(const CloudAnswer&)> onAnswer) {
    g_Link->Ask(name, std::move(value), [name, onAnswer = std::move(onAnswer)](const ServerAnswer& answer) {
      // The reason of a refusal goes to the log only; the caller just sees that the server was
      // reached, and the value that came.
      if (!answer.refusal.empty()) Log::Warn(std::string("The server refuses to ") + name + ": " + answer.refusal);
      onAnswer({answer.isReached, answer.value});
    });
  }
};

class BackendOnServer : public BackendPort {
 public:
  void Send(std::string request, std::function<void(const WebReply&)> onReply) override {
    g_Link->Post("/api1/ozk/pack", std::move(request), std::move(onReply));
  }
};

class ConfigOnServer : public RemoteConfigPort {
 public:
  void Fetch(std::function<void(std::optional<Values>)> onFetched) override {
    g_Link->Ask("config", {}, [onFetched = std::move(onFetched)](const ServerAnswer& answer) {
      // Nothing, and not an empty map, so that the caller can tell a failed request from a server
      // without values.
      if (!answer) return onFetched(std::nullopt);
      Values values;
      for (const auto& [name, value] : answer.value.Rows()) values[name] = value.Text();
      onFetched(values);
    });
  }
};

// The server's own accounts stand in for a social network.
class SocialOnServer : public SocialPort {
 public:
  // The setting alone decides, so he stays logged in over restarts and without a network.
  bool IsLoggedIn() const override { return Settings::Has(kAccount); }

  void Login(std::function<void(const SocialReply&)> onReply) override {
    // First the device logs in, which shows whether the server can be reached at all; only then is
    // the player asked for his account. Whatever fails in the popup counts as cancelled.
    g_Link->Login({}, [onReply](const ServerAnswer& answer) {
      if (!answer.isReached) return onReply({.error = "no network"});
      PopupAccount::Ask([onReply](const ServerAnswer& account) {
        if (!account) return onReply({.isCancelled = true});
        Settings::SetText(kAccount, account.value["id"].Text());
        // A logout that the server hasn't confirmed yet would otherwise be repeated at the next
        // start, and take the device out of the account just chosen.
        Settings::Delete(kLeaves);
        onReply({.result = account.value});
      });
    });
  }
  void Logout() override {
    if (!IsLoggedIn()) return;
    Settings::Delete(kAccount);
    // Noted before the server is told, so that the leave isn't lost if the game closes before the
    // answer.
    Settings::SetInt(kLeaves, 1);
    LeaveAccount();
  }

  void Request(const std::string& path, std::function<void(const SocialReply&)> onReply) override {
    g_Link->Login({}, [path, onReply](const ServerAnswer& answer) {
      // An account without a name is answered as if there were no network.
      if (!answer || answer.value["name"].Text().empty()) return onReply({.error = "no network"});
      const bool isAboutFriends = path.starts_with("/me/"); // it has no friends but those of the game
      // A path such as "/me/friends" gets an empty list, any other the player's own id and name.
      onReply({.result = isAboutFriends
                             ? Data::Table{{"data", Data::List{}}}
                             : Data::Table{{"id", answer.value["id"]}, {"first_name", answer.value["name"]}}});
    });
  }
};

}

ServerLink& Server() { return *g_Link; }

void UseServer() {
  g_Link = std::make_shared<ServerLink>(Address, ThisDevice());
  // The link has to exist by now. Offer leaves alone a port that was chosen with Use, as a test
  // does.
  RoomsPort::Offer(RoomsOver(g_Link));
  ChatPort::Offer(ChatOver(g_Link));
  CloudDatabasePort::Offer(std::make_unique<DatabaseOnServer>());
  BackendPort::Offer(std::make_unique<BackendOnServer>());
  RemoteConfigPort::Offer(std::make_unique<ConfigOnServer>());
  SocialPort::Offer(std::make_unique<SocialOnServer>());
  if (Settings::Has(kLeaves)) LeaveAccount();
}
