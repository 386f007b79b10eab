#pragma once
#include <memory>
#include <span>
#include <unordered_set>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Bitmap.h"
#include "engine/draw/Raster.h"

class Texture;
struct Vertex;
struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Vertex;
struct SDL_Window;

// The graphics card behind a window. Positions are in pixels from the top left.
class Card {
 public:
  static std::unique_ptr<Card> of(SDL_Window* window);  // nothing when there is none, or none that can blend
  ~Card();

  Box size() const;
  void setTarget(const Texture* texture);  // nothing: the window
  void setClip(const Box& clip);
  void clear(Color color);
  void copy(const Texture& texture, const Box& part, const Rect& area, Color color, Blend blend);
  void triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                 const Affine& place, Blend blend);
  Bitmap read(int width, int height);  // of the target
  void show();

  Bitmap read(const Texture& texture);
  void update(const Texture& texture, const Box& area, const std::uint32_t* pixels, int pixelsPerRow);
  void release(const Texture& texture);

 private:
  explicit Card(SDL_Renderer* renderer);
  SDL_Texture* native(const Texture& texture);  // puts it on the card the first time
  void prepare(const Texture& texture, SDL_Texture* native, Color color, Blend blend);

  SDL_Renderer* renderer_;
  const Texture* target_ = nullptr;
  Box clip_;
  std::unordered_set<const Texture*> textures_;
  std::vector<SDL_Vertex> vertices_;  // kept for its memory
};
