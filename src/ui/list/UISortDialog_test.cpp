/*
 * Runs the sort dialog and SortValues on a test scene with a small filter table. The fixture adds
 * five rarities and two specials and starts the client; the tests then open dialogs on `values`,
 * tap through the layouts by path and let frames pass so that a dialog can open, turn its pages or
 * close. Other tests work on `values` alone and check filtering and sorting without opening
 * anything.
 */
#include "ui/list/UISortDialog.h"

#include "tables/ids/Values.h"
#include "ui/Scenes_test.h"
#include "ui/view/UIViewHolder.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Type = Table::eM_FilterFilterType;

struct Sorting : testing::Test, TestScenes {
  static constexpr std::uint32_t dialog = 1;
  static constexpr const char* path = "DialogHolder/…/";
  SortValues values{1};

  // Rarities 1 to 5, numbered 11 to 15; two specials, one of which is offered no longer.
  Sorting() {
    addLayout(dialog, "UI/ui_unit_sort");
    for (int rarity = 1; rarity <= 5; ++rarity) add(10 + rarity, Type::eUnitRare, rarity);
    add(21, Type::ePassiveSkill, 1);
    // Its period ended in 2020, so it gets no switch.
    add(22, Type::ePassiveSkill, 0, "2020-01-02 00:00:00");
    addView({.key = UIViewHolder::home}, {});
    start();
    client().frames(3);
  }
  static constexpr const char* far = "2099-01-01 00:00:00";
  void add(int id, int type, int value, const std::string& end = far, std::uint32_t resource = 0) {
    Table::M_FilterRow row;
    row.filter_id = static_cast<std::uint16_t>(id);
    row.type = static_cast<std::uint8_t>(type);
    row.filter = static_cast<std::uint32_t>(value);
    // Higher ids sort first: 15 gets 85 and 11 gets 89, so the rarities are shown from 5 down to
    // 1.
    row.sort_no = static_cast<std::uint16_t>(100 - id);
    row.disp_text.assign(std::to_string(value));
    row.sprite = "btn_blue";
    row.resource = resource;
    row.op_date = *Table::Date::parse("2020-01-01 00:00:00");
    row.ed_date = *Table::Date::parse(end);
    tables().Filter.AddParam(row);
  }
  std::vector<std::uint32_t> raritiesThatPass() const {
    std::vector<std::uint32_t> passing;
    // Goes one past the rarities in the table, so 6 stands for a value that has no row.
    for (std::uint32_t rarity = 1; rarity <= 6; ++rarity)
      if (values.CheckFilter(Type::eUnitRare, rarity)) passing.push_back(rarity);
    return passing;
  }
};

}  // namespace

TEST_F(Sorting, FiltersByTheSwitchesThatDiffer) {
  EXPECT_EQ(raritiesThatPass().size(), 6);
  EXPECT_FALSE(values.IsFiltered());
  values.values = {{11, true}};
  EXPECT_EQ(raritiesThatPass().size(), 6);  // a single switch never filters
  // Rarity 2 fails, as its switch 12 is off while others are on; 4 and 5 have rows but no entry
  // here, 6 has neither.
  values.values = {{11, true}, {12, false}, {13, true}};
  EXPECT_THAT(raritiesThatPass(), ElementsAre(1, 3, 4, 5, 6));  // what has no switch passes
  // Both switches agree, so nothing is held back, yet IsFiltered is true while they are on.
  values.values = {{11, true}, {12, true}};
  EXPECT_EQ(raritiesThatPass().size(), 6);
  EXPECT_TRUE(values.IsFiltered());

  // Without the expired 22 only 21 is left, and one switch that is off holds nothing back.
  values.values = {{21, false}, {22, true}};  // that one is over
  EXPECT_TRUE(values.CheckFilter(Type::ePassiveSkill, 1));
  EXPECT_FALSE(values.IsFiltered());
}

TEST_F(Sorting, FindsWhatItNeedsInItsLayouts) {
  BindingCheck check;
  for (const char* layout : {"UI/ui_unit_sort", "UI/ui_aura_block_sort"}) check.use<UISortDialog>(layout);
  EXPECT_THAT(check.problems(), IsEmpty());
}

TEST_F(Sorting, HasItsSwitchesOnPages) {
  addLayout(2, "UI/ui_aura_block_sort");
  const auto opened = UISortDialog::Open(2, values,
                                         {{"scrollview/grid/select_00/sort_00", Type::eUnitRare},
                                          {"scrollview/grid/select_01/sort_01", Type::ePassiveSkill}},
                                         {});
  const std::string second = path + std::string("select_01/sort_01/switches/btn06_s_00");
  client().frames(30);
  // The second group lies on the next page, so a tap can't reach it until the arrow has turned the
  // page.
  EXPECT_FALSE(client().reaches(second));
  client().tap(path + std::string("btn_step_arrow_r"));
  client().frames(60);
  client().tap(second);
  EXPECT_TRUE(opened->Switches(Type::ePassiveSkill)[0].toggle->value());
}

// The group has three switches; rows may bring their own.
TEST_F(Sorting, TakesSwitchesWhereThereAre) {
  const auto switchesOf = [&](const std::vector<UISortDialog::Group>& groups) {
    const auto opened = UISortDialog::Open(dialog, values, groups, {});
    std::vector<std::size_t> counts;
    for (const auto& group : groups)
      counts.push_back(opened->object()->find(group.path)->get<SortFilter>()->GetValues().size());
    return counts;
  };
  const UISortDialog::Group small{"select_01/sort_03", Type::eUnitRare},
      large{"select_01/sort_00", Type::eUnitRare};
  // Both have the same type, so the five rarities are shared in the order of the groups: three
  // fill sort_03, two are left for sort_00.
  EXPECT_THAT(switchesOf({small, large}), ElementsAre(3, 2));
  addLayout(2, "UI/parts/switch");
  // The same ids replace the former rows, so there are still five; with a switch layout of their
  // own they all fit into the first group.
  for (int rarity = 1; rarity <= 5; ++rarity) add(10 + rarity, Type::eUnitRare, rarity, far, 2);
  EXPECT_THAT(switchesOf({small, large}), ElementsAre(5, 0));
}

TEST_F(Sorting, OrdersEqualThingsAsTheListWants) {
  const auto sorted = [&](bool isAsc, auto... equal) {
    std::vector<std::string> names{"b1", "a1", "b2", "a2"};
    values.isAsc = isAsc;
    // Compares the first letter only, so b1 and b2 are equal, as are a1 and a2.
    values.Sort(
        names, [](const std::string& name) { return name[0]; }, equal...);
    return names;
  };
  EXPECT_THAT(sorted(true), ElementsAre("a1", "a2", "b1", "b2"));
  // Descending mirrors the ascending result, equal names included; with Kept those stay as they
  // came.
  EXPECT_THAT(sorted(false), ElementsAre("b2", "b1", "a2", "a1"));
  EXPECT_THAT(sorted(false, SortValues::Equal::Kept), ElementsAre("b1", "b2", "a1", "a2"));
}

TEST_F(Sorting, OrdersNamesAsADictionaryDoes) {
  const std::vector<std::string> order{"1",      "a",    "Ｂ",   "c",      "アルファ", "がく",
                                       "カモメ", "かん", "ガン", "コイン", "コーヒー", "ビー",
                                       "ひびき", "わ",   "愛",   "一番",   "灯",       "龜"};
  std::vector<std::string> names = order;
  // Brings the names out of the expected order first, since sorting by bytes puts some of them
  // elsewhere.
  std::ranges::sort(names);
  for (const bool isAsc : {true, false}) {
    values.isAsc = isAsc;
    values.Sort(names, std::identity());
    if (!isAsc) std::ranges::reverse(names);
    EXPECT_EQ(names, order);
  }
}

TEST_F(Sorting, ChangesWithOkOnly) {
  int changes = 0;
  values.values[11] = true;
  const auto open = [&] {
    const auto opened = UISortDialog::Open(
        dialog, values, {{"select_01/sort_00", Type::eUnitRare}, {"select_01/sort_03", Type::ePassiveSkill}},
        [&] { ++changes; });
    client().frames(30);
    return opened;
  };
  const auto tap = [&](const std::string& name) { client().tap(path + name); };
  const auto shown = [](const Ref<UISortDialog>& opened) {
    std::string all;
    for (const auto& [row, toggle] : opened->Switches(Type::eUnitRare))
      all += std::to_string(row->filter) + (toggle->value() ? "+ " : " ");
    return all;
  };
  auto opened = open();
  EXPECT_EQ(shown(opened), "5 4 3 2 1+ ");  // in the table's own order
  EXPECT_FALSE(opened->object()->find("select_01/sort_00/switches/btn06_s_06")->isActive());
  // The third switch is rarity 3, id 13.
  tap("select_01/sort_00/switches/btn06_s_02");
  tap("btn01_s_01");
  tap("btn_close_anchor/btn_close");
  client().until([&] { return !opened; });
  // Closing without OK drops the copy: no callback, and the order in values stays.
  EXPECT_EQ(changes, 0);
  EXPECT_FALSE(values.isAsc);

  opened = open();
  EXPECT_EQ(shown(opened), "5 4 3 2 1+ ");
  tap("select_01/sort_00/switches/btn06_s_02");
  tap("btn01_s_01");
  opened->object()->find("btn_pull_00")->get<PopupList>()->setPosition(3);
  tap("btn_dialog_r");
  client().until([&] { return !opened; });
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(values.isAsc);
  EXPECT_EQ(values.sortType, 3);
  // 11 was on from the start and 13 was tapped; 2, 4 and 5 are off, and 6 has no switch.
  EXPECT_THAT(raritiesThatPass(), ElementsAre(1, 3, 6));

  opened = open();
  tap("btn_dialog_l");
  EXPECT_EQ(shown(opened), "5 4 3 2 1 ");
  tap("btn_dialog_r");
  client().until([&] { return !opened; });
  // Reset also set the key back from 3 to 1.
  EXPECT_EQ(values.sortType, 1);
  EXPECT_FALSE(values.IsFiltered());
}
