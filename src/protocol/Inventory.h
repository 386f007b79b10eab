/*
 * Describes selling items, special cards and codes, using an item, and listing the libraries of
 * equipment and inchips. Things sold here are named by kind and number, an id with num, and not
 * piece by piece. The replies to sales and use bring the player's status together with records of
 * the kind concerned.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

struct ItemSaleRequestBody {
  std::uint16_t item_id = 0;
  /* Starts at 0, so a request that sets only item_id asks for the sale of nothing. To sell three
     of item 20, set item_id to 20 and num to 3. */
  std::uint32_t num = 0;
  RECORD(ItemSaleRequestBody, item_id, num)
};
struct ItemSaleResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonItem> u_item;
    RECORD_EXTENDS(BODY, CommonBody, u_status, u_item)
  };
  BODY body;
};
ENDPOINT(ItemSale, "api/item/sale.json")

struct ItemUseRequestBody {
  /* There is no num as in a sale, so a request cannot say how many to use. */
  std::uint16_t item_id = 0;
  RECORD(ItemUseRequestBody, item_id)
};
/* Takes its body from ItemSale, so a member added there appears here too, and
   ItemSaleResultProtocol has to stay above this line. */
struct ItemUseResultProtocol : ResultOf<ItemSaleResultProtocol::BODY> {};
ENDPOINT(ItemUse, "api/item/use.json")

struct SpcardSaleRequestBody {
  std::uint16_t spcard_id = 0;
  std::uint32_t num = 0;
  RECORD(SpcardSaleRequestBody, spcard_id, num)
};
struct SpcardSaleResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonSpcard> u_spcard;
    RECORD_EXTENDS(BODY, CommonBody, u_status, u_spcard)
  };
  BODY body;
};
ENDPOINT(SpcardSale, "api/spcard/sale.json")

struct CodeSaleRequestBody {
  std::uint16_t code_id = 0;
  std::uint32_t num = 0;
  RECORD(CodeSaleRequestBody, code_id, num)
};
struct CodeSaleResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonCode> u_code;
    RECORD_EXTENDS(BODY, CommonBody, u_status, u_code)
  };
  BODY body;
};
ENDPOINT(CodeSale, "api/code/sale.json")

struct LibraryListRequestBody : NoFields {};
struct LibraryListResultProtocol : BaseResultProtocol {
  /* Two independent lists; one may be present without the other. */
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonUEquipLibrary> u_equip_library;
    OptionalList<bsNetResCommonUInchipLibrary> u_inchip_library;
    RECORD_EXTENDS(BODY, CommonBody, u_equip_library, u_inchip_library)
  };
  BODY body;
};
ENDPOINT(LibraryList, "api/library/list.json")
