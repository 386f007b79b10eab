/*
 * Draws textured rectangles and triangles through an SDL renderer, and gives no Card at all where
 * the renderer fails the checks in of. Textures go up late: copy and triangles ask native for the
 * SDL texture, which makes it at first use out of the pixels kept in memory, and then prepare sets
 * colour and blend mode if they differ from last time. What a texture has on the card is noted in
 * its own held_, and textures_ lists the textures with such a note so that the destructor can wipe
 * it. Target and clip are remembered because reading a texture back has to change them for a
 * moment.
 */
#include "engine/draw/Card.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"

namespace {

// For colours that are multiplied with their alpha already.
SDL_BlendMode blendMode(Blend blend) {
  // Some cards know only one operation for colours and alpha. The alpha of what is there stays.
  const auto make = [](SDL_BlendFactor from, SDL_BlendFactor to, SDL_BlendOperation operation) {
    // The new alpha counts zero times and the old one once, so both a sum and old minus new give
    // back the old alpha.
    return SDL_ComposeCustomBlendMode(from, to, operation, SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE,
                                      operation);
  };
  // Indexed by the value of the enumerator, so the entries must keep the order of Blend. The first
  // one, given red at half alpha as (0.5, 0, 0, 0.5) over white, makes 0.5 + 0.5 = 1 of red and 0
  // + 0.5 = 0.5 of green and blue.
  static const SDL_BlendMode modes[] = {
      SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                 SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                 SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD),
      make(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD),
      make(SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD),
      make(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_REV_SUBTRACT),
  };
  return modes[static_cast<int>(blend)];
}

// On the card, too, colours are multiplied with their alpha.
SDL_Color cardColor(Color c) {
  // White at half alpha gives the byte for 0.5 in all four places; at alpha 0 all four are 0.
  return {byteOf(c.r * c.a), byteOf(c.g * c.a), byteOf(c.b * c.a), byteOf(c.a)};
}

// Where there is no device for one, the system would load a compiler and tens of megabytes, to draw slower
// than we do.
bool hasDevice() {
  // One existing path is enough. F_OK asks only whether it is there, not whether it may be opened.
  constexpr const char* places[] = {"/dev/dri", "/dev/nvidiactl", "/dev/dxg", "/dev/mali0", "/dev/kgsl-3d0"};
  return std::ranges::any_of(places, [](const char* place) { return ::access(place, F_OK) == 0; });
}

// Some drivers only act as if there were a card, and are many times slower than drawing in memory.
bool isPretended() {
  constexpr unsigned rendererName = 0x1F01;
  using GetString = const char* (*)(unsigned);
  const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
  // Without a current GL context there is no name to judge by, and the card passes as real.
  const char* name = getString && SDL_GL_GetCurrentContext() ? getString(rendererName) : nullptr;
  if (!name) return false;
  const std::string_view text = name;
  for (std::string_view known : {"llvmpipe", "softpipe", "swrast", "Software Rasterizer"})
    if (text.find(known) != text.npos) return true;
  return false;
}

}  // namespace

std::unique_ptr<Card> Card::of(SDL_Window* window) {
  // Naming a driver, by the hint or by the environment variable of that name, skips both guesses
  // about the hardware. The flags and blend modes are still checked.
  const bool askedFor = SDL_GetHint(SDL_HINT_RENDER_DRIVER) != nullptr;
  if (!askedFor && !hasDevice()) return nullptr;
  SDL_Renderer* renderer =
      SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  if (!renderer) return nullptr;
  // From here the card owns the renderer, so each early return below also destroys it.
  std::unique_ptr<Card> card(new Card(renderer));
  SDL_RendererInfo info;
  if (SDL_GetRendererInfo(renderer, &info) != 0 || !(info.flags & SDL_RENDERER_ACCELERATED) ||
      !(info.flags & SDL_RENDERER_TARGETTEXTURE))
    return nullptr;
  if (!askedFor && isPretended()) return nullptr;
  // Each mode is tried once now, because the drawing methods don't look at the result when they
  // set one.
  for (Blend blend : {Blend::Mix, Blend::Add, Blend::Multiply, Blend::Subtract})
    if (SDL_SetRenderDrawBlendMode(renderer, blendMode(blend)) != 0) return nullptr;
  return card;
}

Card::Card(SDL_Renderer* renderer) : renderer_(renderer) {}

// Textures may outlive the card. With held_ wiped they don't point to it any more, and the native
// of another card can make them anew.
Card::~Card() {
  for (const Texture* texture : textures_) texture->held_ = {};
  SDL_DestroyRenderer(renderer_);  // and its textures
}

Box Card::size() const {
  Box size;
  SDL_GetRendererOutputSize(renderer_, &size.right, &size.bottom);
  return size;
}

void Card::setTarget(const Texture* texture) {
  if (SDL_SetRenderTarget(renderer_, texture ? native(*texture) : nullptr) != 0)
    Log::error(std::string("can't draw into a texture: ") + SDL_GetError());
  // read returns to this target afterwards, and release leaves it before its texture is destroyed.
  target_ = texture;
}

void Card::setClip(const Box& clip) {
  clip_ = clip;
  // A box from left 10 to right 4 becomes an empty area instead of one that is -6 wide. clip_
  // keeps the box as it was given.
  const SDL_Rect area{clip.left, clip.top, std::max(clip.width(), 0), std::max(clip.height(), 0)};
  SDL_RenderSetClipRect(renderer_, &area);
}

// SDL fills the whole target here, whatever the clip, and doesn't blend: a transparent colour
// replaces what was there.
void Card::clear(Color color) {
  const SDL_Color c = cardColor(color);
  SDL_SetRenderDrawColor(renderer_, c.r, c.g, c.b, c.a);
  SDL_RenderClear(renderer_);
}

void Card::copy(const Texture& texture, const Box& part, const Rect& area, Color color, Blend blend) {
  SDL_Texture* source = native(texture);
  if (!source) return;
  prepare(texture, source, color, blend);
  const SDL_Rect from{part.left, part.top, part.width(), part.height()};
  const SDL_FRect to{area.x, area.y, area.width, area.height};
  SDL_RenderCopyF(renderer_, source, &from, &to);
}

void Card::triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                     const Affine& place, Blend blend) {
  // A texture that can't be had draws nothing, while no texture at all means plainly coloured
  // triangles, which blend by the renderer's own mode.
  SDL_Texture* source = texture ? native(*texture) : nullptr;
  if (texture && !source) return;
  if (source)
    prepare(*texture, source, {}, blend);
  else
    SDL_SetRenderDrawBlendMode(renderer_, blendMode(blend));
  vertices_.clear();
  for (const Vertex& v : vertices) {
    const Vec2 at = place(v.position);
    // Texture coordinates count from the bottom here and from the top in SDL: (0, 1) becomes (0,
    // 0), the top left corner.
    vertices_.push_back({{at.x, at.y}, cardColor(v.color), {v.uv.x, 1 - v.uv.y}});
  }
  SDL_RenderGeometry(renderer_, source, vertices_.data(), static_cast<int>(vertices_.size()), indices.data(),
                     static_cast<int>(indices.size()));
}

// Without an area SDL reads the whole viewport, so width and height have to be those of the
// target. On failure the bitmap is returned all the same, after a line in the log.
Bitmap Card::read(int width, int height) {
  Bitmap pixels(width, height);
  const int failed =
      SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.pixels.data(), width * 4);
  if (failed) Log::error(std::string("can't read what was drawn: ") + SDL_GetError());
  return pixels;
}

void Card::show() { SDL_RenderPresent(renderer_); }

Bitmap Card::read(const Texture& texture) {
  const Texture* before = target_;
  setTarget(&texture);
  Bitmap pixels = read(texture.width(), texture.height());
  setTarget(before);
  // SDL turns clipping off when it switches to a texture, so the clip has to be set again if the
  // earlier target was one.
  setClip(clip_);
  return pixels;
}

// Uses held_.native as it is, without the first upload that native does, so the texture must be on
// this card already. The row length is given in pixels of four bytes.
void Card::update(const Texture& texture, const Box& area, const std::uint32_t* pixels, int pixelsPerRow) {
  const SDL_Rect to{area.left, area.top, area.width(), area.height()};
  SDL_UpdateTexture(texture.held_.native, &to, pixels, pixelsPerRow * 4);
}

// Taken out of textures_ too, or the destructor would write to a texture that may be gone.
void Card::release(const Texture& texture) {
  if (target_ == &texture) setTarget(nullptr);
  textures_.erase(&texture);
  SDL_DestroyTexture(texture.held_.native);
}

SDL_Texture* Card::native(const Texture& texture) {
  Texture::Held& held = texture.held_;
  if (held.card) return held.card == this ? held.native : nullptr;
  // The card is noted even if SDL can't make the texture. Later calls then return null at once,
  // without trying and logging each time.
  held = {this, SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET,
                                  texture.width(), texture.height())};
  textures_.insert(&texture);
  if (!held.native) {
    Log::error(std::string("the graphics card can't take a texture: ") + SDL_GetError());
    return nullptr;
  }
  SDL_SetTextureScaleMode(held.native, SDL_ScaleModeLinear);
  // The pixels move out of the texture, so that they don't stay in memory beside the copy on the
  // card.
  Bitmap pixels = std::exchange(texture.pixels_, {});
  if (pixels.pixels.empty()) pixels = Bitmap(texture.width(), texture.height());  // lost with another window
  SDL_UpdateTexture(held.native, nullptr, pixels.pixels.data(), pixels.width * 4);
  return held.native;
}

// Calls SDL only for what has changed. The notes in held_ hold only while nothing else sets colour
// or blend mode on the SDL texture.
void Card::prepare(const Texture& texture, SDL_Texture* native, Color color, Blend blend) {
  Texture::Held& held = texture.held_;
  if (held.color != color) {
    held.color = color;
    const SDL_Color c = cardColor(color);
    SDL_SetTextureColorMod(native, c.r, c.g, c.b);
    SDL_SetTextureAlphaMod(native, c.a);
  }
  if (held.blend != blend) {
    held.blend = blend;
    SDL_SetTextureBlendMode(native, blendMode(blend));
  }
}
