/*
 * Checks what the badge shows after each change of count and mark, reading it from the objects
 * that are visible in the scene. The steps of a test build on each other, since the button keeps
 * its state between them.
 */
#include "ui/widgets/UINoticeButton.h"

#include "engine/ui/Label.h"
#include "ui/Scenes_test.h"

namespace {

struct NoticeButton : testing::Test, TestScenes {
  Ref<UINoticeNormalButton> button;

  NoticeButton() {
    addLayout(Table::eM_Resource::ui_bagge_normal, "UI/ui_bagge_normal");
    addLayout(Table::eM_Resource::ui_bagge_menu, "UI/ui_bagge_menu");
    start().frames(5);
    button = make<UINoticeNormalButton>();
    button->MaxNumber = 99;
  }
  template <class Button>
  static Ref<Button> make() {
    const auto object = SceneObject::create("button");
    // The badge is hung under this child, so the button needs it before its first notice.
    SceneObject::create("pos_bagge", object);
    return object->add<Button>();
  }
  // "5", "99+", "!" or nothing.
  std::string badge() const {
    const auto pop = button->object()->find("pos_bagge/ui_bagge_normal(Clone)");
    // Hidden labels keep their text, so each part counts only while it is active.
    const auto number = pop->find("bagge_number/Label_number"), plus = pop->find("bagge_number/bagge_plus");
    return (pop->find("bagge")->isActiveInTree() ? "!" : "") +
           (number->isActiveInTree() ? number->get<Label>()->text() : "") +
           (plus->isActiveInTree() ? "+" : "");
  }
};

}  // namespace

TEST_F(NoticeButton, ShowsACountOrTheMark) {
  const auto count = [this](int number) {
    button->SetNoticeCount(number);
    return badge();
  };
  const auto mark = [this](bool on) {
    button->SetNoticeExclamationMark(on);
    return badge();
  };
  EXPECT_EQ(badge(), "");
  EXPECT_EQ(count(5), "5");
  EXPECT_EQ(count(120), "99+");
  // Less than nothing is treated like 0.
  EXPECT_EQ(count(-3), "");
  EXPECT_EQ(count(3), "3");
  EXPECT_EQ(mark(true), "!");
  // The 3 set before the mark has been kept underneath.
  EXPECT_EQ(mark(false), "3");
  EXPECT_EQ(mark(true), "!");
  // A new count takes the mark away without its being switched off.
  EXPECT_EQ(count(4), "4");
}

TEST_F(NoticeButton, OfAMenuShowsOnlyTheMark) {
  const auto menu = make<UINoticeMenuButton>();
  const auto isMarked = [&] {
    return menu->object()->find("pos_bagge/ui_bagge_menu(Clone)/bagge")->isActiveInTree();
  };
  // This makes and shows the badge, yet the mark on it must stay off.
  menu->SetNoticeCount(5);
  EXPECT_FALSE(isMarked());
  menu->SetNoticeExclamationMark(true);
  EXPECT_TRUE(isMarked());
  menu->SetNoticeCount(5);
  EXPECT_FALSE(isMarked());
  menu->SetNoticeDepth(52);
  EXPECT_EQ(menu->NoticeDepth(), 52);
}
