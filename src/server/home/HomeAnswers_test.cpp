/*
 * Plays the daily bonus, the return campaign and the marks of unread news through the server's own
 * requests. The tests move the clock `now` or replace the content between requests, and compare
 * what the replies then show. New content is followed by restart before it is looked at.
 */
#include "protocol/Home.h"
#include "protocol/News.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using namespace testing;

TEST_F(ServerTest, EachDayBringsGifts) {
  enter("A");
  auto day = [&] { return send<BaseDateResultProtocol>("base/date", BaseDateRequestBody{}); };
  EXPECT_FALSE(day().login_flag) << "nobody is told during the first tutorial";
  post("player/tutorial", R"({"tutorial_init":30})");
  auto first = day();
  EXPECT_TRUE(first.login_flag);
  EXPECT_EQ(first.loginbonus_id, 1);
  EXPECT_TRUE(first.u_loginbonus_sp->at(0).login_flag);
  // One gift from the daily bonus and one from the campaign.
  EXPECT_EQ(first.box_count, 2);
  const auto second = day();
  EXPECT_FALSE(second.login_flag || second.u_loginbonus_sp->at(0).login_flag) << "only once a day";
  // Every gift that is posted changes the hash, so an equal one shows that the second request
  // posted nothing.
  EXPECT_EQ(second.box_hash, first.box_hash);

  now = now + TimeSpan::days(1);
  // After the change of day other requests are turned away until base/date has been asked.
  EXPECT_EQ(post("news/list").status, SC_NewDate);
  EXPECT_EQ(day().loginbonus_id, 2);
  EXPECT_EQ(post("news/list").status, SC_OK);
  now = now + TimeSpan::days(1);
  EXPECT_FALSE(day().u_loginbonus_sp->at(0).login_flag) << "it had two days";
  // The last bonus now lies a day ahead of the clock. A mere check for a different day would pay
  // again here.
  now = now - TimeSpan::days(1);
  EXPECT_FALSE(day().login_flag) << "a clock that is set back brings no day twice";
}

TEST_F(ServerTest, EachReturnBringsItsGifts) {
  enter("A");
  post("player/tutorial", R"({"tutorial_init":30})");
  struct Visit {
    int daysLater, gift;  // which of the return's three; 0 for none
  };
  // A gap of 14 days isn't a return yet, 15 is. The gifts then follow day by day, and {14, 2}
  // shows that a gap too short for a new return goes on with the old one. After the third gift
  // comes nothing, until 99 days away start again at the first.
  for (const auto& [daysLater, gift] : {Visit{0, 0}, {14, 0}, {15, 1}, {0, 0}, {1, 2}, {15, 1}, {14, 2},
                                        {1, 3}, {1, 0}, {99, 1}}) {
    now = now + TimeSpan::days(daysLater);
    const auto today = send<BaseDateResultProtocol>("base/date", BaseDateRequestBody{});
    int brought = 0;
    // Only a log flagged today counts, and its `login_cnt` is then the number of the gift just
    // brought.
    for (const auto& log : *today.u_loginbonus_cb) brought += log.login_flag ? log.login_cnt : 0;
    EXPECT_EQ(brought, gift) << now.text();
  }
}

TEST_F(ServerTest, EachPlayerReadsTheNewsForThemselves) {
  // The first banner belongs to news 2 and the second to none, so reading news 2 must clear the
  // first banner only.
  content.set(R"({"m_news": [{"news_id":1,"is_new":true}, {"news_id":2,"is_new":true}, {"news_id":3}],
                  "m_banner": [{"banner_id":1,"news_id":2,"is_new":true}, {"banner_id":2,"is_new":true}]})");
  restart();
  // The marks of the news, of the banners, and the count.
  const auto marks = [&] {
    const auto list = send<NewsListResultProtocol>("news/list", NewsListRequestBody{});
    const auto home = send<BaseIntervalResultProtocol>("base/interval", BaseIntervalRequestBody{});
    std::string text;
    for (const auto& news : *list.m_news) text += news.is_new ? 'N' : '-';
    for (const auto& banner : *home.m_banner) text += banner.is_new ? 'B' : '-';
    return text + std::to_string(home.news_count);
  };
  enter("A");
  EXPECT_EQ(marks(), "NN-BB2");
  // News 2 is read twice, and neither 0 nor 4 exists. Id 0 must not clear the banner without news,
  // and 4 must not count as read when it appears later.
  for (const std::uint16_t id : {2, 2, 0, 4})
    send<NewsReadResultProtocol>("news/read", NewsReadRequestBody{id});
  EXPECT_EQ(marks(), "N---B1");
  enter("B");
  EXPECT_EQ(marks(), "NN-BB2");

  content.set(R"({"m_news": [{"news_id":2,"is_new":true}, {"news_id":4,"is_new":true}]})");
  restart();
  logIn("A");
  // News 2 stays read for A across the restart and news 4 is new. The banners weren't replaced and
  // keep their marks.
  EXPECT_EQ(marks(), "-N-B1") << "what didn't exist yet wasn't read";
}
