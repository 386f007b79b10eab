#pragma once
#include "tables/Ids.h"

namespace Table {

// Pages that open in the web view.
IDS(eWebViewTable, std::int32_t,
    MENU_HELP = 1,
    MENU_CREDIT_COPYRIGHT = 2,
    MENU_SERVICE = 3,
    MENU_BBS_SERVICE = 4,
    MENU_PRIVACYPOLICY = 5,
    MENU_SETTLEMENT = 6,
    MENU_TRADE = 7,
    MENU_SOCIAL = 8,
    OPTION_SERVICE = 9,
    SHOP_SETTLEMENT = 10,
    SHOP_AGE_LIMIT = 11,
    SHOP_SERVICE = 12,
    SHOP_TRADE = 13);

}  // namespace Table
