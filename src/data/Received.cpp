#include "data/Received.h"

#include "engine/base/Text.h"
#include "engine/data/Json.h"

std::string receiving::readBody(std::string_view text, const records::Type& type,
                                BaseResultProtocol::CommonBody& body,
                                BaseResultProtocol::CommonBody& common) {
  if (!trim(text).starts_with('{')) return "expected an object";  // `null` would read as an empty success
  std::string reason = json::read(text, type, &body);
  if (reason.empty())
    common = body;
  else if (auto error = fromJson<BaseResultProtocol::CommonBody>(text))
    common = std::move(*error);  // an error has no more than these
  return reason;
}
