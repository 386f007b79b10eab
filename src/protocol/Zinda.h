/*
 * Describes the zinda list and the drawing of a result from one entry of it. The list reply brings
 * the entries, price steps and bonuses as separate arrays; the draw request names an entry by
 * zinda_id together with how it is bought, how often and at which step. The draw reply holds what
 * was drawn as well as the updated unit, status, item and zinda records.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"
#include "protocol/common/ZindaRecords.h"
#include "tables/rows/M_UnitReward.h"

struct ZindaListRequestBody : NoFields {};
struct ZindaListResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonZinda> m_zinda;
    /* Steps and bonuses are not nested in the entries, so a reader has to join the arrays itself. */
    OptionalList<bsNetResCommonZindaPriceStep> m_zinda_price_step;
    OptionalList<bsNetResCommonZindaBonusStep> m_zinda_bonus_step;
    OptionalList<bsNetResCommonZindaBonus> m_zinda_bonus;
    OptionalList<bsNetResCommonUZinda> u_zinda;
    RECORD_EXTENDS(BODY, CommonBody, m_zinda, m_zinda_price_step, m_zinda_bonus_step, m_zinda_bonus, u_zinda)
  };
  BODY body;
};
ENDPOINT(ZindaList, "api/zinda/list.json")

struct ZindaResultRequestBody {
  std::uint16_t zinda_id = 0;
  std::uint8_t buy_type = 0;
  /* Sixteen bits end at 65'535, less than the 32-bit buy_cnt of the shop requests. */
  std::uint16_t buy_cnt = 0;
  std::uint8_t step = 0;
  RECORD(ZindaResultRequestBody, zinda_id, buy_type, buy_cnt, step)
};
struct ZindaResultResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::string box_hash;
    std::uint16_t box_count = 0;
    std::optional<bsNetResCommonZindaDirection> m_zinda_direction;
    /* What came out of the draw, in a record type of its own; u_unit below uses the general unit
       record instead. */
    OptionalList<bsNetResCommonZindaUnit> unit_list;
    OptionalList<bsNetResCommonAwakeUnit> awake_list;
    /* Uses the row type of the M_UnitReward table itself, so a change to that row's members also
       changes this reply. */
    OptionalList<Table::M_UnitReward::Param> m_unit_reward;
    OptionalList<bsNetResCommonUnit> u_unit;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonItem> u_item;
    OptionalList<bsNetResCommonUZinda> u_zinda;
    RECORD_EXTENDS(BODY, CommonBody, box_hash, box_count, m_zinda_direction, unit_list, awake_list,
                   m_unit_reward, u_unit, u_status, u_item, u_zinda)
  };
  BODY body;
};
ENDPOINT(ZindaResult, "api/zinda/result.json")
