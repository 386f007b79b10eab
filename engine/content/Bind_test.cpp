#include "engine/content/Bind.h"

#include "engine/content/Content_test.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// As the game's base of all parts does it.
struct Part : Component, Bound {
  void wake() override { bindAll(*this, bindings()); }
};

struct Row : Part {
  Ref<Label> text;
  const Bindings& bindings() const override {
    static const Bindings all{Bind::get("text", &Row::text)};
    return all;
  }
};

struct Menu : Part {
  Ref<SceneObject> place;
  Ref<Panel> panel;
  Ref<Row> row;
  std::array<Ref<Label>, 3> numbers;
  const Bindings& bindings() const override {
    static const Bindings all{
        Bind::get("a/place ", &Menu::place),
        Bind::get("", &Menu::panel),
        Bind::add("a", &Menu::row),
        Bind::get("num_{0:D2}", &Menu::numbers),
    };
    return all;
  }
};

struct Card : Part {
  Ref<SceneObject> window;
  Ref<Label> name, badge;
  const Bindings& bindings() const override {
    static const Bindings all{
        Bind::below("a",
                    {Bind::below("win", {Bind::get("", &Card::window), Bind::get("name", &Card::name)})}),
        Bind::get("badge", &Card::badge).optional()};
    return all;
  }
};

TEST_F(TestContent, BindingsShareTheirBeginningAndMayBeOptional) {
  write("UI/cards/card.xml",
        R"(<layout><object name="a"><object name="win"><label name="name"/></object></object></layout>)");
  const auto object = resources.layout("UI/card")->clone();
  const auto card = object->add<Card>();
  EXPECT_EQ(card->window, object->find("a/win"));
  EXPECT_TRUE(card->name);
  EXPECT_THAT(lines, testing::IsEmpty());
}

TEST_F(TestContent, BindingsFillThePartInTheCallThatAddsIt) {
  write("menu.xml", R"(<layout>
    <panel/>
    <object name="a"><object name="place "/><label name="text"/></object>
    <label name="num_00"/><panel name="num_01"/><label name="num_02"/>
  </layout>)");
  auto object = resources.layout("menu")->clone();
  auto menu = object->add<Menu>();
  EXPECT_EQ(menu->place, object->find("a/place "));
  EXPECT_EQ(menu->panel, object->get<Panel>());
  ASSERT_TRUE(menu->row);
  EXPECT_EQ(menu->row->text, object->find("a/text")->get<Label>());  // bound within the same call
  EXPECT_EQ(menu->numbers[2], object->find("num_02")->get<Label>());
  EXPECT_FALSE(menu->numbers[1]);

  // What is added to an inactive copy is bound when that is activated.
  auto hidden = resources.layout("menu")->clone({}, false);
  auto later = hidden->add<Menu>();
  EXPECT_FALSE(later->panel);
  hidden->setActive(true);
  EXPECT_TRUE(later->panel);

  // What was there is taken, and each part that lacks something says so.
  auto other = resources.layout("menu")->clone();
  auto row = other->find("a")->add<Row>();
  EXPECT_EQ(other->add<Menu>()->row, row);
  EXPECT_THAT(lines, AllOf(testing::SizeIs(3),
                           testing::Each(HasSubstr("Menu on \"menu(Clone)\" lacks Label at \"num_01\""))));
}

TEST_F(TestContent, CheckNamesAllThatLayoutsLack) {
  write("good.xml", R"(<layout><panel/><object name="a"><object name="place "/><label name="text"/></object>
    <label name="num_{nn}" repeat="3"/></layout>)");
  write(
      "bad.xml",
      R"(<layout><object name="a"><object name="place"/></object><label name="num_{nn}" repeat="1-2"/></layout>)");
  BindingCheck check;
  check.use<Menu>("good");
  EXPECT_THAT(check.problems(), testing::IsEmpty());
  check.use<Menu>("bad");
  check.use<Row>("none");
  EXPECT_THAT(check.problems(),
              ElementsAre(HasSubstr("SceneObject at \"a/place \""), HasSubstr("Panel at \"\""),
                          HasSubstr("Row on \"a\" lacks Label at \"text\""), HasSubstr("Label at \"num_00\""),
                          HasSubstr("none: there is no such layout")));
}

}  // namespace
