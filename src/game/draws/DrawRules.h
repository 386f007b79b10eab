#pragma once
#include "data/gdItem.h"
#include "data/gdOutGame.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "data/gdZinda.h"

// What the screens of the prize draws agree on.
namespace DrawRules {

// The one whose companions are looked at, or that was made last. Null when the store doesn't hold it.
inline const gdZinda* Chosen() { return gdUserData::Zinda().Zinda.find(gdOutGame::Instance()->Temp.ZindaId); }

inline bool CostsDia(const gdZinda& draw) { return draw.consume_type == 1; }

// The sign of the ticket that pays for it.
inline const char* TicketIcon(const gdZinda& draw) {
  constexpr std::uint16_t goldenTicket = 7;
  return draw.item_id == goldenTicket ? "icon_zindu_ticket_gold" : "icon_zindu_ticket";
}

// How much the player has of what pays for it.
inline std::int64_t Balance(const gdZinda& draw) {
  const gdUserGeneral& player = gdUserData::General();
  if (CostsDia(draw)) return std::int64_t{player.FreeDia()} + player.PurchaseDia();
  return column(gdUserData::Item().Item.find(draw.item_id), &gdItem::num);
}

// What one of a draw's buttons sells.
struct Offer {
  gdZinda zinda;
  gdUZinda user;
  gdZindaPriceStep price;

  bool isMulti() const { return user.buy_type == gdUZinda::Multi; }
  int cost() const { return isMulti() ? price.price_multi : price.price; }
};

}  // namespace DrawRules
