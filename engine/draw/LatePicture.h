#pragma once
#include <functional>
#include <string>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"
#include "engine/draw/Bitmap.h"

// A picture of which only the size is known yet. Its pixels are made when somebody has time, in any thread.
struct LatePicture {
  int width = 0, height = 0;
  std::function<Bitmap()> draw;
  std::string notes;  // those of its image

  LatePicture(int w, int h, std::function<Bitmap()> how) : width(w), height(h), draw(std::move(how)) {}
  LatePicture(Image image);  // one that is there already

  // Of a PNG file. If the rest of it turns out to be broken, the log says so, and the picture is clear.
  static Result<LatePicture> read(Bytes png);
};
