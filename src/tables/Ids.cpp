/*
 * Finds a number by its name in the text that IDS and OPEN_IDS make of their own list, going from
 * member to member until a whole name matches.
 */
#include "tables/Ids.h"

#include "engine/base/Format.h"

namespace Table {

std::optional<std::int64_t> valueOf(std::string_view names, std::string_view name) {
  while (!names.empty()) {
    const std::string_view member = names.substr(0, names.find(','));  // "Equip = 2"
    const std::size_t equals = member.find(" = ");
    if (member.substr(0, equals) == name) return parseNumber<std::int64_t>(member.substr(equals + 3));
    // Skips the comma and the space after it; the last member has neither, hence the limit.
    names.remove_prefix(std::min(member.size() + 2, names.size()));
  }
  return {};
}

}  // namespace Table
