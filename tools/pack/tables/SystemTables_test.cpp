/*
 * Loads the packed tables once and checks across them what a single table can't show: that ids
 * have rows, that texts keep their placeholders, and that missions, screens and tutorial steps fit
 * together. The suite's setup fills the one gdTable instance and its teardown destroys it. In
 * between the tests only read it, so they can run in any order. Most expectations print the row's
 * key, name or id, because one loop goes over many rows.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eDialogDataTable.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/ids/eMasterInfoTable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/ids/eStringTable.h"
#include "tables/ids/eViewSettingsTable.h"
#include "tables/ids/eWebViewTable.h"
#include "tables/rows/DialogDataTable.h"
#include "tables/rows/DialogInputTable.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionEnemy.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/MasterInfoTable.h"
#include "tables/rows/StatusCodeTable.h"
#include "tables/rows/StringTable.h"
#include "tables/rows/TutorialFlowTable.h"
#include "tables/rows/ViewResourceTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "tables/rows/WebViewTable.h"

using namespace Table;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty,
    testing::Not;

namespace {

// The rows in content/tables on which the system itself runs, against what the code expects of them.
struct SystemTables : testing::Test {
  static void SetUpTestSuite() {
    // The hook has to be set before CreateRegident, which loads the tables through it. It is
    // static and outlives this suite, so it is cleared again as soon as the tables are loaded.
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    gdTable::CreateInstance();
    tables().CreateRegident();
    gdTable::BuiltIn = nullptr;
  }
  static void TearDownTestSuite() { gdTable::DestroyInstance(); }
  static gdTable& tables() { return *gdTable::Instance(); }
};

// Gives the names in the order of the list, which lets a caller expect known gaps with
// ElementsAre. An entry may hold more after its name, so it is cut at the first space; without a
// space, find gives npos and the whole entry is the name.
template <class Rows>
std::vector<std::string> idsWithoutRow(std::string_view names, const Rows& table) {
  std::vector<std::string> missing;
  for (const std::string& id : split(names, ", "))
    if (const auto name = id.substr(0, id.find(' ')); !table.Item(*valueOf(names, name)))
      missing.push_back(name);
  return missing;
}

TEST_F(SystemTables, HaveARowForEveryIdInTheCode) {
  EXPECT_THAT(idsWithoutRow(eStringTable::names, tables().String), IsEmpty());
  EXPECT_THAT(idsWithoutRow(eDialogDataTable::names, tables().DialogData), IsEmpty());
  EXPECT_THAT(idsWithoutRow(eDialogInputTable::names, tables().DialogInput), IsEmpty());
  EXPECT_THAT(idsWithoutRow(eStatusCodeTable::names, tables().StatusCode), IsEmpty());
  EXPECT_THAT(idsWithoutRow(eMasterInfoTable::names, tables().MasterInfo), IsEmpty());
  EXPECT_THAT(idsWithoutRow(eWebViewTable::names, tables().WebView), IsEmpty());
  // Nothing shows these two; without a row nobody gets there.
  EXPECT_THAT(idsWithoutRow(eViewSettingsTable::names, tables().ViewSettings),
              ElementsAre("UIGvGResultAvatarView", "UIShopDiaBuy"));
}

// Only the labels that the mode puts on buttons. For any other mode the list is empty, so the
// check for empty labels passes whatever the label columns hold.
std::vector<std::string> labelsOf(const DialogDataTableRow& row) {
  if (row.mode == eDialogDataTableButtonMode::BUTTON_1) return {row.center_label};
  if (row.mode == eDialogDataTableButtonMode::BUTTON_2) return {row.left_label, row.right_label};
  return {};
}

TEST_F(SystemTables, DialogsSayWhatTheyAskAndWhatTheirButtonsDo) {
  for (const auto& row : tables().DialogData) {
    EXPECT_NE(row.text, "") << row.key;
    // This fails both ways: for a caption that is switched off but written, and for one that is
    // switched on but empty.
    EXPECT_EQ(row.caption.empty(), row.display_caption == eDialogDataTableCaptionState::OFF) << row.key;
    EXPECT_THAT(labelsOf(row), Not(Contains(""))) << row.key;
  }
}

// How many values the code puts into which texts and dialogs. Not all have to be shown, but a text that has
// lost one was mostly written by mistake.
TEST_F(SystemTables, TextsShowTheValuesOfTheCode) {
  const struct {
    int values;
    std::vector<int> strings, dialogs;
  } cases[] = {
      {1,
       {237, 258, 264, 286, 513, 515, 516, 517, 518, 519, 544,
        551, 660, 661, 668, 680, 723, 724, 795, 797, 798},
       {6,   10,  36,  48,  49,  50,  51,  52,  53,  55,  56,  58,  59,  61,  62,  63,  64,  65,
        66,  74,  77,  79,  80,  81,  82,  92,  93,  94,  95,  97,  100, 101, 105, 109, 110, 111,
        116, 122, 126, 127, 138, 141, 142, 203, 205, 207, 209, 214, 215, 221, 224, 229, 231, 245}},
      {2, {230, 287, 558, 569}, {83, 86, 139, 140, 180, 208, 210, 213, 226, 227}},
      {3, {}, {4, 16, 85, 222, 223}},
      {5, {}, {145}},
      {6, {}, {15}},
  };
  // Placeholders count from 0, so a text with 3 values needs {0}, {1} and {2}. The closing brace
  // is part of the search, so a placeholder with a format, such as {0:#,0}, wouldn't be found.
  const auto check = [](const std::string& text, int values, const std::string& what) {
    for (int i = 0; i < values; ++i) EXPECT_THAT(text, HasSubstr("{" + printNumber(i) + "}")) << what;
  };
  for (const auto& [values, strings, dialogs] : cases) {
    for (const int id : strings) check(gdTable::GetString(id), values, "string " + printNumber(id));
    for (const int id : dialogs)
      check(tables().DialogData.Item(id)->text, values, "dialog " + printNumber(id));
  }
}

// Whoever has lost a mission is advised to choose the hand that beats the creatures.
TEST_F(SystemTables, MissionsTellTheHandOfMostCreatures) {
  const std::string hands[] = {"グー", "チョキ", "パー"};  // by eM_UnitAtkAttr
  for (int mission = 10011; mission <= 10053; ++mission) {
    int creatures = 0, having[eM_UnitAtkAttr::MAX] = {};
    for (const auto& enemy : tables().MissionEnemy) {
      // The last digit of a group only tells the groups of one mission apart: 110 to 119 all give
      // 11 + 10000, which is mission 10011.
      if (enemy.enemy_grp_id / 10 + 10000 != static_cast<unsigned>(mission)) continue;
      ++creatures;
      ++having[tables().Unit.Item(enemy.unit_id)->atk_attr];
    }
    // Only a strict majority counts: 3 of 5 creatures do (6 > 5), 2 of 4 don't. So at most one
    // hand is checked for a mission, and none when it has no creatures. The description has to
    // name that hand and the one that beats it, two further on in the circle: for グー (0) it is パー
    // (2), for チョキ (1) it is グー (0).
    for (int hand = 0; hand < 3; ++hand)
      if (2 * having[hand] > creatures)
        EXPECT_THAT(std::string(tables().Mission.Item(mission)->description),
                    AllOf(HasSubstr(hands[hand]), HasSubstr(hands[(hand + 2) % 3])))
            << mission;
  }
}

TEST_F(SystemTables, MasterInfoLeadsToTables) {
  std::set<std::string> serverNames;
  for (const auto& row : tables().MasterInfo) {
    EXPECT_TRUE(tables().Find(row.field_name)) << row.field_name;
    // insert tells in second whether the name is new, so a server name that stands twice fails at
    // its second row.
    EXPECT_TRUE(serverNames.insert(row.server_name).second) << row.server_name;
  }
}

TEST_F(SystemTables, EveryScreenConsistsOfSomething) {
  // The exception is put in beforehand, so the loop below needs no special case. Only settings
  // without a resource fail; a resource whose view has no settings goes unnoticed here.
  std::set<int> views{eViewSettingsTable::UITutorialDownloadView};  // has nothing to show
  for (const auto& row : tables().ViewResource) views.insert(row.ViewId);
  for (const auto& row : tables().ViewSettings) EXPECT_TRUE(views.contains(row.key)) << row.name;
}

// A player whose progress comes to a gap stays there for good.
TEST_F(SystemTables, TutorialsCountTheirSteps) {
  // Steps of the first type have to count 1, 2, 3 in the order of the rows; after 1, 2, 4 the
  // third row fails, since 3 was expected. Those of the second type may come in any order, but
  // each needs a number of its own below 32. Both counts run through the whole table, across all
  // tutorials.
  std::uint64_t step = 0;
  std::set<std::uint64_t> bits;
  for (const auto& row : tables().TutorialFlow) {
    switch (row.already_type) {
      case eTutorialFlowTableAlreadyType::eAType_First:
        EXPECT_EQ(row.already, ++step) << row.id;
        break;
      case eTutorialFlowTableAlreadyType::eAType_ScreenBy:
        EXPECT_TRUE(row.already < 32 && bits.insert(row.already).second) << row.id;
    }
  }
  EXPECT_LT(step, 30u);
}

}  // namespace
