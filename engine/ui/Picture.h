#pragma once
#include <optional>

#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

// Shows a texture, a part of one, or nothing.
class Picture : public Widget {
 public:
  using Inert = Picture;
  static const ComponentKind kind;

  const TexturePtr& texture() const { return texture_; }
  void setTexture(TexturePtr texture);
  void setTexturePath(const std::string& path);
  void useOwnSize();  // that of the texture or its part

  void setPart(const Rect& pixels) { part = pixels; }
  std::optional<Rect> part;  // in the texture's pixels from its top left corner; nothing: all of it
  bool mirrored = false;

  void draw(Canvas& canvas, const Affine& place, float alpha) override;
  const Texture* mainTexture() const override { return texture_.get(); }
  std::unique_ptr<Component> copy() const override { return std::make_unique<Picture>(*this); }

 private:
  Rect shownPart() const;

  TexturePtr texture_;
};
