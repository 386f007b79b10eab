#include "game/battle/stage/characters/FaceCamera.h"

#include "engine/ui/Painter.h"
#include "game/battle/stage/characters/BattleCharacter.h"

namespace btl {
namespace {

constexpr float CAMERA_OFFSET_Y = 115, CAMERA_OFFSET_Y_LARGE = 130;

// `side` is that of the square on the stage which the picture shows, `height` that of its middle.
TexturePtr render(const SceneObject& look, int pixels, float side, float height) {
  const auto picture = Texture::target(pixels, pixels);
  const float zoom = static_cast<float>(pixels) / side;
  Painter::get().drawNow(look, *picture, zoom, {0, -height * zoom});
  return picture;
}

}  // namespace

FaceCamera FaceCamera::CreateTextureOne(const BattleCharacter& target) {
  const float height = target.isStout() ? CAMERA_OFFSET_Y_LARGE : CAMERA_OFFSET_Y;
  return {render(*target.look(), TEXTURESIZE1, 128, height),
          render(*target.look(), TEXTURESIZE2, 160, height - 5)};
}

}  // namespace btl
