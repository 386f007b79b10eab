/*
 * Describes two calls without request fields that keep the home screen up to date. BaseDate brings
 * the login count and login bonuses; BaseInterval, marked Endpoint::Poll, brings counts, banners
 * and the state of guild battles. Both carry box_hash and box_count, so either can show that the
 * gift box has changed.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/NewsRecords.h"
#include "protocol/common/PlayerRecords.h"

struct BaseDateRequestBody : NoFields {};
struct BaseDateResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::string box_hash;  // another one when the gift box has changed
    std::uint16_t box_count = 0, loginbonus_id = 0, login_cnt = 0;
    bool login_flag = false;
    OptionalList<bsNetResCommonULoginbonusSP> u_loginbonus_sp;
    OptionalList<bsNetResCommonULoginbonusCB> u_loginbonus_cb;
    std::optional<bsNetResCommonStatus> u_status;
    RECORD_EXTENDS(BODY, CommonBody, box_hash, box_count, loginbonus_id, login_cnt, login_flag,
                   u_loginbonus_sp, u_loginbonus_cb, u_status)
  };
  BODY body;
};
ENDPOINT(BaseDate, "api/base/date.json")

struct BaseIntervalRequestBody : NoFields {};
struct BaseIntervalResultProtocol : BaseResultProtocol {
  // Numbered from 1, so the 0 in a fresh gvg_status matches no state.
  enum GvGStatus : std::uint8_t {
    GvGStatus_NowBeingHeld = 1,
    GvGStatus_Wait = 2,
    GvGStatus_Battle = 3,
    GvGStatus_Ready = 4
  };
  struct BODY : CommonBody {
    // Compare it with the hash kept from the last reply, of this call or of BaseDate. Comparing
    // box_count is not enough: one gift taken and one added leave the count as it was.
    std::string box_hash;
    std::uint16_t box_count = 0, gvg_notice_count = 0, news_count = 0, achievement_count = 0,
                  request_count = 0;
    std::uint8_t gvg_status = 0;
    DateTime next_gvg_date;
    OptionalList<bsNetResCommonBanner> m_banner;
    OptionalList<bsNetResCommonHomeMessage> m_home_message;
    RECORD_EXTENDS(BODY, CommonBody, box_hash, box_count, gvg_notice_count, news_count, achievement_count,
                   request_count, gvg_status, next_gvg_date, m_banner, m_home_message)
  };
  BODY body;
};
ENDPOINT(BaseInterval, "api/base/interval.json", Endpoint::Poll)
