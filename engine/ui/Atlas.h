#pragma once
#include <memory>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"

// A picture among others in one texture. Its borders keep their size when it is drawn sliced.
struct AtlasSprite {
  TexturePtr texture;
  Rect part;  // in the texture's pixels from its top left corner
  float left = 0, right = 0, bottom = 0, top = 0;
};

class Atlas {
 public:
  virtual ~Atlas() = default;
  virtual const AtlasSprite* find(std::string_view name) const = 0;  // lives as long as the atlas, or nothing
};

using AtlasPtr = std::shared_ptr<const Atlas>;
