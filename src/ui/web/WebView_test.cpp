/*
 * Drives the web view through its dialogs against a site held in memory. A test fills
 * `site->files`, opens a page, lets frames run until the view has stopped loading, and then reads
 * its lines of text, the pixels on the screen or the links that reached `toGame` and `toBrowser`.
 * An address in `site->held` stays unanswered until it is taken out, which is how the tests look
 * at a page halfway through its loading.
 */
#include "ui/web/WebView.h"

#include "engine/base/Text.h"
#include "engine/layout/UIScrollViewEx.h"
#include "engine/touch/Input.h"
#include "net/bsNetDefine.h"
#include "net/bsNetworkManager.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/StringTable.h"
#include "tables/rows/WebViewTable.h"
#include "ui/Scenes_test.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/dialog/UIKiyakuDialog.h"
#include "ui/web/WebLayout.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using State = WebView::State;

const std::string loaded = "app://game?view=loaded";
// Followed without a tap when a page with it is shown, so `toGame` tells whether the view has
// accepted a page.
const std::string saysLoaded = "<iframe src='" + loaded + "'></iframe>";

std::string times(int count, const std::string& text) {
  std::string all;
  while (count-- > 0) all += text;
  return all;
}

// Its files answer at once, unless they are held back.
struct Site : Http {
  std::map<std::string, std::string> files;
  // Asked at each poll, so taking an address out also lets a transfer go on that has already
  // begun.
  std::set<std::string> held;

  struct Transfer : HttpTransfer {
    Transfer(Site& from, HttpRequest what) : site(from), request(std::move(what)) {}
    HttpReply* poll() override {
      if (site.held.contains(request.url)) return nullptr;
      const auto found = site.files.find(request.url);
      // Even the error has a body with the link in it: a view that followed it would give itself
      // away in `toGame`.
      if (found == site.files.end())
        reply = {.status = 404, .body = saysLoaded};
      else if (found->second.size() > request.most)
        reply = {.error = "too long"};
      else
        reply = {.status = 200, .body = found->second};
      return &reply;
    }
    Site& site;
    HttpRequest request;
    HttpReply reply;
  };
  std::unique_ptr<HttpTransfer> start(HttpRequest request) override {
    return std::make_unique<Transfer>(*this, std::move(request));
  }
};

struct Web : testing::Test, TestScenes {
  Site* site = new Site;
  std::vector<std::string> toGame, toBrowser;
  Token links;

  Web() : TestScenes(bsScene::NULL_) {
    addLayout(Table::eM_Resource::cmn_dialog_02, "UI/cmn_dialog_02");
    addLayout(Table::eM_Resource::cmn_dialog_05, "UI/cmn_dialog_05");
    addLayout(Table::eM_Resource::ui_title_kiyaku_dialog, "UI/ui_title_kiyaku_dialog");
    start().frames(2);
    bsNetworkManager::CreateInstance();
    bsNetworkManager::Instance()->http.reset(site);
    Device::get().openAddress = [this](auto& address) { toBrowser.push_back(address); };
    links = Device::get().linkOpened.subscribe([this](const std::string& link) {
      toGame.push_back(link);
      if (link == loaded) UIKiyakuDialog::KiyakuRead = true;
    });
  }

  Ref<WebView> view() { return UIModalBackground::Place()->getInChildren<WebView>(); }
  float scrolled() { return view()->object()->getInChildren<UIScrollViewEx>()->dragAmount().y; }
  void settle() {
    client().until([&] { return view()->state() != State::Loading; });
  }
  // Loads into the view that is there, if there is one, so a loop over pages also shows that a
  // view recovers from the page before.
  void open(const std::string& html) {
    site->files["http://game/web/a.html"] = html;
    if (view())
      view()->load("http://game/web/a.html");
    else
      UIDialogHolder::OpenWebView({"http://game/web/a.html"});
    settle();
  }
  void tap(const std::string& name) { client().tap("DialogHolder/…/" + name); }

  std::vector<std::string> lines() {
    // Pieces of text whose base is exactly the same make one line, in the order of the marks. The
    // greatest base comes first because heights grow upwards.
    std::map<float, std::string, std::greater<>> byHeight;
    for (const auto& mark : view()->page().marks)
      if (const auto* text = std::get_if<WebLayout::Text>(&mark.what)) byHeight[text->base] += text->text;
    std::vector<std::string> all;
    for (const auto& [base, line] : byHeight) all.push_back(line);
    return all;
  }
  // Of the screen, in a box of the page that is wide and high enough.
  bool shows(std::array<int, 3> color) {
    const Image picture = Engine::get().picture();
    // Four bytes a pixel, row by row: in a picture 4 wide and 2 high the middle is pixel 1 * 4 + 2
    // = 6, which starts at byte 24.
    const std::uint8_t* middle =
        &picture.pixels[4u * (picture.height / 2 * picture.width + picture.width / 2)];
    return std::ranges::equal(color, std::span(middle, 3));
  }
};

TEST_F(Web, BreaksJapaneseBetweenKanaButNotBeforeAStop) {
  // Four kana fit on a line, yet the second line takes three: with く on it, 。 would have to start
  // the next one, so く moves down too.
  open("<p style='width: 88px'>あいうえおかきく。「けこ」 word " + times(40, "i") + "</p>");
  const auto all = lines();
  // Stops the test if it fails, since the lines below are read by position. Seven are the five
  // checked there and at least two for the run of i.
  ASSERT_GT(all.size(), 6u) << "a word that no line could hold is broken too";
  EXPECT_THAT(std::vector(all.begin(), all.begin() + 4),
              ElementsAre("あいうえ", "おかき", "く。「け", "こ」"));
  EXPECT_EQ(all.at(4), "word");
  // Filling the first line would give あいうえ and お。, with only two on the last; the break comes
  // earlier and leaves 2 and 4. The newline adds nothing.
  open("<p style='width: 88px'>あいうえお。\n</p>");
  EXPECT_THAT(lines(), ElementsAre("あい", "うえお。")) << "no line of one or two letters at the end";
}

TEST_F(Web, NumbersTheItemsOfAList) {
  open("<ol><li>雲<li>島</ol>");
  EXPECT_THAT(lines(), ElementsAre("1.雲", "2.島"));
}

TEST_F(Web, WaitsForStyleSheetsButNotForPictures) {
  // The held sheet is reached only through this import, so the page has to wait for imports too.
  site->files["http://game/look/a.css"] = "@import 'b.css';";
  site->files["http://game/look/b.css"] =
      "div { height: 400px; background-color: #f00; background-image: url(dot.png) }";
  const Bytes green = Image{64, 64,
                            [] {
                              std::vector<std::uint8_t> pixels(64 * 64 * 4, 255);
                              for (std::size_t i = 0; i < pixels.size(); i += 4)
                                pixels[i] = pixels[i + 2] = 0;
                              return pixels;
                            }()}
                          .encode();
  site->files["http://game/look/dot.png"] = textOf(green);
  site->files["http://game/web/a.html"] =
      "<link rel=stylesheet href=../look/a.css><div>港</div><img src=gone.png>";
  site->held = {"http://game/look/b.css", "http://game/look/dot.png"};
  UIDialogHolder::OpenWebView({"http://game/web/a.html"});
  client().frames(20);
  EXPECT_THAT(lines(), IsEmpty());

  site->held.erase("http://game/look/b.css");
  client().frames(2);
  EXPECT_THAT(lines(), ElementsAre("港"));
  EXPECT_TRUE(shows({255, 0, 0}));

  site->held.clear();
  settle();
  EXPECT_EQ(view()->state(), State::Shown);
  EXPECT_TRUE(shows({0, 255, 0}));
}

TEST_F(Web, FollowsLinksHereToTheGameAndToTheBrowser) {
  // Sixty paragraphs push `back` off the screen, so it can be tapped only after `down` has
  // scrolled to it.
  site->files["http://game/b.html"] =
      "<a href=#end>down</a>" + times(60, "<p>雲") + "<p id=end><a href=web/a.html>back</a>";
  open(
      "<p><a href='app://game?view=home'>game</a> <a href='http://other/x'>out</a><p><a "
      "href=../b.html><b>next</b></a>"
      "<iframe src='app://game?view=title'></iframe><img src='app://game?view=title'>");
  // The iframe and the picture name a game link that nobody has tapped; unlike the one in
  // `loaded`, it must not be followed by itself.
  EXPECT_THAT(toGame, IsEmpty());
  tap("game");
  tap("out");
  EXPECT_THAT(toGame, ElementsAre("app://game?view=home"));
  EXPECT_THAT(toBrowser, ElementsAre("http://other/x"));

  tap("next");
  settle();
  EXPECT_EQ(view()->address(), "http://game/b.html");
  EXPECT_FALSE(client().reaches("DialogHolder/…/back"));
  tap("down");
  tap("back");
  settle();
  EXPECT_EQ(view()->address(), "http://game/web/a.html");
  EXPECT_TRUE(client().reaches("DialogHolder/…/game"));
}

TEST_F(Web, ScrollsByDragWheelAndBar) {
  open("<a href='http://other/' style='display: block; height: 300px'>link</a>" + times(60, "<p>雲"));
  client().drag("DialogHolder/…/link", {0, 100});
  client().frames(90);
  const float dragged = scrolled();
  EXPECT_GT(dragged, 0);
  EXPECT_THAT(toBrowser, IsEmpty());

  Input::get().turnWheel({0, -2}, {480, 360});
  client().frames(90);
  EXPECT_GT(scrolled(), dragged);

  client().drag("DialogHolder/…/scrollbar", {0, -300});
  EXPECT_FLOAT_EQ(scrolled(), 1);
}

TEST_F(Web, DialogsShowTheirPageAndTellOnceThatTheyClose) {
  tables().String.AddParams(R"([{"key":7,"strA":"ヘルプ"}])");
  tables().WebView.AddParams(R"([{"key":1,"title_id":7,"url_android":"help.html"}])");
  site->files[bsNetDefine::SERVER() + "help.html"] = "もくじ";
  const std::pair<decltype(&UIDialogHolder::OpenWebView), std::function<void()>> cases[] = {
      {UIDialogHolder::OpenWebView, [&] { tap("btn_dialog_c"); }},
      {UIDialogHolder::OpenWebView, [&] { tap("btn_close"); }},
      {UIDialogHolder::OpenKiyaku, [&] { tap("btn_dialog_l"); }},
      {UIDialogHolder::OpenWebViewFull, [&] { tap("btn_close"); }},
      {UIDialogHolder::OpenWebViewFull, [&] { client().back(); }},
      {UIDialogHolder::OpenWebViewFull, UIDialogHolder::CloseWebViewFull},
  };
  for (const auto& [openDialog, leave] : cases) {
    std::vector<bool> told;
    openDialog(1, [&](bool isSubmit) { told.push_back(isSubmit); });
    client().frames(2);
    EXPECT_THAT(lines(), IsEmpty()) << "the window is still opening";
    settle();
    EXPECT_THAT(lines(), ElementsAre("もくじ"));
    if (openDialog != UIDialogHolder::OpenWebViewFull)
      EXPECT_EQ(client().find("DialogHolder/…/Label_title")->get<Label>()->text(), "ヘルプ");
    leave();
    // Closing once more must not tell again, nor do harm when no full view was open.
    UIDialogHolder::CloseWebViewFull();
    EXPECT_THAT(told, ElementsAre(false));
    EXPECT_FALSE(view()->object()->isActiveInTree());
    // A closed view stays for a while, inactive; the next case must not find this one.
    client().until([&] { return !view(); });
  }
}

TEST_F(Web, TermsCanBeAgreedToOnceTheirPageHasCome) {
  std::optional<bool> agreed;
  UIKiyakuDialog::KiyakuRead = true;  // of the terms before
  // There is no such file yet, so this ends in a 404. The old flag must not count for it, or the
  // taps below would agree to terms that never came.
  UIDialogHolder::OpenKiyaku({"http://game/terms.html"}, [&](bool yes) { agreed = yes; });
  settle();
  EXPECT_EQ(view()->state(), State::Failed);
  tap("Toggle");
  tap("btn_dialog_r");
  // Tests that the optional is empty: the dialog has given no answer at all, not even a no.
  EXPECT_FALSE(agreed);

  site->files["http://game/terms.html"] = "<img src=gone.png>規約" + saysLoaded;
  tap("もういちど");
  settle();
  EXPECT_THAT(toGame, ElementsAre(loaded));
  // The second tap on the toggle, after the one on the failed page, turns it off again; the third
  // turns it on.
  tap("Toggle");
  client().frames();
  tap("btn_dialog_r");
  EXPECT_FALSE(agreed);
  tap("Toggle");
  client().frames();
  tap("btn_dialog_r");
  EXPECT_EQ(agreed, true);
}

TEST_F(Web, APageThatComesAfterItsDialogHasClosedSaysNothing) {
  site->files["http://game/terms.html"] = saysLoaded;
  site->held = {"http://game/terms.html"};
  UIDialogHolder::OpenKiyaku({"http://game/terms.html"});
  client().frames(20);
  client().back();
  // Only now can the answer come, when the dialog that asked for it has closed.
  site->held.clear();
  client().frames(20);
  EXPECT_THAT(toGame, IsEmpty());
}

TEST_F(Web, RefusesPagesThatWouldHangIt) {
  site->files["http://game/web/self.css"] = "@import 'self.css';";
  std::string misnested;
  // No two are alike, so the parser can't drop any as repeats. Left open, they are opened again in
  // each of the 2000 paragraphs that follow: 4 million elements.
  for (int i = 0; i < 2000; ++i) misnested += "<b id=" + std::to_string(i) + ">";
  // A small page can ask for much work. Thirty nested tables, measured twice at each level, make
  // 2^30 passes, about a thousand million. The selector can pick 17 of the 35 boxes above the
  // innermost `div` in more than 4,500 million ways before the absent `x` settles that none fits.
  const std::pair<const char*, std::string> cases[] = {
      {"long", times(200'000, "a")},
      {"many", times(5000, "<p>")},
      {"deep", times(2500, "<div>")},
      {"deep behind comments", times(1500, "<div><!-- </div> -->")},
      {"misnested", "<p>" + misnested + times(2000, "<p>a")},
      {"tables", times(30, "<table><tr><td>")},
      {"tables by style", "<style>div { display: table-cell }</style>" + times(36, "<div>雲 ")},
      {"floats", times(36, "<div style='float: left'>雲 ")},
      {"spans", "<table><tr><td colspan=2000000000>"},
      {"selectors", "<style>x" + times(18, " div") + " { color: red }</style>" + times(36, "<div>")},
      {"imports", "<link rel=stylesheet href=self.css>"},
  };
  for (const auto& [name, html] : cases) {
    // The link comes first, so a view that followed links before it had judged the whole page
    // would be found out below.
    open(saysLoaded + html);
    EXPECT_EQ(view()->state(), State::Failed) << name;
    EXPECT_THAT(lines(), Contains("もういちど")) << name;
  }
  EXPECT_THAT(toGame, IsEmpty());

  // 15,000 characters and three nested tables must stay within the limits that the cases above run
  // into.
  open(times(200, "<p>" + times(5, "雲の海に、島がうかんでいます。")) + times(3, "<table><tr><td>雲"));
  EXPECT_EQ(view()->state(), State::Shown) << "a long page is no bad one";
}

TEST_F(Web, ShowsWhatItCanOfGarbledPages) {
  site->files["http://game/web/bad.png"] = "\x89PNG\r\n\x1a\n" + times(50, "\xff");
  site->files["http://game/web/bad.css"] = "}}{ p { : ; color; background: url( @media (";
  // Among them are bytes that end in the middle of a character, lengths so near the limit of a
  // 32-bit int that two of them exceed it, and elements outside the places they belong in.
  for (const std::string html : {
           "<p>\xff\xfe\xe3\x81<b <i></p></table></a>&#xFFFFFFFF;&#0;",
           "<img src=bad.png><img><link rel=stylesheet href=bad.css><link rel=stylesheet><base>",
           "<p style='font-size: 2000000000px; margin: -2000000000px; border: 2000000000px solid'>a<a href>b",
           "<div style='height: 2000000000px; width: 2000000000px; background: red; border-radius: 9e9px'><a "
           "href=a>b",
           "<style>* { display: table-row }</style><h1 id=a style='padding: 2000000000px; display: block'>",
           "<template><tr><nobr><MATH><mi><![CDATA[x]]>x</li>",
           "<ul style='list-style: url(bad.png)'><li>a<td>b<caption>c<frameset>",
       }) {
    open("港" + html);
    EXPECT_EQ(view()->state(), State::Shown) << html;
    EXPECT_THAT(lines(), Contains(HasSubstr("港"))) << html;
    Engine::get().picture();
  }
}

}  // namespace
