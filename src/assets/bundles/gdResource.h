#pragma once
#include "app/bsLoadHandler.h"
#include "assets/bundles/AssetType.h"
#include "engine/content/Resources.h"

namespace Table {
struct M_AssetbundleRow;
struct M_ResourceRow;
}  // namespace Table

// Loads assets, of the types that AssetType.h lists. Screens use cmnUtilities::CreateResource.
class gdResource {
 public:
  // How long a downloaded bundle stays loaded: SCENE until the scene changes, the others until they are
  // unloaded.
  enum SCOPE { RESIDENT, SCENE, USER, MAX };
  // Never null. What doesn't exist has no asset when it has finished.
  using Handler = std::shared_ptr<bsLoadHandler>;

  // By their row of M_Resource: from the bundle that it names, or built in when it names none. A raw file is
  // no asset: it is opened by its path.
  template <class T>
  static Handler LoadDownload(std::uint32_t res_id, SCOPE scope) {
    return load(res_id, scope, AssetType::of<T>(), true);
  }
  template <class T>
  static Handler LoadDownloadAsync(std::uint32_t res_id, SCOPE scope) {
    return load(res_id, scope, AssetType::of<T>(), false);
  }
  static void UnloadAssetBundles(SCOPE scope);

  // What is built in, by its path. An empty one stands for nothing.
  template <class T>
  static Handler LoadResources(const std::string& path) {
    return builtIn(path, AssetType::of<T>(), true);
  }
  template <class T>
  static Handler LoadResourcesAsync(const std::string& path) {
    return builtIn(path, AssetType::of<T>(), false);
  }

  // Where the file of a resource's bundle lies once it is downloaded; empty when it has none.
  static std::string GetAssetPath(std::uint32_t res_id);
  static bool Exist(std::uint32_t res_id);
  static std::string GetBuiltInPath(std::uint32_t res_id);  // empty when the game brings no such file

  // All null when there is none.
  static const Table::M_AssetbundleRow* BundleOf(std::uint32_t res_id);
  static const Table::M_ResourceRow* FindByPath(std::string_view path);
  static const Table::M_ResourceRow* FindByFileName(std::string_view name);  // what follows the last slash

 private:
  static Handler builtIn(const std::string& path, const AssetType& type, bool atOnce);
  static Handler load(std::uint32_t res_id, SCOPE scope, const AssetType& type, bool atOnce);
};
