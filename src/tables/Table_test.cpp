/*
 * Pins down how the master tables keep their rows: the bytes of a saved file, the slots that rows
 * hold in memory, and what a refused file or refused JSON leaves behind. Rows go in through
 * AddParam, AddParams or LoadBinary and come out through Item, iteration or SaveBinary, so some
 * tests save one table and load the bytes into another. The last test feeds randomly damaged files
 * to the same loader. Tests that expect refusals silence the log with Log::setSink and reset it at
 * their end.
 */
#include <gmock/gmock.h>

#include <cstring>
#include <random>

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "tables/Date.h"
#include "tables/rows/M_FixedMessage.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_Request.h"
#include "tables/rows/StringTable.h"

using namespace Table;
using TableFile::Reading;

namespace {

Bytes bytes(std::string_view text) { return {text.begin(), text.end()}; }

// The keys come in the order of the slots, not sorted; the test on freed places rests on this.
std::vector<int> keysOf(const M_FixedMessage& table) {
  std::vector<int> keys;
  for (const auto& row : table) keys.push_back(row.fixed_message_id);
  return keys;
}

TEST(Table, FilesHaveTheirRowsThenTheirTexts) {
  using namespace std::string_literals;
  // 48 bytes of head, two rows of 7 bytes, then the texts. The count 2 is at offset 32; 0x3E = 62
  // = 48 + 2 * 7, where the texts begin, is stored twice. A comma parts the texts, so "Hi," holds
  // "Hi" and an empty one. Without the s suffix the literal would end at its first zero byte.
  const Bytes file = bytes(
      "5b267d1662ca219853000a53c8c1346e\2\0\0\0\0\0\0\0\x3E\0\0\0\x3E\0\0\0"
      "\1\0\3\0\0\0\0\2\0\4\x0C\0\0\0Hi,"s);
  M_FixedMessage table;
  ASSERT_EQ(table.LoadBinary(file), Reading::Done);
  EXPECT_EQ(table.Count(), 2);
  EXPECT_EQ(table.Item(1)->message, "Hi");
  EXPECT_EQ(table.Item(2)->stamp_img, 12u);
  EXPECT_EQ(table.Item(2)->message, "");
  EXPECT_EQ(table.Item(3), nullptr);
  EXPECT_EQ(table.SaveBinary(), file);

  const Bytes empty = M_FixedMessage().SaveBinary();
  EXPECT_EQ(empty.size(), 48u);
  const auto* held = table.Item(1);
  EXPECT_EQ(table.LoadBinary(empty), Reading::Done);
  EXPECT_EQ(table.Count(), 0);
  EXPECT_EQ(held->message, "Hi") << "a row may be kept over a visit to the title";
}

TEST(Table, ARowKeepsItsPlaceAndTheOneFreedLastIsTakenFirst) {
  M_FixedMessage table;
  for (std::uint16_t key : {5, 3, 9, 1, 7}) table.AddParam({key, 0, 0, "old"});
  const auto* held = table.Item(3);
  // Key 3 is there already, so its new row takes over slot 1, while key 2 is new and goes to the
  // end. The old row object isn't written to, which is why held still reads "old".
  table.AddParams(std::vector<M_FixedMessage::Param>{{3, 0, 0, "new"}, {2, 0, 0, ""}});
  EXPECT_THAT(keysOf(table), testing::ElementsAre(5, 3, 9, 1, 7, 2));
  EXPECT_EQ(table.Item(3)->message, "new");
  EXPECT_EQ(held->message, "old");

  table.Remove(3);
  table.Remove(1);
  // A second removal must change nothing. Were slot 3 noted as free twice, keys 20 and 21 would
  // both be given it.
  table.Remove(1);
  table.Remove(65536 + 5);  // no key of this table, though its last bits are
  EXPECT_THAT(keysOf(table), testing::ElementsAre(5, 9, 7, 2));
  // Slot 1 was freed first and slot 3 last, so 20 goes to slot 3, 21 to slot 1 and 22, with no
  // free slot left, to the end.
  for (std::uint16_t key : {20, 21, 22}) table.AddParam({key});
  EXPECT_THAT(keysOf(table), testing::ElementsAre(5, 21, 9, 20, 7, 2, 22));
  EXPECT_EQ(table.KeyMax(), 22);
}

TEST(Table, TakesTheRowsOfARefresh) {
  M_Request table;
  EXPECT_EQ(
      table.AddParams(R"([{"request_id":7,"op_date":"2026-01-01 00:00:00","ed_date":"soon","extra":[]}])"),
      "");
  ASSERT_TRUE(table.Item(7));
  EXPECT_EQ(table.Item(7)->op_date.time(), DateTime::of(2026, 1, 1));
  EXPECT_EQ(table.Item(7)->ed_date.text(), "soon");
  // One bad row refuses the whole list: key 8 would fit, yet the count stays 1. The [1] is the
  // index of the row, counted from 0.
  EXPECT_EQ(table.AddParams(R"([{"request_id":8},{"request_id":65536}])"),
            "[1].request_id: expected a whole number from 0 to 65535");
  EXPECT_EQ(table.Count(), 1);
}

TEST(Table, ACommaDoesNotShiftTheTextsBehindIt) {
  StringTable table;
  table.AddParams(
      std::vector<StringTable::Param>{{1, 0, "a,b"}, {2, 0, "https://x.example/?p=1,2"}, {3, 0, "c"}});
  StringTable back;
  // Commas part the texts in a file, so saving has to replace those inside a text: with a
  // full-width comma in plain text, with %2C in an address.
  ASSERT_EQ(back.LoadBinary(table.SaveBinary()), Reading::Done);
  EXPECT_EQ(back.Item(1)->strA, "a，b");
  EXPECT_EQ(back.Item(2)->strA, "https://x.example/?p=1%2C2");
  EXPECT_EQ(back.Item(3)->strA, "c");
}

TEST(Table, ADateThatCannotBeReadClosesItsWindow) {
  const auto start = *Date::parse("2026-01-01 00:00:00"), end = *Date::parse("2026-01-02 00:00:00");
  EXPECT_TRUE(isBetween(start, end, DateTime::of(2026, 1, 1, 12)));
  // Both ends lie outside the window, so the exact start and the exact end give false.
  EXPECT_FALSE(isBetween(start, end, DateTime::of(2026, 1, 1)));
  EXPECT_FALSE(isBetween(start, end, DateTime::of(2026, 1, 2)));
  EXPECT_FALSE(isBetween(*Date::parse(""), end, DateTime::of(2026, 1, 1, 12)));
  EXPECT_FALSE(isBetween(start, *Date::parse("2026"), DateTime::of(2026, 1, 1, 12)));
}

TEST(Table, ARefusedFileLeavesTheTableAsItWas) {
  Log::setSink([](auto, auto) {});
  StringTable table;
  EXPECT_EQ(table.LoadBinary(M_FixedMessage().SaveBinary()), Reading::OtherColumns);
  EXPECT_TRUE(table.IsReadFailure());

  table.AddParam({1, 0, "a"});
  const Bytes file = table.SaveBinary();
  EXPECT_EQ(table.LoadBinary(file), Reading::Done);
  EXPECT_FALSE(table.IsReadFailure());

  EXPECT_EQ(table.LoadBinary(M_FixedMessage().SaveBinary()), Reading::OtherColumns);
  Bytes twice = file;
  twice[32] = 2;  // two rows
  // Puts the 5-byte row from offset 48 in again at 53, taken from file because a vector can't
  // insert a range of itself. The text offsets then go from 53 to 58, and the added comma gives
  // the second row an empty text, so the repeated key is all that is wrong.
  twice.insert(twice.begin() + 53, file.begin() + 48, file.begin() + 53);
  for (int offset : {40, 44}) twice[static_cast<std::size_t>(offset)] += 5;
  twice.push_back(',');
  EXPECT_EQ(table.LoadBinary(twice), Reading::Broken);
  twice[48] = 9;  // another key
  EXPECT_EQ(StringTable().LoadBinary(twice), Reading::Done);
  // Once a load has succeeded, the two refusals above don't raise the flag, whereas one refusal
  // did so in the new table at the start.
  EXPECT_FALSE(table.IsReadFailure());
  EXPECT_EQ(table.Item(1)->strA, "a");
  Log::setSink(nullptr);
}

// Whatever happened to a file: it is refused, or it gives as many rows as it says.
TEST(Table, DamagedFilesDoNoHarm) {
  Log::setSink([](auto, auto) {});
  M_MissionWave original;
  for (std::uint32_t key = 1; key <= 40; ++key) original.AddParam({key});
  const Bytes whole = original.SaveBinary();
  std::mt19937 random(1);
  auto below = [&](std::size_t count) { return random() % count; };
  int read = 0;
  for (int i = 0; i < 10'000; ++i) {
    Bytes file = whole;
    if (i % 3 == 0) file.resize(below(file.size()));
    for (std::size_t flips = below(4); flips > 0 && !file.empty(); --flips)
      file[i % 2 ? 32 + below(std::min<std::size_t>(file.size(), 16)) : below(file.size())] ^= 1 << below(8);
    // Asks for a buffer no longer than the file, so that a memory checker can notice a read past
    // the end.
    file.shrink_to_fit();
    M_MissionWave table;
    if (table.LoadBinary(file) != Reading::Done) continue;
    ++read;
    std::int32_t count;
    std::memcpy(&count, file.data() + 32, sizeof count);
    // A flipped top bit makes the count negative; if such a file is accepted, it has to give no
    // rows.
    EXPECT_EQ(table.Count(), std::max(count, 0));
  }
  // Without this the test would also pass if every file were refused and no count were ever
  // compared.
  EXPECT_GT(read, 0);
  Log::setSink(nullptr);
}

}  // namespace
