/*
 * Shakes the battle picture by setting the stage view and the background camera beside their
 * places. `Shake` only stores size, time and a step count of 0; each `update` then chooses one
 * offset and gives it to both `Pushed`, negated for the view because a camera's move shifts its
 * picture the other way.
 */
#include "game/battle/stage/effects/BattleUICameraShake.h"

#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"

namespace btl {
namespace {

Vec2 anyOffset(float size) {
  const float angle = Random::get().unit() * 2 * std::numbers::pi_v<float>;
  return Vec2{std::cos(angle), std::sin(angle)} * (size * mix(0.5f, 1, Random::get().unit()));
}

}  // namespace

void BattleUICameraShake::Shake(float size, float sec) {
  size_ = size;
  term_ = sec;
  shakeNum_ = 0;
}

void BattleUICameraShake::Pushed::push(Ref<SceneObject> object, Vec2 offset) {
  // An empty `left` is unequal to every position, so the first push also takes `home` from the
  // object.
  if (object->position() != left) home = object->position();
  left = home + Vec3(offset);
  object->setPosition(*left);
}

void BattleUICameraShake::update() {
  const float passed = Clock::get().frameTime();
  if (term_ <= 0 || passed <= 0 || (InGame::Game && InGame::Game->IsPause())) return;
  // The step that uses up the time pushes by zero, which puts both objects back on `home`.
  term_ -= passed;
  // Every second step swings back through the middle.
  beforeOfs_ = term_ <= 0 ? Vec2{} : shakeNum_++ % 2 == 1 ? -beforeOfs_ : anyOffset(size_);
  view_.push(InGame::Variables->spriteAnimView, -beforeOfs_);
  background_.push(InGame::Variables->bgCamera->object(), beforeOfs_);
}

}  // namespace btl
