#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Data.h"
#include "engine/Web.h"

class Socket;
struct SocketEvent;

struct ServerAnswer {
  bool isReached = false; // else nobody knows
  std::string refusal;    // why the server didn't do it
  Data value = {};
  explicit operator bool() const { return isReached && refusal.empty(); }
};

// The game's line to its server. It logs in with a secret of the device, asks, and hears what the others do. When the
// line breaks it comes back by itself and asks again what had no answer yet; only after a while it gives up.
class ServerLink : public std::enable_shared_from_this<ServerLink> {
 public:
  struct Device {
    std::string id, secret;
  };
  // The address may change while the game runs; without one there is no server.
  ServerLink(std::function<std::string()> address, Device device);
  ~ServerLink();

  // {} is the device alone, {name, password} an account, {leaves: true} none any more.
  void Login(Data wish, std::function<void(const ServerAnswer&)> onAnswer);
  const std::string& PlayerID() const { return m_PlayerID; } // which the others see; empty before the login
  bool IsOperator() const { return m_IsOperator; }

  void Post(const std::string& path, std::string body, std::function<void(const WebReply&)> onReply);
  void Ask(std::string name, Data value, std::function<void(const ServerAnswer&)> onAnswer = {});
  double Silence() const; // seconds since the server was last heard

  // One who stays on the line: a room, the chat.
  struct Guest {
    std::function<bool(int64_t moment, const Data& event)> onEvent; // true when it was his
    std::function<void()> onReturn;                                 // asks what brings him back where he was
    std::function<void()> onLost;
    bool isOnline = false; // wants the line kept
  };
  void Add(std::shared_ptr<Guest> guest) { m_Guests.push_back(std::move(guest)); }
  void Remove(const std::shared_ptr<Guest>& guest) { std::erase(m_Guests, guest); }

 private:
  struct Question {
    int64_t number;
    std::string name;
    Data value;
    std::function<void(const ServerAnswer&)> onAnswer;
  };

  bool IsAtHome(); // forgets the login when the address has changed
  void Become(const Data& player);
  bool IsWanted() const;
  void WithToken(std::function<void(bool isThere)> call);
  void Connect(double delaySeconds);
  void Hear(const SocketEvent& event);
  void Take(const Data& message);
  void GiveUp();
  void Send(const Question& question);

  std::function<std::string()> m_GetAddress;
  Device m_Device;
  std::string m_Address, m_Token, m_PlayerID;
  bool m_IsOperator = false;
  std::unique_ptr<Socket> m_Socket;
  bool m_IsOpen = false, m_IsConnecting = false;
  int m_Tries = 0;
  double m_BrokenSince = 0, m_LastHeard = 0;
  int64_t m_LastNumber = 1;
  std::deque<Question> m_Questions; // without an answer yet
  std::vector<std::function<void(bool)>> m_WaitingForToken;
  std::vector<std::shared_ptr<Guest>> m_Guests;
};
