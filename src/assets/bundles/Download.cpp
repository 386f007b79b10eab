/*
 * Finds out which bundles to download and fetches them through bsAssetBundle. missing starts from
 * the bundles that the device lacks, of from given resources, and both end in a Download that
 * holds nothing but names; sizes are looked up when asked for. fetch hands the names to the task
 * list of bsAssetBundle, which downloads share, so they take turns.
 */
#include "assets/bundles/Download.h"

#include <set>

#include "app/device/bsplugin.h"
#include "app/gsDebug.h"
#include "assets/bundles/bsAssetBundle.h"
#include "assets/bundles/gdResource.h"
#include "data/gdDownloadFileInfo.h"
#include "data/gdUserData.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "net/bsNetUtil.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"

namespace {

constexpr int spareMegabytes = 128;

std::set<std::string> bundlesOf(const Download::Ids& resources) {
  std::set<std::string> names;
  // Resources without a bundle are passed over, and a bundle that holds several of them is named
  // once.
  for (const std::uint32_t id : resources)
    if (const auto* bundle = gdResource::BundleOf(id)) names.insert(lowerCase(bundle->url));
  return names;
}

}  // namespace

Task<bool> Download::manifest() {
  const gdUserDataDownloadFileInfo info = gdUserData::DownloadFileInfo();
  if (info.size == 0) co_return false;
  Bytes container;
  // container lives in the coroutine's frame, so the callback can fill it by reference while the
  // download is awaited.
  co_await bsNetUtil::DataDownload(bsAssetBundle::DownloadServerPath() + info.hash, info.enc_size,
                                   [&](Bytes bytes) { container = std::move(bytes); });
  co_return bsAssetBundle::Instance()->InitializeExt(container, info.enc_key);
}

Download Download::missing() {
  return Download(bsAssetBundle::Instance()->GetAssetBundleNamesNotExistLocal());
}

Download Download::missing(std::uint8_t attr, const Ids& allow) {
  std::set<std::string> wanted = bundlesOf(allow);
  for (const auto& row : gdTable::Instance()->Assetbundle)
    if (row.attr & attr) wanted.insert(lowerCase(row.url));
  Download some = missing();
  // Keeps only names that are both missing and wanted, so a wanted bundle that is already on the
  // device drops out.
  std::erase_if(some.names_, [&](const std::string& name) { return !wanted.contains(name); });
  return some;
}

Download Download::of(const Ids& resources) {
  const bsAssetBundle& bundles = *bsAssetBundle::Instance();
  std::vector<std::string> names;
  for (const std::string& name : bundlesOf(resources)) {
    if (!bundles.IsInManifest(name))
      Log::warning("the manifest has no bundle " + name);
    else if (gsDebug::Instance()->UseForceOndemandDL || !bundles.IsAssetBundleExistLocal(name))
      names.push_back(name);
  }
  return Download(std::move(names));
}

int Download::megabytes() const {
  return static_cast<int>(bsAssetBundle::Instance()->DownloadSize(names_) >> 20);
}

bool Download::hasRoom(int leastMegabytes) const {
  // For a download of 300 megabytes 428 must be free; with leastMegabytes at 500 it is 628.
  return bsplugin::StoregeAvailableMb() >= std::max(megabytes(), leastMegabytes) + spareMegabytes;
}

// names comes by value, so the Download may be gone while the coroutine still runs.
Task<bool> Download::fetch(std::vector<std::string> names, Progress progress) {
  bsAssetBundle& bundles = *bsAssetBundle::Instance();
  // turn lives until the coroutine ends, because the tasks and errors read below belong to the
  // shared list.
  const Token turn = co_await bundles.DownloadTurns.take();
  bundles.CancelTasks();
  bundles.CleanupLocal();
  bundles.RequestTaskDownloadToLocal(names);
  const int all = bundles.TaskNums();
  co_await until([&] {
    // Of 10 tasks with 3 left and 1 failed, 6 have arrived. Failed ones never count, so after an
    // error the last report stays below all.
    if (progress) progress(all - bundles.TaskNums() - static_cast<int>(bundles.TaskErrors().size()), all);
    return bundles.TaskNums() == 0;
  });
  const auto& errors = bundles.TaskErrors();
  if (!errors.empty()) Log::warning("error! : Count=" + printNumber(errors.size()));
  for (const auto& [name, error] : errors) Log::info(name + ": " + error);
  co_return errors.empty();
}
