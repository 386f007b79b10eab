/*
 * Describes the exchanges around the gift box: listing what is in it, taking gifts out by their
 * numbers, and reading its history. Taking gifts has by far the widest reply, since a gift can be
 * of many kinds: beside the box's hash and count it has room for the player's status, equipment,
 * units, skill blocks, items and more.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/GiftRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

/* Has no members, but must exist because ENDPOINT forms the name BoxListRequestBody for its
   Request type. */
struct BoxListRequestBody : NoFields {};
struct BoxListResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGiftBox> u_box;
    RECORD_EXTENDS(BODY, CommonBody, u_box)
  };
  BODY body;
};
ENDPOINT(BoxList, "api/box/list.json")

struct BoxGetRequestBody {
  std::uint8_t category = 0;
  std::vector<std::uint64_t> box_no_list;
  RECORD(BoxGetRequestBody, category, box_no_list)
};
struct BoxGetResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::string box_hash;
    std::uint16_t box_count = 0;
    /* Has the element type of box_no_list in the request, so the two can be compared number by
       number. */
    OptionalList<std::uint64_t> get_box_no_list;
    OptionalList<bsNetResCommonAwakeUnit> awake_list;
    OptionalList<bsNetResCommonAwakeSkillBlock> awake_skillblock_list;
    /* A single record, not a list; test that it is there before reading it. */
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonEquipment> u_equip;
    OptionalList<bsNetResCommonUnit> u_unit;
    OptionalList<bsNetResCommonSkillBlock> u_skill_block;
    OptionalList<bsNetResCommonInchip> u_inchip;
    OptionalList<bsNetResCommonSpcard> u_spcard;
    OptionalList<bsNetResCommonItem> u_item;
    OptionalList<bsNetResCommonCode> u_code;
    RECORD_EXTENDS(BODY, CommonBody, box_hash, box_count, get_box_no_list, awake_list, awake_skillblock_list,
                   u_status, u_equip, u_unit, u_skill_block, u_inchip, u_spcard, u_item, u_code)
  };
  BODY body;
};
ENDPOINT(BoxGet, "api/box/get.json")

struct BoxHistoryRequestBody : NoFields {};
struct BoxHistoryResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGiftBoxHistory> u_box_history;
    RECORD_EXTENDS(BODY, CommonBody, u_box_history)
  };
  BODY body;
};
ENDPOINT(BoxHistory, "api/box/history.json")
