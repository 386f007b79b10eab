/*
 * Packs small tables written in the tests and checks either the rows that gdTable then loads or
 * the exact mistakes. PackTest::pack does the whole way from text to bytes inside the folder of a
 * test device, and the hook set by the fixture makes gdTable read from that same folder. Two tests
 * need no packing: one loads the game's own packed tables and saves them again, the other checks
 * the numbers that resource names turn into.
 */
#include "tools/pack/tables/Tables.h"

#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "app/Folders.h"
#include "engine/base/Files.h"
#include "tables/ResourceId.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Lv.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_SkillBlockShape.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/StringTable.h"
#include "tools/pack/Packing.h"

using testing::ElementsAre;

namespace {

struct PackTest : testing::Test {
  // Every test gets a new fixture, so this also undoes the other hook that
  // TheGamesOwnTablesAreWhole sets.
  PackTest() {
    gdTable::BuiltIn = [this](const std::string& path) { return readBytes(device.path(path)); };
  }

  // What is wrong with these rows of one table.
  std::vector<std::string> pack(const std::string& table, const std::string& rows) {
    // Only the content of an earlier call goes away, so each call sees a single table file. All
    // other tables are packed without rows.
    std::filesystem::remove_all(device.path("content"));
    createFolders(device.path("content/tables"));
    writeFile(device.path("content/tables/" + table + ".txt"), rows);
    pack::Packing packing({device.path("content"), "."});
    packing.list("tables", "tools/pack/tables", listTables);
    // Nothing is written when a run fails; RefusesWhatCannotBeRight relies on that at its end.
    if (packing.run()) packing.write(device.path(""));
    // Cuts off the device's folder, which differs from the paths in the expectations, and leaves
    // "M_Item.txt:2: ...".
    for (std::string& line : packing.mistakes) line.erase(0, device.path("content/tables/").size());
    return packing.mistakes;
  }

  TestDevice device;
};

// Covers the ways to write a row: a mark and a comment at the start, defaults in the line of
// names, cells left out at the end, a range of keys, and a block with + that adds columns to rows
// above in any order.
TEST_F(PackTest, ReadsRowsAsPeopleWriteThem) {
  ASSERT_THAT(pack("M_Item",
                   "\uFEFF"
                   R"(# Nobody reads this.
item_id | name       | category | sort_no = 10 * item_id | description | use_op_date = 2026-01-01 00:00:00 | use_ed_date = {use_op_date}
1       | ダイヤ, 星  | eCat04   | 光る。\nとても。
2       | a \| b
3..5    | {item_id}{0}

+ item_id | param
5         | 7 + item_id
2         | 2 ^ 3 - 6 / (1 + 1)
)"),
              ElementsAre());
  gdTable tables;
  tables.CreateRegident();
  // Rows 1 and 2 and the three of 3..5. The block with + adds none.
  ASSERT_EQ(tables.Item.Count(), 5);
  // A plain comma in this text becomes a full-width one; the space after it stays.
  EXPECT_EQ(tables.Item.Item(1)->name, "ダイヤ， 星");
  EXPECT_EQ(tables.Item.Item(1)->description, "光る。\nとても。");
  EXPECT_EQ(tables.Item.Item(1)->category, 4);
  EXPECT_EQ(tables.Item.Item(2)->name, "a | b");
  // The sign ^ is a power and binds before the minus: 8 - 6 / 2 = 5.
  EXPECT_EQ(tables.Item.Item(2)->param, 5u);
  // Only names of columns are replaced. {0} is left for the game to fill in.
  EXPECT_EQ(tables.Item.Item(4)->name, "4{0}");
  // Nobody wrote this cell, so the default from the line of names is worked out for the row: 10 *
  // 4.
  EXPECT_EQ(tables.Item.Item(4)->sort_no, 40);
  // The key can be used in a later block too: 7 + 5.
  EXPECT_EQ(tables.Item.Item(5)->param, 12u);
}

TEST_F(PackTest, MakesRowsByRule) {
  ASSERT_THAT(pack("M_Lv",
                   "lv_id | total_exp          | need_exp\n"
                   "1..3  | 10 * (lv_id - 1)^2 | total_exp - last.total_exp\n"
                   "7..8  | 0b101              | total_exp - last.total_exp"),
              ElementsAre());
  gdTable tables;
  tables.CreateRegident();
  std::vector<std::uint32_t> needed;
  for (auto& row : tables.Lv) needed.push_back(row.need_exp);
  // Levels 1 to 3 have totals of 0, 10 and 40, which makes steps of 0, 10 and 30. The range 7..8
  // starts afresh, with last counting as 0 in its first row: 5 - 0 = 5 and not 5 - 40. Then 5 - 5
  // = 0.
  EXPECT_THAT(needed, ElementsAre(0, 10, 30, 5, 0));

  ASSERT_THAT(pack("M_Resource",
                   "resource_id | path = a/{resource_id}.png\n"
                   "cmd_c00900_1..cmd_c01000_1 step 100\n"
                   "ui_list_00\n"
                   "ui_list_0*"),
              ElementsAre());
  tables.CreateRegident();
  // The range with step 100 gives two rows. The star stands for the ten digits, and ui_list_00,
  // which also has a line of its own above, is counted once and is no mistake.
  EXPECT_EQ(tables.Resource.Count(), 2 + 10);
  // The key is stored as a number, but {resource_id} puts in the name as it was written or made by
  // the rule.
  EXPECT_EQ(tables.Resource.Item(1010003)->path, "a/cmd_c01000_1.png");
  EXPECT_EQ(tables.Resource.Item(40042)->path, "a/ui_list_09.png");
}

// Each case has to give exactly one mistake, so this also shows that a mistake brings no others
// after it: a wrong line of names silences the two rows below it. 1 / 0 isn't refused as a
// formula, but its result, inf, fails the range of the column.
TEST_F(PackTest, RefusesWhatCannotBeRight) {
  const struct {
    const char *table, *rows, *mistake;
  } cases[] = {
      {"M_Item", "item_id | prise\n1 | 2", "M_Item.txt:1: there is no column prise"},
      {"M_Item", "item | param\n1 | 2\n3 | 4",
       "M_Item.txt:1: above it has to stand a line of names, which begins with item_id"},
      {"M_Item", "item_id | name\n1 | \x82\xA0", "M_Item.txt:2: this is not UTF-8"},
      {"M_Item", "item_id\n7\n8\n7", "M_Item.txt:4: item_id 7 stands twice"},
      {"M_Item", "item_id\n7\n+ item_id | param\n8 | 1", "M_Item.txt:4: item_id 8 doesn't stand above"},
      {"M_Item", "item_id | param\n7 | 1\n+ item_id | param\n7 | 1", "M_Item.txt:4: param stands twice"},
      {"M_Item", "item_id\n1 | 2", "M_Item.txt:2: there are 2 cells for 1 names"},
      {"M_Item", "item_id | category\n1 | 256", "M_Item.txt:2: category: 256 is not from 0 to 255"},
      {"M_Item", "item_id | category\n1 | 1 / 0", "M_Item.txt:2: category: inf is not from 0 to 255"},
      {"M_Item", "item_id | category\n1 | eCat99",
       "M_Item.txt:2: category: nobody knows \"eCat99\"; src/tables/ids/ has the names"},
      {"M_Item", "item_id | param\n1..2 | last.parm",
       "M_Item.txt:2: param: nobody knows \"last.parm\"; src/tables/ids/ has the names"},
      {"M_Item", "item_id | param | sort_no = param\n1",
       "M_Item.txt:2: sort_no: param is empty, or doesn't stand to the left"},
      {"M_Item", "item_id | name\n1 | {itme_id}",
       "M_Item.txt:2: name: nothing stands to the left for {itme_id}"},
      {"M_Item", "item_id | use_op_date\n1 | 2026-01-01 00:00:00",
       "M_Item.txt:2: use_ed_date: a date is missing"},
      {"M_Item", "item_id | icon\n1 | ui_home",
       "M_Item.txt:2: icon: there is no M_Resource.resource_id ui_home"},
      {"M_Item", "item_id | name\n1 | {0:#,0}", "M_Item.txt:2: name: no comma can stand here"},
      {"M_Item", "item_id | name\n1 | http://a/{0:#,0}", "M_Item.txt:2: name: no comma can stand here"},
      {"M_Item", "item_id | use_op_date\n1 | 2026-02-30 00:00:00",
       "M_Item.txt:2: use_op_date: 2026-02-30 00:00:00 is no date"},
      {"M_Resource", "resource_id | path\n1 | a,b", "M_Resource.txt:2: path: no comma can stand here"},
      {"M_Code", "code_id | mate_type3 | mate_id3\n1 | Item | 5",
       "M_Code.txt:2: mate_id3: there is no M_Item.item_id 5"},
      {"M_SkillTarget", "id | tgt_team\n1 | 33",
       "M_SkillTarget.txt:2: tgt_team: battles have no rule for 33"},
      {"M_SkillTarget", "id | tgt_type2\n1 | eSkillTarget_Reserved1",
       "M_SkillTarget.txt:2: tgt_type2: battles have no rule for eSkillTarget_Reserved1"},
      {"M_EffectContent", "id | effect_type\n1 | eEffectID_None",
       "M_EffectContent.txt:2: effect_type: battles have no rule for eEffectID_None"},
      {"M_Itme", "", "M_Itme.txt: there is no such table"},
  };
  for (auto& [table, rows, mistake] : cases) EXPECT_THAT(pack(table, rows), ElementsAre(mistake));
  // The device is the same for all cases, so this holds for every one of them.
  EXPECT_FALSE(std::filesystem::exists(device.path("Table")));
}

TEST_F(PackTest, TheGamesOwnTablesAreWhole) {
  // Replaces the fixture's hook, so that the tables come from the game's packed folder and not
  // from the empty device.
  gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  gdTable tables;
  tables.CreateRegident();
  for (const auto& [property, type, table] : tables.All()) {
    // Loading and saving have to give back the same bytes, so nothing in a packed file may get
    // lost or change on the way through the rows.
    EXPECT_EQ(table.SaveBinary(), *gdTable::BuiltIn(gdTable::GetPath(type, true))) << type;
    EXPECT_FALSE(table.IsReadFailure()) << type;
  }
  // Rows that the code looks for.
  for (int currency : {1, 2, 3, 4}) EXPECT_TRUE(tables.Item.Item(currency));
  for (int special : {1, 2, 3, 4}) EXPECT_EQ(tables.MissionArea.Item(special)->type, 2);
  // The key and the column lv have to agree, and no level from 1 to 99 may be missing.
  for (int level = 1; level <= 99; ++level) EXPECT_EQ(tables.Lv.Item(level)->lv, level);
  EXPECT_TRUE(tables.Equip.Item(1));
  for (const auto& unit : tables.Unit)
    EXPECT_TRUE(unit.lv_type && unit.hp) << unit.unit_id << " doesn't stand on every sheet";
}

// The number is worked out from the name alone: icon_c00100 gives 1000000 + 100 * 10, and
// model_c05500_2 gives 1000000 + 5500 * 10 + 6. The last digit keeps pictures of the same creature
// apart, as with icon_e10148 and parts_10148. A name that fits no pattern gives 0, also when it is
// only nearly right, such as icon_c100 with too few digits.
TEST(resourceId, FollowsFromTheName) {
  const struct {
    const char* name;
    std::uint32_t id;
  } cases[] = {{"ui_home", 40000},
               {"icon_c00100", 1001000},
               {"model_c05500_2", 1055006},
               {"icon_e10000", 162000},
               {"icon_e10148", 2101480},
               {"parts_10148", 2101481},
               {"icon_e40048", 2440048},
               {"parts_80063", 180063},
               {"card_s1071", 5121071},
               {"ef_ch0001", 7000001},
               {"sound_ac9999_awb", 8099991},
               {"icon_i40094", 144094},
               {"bare_99_l0", 159910},
               {"main_026_bbq", 1028},
               {"ui_zindu_anim_6", 40269},
               {"icon_c100", 0},
               {"icon_c00100_0", 0},
               {"nothing", 0},
               {"", 0}};
  for (auto& [name, id] : cases) EXPECT_EQ(Table::resourceId(name), id) << name;
  // Each run of # takes the next number, filled up with zeros to its length, so this is
  // model_c05500_2 from the list above.
  EXPECT_EQ(Table::resourceId("model_c#####_#", 5500, 2), 1055006u);
}

}  // namespace
