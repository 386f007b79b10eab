#pragma once
#include "engine/base/Format.h"
#include "server/Call.h"
#include "tables/ids/eStringTable.h"
#include "tables/rows/StringTable.h"

// What the server itself says to players, in the words of the string table:
//
//   post(call, reward, say(call.tables, Text::GIFTBOX_ZINDU_BONUS, draw.name));
namespace server {

using Text = Table::eStringTable;

template <class... Values>
std::string say(const gdTable& tables, std::int32_t text, const Values&... values) {
  const auto* row = tables.String.Item(text);
  return row ? formatText(row->strA, values...) : "";
}

}  // namespace server
