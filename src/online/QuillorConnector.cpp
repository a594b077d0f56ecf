/*
 * Packs one request, hands it to BackendPort and sorts what comes back into either a reply for the
 * caller or a logged failure.
 */
#include "online/QuillorConnector.h"

#include "engine/Log.h"
#include "engine/Pack.h"
#include "online/ports/BackendPort.h"

void QuillorConnector::Send(const Data& request, std::function<bool(const Data&)> onReply, OnFailed onFailed) {
  const auto take = [onReply = std::move(onReply), onFailed = std::move(onFailed)](const WebReply& answer) {
    if (!answer.error.empty()) return OnError(answer.error, onFailed);
    if (answer.status >= 400) return OnError("status " + std::to_string(answer.status), onFailed);
    // Stays none for an empty body, which the reader in Request passes on as a null reply.
    Data reply;
    if (!answer.body.empty()) {
      Log::Debug("IRequest bytes.Length = " + std::to_string(answer.body.size()));
      if (!Unpack(answer.body, reply) || !reply.IsTable()) return OnError("the reply can't be read", onFailed);
      Log::Debug("Request sucess: " + std::to_string(reply["status"].Int()));
    }
    // False means that the fields didn't fit the record. The caller's own callback hasn't run
    // then, so it still hears just one of the two.
    if (!onReply(reply)) OnError("the reply can't be read", onFailed);
  };
  BackendPort::Get().Send(Pack(request), take);
}

void QuillorConnector::OnError(const std::string& error, const OnFailed& onFailed) {
  Log::Error("Error While Sending: " + error);
  Log::Error("OnError " + error);
  if (onFailed) onFailed();
}
