#pragma once
#include "engine/puppet/Puppet.h"

namespace btl {

// Zooms the background and the stage together, the faster the higher the battle's speed.
//
//   Util::ZoomIn(attacker->position(), 1.1f, 0.3f);
//   Util::ZoomIn(attacker->object(), target->object(), {0, 75}, 1.4f, 0.3f);  // and follows them
//   Util::ZoomOut(0.3f);
struct Util {
  static void ZoomIn(float scaleEnd, float sec);
  static void ZoomIn(Vec3 endPos, float scaleEnd, float sec);
  static void ZoomIn(Ref<SceneObject> target, Vec3 offset, float scaleEnd, float sec) {
    ZoomIn(target, {}, offset, scaleEnd, sec);
  }
  static void ZoomIn(Ref<SceneObject> target1, Ref<SceneObject> target2, Vec3 offset, float scaleEnd,
                     float sec);
  static void ZoomOut(float sec);

  // Lays a colour that goes from one to the other over a puppet, as strongly as its alpha says.
  enum class ColorBlend { Mix, Add, Mul };
  static Task<> SspColorAnim(Ref<Puppet> ssp, float term, Color start, Color end, ColorBlend operation);

  static std::string Italic(std::string_view text) { return "[i]" + std::string(text) + "[/i]"; }

  static constexpr Color IntToColor(int rgb) {
    const auto part = [rgb](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
    return {part(16), part(8), part(0), 1};
  }
};

}  // namespace btl
