/*
 * Works out how a camera maps the world to pixels: pixelViewport() gives its part of the screen or
 * target, view() puts the object's place at the middle of that part, and toScreen() and toWorld()
 * use this forwards and backwards. The result isn't stored, so a moved object or a new size counts
 * at the next call.
 */
#include "engine/ui/Camera.h"

#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/ui/Area.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

const ComponentKind Camera::kind = ComponentKind::of<Camera>(
    "camera", nullptr,
    {property("order", &Camera::order), property("layers", &Camera::setLayers),
     property("view-height", &Camera::viewHeight), property("clear", &Camera::setClear),
     property("viewport", &Camera::viewport), property("blurred", &Camera::blurred)});

void Camera::setLayers(const std::string& names) {
  layers = 0;
  for (const std::string& name : split(names, " ")) {
    // 32 stands for no layer: it gets no bit, as a 32-bit mask can't be shifted that far.
    const int layer = name.empty() ? 32 : World::get().layer(name);
    if (layer < 32) layers |= 1u << layer;
  }
}

void Camera::enabled() {
  if (Painter::exists()) Painter::get().enter(*this);
}

Rect Camera::pixelViewport() const {
  const Vec2 size = target ? Vec2{static_cast<float>(target->width()), static_cast<float>(target->height())}
                           : Screen::get().area().size();
  // An x of 0.5 with a width of 1 is cut to a width of 0.5: pixels 480 to 960 of 960.
  const Rect part = overlap(viewport, {0, 0, 1, 1});
  return {part.x * size.x, part.y * size.y, part.width * size.x, part.height * size.y};
}

Affine Camera::view() const {
  const Rect pixels = pixelViewport();
  // A viewport 360 pixels high with a viewHeight of 720 gives 0.5.
  const float scale = pixels.height / viewHeight;
  // The object's own scale is left out: it is for what stands below it.
  const Affine& place = object()->transform();
  const float length = std::hypot(place.xx, place.yx);
  // An object scaled to 0 has no direction left and counts as not turned, which avoids dividing by
  // 0.
  const float c = length == 0 ? 1 : place.xx / length, s = length == 0 ? 0 : place.yx / length;
  const Affine seen{c * scale, s * scale, -s * scale, c * scale, pixels.center().x, pixels.center().y};
  // The object's place is moved to the origin first, so that turning and scaling happen around it.
  return seen * Affine{1, 0, 0, 1, -place.dx, -place.dy};
}

Vec2 Camera::toScreen(Vec3 world) const { return view()(world.xy()); }

Vec3 Camera::toWorld(Vec2 screen, float z) const { return {view().inverse()(screen), z}; }
