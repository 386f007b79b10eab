// A fighter sleeps, falls, comes back, enters, and changes rows.
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "tables/ids/Values.h"

namespace btl {
namespace {

using eSE = BattleSE::eSE;
using Voice = Table::eID_UnitVoice;

constexpr float offStage = 400;          // so far from its place a fighter enters and leaves
constexpr float lastFallingPlace = 325;  // who lay farther out would be cut off by the screen's edge
constexpr int leapFrame = 9;             // of the step back: the feet leave the ground

}  // namespace

// ---- down and up

void BattleCharacter::MotionWeak() {
  // Another pose would raise a body that lies dead, so waitMotion is asked first.
  if (waitMotion != WaitMotion::Dead) animControl.Play(Anim::Weakness);
}

void BattleCharacter::MotionWin() {
  if (waitMotion != WaitMotion::Dead) animControl.Play(Anim::Win, 0, false);
}

// Takes one scaled second in all and leaves waitMotion alone: both sleep and death use it, and set
// their own state.
Task<> BattleCharacter::fall() {
  animControl.Play(Anim::Death);
  co_await seconds(scaled(0.25f));
  InGame::Effect->DeadDown(position());
  co_await seconds(scaled(0.75f));
}

void BattleCharacter::MotionSleep() {
  act([this]() -> Task<> {
    // A hidden body may still hold the last pose of a fall, so it counts as lying only if it can
    // be seen.
    const bool liesAlready = animControl.IsVisible() && animControl.IsPlayinAnim(Anim::Death);
    if (IsFront && waitMotion == WaitMotion::Sleep && !liesAlready) co_await fall();
    // Asked again after the fall, since the fighter may have been woken during it; then it gets up
    // at once.
    if (waitMotion != WaitMotion::Sleep) MotionWait();
  });
}

void BattleCharacter::MotionFirstDead() {
  // Starting at the last frame shows the body already down: of 30 frames, 29 is the one played.
  animControl.Play(Anim::Death, animControl.GetAnimFrame(Anim::Death) - 1);
  waitMotion = WaitMotion::Dead;
  UpdateGaugeVisible(false);
}

// In a guild battle the fallen stay lying; otherwise they are thrown back and fade away.
Running BattleCharacter::MotionDead() {
  return act([this]() -> Task<> {
    buff.RemoveAll();
    // The exchange marks the fighter dead even in the rear, where nothing is shown. A second call
    // finds Dead already there and stops, so nobody falls twice.
    if (std::exchange(waitMotion, WaitMotion::Dead) == WaitMotion::Dead || !IsFront) co_return;
    if (BattleData::IsSingle()) {
      // The distance from the middle, counted towards the fighter's own side. At 280 there is room
      // for 45 of the usual 100; at 340 the room is -15, and the body is drawn inwards to 325.
      const float room = lastFallingPlace - position().x * outward(1).x;
      // Not awaited, so that the throw and the fall go on together.
      run(moveTo(position() + outward(std::min(room, 100.f)), scaled(0.25f)));
    }
    PlayVoice(Voice::KnockedOut);
    co_await fall();
    UpdateGaugeVisible(false);
    if (!BattleData::IsSingle()) co_return;
    co_await animControl.AppearColorAnim(false);
    InGame::Effect->PlayCharacterDead(position());
    SetInvisible();
  });
}

Running BattleCharacter::MotionRevive() {
  return act([this]() -> Task<> {
    place(originalPos);
    // Set before the row is looked at, so that a fighter in the rear is also alive again when it
    // comes to the front.
    waitMotion = WaitMotion::Normal;
    if (!IsFront) co_return;
    InGame::Effect->Revive(position());
    co_await seconds(0.2);
    // The change from lying to standing comes when the glow is at its strongest; the glow then
    // fades without holding up the action.
    co_await animControl.ChangeColorAdd(0, 1, 0.8f);
    animControl.Play(Anim::Wait);
    MotionWait();
    run(animControl.ChangeColorAdd(1, 0, 0.2f));
    UpdateGaugeVisible(true);
  });
}

Running BattleCharacter::MotionPrax(bool playVoice) {
  return act(
      [=, this]() -> Task<> {
        if (playVoice) PlayVoice(Voice::FightingSpirit);
        BattleSE::Play(eSE::PRAX);
        if (animControl.Play(Anim::Prax)) co_await animControl.WaitAnimEnd();
        MotionWait();
      },
      "MotionPraxIE");
}

// ---- entrances

Running BattleCharacter::MotionAppearDead() {
  return act([this]() -> Task<> {
    animControl.Play(Anim::Death);
    waitMotion = WaitMotion::Dead;
    UpdateGaugeVisible(false);
    InGame::Effect->PlayCharacterAppear(position());
    run(animControl.AppearColorAnim(true));
    co_await seconds(0.5);
  });
}

Running BattleCharacter::MotionAppearWarp(float waitTime) {
  return act([=, this]() -> Task<> {
    co_await seconds(waitTime);
    animControl.Play(Anim::Wait);
    InGame::Effect->PlayCharacterAppear(position());
    run(animControl.AppearColorAnim(true));
    UpdateGaugeVisible(true);
    co_await seconds(0.5);
    co_await salute();
  });
}

void BattleCharacter::MotionAppearStepIn1() {
  if (Avatar().isDead()) return;
  UpdateGaugeVisible(false);
  // Only puts the fighter outside, at once. MotionAppearStepIn2 has to follow and bring it in;
  // without this step it would move from its place to its place.
  place(originalPos + outward(offStage));
}

Running BattleCharacter::MotionAppearStepIn2(float waitTime) {
  if (Avatar().isDead()) return {};
  return act([=, this]() -> Task<> {
    co_await seconds(waitTime);
    co_await enter(false);
    co_await salute();
  });
}

Task<> BattleCharacter::enter(bool applySpeed) {
  // Entrances at the start run at natural speed, changes of row at the battle's: with AnimSpeed 2
  // the wait is 0.13 seconds and the way 0.2.
  const float speed = applySpeed ? BattleData::AnimSpeed : 1;
  animControl.Play(Anim::Instep, 0, applySpeed);
  co_await seconds(0.26f / speed);
  BattleSE::Play(eSE::STEP_LANDING);
  co_await moveTo(originalPos, 0.4f / speed);
  UpdateGaugeVisible(true);
}

Task<> BattleCharacter::salute() {
  if (animControl.Play(Anim::Start, 0, false)) co_await animControl.WaitAnimEnd();
  MotionWait();
}

// ---- rows. Places change hands at the call, so that who comes finds the one that was just left.

Running BattleCharacter::MotionFrontToBack() {
  InGame::CM->RemoveFrontPlaceIdx(avatarID);
  return act(
      [this]() -> Task<> {
        IsFront = false;
        UpdateGaugeVisible(false);
        if (waitMotion != WaitMotion::Dead) {
          animControl.Play(Anim::BackStep, leapFrame);
          co_await moveTo(position() + outward(offStage), scaled(0.4f));
          BattleSE::Play(eSE::STEP_LANDING);
          PlayVoice(Voice::MoveToBack);
        } else if (animControl.IsVisible()) {
          InGame::Effect->PlayCharacterDisappear(position());
        }
        SetHome(InGame::CM->GetBackPosition(teamID));
        SetInvisible();
      },
      "MotionFrontToBackIE");
}

Running BattleCharacter::MotionBackToFront() {
  // The place is taken before its position is asked for below. With none free the fighter stays in
  // the rear, and the caller gets an empty Running.
  if (InGame::CM->SetFrontPlaceIdx(avatarID) < 0) return {};
  return act(
      [this, home = InGame::CM->GetFrontPosition(avatarID)]() -> Task<> {
        IsFront = true;
        SetHome(home);
        if (waitMotion == WaitMotion::Dead) co_return showFallen();
        place(home + outward(offStage));
        PlayVoice(Voice::MoveToFront);
        co_await enter(true);
        MotionWait();
      },
      "MotionBackToFront");
}

void BattleCharacter::showFallen() { BattleData::IsSingle() ? SetDeadInvisible() : MotionFirstDead(); }

Task<> BattleCharacter::stepOut(bool back) {
  const Vec3 spot = back ? outward(307) + Vec3{0, -75} : outward(63) + Vec3{0, -125};
  // One that is hidden at the very spot still has to step out, because it must become visible.
  if (IsFront || (animControl.IsVisible() && position().xy() == spot.xy())) co_return;
  animControl.Play(Anim::Instep);
  co_await moveTo(spot, scaled(0.4f));
}

Task<> BattleCharacter::stepBack() {
  if (IsFront) co_return;
  if (position().xy() != originalPos.xy()) {
    animControl.Play(Anim::BackStep, leapFrame);
    co_await moveTo(originalPos, scaled(0.4f));
  }
  SetInvisible();
}

Running BattleCharacter::IfBackToFront(bool back) {
  // stepOut looks at the row once more, since it may have changed by the time the action runs.
  return IsFront ? Running() : act([=, this] { return stepOut(back); });
}

Running BattleCharacter::IfBackToBack() {
  return IsFront ? Running() : act([this] { return stepBack(); });
}

// ---- repair

Running BattleCharacter::sync() {
  // One repair at a time: a call during a running one gets the same Running to wait for.
  if (avatarID > 0 && sync_.finished()) sync_ = run(syncIE());
  return sync_;
}

Task<> BattleCharacter::syncIE() {
  BattleCharacterManager& stage = *InGame::CM;
  // Places are given up and taken before the first wait. A forward fighter that gets none is
  // treated as one of the rear.
  if (Avatar().isRear()) stage.RemoveFrontPlaceIdx(avatarID);
  const bool belongsInFront = Avatar().isForward() && stage.SetFrontPlaceIdx(avatarID) >= 0;
  const Vec3 home = belongsInFront ? stage.GetFrontPosition(avatarID) : stage.GetBackPosition(teamID);
  co_await WaitActionEnd();

  // IsFront is brought up to date here in either case. Comparing the homes as well catches a
  // fighter that stays in front but has another place there.
  if (std::exchange(IsFront, belongsInFront) != belongsInFront || originalPos != home) {
    damage_.cancel();
    SetHome(home);
    if (!IsFront) {
      SetInvisible();
    } else if (waitMotion == WaitMotion::Dead) {
      showFallen();
    } else {
      MotionWait();
      UpdateGaugeVisible(true);
    }
  }
  if (const bool isDead = Avatar().isDead(); isDead != (waitMotion == WaitMotion::Dead)) {
    if (isDead) InGame::UI->charaTouch->DeadCharacter(avatarID);
    const Running change = isDead ? MotionDead() : MotionRevive();
    co_await change;
  }
  // Worked out last, from the commands that are really in the stack, because a death or revival
  // above may have taken some time.
  IsStandby = !Avatar().isDead() && InGame::StackManager->ThereIsCommand(avatarID);
}

}  // namespace btl
