#pragma once
#include <optional>

#include "engine/draw/Texture.h"
#include "engine/scene/ComponentKind.h"

// Shows the layers it sees from where its object stands: moving and turning the object pans and turns. What
// stands below it grows with its scale. Cameras draw in ascending order, the last one is touched first.
class Camera : public Component {
 public:
  using Inert = Camera;
  static const ComponentKind kind;

  int order = 0;
  std::uint32_t layers = 1;    // one bit a layer
  float viewHeight = 720;      // virtual pixels from the bottom to the top of what it shows
  std::optional<Color> clear;  // nothing: it draws over what is there
  TexturePtr target;           // nothing: the screen
  Rect viewport{0, 0, 1, 1};   // the part of the screen or target that it fills; what lies outside is cut off
  bool blurred = false;        // what has been drawn up to and with this camera is blurred

  bool sees(int layer) const { return layer < 32 && (layers >> layer & 1u) != 0; }
  void setLayers(const std::string& names);  // by name: "Gui2D Gui2DDialog"
  void setClear(Color color) { clear = color; }

  Vec2 toScreen(Vec3 world) const;  // screen pixels, or those of its target
  Vec3 toWorld(Vec2 screen, float z = 0) const;
  // Where something that this camera shows has to stand to be at the same place for another camera.
  Vec3 toOtherCamera(Vec3 world, const Camera& other) const {
    return other.toWorld(toScreen(world), world.z);
  }

  Affine view() const;         // from the world's space to the pixels of the screen or target
  Rect pixelViewport() const;  // in those pixels

  std::unique_ptr<Component> copy() const override { return std::make_unique<Camera>(*this); }

 protected:
  void enabled() override;
};
