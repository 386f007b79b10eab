/*
 * Shoots rays at the plane z = 0 from its front and its back, and along it.
 */
#include "app/input/bsCollide.h"

#include <gtest/gtest.h>

TEST(bsCollide, MeetsAPlaneFromItsFrontOrFromBothSides) {
  const auto hit = [](float z, Vec3 direction, bool both) {
    return bsCollide::IsCollideToPlane({{0, 0, z}, direction}, {5, 5, 0}, {0, 0, 1}, both);
  };
  EXPECT_EQ(hit(2, {1, 0, -1}, false), Vec3(2, 0, 0));
  // The plane lies 2 steps behind the origin: -2 / 1 gives -2, so x is -2.
  EXPECT_EQ(hit(2, {1, 0, 1}, false), Vec3(-2, 0, 0));
  EXPECT_EQ(hit(-2, {1, 0, 1}, true), Vec3(2, 0, 0));
  EXPECT_FALSE(hit(-2, {1, 0, 1}, false));
  EXPECT_FALSE(hit(2, {1, 0, 0}, true));
}
