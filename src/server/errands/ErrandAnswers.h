#pragma once
#include "protocol/common/OwnedRecords.h"
#include "tables/rows/M_Request.h"

class gdTable;

namespace server {

// How much a great success weighs, against the errand's `success_weight`, when this companion goes.
std::uint64_t greatSuccessWeight(const gdTable& tables, const Table::M_RequestRow& errand,
                                 const bsNetResCommonUnit& unit);

}  // namespace server
