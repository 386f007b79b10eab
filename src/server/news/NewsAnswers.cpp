/*
 * Tells players of the authors' news and keeps, for each player, the ids of those they have read.
 * The list, the banners and the count of new items all pass through `marked`, so they agree on
 * what is new. An item without a link of its own is pointed to a page that is made here, and
 * `pageName` is both what the list sends out and what a visit is compared with.
 */
#include "server/news/NewsAnswers.h"

#include "protocol/Home.h"
#include "protocol/News.h"
#include "server/Call.h"
#include "server/web/WebPages.h"

namespace server {
namespace {

struct ReadNews {
  static constexpr const char* kind = "read news";
  std::vector<std::uint16_t> news_ids;
  RECORD(ReadNews, news_ids)
};

bool hasRead(const Call& call, std::uint16_t news_id) {
  return std::ranges::count(call.own<ReadNews>().news_ids, news_id) != 0;
}

// News or banners, as this player sees them.
template <class T>
std::vector<T> marked(const Call& call, std::vector<T> all) {
  // Reading can only take the mark away: an item that the authors didn't flag stays old. A banner
  // turns old when the news with its `news_id` is read.
  for (T& one : all) one.is_new = one.is_new && !hasRead(call, one.news_id);
  return all;
}

std::string pageName(const NewsItem& news) { return std::to_string(news.news_id) + ".html"; }

Page pageOf(const NewsItem& news) {
  std::string body = "<p class=date>" + news.op_date.text("yyyy/MM/dd HH:mm") + "</p>\n";
  if (!news.picture.empty()) body += "<img alt='' src='" + escaped(news.picture) + "'>\n";
  for (const std::string& paragraph : news.text) body += tag("p", paragraph);
  if (!news.link.empty())
    body += "<nav><a class=go href='" + escaped(news.link) + "'>" + escaped(news.link_text) + "</a></nav>\n";
  return madePage(news.title, body);
}

}  // namespace

ANSWER(NewsList) {
  body.m_news.emplace();
  for (NewsItem& news : marked(call, call.content<News>().m_news)) {
    if (news.url.empty()) news.url = "webview/news/" + pageName(news);
    body.m_news->push_back(news);
  }
}

SERVES("webview/news/") {
  for (const NewsItem& news : visit.content.of<News>().m_news)
    if (visit.rest == pageName(news)) return pageOf(news);
  return {};
}

ANSWER(NewsRead) {
  const bool exists =
      std::ranges::count(call.content<News>().m_news, sent.news_id, &bsNetResCommonNews::news_id);
  // An unknown id is passed over without a refusal, and a second reading adds nothing, so the
  // stored list holds no id twice.
  if (exists && !hasRead(call, sent.news_id)) call.own<ReadNews>().news_ids.push_back(sent.news_id);
}

ALSO(BaseInterval) {
  const News& news = call.content<News>();
  body.news_count = static_cast<std::uint16_t>(
      std::ranges::count(marked(call, news.m_news), true, &bsNetResCommonNews::is_new));
  body.m_banner = marked(call, news.m_banner);
}

}  // namespace server
