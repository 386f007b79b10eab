/*
 * Builds the layout of each row in the view resource table, attaches the part that the row names,
 * and checks that whatever the parts bind is found below it. What is missing is learned from the
 * log: while bindAll() runs, missingBelow() takes over the sink and collects the lines.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/run/Driver.h"
#include "engine/scene/World.h"
#include "game/root/Game.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/ViewResourceTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "ui/UIComponentBase.h"

namespace {

// What the parts on an object, and those that they add, lack below it. `members` grows by all that they name.
std::vector<std::string> missingBelow(Ref<SceneObject> object, int& members) {
  std::vector<std::string> missing;
  // Takes lines of every level. The sink refers to a local vector, so it has to be taken away
  // again before the return.
  Log::setSink([&](Log::Level, std::string_view line) { missing.emplace_back(line); });
  std::set<Component*> bound;
  // Binding can add parts with bindings of their own, so the passes go on until one finds nothing
  // new. Starting at 1 makes the first comparison with the empty set differ. If one part adds two
  // more, the set grows 0, 1, 3, and the pass after that ends the loop.
  for (std::size_t before = 1; before != bound.size();) {
    before = bound.size();
    for (const auto& part : object->getAllInChildren<Component>())
      if (auto* list = dynamic_cast<UIComponentBase*>(part.get()); list && bound.insert(list).second) {
        list->bindAll();
        for ([[maybe_unused]] const Binding& member : list->GetInitialData()) ++members;
      }
  }
  Log::setSink({});
  return missing;
}

}  // namespace

TEST(ViewTables, NameLayoutsThatHoldWhatTheirPartsNeed) {
  Driver client([](Engine& engine) { Game::start(engine); });
  client.until([] { return gdTable::Instance() && gdTable::Instance()->ViewResource.Count() > 0; });
  const gdTable& tables = *gdTable::Instance();

  int members = 0;
  for (const auto& row : tables.ViewResource) {
    SCOPED_TRACE(row.component);
    const auto* resource = tables.Resource.Item(row.resId);
    ASSERT_TRUE(tables.ViewSettings.Item(row.ViewId) && resource);
    ASSERT_TRUE(row.component.empty() || Parts::get().has(row.component)) << "there is no such PART";
    // The table's path may carry an extension, and layouts are looked up without it: a/b.c becomes
    // a/b.
    const auto layout =
        Resources::get().layout(std::filesystem::path(resource->path).replace_extension().string());
    ASSERT_TRUE(layout);
    const auto object = layout->clone({}, false);
    if (!row.component.empty()) Parts::get().attach(row.component, object);
    EXPECT_THAT(missingBelow(object, members), testing::IsEmpty());
  }
  // Without this the test would also pass if no part named a member, for then nothing could be
  // missing.
  EXPECT_GT(members, 1'000) << "hardly anything was looked for";
}
