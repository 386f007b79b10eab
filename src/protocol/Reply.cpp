/*
 * Writes an outcome into a reply's common part, leaving its dates as they were.
 */
#include "protocol/Reply.h"

void BaseResultProtocol::SetErrorStatus(std::int32_t status, std::optional<std::string> header,
                                        std::optional<std::string> body) {
  cmnbody.status_code = status;
  // Texts of an earlier outcome must not survive beside the new status.
  cmnbody.reason_phrase.clear();
  cmnbody.dialog_message.reset();
  // One text is enough for a dialog; the other then stays absent.
  if (header || body) cmnbody.dialog_message = DialogMessage{std::move(header), std::move(body)};
}
