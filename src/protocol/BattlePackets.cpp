/*
 * Builds a packet's text by joining strings: headerText opens the JSON object and membersText
 * closes it, so neither result is valid JSON alone.
 */
#include "protocol/BattlePackets.h"

#include "engine/base/Clock.h"

namespace btl {
namespace {

std::string headerText(std::string_view type, std::string_view seq) {
  return "{\"type\":" + json::quoted(type) + ",\"seq\":" + json::quoted(seq);
}
// Turns {"turn":3} into ,"turn":3} and {} into a lone brace. An empty object must be spelled
// exactly {}, or a stray comma follows the header.
std::string membersText(std::string_view object) {
  return (object == "{}" ? "" : ",") + std::string(object.substr(1));
}

}  // namespace

std::string CPacket_c2s_probe::seq() const { return "c" + Clock::get().localTime().text("yyyyMMddHHmmss"); }

std::string packetText(std::string_view type, std::string_view seq, std::string_view members) {
  return headerText(type, seq) + membersText(members);
}

std::string packetText(std::string_view type, std::string_view seq, std::string_view now,
                       std::string_view members) {
  return headerText(type, seq) + ",\"now\":" + json::quoted(now) + membersText(members);
}

}  // namespace btl
