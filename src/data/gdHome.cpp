/*
 * Keeps the numbers that the home screen shows and the read marks of the news. The interval reply
 * overwrites the numbers through Update, and UpdateBox can also be called alone by replies that
 * only tell of the gift box. Reading a news item marks it in the held list, after which NewsCount
 * is counted anew from that list.
 */
#include "data/gdHome.h"

#include "data/Received.h"
#include "data/gdUserData.h"
#include "protocol/Home.h"
#include "protocol/News.h"

void gdUserDataHome::Update(const BaseIntervalResultProtocol& reply) {
  const auto& body = reply.body;
  UpdateBox(body.box_hash, body.box_count);
  GVGNoticeCount = body.gvg_notice_count;
  NewsCount = body.news_count;
  AchievementCount = body.achievement_count;
  RequestCount = body.request_count;
  GVGStatus = body.gvg_status;
  NextGvGDate = body.next_gvg_date;
  update(Banner, body.m_banner);
  update(HomeMessage, body.m_home_message);
}

void gdUserDataHome::UpdateBox(const std::string& hash, std::uint16_t count) {
  // The flag is only raised here, never lowered: after a change from A to B, a second reply with B
  // leaves it true.
  if (hash != BoxHash) IsBoxChangedFlag = true;
  BoxHash = hash;
  BoxCount = count;
}

bool gdUserDataNews::SetAlreadyRead(std::uint16_t news_id) {
  bool isHeld = false;
  // Goes on after a hit, so every entry with this id is marked.
  for (gdNews& news : News)
    if (news.news_id == news_id) news.is_new = false, isHeld = true;
  return isHeld;
}

std::uint16_t gdUserDataNews::CountNew() const {
  return static_cast<std::uint16_t>(
      std::count_if(News.begin(), News.end(), [](auto& news) { return news.is_new; }));
}

RECEIVED(BaseInterval, UpdateHomeInterval) { gdUserData::Home().Update(reply); }

RECEIVED(NewsList, UpdateNewsList) { refill(gdUserData::News().News, reply.body.m_news); }
RECEIVED(NewsDetail, UpdateNewsDetail) { gdUserData::News().SetAlreadyRead(sent.news_id); }
RECEIVED(NewsRead, UpdateNewsRead) {
  // A banner may lead to an item of a list that was never fetched; the next poll then brings the count.
  if (gdUserData::News().SetAlreadyRead(sent.news_id))
    gdUserData::Home().NewsCount = gdUserData::News().CountNew();
}
