/*
 * Describes three news calls: the list brings back an optional array of news records, while the
 * detail and read calls send a 16-bit news_id and get just the common reply members back.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/NewsRecords.h"

struct NewsListRequestBody : NoFields {};
struct NewsListResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    /* An optional around a vector, so it has to be tested before it is dereferenced. */
    OptionalList<bsNetResCommonNews> m_news;
    RECORD_EXTENDS(BODY, CommonBody, m_news)
  };
  BODY body;
};
ENDPOINT(NewsList, "api/news/list.json")

struct NewsDetailRequestBody {
  std::uint16_t news_id = 0;
  RECORD(NewsDetailRequestBody, news_id)
};
struct NewsDetailResultProtocol : EmptyResult {};
ENDPOINT(NewsDetail, "webview/news/detail.json")

struct NewsReadRequestBody {
  std::uint16_t news_id = 0;
  RECORD(NewsReadRequestBody, news_id)
};
struct NewsReadResultProtocol : EmptyResult {};
ENDPOINT(NewsRead, "api/news/read.json")
