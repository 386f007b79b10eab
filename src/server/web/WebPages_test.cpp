/*
 * Tests the web pages in three ways: fetched over HTTP from a running server, made from news texts
 * by calling pageOf directly, and read from the content folder to compare the numbers in their
 * sentences with the rules and the packed tables. Whoever changes such a number or the words
 * around it has to change the page and the test together.
 */
#include <thread>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "gvg/LoadedMaster.h"
#include "gvg/SkillKinds.h"
#include "gvg/formats/MasterFile.h"
#include "net/Http.h"
#include "protocol/News.h"
#include "rules/Limits.h"
#include "rules/Recovery.h"
#include "server/GameServer.h"
#include "server/Server_test.h"
#include "server/Site.h"
#include "server/guild_battle/Terms.h"
#include "tables/gdTable.h"
#include "tables/rows/M_MissionStageCampaign.h"
#include "tables/rows/M_PVP.h"

using namespace testing;

namespace {

// Waits for the whole reply by polling once a millisecond. The result is read by a further poll,
// so a finished transfer has to go on returning it.
HttpReply fetch(const std::string& address) {
  const auto http = Http::connected();
  const auto transfer = http->start({.url = address, .idleSeconds = 20});
  while (!transfer->poll()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  return *transfer->poll();
}

TEST(WebPages, ComeFromTheirFolderAndNoOther) {
  server::Content content = TestWorld::content();
  // The real pages and pictures take the place of the test content, while the tables remain those
  // of the test world.
  content.folder = Folders::content();
  content.packed = Folders::packed();
  const GameServer server({.content = content, .tables = TestWorld::fill});
  const std::string pages = server.address() + "webview/";
  // The page holds the placeholder {server}, which must arrive as the address of this very server.
  EXPECT_THAT(fetch(pages + "help/transfer.html").body, HasSubstr("--server " + server.address()));
  // The slashes are disguised, or the client would take the dots out itself.
  for (const char* path :
       {"..%2fsettings.txt", "%2e%2e%2fserver.json", "help%2f..%2f..%2fsettings.txt", "%2fetc%2fpasswd",
        "news%2f..%2f..%2fserver.json", "pictures%2f..%2f..%2fdone", "help", "", "news/0.html"})
    EXPECT_EQ(fetch(pages + path).status, 404) << path;
}

TEST_F(ServerTest, MakesTheNewsPagesOfPlainTexts) {
  // News 7 has texts and so gets a page made for it; news 8 brings a url of its own, which must be
  // kept.
  content.set(
      R"({"m_news": [{"news_id":7, "title":"<祭>", "op_date":"2026-02-03 04:05:00", "text":["a & b\nc", "<iframe>"],
                              "link":"x' id='y", "link_text":"go"},
                             {"news_id":8, "url":"http://other/"}]})");
  restart();
  enter("A");
  const auto news = *send<NewsListResultProtocol>("news/list", NewsListRequestBody{}).m_news;
  EXPECT_EQ(news.at(1).url, "http://other/");
  // The url from the news list serves as the path here, which shows that the list and the page
  // agree.
  const auto page = server::pageOf({.rest = news.at(0).url, .content = content, .address = ""});
  ASSERT_TRUE(page);
  // Letters of markup come out as their character numbers: 60 for <, 62 for > and 38 for &. A line
  // break within a text becomes <br>. Unless its quotes were replaced, the link would end a
  // single-quoted attribute and begin an id.
  EXPECT_THAT(page->body,
              AllOf(HasSubstr("<h1>&#60;祭&#62;</h1>"), HasSubstr("2026/02/03 04:05"),
                    HasSubstr("<p>a &#38; b<br>c</p>"), Not(HasSubstr("<iframe")), Not(HasSubstr("id='y"))));
}

// A number that a page tells of a rule or a table, in the words around it. docs/battle.md is read here, too.
TEST(WebPages, TellTheNumbersThatTheRulesHave) {
  // Set before the tables are created, so that they come from the packed folder. It is static and
  // outlives this test, which is fine for a lambda that captures nothing.
  gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  gdTable tables;
  tables.CreateRegident();
  // Written and read back, so that the weather is looked up in the form in which battles have it.
  const auto master = *gvg::readMaster(gvg::writeMaster(tables));
  // How many times the damage is that a mission's weather lets everybody deal. Its last line is the loudest.
  const auto weather = [&](int mission_id) {
    return master->skillSets[master->missions[mission_id].weather];
  };
  // The amount is a percentage on top of the whole: 50 gives 1.5 times.
  const auto cheers = [](const gvg::Master::Line& line) { return 1 + line.effects.at(0).amount / 100.0; };
  const auto festival = [&](int id) { return *tables.MissionStageCampaign.Item(id); };
  // These are percentages of the whole, so 150 gives 1.5 times.
  const double better = gvg::betterHand / 100.0, worse = gvg::worseHand / 100.0;
  // Paths start at content/web, hence the climb to docs. The sentences must match the pages letter
  // for letter.
  const std::pair<const char*, std::string> told[] = {
      {"../../docs/battle.md", formatText("{0} times, the other way round {1}.", better, worse)},
      {"help/battle.html",
       formatText("<b>{0}倍</b>のダメージをあたえます。ぎゃくのときは、{1}倍です", better, worse)},
      {"help/basics.html", formatText("スタミナは{0}まで、BPは{1}まで", rules::mostStamina, rules::mostBp)},
      {"help/harbour.html", formatText("{0}人までつくれます", rules::mostAvatars)},
      {"help/harbour.html", formatText("なかま{0}人", std::size(bsNetResCommonUParty::unit_id))},
      {"help/harbour.html", formatText("パーティは{0}つまで", rules::mostParties)},
      {"help/harbour.html", formatText("ギルドは{0}人まで", server::Guild::mostMembers)},
      {"help/harbour.html", formatText("声援をうけて、あたえるダメージは{0}倍から{1}倍",
                                       cheers(weather(1).at(0)), cheers(weather(1).back()))},
      {"help/harbour.html", formatText("{0}回たたかうごとに", server::GuildTerm::length)},
      {"help/harbour.html", formatText("BPを{0}ポイントつかいます", tables.PVP.Item(1)->consume_bp)},
      {"help/harbour.html", formatText("声援が大きく、あたえるダメージは{0}倍から{1}倍",
                                       cheers(weather(4).at(0)), cheers(weather(4).back()))},
      {"banners/guild_battle.html", formatText("{0}回ごとに", server::GuildTerm::length)},
      {"festival.html", formatText("ドヴィンが{0}倍", festival(2).get_dovin_add)},
      {"festival.html", formatText("経験値となかよしが{0}倍", festival(3).get_exp_add)},
      {"festival.html", formatText("宝箱が{0}倍", festival(4).get_treasure_add)},
  };
  // A page that can't be read counts as empty, so it fails under its own name.
  for (const auto& [page, words] : told)
    EXPECT_THAT(readText(Folders::content() / "web" / page).value_or(""), HasSubstr(words)) << page;
}

}  // namespace
