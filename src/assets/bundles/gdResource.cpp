/*
 * Turns a resource id or a path into a load handler. The tables decide where an asset comes from:
 * a row without a bundle leads to the files built into the game, another to the bundle store. Each
 * load from a bundle is counted under its scope, and unloading a scope gives exactly these counts
 * back to the store. The rest are lookups in the same tables.
 */
#include "assets/bundles/gdResource.h"

#include "assets/bundles/Bundle.h"
#include "assets/bundles/bsAssetBundle.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_Resource.h"

namespace {

// How often each bundle was asked for an asset.
struct Scopes : bsSingleton<Scopes> {
  // For each scope, loads by the bundle's name in the table since that scope was last unloaded.
  std::map<std::string, int> loads[gdResource::MAX];

  static std::map<std::string, int>& of(gdResource::SCOPE scope) {
    CreateInstance();
    return Instance()->loads[scope];
  }
};

class BuiltInLoad final : public bsLoadHandler {
 public:
  BuiltInLoad(Loading<AssetType::Asset> loading, const AssetType& type)
      : loading_(std::move(loading)), type_(type) {
    // Asked once here, so that a load that can finish at once has done so before the caller takes
    // the asset without asking IsFinish.
    loading_.finished();
  }
  bool IsFinish() const override { return loading_.finished(); }

 protected:
  std::any Asset() const override { return type_.typed(loading_.asset()); }

 private:
  mutable Loading<AssetType::Asset> loading_;
  AssetType type_;
};

// Textures and layouts are fetched by their name without the extension, "story/two" for
// "story/two.txt"; the rest is decoded from bytes. A missing file gives null silently, a failed
// decoding is logged as well.
AssetType::Asset readBuiltIn(const std::string& path, const AssetType& type) {
  Resources& resources = Resources::get();
  const std::string name = std::filesystem::path(path).replace_extension();
  const auto file = resources.fileOf(path);
  if (type.type == typeid(Texture)) return resources.texture(name);
  if (type.type == typeid(SceneObject) && (!file || path.ends_with(".xml"))) return resources.layout(name);

  const auto bytes = file ? std::make_shared<const Bytes>(*readBytes(*file)) : resources.bytes(name);
  if (!bytes) return nullptr;
  const Result<AssetType::Asset> asset = type.decode(*bytes, path);
  if (!asset) Log::error(path + ": " + asset.error());
  return asset ? *asset : nullptr;
}

}  // namespace

gdResource::Handler gdResource::builtIn(const std::string& path, const AssetType& type, bool atOnce) {
  // Path and type are copied, since a later read may run after the caller's strings are gone. An
  // empty path finishes at once, even when asked for asynchronously.
  const auto read = [path, type] { return path.empty() ? nullptr : readBuiltIn(path, type); };
  return std::make_shared<BuiltInLoad>(
      atOnce || path.empty() ? Loading<AssetType::Asset>([read] { return std::optional(read()); })
                             : Resources::get().later(read),
      type);
}

gdResource::Handler gdResource::load(std::uint32_t res_id, SCOPE scope, const AssetType& type, bool atOnce) {
  const auto* row = gdTable::Instance()->Resource.Item(res_id);
  if (row && row->assetbundle_id == 0) return builtIn(row->path, type, atOnce);
  const auto* bundle = BundleOf(res_id);
  if (!bundle && res_id != 0) Log::warning("Invalid ResourceId.  res_id: " + std::to_string(res_id));
  // Id 0 means no resource and gives an empty handler without a warning.
  if (!bundle || bsAssetBundle::IsBinaryFile(bundle->url)) return builtIn("", type, true);

  // Counted even if the load then fails.
  ++Scopes::of(scope)[bundle->url];
  const auto load = atOnce ? &bsAssetBundle::LoadAsset : &bsAssetBundle::LoadAssetAsync;
  return (bsAssetBundle::Instance()->*load)(bundle->url, Bundle::root + row->path, type);
}

void gdResource::UnloadAssetBundles(SCOPE scope) {
  // The counts are taken out before the loop, so a second call for the same scope gives nothing
  // back twice.
  for (const auto& [name, count] : std::exchange(Scopes::of(scope), {}))
    bsAssetBundle::Instance()->UnloadAssetBundle(name, count);
}

const Table::M_AssetbundleRow* gdResource::BundleOf(std::uint32_t res_id) {
  const auto* row = gdTable::Instance()->Resource.Item(res_id);
  return row ? gdTable::Instance()->Assetbundle.Item(row->assetbundle_id) : nullptr;
}

std::string gdResource::GetAssetPath(std::uint32_t res_id) {
  const auto* bundle = BundleOf(res_id);
  if (!bundle) return "";
  // A bundle was found, so the row exists. With "town" and "hd" the name becomes "town.hd".
  const std::string& variant = gdTable::Instance()->Resource.Item(res_id)->valiant;
  return bsAssetBundle::Instance()->GetAssetBundleLocalPath(bundle->url +
                                                            (variant.empty() ? "" : "." + variant));
}

bool gdResource::Exist(std::uint32_t res_id) {
  std::error_code unknown;
  // An error while looking counts as not there, instead of throwing.
  return std::filesystem::is_regular_file(GetAssetPath(res_id), unknown);
}

std::string gdResource::GetBuiltInPath(std::uint32_t res_id) {
  const auto* row = gdTable::Instance()->Resource.Item(res_id);
  return row ? Resources::get().fileOf(row->path).value_or("") : "";
}

const Table::M_ResourceRow* gdResource::FindByPath(std::string_view path) {
  for (const auto& row : gdTable::Instance()->Resource)
    if (row.path == path) return &row;
  return nullptr;
}

const Table::M_ResourceRow* gdResource::FindByFileName(std::string_view name) {
  for (const auto& row : gdTable::Instance()->Resource)
    if (std::string_view(row.path).substr(row.path.rfind('/') + 1) == name) return &row;
  return nullptr;
}
