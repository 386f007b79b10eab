#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Pages that open in the web view.
struct WebViewTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t title_id = 0;
  std::string url_android, url_ios;
  RECORD(WebViewTableRow, key, dl_flag, title_id, url_android, url_ios)
};

struct WebViewTable : BaseTable<WebViewTableRow> {
  WebViewTable() : BaseTable("464108fd6685493b22577fe8c522ee88", 9) {}
};

}  // namespace Table
