/*
 * Checks the list in a real scroll view, with cells 104 high and a window of 420. Gift rows
 * remember their entry and count how many were made, so the tests can tell which entries have
 * rows, where those stand and what scrolling cost. New data shows after a frame, while a mere move
 * shows at once.
 */
#include "ui/list/UIListBase.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "ui/Scenes_test.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/view/UIViewHolder.h"

namespace {

using testing::ElementsAre;
using testing::Key;

enum Layouts { screen = 1, gift, icon };

// A row knows what it shows.
struct Gift : UIBase {
  // Counted over all rows of a test; the fixture sets it back to 0, as a static outlives the test
  // before.
  static inline int made = 0;
  int index = -1;
  Gift() { ++made; }
};

struct GiftBox : UIBase {
  Add<UIListBase> list{this, "list_scroll/scrollview/grid"};
};

struct Lists : testing::Test, TestScenes {
  int fills = 0;
  Ref<UIListBase> list;

  Lists() {
    Gift::made = 0;
    add<GiftBox>("UIGiftBox");
    addLayout(screen, "UI/ui_gift_box");
    addLayout(gift, "UI/ui_list_00");
    addLayout(icon, "UI/ui_icon_template_00");
    addView({.key = UIViewHolder::home, .name = "UIGiftBoxView"}, {{screen, "UIGiftBox"}});
    start().until([] { return UIBase::ViewHolder()->Current() && !UIBase::ViewHolder()->IsDisableChange(); });
    list = client().find("ui_gift_box(Clone)")->get<GiftBox>()->list;
    list->grid->cellHeight = 104;
    list->scrollEx()->object()->get<Panel>()->setClipSize({870, 420});
  }
  void addRow(std::uint32_t layout = gift, const std::string& name = "gift_{0:D3}") {
    list->AddRow<Gift>(layout, name, [this](Gift& row, int index) {
      ++fills;
      row.index = index;
    });
  }
  void frame() { client().frames(1); }
  void scrollBy(float way) { list->scrollEx()->moveBy({0, way}); }

  std::map<int, Ref<SceneObject>> rows() const {  // those that are shown, by their entries
    std::map<int, Ref<SceneObject>> shown;
    for (const auto& row : list->object()->children()) {
      if (!row->isActive()) continue;
      // An entry that two active rows show fails here.
      EXPECT_TRUE(shown.emplace(row->get<Gift>()->index, *row).second);
    }
    return shown;
  }
  // Where an entry is, below the top of the window.
  float placeOf(int index) const {
    const auto found = rows();
    const auto view = list->scrollEx();
    // NAN is near no number, so a missing row fails the comparison instead of passing for a place.
    if (!found.contains(index)) return NAN;
    const Vec2 middle = view->object()->transform().inverse()(found.at(index)->worldPosition().xy());
    return view->window().top() - middle.y;
  }
};

}  // namespace

TEST_F(Lists, CostAsMuchForTenThousandRowsAsForFifty) {
  addRow();
  const auto scroll = [&](int count) {
    list->InitListData(count);
    frame();
    std::vector<int> work;
    for (int i = 0; i < 60; ++i) {
      fills = 0;
      // The 60 steps come to 9 * 300 + 51 * 30 = 4230, less than the 4780 that fifty rows can be
      // scrolled. So neither list meets its end, and the work can be compared step by step.
      scrollBy(i % 7 == 0 ? 300 : 30);
      frame();
      work.push_back(fills);
    }
    return work;
  };
  const auto work = scroll(50);
  const int made = Gift::made;
  // The upper and the lower edge lie four or five line middles apart, and a line is added on
  // either side: seven at most.
  EXPECT_LE(made, 7);
  EXPECT_EQ(scroll(10'000), work);
  // The second run manages with the rows of the first.
  EXPECT_EQ(Gift::made, made);
}

TEST_F(Lists, HaveARowWhereverOneLooks) {
  addRow();
  Random& random = Random::get();
  for (const int columns : {1, 5})
    for (const bool differ : {false, true}) {
      list->grid->maxPerLine = columns;
      const auto heightOf = [](int line) { return line % 3 == 0 ? 60.f : 110.f; };
      list->HeightOf = differ ? heightOf : std::function<float(int)>();
      for (int i = 0; i < 50; ++i) {
        // Takes turns between long lists and ones that may be shorter than the window or empty.
        const int count = random.below(i % 2 == 0 ? 200 : 12);
        list->UpdateListData(count);
        if (i % 3 == 0) list->SetScrollPosition(static_cast<float>(random.below(3000)));
        frame();
        scrollBy(static_cast<float>(random.below(1000) - 500));
        // Works out the places independently of the list: top is the upper edge of the current
        // line, counted from the top of the window.
        float top = -list->ScrollPosition();
        for (int index = 0; index < count; ++index) {
          const float height = differ ? heightOf(index / columns) : list->grid->cellHeight;
          // Just the lines that reach into the window must have rows; others may, but are not
          // asked for.
          if (top + height > 0 && top < list->scrollEx()->window().height) {
            ASSERT_NEAR(placeOf(index), top + height / 2, 0.1f) << index << " of " << count;
            ASSERT_EQ(list->object()->find(formatText("gift_{0:D3}", index)), rows().at(index));
          }
          // The next line begins after the last column, so entries side by side are expected at
          // the same height.
          if (index % columns == columns - 1) top += height;
        }
      }
    }
}

TEST_F(Lists, MakeRowsAnewThatSomebodyDestroyed) {
  addRow();
  list->InitListData(50);
  frame();
  const std::size_t count = rows().size();
  // The rows are destroyed behind the list's back, so it has to drop what it held and make others.
  cmnUIUtility::ClearGrid(list->grid);
  list->ResetListData();
  frame();
  EXPECT_EQ(rows().size(), count);
}

TEST_F(Lists, KeepTheirPlace) {
  addRow();
  list->InitListData(20);
  frame();
  scrollBy(104 * 4);
  // 416 and 1 make 417. Four middles lie above that, and one line is added, so the rows begin at
  // 3.
  scrollBy(1);
  EXPECT_THAT(rows(), ElementsAre(Key(3), Key(4), Key(5), Key(6), Key(7), Key(8)));
  EXPECT_EQ(rows().at(3)->name(), "gift_003");

  // The same place after a change, unless that is gone.
  list->ResetListData();
  list->UpdateListData(19);
  frame();
  EXPECT_NEAR(list->ScrollPosition(), 417, 0.1f);
  EXPECT_EQ(rows().begin()->first, 3);
  list->UpdateListData(5);
  frame();
  // Five entries are 520 high, so the place 417 is gone and the end, 100, takes its stead.
  EXPECT_NEAR(list->ScrollPosition(), 5 * 104 - 420, 0.1f);
  EXPECT_EQ(rows().size(), 5);
  list->InitListData(5);
  frame();
  EXPECT_EQ(list->ScrollPosition(), 0);
  EXPECT_EQ(rows().at(0)->name(), "gift_000");
}

TEST_F(Lists, MixSeveralKindsOfRows) {
  addRow();
  addRow(icon, "icon_{0:D3}");
  // Even entries are of the kind added first, odd ones of the second, and each is named by its own
  // kind's pattern.
  list->KindOf = [](int index) { return index % 2; };
  list->InitListData(4);
  frame();
  EXPECT_EQ(rows().at(2)->name(), "gift_002");
  EXPECT_EQ(rows().at(3)->name(), "icon_003");
}

TEST_F(Lists, FollowTheFinger) {
  addRow();
  list->InitListData(40);
  client().drag("ui_gift_box(Clone)/list_scroll/scrollview", {0, 300});
  EXPECT_GT(list->ScrollPosition(), 250);
  // Entry 6 has no row at the top, where the rows are 0 to 5; at 250 they are 1 to 6.
  EXPECT_TRUE(rows().contains(6));
  const auto hidden = client().find("ui_gift_box(Clone)");
  hidden->setActive(false);
  // The new count is only noted while the screen is hidden, and must show in the first frame after
  // its return.
  list->InitListData(3);
  client().frames(3);
  hidden->setActive(true);
  frame();
  EXPECT_EQ(rows().size(), 3);
}
