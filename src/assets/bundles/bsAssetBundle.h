#pragma once
#include <list>
#include <map>
#include <set>

#include "app/bsLoadHandler.h"
#include "app/bsSingleton.h"
#include "assets/bundles/AssetType.h"
#include "assets/bundles/Manifest.h"
#include "engine/task/Turns.h"

class Bundle;

// Downloads bundles of art and sound, keeps them on the device, and loads assets from them. Screens don't
// call it: they load by resource id (gdResource), and have what is missing fetched (gsDownload, Download).
class bsAssetBundle : public bsSingleton<bsAssetBundle> {
 public:
  using Names = std::vector<std::string>;
  using Handler = std::shared_ptr<bsLoadHandler>;

  // Downloaded sounds may be used in place of those that are built in. The title sets it.
  static inline bool ValidData = false;

  bsAssetBundle();
  ~bsAssetBundle();
  void Update();  // each frame

  // ---- the manifest. Without one there are no bundles.

  // Reads the host's container. False, and nothing changes, when it isn't one. An empty key is our own.
  bool InitializeExt(ByteView container, const std::string& key = "");
  const Manifest& GetManifest() const { return manifest_; }
  bool IsInManifest(const std::string& name) const { return manifest_.find(name); }
  // Of a bundle that the host has as "town.hd" and "town.sd", the first of these is taken, whichever is
  // named.
  Names Variants;

  // ---- the files

  static std::string DownloadLocalPath();   // ends in "/"
  static std::string DownloadServerPath();  // the same
  // A sound's or a script's file lies on the device as it is. All other bundles stay enciphered.
  static bool IsBinaryFile(std::string_view name);
  static bool IsNonAssetFile(std::string_view name);  // named after one file that it brings, raw or not

  std::string GetAssetBundleNameWithHash(const std::string& name) const;  // empty for an unknown bundle
  std::string GetAssetBundleLocalPath(const std::string& name) const;     // the same
  bool IsAssetBundleExistLocal(const std::string& name) const;
  Names GetAssetBundleNamesNotExistLocal() const;
  std::uint64_t DownloadSize(const Names& names) const;

  void CleanupLocal();  // deletes the files of bundles that the manifest no longer has
  void CleanupAll();    // of all bundles
  int GetRemoveAssetBundleFileNum(const Names& names) const;
  int RemoveAssetBundle(const Names& names);  // how many files it deleted

  // ---- the queue. Its counts are those of the downloads since the last cancel.

  enum SEQ { DOWNLOAD_TO_LOCAL, DOWNLOAD_TO_LOCAL_AND_MEMORY, DOWNLOAD_TO_MEMORY, LOCAL_TO_MEMORY };
  void LoadAssetBundle(const std::string& name, SEQ kind);         // with those that it depends on
  bool IsAssetBundleRequestedTask(const std::string& name) const;  // queued or running
  void RequestTaskDownloadToLocal(const Names& names);
  void CancelTasks();  // the downloads; loads go on

  Turns DownloadTurns;   // for those who cancel, request and count
  int TaskNums() const;  // queued or running
  int TaskDoneNums() const { return doneNums_; }
  const std::map<std::string, std::string>& TaskErrors() const { return errors_; }  // by bundle

  // ---- assets. A handler is never null; what can't be loaded is logged, and ends without an asset.

  Handler LoadAsset(const std::string& name, const std::string& asset, const AssetType& type);
  Handler LoadAssetAsync(const std::string& name, const std::string& asset, const AssetType& type);
  // Gives back so many loads. A bundle that was loaded more often stays, and so does its count.
  void UnloadAssetBundle(const std::string& name, int count);
  bool IsLoaded(const std::string& name) const;

 private:
  struct Loaded;
  struct Sequence;
  class Load;

  std::string RemapVariantName(std::string name) const;
  Names dependenciesOf(const std::string& name) const;
  void clean(const std::set<std::string>& except);
  bool request(const std::string& name, SEQ kind);
  bool mayStart(const Sequence& sequence) const;
  Task<> work(Sequence& sequence);
  void end(Sequence& sequence);
  void settle(Loaded& loaded, Result<Bundle> bundle);
  void take(Load& load);

  Manifest manifest_;
  std::list<Sequence> sequences_;  // in the order in which they were asked for
  std::map<std::string, std::string> errors_;
  int doneNums_ = 0;
  std::map<std::string, std::shared_ptr<Loaded>> loaded_;  // from their request on
  std::list<std::weak_ptr<Load>> waiting_;
};
