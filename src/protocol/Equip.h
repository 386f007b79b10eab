/*
 * Describes the exchanges that create equipment, mark it as a favourite, strengthen it with items
 * and sell it. Single pieces go by 64-bit numbers, while the code and the items used on them go by
 * 16-bit ids. Creation and sale can also report numbers in delete_list, apart from the full
 * records in u_equip.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

struct EquipCreateRequestBody {
  std::uint16_t code_id = 0;
  std::vector<std::uint64_t> equip_no_list;
  RECORD(EquipCreateRequestBody, code_id, equip_no_list)
};
struct EquipCreateResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonEquipment> u_equip;
    OptionalList<std::uint64_t> delete_list;
    OptionalList<bsNetResCommonItem> u_item;
    OptionalList<bsNetResCommonCode> u_code;
    RECORD_EXTENDS(BODY, CommonBody, u_status, u_equip, delete_list, u_item, u_code)
  };
  BODY body;
};
ENDPOINT(EquipCreate, "api/equip/create.json")

struct EquipFavoriteRequestBody {
  std::uint64_t equip_no = 0;
  std::uint8_t is_favorite = 0;
  RECORD(EquipFavoriteRequestBody, equip_no, is_favorite)
};
/* Adds no equipment record, unlike the replies to creation and growth, so whoever needs the new
   flag has to keep the one that was sent. */
struct EquipFavoriteResultProtocol : EmptyResult {};
ENDPOINT(EquipFavorite, "api/equip/favorite.json")

struct EquipGrowthRequestBody {
  struct Item {
    std::uint16_t item_id = 0;
    /* At most 255 for each entry; 300 would be stored as 44. */
    std::uint8_t num = 0;
    RECORD(Item, item_id, num)
  };
  std::uint64_t equip_no = 0;
  std::vector<Item> item_id_list;
  RECORD(EquipGrowthRequestBody, equip_no, item_id_list)
};
/* Derives from GrowthResult where the other replies here use BaseResultProtocol or EmptyResult;
   its own body adds success_degree. */
struct EquipGrowthResultProtocol : GrowthResult {
  struct BODY : CommonBody {
    std::uint8_t success_degree = 0;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonEquipment> u_equip;
    OptionalList<bsNetResCommonItem> u_item;
    RECORD_EXTENDS(BODY, CommonBody, success_degree, u_status, u_equip, u_item)
  };
  BODY body;
};
ENDPOINT(EquipGrowth, "api/equip/growth.json")

struct EquipSaleRequestBody {
  /* A list, so one request can sell several pieces; delete_list in the reply holds numbers of the
     same type. */
  std::vector<std::uint64_t> equip_no_list;
  RECORD(EquipSaleRequestBody, equip_no_list)
};
struct EquipSaleResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<std::uint64_t> delete_list;
    RECORD_EXTENDS(BODY, CommonBody, u_status, delete_list)
  };
  BODY body;
};
ENDPOINT(EquipSale, "api/equip/sale.json")
