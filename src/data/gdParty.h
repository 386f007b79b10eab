#pragma once
#include <array>

#include "entities/gdRecords.h"
#include "protocol/common/OwnedRecords.h"

// An avatar, up to four units and a special card; 0 is an empty place.
struct gdParty {
  gdParty() = default;
  gdParty(const bsNetResCommonUParty& record);
  // As requests send it. What the player no longer has is left out.
  operator bsNetResCommonUParty() const;

  std::uint8_t party_id = 0, avatar_no = 0;
  std::array<std::uint16_t, 4> unit_id{};  // the first one leads
  std::uint16_t spcard_id = 0;
};

struct gdUserDataParty {
  gdRecords<gdParty, &gdParty::party_id> PartyList;
  std::uint8_t ActivePartyId = 0;  // 0 for none

  const gdParty* GetParty(int party_id) const;  // 1 to 5
  // Who stands for the player: the first unit of the active party, else of the first one; 0 without.
  std::uint16_t LeadingUnit() const;
  void UpdateActiveParty(std::uint8_t party_id) { ActivePartyId = party_id; }
};
