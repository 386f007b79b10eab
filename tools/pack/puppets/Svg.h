#pragma once
#include <memory>

#include "engine/draw/Bitmap.h"
#include "tools/pack/puppets/Figure.h"

namespace pack::puppets {

// A drawing in the colours of a palette. Its mistakes are refused when it is opened.
class Svg {
 public:
  Svg(const std::string& file, const std::string& text, const Palette& palette);
  ~Svg();

  // The outermost groups whose ids begin like that, without that beginning.
  std::vector<std::string> groups(const std::string& prefix) const;
  Rect viewBox() const;
  // `place` maps the drawing to the target's pixels. Without a group all of it is painted.
  void paint(Bitmap& target, const Affine& place, const std::string& group = {}) const;

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

// One line of small letters, from the left end of its base line.
void write(Bitmap& target, const std::string& text, Vec2 at, Color color);

}  // namespace pack::puppets
