/*
 * Checks where a grid puts its children, when it leaves them alone, and how an anchored widget
 * follows another. Places writes the children's positions as one string, so that a whole layout is
 * compared at once. Frames are run where start() or the layout list has to do its part.
 */
#include "engine/layout/Grid.h"

#include <gmock/gmock.h>

#include "engine/layout/Anchor.h"
#include "engine/layout/LayoutStage_test.h"

namespace {

struct Places : LayoutStage {
  // "x,y" of each child in their order.
  std::string places() const {
    std::string all;
    for (auto& child : grid->children()) {
      const Vec3 place = child->position();
      all += (all.empty() ? "" : " ") + printNumber(place.x) + "," + printNumber(place.y);
    }
    return all;
  }
};

TEST_F(Places, OfAGrid) {
  for (const char* name : {"d", "c", "hidden", "b", "a"}) SceneObject::create(name, grid);
  grid->child(2)->setActive(false);
  const auto cells = grid->add<Grid>();
  cells->cellWidth = 10;
  cells->cellHeight = 20;
  using enum Arrangement;
  // The cases share one set of children, so their order matters: a hidden child that takes no cell
  // stays where the case before left it. It gets 20,0 in the fourth and still stands there in the
  // fifth.
  struct {
    Arrangement arrangement;
    int perLine;
    Vec2 pivot;
    bool hideInactive, byName;
    std::string_view places;
  } const cases[] = {
      {Horizontal, 0, {0, 1}, true, false, "0,0 10,0 0,0 20,0 30,0"},
      {Horizontal, 3, {0, 1}, true, false, "0,0 10,0 0,0 20,0 0,-20"},
      {Vertical, 3, {0, 1}, true, false, "0,0 0,-20 0,0 0,-40 10,0"},
      {Horizontal, 0, {0, 1}, false, false, "0,0 10,0 20,0 30,0 40,0"},
      {Horizontal, 0, {0, 1}, true, true, "30,0 20,0 20,0 10,0 0,0"},
      {Horizontal, 2, {0.5f, 0.5f}, true, false, "-5,10 5,10 20,0 -5,-10 5,-10"},
      {Vertical, 2, {1, 0}, true, false, "-10,20 -10,0 20,0 0,20 0,0"},
  };
  // In the last case two columns of two end at 10,-20, and pivot 1 0 takes the whole of that as
  // the shift: the first item goes to -10,20 and the last to 0,0.
  for (auto& one : cases) {
    cells->arrangement = one.arrangement;
    cells->maxPerLine = one.perLine;
    cells->pivot = one.pivot;
    cells->hideInactive = one.hideInactive;
    cells->sortsByName = one.byName;
    cells->reposition();
    EXPECT_EQ(places(), one.places);
  }
}

TEST_F(Places, OfANewGridAreLeftToThoseWhoToldItToPlace) {
  grid->add<Grid>();
  SceneObject::create("first", grid);
  SceneObject::create("late", grid);
  // The grid was added before its children, so it is start() in this frame that gives them their
  // cells.
  frame();
  EXPECT_EQ(places(), "0,0 200,0");

  const auto copy = grid->clone(scroll);
  EXPECT_EQ(copy->child(1)->position().x, 200);
  copy->child(1)->setPosition({7, 0});
  // The grid is settled by now and its copies are too, so the 7 outlasts both the cloning and the
  // frame.
  const auto second = copy->clone(scroll);
  frame();
  EXPECT_EQ(second->child(1)->position().x, 7);
}

TEST_F(Places, AnchoredBackgroundGrowsWithItsText) {
  const auto back = addBox("back", {}, {100, 0}, {10, 10});
  const auto text = addBox("text", back, {20, -5}, {50, 30});
  back->getOrAdd<Picture>()->setPivot({0, 1});
  const auto anchor = back->add<Anchor>();
  anchor->target = Link<Widget>("text");
  anchor->left = -4, anchor->right = 4, anchor->top = 2;
  const auto widget = back->get<Widget>();
  // Left is -5 - 4 = -9 and right 45 + 4 = 49, hence 58 wide. The bottom isn't tied: the height
  // stays 10 and hangs from the top at 10 + 2 = 12.
  anchor->fit();
  // The text covers -5 to 45 and -20 to 10 below the background.
  EXPECT_EQ(widget->localArea(), (Rect{-9, 2, 58, 10}));
  anchor->bottom = -2;
  // The text now covers -70 to 60, so with both ends tied the background spans -72 to 62.
  text->get<Widget>()->setHeight(130);
  frame();
  EXPECT_EQ(widget->localArea(), (Rect{-9, -72, 58, 134}));
  EXPECT_EQ(back->position(), Vec3(100, 0));
  // The screen's left edge lies at -480, which is -580 as seen from an object at 100.
  anchor->target.reset();
  anchor->left = anchor->right = anchor->top = anchor->bottom = 0;
  frame();
  EXPECT_EQ(widget->localArea(), (Rect{-580, -360, 960, 720}));
}

}  // namespace
