#pragma once
#include <memory>
#include <optional>

#include "engine/base/Geometry.h"
#include "engine/draw/Bitmap.h"
#include "engine/draw/Image.h"
#include "engine/draw/Raster.h"

class Card;
struct SDL_Texture;

// A picture that can be drawn, and drawn into. Shared by those who show it. Any thread may make one; all else
// belongs to the main thread.
class Texture {
 public:
  static std::shared_ptr<Texture> from(const Image& image);
  static std::shared_ptr<Texture> target(int width, int height);  // clear at first
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int width() const { return width_; }
  int height() const { return height_; }
  void update(const Image& image, int left = 0, int top = 0);  // in place of what was there
  Image read() const;
  const std::string& notes() const { return notes_; }  // those of its image

 private:
  friend class Canvas;
  friend class Card;
  explicit Texture(Bitmap pixels);
  const Texture& silhouette() const;  // white wherever this has a colour

  struct Held {
    Card* card = nullptr;
    SDL_Texture* native = nullptr;
    Color color;  // as they were last set
    std::optional<Blend> blend;
  };
  int width_, height_;
  mutable Bitmap pixels_;  // none while a graphics card holds them
  mutable Held held_;
  mutable std::unique_ptr<Texture> silhouette_;
  std::string notes_;
};

using TexturePtr = std::shared_ptr<Texture>;
