/*
 * Moves the arrow over the target and the sights on those a command reaches. Both follow their
 * fighter in OnUpdate, so they stay on one who moves. A sight is either kept and hidden by its
 * owner or runs fadeOut once and destroys its object; left_ is the share of alpha that this fade
 * has not yet used up.
 */
#include "game/battle/hud/touch/TargetCursors.h"

#include <cmath>

#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"

namespace btl {
namespace {

// Bobbing and ClosingIn may share a number because the arrow uses one and the sight the other,
// each with its own tween manager.
enum Group { Turning = 0, Bobbing = 1, ClosingIn = 1, Dropping = 3 };

// Swings between 0.1 and 0.6: at time 0 the sine is 0 and the result 0.6 - 0.5 = 0.1, while a sine
// of 0.5 gives the full 0.6.
float pulse(double time) {
  const double wave = std::sin(time / 3);
  return static_cast<float>(0.6 - std::abs(wave - std::floor(wave) - 0.5));
}

}  // namespace

void UICharaSelectTarget::OnAwake() {
  tw = object()->add<UITweenManager>();
  tw->InitFromObject(object());
  object()->setActive(false);
}

void UICharaSelectTarget::PlaySelectAnim(Ref<BattleCharacter> target) {
  target_ = target;
  object()->setActive(true);
  // The bobbing rests while the arrow drops in; OnUpdate starts it again once Dropping has ended.
  keepPlaying(tw, Bobbing, false);
  tw->playOnce(Dropping);
  OnUpdate();
}

void UICharaSelectTarget::OnUpdate() {
  keepPlaying(tw, Bobbing, !tw->playing(Dropping));
  if (target_) object()->setWorldPosition(placeAbove(*target_));
}

void UILockonCursol::OnAwake() {
  tw = object()->add<UITweenManager>();
  tw->InitFromObject(object());
  sprites = object()->getAllInChildren<Sprite>();
}

// The target must have a character on the stage, as its team decides the colour. OnUpdate follows
// at once, so that alpha and position are right before the first frame is drawn.
void UILockonCursol::SetTargetCharacter(const SSelectedAvatar& target) {
  target_ = InGame::CM->GetCharacter(target.avatar_id);
  isHalfTransparent = target.eReason == ETargetReason::eRandom;
  const Color color =
      BattleData::IsUserTeam(target_->teamID) ? Color::bytes(0, 255, 78) : Color::bytes(252, 23, 22);
  for (const auto& sprite : sprites) sprite->setColor(color);
  OnUpdate();
}

void UILockonCursol::PlaySelectedAnim(const SSelectedAvatar& target) {
  object()->find("target2")->setActive(false);
  object()->setActive(true);
  keepPlaying(tw, Turning, true);
  SetTargetCharacter(target);
}

void UILockonCursol::PlayFirstSelectAnim(const SSelectedAvatar& target) {
  SetTargetCharacter(target);
  run(fadeOut());
}

Task<> UILockonCursol::fadeOut() {
  constexpr float duration = 0.5f;
  tw->playOnce(ClosingIn);
  co_await tw->end(ClosingIn);
  // Takes half a second at any frame rate: a frame of 0.1 seconds lowers left_ by 0.2, and
  // OnUpdate turns that into alpha.
  for (; left_ > 0; left_ -= Clock::get().frameTime() / duration) co_await nextFrame();
  object()->destroy();
}

void UILockonCursol::OnUpdate() {
  const float alpha = left_ * (isHalfTransparent ? pulse(Clock::get().gameTime()) : 1);
  for (const auto& sprite : sprites) sprite->setAlpha(alpha);
  if (target_) object()->setWorldPosition(placeAbove(*target_, 0.5f));
}

}  // namespace btl
