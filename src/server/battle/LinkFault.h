#pragma once
#include <functional>
#include <string>

namespace server {

// For tests: what becomes of a message on a link, on its way in or out.
enum class LinkFault {
  None,
  Lose,
  Garbage,
  Cut,  // only its first half arrives
  Oversized,
  Drop,   // the link breaks in its place
  Stall,  // from here on nothing goes either way
};
// Asked in the links' thread with the type of each packet; that of a recovery frame is "image".
using LinkFaults = std::function<LinkFault(const std::string& type)>;

}  // namespace server
