// A fighter strikes, is struck, and covers a friend.
#include "assets/sound/gsSound.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/characters/Gradually.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/BattleUICameraShake.h"
#include "game/battle/stage/effects/Util.h"
#include "game/battle/stage/staging/BattleCutin.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitCutin.h"
#include "tables/rows/M_WeaponMotion.h"

namespace btl {
namespace {

using Range = Table::eM_UnitRangeType;
using Voice = Table::eID_UnitVoice;

// MotionAttack and MotionSkill take it in the call itself, while the fighter may still wait for
// its turn, and let it go at the last hit.
constexpr const char* attackLock = "MotionNearAttackIE";
// Both stand before the whole of their target's line, whose feet aren't quite level.
constexpr float attackerZ = -20, coverZ = -19;
// Less than the nearest stand-off of 103, so the cover fits in between: with a friend of the left
// team at x 0, the cover stands at 51 and a close attacker at 103.
constexpr float coverDistance = 51;  // from its friend

// A row that the tables lack is one of zeros.
template <class Rows>
typename Rows::Param const& rowOf(const Rows& table, std::uint32_t key) {
  static const typename Rows::Param none;
  const auto* row = table.Item(key);
  return row ? *row : none;
}

// A missing row gives Stay outright. Through rowOf it would be range 0, which standOff turns into
// 103.
int rangeOf(std::uint32_t weapon_motion_id) {
  const auto* motion = gdTable::Instance()->WeaponMotion.Item(weapon_motion_id);
  return motion ? motion->range_type : Range::eRangeType_Stay;
}

// Where the weapon's row names no body for this build, row 99 is asked instead. Row 99 itself is
// never asked twice, which ends the recursion, so the result can still be 0.
std::uint32_t skillBodyOf(std::uint32_t weapon_motion_id, bool isStout) {
  constexpr std::uint32_t anyWeapon = 99;
  const auto& motion = rowOf(gdTable::Instance()->WeaponMotion, weapon_motion_id);
  const std::uint32_t body = isStout ? motion.atk_motion_res4_l : motion.atk_motion_res4_s;
  return body || weapon_motion_id == anyWeapon ? body : skillBodyOf(anyWeapon, isStout);
}

// One frame in which the game's time has moved.
auto nextMoment() {
  // The time is taken at the call, so frames in which the clock stands still don't use up a step
  // of the caller's movement.
  return until([now = Clock::get().gameTime()] { return Clock::get().gameTime() > now; });
}

}  // namespace

// How a weapon, a unit or a skill strikes.
struct BattleCharacter::Blow {
  struct Impact {
    std::uint32_t effect = 0, sound = 0;
    // With it, OnHit shows the stock effect where the effect is 0; without it, 0 shows nothing.
    bool orStockEffect = false;
  };
  Anim anim = Anim::Attack;
  int range = Range::eRangeType_Stay;
  Impact earlier, last;
  bool isSkill = false;

  static Blow ofUnit(int unitId) {
    const auto& unit = rowOf(gdTable::Instance()->Unit, unitId);
    const Impact each{unit.hit_effect, unit.hit_se, true};
    return {Anim::Attack, unit.range_type, each, each};
  }
  // Equipment 0 is looked up as row 1. Only the last hit may fall back to the stock effect.
  static Blow ofWeapon(std::uint16_t equip_id) {
    constexpr std::uint16_t bareHand = 1;
    const auto& weapon = rowOf(gdTable::Instance()->Equip, equip_id ? equip_id : bareHand);
    return {Anim::Attack,
            rangeOf(weapon.weapon_motion_id),
            {weapon.hit_effect, weapon.hit_se},
            {weapon.hit_effect_last, weapon.hit_se_last, true}};
  }
  // The range comes from the weapon motion that the skill names, not from the weapon carried. The
  // closing true marks a skill, which allows for several targets and camera shakes and leaves out
  // the attack voice.
  static Blow ofSkill(const Table::M_SkillBlockRow& skill, Anim anim) {
    return {anim,
            rangeOf(skill.weapon_type),
            {skill.hit_effect, skill.hit_se},
            {skill.hit_effect_last, skill.hit_se_last},
            true};
  }

  // How far from its target it is dealt. 0: from where the fighter stands.
  float standOff(bool atSeveral) const {
    // Ranges 0, 1 and 2 give 103, 199 and 301, or 180 against several; from 3 on it is 0 even
    // against several. The range must not be negative, as only its upper end is checked.
    constexpr float normal[] = {103, 199, 301};
    return range >= std::ssize(normal) ? 0 : atSeveral ? 180 : normal[range];
  }
};

// ---- striking

Running BattleCharacter::MotionAttack(const CAction& action, Ref<BattleCharacter> target) {
  // The capture takes the lock at the call, but the blow is chosen after the wait, from the weapon
  // held by then. `acting` lives until the fighter is home again, so its next motion can't start
  // at the last hit.
  return run([=, this, lock = CommandLock::GetLock(attackLock)]() mutable -> Task<> {
    const Token acting = co_await StartActionLock();
    const Blow blow = IsUnit() ? Blow::ofUnit(unitId) : Blow::ofWeapon(weapon_);
    co_await MotionNearAttackIE(action, target, blow, std::move(lock));
  });
}

Running BattleCharacter::MotionSkill(const CAction& action, Ref<BattleCharacter> target) {
  return run(MotionSkillIE(action, target, CommandLock::GetLock(attackLock)));
}

// Gets the skill's body, voice and motion ready once the turn has come, then leaves the striking
// to MotionNearAttackIE. The lock passes through, so commands also wait while the body loads.
Task<> BattleCharacter::MotionSkillIE(CAction action, Ref<BattleCharacter> target, Token lock) {
  const Token acting = co_await StartActionLock();
  const gdTable& tables = *gdTable::Instance();
  const Table::M_SkillBlockRow skill = rowOf(tables.SkillBlock, action.param1);
  Anim anim = Anim::Skill;
  if (IsAvatar()) {
    std::vector<std::uint32_t> body{skillBodyOf(skill.weapon_type, isStout())};
    co_await BattleResource::Preload(body);
    if (const Template loaded = BattleResource::LoadTemplate(body.front())) {
      animControl.CheckAnimation(loaded->clone(object(), false), AnimConrtol::SkillIdx);
      animControl.ChangeTexture(AvatarDress::Weapon, nullptr, false);
    }
    PlayVoice(static_cast<int>(skill.voice));
  } else {
    // Slots other than 1 and 2 count as 0, which keeps the index within the three motions. Slot 2
    // gives Skill3 and the cut-in whose skill_no is 3.
    const int slot = meaningOf(action.battleCommandID).skill, number = slot == 1 || slot == 2 ? slot : 0;
    anim = std::array{Anim::Skill, Anim::Skill2, Anim::Skill3}[number];
    for (const auto& cutin : tables.UnitCutin)
      if (cutin.unit_id == unitId && cutin.skill_no == number + 1) {
        // Milliseconds become seconds at the battle's speed: 500 at speed 2 is 0.25.
        PlayVoice(static_cast<int>(cutin.voice), scaled(static_cast<float>(cutin.voice_timing) / 1000));
        break;
      }
  }
  // Only the motion is replaced; range, effects and the mark of a skill still come from the
  // skill's row.
  if (!animControl.Has(anim)) {
    Log::warning(formatText("fighter {0} has no motion for skill {1}", avatarID, action.param1));
    anim = Anim::Attack;
  }

  co_await MotionNearAttackIE(action, target, Blow::ofSkill(skill, anim), std::move(lock));
  if (IsAvatar()) animControl.ResetBodyTexture(AvatarDress::Weapon);
  animControl.ReleaseSkill();
}

// The caller must already hold the fighter's turn. It goes to the target or steps out, plays the
// blow while onHit deals the hits, and returns to its home and rest.
Task<> BattleCharacter::MotionNearAttackIE(CAction action, Ref<BattleCharacter> target, Blow blow,
                                           Token lock) {
  if (dbg_disttype >= 0) blow.range = dbg_disttype;
  if (dbg_hit_effect) blow.earlier.effect = blow.last.effect = dbg_hit_effect;
  const float dash = scaled(0.25f);
  const bool atSeveral = blow.isSkill && InGame::CutIn->isMultiTarget;
  const float standOff = blow.standOff(atSeveral);
  UpdateGaugeVisible(false);
  ofsZ = attackerZ;

  const auto* aim = action.getMotionTarget(0);
  const auto coverChara = aim && aim->cover != avatarID ? InGame::CM->GetCharacter(aim->cover) : nullptr;
  // Called before the approach, so that the cover sets out while the attacker is still on its way.
  Token cover = coverChara ? coverChara->MotionCoverIn(target) : Token();

  if (standOff > 0) {
    // The target's home is used rather than its present place, which a wince may have shifted.
    const Vec3 goal = atSeveral ? Vec3{InGame::CutIn->TargetX, InGame::CutIn->TargetY} : target->originalPos;
    animControl.Play(Anim::Dash);
    co_await moveTo(goal + outward(standOff), dash);
  } else {
    co_await stepOut(true);
    co_await seconds(dash);
  }

  // What waits for the last hit goes on with the motion's end, should it have none.
  const auto land = [&] {
    // Runs at the last hit and again after the motion. The exchange empties the callback before
    // calling it, so the second run doesn't report the same end twice.
    cover.drop();
    lock.drop();
    mayFlinch_ = true;
    if (const auto notify = std::exchange(onSkillMotionEnd, nullptr)) notify(true);
  };
  {
    // The handler below refers to locals of this coroutine, so it must be gone when the block is
    // left, however that happens.
    const Token listening([self = Ref(this)] {
      if (self) self->animControl.onHit = nullptr;
    });
    animControl.onHit = [&](AnimConrtol::Hit hit) {
      OnHit(blow, hit, target);
      if (hit.playDamageMotion && !coverChara) target->MotionDamage();
      if (hit.isLast) land();
    };
    if (!blow.isSkill) PlayVoice(Random::get().between(Voice::AttackNormal1, Voice::AttackNormal2));
    if (animControl.Play(blow.anim)) co_await animControl.WaitAnimEnd();
  }
  land();

  if (!IsFront) Util::ZoomOut(0.3f);
  if (standOff > 0) {
    animControl.Play(Anim::BackStep, 9);
    co_await moveTo(originalPos, dash);
    BattleSE::Play(BattleSE::eSE::STEP_LANDING);
  }
  // A wince let in since the last hit must not go on beside the rest that starts here.
  damage_.cancel();
  MotionWait();
  UpdateGaugeVisible(IsFront);
  co_await stepBack();
  ofsZ = 0;
}

void BattleCharacter::OnHit(const Blow& blow, AnimConrtol::Hit hit, Ref<BattleCharacter> target) {
  const Blow::Impact& impact = hit.isLast ? blow.last : blow.earlier;
  if (impact.effect == 0 && impact.orStockEffect)
    InGame::Effect->Hit(target->object()->worldPosition());
  else
    PlayHitEffect(impact.effect, target, true);
  if (impact.sound) gsSound::PlaySE(static_cast<int>(impact.sound));

  const auto camera = InGame::UI ? InGame::UI->cameraShake : nullptr;
  // In a single battle any fighter's skill shakes the camera, otherwise only that of the user's
  // own avatar.
  if (!blow.isSkill || !hit.playDamageMotion || !camera) return;
  if (BattleData::IsSingle())
    camera->CutinShake();
  else if (avatarID == BattleData::UserAvatarID)
    camera->SkillShake();
}

Vec3 BattleCharacter::PlayHitEffect(std::uint32_t res_id, Ref<BattleCharacter> target, bool isMotionCall) {
  // The id is kept even when it is 0. After a motion's call with 7, a call from elsewhere shows 7
  // whatever it passes; after one with 0 it shows nothing, but still returns the place.
  if (isMotionCall) saved_effect_res_id = res_id;
  const Vec3 where =
      target->object()->worldPosition() + target->hitEffecter.CreateGetPos(isMotionCall, avatarID);
  if (saved_effect_res_id) InGame::Effect->PlayHit(saved_effect_res_id, where, look_.body_type == 0);
  return where;
}

// ---- being struck

// In the middle of a motion it only winces, and only as a cover or when its own blow has landed.
void BattleCharacter::MotionDamage() {
  if (waitMotion == WaitMotion::Dead || !animControl.IsVisible() || (isActionLock() && !mayFlinch_)) return;
  // A new blow starts the wince afresh, so two of them never move the fighter at once.
  damage_.cancel();
  damage_ = run(MotionDamageIE());
}

Task<> BattleCharacter::MotionDamageIE() {
  animControl.Play(Anim::Damage);
  // While another motion runs, the place belongs to that motion and only the animation plays.
  if (IsFront && !isActionLock())
    for (const float push : {0.f, 16.f, 0.f, 10.f}) {
      // Measured from home, so quick blows don't add up: a right-hand fighter at x 200 goes
      // through 200, 216, 200 and 210, one step a moment.
      place(originalPos + outward(push));
      co_await nextMoment();
    }
  co_await animControl.WaitAnimEnd();
  // Asked again, since a motion may have begun during the wait and would lose its animation to the
  // rest.
  if (!isActionLock()) MotionWait();
}

Token BattleCharacter::MotionCoverIn(Ref<BattleCharacter> target) {
  // Shared by the motion and the token, as either may outlast the other. If it is set before the
  // cover arrives, the cover still goes there, pauses and returns.
  const auto isCoverFinishOK = std::make_shared<bool>(false);
  act([=, this, spot = target->originalPos - outward(coverDistance)]() -> Task<> {
    if (waitMotion == WaitMotion::Dead) co_return;
    const float leap = scaled(scaled(0.1f));
    ofsZ = coverZ;
    animControl.Play(Anim::Dash);
    co_await moveTo(spot, leap);
    animControl.Play(Anim::Standby);
    mayFlinch_ = true;
    co_await until([&] { return *isCoverFinishOK; });
    co_await seconds(scaled(0.3f));
    co_await moveTo(originalPos, leap);
    ofsZ = 0;
    damage_.cancel();
    // A cover from the rear is hidden again, having been shown only for this.
    IsFront ? MotionWait() : SetInvisible();
  });
  return Token([=] { *isCoverFinishOK = true; });
}

// The start is read when the motion's turn comes, not at the call, so motions queued before it may
// still move the fighter. It stays at the spot and isn't brought home.
Running BattleCharacter::leapTo(Vec3 spot, float duration) {
  return act([=, this]() -> Task<> {
    ofsZ = coverZ;
    animControl.Play(Anim::Dash);
    co_await gradually(duration,
                       [this, spot, from = position()](float part) { place(mix(from, spot, part)); });
    MotionWait();
    ofsZ = 0;
  });
}

Running BattleCharacter::MotionCoverInIE_org(Ref<BattleCharacter> target) {
  return leapTo(target->originalPos - outward(coverDistance), 0.1f);
}

Running BattleCharacter::MotionCoverOutIE(Ref<BattleCharacter> source) {
  return leapTo(source->originalPos, 0.16f);
}

}  // namespace btl
