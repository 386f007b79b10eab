/*
 * Keeps two outfits apart: the one chosen and the one the figurine wears. Choosing starts the
 * loads for what differs between them, and putting on moves the result to the figurine just before
 * something is drawn. Still pictures go through a resting pose into a new texture, while the
 * motion is drawn into one that is kept.
 */
#include "ui/common/AvatarFigure.h"

#include "tables/ids/Values.h"
#include "ui/common/cmnUtilities.h"

namespace {

// The largest weapon just stays in the picture when it is raised.
constexpr Vec2 fullZoom{0.8f, 0.8f}, fullFeet{0, -180};
// The middle of an icon lies above that of the face, so that the tallest hair stays whole.
constexpr float iconZoom = 0.56f, thinMiddle = 206, stoutMiddle = 240;

// An icon has round corners.
void cutByMask(Image& icon) {
  // A pixel fades by its distance from a square whose half side is 64 - 18 = 46. At the corner
  // both distances are 17.5, together about 24.7, so alpha becomes 0; in the middle of an edge
  // 18.5 - 17.5 = 1 keeps it.
  constexpr float radius = 18, half = AvatarFigure::iconSize / 2;
  const auto beyond = [](int pixel) {
    return std::max(std::abs(float(pixel) + 0.5f - half) - (half - radius), 0.f);
  };
  for (int i = 0; i < icon.width * icon.height; ++i) {
    const float inside = radius + 0.5f - Vec2{beyond(i % icon.width), beyond(i / icon.width)}.length();
    std::uint8_t& alpha = icon.pixels[4 * i + 3];
    alpha = static_cast<std::uint8_t>(alpha * std::clamp(inside, 0.f, 1.f));
  }
}

template <class T>
std::shared_ptr<T> load(std::uint32_t res_id) {
  if (res_id == 0) return nullptr;
  auto asset = cmnUtilities::CreateResource<T>(res_id);
  if (!asset) Log::error("an avatar is drawn without resource " + std::to_string(res_id));
  return asset;
}

}  // namespace

void AvatarFigure::dress(const AvatarLook& look) {
  AvatarLook shown = look;
  shown.aura = 0;
  const AvatarDress before = std::exchange(chosen_, AvatarDress::of(shown));
  isStout_ = look.body_type == Table::eU_AvatarBodyType::eFat;
  // Choosing the same again must not throw away loads that are still under way.
  if (chosen_.templates[0] == before.templates[0] && chosen_.textures == before.textures) return;
  loads_.clear();
  // Compared with what is worn, not with the choice before, which may never have been put on.
  if (chosen_.templates[0] != worn_.templates[0])
    loads_.push_back(cmnUtilities::LoadResource<const puppet::Model>(chosen_.templates[0], false));
  for (int slot = 0; slot < AvatarDress::Max; ++slot)
    if (chosen_.textures[slot] != worn_.textures[slot] && chosen_.textures[slot] != 0)
      loads_.push_back(cmnUtilities::LoadResource<Texture>(chosen_.textures[slot], false));
}

bool AvatarFigure::isReady() const {
  return !Workers::exists() || std::ranges::all_of(loads_, [](const auto& load) { return load->IsFinish(); });
}

void AvatarFigure::putOn() {
  std::array<TexturePtr, AvatarDress::Max> textures;
  for (int slot = 0; slot < AvatarDress::Max; ++slot) {
    // An unchanged slot keeps its texture. If that is empty, it is loaded again here, and id 0
    // stays empty.
    if (chosen_.textures[slot] == worn_.textures[slot]) textures[slot] = figurine_->texture(slot);
    if (!textures[slot]) textures[slot] = load<Texture>(chosen_.textures[slot]);
  }
  if (chosen_.templates[0] != worn_.templates[0] || figurine_->clip() < 0)
    figurine_->setModel(load<const puppet::Model>(chosen_.templates[0]));
  for (int slot = 0; slot < AvatarDress::Max; ++slot) figurine_->setTexture(slot, textures[slot]);
  worn_ = chosen_;
  loads_.clear();
}

void AvatarFigure::rest() {
  putOn();
  figurine_.play("wait");
  figurine_->stop();
}

TexturePtr AvatarFigure::full() {
  rest();
  auto picture = Texture::target(fullSize, fullSize);
  figurine_.drawInto(*picture, fullZoom, fullFeet);
  return picture;
}

TexturePtr AvatarFigure::icon() {
  rest();
  const auto picture = Texture::target(iconSize, iconSize);
  // A stout figure is moved down by 0.56 * 240 = 134.4, a thin one by 115.36.
  figurine_.drawInto(*picture, {iconZoom, iconZoom}, {0, -iconZoom * (isStout_ ? stoutMiddle : thinMiddle)});
  Image image = picture->read();
  cutByMask(image);
  return Texture::from(image);
}

void AvatarFigure::beginWin() {
  putOn();
  figurine_->stop();
  figurine_.play("win");
}

// Doesn't put anything on: a new choice shows only after beginWin, full or icon.
const TexturePtr& AvatarFigure::step(float seconds) {
  if (!moving_) moving_ = Texture::target(fullSize, fullSize);
  figurine_->advance(seconds);
  figurine_.drawInto(*moving_, fullZoom, fullFeet);
  return moving_;
}
