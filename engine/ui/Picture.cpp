/*
 * Draws a texture, or a part of it, over the widget's area. Without a texture, draw() and
 * useOwnSize() do nothing.
 */
#include "engine/ui/Picture.h"

#include "engine/draw/Canvas.h"
#include "engine/ui/Looks.h"

const ComponentKind Picture::kind = ComponentKind::of<Picture>(
    "picture", &Widget::kind,
    {property("texture", &Picture::setTexturePath), property("part", &Picture::setPart),
     property("mirrored", &Picture::mirrored)});

void Picture::setTexture(TexturePtr texture) { texture_ = std::move(texture); }

void Picture::setTexturePath(const std::string& path) {
  // An empty path takes the texture away, and so does any path while there is no Looks.
  setTexture(path.empty() || !Looks::exists() ? nullptr : Looks::get().texture(path));
}

Rect Picture::shownPart() const {
  if (part || !texture_) return part.value_or(Rect{});
  return {0, 0, static_cast<float>(texture_->width()), static_cast<float>(texture_->height())};
}

void Picture::useOwnSize() {
  if (texture_) setSize(shownPart().size());
}

void Picture::draw(Canvas& canvas, const Affine& place, float alpha) {
  if (!texture_) return;
  const Rect area = localArea();
  // x becomes twice the middle minus x: in an area from 0 to 10, 2 goes to 8.
  const Affine flipped =
      mirrored ? place * Affine{-1, 0, 0, 1, 2 * area.center().x, 0} : place;  // about its own middle
  canvas.quad(*texture_, shownPart(), flipped, area, color().faded(alpha));
}
