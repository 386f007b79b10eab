/*
 * Checks the text helpers against a server clock set to 2018/4/9 07:05, and the splitting of a
 * list into groups. Each table row holds an input with its expected results. The server's time
 * must be set before a date becomes a text, as what is left is counted from it.
 */
#include "ui/common/cmnTexts.h"

#include <numeric>

#include "app/bsServerTime.h"
#include "ui/common/bsExtensionCollection.h"

using namespace cmnUtilities;

TEST(cmnTexts, SayHowMuchTimeIsLeft) {
  SteppedTime time;
  Clock clock{time};
  bsServerTime server;
  const DateTime now = DateTime::of(2018, 4, 9, 7, 5);
  server.SetServerTime(now);
  const struct {
    TimeSpan ahead;
    const char *rest, *time;
  } cases[] = {
      {TimeSpan::days(999), "期限なし", "999日以上"}, {TimeSpan::days(998), "あと998日", "998日"},
      {TimeSpan::hours(26), "あと1日", "1日"},        {TimeSpan::minutes(125), "あと2時間5分", "2時間5分"},
      {TimeSpan::seconds(40), "あと0分", "0分"},      {TimeSpan::days(-3), "あと0分", "0分"}};
  for (const auto& [ahead, rest, left] : cases) {
    EXPECT_EQ(DateToRestStr(now + ahead), rest);
    EXPECT_EQ(DateToRestTime(now + ahead), left);
  }
  EXPECT_EQ(DateToString(now), "2018/4/9(月) 07:05");
}

TEST(cmnTexts, WriteNumbersAndColours) {
  EXPECT_EQ(ToSignedString(5, "±0") + ToSignedString(-5, "±0") + ToSignedString(0, "±0"), "＋5－5±0");
  EXPECT_EQ(ToColorRGBA(static_cast<std::int32_t>(0x80FF0001)), Color::bytes(128, 255, 0, 1));
  // Channels are cut off, not rounded: 0.5 × 255 = 127.5 gives 7F, and 0.999 × 255 = 254.7 gives
  // FE.
  EXPECT_EQ(ToStringRGBA({1, 0.5f, 0, 0.999f}), "FF7F00FE");
}

TEST(bsExtensionCollection, DividesAListIntoGroups) {
  // The first groups take the remainder (10 by 3 is 4, 3, 3), groups without items still come, and
  // 0 divisions give one group.
  const struct {
    std::size_t count;
    int divisions;
    std::vector<std::size_t> sizes;
  } cases[] = {{10, 3, {4, 3, 3}}, {2, 5, {1, 1, 0, 0, 0}}, {7, 0, {7}}};
  for (auto& [count, divisions, sizes] : cases) {
    std::vector<int> all(count), again;
    std::iota(all.begin(), all.end(), 0);
    std::vector<std::size_t> found;
    for (auto group : bsExtensionCollection::Divide(std::span(all), divisions)) {
      found.push_back(group.size());
      again.insert(again.end(), group.begin(), group.end());
    }
    EXPECT_EQ(found, sizes);
    EXPECT_EQ(again, all);
  }
}
