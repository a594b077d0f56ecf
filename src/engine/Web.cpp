/*
 * Fetches web addresses with libcurl on a thread of its own and hands the replies back through the
 * frame loop. Fetch packs request, reply and callback into a Transfer and passes it to the
 * Courier, whose thread prepares a handle, drives it and, once it is done, posts the Transfer with
 * Answer. A fetcher given to SetFetcher takes the place of the network. Only the waiting list is
 * shared under the mutex; g_Fetcher and g_Courier have no lock, so Fetch and SetFetcher belong on
 * one thread.
 */
#include "engine/Web.h"

#include <curl/curl.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "engine/Frame.h"
#include "engine/Guard.h"

namespace {

// curl keeps bare pointers to the body, the header list and the Transfer itself, so it must stay
// alive and in place until its handle is cleaned up.
struct Transfer {
  WebRequest request;
  WebReply reply;
  std::function<void(const WebReply&)> onReply;
  // Owned and freed here, so a Transfer must not be copied once this is set.
  curl_slist* headers = nullptr;
  ~Transfer() { curl_slist_free_all(headers); }
};

std::function<WebReply(const WebRequest&)> g_Fetcher;

void Answer(std::shared_ptr<Transfer> transfer) {
  PostToFrameLoop([transfer = std::move(transfer)] { transfer->onReply(transfer->reply); });
}

// Called for each portion as it arrives. With maxBytes 1000 and 900 taken, a portion of 200 is
// refused whole: the transfer ends with an error and the reply keeps the 900.
size_t TakeBody(const char* data, size_t size, size_t count, void* target) {
  Transfer& transfer = *static_cast<Transfer*>(target);
  if (transfer.reply.body.size() + size * count > transfer.request.maxBytes) return 0; // ends the transfer
  transfer.reply.body.append(data, size * count);
  return size * count;
}

// Gets one line at a time. The status line has no colon and is passed over. Names are stored in
// lower case, so look them up that way. A repeated name, also one from before a redirect, is
// overwritten by the later line.
size_t TakeHeader(const char* data, size_t size, size_t count, void* target) {
  std::string_view line(data, size * count);
  const size_t colon = line.find(':');
  if (colon != line.npos) {
    std::string name(line.substr(0, colon));
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    line.remove_prefix(std::min(line.size(), line.find_first_not_of(" \t", colon + 1)));
    static_cast<Transfer*>(target)->reply.headers[name] = line.substr(0, line.find_last_not_of("\r\n \t") + 1);
  }
  // Any other number would make curl give up the transfer.
  return size * count;
}

CURL* Prepare(Transfer& transfer) {
  const WebRequest& request = transfer.request;
  CURL* curl = curl_easy_init();
  curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, request.url.starts_with("https") ? "https" : "http");
  // Even a request that begins with plain http can be sent on only to https.
  curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "https");
  curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
  // Without this curl may use signals for its timeouts, which doesn't go with several threads.
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  // Whom to trust, for a server with a certificate of its own. Sockets heed it by themselves.
  if (const char* file = std::getenv("SSL_CERT_FILE")) curl_easy_setopt(curl, CURLOPT_CAINFO, file);
  curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, long(request.timeoutSeconds * 1000));
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
  curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, TakeHeader);
  curl_easy_setopt(curl, CURLOPT_HEADERDATA, &transfer);
  // Setting the fields makes the request a POST; without a body it stays a GET. The size is given
  // so that the body may contain zero bytes.
  if (!request.body.empty()) {
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
  }
  for (const auto& [name, value] : request.headers)
    transfer.headers = curl_slist_append(transfer.headers, (name + ": " + value).c_str());
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, transfer.headers);
  return curl;
}

// Runs all transfers side by side on one thread, which lives from the first of them to the end of the program.
class Courier {
 public:
  Courier() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    m_Curl = curl_multi_init();
    // Last, since the thread uses m_Curl and the other members at once.
    m_Thread = std::thread([this] { Run(); });
  }
  // The thread must have ended before the handles are touched, as they aren't locked. Each is
  // taken out of m_Curl before either is cleaned up. Transfers still under way are dropped without
  // a call of onReply.
  ~Courier() {
    m_IsLeaving = true;
    curl_multi_wakeup(m_Curl);
    m_Thread.join();
    for (const auto& [curl, transfer] : m_Running) {
      curl_multi_remove_handle(m_Curl, curl);
      curl_easy_cleanup(curl);
    }
    curl_multi_cleanup(m_Curl);
  }

  void Send(std::shared_ptr<Transfer> transfer) {
    {
      std::lock_guard lock(m_Mutex);
      m_Waiting.push_back(std::move(transfer));
    }
    // One of the few curl calls allowed from another thread. If Run isn't polling yet, its next
    // poll returns at once, so the transfer doesn't wait out the second.
    curl_multi_wakeup(m_Curl);
  }

 private:
  void Run() {
    while (!m_IsLeaving) {
      TakeWaiting();
      int running = 0, left = 0;
      curl_multi_perform(m_Curl, &running);
      // Finish removes the handle, which ends the life of the message, so both values are passed
      // on as copies.
      while (const CURLMsg* message = curl_multi_info_read(m_Curl, &left))
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
      curl_multi_poll(m_Curl, nullptr, 0, 1000, nullptr);
    }
  }

  void TakeWaiting() {
    std::lock_guard lock(m_Mutex);
    for (auto& transfer : m_Waiting) {
      CURL* curl = Prepare(*transfer);
      curl_multi_add_handle(m_Curl, curl);
      // Touched by the Courier's thread alone until that is joined, hence no lock in Finish.
      m_Running[curl] = std::move(transfer);
    }
    m_Waiting.clear();
  }

  void Finish(CURL* curl, CURLcode result) {
    std::shared_ptr<Transfer> transfer = std::move(m_Running.extract(curl).mapped());
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    transfer->reply.status = int(status);
    // Tells of a failed transfer only. A 404 leaves the error as it was and shows in the status,
    // which is 0 if no answer came.
    if (result != CURLE_OK) transfer->reply.error = curl_easy_strerror(result);
    curl_multi_remove_handle(m_Curl, curl);
    curl_easy_cleanup(curl);
    Answer(std::move(transfer)); // whole, so that what the reply's call holds ends on the game's thread
  }

  CURLM* m_Curl;
  std::thread m_Thread;
  std::atomic<bool> m_IsLeaving = false;
  std::mutex m_Mutex;
  std::vector<std::shared_ptr<Transfer>> m_Waiting;
  std::map<CURL*, std::shared_ptr<Transfer>> m_Running;
};

std::unique_ptr<Courier> g_Courier;

// Ends the thread when the frame closes, not as late as the destruction of globals.
[[maybe_unused]] const bool g_WebHasJoined = Frame::OnClose([] { g_Courier.reset(); });

}

// Lets https go anywhere, but plain http only to this machine. The scheme must be in lower case.
bool IsSafeAddress(std::string_view url) {
  if (url.starts_with("https://")) return true;
  constexpr std::string_view kPlain = "http://";
  if (!url.starts_with(kPlain)) return false;
  const std::string_view server = url.substr(kPlain.size(), url.find_first_of("/?#", kPlain.size()) - kPlain.size());
  // The name must be followed by a port or by nothing, or a longer name that merely begins with
  // localhost would pass. With an @, what stands before it is a user name and the real server
  // comes after, so that is refused.
  for (const std::string_view own : {"localhost", "127.0.0.1", "[::1]"})
    if (server.starts_with(own) && (server.size() == own.size() || server[own.size()] == ':'))
      return server.find('@') == server.npos;
  return false;
}

void Fetch(WebRequest request, std::function<void(const WebReply&)> onReply) {
  auto transfer = std::make_shared<Transfer>(Transfer{std::move(request), {}, std::move(onReply)});
  if (g_Fetcher) {
    // Set beforehand, so it stands if the fetcher fails before giving a reply.
    transfer->reply.error = "the network failed";
    Guarded("The web", [&] { transfer->reply = g_Fetcher(transfer->request); });
    return Answer(transfer);
  }
  if (!IsSafeAddress(transfer->request.url)) {
    transfer->reply.error = "not a safe address";
    return Answer(transfer);
  }
  // Made at the first real request, so a program that sends none starts no thread.
  if (!g_Courier) g_Courier = std::make_unique<Courier>();
  g_Courier->Send(std::move(transfer));
}

// An empty function brings the network back.
void SetFetcher(std::function<WebReply(const WebRequest&)> fetcher) { g_Fetcher = std::move(fetcher); }
