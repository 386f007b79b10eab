#pragma once
#include "engine/task/Task.h"

// Bundles that the device lacks, and their download. Whoever has one fetched shows the dialogs:
//
//   Download download = Download::missing(eM_AssetbundleAttr::FIRST_DOWNLOAD);
//   if (download.empty()) co_return;
//   while (!download.hasRoom()) co_await tellOfTheRoom();
//   const bool arrived = co_await download.run([&](int now, int max) { indicator->SetCount(now, max); });
class Download {
 public:
  using Ids = std::vector<std::uint32_t>;  // of M_Resource

  // Fetches and reads the container that the master reply has named, behind the dialog that asks to try
  // again. False when there is none, or it can't be read.
  static Task<bool> manifest();

  static Download missing();  // all
  // Those with one of these bits of eM_AssetbundleAttr, and those that hold these resources.
  static Download missing(std::uint8_t attr, const Ids& allow = {});
  // Those that hold these resources. A bundle that the manifest lacks is logged and left out.
  static Download of(const Ids& resources);

  bool empty() const { return names_.empty(); }
  int count() const { return static_cast<int>(names_.size()); }
  int megabytes() const;                       // rounded down
  bool hasRoom(int leastMegabytes = 0) const;  // for it, or for so many if it is smaller, and 128 more

  // Whether all have arrived. It waits for a download that is under way, clears away the files of older
  // manifests, and then tells in every frame how many of how many are there.
  using Progress = std::function<void(int now, int max)>;
  Task<bool> run(Progress progress = {}) const { return fetch(names_, std::move(progress)); }

 private:
  explicit Download(std::vector<std::string> names) : names_(std::move(names)) {}
  static Task<bool> fetch(std::vector<std::string> names, Progress progress);

  std::vector<std::string> names_;
};
