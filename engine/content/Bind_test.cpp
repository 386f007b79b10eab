/*
 * Tries bindings on layouts written to a temporary folder: members below other members, heirs that
 * move them, arrays, and parts that add parts. Adding a part to an active object wakes it, which
 * calls bindAll(), so the members can be examined right after add(). What is lacking is read from
 * the logged lines, or from the problems of a BindingCheck, which needs no copy of the layout.
 */
#include "engine/content/Bind.h"

#include "engine/content/Content_test.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// As the game's base of all parts does it.
struct Part : Bound {
  // Binding happens here and not in the constructor, since only by now does the part stand on an
  // object.
  void wake() override { bindAll(); }
};

struct Row : Part {
  Get<Label> text{this, "text"};
};

struct Menu : Part {
  // The space at the end belongs to the name; the layout "bad" below has the object without it,
  // and that counts as missing.
  Get<SceneObject> place{this, "a/place "};
  Get<Panel> panel{this, ""};
  Add<Row> row{this, "a"};
  // Two digits each: num_00, num_01 and num_02.
  Get<Label, 3> numbers{this, "num_{0:D2}"};
};

struct Card : Part {
  Get<SceneObject> window{this, "a/win"};
  Get<Label> name{window, "name"};
  Get<Label> badge{this, "badge", ifThere};
};

// Its layout names the same things otherwise.
struct Poster : Card {
  Get<SceneObject, 2> corners{this, "corner_{0}"};
  // Goes by pairs: notes[0] is corner_0/note_0 and notes[1] is corner_1/note_1.
  Get<Label, 2> notes{corners, "note_{0}"};
  // Not bound until the constructor does it, and so the last in the list.
  Get<Label> price;

  Poster() {
    // name is bound below window, not to a fixed path, so it moves along to sheet/name.
    window.bind(this, "sheet");
    // A single member below an array is looked up with element 0, hence at corner_0/price.
    price.bind(corners, "price");
  }
};

TEST_F(TestContent, MembersStandBelowOthersAndMayBeAbsent) {
  write("UI/cards/card.xml",
        R"(<layout><object name="a"><object name="win"><label name="name"/></object></object></layout>)");
  const auto object = resources.layout("UI/card")->clone();
  const auto card = object->add<Card>();
  EXPECT_EQ(card->window, object->find("a/win"));
  EXPECT_TRUE(card->name);
  // The layout has no badge either, but ifThere keeps that out of the log.
  EXPECT_THAT(lines, testing::IsEmpty());
}

TEST_F(TestContent, AnHeirPutsTheMembersOfItsBaseElsewhere) {
  write("poster.xml", R"(<layout>
    <object name="sheet"><label name="name"/></object>
    <object name="corner_0"><label name="note_0"/><label name="price"/></object>
    <object name="corner_1"/>
  </layout>)");
  const auto object = resources.layout("poster")->clone();
  const auto poster = object->add<Poster>();
  EXPECT_EQ(poster->name, object->find("sheet/name")->get<Label>());
  EXPECT_EQ(poster->notes[0], object->find("corner_0/note_0")->get<Label>());
  EXPECT_EQ(poster->price, object->find("corner_0/price")->get<Label>());
  // corner_1 exists but is empty, so only notes[1] is lacking. The badge, inherited with ifThere,
  // is silent here too.
  EXPECT_THAT(lines,
              ElementsAre(HasSubstr("Poster on \"poster(Clone)\" lacks Label at \"corner_1/note_1\"")));
}

TEST_F(TestContent, MembersAreFilledInTheCallThatAddsTheirPart) {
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
  // There is an object num_01, but it carries a Panel and no Label, so the element stays empty
  // while the ones around it are filled.
  EXPECT_FALSE(menu->numbers[1]);

  // What is added to an inactive copy is bound when that is activated.
  auto hidden = resources.layout("menu")->clone({}, false);
  auto later = hidden->add<Menu>();
  // No wake() has come yet, so nothing is bound.
  EXPECT_FALSE(later->panel);
  hidden->setActive(true);
  EXPECT_TRUE(later->panel);

  // What was there is taken, and each part that lacks something says so.
  auto other = resources.layout("menu")->clone();
  auto row = other->find("a")->add<Row>();
  // Add takes the Row that already stands on "a" instead of making a second.
  EXPECT_EQ(other->add<Menu>()->row, row);
  // Three menus were bound, and each logs its one lack: the first, the one activated later and
  // this one.
  EXPECT_THAT(lines, AllOf(testing::SizeIs(3),
                           testing::Each(HasSubstr("Menu on \"menu(Clone)\" lacks Label at \"num_01\""))));
}

TEST_F(TestContent, CheckNamesAllThatLayoutsLack) {
  write("good.xml", R"(<layout><panel/><object name="a"><object name="place "/><label name="text"/></object>
    <label name="num_{nn}" repeat="3"/></layout>)");
  // Here repeat covers 1 and 2 only, so num_00 is the one number that is lacking.
  write(
      "bad.xml",
      R"(<layout><object name="a"><object name="place"/></object><label name="num_{nn}" repeat="1-2"/></layout>)");
  BindingCheck check;
  check.use<Menu>("good");
  EXPECT_THAT(check.problems(), testing::IsEmpty());
  check.use<Menu>("bad");
  check.use<Row>("none");
  // In the order of Menu's members. The lack of Row stands between those of Menu, as the check
  // goes down into an added part when it reaches that member.
  EXPECT_THAT(check.problems(),
              ElementsAre(HasSubstr("SceneObject at \"a/place \""), HasSubstr("Panel at \"\""),
                          HasSubstr("Row on \"a\" lacks Label at \"text\""), HasSubstr("Label at \"num_00\""),
                          HasSubstr("none: there is no such layout")));
}

}  // namespace
