/*
 * Takes a price off the one balance its type names, by handing `spend` that balance, the amount
 * and the caller's `where`.
 */
#include "server/Paying.h"

namespace server {

void pay(Call& call, const Price& price, Where where) {
  using Currency = Table::eID_ResourceCategory;
  auto& status = call.player.u_status;
  switch (price.type) {
    case Currency::eDovin:
      return spend(status.dovin, price.num, where);
    case Currency::eRovarCoin:
      return spend(status.rovar_coin, price.num, where);
    case Currency::eCardTicket:
      return spend(status.card_ticket, price.num, where);
    case Currency::eItem:
      // A price of zero never looks the item up.
      if (price.num) spend(owned(call.player.u_item, price.value, where).num, price.num, where);
      return;
    case Currency::eDia: {
      // With a price of 50 and 30 free ones, 20 come off `dia`, then 30 off `free_dia`. `free`
      // never exceeds what is held, so only `dia` can fall short.
      const std::uint64_t free = std::min<std::uint64_t>(price.num, status.free_dia);
      spend(status.dia, price.num - free, where);
      return spend(status.free_dia, free, where);
    }
    default:
      require(false, eStatusCodeTable::SC_InternalServerError, where);
  }
}

}  // namespace server
