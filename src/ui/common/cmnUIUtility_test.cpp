/*
 * Tests the making of prefabs by id, at once and in a task, and the clearing of a grid. The
 * fixture writes one layout file and two resource rows, so an id may lead to a file, to a missing
 * file or to no row. Tasks only go on when the fixture steps them.
 */
#include "ui/common/cmnUIUtility.h"

#include "engine/content/Content_test.h"
#include "engine/layout/Grid.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "ui/common/Prefabs.h"

namespace {

struct UIUtility : TestContent {
  Tasks tasks;
  Ref<SceneObject> parent = SceneObject::create("parent");

  UIUtility() {
    gdTable::CreateInstance();
    gdTable::Instance()->Resource.AddParams({{1, 0, 0, "row.xml"}, {2, 0, 0, "missing.xml"}});
    write("row.xml", "<layout><object name='child'/></layout>");
  }
  ~UIUtility() { gdTable::DestroyInstance(); }

  // The task writes into made, so it must finish within the three frames; null means that nothing
  // was made.
  Ref<SceneObject> loadHidden(std::uint32_t id) {
    Ref<SceneObject> made;
    const Running running =
        tasks.run([&, id]() -> Task<> { made = co_await cmnUIUtility::CreatePrefabAsync(id, false); });
    for (int i = 0; i < 3; ++i) clock.beginFrame(), tasks.step();
    EXPECT_TRUE(running.finished());
    return made;
  }
};

TEST_F(UIUtility, MakesObjectsByTheirId) {
  const auto row = cmnUIUtility::CreatePrefab(1, parent);
  EXPECT_EQ(row, parent->find("row(Clone)"));
  EXPECT_TRUE(row->find("child")->isActiveInTree());
  EXPECT_TRUE(cmnUIUtility::CreatePrefab("row")->find("child"));
  const auto hidden = loadHidden(1);
  EXPECT_TRUE(hidden->find("child"));
  EXPECT_FALSE(hidden->isActive());
  // 0 and 3 have no row, 2 has a row whose file was not written.
  for (std::uint32_t id : {0u, 2u, 3u}) {
    EXPECT_FALSE(cmnUIUtility::CreatePrefab(id, parent));
    EXPECT_FALSE(loadHidden(id));
  }
}

TEST_F(UIUtility, ClearsAGridAtOnce) {
  const auto grid = parent->add<Grid>();
  // The inactive item must go too.
  for (bool active : {true, false, true}) SceneObject::create("item", parent)->setActive(active);
  cmnUIUtility::ClearGrid(grid);
  EXPECT_EQ(parent->childCount(), 0);
}

}  // namespace
