#include "game/battle/stage/effects/Util.h"

#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUICamera.h"

namespace btl {
namespace {

std::array<Ref<BattleUICamera>, 2> cameras() {
  return {InGame::Variables->bgCamera->object()->getOrAdd<BattleUICamera>(),
          InGame::Variables->spriteAnimCamera->object()->getOrAdd<BattleUICamera>()};
}

float atSpeed(float sec) { return BattleData::AnimSpeed > 0 ? sec / BattleData::AnimSpeed : sec; }

}  // namespace

void Util::ZoomIn(float scaleEnd, float sec) {
  for (const auto& camera : cameras()) camera->ZoomIn(scaleEnd, atSpeed(sec));
}

void Util::ZoomIn(Vec3 endPos, float scaleEnd, float sec) {
  for (const auto& camera : cameras()) camera->ZoomIn(endPos, scaleEnd, atSpeed(sec));
}

void Util::ZoomOut(float sec) {
  for (const auto& camera : cameras()) camera->ZoomOut(atSpeed(sec));
}

}  // namespace btl
