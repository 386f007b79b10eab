/*
 * Describes two exchanges with the game server. The first sends no fields and gets five lists of
 * achievement records; the second names one entry by type and id and gets the same five lists,
 * with a box hash and a box count before them. ENDPOINT pastes its first argument in front of
 * RequestBody and ResultProtocol, so both records must be declared above it under exactly that
 * name.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/AchievementRecords.h"

struct AchievementListRequestBody : NoFields {};
struct AchievementListResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonAchievementMain> m_achievement_main;
    OptionalList<bsNetResCommonAchievementLimitGrp> m_achievement_limit_grp;
    OptionalList<bsNetResCommonAchievementLimit> m_achievement_limit;
    OptionalList<bsNetResCommonAchievementDailyGrp> m_achievement_daily_grp;
    OptionalList<bsNetResCommonAchievementDaily> m_achievement_daily;
    RECORD_EXTENDS(BODY, CommonBody, m_achievement_main, m_achievement_limit_grp, m_achievement_limit,
                   m_achievement_daily_grp, m_achievement_daily)
  };
  BODY body;
};
ENDPOINT(AchievementList, "api/achievement/list.json")

struct AchievementGetRequestBody {
  /* Unscoped, so TypeLimit can be assigned to type as 3 without a cast. No enumerator is 0, the
     default of type, so a caller has to set it. */
  enum Type : std::uint8_t { TypeMain = 1, TypeLimitGrp = 2, TypeLimit = 3, TypeDailyGrp = 4, TypeDaily = 5 };
  std::uint8_t type = 0;
  std::uint16_t id = 0;
  RECORD(AchievementGetRequestBody, type, id)
};
using bsNetReqAchievementGet = AchievementGetRequestBody;
struct AchievementGetResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::string box_hash;
    std::uint16_t box_count = 0;
    OptionalList<bsNetResCommonAchievementMain> m_achievement_main;
    OptionalList<bsNetResCommonAchievementLimitGrp> m_achievement_limit_grp;
    OptionalList<bsNetResCommonAchievementLimit> m_achievement_limit;
    OptionalList<bsNetResCommonAchievementDailyGrp> m_achievement_daily_grp;
    OptionalList<bsNetResCommonAchievementDaily> m_achievement_daily;
    RECORD_EXTENDS(BODY, CommonBody, box_hash, box_count, m_achievement_main, m_achievement_limit_grp,
                   m_achievement_limit, m_achievement_daily_grp, m_achievement_daily)
  };
  BODY body;
};
ENDPOINT(AchievementGet, "api/achievement/get.json", Endpoint::QuietConflict)
