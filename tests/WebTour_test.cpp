/*
 * Crawls the game's web pages on the test server: it starts from the addresses that the tables,
 * the user data and the server's replies name, loads each page once, checks its edges and queues
 * its links. In the end each HTML file in the content folder must have been reached. The other
 * tests open the terms and a page that fails at first in their dialogs. All go through shown(),
 * which waits until a page has loaded.
 */
#include <gmock/gmock.h>

#include "app/Folders.h"
#include "data/gdUserData.h"
#include "engine/base/Text.h"
#include "engine/layout/UIScrollViewEx.h"
#include "net/bsNetUtil.h"
#include "net/netSeq.h"
#include "protocol/Home.h"
#include "protocol/News.h"
#include "tables/gdTable.h"
#include "tables/ids/eWebViewTable.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/WebViewTable.h"
#include "tests/tools/Playing.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/web/WebLayout.h"

namespace {

using namespace testing;
using Table::eWebViewTable;

::Ref<WebView> shown(Playing& game) {
  // There has to be an open dialog with a web view. A page that fails is reported with its
  // address, but the view is returned all the same, since EXPECT does not stop the test.
  const auto view = UIModalBackground::Place()->getInChildren<WebView>();
  game.until([&] { return view->state() != WebView::State::Loading; });
  EXPECT_EQ(view->state(), WebView::State::Shown) << view->address();
  return view;
}

// The text stays clear of the bar, too.
void expectWithinItsEdges(const WebView& view) {
  const float width = view.object()->getInChildren<UIScrollViewEx>()->window().width;
  for (const auto& mark : view.page().marks)
    if (!std::holds_alternative<WebLayout::Fill>(mark.what)) {
      // In a window 600 wide, text has to lie between 24 and 576, and other marks between 0 and
      // 600. Fills are not checked.
      const float margin = std::holds_alternative<WebLayout::Text>(mark.what) ? 24 : 0;
      EXPECT_TRUE(mark.area.x >= margin && mark.area.right() <= width - margin)
          << view.address() << ", " << -mark.area.top() << " from the top";
    }
}

// All that the tables and the server's replies name.
std::vector<std::string> entrances(Playing& game) {
  std::vector<std::string> all;
  for (const auto& row : gdTable::Instance()->WebView) all.push_back(gdTable::GetWebViewURL(row));
  for (const auto& area : gdTable::Instance()->MissionArea)
    if (!area.url.empty()) all.push_back(area.url);
  for (const std::string& whole :
       {gdUserData::UrlSupport(), gdUserData::UrlReview(), gdUserData::UrlStore()}) {
    // These come with the user's data, and must lead to the server of this test.
    EXPECT_THAT(whole, StartsWith(game.server().address()));
    all.push_back(whole);
  }
  // The task writes into the local vector, so it has to be finished before the function returns.
  const Running asking = Tasks::get().run([&]() -> Task<> {
    const auto list = co_await netSeqNewsList::Ask({});
    for (const auto& news : list->body.m_news.value()) all.push_back(news.url);
    const auto home = co_await netSeqBaseInterval::Ask({});
    for (const auto& banner : home->body.m_banner.value()) all.push_back(banner.url);
  });
  game.until([&] { return asking.finished(); });
  // Done last, when the server's addresses are in the list too.
  for (std::string& address : all) address = bsNetUtil::EnvUrl(address);
  return all;
}

TEST(WebTour, EveryPageFitsAndEveryLinkLeadsSomewhere) {
  Playing game(Newcomer);
  const std::string root = game.server().address() + "webview/";
  std::vector<std::string> links = entrances(game);
  // Opened for the sake of its web view, which then loads one address after the other.
  UIDialogHolder::OpenWebViewFull(eWebViewTable::MENU_HELP);
  const auto view = shown(game);

  // The named places of each page; its keys also tell which pages have been loaded.
  std::map<std::string, std::map<std::string, float>> placesOf;
  // By index, because links grows inside the loop and push_back would invalidate iterators.
  for (std::size_t i = 0; i < links.size(); ++i) {
    const auto pieces = split(links[i], "#");
    // An address a.html#b gives the page a.html and the place b. The pieces are strings of their
    // own, so address stays valid when links grows.
    const std::string& address = pieces[0];
    ASSERT_THAT(address, StartsWith(root));
    if (!placesOf.contains(address)) {
      view->load(address);
      placesOf[address] = shown(game)->page().places;
      expectWithinItsEdges(*view);
      game.look("web/" + replace(replace(address.substr(root.size()), "/", "_"), ".html", ""));
      // Links that begin with app: name no page, and would fail the check for the root above.
      for (const auto& link : view->page().links)
        if (!link.href.starts_with("app:")) links.push_back(link.href);
    }
    // Outside the block above, because a later link to a loaded page can name another place on it.
    if (pieces.size() > 1) EXPECT_THAT(placesOf[address], Contains(Key(pieces[1]))) << address;
  }
  EXPECT_THAT(game.warnings, Not(Contains(HasSubstr("web view"))));  // of a missing picture or style sheet

  const auto folder = Folders::content() / "web";
  // The path below the folder is the path below the root: a/b.html in the folder must have been
  // loaded as root + a/b.html.
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
    if (file.path().extension() == ".html")
      EXPECT_TRUE(placesOf.contains(root + file.path().lexically_relative(folder).string()))
          << "nothing leads to " << file;
}

TEST(WebTour, BothTermsScrollAndCanBeAgreedTo) {
  Playing game(Newcomer);
  for (const int terms : {eWebViewTable::MENU_SERVICE, eWebViewTable::MENU_BBS_SERVICE}) {
    bool agreed = false;
    UIDialogHolder::OpenKiyaku(terms, [&](bool yes) { agreed = yes; });
    expectWithinItsEdges(*shown(game));
    // Less than half of the text is in sight, so there is something to scroll.
    EXPECT_LT(game.find("DialogHolder/…/scrollbar")->get<ScrollBar>()->size(), 0.5f);
    game.tap("DialogHolder/…/Toggle");
    game.look("web/terms_" + std::to_string(terms));
    game.tap("DialogHolder/…/btn_dialog_r");
    EXPECT_TRUE(agreed);
  }
}

TEST(WebTour, APageThatFailsIsTriedAgain) {
  Playing game(Newcomer);
  // Every request gets a 503 until the faults are replaced below.
  game.server().setFaults([](auto&) { return GameServer::Fault{.status = 503}; });
  UIDialogHolder::OpenWebView(eWebViewTable::MENU_HELP);
  // Waits for the button that tries again; shown() would expect the page to succeed.
  game.until([&] { return game.reaches("DialogHolder/…/もういちど"); });
  game.look("web/failed");
  game.server().setFaults([](auto&) { return GameServer::Fault{}; });
  game.tap("DialogHolder/…/もういちど");
  shown(game);
  // Follows a link inside the page, and the same dialog has to show the next one.
  game.tap("DialogHolder/…/アリーナ");
  expectWithinItsEdges(*shown(game));
  game.look("web/in_a_window");
}

}  // namespace
