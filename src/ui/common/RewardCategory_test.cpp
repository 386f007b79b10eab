/*
 * Checks icons, names and shortened lines of rewards against a few rows made up for it. The
 * fixture fills the tables before each test and takes them away after it, so no test sees the rows
 * of another. Kinds are written as plain numbers, which pins the values of the enum too.
 */
#include "ui/common/RewardCategory.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_EquipResSet.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/StringTable.h"

namespace {

struct Rewards : testing::Test {
  Rewards() {
    Log::setSink([](auto, auto) {});
    gdTable::CreateInstance();
    gdTable& tables = *gdTable::Instance();
    tables.Unit.AddParam({.unit_id = 1, .unit_res_id = 100, .name1 = "A", .name2 = "B"});
    tables.UnitResSet.AddParam({.unit_res_id = 100, .icon = 11});
    tables.SpCard.AddParam({.spcard_id = 1, .icon = 12, .name = "A", .name2 = "B"});
    // Its own icon 99 must not be shown: the expected 13 comes from the resource set that
    // avatar_res names.
    tables.Equip.AddParam({.equip_id = 1, .icon = 99, .avatar_res = 7, .name = "Sword"});
    tables.EquipResSet.AddParam({.equip_resource_set_id = 7, .icon = 13});
    tables.Item.AddParam({.item_id = 1, .icon = 14, .name = "Long name"});
    // In this order: the name of kind 8, the sign before a number and the mark of a cut name.
    for (auto& [id, text] : {std::pair{190, "Money"}, {581, "x"}, {582, "~"}})
      tables.String.AddParam({id, 0, text});
  }
  ~Rewards() {
    gdTable::DestroyInstance();
    Log::setSink(nullptr);
  }
};

TEST_F(Rewards, HaveAnIconAndAName) {
  const struct {
    int kind;
    unsigned key, icon;
    const char *first, *second, *both;
  } cases[] = {
      {1, 1, 11, "A", "B", "A B"},
      {4, 1, 12, "A", "B", "AB"},
      {5, 1, 13, "Sword", "Sword", "Sword"},
      {6, 65537, 14, "Long name", "Long name", "Long name"},  // keys have 16 bits
      {8, 5, 140002, "Money", "Money", "Money"},
      {9, 0, 140001, "", "", ""},
      {10, 0, 140003, "", "", ""},
      {11, 0, 140004, "", "", ""},
      {12, 1, 0, "", "", ""},
      {0, 1, 0, "", "", ""},
      {6, 2, 0, "", "", ""},
  };
  // Kinds 9 to 11 have icons but empty names, since their texts aren't in the table above.
  for (auto& [kind, key, icon, first, second, both] : cases) {
    EXPECT_EQ(RewardCategory::GetIconResourceId(kind, key), icon) << kind;
    EXPECT_EQ(RewardCategory::GetName(kind, key, 0), first) << kind;
    EXPECT_EQ(RewardCategory::GetName(kind, key, 1), second) << kind;
    EXPECT_EQ(RewardCategory::GetName(kind, key, -1), both) << kind;
  }
}

TEST_F(Rewards, SayHowManyInALineOfTheirOwn) {
  EXPECT_EQ(RewardCategory::GetNameAndNum(8, 0, 1500, 20), "Money1500D");
  // Fits exactly: 9 units of the name and 3 of "x30".
  EXPECT_EQ(RewardCategory::GetNameAndNum(6, 1, 30, 12), "Long namex30");
  EXPECT_EQ(RewardCategory::GetNameAndNum(6, 1, 30, 8), "Long~x30");
  // A character has no number, so both units go to "A B", one of them to the mark.
  EXPECT_EQ(RewardCategory::GetNameAndNum(1, 1, 30, 2), "A~");
  EXPECT_EQ(RewardCategory::GetNameAndNum(12, 1, 30, 2), "");
}

}  // namespace
