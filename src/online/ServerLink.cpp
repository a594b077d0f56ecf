/*
 * Keeps one login and one socket to the server, and restores both when they are lost. Post sends
 * single web requests with the token, while Ask queues numbered questions that stay queued until
 * Take matches an answer to them or GiveUp ends the wait. Connect, Hear and Connect again form the
 * loop that brings a broken line back. Guests hear events and decide, together with open
 * questions, whether the line is wanted.
 */
#include "online/ServerLink.h"

#include <chrono>

#include "engine/App.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Pack.h"
#include "engine/Socket.h"

namespace {

constexpr double kPatience = 12; // seconds that a broken line may take to come back
constexpr double kFirstDelay = 0.1, kLongestDelay = 1.5;
constexpr int kUnauthorized = 401;

// The steady clock isn't moved by changes to the device's time, so waiting times stay right.
double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Sorts a reply into three: status 0 or 500 and above is not reached, a refusal carries the body
// as its reason, and the rest must unpack into a value. A 503 is therefore never shown as a
// refusal.
ServerAnswer AnswerOf(const WebReply& reply) {
  if (reply.status == 0 || reply.status >= 500) return {};
  ServerAnswer answer{.isReached = true};
  if (!reply) answer.refusal = reply.body.empty() ? "refused" : reply.body;
  if (answer && !Unpack(reply.body, answer.value)) answer.refusal = "no answer";
  return answer;
}

}

// The server knows by the number a message that comes twice. Its high half is this run's.
ServerLink::ServerLink(std::function<std::string()> address, Device device)
    : m_GetAddress(std::move(address)), m_Device(std::move(device)) {
  // The starting 1 ends up above the two random bytes: AB and CD give 1ABCD, then 32 zero bits for
  // counting. So a number is never 0, which Take reads as an event.
  for (const char byte : SecureRandom(2)) m_LastNumber = m_LastNumber << 8 | uint8_t(byte);
  m_LastNumber <<= 32;
}

// Defined here because Socket is only declared in the header, and unique_ptr needs the whole type
// to delete it.
ServerLink::~ServerLink() = default;

// Besides answering, it drops token and socket when the address has changed. Open questions stay
// and go to the new server.
bool ServerLink::IsAtHome() {
  const std::string address = m_GetAddress();
  if (address != m_Address) {
    m_Address = address;
    m_Token.clear();
    m_Socket.reset();
    m_IsOpen = m_IsConnecting = false;
  }
  return !m_Address.empty();
}

void ServerLink::Login(Data wish, std::function<void(const ServerAnswer&)> onAnswer) {
  wish.Set("device", m_Device.id);
  wish.Set("secret", m_Device.secret);
  const auto onReply = [self = weak_from_this(), onAnswer](const WebReply& reply) {
    const auto link = self.lock();
    if (!link) return;
    const ServerAnswer answer = AnswerOf(reply);
    // Comes before the callback, which may already need the token and the player's id.
    if (answer) link->Become(answer.value);
    onAnswer(answer);
  };
  // Answers from the frame loop, so that the callback doesn't run while the caller is still inside
  // Login.
  if (!IsAtHome()) return PostToFrameLoop([onReply] { onReply({}); });
  Fetch({.url = m_Address + "/login", .body = Pack(wish), .timeoutSeconds = 5}, onReply);
}

void ServerLink::Become(const Data& player) {
  m_Token = player["token"].Text();
  const std::string id = player["id"].Text();
  const bool isOperator = player["isOperator"].Flag(), isSame = id == m_PlayerID && isOperator == m_IsOperator;
  m_PlayerID = id;
  m_IsOperator = isOperator;
  // The same player keeps the open socket and only gets the new token.
  if (isSame || !m_Socket) return;
  m_Socket.reset(); // which belonged to the one before
  m_IsOpen = m_IsConnecting = false;
  if (IsWanted()) Connect(0);
}

bool ServerLink::IsWanted() const {
  return !m_Questions.empty() || std::ranges::any_of(m_Guests, [](const auto& guest) { return guest->isOnline; });
}

void ServerLink::WithToken(std::function<void(bool)> call) {
  if (IsAtHome() && !m_Token.empty()) return call(true);
  m_WaitingForToken.push_back(std::move(call));
  // One login serves all who wait.
  if (m_WaitingForToken.size() > 1) return; // on its way
  Login({}, [this](const ServerAnswer& answer) {
    if (!answer.refusal.empty()) Log::Warn("The server refuses the login: " + answer.refusal);
    // The list is emptied first, since a callback may call WithToken again and would otherwise
    // change the list being walked.
    for (const auto& waiting : std::exchange(m_WaitingForToken, {})) waiting(bool(answer));
  });
}

void ServerLink::Post(const std::string& path, std::string body, std::function<void(const WebReply&)> onReply) {
  WithToken([this, path, body = std::move(body), onReply = std::move(onReply)](bool isThere) {
    if (!isThere) return onReply({.error = "no server"});
    WebRequest request{.url = m_Address + path, .body = body, .timeoutSeconds = 5};
    request.headers = {{"Content-Type", "application/json"}, {"Authorization", "Bearer " + m_Token}};
    Fetch(std::move(request), [self = weak_from_this(), onReply](const WebReply& reply) {
      const auto link = self.lock();
      // The 401 still goes to the caller; this request isn't repeated.
      if (link && reply.status == kUnauthorized) link->m_Token.clear(); // the next request logs in again
      onReply(reply);
    });
  });
}

void ServerLink::Ask(std::string name, Data value, std::function<void(const ServerAnswer&)> onAnswer) {
  m_Questions.push_back({++m_LastNumber, std::move(name), std::move(value), std::move(onAnswer)});
  // Called for its effect: after a change of address the line counts as closed, and the question
  // goes out over a new one.
  IsAtHome();
  if (m_IsOpen) return Send(m_Questions.back());
  if (!m_IsConnecting) Connect(0);
}

void ServerLink::Send(const Question& question) {
  m_Socket->Send(Pack(Data::List{question.number, question.name, question.value}));
}

void ServerLink::Connect(double delaySeconds) {
  // Set before the login, so that questions asked meanwhile only join the queue.
  m_IsConnecting = true;
  WithToken([this, delaySeconds](bool isThere) {
    if (!isThere) return GiveUp();
    Socket::Options options{m_Address + "/play", {{"Authorization", "Bearer " + m_Token}}, delaySeconds};
    m_Socket = std::make_unique<Socket>(std::move(options), [this](const SocketEvent& event) { Hear(event); });
  });
}

void ServerLink::Hear(const SocketEvent& event) {
  if (event.kind == SocketEvent::Kind::FRAME) {
    std::string_view left = event.frame;
    // One frame may hold several messages, packed one after another.
    for (Data message; !left.empty() && UnpackNext(left, message);) Take(message);
  } else if (event.kind == SocketEvent::Kind::OPEN) {
    m_IsOpen = true;
    m_IsConnecting = false;
    m_Tries = 0;
    // The line already counts as open, so what guests ask in onReturn is sent at once. With 2 old
    // questions and 1 new one, only the first 2 are sent again below.
    const size_t old = m_Questions.size();
    for (const auto& guest : m_Guests)
      if (guest->isOnline) guest->onReturn(); // before what they have asked
    for (size_t i = 0; i < old; ++i) Send(m_Questions[i]);
  } else {
    if (m_IsOpen) m_LastHeard = Now() - m_Socket->Silence();
    // Set when an open line breaks or at the first failed try. Later failures leave it, so the
    // patience is measured from the beginning.
    if (std::exchange(m_IsOpen, false) || m_Tries == 0) m_BrokenSince = Now();
    m_IsConnecting = false;
    if (event.status == kUnauthorized) m_Token.clear();
    if (!IsWanted()) return;
    if (Now() - m_BrokenSince > kPatience) return GiveUp();
    // The waits are 0.1, 0.2, 0.4 and 0.8 seconds, then 1.5 each time. The inner limit keeps the
    // shift small.
    Connect(std::min(kFirstDelay * (1 << std::min(m_Tries++, 8)), kLongestDelay));
  }
}

void ServerLink::Take(const Data& message) {
  const int64_t number = message[0].Whole();
  if (number == 0) {
    // Walks a copy, because a handler may add or remove guests.
    for (const auto& guest : std::vector(m_Guests))
      if (guest->onEvent(message[1].Whole(), message[2])) return;
    return;
  }
  const auto question = std::ranges::find(m_Questions, number, &Question::number);
  // An answer to a question no longer open is ignored, such as the second one to a question sent
  // twice.
  if (question == m_Questions.end()) return;
  // Taken out before the call, because the callback may ask again and so change the queue.
  const auto onAnswer = std::move(question->onAnswer);
  m_Questions.erase(question);
  if (!onAnswer) return;
  const bool isDone = message[1].Flag();
  onAnswer({true, isDone ? "" : message[2].Text(), isDone ? message[2] : Data()});
}

void ServerLink::GiveUp() {
  m_IsConnecting = false;
  m_Tries = 0;
  m_Token.clear(); // the next question begins with a login, which tells at once whether there is a server
  // Each question is answered as not reached, from a list already detached, so that a callback may
  // ask anew.
  for (const Question& question : std::exchange(m_Questions, {}))
    if (question.onAnswer) question.onAnswer({});
  for (const auto& guest : std::vector(m_Guests))
    if (std::exchange(guest->isOnline, false)) guest->onLost();
}

// Before the line has ever been open, this counts from the clock's own zero and is no real
// silence.
double ServerLink::Silence() const { return m_IsOpen ? m_Socket->Silence() : Now() - m_LastHeard; }
