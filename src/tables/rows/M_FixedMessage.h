#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Phrases and stamps of the chats.
struct M_FixedMessageRow {
  std::uint16_t fixed_message_id = 0;
  std::uint8_t message_type = 0;
  std::uint32_t stamp_img = 0;
  LangText message;
  RECORD(M_FixedMessageRow, fixed_message_id, message_type, stamp_img, message)
};

struct M_FixedMessage : BaseTable<M_FixedMessageRow> {
  M_FixedMessage() : BaseTable("5b267d1662ca219853000a53c8c1346e", 7) {}
};

}  // namespace Table
