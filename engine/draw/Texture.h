#pragma once
#include <memory>
#include <optional>

#include "engine/base/Geometry.h"
#include "engine/draw/Bitmap.h"
#include "engine/draw/Image.h"
#include "engine/draw/Raster.h"

class Card;
struct LatePicture;
struct SDL_Texture;

// A picture that can be drawn, and drawn into. Shared by those who show it. Any thread may make one; all else
// belongs to the main thread.
class Texture {
 public:
  static std::shared_ptr<Texture> from(const Image& image);
  static std::shared_ptr<Texture> from(LatePicture picture);      // its pixels come a little later
  static std::shared_ptr<Texture> target(int width, int height);  // clear at first
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int width() const { return width_; }
  int height() const { return height_; }
  void update(const Image& image, int left = 0, int top = 0);  // in place of what was there
  void update(LatePicture picture, int left, int top);
  Image read() const;
  const std::string& notes() const { return notes_; }  // those of its image

 private:
  friend class Canvas;
  friend class Card;
  Texture(int width, int height);
  // Whether all pixels of this part have come.
  bool isWhole(const Box& part) const;
  void finish() const;  // waits for those that haven't
  void put(const Bitmap& fresh, int left, int top) const;
  const Texture& silhouette() const;  // white wherever this has a colour

  struct Held {
    Card* card = nullptr;
    SDL_Texture* native = nullptr;
    Color color;  // as they were last set
    std::optional<Blend> blend;
  };
  struct Late;
  int width_, height_;
  mutable Bitmap pixels_;  // none while a graphics card holds them, or before they have come
  mutable std::vector<Late> late_;
  mutable Held held_;
  mutable std::unique_ptr<Texture> silhouette_;
  std::string notes_;
};

using TexturePtr = std::shared_ptr<Texture>;
