#pragma once
#include <memory>

#include "engine/content/Resources.h"
#include "game/battle/core/facade/CAction.h"
#include "game/battle/core/facade/CBattleAvatarInfo.h"
#include "game/battle/core/scene/BattleVoiceManager.h"
#include "game/battle/stage/characters/AnimConrtol.h"
#include "game/battle/stage/characters/HitEffecter.h"
#include "game/battle/stage/effects/Buff.h"

namespace btl {

class UIAvatarGauge;

// A fighter on the stage. Its motions begin when they are called, end with it at the latest, and may be
// waited for. They take their turns in the order of the calls:
//
//   character->MotionPrax(true);
//   co_await character->MotionSkill(act, target);
//
// Places are those of the stage, which doesn't shake them.
class BattleCharacter : public Component {
 public:
  using Anim = AnimConrtol::Anim;
  enum class WaitMotion { Normal, Standby, Weak, Sleep, Dead };
  static constexpr float HideZ = 10000;

  std::int64_t avatarID = 0;
  int unitId = 0;  // both 0 for an avatar
  std::uint32_t ressetId = 0;
  ETeamID teamID{};
  bool IsFront = false;
  bool IsStandby = false;  // a command of its is waiting
  float ofsZ = 0;          // moves it nearer or away; from `HideZ` on it isn't seen
  Vec3 originalPos;        // where its motions end
  WaitMotion waitMotion = WaitMotion::Normal;
  AnimConrtol animControl;
  HitEffecter hitEffecter;
  Buff buff;
  Ref<UIAvatarGauge> gauge;                    // may be absent
  std::function<void(bool)> onSkillMotionEnd;  // called once, at the next last hit

  // The design room's choices take the place of a blow's own range and effect.
  int dbg_disttype = -1;
  std::uint32_t dbg_hit_effect = 0;

  // ---- its making, on a copy of "UI/chara_pos". A double has neither gauge nor marks.
  void SetAvatarID(const CBattleAvatarInfo& avatar, bool isDouble = false);
  Task<> LoadSspBody();  // it is hidden afterwards; what is missing is logged, and a plain figure stands in
  void BecomeDoubleOf(const BattleCharacter& original);
  void SetHome(Vec3 home);  // and it stands there

  const CBattleAvatarInfo& Avatar() const;
  bool IsUnit() const { return unitId != 0; }
  bool IsAvatar() const { return unitId == 0; }
  bool IsRightTeam() const { return animControl.isRightTeam; }
  int GetTeamIdx() const { return IsRightTeam() ? 0 : 1; }
  bool isSupport() const { return Avatar().isSupport(); }
  bool isStout() const { return look_.body_type == 1; }
  Vec3 position() const;
  Ref<SceneObject> look() const;  // all that is drawn of it
  bool IsSeen() const { return animControl.IsVisible() && ofsZ < HideZ; }
  bool IsPlayingWaitAnim() const { return animControl.IsPlayingWaitAnim(); }
  bool isActionLock() const { return !actions_.empty(); }
  bool IsResting() const { return !isActionLock() && damage_.finished(); }
  Task<> WaitActionEnd() const;

  bool HasVoice() const;
  bool IsVoicePlaying() const { return voSrc && voSrc->IsPlaying(); }
  void PlayVoice(int unitvoice_id, float sec = 0);

  // ---- its gauge
  void SetCommandProgressTurn(int triggerTurn);
  void OnUpdateTurn();
  void UpdateThreat();
  void ThreatBlink(bool on);
  void UpdatePosition();
  void SetOperate(bool on);
  void UpdateGaugeVisible(bool visible);
  void SetTargetCursolVisible(bool visible, bool selectedTarget);  // one that may yet be chosen steps forward

  // ---- at once
  void MotionWait();  // the rest that fits its state; nothing in the rear
  void MotionWeak();
  void MotionWin();
  void MotionFirstDead();
  void MotionAppearStepIn1();
  void SetInvisible();
  void SetDeadInvisible();
  void showFallen();  // gone, or lying in a guild battle

  // ---- blows. The replay waits from the call until the last hit.
  Running MotionAttack(const CAction& act, Ref<BattleCharacter> target);
  Running MotionSkill(const CAction& act, Ref<BattleCharacter> target);
  void MotionDamage();
  Token MotionCoverIn(Ref<BattleCharacter> target);  // it stands before the target until the token is dropped
  Running MotionCoverInIE_org(Ref<BattleCharacter> target);  // only goes there, at any speed of the battle
  Running MotionCoverOutIE(Ref<BattleCharacter> source);     // and to the place of this one
  // Returns where. One that no motion calls for repeats the effect of the last blow.
  Vec3 PlayHitEffect(std::uint32_t res_id, Ref<BattleCharacter> target, bool isMotionCall);

  // ---- the others
  Running MotionDead();
  Running MotionRevive();
  Running MotionPrax(bool playVoice);
  Running MotionAppearDead();
  Running MotionAppearStepIn2(float waitTime);
  Running MotionAppearWarp(float waitTime);
  Running MotionFrontToBack();
  Running MotionBackToFront();
  Running IfBackToFront(bool back);  // one of the rear steps out: a little, or to the middle
  Running IfBackToBack();
  Running TweenMoveIE(float duration, Vec3 toPos, bool useAnimSpeed = true);
  Running sync();  // row, life and readiness become those of the battle

  void wake() override;
  void update() override;
  void destroyed() override;

 private:
  struct Blow;

  // BattleCharacter.cpp
  void wear(const AvatarDress& dress, std::span<const Template> bodies);
  Task<Token> StartActionLock();
  Task<> whenFree(std::function<Task<>()> motion, Token commandLock);
  Running act(std::function<Task<>()> motion, const char* commandLock = nullptr);
  Task<> moveTo(Vec3 toPos, float duration);
  void place(Vec3 position);
  Vec3 outward(float distance) const { return {IsRightTeam() ? distance : -distance, 0}; }
  Running leapTo(Vec3 spot, float duration);
  static float scaled(float seconds) { return seconds / BattleData::AnimSpeed; }
  bool isInDanger() const;
  Anim standbyMotion(std::int64_t viewer) const;
  void ChangeWaitMotionIfNeed();

  // BattleCharacterBlows.cpp
  Task<> MotionSkillIE(CAction act, Ref<BattleCharacter> target, Token lock);
  Task<> MotionNearAttackIE(CAction act, Ref<BattleCharacter> target, Blow blow, Token lock);
  void OnHit(const Blow& blow, AnimConrtol::Hit hit, Ref<BattleCharacter> target);
  Task<> MotionDamageIE();

  // BattleCharacterMotions.cpp
  void MotionSleep();
  Task<> fall();
  Task<> enter(bool applySpeed);
  Task<> salute();
  Task<> stepOut(bool back);
  Task<> stepBack();
  Task<> syncIE();

  AvatarLook look_;
  AvatarDress dress_;
  std::vector<Template> bodies_;
  std::uint16_t weapon_ = 0;  // that it fights with, whatever it shows
  bool isDouble_ = false, targetCursolOffset = false;
  std::shared_ptr<BattleVoiceManager::Source> voSrc;
  std::uint32_t saved_effect_res_id = 0;

  std::vector<int> actions_;  // the tickets of the motion that runs and of those that wait
  int tickets_ = 0;
  bool mayFlinch_ = false;  // in spite of the motion that runs
  Running damage_, sync_;
};

}  // namespace btl
