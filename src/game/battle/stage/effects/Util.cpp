/*
 * Zooms go to the background camera and the sprite camera alike, with their time divided by the
 * battle's animation speed, so that both pictures stay in step. A puppet's tint is worked out
 * afresh at each step of a colour animation and is taken off again when that ends.
 */
#include "game/battle/stage/effects/Util.h"

#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUICamera.h"
#include "game/battle/stage/characters/Gradually.h"

namespace btl {
namespace {

std::array<Ref<BattleUICamera>, 2> cameras() {
  return {InGame::Variables->bgCamera->object()->getOrAdd<BattleUICamera>(),
          InGame::Variables->spriteAnimCamera->object()->getOrAdd<BattleUICamera>()};
}

// Mix with red at alpha 0.25 sets the colour to a grey of 0.75 and adds 0.25 of red; Mul puts
// everything into the shade and adds nothing. The puppet's own alpha is carried over, so that a
// tint doesn't undo a fade.
void overlay(Puppet& ssp, Color color, Util::ColorBlend operation) {
  const float left = 1 - color.a;
  const Color light{color.r * color.a, color.g * color.a, color.b * color.a}, none{0, 0, 0};
  const bool multiplies = operation == Util::ColorBlend::Mul;
  const Color shade = multiplies                           ? mix(Color{}, color, color.a)
                      : operation == Util::ColorBlend::Mix ? Color{left, left, left}
                                                           : Color{};
  ssp.setColor({shade.r, shade.g, shade.b, ssp.color().a});
  ssp.setAddedColor(multiplies ? none : light);
}

// At speed 2 a zoom of 0.3 seconds takes 0.15. A speed of 0 or less leaves the time as it is,
// which also avoids dividing by zero.
float atSpeed(float sec) { return BattleData::AnimSpeed > 0 ? sec / BattleData::AnimSpeed : sec; }

}  // namespace

void Util::ZoomIn(float scaleEnd, float sec) {
  for (const auto& camera : cameras()) camera->ZoomIn(scaleEnd, atSpeed(sec));
}

void Util::ZoomIn(Vec3 endPos, float scaleEnd, float sec) {
  for (const auto& camera : cameras()) camera->ZoomIn(endPos, scaleEnd, atSpeed(sec));
}

void Util::ZoomIn(Ref<SceneObject> target1, Ref<SceneObject> target2, Vec3 offset, float scaleEnd,
                  float sec) {
  for (const auto& camera : cameras()) camera->ZoomIn({target1, target2}, offset, scaleEnd, atSpeed(sec));
}

void Util::ZoomOut(float sec) {
  for (const auto& camera : cameras()) camera->ZoomOut(atSpeed(sec));
}

Task<> Util::SspColorAnim(Ref<Puppet> ssp, float term, Color start, Color end, ColorBlend operation) {
  co_await gradually(term, [=](float part) {
    if (ssp) overlay(*ssp, mix(start, end, part), operation);
  });
  ssp->setColor({1, 1, 1, ssp->color().a});
  ssp->releaseAddedColor();
}

}  // namespace btl
