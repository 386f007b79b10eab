/*
 * Tests the small parts that lists and widgets are made of, each on its own: a pager, tabs, a
 * repeating button, pictures, an icon, a level gauge and labels for a record. A test clones a
 * layout through put or builds bare objects, drives the part by calls or by the client's touches,
 * and compares what it then shows. Where something slides, loads or counts, frames have to pass
 * before the comparison.
 */
#include "engine/ui/Sprite.h"
#include "tables/ids/eSoundSETable.h"
#include "ui/Scenes_test.h"
#include "ui/dialog/UIModalBackground.h"
#include "ui/list/UIPager.h"
#include "ui/list/UITabs.h"
#include "ui/list/ValueRows.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/ShowPicture.h"
#include "ui/widgets/UICommonButton_Repeat.h"
#include "ui/widgets/UIIconTemplete00Base.h"
#include "ui/widgets/UILevelGauge.h"

namespace {

using testing::ElementsAre;

// Parts of layouts in an otherwise empty scene.
struct Pieces : testing::Test, TestScenes {
  Pieces() {
    addView({.key = UIViewHolder::home}, {});
    start();
    client().frames(3);
  }
  Ref<SceneObject> put(const std::string& layout, Vec2 place = {}, Ref<SceneObject> below = {}) {
    const auto object =
        Resources::get().layout("UI/parts/" + layout)->clone(below ? below : UIModalBackground::Place());
    // Taps and drags find an object by this name, as in "arrows/btn_arrow_r".
    object->setName(layout);
    object->setPosition({place, 0});
    return object;
  }
};

}  // namespace

TEST_F(Pieces, PagerShowsWhereOneIs) {
  const auto pages = put("pages"), arrows = put("arrows"), marks = put("page_marks", {0, -230});
  put("button", {}, pages->find("grid"));
  const auto pager = pages->find("grid")->add<UIPager>();
  std::vector<int> told;
  pager->OnPage = [&](int page) { told.push_back(page); };
  const auto arrow = [&](const char* name) { return arrows->find(name)->add<UICommonButton>(); };
  pager->SetMarks({marks, arrow("btn_arrow_l"), arrow("btn_arrow_r")});
  // Draws the pager as text: an arrow for each active button, O for the marked page and o for the
  // others. Hidden marks are left out, so "< o O o >" means the middle one of three pages.
  const auto looks = [&] {
    std::string all = arrows->find("btn_arrow_l")->isActive() ? "< " : "";
    for (const auto& mark : marks->children())
      if (mark->isActive())
        all += mark->get<Sprite>()->spriteName() == "avatar_pagecontrol_focus" ? "O " : "o ";
    return all + (arrows->find("btn_arrow_r")->isActive() ? ">" : "");
  };
  const auto settle = [&] { client().frames(60); };

  pager->SetPages(3);
  settle();
  EXPECT_EQ(looks(), "O o o >");
  client().tap("arrows/btn_arrow_r");
  settle();
  EXPECT_EQ(looks(), "< o O o >");
  client().drag("pages/grid/button_01", {-500, 0});
  settle();
  EXPECT_EQ(looks(), "< o o O ");
  // 0 came from SetPages, 1 from the arrow and 2 from the drag.
  EXPECT_THAT(told, ElementsAre(0, 1, 2));

  pager->JumpTo(1);
  // No frames pass in between, so JumpTo has to put the page in its place within the call.
  EXPECT_EQ(pager->PageObject(1)->worldPosition().x, pages->worldPosition().x - pages->position().x);
  pager->SetPages(1);
  settle();
  EXPECT_EQ(looks(), "O ");
  pager->SetPages(0);
  settle();
  EXPECT_EQ(looks(), "");
  // JumpTo added the 1. The two calls of SetPages added a single 0 between them, so going to no
  // pages at all isn't told as a further page.
  EXPECT_THAT(told, ElementsAre(0, 1, 2, 1, 0));
}

TEST_F(Pieces, TabsShowOneOfTheirPages) {
  UITabs tabs;
  std::vector<UITabs::Tab> all;
  std::vector<int> told;
  for (int i = 0; i < 3; ++i) {
    const auto button = put("tab", {static_cast<float>(i) * 160, 0});
    button->setName("tab" + std::to_string(i));
    all.push_back({button->add<UICommonButton>(), SceneObject::create("page", button)});
  }
  tabs.Set(all, [&](int tab) { told.push_back(tab); });
  // Also checks for each tab that its checkmark and its page are on or off together.
  const auto shown = [&] {
    std::vector<bool> pages;
    for (const auto& [button, page] : all) {
      EXPECT_EQ(button->object()->find("checkmark")->isActive(), page->isActive());
      pages.push_back(page->isActive());
    }
    return pages;
  };
  // Set alone opens the first tab, and tells so: it is the 0 in the list below.
  EXPECT_THAT(shown(), ElementsAre(true, false, false));
  client().tap("tab2");
  EXPECT_THAT(shown(), ElementsAre(false, false, true));
  // A tap on the open tab changes nothing and isn't told, so 2 stands there once.
  client().tap("tab2");
  EXPECT_THAT(told, ElementsAre(0, 2));
}

TEST_F(Pieces, AHeldButtonRepeatsItsStep) {
  const auto button = put("button")->add<UICommonButton_Repeat>();
  int steps = 0, most = 100;
  // Switches the button off from within its own callback, which must end the repeating even while
  // the finger is down.
  button->SetCallback([&] {
    if (++steps == most) button->setEnabled(false);
  });
  client().tap("button");
  EXPECT_EQ(steps, 1);
  client().longTap("button", 1.05);  // half a second until it begins
  // The 0.55 seconds after the wait bring five steps, about a tenth of a second each.
  EXPECT_EQ(steps, 1 + 5);
  // After the finger is lifted no step may follow.
  client().frames(30);
  EXPECT_EQ(steps, 6);

  // Six steps are done, so the hold gets two more before the callback disables the button.
  most = 8;
  client().longTap("button", 2);
  EXPECT_EQ(steps, 8);
  EXPECT_EQ(button->button()->state(), ButtonState::Disabled);
}

TEST_F(Pieces, AWidgetShowsItsLastPicture) {
  addLayout(1, "icon_i00001");
  addLayout(2, "icon_i00002");
  const auto picture = SceneObject::create("icon")->add<Picture>();
  const auto settle = [&] { client().frames(10); };
  // No frame passes between the two calls, so the second request overtakes the first, and the
  // first must not replace it later.
  ShowPicture(picture, 1);
  ShowPicture(picture, 2);
  settle();
  EXPECT_EQ(picture->texture(), cmnUtilities::CreateResource(2));
  ShowPicture(picture, 1);
  // 0 means no picture. It has to win over the load of 1 that was just asked for.
  ShowPicture(picture, 0);
  settle();
  EXPECT_FALSE(picture->texture());
  // The last steps expect no value: a null picture, and one destroyed while its texture is being
  // fetched, only have to do no harm.
  ShowPicture(nullptr, 1);
  ShowPicture(picture, 1);
  picture->object()->destroy();
  settle();
}

TEST_F(Pieces, AnIconForgetsTheMarksOfTheLastThing) {
  const auto object = Resources::get().layout("UI/ui_icon_template_00")->clone(UIModalBackground::Place());
  const auto icon = object->add<UIIconTemplete00Base>();
  const auto shown = [&] {
    std::string names;
    for (const auto& child : object->children())
      if (child->isActive()) names += child->name() + " ";
    return names;
  };
  const std::string before = shown();
  // The worst case for Clear: every mark is on, and it has to get back to just those that the
  // layout shows.
  for (const auto& child : object->children()) child->setActive(true);
  icon->EquipCount(3);
  icon->Clear();
  EXPECT_EQ(shown(), before);
  // The mark comes back without the 3 from before, so Clear must have emptied the number too.
  icon->IsEquip(true);
  EXPECT_EQ(object->find("ic_equipment/num")->get<Label>()->text(), "");
}

TEST_F(Pieces, AGaugeCountsThroughLevels) {
  const auto object = SceneObject::create("lv");
  const auto value = SceneObject::create("value", object)->add<Label>();
  const auto bar = SceneObject::create("gage", object)->add<Slider>();
  const auto gauge = object->add<UILevelGauge>();
  // Level 7 needs 100 points and has 50, so the bar stands at 50 / 100 = 0.5. The list goes on
  // with the needs of levels 8 and 9.
  gauge->Show(7, 50, {100, 200, 400});
  EXPECT_EQ(value->text(), "7");
  EXPECT_EQ(bar->value(), 0.5f);
  // That leaves 350 - 50 - 200 = 100 of the 400 for level 9, and 100 / 400 = 0.25.
  gauge->StartCountUp(350, 1);  // 50 to fill this level, 200 for the next one
  client().frames(2);
  EXPECT_LT(bar->value(), 0.6f);
  client().until([&] { return !gauge->IsCountUp(); });
  EXPECT_EQ(value->text(), "9");
  EXPECT_EQ(bar->value(), 0.25f);
  EXPECT_TRUE(gauge->LvWasUp());

  gauge->Show(7, 50, {100, 200, 400});
  // 50 fill level 7 and the other 50 are a quarter of the 200 for level 8. SetFinalForm jumps
  // there without waiting for the count.
  gauge->StartCountUp(100, 1);
  client().frames(2);
  gauge->SetFinalForm();
  EXPECT_EQ(value->text(), "8");
  EXPECT_EQ(bar->value(), 0.25f);

  // The 50 points just fill level 98. A need of 0 marks the top level, whose bar is shown full.
  gauge->Show(98, 50, {100, 0});  // the next one is the highest
  gauge->StartCountUp(50, 1);
  gauge->SetFinalForm();
  EXPECT_EQ(value->text(), "99");
  EXPECT_EQ(bar->value(), 1);

  gauge->Show(99, 0, {});  // there is no higher one
  gauge->StartCountUp(100, 1);
  EXPECT_FALSE(gauge->IsCountUp());
  EXPECT_EQ(bar->value(), 1);
}

TEST_F(Pieces, LabelsShowARecord) {
  struct Status {
    std::string name;
    std::uint8_t level;
    int power;
  };
  // A row joins the name of a label to a member, with a format if it needs one, or to a function
  // of the record.
  static const ValueRows<Status> rows{{"name", &Status::name},
                                      {"lv", &Status::level},
                                      {"power", &Status::power, "{0:#,0}"},
                                      {"half", [](const Status& status) { return status.power / 2; }}};
  const auto part = SceneObject::create("part");
  const auto label = [&](const char* name) { return SceneObject::create(name, part)->add<Label>(); };
  const auto name = label("name"), lv = label("lv"), power = label("power"), half = label("half");
  // The first record is shown and the second is what it is compared with: power rose from 3000 to
  // 3400, the level fell from 13 to 12.
  rows.Show(part, {"ミント", 12, 3400}, {"ミント", 13, 3000});
  EXPECT_EQ(name->text(), "ミント");
  // The level is a std::uint8_t and must appear as a number, not as the character with that code.
  EXPECT_EQ(lv->text(), "12");
  EXPECT_EQ(power->text(), "3,400");
  EXPECT_EQ(half->text(), "1700");
  EXPECT_LT(power->gradientBottom.r, 0.1f);  // green
  EXPECT_GT(lv->gradientBottom.r, 0.9f);     // red

  static const ValueRows<Status> grown{{"name", &Status::name},
                                       {"lv", &Status::level},
                                       ValueRows<Status>::Row("power", &Status::power).reversed()};
  // Here the letters themselves are coloured, not their gradient. The name is the same in both
  // records and stays white.
  grown.ShowPowerup(part, {"ミント", 14, 3400}, {"ミント", 13, 3000});
  EXPECT_EQ(name->color(), Color(1, 1, 1, 1));
  EXPECT_LT(lv->color().r, 0.1f);     // blue
  EXPECT_LT(power->color().b, 0.3f);  // red: less of it is better
}
