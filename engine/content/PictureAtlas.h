#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/LatePicture.h"
#include "engine/ui/Atlas.h"

// Sprites that come to be when they are first asked for, side by side on large pages so that drawing batches.
class PictureAtlas : public Atlas {
 public:
  struct Drawing {
    LatePicture picture;
    Vec2 border;  // left and right, top and bottom
  };
  using Source = std::function<std::optional<Drawing>(std::string_view name)>;
  explicit PictureAtlas(Source source) : source_(std::move(source)) {}

  const AtlasSprite* find(std::string_view name) const override;

 private:
  struct Row {
    TexturePtr page;
    int top, height, used;
  };
  AtlasSprite place(Drawing sprite) const;
  Row& rowFor(int width, int height) const;

  Source source_;
  mutable std::map<std::string, std::optional<AtlasSprite>, std::less<>> sprites_;
  mutable std::vector<Row> rows_;  // on the last one's page there is still room below it
};
