#pragma once
#include "engine/content/Resources.h"
#include "engine/task/Task.h"

namespace btl {

// The battle's templates and pictures by their id in M_Resource. What can't be loaded is nothing.
//
//   const auto spark = BattleResource::LoadPrefab(Resource::critical, true, parent);
struct BattleResource {
  // With `save` the template is kept until the battle ends.
  static Template LoadTemplate(std::uint32_t res_id, bool save = true);
  static Ref<SceneObject> LoadPrefab(std::uint32_t res_id, bool save,
                                     Ref<SceneObject> parent = {});  // a copy
  // The same in one of the next frames. They neither keep a template nor use one that is kept.
  static Task<Template> LoadTemplateAsync(std::uint32_t res_id);
  static Task<Ref<SceneObject>> LoadPrefabAsync(std::uint32_t res_id, Ref<SceneObject> parent = {});
  static TexturePtr LoadTexture2D(std::uint32_t res_id);
  static TexturePtr LoadTexture2DPath(const std::string& path) { return Resources::get().texture(path); }

  // These keep them, and load as many in a frame as it has time for.
  static Task<> Preload(std::vector<std::uint32_t> res_ids);
  static Task<> Preload();  // those that M_Resource marks for it
  static void Release();
};

}  // namespace btl
