#pragma once
#include <algorithm>

#include "protocol/common/MissionRecords.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Request.h"

namespace rules {

// Nobody is away for longer than the errand takes, even when the clock was far ahead at the start. The server
// goes by it on each new day, and so does the device, since no reply tells of it.
void shortenErrands(auto& errands, const gdTable& tables, DateTime now) {
  for (bsNetResCommonRequest& running : errands)
    if (const auto* errand = tables.Request.Item(running.request_id))
      running.ed_datetime = std::min(running.ed_datetime, now + TimeSpan::seconds(errand->need_second));
}

}  // namespace rules
