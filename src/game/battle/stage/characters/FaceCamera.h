#pragma once
#include "engine/draw/Texture.h"

namespace btl {

class BattleCharacter;

// The face of a fighter as it stands on the stage, also while it is hidden.
//
//   const FaceCamera faces = FaceCamera::CreateTextureOne(*character);
struct FaceCamera {
  static constexpr int TEXTURESIZE1 = 64, TEXTURESIZE2 = 256;

  TexturePtr small, large;

  static FaceCamera CreateTextureOne(const BattleCharacter& target);
};

}  // namespace btl
