/*
 * Runs gdTable on files made up for the tests: a map stands in for those that come with the game,
 * and a test device has the folder for the copies. The fixture saves a few rows into the map
 * through a gdTable of its own, points BuiltIn at the map and then creates the instance, which
 * starts out empty. The tests change the map or write copies, call CreateRegident or
 * CreateDownload, and check the rows, the answer and which copies are left.
 */
#include "tables/gdTable.h"

#include <gtest/gtest.h>

#include <map>

#include "app/Device_test.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Quiz.h"
#include "tables/rows/MasterInfoTable.h"
#include "tables/rows/StringTable.h"
#include "tables/rows/U_Avatar.h"

using namespace Table;

namespace {

struct gdTableTest : testing::Test {
  gdTableTest() {
    Log::setSink([](auto, auto) {});
    gdTable tables;
    tables.String.AddParam({1, 0, "ホーム"});
    tables.Item.AddParam({4});
    // The row with key 0 shows the difference between loading and deleting, and "../M_Item" shows
    // that a folder in a name is dropped.
    tables.MasterInfo.AddParams(
        {{0, 0, "", "none", ""}, {1, 0, "m_quiz", "M_Quiz", "Quiz"}, {28, 0, "m_item", "../M_Item", "Item"}});
    for (auto& entry : tables.All()) files[gdTable::GetPath(entry.type, true)] = entry.table.SaveBinary();
    // Looks in the map at each call, so a test can replace or erase a file after the setup and the
    // next CreateRegident meets the change.
    gdTable::BuiltIn = [this](const std::string& path) -> std::optional<Bytes> {
      const auto file = files.find(path);
      return file == files.end() ? std::nullopt : std::optional(file->second);
    };
    gdTable::CreateInstance();
  }
  ~gdTableTest() {
    gdTable::DestroyInstance();
    Log::setSink(nullptr);
  }

  gdTable& tables() { return *gdTable::Instance(); }
  static std::string copyOf(const char* table) { return gdTable::GetPath(table, false); }

  TestDevice device;
  std::map<std::string, Bytes> files;
};

// A row of any table: whole numbers from the start given, and texts.
std::string rowOf(const records::Record& columns, int start) {
  std::string row;
  for (auto& column : columns) {
    const bool text = column.type->kind == records::Kind::Text || column.type->kind == records::Kind::Written;
    // The remainder keeps each number at 127 or less, which even a signed 8-bit column can hold.
    const std::string value = std::to_string(start++ % 128);
    row +=
        (row.empty() ? "{" : ",") + json::quoted(column.name()) + ":" + (text ? '"' + value + "文\"" : value);
  }
  return row + "}";
}

void checkSchema(const AnyTable& table, const std::string& name) {
  EXPECT_EQ(TableFile::width(table.columns()), table.schema.width) << name;
  EXPECT_EQ(std::string(table.schema.hash).size(), 32u) << name;
  EXPECT_EQ(table.columns().base, nullptr) << name;
}

TEST_F(gdTableTest, EveryTableHasItsColumnsAndKeepsItsRows) {
  checkSchema(U_Avatar(), "U_Avatar");
  // A second set of tables, empty at first, so what a copy holds can only have come from the file.
  gdTable again;
  for (auto& [property, type, table] : tables().All()) {
    checkSchema(table, type);
    // The starts 1 and 60 keep the keys apart; a second row with the same key would replace the
    // first and leave a count of 1.
    ASSERT_EQ(table.AddParams("[" + rowOf(table.columns(), 1) + "," + rowOf(table.columns(), 60) + "]"), "")
        << type;
    const Bytes file = table.SaveBinary();
    AnyTable& copy = *again.Find(property);
    EXPECT_EQ(copy.LoadBinary(file), TableFile::Reading::Done) << type;
    EXPECT_EQ(copy.Count(), 2) << type;
    EXPECT_EQ(copy.SaveBinary(), file) << type;
  }
  EXPECT_EQ(tables().Find("M_Item"), nullptr);
}

TEST_F(gdTableTest, LoadsTheGamesOwnFiles) {
  tables().CreateRegident();
  EXPECT_EQ(gdTable::GetString(1), "ホーム");
  EXPECT_EQ(gdTable::GetString(2), "");
  EXPECT_NE(tables().Item.Item(4), nullptr);

  // A file of another table has other columns, which is no reason to throw, so Quiz just stays
  // empty. A file that is gone does throw, as shown below.
  files["Table/M_Quiz.bytes"] = M_Item().SaveBinary();
  tables().CreateRegident();
  EXPECT_EQ(tables().Quiz.Count(), 0);

  files.erase("Table/M_Item.bytes");
  EXPECT_THROW(tables().CreateRegident(), std::runtime_error);
}

TEST_F(gdTableTest, TakesTheCopiesOnTheDeviceThatCanBeRead) {
  tables().CreateRegident();
  EXPECT_TRUE(tables().CreateDownload());
  EXPECT_EQ(tables().Quiz.Count(), 0);

  M_Quiz quiz;
  quiz.AddParam({5, 1, 2, 3, 4, 5, 6, "?", "A", "B"});
  quiz.SaveBinary(copyOf("M_Quiz"));
  EXPECT_TRUE(tables().CreateDownload());
  EXPECT_EQ(tables().Quiz.Item(5)->quiz, "?");

  const Bytes whole = files["Table/M_Item.bytes"];
  // Three ways for a copy to be unusable: one byte short, no bytes at all, and a good file of
  // another table. Each must be deleted, while item 4 from the game's own file stays.
  const struct {
    const char* what;
    Bytes file;
  } bad[] = {{"cut", {whole.begin(), whole.end() - 1}}, {"empty", {}}, {"other table", quiz.SaveBinary()}};
  for (auto& [what, file] : bad) {
    writeFile(copyOf("M_Item"), ByteView(file));
    EXPECT_FALSE(tables().CreateDownload()) << what;
    EXPECT_FALSE(std::filesystem::exists(copyOf("M_Item"))) << what;
    EXPECT_NE(tables().Item.Item(4), nullptr) << what;
    EXPECT_FALSE(tables().Item.IsReadFailure()) << what;
  }

  // An empty folder in the place of the file must go as well, and must not end the call with an
  // exception.
  createFolders(copyOf("M_Item"));  // no file at all
  EXPECT_FALSE(tables().CreateDownload());
  EXPECT_FALSE(std::filesystem::exists(copyOf("M_Item")));

  // Only the row with key 0 names this file. DeleteDownloadAll has to remove it too, along with
  // the M_Quiz copy left from above.
  writeFile(copyOf("none"), "x");
  tables().DeleteDownloadAll();
  EXPECT_TRUE(listFolder(device.path("master")).empty());
}

}  // namespace
