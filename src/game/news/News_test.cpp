/*
 * Opens the news view and the maintenance scene and checks rows, unread marks, tab badges and the
 * requests that reach the server. Rows are found by their position and not by their item, so after
 * a change of tab the same name can stand for other news. In the news view reading is reported to
 * the server, while in maintenance it isn't, and there leaving a tab clears its badge.
 */
#include <gmock/gmock.h>

#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "net/netSequence.h"
#include "protocol/News.h"
#include "protocol/StatusCode.h"
#include "tests/tools/AtTheTitle.h"
#include "ui/list/UIListBase.h"
#include "ui/widgets/UINoticeButton.h"

using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr const char *all = "btn01_m_toggle", *notices = "btn02_m_toggle", *events = "btn03_m_toggle";
constexpr GameServer::Fault refused{.status = eStatusCodeTable::SC_ExceedItemLimit};

// The two zeros are fixed, so this fits the three-digit names for indexes 0 to 9 only.
std::string row(int index) { return "gift_news_list_00" + std::to_string(index); }
bool isUnread(const Playing& game, int index) { return game.find(row(index) + "/…/label_new")->isActive(); }

// "a-e": the first and the third tab have one.
std::string badges(const Playing& game) {
  const auto has = [&](const char* tab) {
    return game.find(tab)->get<UINoticeButton>()->NoticeExclamationMark();
  };
  return {has(all) ? 'a' : '-', has(notices) ? 'n' : '-', has(events) ? 'e' : '-'};
}

void read(Playing& game, int index) {
  game.tap(row(index) + "/…/menu_btn");
  game.back();
}

TEST(News, ListsEachKindUnderItsTab) {
  Playing game(Veteran, View::UINewsView);
  game.look("news/all");
  // This one is a banner: its summary label is switched off, and the text ends with the time.
  EXPECT_EQ(game.text(row(0)), "イベント 2026 / 03 / 14 12 : 00");
  EXPECT_EQ(game.text(row(1)),
            "重要 2026 / 03 / 07 10 : 00 引きつぎコードは、ほかの人に見せないでください。");
  game.tap(notices);
  game.look("news/notices");
  EXPECT_THAT(game.text(row(0)), HasSubstr("引きつぎコード"));
  game.tap(events);
  game.look("news/events");
  EXPECT_THAT(game.text(row(1)), HasSubstr("イベント"));
}

TEST(News, RemembersWhatWasReadAndMarksTheTabsOfTheRest) {
  Playing game(Veteran, View::UINewsView);
  for (gdNews& item : gdUserData::News().News) item.is_new = item.news_id == 14 || item.news_id == 13;
  // The server refuses the first reading, so the item has to stay unread after the error is
  // answered.
  game.failNext(endpoints::NewsRead, refused);
  game.tap(row(0) + "/…/menu_btn");
  game.answer();
  game.back();
  EXPECT_TRUE(isUnread(game, 0));

  read(game, 0);
  EXPECT_FALSE(isUnread(game, 0));
  EXPECT_EQ(badges(game), "an-");
  read(game, 0);
  read(game, 1);
  EXPECT_EQ(badges(game), "---");
  // Four taps but three requests: the refused one and one for each item. The second tap on row 0
  // finds it already read and sends nothing.
  EXPECT_EQ(game.asked(endpoints::NewsRead).size(), 3u);

  // After a restart the item is still read, so the mark doesn't live in the view alone.
  game.restartLoggedIn(View::UINewsView);
  EXPECT_FALSE(isUnread(game, 1));
}

TEST(News, MarksTheItemThatWasSentWhateverItsRowShowsByThen) {
  Playing game(Veteran, View::UINewsView);
  // The answer is held back while the tab changes. Row 0 then shows a notice, which must stay
  // unread, and the event that was tapped is the one to be marked.
  Token held = game.hold(endpoints::NewsRead);
  game.tap(row(0) + "/…/menu_btn");
  game.find(notices)->get<UICommonButton>()->OnTapButton();
  game.frames(2);
  held.drop();
  game.settle();
  EXPECT_TRUE(isUnread(game, 0));
  EXPECT_FALSE(gdUserData::News().News[0].is_new);
}

TEST(News, AreFetchedEachQuarterOfAnHourAndSoonerAfterAFailure) {
  Playing game(Veteran, View::UINewsView);
  const auto fetchesAfter = [&](int seconds) {
    game.pass(TimeSpan::seconds(seconds));
    game.settle();
    return game.asked(endpoints::NewsList).size();
  };
  const auto list = game.find(row(0))->getInParents<UIListBase>();
  list->SetScrollPosition(100);
  game.frames(2);
  // The view has fetched once on opening. At 890 seconds nothing is due; at 900 the second request
  // goes out and is refused.
  EXPECT_EQ(fetchesAfter(890), 1u);
  game.failNext(endpoints::NewsList, refused);
  EXPECT_EQ(fetchesAfter(10), 2u);
  game.answer();
  // After the failure the wait is 60 seconds: nothing at 55, the third request at 60. That one
  // succeeds, so 100 seconds more bring no other.
  EXPECT_EQ(fetchesAfter(55), 2u);
  EXPECT_EQ(fetchesAfter(5), 3u);
  EXPECT_EQ(fetchesAfter(100), 3u);
  EXPECT_EQ(list->ScrollPosition(), 100) << "the player reads on";
  game.tap(all);
  EXPECT_EQ(list->ScrollPosition(), 0);
}

TEST(Maintenance, ShowsTheNewsWithoutTellingTheServerAndLeadsBackToTheTitle) {
  Playing game(Veteran);
  netSequence::Maintenance();
  arriveIn(game, bsScene::MAINTENANCE);
  EXPECT_EQ(badges(game), "ane");
  EXPECT_FALSE(game.find(row(0))) << "the rows are counted when a tab is tapped";
  game.tap(all);  // the chosen one counts, too
  EXPECT_TRUE(game.reaches(row(0) + "/…/menu_btn"));
  game.tap(notices);
  // Leaving the tab of all has cleared its badge; the notices keep theirs until that tab is left
  // as well.
  EXPECT_EQ(badges(game), "-ne");
  game.look("news/maintenance");

  game.tap(row(0) + "/…/menu_btn");
  EXPECT_THAT(game.dialog(), HasSubstr("引きつぎコードは、たいせつに"));
  game.look("news/maintenance_page");
  game.back();
  EXPECT_FALSE(isUnread(game, 0));
  EXPECT_THAT(game.asked(endpoints::NewsRead), IsEmpty());
  game.tap(events);
  EXPECT_EQ(badges(game), "--e");

  // The rows were counted for a longer list. Row 0 still works, while row 1 has no item any more
  // and must not be tappable.
  gdUserData::News().News.resize(1);  // as a later fetch may leave them
  read(game, 0);
  EXPECT_FALSE(game.reaches(row(1) + "/…/menu_btn"));

  game.tap("btn_back");
  arriveIn(game, bsScene::TITLE);

  // Entered a second time to show that going back leads to the title just as the button does.
  netSequence::Maintenance();
  arriveIn(game, bsScene::MAINTENANCE);
  game.back();
  arriveIn(game, bsScene::TITLE);
}

}  // namespace
