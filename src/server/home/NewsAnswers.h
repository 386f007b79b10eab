#pragma once
#include "protocol/common/NewsRecords.h"

namespace server {

// What the authors have written. Those with `is_new` are new to each player until that player has read them.
struct News {
  std::vector<bsNetResCommonNews> m_news;
  std::vector<bsNetResCommonBanner> m_banner;
  RECORD(News, m_news, m_banner)
};

}  // namespace server
