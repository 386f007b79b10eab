#pragma once
#include "server/Call.h"
#include "tables/ids/Values.h"

// Paying, in any currency or with an item such as a ticket:
//
//   pay(call, {Table::eID_ResourceCategory::eDia, 50});
//   pay(call, {.type = Table::eID_ResourceCategory::eItem, .num = 10, .value = ticket_id});
namespace server {

struct Price {
  std::uint8_t type = 0;  // eDovin, eDia, eRovarCoin, eCardTicket or eItem
  std::uint64_t num = 0;
  std::uint32_t value = 0;  // which item
};

// Too little ends the answer with 400. Free diamonds go before bought ones.
void pay(Call& call, const Price& price, Where where = Where::current());

}  // namespace server
