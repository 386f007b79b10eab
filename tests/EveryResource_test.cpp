// Walks the tables, so that content which is added later falls under it.
#include <gmock/gmock.h>

#include "assets/bundles/bsAssetBundle.h"
#include "assets/bundles/gdResource.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_GVGClassReward.h"
#include "tables/rows/M_LoginBonus.h"
#include "tables/rows/M_LoginBonusCBReward.h"
#include "tables/rows/M_LoginBonusSPReward.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_MissionTreasure.h"
#include "tables/rows/M_RequestReward.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_UnitReward.h"
#include "tests/tools/Playing.h"

namespace {

template <class T>
bool loads(std::uint32_t id) {
  // `template` is needed because the type of the loaded resource depends on `T`.
  return gdResource::LoadDownload<T>(id, gdResource::USER)->template GetAsset<T>() != nullptr;
}

TEST(EveryResource, Loads) {
  Playing game(Newcomer);
  int count = 0;
  for (const auto& row : gdTable::Instance()->Resource) {
    const std::uint32_t id = row.resource_id;
    const auto* bundle = gdResource::BundleOf(id);
    // The kind of check follows from the row: a binary bundle only has to exist, while the others
    // are loaded as the type that the path's ending tells, and as plain bytes when it is none of
    // these. `a/b.png` has to give a texture.
    EXPECT_TRUE(bundle && bsAssetBundle::IsBinaryFile(bundle->url)            ? gdResource::Exist(id)
                : row.path.ends_with(".png")                                  ? loads<Texture>(id)
                : row.path.ends_with(".xml") || row.path.ends_with(".puppet") ? loads<const SceneObject>(id)
                                                                              : loads<const Bytes>(id))
        << row.path;
    ++count;
  }
  // An empty table would let the loop pass without checking anything.
  EXPECT_GT(count, 500);
}

TEST(EveryResource, LiesInABundleThatIsQuickToFetchAndToOpen) {
  Playing game(Newcomer);
  const bsAssetBundle& bundles = *bsAssetBundle::Instance();
  int ahead = 0;
  for (const auto& row : gdTable::Instance()->Assetbundle) {
    // Adds 1 for each bundle whose `attr` isn't 0.
    ahead += row.attr != 0;
    // Binary files are exempt from the limit of 4 << 20, which is 4194304.
    if (!bsAssetBundle::IsBinaryFile(row.url))
      EXPECT_LT(bundles.DownloadSize({row.url}), 4u << 20) << row.url;
  }
  EXPECT_LT(ahead, 100);
}

TEST(EveryReward, SaysInTheGiftBoxWhatItIsFor) {
  Playing game(Newcomer);
  const gdTable& tables = *gdTable::Instance();
  // Generic, since the tables have row types of their own; a row only needs `num` and
  // `box_message`.
  const auto check = [](const auto& table) {
    int silent = 0;
    // Adds 1 for a row that gives something, `num` not 0, but has no message; rows with 0 need
    // none.
    for (const auto& row : table) silent += row.num != 0 && std::string(row.box_message).empty();
    EXPECT_EQ(silent, 0) << nameOf(typeid(table));
  };
  check(tables.UnitReward), check(tables.MissionTreasure), check(tables.MissionClearReward);
  check(tables.RequestReward), check(tables.GVGClassReward), check(tables.LoginBonus);
  check(tables.LoginBonusSPReward), check(tables.LoginBonusCBReward);
}

// Names come from everywhere.
TEST(EveryFont, HasTheLettersOfNames) {
  Playing game(Newcomer);
  // Each glyph has a place of its own, and all that are missing share that of the box.
  const auto placeOf = [](const FontPtr& font, std::string_view letter) {
    const Glyph glyph = font->shape(letter, 30).glyphs.at(0);
    return std::tuple(glyph.page, glyph.part.x, glyph.part.y);
  };
  for (const char* file : {"", "UI/Font/plain", "UI/Font/FOT-Bullheaded", "UI/Font/FOT-KafuTechnoStd-E_0"})
    for (const char* letter : {"é", "я", "한", "简", "们", "龍"}) {
      const FontPtr font = Resources::get().font(file);
      // U+F0000 lies in a private use area, so it stands for a letter that the font lacks; a
      // letter placed elsewhere has a glyph of its own.
      EXPECT_NE(placeOf(font, letter), placeOf(font, "\U000F0000")) << file << " " << letter;
    }
}

}  // namespace
