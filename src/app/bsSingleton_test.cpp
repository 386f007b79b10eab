/*
 * Checks that a manager is made once and that managers end in the reverse order of their creation.
 * Both destructors add what they still find to one shared string.
 */
#include "app/bsSingleton.h"

#include <gtest/gtest.h>

#include <string>

namespace {

std::string ended;

struct Town : bsSingleton<Town> {
  // The Manager base has ended before this runs, so Instance() is already null here.
  ~Town() { ended += Instance() ? "a town that is still found" : "town"; }
};
struct House : bsSingleton<House> {
  ~House() { ended += Town::Instance() ? "house, " : "a house without its town, "; }
};

}  // namespace

TEST(bsSingleton, IsMadeOnceAndEndsBeforeThoseThatItWasMadeAfter) {
  EXPECT_FALSE(Town::Instance());
  Town::DestroyInstance();
  Town::CreateInstance();
  const Town* town = Town::Instance();
  Town::CreateInstance();
  EXPECT_TRUE(town);
  EXPECT_EQ(Town::Instance(), town);

  House::CreateInstance();
  bsSingletons::destroyAll();
  EXPECT_EQ(ended, "house, town");
  EXPECT_FALSE(Town::Instance());
}
