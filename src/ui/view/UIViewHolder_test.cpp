/*
 * Runs the HOME scene frame by frame and checks how the holder opens, stacks, refuses and leaves
 * views. The test views and the part on their layouts add their hooks to one shared string, so the
 * order of events is compared as text. The fixture fills the view tables and registers the classes
 * before begin starts the scene. After that a test asks the holder for a change and lets settle
 * wait, since a change spreads over several frames.
 */
#include "ui/view/UIViewHolder.h"

#include "app/device/gsURLScheme.h"
#include "engine/touch/Input.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/StringTable.h"
#include "ui/Scenes_test.h"
#include "ui/view/UIFade.h"
#include "ui/view/UIHeader.h"
#include "ui/widgets/UICommonButton.h"

namespace {

using Table::eM_Resource;

std::string story;  // what happened to the views
void tell(const std::string& event) { story += (story.empty() ? "" : ", ") + event; }

struct Saved : RestoreData {
  int number;
  explicit Saved(int n) : number(n) {}
};

// Tells of all its hooks, by its id.
struct Teller : UIView {
  static inline std::function<void()> goOn;  // set while a view keeps those who want to leave waiting
  static inline bool isAsking = false;
  // Numbers the saved data in the order in which views are left, so a restored number tells which
  // leaving it came from.
  static inline int visits = 0;

  void event(const std::string& name) const { tell(std::to_string(ViewId()) + " " + name); }
  void OnAwake() override { event("awake"); }
  void OnStart() override { event(IsFromTheBackButton() ? "start again" : "start"); }
  void RestoreView(const RestoreData* data) override {
    if (data) event("restore " + std::to_string(dynamic_cast<const Saved&>(*data).number));
  }
  void OnChangeViewPreProcess(int next, bool isBack, std::function<void()> go) override {
    if (isAsking)
      goOn = go;
    else
      UIView::OnChangeViewPreProcess(next, isBack, go);
  }
  void OnViewChange(int next) override { event("to " + std::to_string(next)); }
  std::unique_ptr<RestoreData> GetSaveData() override { return std::make_unique<Saved>(++visits); }
  void OnDestroy() override { event("left"); }
  BackMode BackButtonMode() const override { return BackMode::BackView; }
};
// Adds nothing but a type of its own, by which the history can be searched. A search for Teller
// finds it as well.
struct OtherView : Teller {};

struct Panel : UIBase {
  int viewId = 0;
  // The id is noted here because the part is unloaded when the next view is already the current
  // one.
  void OnAwake() override { tell("part of " + std::to_string(viewId = View()->ViewId())); }
  void OnDestroy() override { tell(std::to_string(viewId) + " unloaded"); }
};

struct Views : testing::Test, TestScenes {
  enum { home = 2, a = 3, b = 4, other = 5, unbuilt = 6 };

  // The statics outlive a single test, so each test sets them back before it registers its views.
  Views() {
    story.clear();
    Teller::goOn = nullptr;
    Teller::isAsking = false;
    Teller::visits = 0;
    add<Teller>("TellerView");
    add<OtherView>("OtherView");
    add<Panel>("Panel");
    addLayout(1, "UI/ui_outgame_bg");
    // Of these rows home alone erases the history.
    addView({.key = home, .erase_history = 1, .name = "TellerView"}, {{1, "Panel"}});
    addView({.key = a, .name = "TellerView"}, {{1, "Panel"}});
    // The holder appends "View" to a name that lacks it, so "Teller" leads to the class
    // "TellerView", too.
    addView({.key = b, .name = "Teller"}, {{1, "Panel", false}});
    addView({.key = other, .name = "OtherView"}, {{1, ""}});
    addView({.key = unbuilt, .name = "UnbuiltView"}, {{1, "UIUnbuilt"}});
  }
  void begin() {
    // Both conditions are needed: before the scene opens nothing is locked yet, but there is no
    // current view either.
    start().until([] { return UIBase::ViewHolder()->Current() && !UIBase::ViewHolder()->IsDisableChange(); });
  }
  Ref<UIViewHolder> holder() { return UIBase::ViewHolder(); }
  // Waits until the change is over.
  void settle() {
    // A request is only noted at first and the lock is taken in a later update. Without these
    // frames the wait could end before the change has begun.
    client().frames(2);
    client().until([&] { return !holder()->IsDisableChange(); });
  }
  std::string after(const std::function<void()>& act) {
    story.clear();
    act();
    settle();
    return story;
  }
};

}  // namespace

TEST_F(Views, GoThroughTheirHooksInOrder) {
  begin();
  EXPECT_EQ(story, "2 awake, part of 2, 2 start");
  // The old view is left before the next one awakes, but its layouts go only once the screen is
  // dark: "2 unloaded" follows "3 awake".
  EXPECT_EQ(after([&] { EXPECT_TRUE(holder()->ChangeView(a)); }),
            "2 to 3, 2 left, 3 awake, 2 unloaded, part of 3, 3 start");
  EXPECT_EQ(after([&] { holder()->ChangeView(b); }), "3 to 4, 3 left, 4 awake, 3 unloaded, 4 start");
  // The same object comes back.
  EXPECT_EQ(after([&] { holder()->BackView(); }), "4 to 3, 4 left, part of 3, 3 start again, 3 restore 2");
}

TEST_F(Views, LieBehindEachOtherUntilOneErasesThem) {
  begin();
  holder()->ChangeView(a), settle();
  holder()->ChangeView(other), settle();
  holder()->ChangeView(b), settle();
  // Behind b now lie home, a and other, the newest last.
  EXPECT_EQ(holder()->PeekViewHistory()->ViewId(), other);
  EXPECT_EQ(holder()->PeekBackStackHistory<Teller>()->ViewId(), other);
  EXPECT_EQ(holder()->PeekBackStackHistory<OtherView>()->ViewId(), other);
  holder()->PopViewHistory();
  EXPECT_FALSE(holder()->PeekBackStackHistory<OtherView>());
  holder()->BackView(), settle();
  EXPECT_EQ(holder()->Current()->ViewId(), a);

  // Home would erase the history. The flag holds for this one change, so a is put behind it; the
  // second change to home below erases all.
  holder()->ViewHistoryCrearSkipOnce = true;
  holder()->ChangeView(home), settle();
  EXPECT_EQ(holder()->PeekViewHistory()->ViewId(), a);
  holder()->ChangeView(a), settle();
  holder()->ChangeView(home), settle();
  EXPECT_FALSE(holder()->PeekViewHistory());
  EXPECT_FALSE(holder()->BackView());  // home is where one goes when nothing lies behind
}

TEST_F(Views, HearOfTheBackButtonOnlyOnceTheyAreSeen) {
  struct OwnWayBack : Teller {
    BackMode BackButtonMode() const override { return BackMode::Original; }
    void OnBackButtonMethod() override { event("back"); }
  };
  add<OwnWayBack>("OwnWayBackView");
  addView({.key = 7, .name = "OwnWayBackView"}, {{1, ""}});
  begin();
  holder()->ChangeView(7);
  // The view becomes current before its layouts are loaded, so the back button comes too early
  // here and is ignored.
  client().until([&] { return holder()->Current()->ViewId() == 7; });
  EXPECT_EQ(after([&] { holder()->MoveBack(); }), "2 unloaded, 7 start");
  EXPECT_EQ(after([&] { holder()->MoveBack(); }), "7 back");
}

TEST_F(Views, ChangeAsSoonAsTheFrameAccepts) {
  begin();
  holder()->ChangeView(a);
  client().frames(2);
  ASSERT_FALSE(holder()->ChangeView(b));
  // The change to a still holds the lock, so the wish is kept and tried again in each update until
  // it is accepted.
  holder()->ChangeViewSoon(b);
  client().until([&] { return holder()->Current()->ViewId() == b; });
  // The change to b is still running here, so going back has to wait in the same way.
  holder()->BackViewSoon();
  client().until([&] { return holder()->Current()->ViewId() == a; });
  client().frames(60);
  EXPECT_EQ(holder()->Current()->ViewId(), a) << "each counts once";
}

TEST_F(Views, RefuseWhatCanNotBe) {
  begin();
  EXPECT_FALSE(holder()->ChangeView(home));
  EXPECT_FALSE(holder()->ChangeView(99));
  // Its row exists, but no class is registered for the part that its layout names.
  EXPECT_FALSE(holder()->ChangeView(unbuilt));
  EXPECT_TRUE(holder()->ChangeView(a));
  // Both requests come before the next update, and the second overwrites the first.
  EXPECT_TRUE(holder()->ChangeView(b));  // the last word counts
  client().frames(2);
  EXPECT_FALSE(holder()->ChangeView(a));  // on its way
  settle();
  EXPECT_EQ(holder()->Current()->ViewId(), b);
}

TEST_F(Views, AreLeftWhenTheyLetGo) {
  begin();
  Teller::isAsking = true;
  holder()->ChangeView(a);
  client().frames(100);
  EXPECT_FALSE(holder()->IsDisableChange());  // nothing is held up
  const auto first = Teller::goOn;
  holder()->ChangeView(b);
  client().frames(2);
  // This go-ahead belongs to request 1, while the change to b has raised the count to 2, so it has
  // no effect.
  first();  // has been overtaken
  client().frames(2);
  EXPECT_EQ(holder()->Current()->ViewId(), home);

  const auto second = Teller::goOn;
  // Both calls come before the next update and set the same wish, which is taken once.
  second(), second();
  settle();
  EXPECT_EQ(holder()->Current()->ViewId(), b);
  // Taking the wish raised the count from 2 to 3, so the go-ahead of request 2 is void by now.
  second();
  settle();
  EXPECT_EQ(holder()->Current()->ViewId(), b);
}

TEST_F(Views, EndWhatTheyRunAndHold) {
  begin();
  bool held = true;
  int steps = 0;
  const Ref<UIView> view = holder()->Current();
  view->Keep(Token([&] { held = false; }));
  view->run([&]() -> Task<> {
    for (;; ++steps) co_await nextFrame();
  });
  client().frames(3);
  EXPECT_GT(steps, 1);
  int taps = 0;
  client().find("ui_outgame_bg(Clone)")->add<UICommonButton>()->SetCallback([&] { ++taps; });
  // The finger goes down on a button of home and comes up after home has been left. That must not
  // count as a tap.
  Input::get().fingerDown(1, {480, 360});
  client().frames();
  holder()->ChangeView(a);
  client().frames();
  Input::get().fingerUp(1, {480, 360});
  client().frames();
  EXPECT_EQ(taps, 0);
  EXPECT_FALSE(held);
  // The task ended when the view was left, not when the change is over, so no step may be added
  // while it goes on.
  const int before = steps;
  settle();
  EXPECT_EQ(steps, before);
}

TEST_F(Views, ChangeWhatTheyShowWhileTheyAreCovered) {
  begin();
  const auto cover = World::get().find("_gui2D/_cam2D/view_cover/_fade")->getOrAdd<UIFade>();
  const auto fade = [&](int duration) {
    // The duration is copied because the task runs on after this function has returned.
    return holder()->Current()->run([&, duration]() -> Task<> {
      co_await holder()->Fade([&, duration]() -> Task<> {
        EXPECT_TRUE(cover->IsCovered());
        co_await frames(duration);
      });
    });
  };
  const Running brief = fade(5);
  client().frames(3);
  // A fade holds the same lock as a change.
  EXPECT_FALSE(holder()->ChangeView(a));
  client().until([&] { return brief.finished(); });
  EXPECT_FALSE(cover->IsCovered());

  Running endless = fade(1'000'000);
  client().until([&] { return cover->IsCovered(); });
  // Cancelling drops what the task held: the darkness uncovers the screen at once and the lock is
  // released.
  endless.cancel();
  client().frames();
  EXPECT_FALSE(cover->IsCovered());
  EXPECT_TRUE(holder()->ChangeView(a));
}

TEST_F(Views, ForgetWhatALinkNamesWhenTheyDontLetGo) {
  gsURLScheme::CreateInstance();
  auto& link = gsURLScheme::Instance()->TransInfo;
  begin();
  Teller::isAsking = true;
  for (const bool letsGo : {false, true}) {
    link.SetInformation(0, "14", "");
    holder()->ChangeView(a);
    client().frames(2);
    EXPECT_EQ(link.Option1, "14") << "it is still asking";
    if (letsGo) Teller::goOn();
    // This drops the last copy of the go-ahead. If it was never called, the link's option is
    // cleared with it; if it was, the option stays for the next view.
    Teller::goOn = nullptr;
    settle();
    EXPECT_EQ(link.Option1, letsGo ? "14" : "");
  }
}

TEST_F(Views, BeginWhereLinksTutorialAndTheLastSceneSay) {
  gsURLScheme::CreateInstance();
  auto& link = gsURLScheme::Instance()->TransInfo;
  const auto firstView = [&] {
    bsSceneManager::Instance()->Request(bsScene::HOME);
    client().frames(2);
    client().until([&] { return holder()->Current() && !holder()->IsDisableChange(); });
    return holder()->Current()->ViewId();
  };
  UIViewHolder::defaultView = a;
  begin();
  EXPECT_EQ(holder()->Current()->ViewId(), a);
  // The end of the scene leaves the view without a change, so no "3 to" is told. The first 18
  // characters are those two events; the next scene's follow.
  EXPECT_EQ(
      after([&] { bsSceneManager::Instance()->Request(bsScene::HOME), client().frames(2); }).substr(0, 18),
      "3 left, 3 unloaded");
  // The default was used up by the scene before and is home again.
  EXPECT_EQ(firstView(), home);

  UIViewHolder::defaultView = a;
  // A link goes before the default view and is cleared once it has been followed.
  link.SetInformation(b, "", "");
  EXPECT_EQ(firstView(), b);
  EXPECT_EQ(link.GetViewId(), 0);

  link.SetInformation(b, "", "");
  // The tutorial is asked before the link. The default has been set back, so it is asked about
  // home and answers with other.
  UIViewHolder::TutorialView = [](int asked) { return std::optional(asked == home ? other : home); };
  EXPECT_EQ(firstView(), other);
  // It is static and would decide the first view of later tests, too.
  UIViewHolder::TutorialView = nullptr;
}

// The number makes the two headers distinct types and gives each its own pair: 0 and 1, or 2 and
// 3.
template <int open>
struct Header : UIHeader {
  Header() : UIHeader(open, open + 1) {}
  void SetTitle(const std::string& text) override { title = text; }
  std::string title;
};

TEST_F(Views, StandBelowTheHeaderThatTheirTitleChooses) {
  add<Header<0>>("UIHeaderHome");
  add<Header<2>>("UIHeaderTitle");
  addLayout(eM_Resource::ui_header_home, "UI/ui_header_home");
  addLayout(eM_Resource::ui_header_page_title, "UI/ui_header_page_title");
  addLayout(eM_Resource::ui_outgame_bg, "UI/ui_outgame_bg");
  addView({.key = 1, .name = "UIResident"}, {{eM_Resource::ui_header_home, "UIHeaderHome", false},
                                             {eM_Resource::ui_header_page_title, "UIHeaderTitle", false},
                                             {eM_Resource::ui_outgame_bg, "", false}});
  addView({.key = a, .title_id = 7, .bg_visible = 1, .name = "TellerView"}, {});
  tables().String.AddParams(R"([{"key":7,"strA":"設定"}])");
  begin();
  const auto shown = [&](std::uint32_t id) { return holder()->Resident(id)->isActiveInTree(); };
  const auto all = [&] {
    return std::tuple(shown(eM_Resource::ui_header_home), shown(eM_Resource::ui_header_page_title),
                      shown(eM_Resource::ui_outgame_bg));
  };
  // Home has no title in its row, so the home header shows; view a brings the title header and the
  // background.
  EXPECT_EQ(all(), std::tuple(true, false, false));
  holder()->ChangeView(a), settle();
  EXPECT_EQ(all(), std::tuple(false, true, true));
  EXPECT_EQ(holder()->Resident(eM_Resource::ui_header_page_title)->get<Header<2>>()->title, "設定");
  holder()->MoveBack(), settle();
  EXPECT_EQ(all(), std::tuple(true, false, false));
}
