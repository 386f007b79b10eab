/*
 * Finds content files in the folders, the first folder winning, and turns them into textures,
 * fonts, layouts, models, bytes or text. These loads go through keep(), which holds the result by
 * kind and path, failures included, until releaseUnused() drops what nobody else holds. Textures
 * and sprites without a readable .png are made by the rules in made_, where one fits. Sprites live
 * in the atlas instead and scenes go to World, so neither is held by keep().
 */
#include "engine/content/Resources.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/MadePictures.h"
#include "engine/content/Parts.h"
#include "engine/content/PictureAtlas.h"
#include "engine/puppet/Model.h"
#include "engine/scene/World.h"
#include "engine/ui/Looks.h"

namespace {

constexpr double longestInAFrame = 0.008;  // seconds for what may come later

constexpr std::string_view usualFont = "UI/Font/usual";

// Without a slash rfind gives npos, and npos + 1 is 0: the whole path is the name.
std::string_view nameIn(std::string_view path) { return path.substr(path.rfind('/') + 1); }

// The closure shares the rules, so a picture still waiting to be drawn keeps them alive when
// drawWith() puts others in their place.
LatePicture drawn(std::shared_ptr<const MadePictures> rules, const MadePictures::Plan& plan) {
  return {static_cast<int>(plan.size.x), static_cast<int>(plan.size.y),
          [rules = std::move(rules), plan] { return Bitmap(rules->draw(plan)); }};
}

}  // namespace

// What widgets call by name.
struct Resources::ByName : Looks {
  Resources& all;
  explicit ByName(Resources& resources) : all(resources) {}
  AtlasPtr atlas(std::string_view name) override { return all.atlas(name); }
  TexturePtr texture(std::string_view path) override { return all.texture(path); }
  FontPtr font(std::string_view name) override { return all.font(name); }
  std::shared_ptr<const puppet::Model> model(std::string_view path) override { return all.model(path); }
};

Resources::Resources(std::vector<Path> folders) : folders_(std::move(folders)) {
  // There must be rules before the first request. Folders added afterwards aren't searched for
  // pictures.xml until drawWith() is called again.
  drawWith({});
  // Knows the toolkit's elements alone; makeScene() has a reader of its own that may know the
  // game's parts too.
  layouts_ = std::make_unique<LayoutReader>([this](auto& file) { return readLayout(file); }, toolkit());
  atlas_ = std::make_shared<PictureAtlas>([this](std::string_view name) {
    // Asked for even when there is a .png, since the border comes from the rule. made_ is read at
    // each call, so new rules count for sprites not yet asked for.
    const auto plan = made_->planOfSprite(name);
    auto picture = readPicture("sprites/" + std::string(name));
    if (!picture && plan) picture = drawn(made_, *plan);
    if (!picture) return std::optional<PictureAtlas::Drawing>();
    return std::optional(PictureAtlas::Drawing{std::move(*picture), plan ? plan->border : Vec2{}});
  });
  byName_ = std::make_unique<ByName>(*this);
}
Resources::~Resources() = default;

// Replaces the rules for names still to come; textures already kept and sprites already in the
// atlas stay as they are.
void Resources::drawWith(const Drawings& drawings, const Path& kept) {
  const auto rules = find("pictures", ".xml");
  made_ = std::make_shared<MadePictures>("pictures.xml", rules ? *readText(*rules) : "<pictures/>", drawings,
                                         kept);
}

// ---- files

std::optional<std::filesystem::path> Resources::find(std::string_view path,
                                                     std::string_view extension) const {
  const std::string relative = std::string(path) + std::string(extension);
  for (const Path& folder : folders_) {
    const auto file = insideFolder(folder, relative);
    if (!file) continue;
    if (std::filesystem::is_regular_file(*file)) return file;
    // "UI/home" that isn't at UI/home.xml is looked for by file name in the folders below UI/,
    // before the next content folder gets its turn.
    if (!relative.starts_with("UI/") || !relative.ends_with(".xml")) continue;
    if (const auto there = layoutBelow(file->parent_path(), file->filename())) return there;
  }
  return {};
}

std::optional<std::filesystem::path> Resources::layoutBelow(const Path& folder,
                                                            const std::string& name) const {
  auto& places = layoutPlaces_[folder.string()];
  const auto known = places.find(name);
  // A remembered place counts while the file is still there. Otherwise the folder is listed
  // afresh, so a name that doesn't exist costs a walk through the whole tree at each call.
  if (known != places.end() && std::filesystem::is_regular_file(known->second)) return known->second;
  places.clear();
  if (!std::filesystem::is_directory(folder)) return {};
  // emplace keeps the first of two files with the same name, and the order of the walk is
  // unspecified: names below one folder should be unique.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".xml") places.emplace(entry.path().filename(), entry.path());
  const auto found = places.find(name);
  return found == places.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::filesystem::path> Resources::findAny(std::string_view path) const {
  // The dot keeps "script" from matching "script2.bbq"; "script.old.txt" would still match.
  const std::string start = std::string(nameIn(path)) + ".";
  for (const Path& folder : folders_)
    if (const auto file = insideFolder(folder, path))
      for (const std::string& name : listFolder(file->parent_path()))
        if (name.starts_with(start) && std::filesystem::is_regular_file(file->parent_path() / name))
          return file->parent_path() / name;
  return {};
}

std::optional<std::string> Resources::readLayout(const std::string& file) const {
  const auto found = find(file, "");
  return found ? readText(*found) : std::nullopt;
}

std::optional<LatePicture> Resources::readPicture(std::string_view path) const {
  const auto file = find(path, ".png");
  if (!file) return {};
  auto picture = LatePicture::read(*readBytes(*file));
  if (picture) return std::move(*picture);
  Log::error(file->string() + ": " + picture.error());
  return {};
}

// A file that is there but can't be read was reported with its mistake.
void Resources::reportMissing(const char* kind, std::string_view path, std::string_view extension) const {
  if (!find(path, extension))
    Log::error("there is no " + std::string(kind) + " \"" + std::string(path) + "\"");
}

// ---- what is kept

template <class T, class Make>
std::shared_ptr<T> Resources::keep(const char* kind, std::string_view path, std::string_view extension,
                                   Make make) {
  // The slot exists before make() runs and stays when it gives nothing, so a failure is reported
  // once and not tried again. A request for the same kind and path from within make() would get
  // nothing.
  const auto [slot, isNew] = kept_.try_emplace({kind, std::string(path)});
  if (isNew) {
    slot->second = make();
    if (!slot->second) reportMissing(kind, path, extension);
  }
  // The map has forgotten the type. The cast holds because each kind is used with one type; a new
  // kind needs a name of its own.
  return std::const_pointer_cast<T>(std::static_pointer_cast<const T>(slot->second));
}

void Resources::releaseUnused() {
  // A layout that goes may have been the last to hold its pictures. Fonts are few, and slow to open.
  const auto isUnused = [](const auto& one) {
    // A count of 1 is the map's own hold. 0 is a failed load, which is forgotten here and so tried
    // again at the next request.
    return one.second.use_count() <= 1 && one.first.first != "font";
  };
  while (std::erase_if(kept_, isUnused) > 0) continue;
}

void Resources::makeBlankPictures() { drawWith({}); }

TexturePtr Resources::texture(std::string_view path) {
  return keep<Texture>("picture", path, ".png", [&] {
    auto picture = readPicture(path);
    // The rules see the last part of the path: "icon/icon_c00100" is "icon_c00100" to them. They
    // also step in for a .png that can't be read, after its error was logged.
    if (const auto plan = picture ? std::nullopt : made_->planOfPicture(nameIn(path)))
      picture = drawn(made_, *plan);
    return picture ? Texture::from(std::move(*picture)) : nullptr;
  });
}

FontPtr Resources::font(std::string_view path) {
  if (path.empty()) path = usualFont;
  auto font = keep<Font>("font", path, "", [&] { return openFont(std::string(path)); });
  // The usual font is the end of the line, so this calls itself once at most. What it finds isn't
  // stored under the missing name, whose slot stays empty.
  return font || path == usualFont ? font : this->font(usualFont);
}

// Letters that the first typeface lacks come from those after it. One that isn't installed is left out.
FontPtr Resources::openFont(const std::string& path) const {
  const auto list = find(path, ".fonts");
  if (!list) return nullptr;
  auto files = split(*readText(*list), "\n");
  FontPtr font;
  // Backwards, because each typeface is given its successor when it is loaded: for A, B, C first
  // C, then B with C, then A with B. If none is installed the result is null.
  for (auto file = files.rbegin(); file != files.rend(); ++file)
    if (std::filesystem::is_regular_file(trim(*file))) font = Font::load(trim(*file), font);
  return font;
}

bool Resources::isCatchAll(std::string_view sprite) const {
  return !sprite.empty() && made_->isCatchAll(sprite) && !find("sprites/" + std::string(sprite), ".png");
}

AtlasPtr Resources::atlas(std::string_view) { return atlas_; }

Template Resources::layout(std::string_view path) {
  return keep<const SceneObject>("layout", path, ".xml",
                                 [&] { return Template(layouts_->read(std::string(path))); });
}

std::shared_ptr<const puppet::Model> Resources::model(std::string_view path) {
  return keep<const puppet::Model>("puppet", path, ".puppet", [&]() -> std::shared_ptr<const puppet::Model> {
    const auto file = find(path, ".puppet");
    if (!file) return nullptr;
    auto model = puppet::Model::decode(*readBytes(*file));
    if (model) return std::make_shared<puppet::Model>(std::move(*model));
    Log::error(file->string() + ": " + model.error());
    return nullptr;
  });
}

std::shared_ptr<const Bytes> Resources::bytes(std::string_view path) {
  return keep<const Bytes>("file", path, "", [&]() -> std::shared_ptr<const Bytes> {
    const auto file = findAny(path);
    return file ? std::make_shared<Bytes>(*readBytes(*file)) : nullptr;
  });
}

std::shared_ptr<const std::string> Resources::text(std::string_view path) {
  return keep<const std::string>("text", path, "", [&]() -> std::shared_ptr<const std::string> {
    const auto file = findAny(path);
    return file ? std::make_shared<std::string>(*readText(*file)) : nullptr;
  });
}

// ---- later

bool Resources::hasTime(int askedIn) {
  const Clock& clock = Clock::get();
  // The first question in a frame starts the clock, so the time counts from there and not from the
  // frame's beginning. With loads of 5 ms the second starts at 5 and the third, at 10, has to
  // wait. A load that has begun is never cut short, and the first may take longer than the limit.
  if (std::exchange(frame_, clock.frameCount()) != clock.frameCount()) begun_ = clock.realTime();
  return frame_ != askedIn && clock.realTime() - begun_ < longestInAFrame;
}

// ---- scenes

void Resources::makeScene(const std::string& name) {
  LayoutReader reader([this](auto& file) { return readLayout(file); },
                      Parts::exists() ? Parts::get().kinds() : toolkit());
  auto scene = reader.read("scenes/" + name);
  // An existing scene with a mistake in it adds no line here.
  if (!scene) return reportMissing("scene", "scenes/" + name, ".xml");
  World::get().populate(std::move(scene));
}
