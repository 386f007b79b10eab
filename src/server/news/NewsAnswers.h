#pragma once
#include "protocol/common/NewsRecords.h"

namespace server {

// An item without a `url` of its own gets a page that is made of these.
struct NewsItem : bsNetResCommonNews {
  std::string picture;
  std::vector<std::string> text;  // its paragraphs
  std::string link, link_text;    // a button below them
  RECORD_EXTENDS(NewsItem, bsNetResCommonNews, picture, text, link, link_text)
};

// What the authors have written. Those with `is_new` are new to each player until that player has read them.
struct News {
  std::vector<NewsItem> m_news;
  std::vector<bsNetResCommonBanner> m_banner;
  RECORD(News, m_news, m_banner)
};

}  // namespace server
