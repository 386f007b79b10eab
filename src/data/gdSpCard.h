#pragma once
#include "entities/gdRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "tables/rows/M_SpCard.h"

// A special card. `num` leaves out those that parties hold.
struct gdSpCard : bsNetResCommonSpcard {
  const Table::M_SpCardRow* Master() const;

  // While the player tries other cards in a party: the one that the saved party holds, and the one on trial.
  struct Swap {
    std::uint16_t saved, tried;
  };
  std::uint32_t Num(Swap swap = {0, 0}) const;
};

struct gdUserDataSpCard {
  gdRecords<gdSpCard, &gdSpCard::spcard_id> SpCards;

  const gdSpCard* GetSpCard(std::uint16_t spcard_id) const;
};
