#include "ui/common/cmnUIUtility.h"

#include "engine/content/Content_test.h"
#include "engine/layout/Grid.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"

namespace {

struct UIUtility : TestContent {
  Ref<SceneObject> parent = SceneObject::create("parent");

  UIUtility() {
    gdTable::CreateInstance();
    gdTable::Instance()->Resource.AddParams({{1, 0, 0, "row.xml"}, {2, 0, 0, "missing.xml"}});
    write("row.xml", "<layout><object name='child'/></layout>");
  }
  ~UIUtility() { gdTable::DestroyInstance(); }
};

TEST_F(UIUtility, MakesObjectsByTheirId) {
  const auto row = cmnUIUtility::CreatePrefab(1, parent);
  EXPECT_EQ(row, parent->find("row(Clone)"));
  EXPECT_TRUE(row->find("child")->isActiveInTree());
  for (std::uint32_t id : {0u, 2u, 3u}) EXPECT_FALSE(cmnUIUtility::CreatePrefab(id, parent));
}

TEST_F(UIUtility, ClearsAGridAtOnce) {
  const auto grid = parent->add<Grid>();
  for (bool active : {true, false, true}) SceneObject::create("item", parent)->setActive(active);
  cmnUIUtility::ClearGrid(grid);
  EXPECT_EQ(parent->childCount(), 0);
}

}  // namespace
