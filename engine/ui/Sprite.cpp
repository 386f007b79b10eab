/*
 * Finds a sprite in an atlas by its name and draws it in one of four ways. Name and atlas may be
 * set in either order: each change looks the sprite up again, and enabled() tries once more if
 * nothing was found. draw() mirrors the place if asked to and passes it to the method for the
 * fill; until a sprite is found, nothing is drawn.
 */
#include "engine/ui/Sprite.h"

#include <algorithm>

#include "engine/draw/Canvas.h"
#include "engine/ui/Looks.h"

const ComponentKind Sprite::kind = ComponentKind::of<Sprite>(
    "sprite", &Widget::kind,
    {property("atlas", &Sprite::setAtlasName), property("sprite", &Sprite::setSpriteName),
     property("fill", &Sprite::fill), property("fill-from", &Sprite::fillFrom),
     property("fill-amount", &Sprite::fillAmount), property("mirrored", &Sprite::mirrored)});

// The names stand in the order of the enumerators; the argument only chooses the overload.
std::span<const std::string_view> namesOf(SpriteFill) {
  static constexpr std::string_view names[] = {"plain", "sliced", "tiled", "partly"};
  return names;
}
std::span<const std::string_view> namesOf(FillFrom) {
  static constexpr std::string_view names[] = {"left", "right", "bottom", "top"};
  return names;
}

void Sprite::setSpriteName(std::string name) {
  name_ = std::move(name);
  find();
}

void Sprite::setAtlas(AtlasPtr atlas) {
  atlas_ = std::move(atlas);
  find();
}

void Sprite::setAtlasName(const std::string& name) {
  if (Looks::exists()) setAtlas(Looks::get().atlas(name));
}

// sprite_ is a plain pointer from the atlas, so it is dropped first and never outlasts a change of
// atlas or name. An atlas taken from Looks here is kept for later names.
void Sprite::find() {
  sprite_ = nullptr;
  if (name_.empty()) return;
  if (!atlas_ && Looks::exists()) atlas_ = Looks::get().atlas("");
  if (atlas_) sprite_ = atlas_->find(name_);
}

// The atlas may have come after the name.
void Sprite::enabled() {
  if (!sprite_) find();
  Widget::enabled();
}

void Sprite::useOwnSize() {
  if (sprite_) setSize(sprite_->part.size());
}

void Sprite::draw(Canvas& canvas, const Affine& place, float alpha) {
  if (!sprite_) return;
  const Color shade = color().faded(alpha);
  const Rect area = localArea();
  // Mirroring the place works for every fill; one that fills from the left then grows from the
  // right.
  const Affine flipped =
      mirrored ? place * Affine{-1, 0, 0, 1, 2 * area.center().x, 0} : place;  // about its own middle
  switch (fill) {
    case SpriteFill::Plain:
      return canvas.quad(*sprite_->texture, sprite_->part, flipped, area, shade);
    case SpriteFill::Sliced:
      return drawSliced(canvas, flipped, shade);
    case SpriteFill::Tiled:
      return drawTiled(canvas, flipped, shade);
    case SpriteFill::Partly:
      return drawPartly(canvas, flipped, shade);
  }
}

// Nine quads: the corners keep their size, the edges stretch one way and the middle both ways.
void Sprite::drawSliced(Canvas& canvas, const Affine& place, Color shade) const {
  const Rect area = localArea(), &part = sprite_->part;
  const AtlasSprite& s = *sprite_;
  // Borders that don't fit give way together.
  const float across = std::min(1.f, area.width / std::max(1.f, s.left + s.right));
  // In a width of 10, borders of 12 and 8 are halved to 6 and 4, and the middle vanishes. The
  // inner max keeps a sprite without borders from dividing by zero.
  const float along = std::min(1.f, area.height / std::max(1.f, s.bottom + s.top));
  const float x[] = {area.x, area.x + s.left * across, area.right() - s.right * across, area.right()};
  const float y[] = {area.y, area.y + s.bottom * along, area.top() - s.top * along, area.top()};
  const float u[] = {part.x, part.x + s.left, part.right() - s.right, part.right()};
  const float v[] = {part.top(), part.top() - s.bottom, part.y + s.top, part.y};  // rows count from the top
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      const Rect to{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      // y runs upwards but v downwards, so the upper edge of a cell is the smaller v. With v of 4,
      // 3, 2, 1 the bottom row starts at 3 and is 1 high.
      const Rect from{u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]};
      if (to.width > 0 && to.height > 0 && from.width > 0 && from.height > 0)
        canvas.quad(*s.texture, from, place, to, shade);
    }
}

// From the bottom left; what sticks out at the other edges is cut off.
void Sprite::drawTiled(Canvas& canvas, const Affine& place, Color shade) const {
  const Rect area = localArea(), &part = sprite_->part;
  // A width or height of 0 would never move the loops on.
  if (part.width < 1 || part.height < 1) return;
  for (float y = area.y; y < area.top(); y += part.height)
    for (float x = area.x; x < area.right(); x += part.width) {
      const float width = std::min(part.width, area.right() - x),
                  height = std::min(part.height, area.top() - y);
      // The lowest rows of the picture are the last ones: of rows 1 to 3, a tile cut to height 1
      // takes row 3.
      canvas.quad(*sprite_->texture, {part.x, part.top() - height, width, height}, place,
                  {x, y, width, height}, shade);
    }
}

void Sprite::drawPartly(Canvas& canvas, const Affine& place, Color shade) const {
  const float amount = std::clamp(fillAmount, 0.f, 1.f);
  Rect area = localArea(), part = sprite_->part;
  if (fillFrom == FillFrom::Left || fillFrom == FillFrom::Right) {
    // At 0.6 of a width of 30, the area starts 12 further right and is 18 wide; the part moves by
    // the same share.
    if (fillFrom == FillFrom::Right) {
      area.x += area.width * (1 - amount);
      part.x += part.width * (1 - amount);
    }
    area.width *= amount;
    part.width *= amount;
  } else {
    // The area's y counts upwards and the part's rows downwards. So filling from the top moves the
    // area, and filling from the bottom moves the part to its lower rows.
    if (fillFrom == FillFrom::Top)
      area.y += area.height * (1 - amount);
    else
      part.y += part.height * (1 - amount);
    area.height *= amount;
    part.height *= amount;
  }
  if (amount > 0) canvas.quad(*sprite_->texture, part, place, area, shade);
}
