/*
 * Loads scene templates by resource id and clones them for use. LoadTemplate and Preload share one
 * map of kept templates, while the async loads go past it. Template ids are checked before they
 * reach gdResource, and Release empties the map.
 */
#include "game/battle/core/scene/BattleResource.h"

#include "app/ClassWide.h"
#include "assets/bundles/gdResource.h"
#include "engine/base/Log.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"

namespace btl {
namespace {

// One that is missing is kept too, so that it is looked for only once.
auto& prefabs = ClassWide::ofGame<std::map<std::uint32_t, Template>>();

// A battle goes on without a template that isn't there: for it the id is 0, which loads nothing.
std::uint32_t checked(std::uint32_t res_id) {
  // Passes a row that isn't a .png and has either an asset bundle or a built-in path. Anything
  // else is logged and becomes 0.
  const auto* row = gdTable::Instance()->Resource.Item(res_id);
  if (row && !row->path.ends_with(".png") &&
      (row->assetbundle_id || !gdResource::GetBuiltInPath(res_id).empty()))
    return res_id;
  Log::warning("Load Failed res_id:" + std::to_string(res_id));
  return 0;
}

gdResource::Handler begin(std::uint32_t res_id) {
  return gdResource::LoadDownloadAsync<const SceneObject>(checked(res_id), gdResource::SCENE);
}

Task<Template> finish(gdResource::Handler load) {
  // The handler was taken by value, so it stays alive in the coroutine through the wait.
  co_await until([&] { return load->IsFinish(); });
  co_return load->GetAsset<const SceneObject>();
}

}  // namespace

Template BattleResource::LoadTemplate(std::uint32_t res_id, bool save) {
  // What is found may be null: a kept miss is returned without another load or warning.
  if (const auto kept = prefabs.find(res_id); kept != prefabs.end()) return kept->second;
  const Template loaded = gdResource::LoadDownload<const SceneObject>(checked(res_id), gdResource::SCENE)
                              ->GetAsset<const SceneObject>();
  if (save) prefabs[res_id] = loaded;
  return loaded;
}

Ref<SceneObject> BattleResource::LoadPrefab(std::uint32_t res_id, bool save, Ref<SceneObject> parent) {
  const Template prefab = LoadTemplate(res_id, save);
  return prefab ? prefab->clone(parent) : nullptr;
}

Task<Template> BattleResource::LoadTemplateAsync(std::uint32_t res_id) { return finish(begin(res_id)); }

Task<Ref<SceneObject>> BattleResource::LoadPrefabAsync(std::uint32_t res_id, Ref<SceneObject> parent) {
  const Template prefab = co_await LoadTemplateAsync(res_id);
  co_return prefab ? prefab->clone(parent) : nullptr;
}

TexturePtr BattleResource::LoadTexture2D(std::uint32_t res_id) {
  // Goes without checked(), which would turn a .png away.
  return gdResource::LoadDownload<Texture>(res_id, gdResource::SCENE)->GetAsset<Texture>();
}

Task<> BattleResource::Preload(std::vector<std::uint32_t> res_ids) {
  std::map<std::uint32_t, gdResource::Handler> loads;
  // All loads are begun before the first is awaited, so they overlap. Ids that are kept or
  // repeated are skipped: 5, 5, 7 with 7 kept starts one load.
  for (const std::uint32_t id : res_ids)
    if (!prefabs.contains(id) && !loads.contains(id)) loads[id] = begin(id);
  for (const auto& [id, load] : loads) {
    Template loaded = co_await finish(load);
    // Doesn't replace a template that LoadTemplate has kept in the meantime.
    prefabs.try_emplace(id, std::move(loaded));
  }
}

Task<> BattleResource::Preload() {
  std::vector<std::uint32_t> marked;
  for (const auto& row : gdTable::Instance()->Resource)
    if (row.preload == 1) marked.push_back(row.resource_id);
  return Preload(std::move(marked));
}

void BattleResource::Release() { prefabs.clear(); }

}  // namespace btl
