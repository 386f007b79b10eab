/*
 * Checks when an update of the tables is due, and which texts are read as dates.
 */
#include "app/save/bsMasterUpdateUtil.h"

#include <gtest/gtest.h>

TEST(MasterUpdate, IsDueWhenTheServerHasOtherDates) {
  const DateTime old = DateTime::of(2026, 1, 1), later = DateTime::of(2026, 2, 1);
  bsMasterUpdateUtil::Dates saved{old, old};
  // Captures saved by reference, so the change further down reaches the object.
  bsMasterUpdateUtil master([&] { return saved; });
  EXPECT_TRUE(master.isNeedUpdateMaster()) << "the server has said nothing";
  const struct {
    DateTime update, opdate;
    bool due;
  } cases[] = {
      {old, old, false}, {later, old, true}, {old, later, true}, {DateTime::of(2025, 1, 1), old, true}};
  // Any difference counts, so a server date of 2025, older than the device's 2026, is due as well.
  for (const auto& c : cases) {
    master.SetRemoteLatest(c.update, c.opdate);
    EXPECT_EQ(master.isNeedUpdateMaster(), c.due) << c.update.text() << " " << c.opdate.text();
  }
  master.SetRemoteLatest(later, later);
  master.SetLocalLatest(later, later);
  EXPECT_FALSE(master.isNeedUpdateMaster()) << "after the update";
  // Empties the local dates, since saved ones are asked for only where a local one is absent.
  master.Clear();
  saved = {later, later};
  master.SetRemoteLatest(later, later);
  EXPECT_FALSE(master.isNeedUpdateMaster()) << "it reads the saved dates anew";
}

TEST(MasterUpdate, ReadsTheDatesOfADatabase) {
  EXPECT_EQ(bsMasterUpdateUtil::ParseMySqlDateTime("2026-05-01 10:00:09"),
            DateTime::of(2026, 5, 1, 10, 0, 9));
  // A "T" between date and time or a fraction of a second is refused.
  for (const char* text : {"", "2026-05-01T10:00:09", "2026-05-01 10:00:09.5"})
    EXPECT_FALSE(bsMasterUpdateUtil::ParseMySqlDateTime(text)) << text;
}
