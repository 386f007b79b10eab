#include <thread>

#include "app/Folders.h"
#include "net/Http.h"
#include "protocol/News.h"
#include "server/GameServer.h"
#include "server/Server_test.h"
#include "server/Site.h"

using namespace testing;

namespace {

HttpReply fetch(const std::string& address) {
  const auto http = Http::connected();
  const auto transfer = http->start({.url = address, .idleSeconds = 20});
  while (!transfer->poll()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  return *transfer->poll();
}

TEST(WebPages, ComeFromTheirFolderAndNoOther) {
  server::Content content = TestWorld::content();
  content.folder = Folders::content();
  content.packed = Folders::packed();
  const GameServer server({.content = content, .tables = TestWorld::fill});
  const std::string pages = server.address() + "webview/";
  EXPECT_THAT(fetch(pages + "help/transfer.html").body, HasSubstr("--server " + server.address()));
  // The slashes are disguised, or the client would take the dots out itself.
  for (const char* path :
       {"..%2fsettings.txt", "%2e%2e%2fserver.json", "help%2f..%2f..%2fsettings.txt", "%2fetc%2fpasswd",
        "news%2f..%2f..%2fserver.json", "pictures%2f..%2f..%2fdone", "help", "", "news/0.html"})
    EXPECT_EQ(fetch(pages + path).status, 404) << path;
}

TEST_F(ServerTest, MakesTheNewsPagesOfPlainTexts) {
  content.set(
      R"({"m_news": [{"news_id":7, "title":"<祭>", "op_date":"2026-02-03 04:05:00", "text":["a & b\nc", "<iframe>"],
                              "link":"x' id='y", "link_text":"go"},
                             {"news_id":8, "url":"http://other/"}]})");
  restart();
  enter("A");
  const auto news = *send<NewsListResultProtocol>("news/list", NewsListRequestBody{}).m_news;
  EXPECT_EQ(news.at(1).url, "http://other/");
  const auto page = server::pageOf({.rest = news.at(0).url, .content = content, .address = ""});
  ASSERT_TRUE(page);
  EXPECT_THAT(page->body,
              AllOf(HasSubstr("<h1>&#60;祭&#62;</h1>"), HasSubstr("2026/02/03 04:05"),
                    HasSubstr("<p>a &#38; b<br>c</p>"), Not(HasSubstr("<iframe")), Not(HasSubstr("id='y"))));
}

}  // namespace
