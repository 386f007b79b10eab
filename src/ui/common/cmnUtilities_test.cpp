/*
 * Tests loading by id with and without the cache, the time left, and the cleaning of texts and
 * reading of colours. The fixture builds its own tables, server time and a folder with one file,
 * and its load helper counts the frames that a request takes. The cache lives outside the fixture,
 * so a test that turns it on relies on the destructor.
 */
#include "ui/common/cmnUtilities.h"

#include "app/bsServerTime.h"
#include "engine/content/Content_test.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/StringTable.h"

namespace {

struct Utilities : TestContent {
  Tasks tasks;
  bsServerTime server;
  const DateTime now = DateTime::of(2026, 4, 10, 12);

  Utilities() {
    gdTable::CreateInstance();
    // Leads out of the folder and back to the same file, so it is the path, not a missing file,
    // that makes it fail.
    const std::string around = "../" + folder.filename().string() + "/story/one.txt";
    gdTable::Instance()->Resource.AddParams({{7, 0, 0, "story/one.txt"}, {8, 0, 0, around}});
    gdTable::Instance()->String.AddParam({582, 0, "…"});
    server.SetServerTime(now);
    write("story/one.txt", "once");
  }
  // The flag and the cache are global; left as they are, the next test would get assets of this
  // one.
  ~Utilities() {
    cmnUtilities::IsCacheResource = false;
    cmnUtilities::CacheResourceClear();
    gdTable::DestroyInstance();
  }

  // What a task gets, after how many frames.
  struct Loaded {
    std::string text;
    int frames;
    friend bool operator==(const Loaded&, const Loaded&) = default;
  };
  // Zero frames mean that the task ran through without waiting; after ten without a result the
  // text is "never".
  Loaded load(std::uint32_t id) {
    std::optional<std::string> text;
    tasks.run([&]() -> Task<> {
      const auto asset = co_await cmnUtilities::CreateResourceAsync<const std::string>(id);
      text = asset ? *asset : "nothing";
    });
    int frames = 0;
    for (; !text && frames < 10; ++frames) {
      clock.beginFrame();
      tasks.step();
    }
    return {text.value_or("never"), frames};
  }
};

TEST_F(Utilities, AssetsComeByTheirId) {
  EXPECT_EQ(load(7), (Loaded{"once", 1}));
  EXPECT_EQ(load(7), (Loaded{"once", 1}));
  cmnUtilities::IsCacheResource = true;
  // The loads above were not kept, as the flag was off, so the first one still takes a frame.
  EXPECT_EQ(load(7), (Loaded{"once", 1}));
  EXPECT_EQ(load(7), (Loaded{"once", 0}));
  EXPECT_EQ(cmnUtilities::CreateResource<const Bytes>(7)->size(), 4u);  // the same as another type

  EXPECT_EQ(load(8).text, "nothing");  // out of the folder
  EXPECT_EQ(load(9).text, "nothing");
  EXPECT_EQ(lines.back(), "Invalid ResourceId.  res_id: 9") << "which is no error";
}

TEST_F(Utilities, WhatCouldNotBeLoadedIsTriedAgain) {
  cmnUtilities::IsCacheResource = true;
  std::filesystem::remove(folder / "story/one.txt");
  EXPECT_EQ(load(7).text, "nothing");
  write("story/one.txt", "late");
  resources.releaseUnused();
  // The kept handler is finished but has no asset, so LoadResource starts anew instead of
  // returning it.
  EXPECT_EQ(load(7).text, "late");
}

TEST_F(Utilities, SaysHowMuchTimeIsLeft) {
  const struct {
    TimeSpan ahead;
    const char* clock;
  } cases[] = {
      {TimeSpan::days(999), "23976:00:00"}, {TimeSpan::seconds(26 * 3600 + 184), "26:03:04"},
      {TimeSpan::seconds(40), "00:00:40"},  {TimeSpan(), "--:--:--"},
      {TimeSpan::days(-3), "--:--:--"},
  };
  for (auto& [ahead, hours] : cases) {
    EXPECT_EQ(cmnUtilities::DateToRestTimeHMS(now + ahead), hours);
  }

  const TimeSpan second = TimeSpan::seconds(1);
  EXPECT_TRUE(cmnUtilities::IsHoldingPeriodDate(now - second, now + second));
  EXPECT_FALSE(cmnUtilities::IsHoldingPeriodDate(now, now + second));
  EXPECT_FALSE(cmnUtilities::IsHoldingPeriodDate(now - second, now));
}

TEST_F(Utilities, CutsAndCleansTexts) {
  // The emoji takes two units. With a limit of 4, three may stay, which would split it, so only
  // two are kept. A limit of 0 counts as 1 and leaves just the mark.
  const struct {
    const char* text;
    int limit;
    const char* cut;
  } cuts[] = {{"abc\ndef", 6, "abcdef"}, {"abcdefg", 6, "abcde…"}, {"あい😀うえ", 4, "あい…"}, {"ab", 0, "…"}};
  for (auto& [text, limit, cut] : cuts) EXPECT_EQ(cmnUtilities::StringCutter(text, limit), cut);

  EXPECT_EQ(cmnUtilities::GetStringEnable("[b]a,b{c}:d\\\"e\"\tf"), "［b］a b｛c｝：d＼ e  f");
  EXPECT_EQ(cmnUtilities::GetStringEnable("星☀❤😀★"), "星");
}

TEST_F(Utilities, ReadsColours) {
  const struct {
    const char* code;
    Color color;
  } cases[] = {{"#FF000080", Color::bytes(255, 0, 0, 128)},
               {"ff8800", Color::bytes(255, 136, 0)},
               {"FFF", {}},
               {"GG0000", {}},
               {"", {}}};
  for (auto& [code, color] : cases) EXPECT_EQ(cmnUtilities::ToColor(code), color) << code;
}

}  // namespace
