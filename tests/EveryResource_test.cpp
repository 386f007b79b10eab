// Walks the tables, so that content which is added later falls under it.
#include <gmock/gmock.h>

#include "assets/bundles/bsAssetBundle.h"
#include "assets/bundles/gdResource.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_Resource.h"
#include "tests/tools/Playing.h"

namespace {

template <class T>
bool loads(std::uint32_t id) {
  return gdResource::LoadDownload<T>(id, gdResource::USER)->template GetAsset<T>() != nullptr;
}

TEST(EveryResource, Loads) {
  Playing game(Newcomer);
  int count = 0;
  for (const auto& row : gdTable::Instance()->Resource) {
    const std::uint32_t id = row.resource_id;
    const auto* bundle = gdResource::BundleOf(id);
    EXPECT_TRUE(bundle && bsAssetBundle::IsBinaryFile(bundle->url)            ? gdResource::Exist(id)
                : row.path.ends_with(".png")                                  ? loads<Texture>(id)
                : row.path.ends_with(".xml") || row.path.ends_with(".puppet") ? loads<const SceneObject>(id)
                                                                              : loads<const Bytes>(id))
        << row.path;
    ++count;
  }
  EXPECT_GT(count, 500);
}

TEST(EveryResource, LiesInABundleThatIsQuickToFetchAndToOpen) {
  Playing game(Newcomer);
  const bsAssetBundle& bundles = *bsAssetBundle::Instance();
  int ahead = 0;
  for (const auto& row : gdTable::Instance()->Assetbundle) {
    ahead += row.attr != 0;
    if (!bsAssetBundle::IsBinaryFile(row.url))
      EXPECT_LT(bundles.DownloadSize({row.url}), 4u << 20) << row.url;
  }
  EXPECT_LT(ahead, 100);
}

}  // namespace
