#pragma once
#include <cstdint>

#include "tables/ids/eStatusCodeTable.h"

// What the client does when a request has ended with a status.
enum class eStatusCodeTableBehaviorType : std::int8_t {
  NULL_ = 0,
  ERROR_THROUGH,
  APP_EXIT,
  APP_RESTART,
  CHANGE_HOST,
  INTERNAL_AUTH,
  DL_MASTER_TO_SCREEN,
  GO_BACK,
  TO_PLAYER_REGIST,
  TO_STORE,
  TO_SHOP,
  TO_GUILDHOME,
  DISP_RETRY_DIALOG,
  DISP_MAINTE_DIALOG,
  TO_LOGIN_DIALOG,
  PLAYERINFO_GO_BACK,
  DATE_UPDATE,
  REGET_ITEMLIST,
  REGET_ZINDALIST,
};
