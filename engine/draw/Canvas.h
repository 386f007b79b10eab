#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>

#include "engine/base/Geometry.h"
#include "engine/base/Manager.h"
#include "engine/draw/Raster.h"
#include "engine/draw/Texture.h"

class Card;
struct Glyph;
struct SDL_Window;

struct Vertex {
  Vec2 position;
  Vec2 uv;  // 0 to 1, from the texture's bottom left
  Color color;
};

// Where everything is drawn. Positions are in whatever space `setView` maps to the target's pixels; y up.
// What is upright and of its own size falls on whole pixels and stays sharp; all else is drawn smoothly.
class Canvas : public Manager<Canvas> {
 public:
  // Onto a window, by the graphics card if there is one, or into memory where there is no display.
  explicit Canvas(SDL_Window* window);
  Canvas(int width, int height);
  ~Canvas();

  int width() const { return target_.size.right; }  // of the window, picture or texture in use, in pixels
  int height() const { return target_.size.bottom; }
  bool accelerated() const { return card_ != nullptr; }

  // A frame never waits for pictures that are still being made. While it lacks one, the frame before stays.
  void begin(Color clear);
  void end();                                // shows the frame
  bool isWhole() const { return !isLate_; }  // what was drawn since `begin`
  Image read();                              // what was drawn, between begin and end

  // All drawing inside `draw` goes into the texture. It starts with no view, clip or blending set, and those
  // of the caller are back afterwards.
  void drawInto(Texture& target, std::optional<Color> clear, const std::function<void()>& draw);

  // Maps from the space in use to the target's pixels, counted from its bottom left corner.
  void setView(const Affine& view);
  const Affine& view() const { return target_.view; }
  void setClip(std::optional<Rect> area);  // upright, in the space in use
  void setBlend(Blend blend) { target_.blend = blend; }
  // Added to the colour of every `quad`, as far as that covers; its own alpha says how much.
  void setAddedColor(std::optional<Color> color) { target_.added = color; }

  // `part` is in the texture's pixels from its top left corner, `area` in the space of `place`.
  void quad(const Texture& texture, const Rect& part, const Affine& place, const Rect& area, Color color);
  // A line of text, or a piece of one; `place` maps from its start on the base line.
  void text(std::span<const Glyph> glyphs, const Affine& place, Color color);
  void triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices);

  int quadsDrawn() const { return quads_; }  // in the last frame; two triangles are one

 private:
  struct Target {
    const Texture* texture = nullptr;  // nothing: the window or picture itself
    Bitmap* pixels = nullptr;          // nothing: on the graphics card
    Box size, clip;
    Affine view, toPixels;  // the latter from the top left
    Blend blend = Blend::Mix;
    std::optional<Color> added;
  };

  void useScreen();
  void use(const Target& target);
  void clear(Color color);
  bool has(const Texture& texture, const Box& part);
  void upright(const Texture& texture, const Rect& part, float left, float top, float right, float bottom,
               Color color);
  void slanted(const Texture& texture, const Rect& part, const Vec2 (&corners)[4], Color color);
  void triangle(const Texture* texture, const Vertex& a, const Vertex& b, const Vertex& c);
  std::optional<Paint> paintOf(const Texture& texture, const Rect& part, const Affine& map, Color color);

  SDL_Window* window_ = nullptr;
  std::unique_ptr<Card> card_;
  Bitmap picture_;
  Target target_;
  int quads_ = 0, counted_ = 0;
  bool isFrame_ = false;  // between `begin` and `end`
  bool isLate_ = false;   // it lacks a picture
  int held_ = 0;          // frames in a row that weren't shown
};
