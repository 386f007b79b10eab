/*
 * Drives a scroll view with scripted touches, wheel turns and calls from code, frame by frame, and
 * checks how far its content has shifted. Items stand 40 apart in a window 100 high, or as pages
 * of 200 in one as wide, so ten items leave 300 to scroll and page n rests at -200 times n. Events
 * are noted in a log that `takeLog` empties, which is why some tests call it without looking at
 * the result.
 */
#include "engine/layout/UIScrollViewEx.h"

#include "engine/layout/CenterOnChild.h"
#include "engine/layout/Grid.h"
#include "engine/layout/LayoutStage_test.h"
#include "engine/layout/ScrollHandle.h"
#include "engine/layout/WrapContent.h"
#include "engine/motion/Spring.h"
#include "engine/motion/TweenKinds.h"
#include "engine/touch/UIButtonEx.h"

namespace {

using enum ScrollMovement;

struct ScrollView : LayoutStage {
  Ref<ScrollBar> addBar() {
    const auto bar = addBox("bar", {}, {110, 0}, {10, 100});
    addBox("Thumb", bar, {}, {10, 10});
    return bar->add<ScrollBar>();
  }
};

TEST_F(ScrollView, FollowsTheFingerFromAButtonOn) {
  fill(Vertical, 10, 40);
  grid->child(0)->add<UIButtonEx>()->click.subscribe(view, [&] { note("click"); });
  // 4 is below the threshold of 10, so the press stays a click and nothing moves.
  play("down 0 40, move 0 4, up");
  EXPECT_EQ(takeLog(), "click");
  EXPECT_EQ(shift(), Vec2());

  // (30, 10) in all is mostly sideways. 40 more make it (30, 50) and the view takes the drag, but
  // only this last step moves the content.
  play("down 0 40, move 30 5, move 0 5");
  EXPECT_FALSE(view->isDragging());  // sideways: not for a list
  play("move 0 40");
  EXPECT_TRUE(view->isDragging());
  EXPECT_EQ(shift(), Vec2(0, 40));
  // The waits let the finger's speed fade, so the content stays at 40 + 60 = 100 once it is let
  // go.
  play("move 20 60, wait 0.3, wait 0.3, wait 0.3, wait 0.3, up, wait 0.1");
  EXPECT_FALSE(view->isDragging());
  EXPECT_EQ(shift(), Vec2(0, 100));
  EXPECT_EQ(takeLog(), "");
}

TEST_F(ScrollView, GoesOnAfterAFlickAndComesBackFromItsEnds) {
  fill(Vertical, 10, 40);
  play("down 0 0, move 0 20, move 0 20, up");
  const float dropped = shift().y;
  frames(10);
  EXPECT_GT(shift().y, dropped + 20);
  play("down 0 0, up");  // a finger stops it
  const float stopped = shift().y;
  frames(10);
  EXPECT_EQ(shift().y, stopped);

  // Beyond the top end what is pulled further counts half, and letting go brings the content back
  // to 0.
  play("down 0 0, move 0 -300");
  EXPECT_LT(shift().y, 0);
  play("move 0 -40");
  EXPECT_LT(shift().y, 0);
  play("up");
  frames(40);
  EXPECT_EQ(shift(), Vec2());
  // 30 steps of 300 give a speed of 9000, far past the last end, from where it comes back to 400 -
  // 100 = 300.
  input.turnWheel({0, -30}, {480, 360});
  frames(60);
  EXPECT_NEAR(shift().y, 300, 0.01);
}

TEST_F(ScrollView, ShortContentStaysAtItsTop) {
  // 80 high in a window of 100: no room, so it returns to its top.
  fill(Vertical, 2, 40);
  play("down 0 0, move 0 40, up");
  frames(40);
  EXPECT_EQ(shift(), Vec2());
  EXPECT_EQ(view->dragAmount(), Vec2());
}

TEST_F(ScrollView, GoesWhereCodeSendsIt) {
  fill(Free, 10, 40);
  addBox("wide", grid, {100, -200}, {200, 40});  // 100 to the right of the others
  // The room is 100 across and 300 down. The content goes left and up as the amounts grow, so 0.5
  // each gives (-50, 150).
  struct {
    Vec2 amount, shift;
  } const cases[] = {{{0, 0}, {0, 0}}, {{0, 1}, {0, 300}}, {{0.5f, 0.5f}, {-50, 150}}, {{1, 0}, {-100, 0}}};
  for (auto& one : cases) {
    view->setDragAmount(one.amount.x, one.amount.y);
    EXPECT_EQ(shift(), one.shift);
    EXPECT_EQ(view->dragAmount(), one.amount);
  }
  // This puts it at (-100, 300). Without the wide box and five of the items, 200 by 200 are left:
  // no room across and 100 down.
  view->setDragAmount(1, 1);
  grid->findInChildren("wide")->setActive(false);
  for (int i = 5; i < 10; ++i) grid->child(i)->setActive(false);
  view->updatePosition();
  EXPECT_EQ(shift(), Vec2(0, 100));
  view->resetPosition();
  EXPECT_EQ(shift(), Vec2());
}

TEST_F(ScrollView, LetsGoWhenItIsSwitchedOff) {
  fill(Vertical, 10, 40);
  play("down 0 0, move 0 50");
  view->setEnabled(false);
  EXPECT_FALSE(view->isDragging());
  view->setEnabled(true);
  // The finger is still down, but the view doesn't take its drag up again.
  play("move 0 50, up, wait 0.1");
  EXPECT_EQ(shift(), Vec2(0, 50));
  view->setEnabled(false);
  play("down 0 0, move 0 50, up");
  EXPECT_EQ(shift(), Vec2(0, 50));
}

TEST_F(ScrollView, AndItsBarFollowEachOther) {
  const auto bar = addBar();
  const auto thumb = bar->object()->child(0);
  scroll->destroy();
  // A view that is complete when it wakes, as one from a layout is.
  scroll = SceneObject::create("scroll");
  scroll->setActive(false);
  panel = scroll->add<Panel>();
  panel->setClips(true);
  panel->setClipSize({200, 100});
  grid = SceneObject::create("grid", scroll);
  fill(Vertical, 10, 40);
  // `wake` subscribes to the bars that are linked by then, so this has to come before the object
  // is switched on.
  view->verticalBar = bar;
  scroll->setActive(true);
  frame();
  // 100 of 400 are in view, so the thumb takes 25 of the bar's 100; its middle can go from 50 -
  // 12.5 = 37.5 down to -37.5.
  EXPECT_EQ(bar->size(), 0.25f);
  EXPECT_EQ(thumb->get<Widget>()->height(), 25);
  EXPECT_EQ(thumb->position().y, 37.5f);

  bar->setValue(1);
  EXPECT_EQ(shift(), Vec2(0, 300));
  EXPECT_EQ(thumb->position().y, -37.5f);
  view->resetPosition();
  EXPECT_EQ(bar->value(), 0);
  play("down 110 40, move 0 -37.5, up");  // the thumb, by half its way
  EXPECT_EQ(shift(), Vec2(0, 150));
  play("down 110 -40, up");  // beside it
  EXPECT_NEAR(shift().y, 300, 40);
  play("down 0 0, move 0 -90, wait 0.5, up");
  EXPECT_NEAR(bar->value(), shift().y / 300, 0.001f);

  for (int i = 2; i < 10; ++i) grid->child(i)->setActive(false);
  view->updatePosition();
  EXPECT_FALSE(thumb->get<Widget>()->isEnabled());
}

TEST_F(ScrollView, TakesDragsFromAHandleBesideIt) {
  fill(Vertical, 10, 40);
  const auto handle = addBox("handle", {}, {300, 0}, {50, 50})->add<ScrollHandle>();
  handle->view = Link<UIScrollViewEx>(view);
  play("down 300 0, move 0 30, move 0 30");
  EXPECT_EQ(shift(), Vec2(0, 60));
  EXPECT_TRUE(view->isDragging());
  play("up");
  view->setEnabled(false);
  frames(30);
  const Vec2 before = shift();
  play("down 300 0, move 0 30, up");
  EXPECT_EQ(shift(), before);
}

// What a layout lacks may be called all the same.
TEST_F(ScrollView, MissingOnesDoNothing) {
  Ref<UIScrollViewEx>()->resetPosition();
  Ref<UIScrollViewEx>()->updatePosition();
  Ref<ScrollBar>()->setValue(1);
  Ref<CenterOnChild>()->centerOn(grid);
  Ref<WrapContent>()->setRange(0, 5);
  Ref<Grid>()->reposition();
  Ref<TweenPosition>()->restart();
  Ref<Spring>()->begin({1, 1});
  frames(2);
  EXPECT_EQ(tweens.moving.advanced(), 0);
}

struct Pager : LayoutStage {
  Ref<CenterOnChild> pages;
  void fill(int count) {
    LayoutStage::fill(Horizontal, count, 200);
    pages = grid->add<CenterOnChild>();
    pages->chosen.subscribe(pages, [&](auto page) { note(page->name()); });
    pages->finished.subscribe(pages, [&] { note("finished"); });
  }
};

TEST_F(Pager, ReportsTheFirstPageByItself) {
  fill(3);
  view->moveBy({-200, 0});
  EXPECT_EQ(takeLog(), "");
  frames(2);
  EXPECT_EQ(takeLog(), "item1, finished");
  EXPECT_EQ(shift(), Vec2(-200, 0));
}

TEST_F(Pager, ComesToRestOnAPage) {
  fill(4);
  frames(2);
  takeLog();
  // Each case starts where the one before came to rest. After a long wait the nearer page wins: 40
  // of 200 falls back, 110 goes on. A quick 30 is enough for the next page, except before the
  // first, where there is none.
  struct {
    std::string_view drag, events;
    float shift;
  } const cases[] = {
      {"down 0 0, move -40 0, wait 0.5, wait 0.5, wait 0.5, wait 0.5, up", "item0, finished", 0},
      {"down 0 0, move -110 0, wait 0.5, wait 0.5, wait 0.5, wait 0.5, up", "item1, finished", -200},
      {"down 0 0, move -15 0, move -15 0, up", "item2, finished", -400},
      {"down 0 0, move 15 0, move 15 0, up", "item1, finished", -200},
      {"down 0 0, move 95 0, move 95 0, move 95 0, up", "item0, finished", 0},
      {"down 0 0, move 15 0, move 15 0, up", "item0, finished", 0},
  };
  for (auto& one : cases) {
    SCOPED_TRACE(one.drag);
    play(one.drag);
    frames(40);
    EXPECT_EQ(takeLog(), one.events);
    EXPECT_NEAR(shift().x, one.shift, 0.01);
  }
}

TEST_F(Pager, GoesToAPageByCodeWhileDraggingIsOff) {
  fill(4);
  frames(2);
  takeLog();
  view->setEnabled(false);
  pages->centerOn(*grid->child(2));
  // Chosen at once, finished only when the glide has ended; switching the view off stops drags,
  // not code.
  EXPECT_EQ(takeLog(), "item2");
  EXPECT_EQ(pages->centered(), grid->child(2));
  frame();
  EXPECT_TRUE(view->isIgnoreCallbacks());
  EXPECT_EQ(takeLog(), "");
  frames(40);
  EXPECT_FALSE(view->isIgnoreCallbacks());
  EXPECT_EQ(takeLog(), "finished");
  EXPECT_NEAR(shift().x, -400, 0.01);
}

TEST_F(Pager, GoesRoundInACircle) {
  fill(4);
  grid->add<WrapContent>()->itemSize = 200;
  frames(2);
  for (int page = 1; page <= 9; ++page) {
    // Page 0 after page 3 lies 200 further on, not 600 back.
    pages->centerOn(*grid->child(page % 4));
    frames(40);
    EXPECT_NEAR(shift().x, -200 * page, 0.01);
  }
  grid->remove(grid->get<WrapContent>());
  view->updatePosition();
  EXPECT_GT(shift().x, -1801);
}

TEST_F(ScrollView, ShowsManyItemsWithFewChildren) {
  fill(Vertical, 5, 40);
  const auto wrap = grid->add<WrapContent>();
  wrap->itemSize = 40;
  std::map<std::string, int> items;
  wrap->fill.subscribe(wrap, [&](auto child, int item) { items[child->name()] = item; });
  wrap->setRange(0, 99);
  frames(2);
  EXPECT_EQ(items, (std::map<std::string, int>{
                       {"item0", 0}, {"item1", 1}, {"item2", 2}, {"item3", 3}, {"item4", 4}}));
  // 100 items of 40 make 4000, less the window 3900. The five children take the last places: item4
  // shows 99, the others 95 to 98.
  view->setDragAmount(0, 1);
  EXPECT_EQ(shift(), Vec2(0, 3900));
  EXPECT_EQ(items["item4"], 99);
  EXPECT_EQ(grid->child(4)->position().y, -99 * 40);
  for (auto& [name, item] : items) EXPECT_GE(item, 95);

  view->resetPosition();
  // Two items for five children: the other three are hidden, and 80 fit the window.
  wrap->setRange(0, 1);
  wrap->refill();
  EXPECT_FALSE(grid->findInChildren("item2")->isActive());
  EXPECT_EQ(view->dragAmount(), Vec2());
}

}  // namespace
