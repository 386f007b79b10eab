#pragma once
#include "app/bsLoadHandler.h"
#include "engine/content/Resources.h"

namespace Table {
struct M_ResourceRow;
}

// Loads assets: Texture, Font, const SceneObject (a template), const std::string (a text file) or const
// Bytes. Nothing is downloaded yet: all come with the game.
class gdResource {
 public:
  enum SCOPE { RESIDENT, SCENE, USER };  // how long a downloaded bundle stays loaded
  // Never null. What doesn't exist has no asset when it has finished.
  using Handler = std::shared_ptr<bsLoadHandler>;

  // By path; an extension doesn't count. An empty one stands for nothing.
  template <class T>
  static Handler LoadResources(const std::string& path) {
    const auto asset = path.empty() ? nullptr : (Resources::get().*loaderOf<T>)(withoutExtension(path));
    return std::make_shared<LoadHandler<T>>(
        Loading<std::shared_ptr<T>>([asset] { return std::optional(asset); }));
  }
  template <class T>
  static Handler LoadResourcesAsync(const std::string& path) {
    if (path.empty()) return LoadResources<T>(path);
    return std::make_shared<LoadHandler<T>>(Resources::get().later(loaderOf<T>, withoutExtension(path)));
  }

  // By their row of M_Resource: from the bundle that it names, or else as above.
  template <class T>
  static Handler LoadDownload(std::uint32_t res_id, SCOPE) {
    return LoadResources<T>(pathOf(res_id));
  }
  template <class T>
  static Handler LoadDownloadAsync(std::uint32_t res_id, SCOPE) {
    return LoadResourcesAsync<T>(pathOf(res_id));
  }
  static void UnloadAssetBundles(SCOPE) {}

  // The first row of that path, or of that name after its last slash; null when there is none.
  static const Table::M_ResourceRow* FindByPath(std::string_view path);
  static const Table::M_ResourceRow* FindByFileName(std::string_view name);

 private:
  template <class T>
  static constexpr auto loaderOf = &Resources::bytes;

  template <class T>
  class LoadHandler final : public bsLoadHandler {
   public:
    explicit LoadHandler(Loading<std::shared_ptr<T>> loading) : loading_(std::move(loading)) {
      loading_.finished();
    }
    bool IsFinish() const override { return loading_.finished(); }

   protected:
    std::any Asset() const override { return loading_.asset(); }

   private:
    mutable Loading<std::shared_ptr<T>> loading_;
  };

  static std::string withoutExtension(const std::string& path);
  static std::string pathOf(std::uint32_t res_id);
};

template <>
inline constexpr auto gdResource::loaderOf<Texture> = &Resources::texture;
template <>
inline constexpr auto gdResource::loaderOf<Font> = &Resources::font;
template <>
inline constexpr auto gdResource::loaderOf<const SceneObject> = &Resources::layout;
template <>
inline constexpr auto gdResource::loaderOf<const std::string> = &Resources::text;
