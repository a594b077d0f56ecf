#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

struct SocketEvent {
  enum class Kind { OPEN, FRAME, CLOSED };
  Kind kind;
  std::string frame = {};
  int status = 0; // why it was closed: what the server said when it let nobody in, else 0
};

// A lasting line to a server (a WebSocket), over which whole frames go both ways, in order. What happens on it arrives
// on the frame loop; once it is closed it stays so.
class Socket {
 public:
  struct Options {
    std::string url; // as for Fetch
    std::map<std::string, std::string> headers;
    double delaySeconds = 0; // before it tries
  };

  Socket(Options options, std::function<void(const SocketEvent&)> onEvent);
  ~Socket(); // closes it, and nothing more is heard
  Socket(const Socket&) = delete;
  Socket& operator=(const Socket&) = delete;

  void Send(std::string frame);
  double Silence() const; // seconds since the server was last heard

  class Line;

 private:
  std::shared_ptr<Line> m_Line;
};
