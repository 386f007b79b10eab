#pragma once
#include "engine/base/Geometry.h"
#include "engine/draw/Image.h"
#include "tools/pack/Job.h"

namespace pack {

// As large as its width and height say. A Mistake is put down to that file.
Image drawSvg(const std::string& file, const std::string& text);
// An element that shows a PNG file as large as it fits into the area, or stretched to fill it.
std::string svgImage(ByteView png, Vec2 corner, Vec2 size, bool isStretched = false);

}  // namespace pack
