/*
 * Finds the master row of a special card and counts its free copies, also while a party is being
 * changed.
 */
#include "data/gdSpCard.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "protocol/Inventory.h"
#include "tables/gdTable.h"

const Table::M_SpCardRow* gdSpCard::Master() const { return gdTable::Instance()->SpCard.Item(spcard_id); }

// With num 2 the saved card counts 3; if it is also the one on trial, 2 again.
std::uint32_t gdSpCard::Num(Swap swap) const {
  const std::uint32_t count = num + (spcard_id == swap.saved);
  return spcard_id == swap.tried && count > 0 ? count - 1 : count;
}

const gdSpCard* gdUserDataSpCard::GetSpCard(std::uint16_t spcard_id) const {
  return lookUp(SpCards, spcard_id, "スキルカードID不正");
}

RECEIVED(SpcardSale, UpdateSpcardSale) { takeOver(reply.body); }
