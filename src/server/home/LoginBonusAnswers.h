#pragma once
#include "protocol/common/PlayerRecords.h"

namespace server {

// The bonuses that a player has had: `call.own<Logins>()`
struct Logins {
  static constexpr const char* kind = "logins";
  DateTime last_bonus_date;
  std::uint16_t loginbonus_id = 0, login_cnt = 0;
  bool login_flag = false;
  std::vector<bsNetResCommonULoginbonusSP> u_loginbonus_sp;
  std::vector<bsNetResCommonULoginbonusCB> u_loginbonus_cb;
  RECORD(Logins, last_bonus_date, loginbonus_id, login_cnt, login_flag, u_loginbonus_sp, u_loginbonus_cb)
};

}  // namespace server
