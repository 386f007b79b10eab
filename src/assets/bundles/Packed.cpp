/*
 * Connects the packer's output to the running engine. `use` registers the built-in tables and
 * resources; `fillCache` takes the place of login and download by reading the packed manifest and
 * linking the packed bundles into the device's data folder.
 */
#include "assets/bundles/Packed.h"

#include "app/Folders.h"
#include "assets/bundles/bsAssetBundle.h"
#include "assets/drawings/Drawings.h"
#include "engine/base/Files.h"
#include "engine/content/Resources.h"
#include "engine/data/Json.h"
#include "protocol/Master.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"

void Packed::use() {
  gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  Resources::get().addFolder(Folders::packed());
  Resources::get().drawWith(gameDrawings, readText(Folders::packed() / "kept.txt").value_or(""));
}

void Packed::fillCache(Bundles which) {
  const std::filesystem::path folder = Folders::packed();
  const auto info =
      fromJson<MasterResultProtocol::DownloadFileInfo>(readText(folder / "host.json").value_or(""));
  bsAssetBundle& bundles = *bsAssetBundle::Instance();
  if (!info || !bundles.InitializeExt(readBytes(folder / "host" / info->hash).value_or(Bytes())))
    throw std::runtime_error("there are no bundles in " + folder.string());
  bsAssetBundle::ValidData = true;

  for (const auto& row : gdTable::Instance()->Assetbundle) {
    if (which == Bundles::OfTheTwoDownloads && row.attr == 0) continue;
    std::error_code isThere;
    // The check for a local bundle follows the link, while deleting one removes only the link.
    // Failures land in `isThere` and are passed over, so a link from an earlier run doesn't stop
    // the loop.
    std::filesystem::create_symlink(folder / "cache" / bundles.GetAssetBundleNameWithHash(row.url),
                                    bundles.GetAssetBundleLocalPath(row.url), isThere);
  }
}
