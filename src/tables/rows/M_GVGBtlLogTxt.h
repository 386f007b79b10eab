#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Sentences of the guild battle's log.
struct M_GVGBtlLogTxtRow {
  std::uint16_t gvg_btl_log_txt_id = 0;
  std::uint32_t number = 0;
  LangText text;
  RECORD(M_GVGBtlLogTxtRow, gvg_btl_log_txt_id, number, text)
};

struct M_GVGBtlLogTxt : BaseTable<M_GVGBtlLogTxtRow> {
  M_GVGBtlLogTxt() : BaseTable("c462a2ca84606340520843855105f271", 6) {}
};

}  // namespace Table
