/*
 * Describes marking an inchip as a favourite, growing one and selling several. Each is named by
 * its inchip_no, a 64-bit number for the single piece. Growth and sale both answer with the new
 * status and a delete_list, whose numbers have to be removed from what the player holds.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

struct InchiFavoriteRequestBody {
  std::uint64_t inchip_no = 0;
  std::uint8_t is_favorite = 0;
  RECORD(InchiFavoriteRequestBody, inchip_no, is_favorite)
};
struct InchiFavoriteResultProtocol : EmptyResult {};
ENDPOINT(InchiFavorite, "api/inchip/favorite.json")

struct InchipGrowthRequestBody {
  /* The one that grows; those in inchip_no_list are a separate member, so do not put this number
     among them. */
  std::uint64_t inchip_no = 0;
  std::vector<std::uint64_t> inchip_no_list;
  RECORD(InchipGrowthRequestBody, inchip_no, inchip_no_list)
};
/* Derives from GrowthResult instead of BaseResultProtocol, but still declares a body of its own. */
struct InchipGrowthResultProtocol : GrowthResult {
  struct BODY : CommonBody {
    std::uint8_t success_degree = 0;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonInchip> u_inchip;
    OptionalList<std::uint64_t> delete_list;
    RECORD_EXTENDS(BODY, CommonBody, success_degree, u_status, u_inchip, delete_list)
  };
  BODY body;
};
ENDPOINT(InchipGrowth, "api/inchip/growth.json")

struct InchipSaleRequestBody {
  std::vector<std::uint64_t> inchip_no_list;
  RECORD(InchipSaleRequestBody, inchip_no_list)
};
struct InchipSaleResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<std::uint64_t> delete_list;
    RECORD_EXTENDS(BODY, CommonBody, u_status, delete_list)
  };
  BODY body;
};
ENDPOINT(InchipSale, "api/inchip/sale.json")
