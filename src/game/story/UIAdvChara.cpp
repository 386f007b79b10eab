/*
 * Moves, shakes, fades and loads the figures of a story. The movements are tweens that run by
 * themselves, and a shake is a chain of them that update() continues whenever one has ended.
 * Pictures load in a task that belongs to the figure, and a new request cancels the one before, so
 * a late picture can't replace a newer one.
 */
#include "game/story/UIAdvChara.h"

#include <cmath>
#include <numbers>

#include "engine/base/Random.h"
#include "tables/rows/M_Resource.h"
#include "ui/common/cmnUtilities.h"

void UIAdvShaker::SetPosition(Vec2 place) {
  if (!object()) return;
  // The way back still heads for the old place. A step outwards may run on, since its return will
  // use the new basePos_.
  if (isReturning_) twnPosition_->stop();
  basePos_ = place;
  object()->setPosition({place, 0});
}

void UIAdvShaker::SetPositionASync(Vec2 from, Vec2 to, float seconds) {
  object()->setPosition({from, 0});
  moveTo(to, seconds);
}

void UIAdvShaker::moveTo(Vec2 place, float seconds, bool isReturn) {
  twnPosition_ = tweenTo<TweenPosition>(object(), {place, 0}, seconds);
  isReturning_ = isReturn;
}

void UIAdvShaker::SetShakePositionASync(float radius, float seconds) {
  if (seconds < fOneShakeSec_ || !object()) return;
  // During a shake the object is off its place, so a second one keeps the place already noted.
  if (!fShakeSec_) basePos_ = {object()->position().x, object()->position().y};
  fShakeRadius_ = radius;
  fShakeSec_ = seconds;
  SetShake();
}

void UIAdvShaker::SetShake() {
  const float angle = 2 * std::numbers::pi_v<float> * Random::get().unit();
  // The square root spreads the points evenly over the disc. Without it they would crowd at the
  // center.
  const float reach = fShakeRadius_ * std::sqrt(Random::get().unit());
  moveTo(basePos_ + Vec2{std::cos(angle), std::sin(angle)} * reach, fOneShakeSec_);
  *fShakeSec_ -= fOneShakeSec_;
}

void UIAdvShaker::update() {
  if (!fShakeSec_ || twnPosition_->playing()) return;
  // A shake of 0.12 s makes two steps, leaving 0.07 and then 0.02, and returns in 0.05 - 0.02 =
  // 0.03 s.
  if (*fShakeSec_ > fOneShakeSec_) return SetShake();
  moveTo(basePos_, fOneShakeSec_ - *fShakeSec_, true);
  fShakeSec_.reset();
}

UIAdvChara::UIAdvChara() {
  texChara_.bind(this, "");
  shaker.bind(this, "");
}

void UIAdvChara::SetTexture(const std::string& file) {
  loading_.cancel();
  texChara_->setTexture(nullptr);
  if (!texChara_ || file.empty()) return;
  loading_ = run([this, file]() -> Task<> {
    texChara_->setTexture(co_await LoadAdvPicture(file));
    if (texChara_->texture()) texChara_->useOwnSize();
  });
}

void UIAdvChara::SetTexture(std::uint32_t resid) {
  loading_.cancel();
  if (!texChara_) return;
  loading_ = run([this, resid]() -> Task<> {
    texChara_->setTexture(co_await cmnUtilities::CreateResourceAsync(resid));
  });
}

void UIAdvChara::SetAlphaASync(float from, float to, float seconds) {
  SetAlpha(from);
  twnAlpha_ = tweenTo<TweenAlpha>(object(), to, seconds);
}

// The name with ".bytes" added is tried before the plain one.
Task<TexturePtr> LoadAdvPicture(std::string file) {
  const auto* row = gdResource::FindByPath("adv/" + file + ".bytes");
  if (!row) row = gdResource::FindByPath("adv/" + file);
  TexturePtr picture;
  if (row) picture = co_await cmnUtilities::CreateResourceAsync(row->resource_id);
  if (!picture) Log::warning("the story's picture \"" + file + "\" is missing");
  co_return picture;
}
