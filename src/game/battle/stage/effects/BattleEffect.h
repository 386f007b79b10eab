#pragma once
#include <deque>

#include "engine/content/Resources.h"
#include "game/battle/core/facade/ICmd.h"
#include "game/battle/stage/effects/BattleUIEffect.h"
#include "gvg/Statuses.h"

namespace btl {

// Plays all that is seen in a battle and isn't a fighter's own motion. Places are those of the stage, a
// fighter's being between its feet; EffectTable.cpp says what is shown how far from there. Effects remove
// themselves, and one whose resource is missing is absent.
//
//   InGame::Effect->PlayDamageNumber(place, 128, 0);
//   co_await InGame::Effect->PlayBattleStart();
class BattleEffect : public Component {
 public:
  using Object = Ref<SceneObject>;
  enum Id : std::uint32_t {
    eHit = 7000001,
    eDown = 7002260,
    eHP = 7003200,
    eAura = 7003210,
    eRevive = 7003230,
    eAppear = 7004000,
    eVanish = 7004020,
  };

  // ---- any resource, or a template in its place. With a target `pos` is the offset from that.
  Ref<BattleUIEffect> PlayGUIEffect(std::uint32_t res_id, Vec3 pos, float eraseSecond = 0, Object target = {},
                                    Template prefab = {});
  Object PlayParticle(std::uint32_t res_id, Vec3 pos, Object target = {}, Template prefab = {});
  void PlayHit(std::uint32_t res_id, Vec3 pos, bool isBig,
               Template prefab = {});  // higher from a big attacker
  Object PlayParticleForGUI(std::uint32_t res_id, Vec3 guiPos, Object follows = {});  // in front of the HUD
  // Plays the first clip of its puppet once.
  Task<> PlaySpriteAnimEffectIE(std::uint32_t res_id, Vec3 pos, Template prefab, bool useFrontCamera);
  Running PlaySpriteAnimEffect(std::uint32_t res_id, Vec3 pos, Template prefab, bool useFrontCamera);

  // ---- rows of the table
  Ref<BattleUIEffect> Play(std::uint32_t id, Vec3 pos, Object target = {});
  // What the battle's log says has come about on a fighter.
  void CreateEffect(int id, EEffectCreateTypeReason reason, Object fighter);

  void Hit(Vec3 pos);
  void PlayCharacterAppear(Vec3 pos) { Play(eAppear, pos); }
  void PlayCharacterDead(Vec3 pos) { Play(eVanish, pos); }
  void PlayCharacterDisappear(Vec3 pos) { Play(eVanish, pos); }
  void DeadDown(Vec3 pos) { Play(eDown, pos); }
  void Revive(Vec3 pos) { Play(eRevive, pos); }
  void PlayCritical(Vec3 pos);
  void PlayFirstDown(Vec3 pos);
  void PlayStatusUp(Vec3 pos);

  // One for each status: `Poison(pos)`. The count over `Bomb2` is one of the fighter's marks (Buff.h).
#define STATUS(name, ...) \
  void name(Vec3 pos) { Play(gvg::Status::name, pos); }
#include "gvg/Statuses.inc"
#undef STATUS

  // The rows of one fighter play half a second apart.
  void BuffPlay(std::uint32_t id, Object fighter);
  void BuffUpdate();  // each frame

  // ---- numbers
  void PlayDamageNumber(Vec3 pos, int damage, int damageType);  // 0 normal, 1 good, 2 poor
  void PlayAuraDamageNumber(Vec3 pos, int value);
  void RecoverHPNumber(Object target, int value);
  void RecoverAuraNumber(Object target, int value);
  void RecoverHP(Object target) { Play(eHP, {}, target); }
  void RecoverAura(Object target) { Play(eAura, {}, target); }

  // ---- the stack. Its effects are seen by the front camera, which has the stage's units and never zooms.
  Object StackTailGenerate(ETeamID teamID);  // the caller moves and removes it
  Object StackIconGenerate(Vec3 pos, ETeamID teamID);
  void PlayStackErase(Vec3 guiPos);
  void PlayStackWaste(Vec3 guiPos);
  void PlayStackSwap(Object icon, int id);  // once for each command in a burst of swaps
  void PlayStackShuffle();

  // ---- banners
  void PlayFirstCommand(ETeamID teamID);
  void PlayTeamCombo(ETeamID teamID, int comboNum, int recoverValue);
  Task<> PlayBattleStart();
  Ref<BattleUIEffect> PlayWave1();  // closes the curtain; `PlaybackSub` opens it, and the caller removes it
  Task<> PlayWave2(bool isLast);
  Task<> PlayBossWarning();

  // These hold the command lock while they play.
  void PlayTimeUp();
  void PlayDraw();
  void PlayWin();
  void PlayLose();
  void PlayMissionClear();
  void PlayMissionFailed();

 private:
  struct BuffQueue {
    Object fighter;
    std::deque<std::uint32_t> ids;
    float timer = 0;
  };

  Ref<BattleUIEffect> banner(std::uint32_t id);
  void ending(std::uint32_t id);

  std::array<Template, 3> damages_;
  std::vector<BuffQueue> effQueue_;
  std::array<Object, 2> combo_;  // by side
  std::vector<int> swapEffectIds_;
  double swapEffectTimer_ = 0;
};

}  // namespace btl
