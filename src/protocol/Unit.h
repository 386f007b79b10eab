/*
 * Describes two calls on units: growth spends a list of items on one unit, and party sends a set
 * of party records. The growth reply brings the degree of success with the status, unit and item
 * records; the party reply brings a card list.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

struct UnitGrowthRequestBody {
  struct Material {
    std::uint16_t item_id = 0;
    /* Eight bits hold at most 255 of one item per entry; a 300 cast to this type would become 44. */
    std::uint8_t num = 0;
    RECORD(Material, item_id, num)
  };
  std::uint16_t unit_id = 0;
  /* Not optional, so it may be empty but cannot be absent. */
  std::vector<Material> material_list;
  RECORD(UnitGrowthRequestBody, unit_id, material_list)
};
struct UnitGrowthResultProtocol : GrowthResult {
  struct BODY : CommonBody {
    /* The default 0 is none of the inherited SuccessDegree values, which run from 1 to 3. */
    std::uint8_t success_degree = 0;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonUnit> u_unit;
    OptionalList<bsNetResCommonItem> u_item;
    RECORD_EXTENDS(BODY, CommonBody, success_degree, u_status, u_unit, u_item)
  };
  BODY body;
};
ENDPOINT(UnitGrowth, "api/unit/growth.json")

struct UnitPartyRequestBody {
  std::uint8_t party_id = 0;
  /* Each record has a party_id of its own, separate from the one beside this list. */
  std::vector<bsNetResCommonUParty> u_party;
  RECORD(UnitPartyRequestBody, party_id, u_party)
};
struct UnitPartyResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonSpcard> u_spcard;
    RECORD_EXTENDS(BODY, CommonBody, u_spcard)
  };
  BODY body;
};
ENDPOINT(UnitParty, "api/unit/party.json")
