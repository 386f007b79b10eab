/*
 * Turns what came back for a request into a new reply that has a status in any case. A missing
 * answer, a broken transfer or a bare HTTP failure ends early with a status set here; otherwise
 * the text is unpacked and read, and the statuses in header and body are weighed against each
 * other.
 */
#include "net/NetRequest.h"

#include "data/Received.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Gzip.h"
#include "engine/data/Json.h"
#include "protocol/Guild.h"
#include "protocol/StatusCode.h"

using namespace eStatusCodeTable;

namespace {

// The name must be given in lower case. The first match wins, and the view points into the answer,
// which has to outlive it.
std::optional<std::string_view> header(const HttpReply& answer, std::string_view name) {
  for (auto& [own, value] : answer.headers)
    if (lowerCase(own) == name) return value;
  return {};
}

// The text of the reply; nothing when it can't be unpacked.
std::string unpacked(const HttpReply& answer) {
  constexpr std::size_t most = std::size_t{64} << 20;
  // The header alone isn't enough: a body without the first two bytes of gzip is passed on as it
  // is.
  if (header(answer, "content-encoding") != "gzip" || !answer.body.starts_with("\x1F\x8B"))
    return answer.body;
  const auto bytes = gunzip(bytesOf(answer.body), most);
  return bytes ? std::string(textOf(*bytes)) : std::string();
}

// 0 means that no status was given, which is no error by itself.
bool isError(std::int32_t status) { return status != 0 && status != SC_OK; }

}  // namespace

void NetRequest::Receive(const HttpReply* answer) {
  reply = receiver.newReply();
  if (!answer) return reply->SetErrorStatus(SC_TIME_OUT_ERROR);
  // The server's own status outranks that of HTTP: a 500 with this header is still read, a 404
  // without it ends here.
  const auto written = answer->error.empty() ? header(*answer, "x-status-code") : std::nullopt;
  if (!answer->error.empty() || (!written && answer->status / 100 != 2)) {
    Log::warning(std::string(endpoint.path) + ": " +
                 (answer->error.empty() ? "HTTP " + std::to_string(answer->status) : answer->error));
    return reply->SetErrorStatus(SC_WWW_ERROR);
  }

  const std::string text = unpacked(*answer);
  const std::string unreadable = receiver.read(text, *reply);
  if (!unreadable.empty()) Log::warning(std::string(endpoint.path) + ": " + unreadable);
  const std::int32_t inHeader = written ? parseNumber<std::int32_t>(*written).value_or(0) : 0;
  const std::int32_t inBody = reply->cmnbody.status_code;
  if (inHeader == SC_OK && !isError(inBody) && unreadable.empty()) {
    reply->cmnbody.status_code = SC_OK;
    return;
  }

  const std::int32_t unknown = &endpoint == &endpoints::GuildHome ? SC_EXCEPTION : SC_EXCEPTION2;
  // The body goes before the header: 0 in the body and 6001 in the header give 6001.
  const std::int32_t status = isError(inBody) ? inBody : isError(inHeader) ? inHeader : unknown;
  auto message =
      std::exchange(reply->cmnbody.dialog_message, {}).value_or(BaseResultProtocol::DialogMessage{});
  // The action takes the place of the message's header as a number in text, which is where the
  // reaction to a closed server looks for it.
  if (message.body && StatusCode5000Response::IsStatusCode5000(status))
    if (const auto closed = fromJson<StatusCode5000Response>(text))
      message.header = std::to_string(closed->action_type);
  reply->SetErrorStatus(status, message.header, message.body);
}
