/*
 * Checks loads of built-in files by path, at once and a frame later, and the search for a row by
 * file name.
 */
#include "assets/bundles/gdResource.h"

#include "engine/content/Content_test.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"

namespace {

using Words = const std::string;

struct BuiltIn : TestContent {
  BuiltIn() {
    gdTable::CreateInstance();
    // Both rows name bundle 0, which means built in.
    gdTable::Instance()->Resource.AddParams({{7, 0, 0, "story/one.txt"}, {8, 0, 0, "story/two.txt"}});
    write("story/two.txt", "twice");
  }
  ~BuiltIn() { gdTable::DestroyInstance(); }
};

TEST_F(BuiltIn, AssetsAreLoadedByTheirPath) {
  EXPECT_EQ(*gdResource::LoadResources<Words>("story/two.txt")->GetAsset<Words>(), "twice");
  const auto later = gdResource::LoadResourcesAsync<Words>("story/two.txt");
  EXPECT_FALSE(later->IsFinish());
  // The later read is done when a frame begins, not when it is asked for.
  clock.beginFrame();
  ASSERT_TRUE(later->IsFinish());
  EXPECT_EQ(*later->GetAsset<Words>(), "twice");
  EXPECT_TRUE(gdResource::LoadResourcesAsync<Words>("")->IsFinish());
}

TEST_F(BuiltIn, ARowIsFoundByTheNameOfItsFile) {
  EXPECT_EQ(gdResource::FindByFileName("two.txt")->resource_id, 8u);
  // The whole file name has to match, not just the end of "two.txt".
  EXPECT_FALSE(gdResource::FindByFileName("wo.txt"));
}

}  // namespace
