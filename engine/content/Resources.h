#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/base/Manager.h"
#include "engine/base/Workers.h"
#include "engine/content/LayoutReader.h"
#include "engine/draw/Font.h"
#include "engine/ui/Atlas.h"

struct Drawings;
struct LatePicture;
class MadePictures;
class PictureAtlas;
namespace puppet {
struct Model;
}

// An object tree that is never seen itself: `layout->clone(parent)` makes an independent copy, named after it
// plus "(Clone)".
using Template = std::shared_ptr<const SceneObject>;

// Something that is loaded in one of the next frames: `co_await until([&] { return loading.finished(); });`
template <class T>
class Loading {
 public:
  explicit Loading(std::function<std::optional<T>()> step) : step_(std::move(step)) {}

  bool finished() {
    if (step_)
      if (auto loaded = step_()) {
        asset_ = std::move(*loaded);
        step_ = nullptr;
      }
    return !step_;
  }
  const T& asset() const { return asset_; }  // nothing before it has finished, or when there is none

 private:
  std::function<std::optional<T>()> step_;
  T asset_{};
};

// What the program brings along: files below its content folders, asked for by path without extension
// ("ui/home"). What doesn't exist, or leads out of the folders, is nothing and a line in the log. Whatever is
// loaded is shared, and kept until somebody releases what nobody uses.
class Resources : public Manager<Resources> {
 public:
  // The first folder that has a file counts.
  explicit Resources(std::vector<std::filesystem::path> folders);
  ~Resources();
  void addFolder(std::filesystem::path folder) { folders_.push_back(std::move(folder)); }
  // What pictures.xml makes pictures with, and where they are kept. Until then they are blank.
  void drawWith(const Drawings& drawings, const std::filesystem::path& kept = {});

  TexturePtr texture(std::string_view path);   // .png, or made by rule from its name
  FontPtr font(std::string_view path);         // .fonts: typefaces, a line each; "": the usual one
  AtlasPtr atlas(std::string_view name = {});  // all names are the same one, so that drawing batches
  Template layout(std::string_view path);      // .xml; "UI/home" may lie in any folder below UI/
  std::shared_ptr<const puppet::Model> model(std::string_view path);  // .puppet
  std::shared_ptr<const Bytes> bytes(std::string_view path);          // with any extension
  std::shared_ptr<const std::string> text(std::string_view path);     // the same

  std::optional<std::filesystem::path> fileOf(std::string_view path) const { return find(path, ""); }

  // The same, but not in this frame, nor more at once than a frame has time for, and with all its pictures:
  // `Resources::get().later([] { return Resources::get().texture("icon/icon_c00100"); })`
  template <class Load, class T = std::invoke_result_t<Load>>
  Loading<T> later(Load load) {
    return Loading<T>(
        [this, load, askedIn = Clock::get().frameCount(), loaded = std::optional<T>(), last = 0]() mutable {
          if (!loaded && hasTime(askedIn)) {
            loaded = load();
            last = Workers::lastBegun();
          }
          return Workers::isOver(last) ? loaded : std::nullopt;
        });
  }

  bool isCatchAll(std::string_view sprite) const;  // nobody has drawn it, and no rule is meant for it

  void releaseUnused();
  // From here on made pictures are blank: for tests that read many layouts and look at none.
  void makeBlankPictures();

  // Builds a scene from scenes/NAME.xml, whose elements may also be the game's own parts; for World.
  void makeScene(const std::string& name);

 private:
  struct ByName;
  using Path = std::filesystem::path;

  std::optional<Path> find(std::string_view path, std::string_view extension) const;
  std::optional<Path> layoutBelow(const Path& folder, const std::string& name) const;
  std::optional<Path> findAny(std::string_view path) const;
  std::optional<std::string> readLayout(const std::string& file) const;
  std::optional<LatePicture> readPicture(std::string_view path) const;
  FontPtr openFont(const std::string& path) const;
  // What `make` gives for this path, made at most once.
  template <class T, class Make>
  std::shared_ptr<T> keep(const char* kind, std::string_view path, std::string_view extension, Make make);
  void reportMissing(const char* kind, std::string_view path, std::string_view extension) const;
  bool hasTime(int askedIn);

  std::vector<Path> folders_;
  mutable std::map<std::string, std::map<std::string, Path>> layoutPlaces_;  // by folder, as last seen
  std::map<std::pair<std::string, std::string>, std::shared_ptr<const void>> kept_;  // by kind and path
  std::shared_ptr<const MadePictures> made_;
  std::unique_ptr<LayoutReader> layouts_;
  std::shared_ptr<PictureAtlas> atlas_;
  std::unique_ptr<ByName> byName_;
  int frame_ = 0;     // in which something was last loaded for later
  double begun_ = 0;  // when that frame began with it
};
