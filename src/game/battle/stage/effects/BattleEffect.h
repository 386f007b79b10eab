#pragma once
#include "engine/scene/SceneObject.h"
#include "game/battle/core/facade/ICmd.h"

namespace btl {

class BattleCharacter;

// Effects, numbers and banners, at places of the stage. None is shown yet.
class BattleEffect : public Component {
 public:
  void Init() {}

  void PlayGUIEffect(std::uint32_t /*res_id*/, Vec3) {}
  void PlayParticle(std::uint32_t /*res_id*/, Vec3) {}
  void BuffPlay(std::uint32_t /*resId*/, std::int64_t /*avatarID*/, int /*se*/, std::uint32_t /*guiResId*/) {}
  void BuffUpdate() {}
  void Hit(Vec3) {}
  void PlayHit(std::uint32_t /*res_id*/, Vec3, bool /*isBig*/) {}
  void PlayCharacterAppear(Vec3) {}
  void PlayCharacterDead(Vec3) {}
  void PlayCharacterDisappear(Vec3) {}
  void DeadDown(Vec3) {}
  void Revive(Vec3) {}
  void PlayCritical(Vec3) {}
  void PlayFirstDown(Vec3) {}

  void PlayFirstCommand(ETeamID) {}
  void PlayTeamCombo(ETeamID, int /*comboNum*/, int /*recoverValue*/) {}
  void PlayDraw() {}
  void PlayTimeUp() {}

  void PlayDamageNumber(Vec3, int /*damage*/, int /*damageType*/) {}
  void PlayAuraDamageNumber(Vec3, int /*value*/) {}
  void RecoverHPNumber(Ref<SceneObject> /*target*/, int /*value*/) {}
  void RecoverAuraNumber(Ref<SceneObject> /*target*/, int /*value*/) {}
  void RecoverHP(Ref<SceneObject> /*target*/) {}
  void RecoverAura(Ref<SceneObject> /*target*/) {}

  void Poison(Vec3) {}
  void Curse(Vec3) {}
  void Sleep(Vec3) {}
  void Paralysis(Vec3) {}
  void Confuse(Vec3) {}
  void Charm(Vec3) {}
  void Blind(Vec3) {}
  void Weak(Vec3) {}
  void ForcedVosk(Vec3) {}
  void Burn(Vec3) {}
  void Focus(Vec3) {}
  void Watchout(Vec3) {}
  void Double(Vec3) {}
  void Bomb1(Vec3) {}
  void Bomb2(Vec3, Ref<BattleCharacter> /*target*/) {}
  void Bomb3(Vec3) {}
};

}  // namespace btl
