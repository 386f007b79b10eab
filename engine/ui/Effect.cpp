#include "engine/ui/Effect.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/ui/Looks.h"
#include "engine/ui/Painter.h"

const ComponentKind Effect::kind = ComponentKind::of<Effect>(
    "effect", &Widget::kind,
    {property("texture", &Effect::setTexturePath), property("play-on-wake", &Effect::playOnWake),
     property("loop", &Effect::loop), property("duration", &Effect::duration),
     within(0, 10'000, property("burst", &Effect::burst)), within(0, 10'000, property("rate", &Effect::rate)),
     property("life", &Effect::life), property("speed", &Effect::speed),
     property("direction", &Effect::direction), property("spread", &Effect::spread),
     property("pull", &Effect::pull), property("spin", &Effect::spin),
     property("start-size", &Effect::startSize), property("end-scale", &Effect::endScale),
     property("start-color", &Effect::startColor), property("end-color", &Effect::endColor),
     property("glowing", &Effect::glowing)});

namespace {

constexpr int mostParticles = 2000;
constexpr float longestStep = 0.1f;  // a longer one is taken in pieces, so that each particle has its way
constexpr float radian = 3.14159265f / 180;

float between(Vec2 range) { return mix(range.x, range.y, Random::get().unit()); }

}  // namespace

Effect::Effect() { setQueue(3000); }

void Effect::enabled() {
  if (playOnWake) play();
  Widget::enabled();
}

void Effect::play() {
  particles_.clear();
  time_ = owed_ = 0;
  emitting_ = true;
  for (int i = 0; i < burst; ++i) emit();
}

void Effect::stop() { emitting_ = false; }

void Effect::update() { advance(Clock::get().frameTime()); }

void Effect::advance(float seconds) {
  while (playing() && seconds > 0) {
    const float step = std::min(seconds, longestStep);
    seconds -= step;
    moveParticles(step);
    if (emitting_) giveOff(step);
    time_ += step;
  }
}

void Effect::moveParticles(float seconds) {
  for (Particle& one : particles_) {
    one.age += seconds;
    one.velocity += pull * seconds;
    one.position += one.velocity * seconds;
    one.turn += one.spin * seconds;
  }
  std::erase_if(particles_, [](const Particle& one) { return one.age >= one.life; });
}

void Effect::giveOff(float seconds) {
  const float round = std::max(duration, 0.001f);
  const float before = loop ? std::fmod(time_, round) : time_;
  owed_ += rate * std::min(seconds, loop ? seconds : round - before);
  for (; owed_ >= 1; --owed_) emit();
  if (before + seconds < round) return;
  if (!loop) return stop();
  for (int i = 0; i < burst; ++i) emit();
}

void Effect::emit() {
  if (particles_.size() >= mostParticles) return;
  Random& random = Random::get();
  const float way = between(direction) * radian;
  particles_.push_back({{(random.unit() - 0.5f) * spread.x, (random.unit() - 0.5f) * spread.y},
                        Vec2{std::cos(way), std::sin(way)} * between(speed),
                        0,
                        std::max(between(life), 0.001f),
                        between(startSize),
                        0,
                        between(spin)});
}

void Effect::setTexturePath(const std::string& path) {
  setTexture(path.empty() || !Looks::exists() ? nullptr : Looks::get().texture(path));
}

// Wherever its particles may have got to.
Rect Effect::extent() const {
  if (particles_.empty()) return {};
  Vec2 low, high;
  for (const Particle& one : particles_) {
    low = {std::min(low.x, one.position.x), std::min(low.y, one.position.y)};
    high = {std::max(high.x, one.position.x), std::max(high.y, one.position.y)};
  }
  const float edge = std::max(startSize.x, startSize.y) * std::max(1.f, endScale);
  return {low.x - edge, low.y - edge, high.x - low.x + 2 * edge, high.y - low.y + 2 * edge};
}

void Effect::draw(Canvas& canvas, const Affine& place, float alpha) {
  const Texture* picture = texture_ ? texture_.get() : Painter::get().softDot().get();
  const Rect all{0, 0, static_cast<float>(picture->width()), static_cast<float>(picture->height())};
  const Color shade = color().faded(alpha) * startColor;
  quads_.clear();
  for (const Particle& one : particles_) {
    const float done = one.age / one.life;
    const float half = one.size * mix(1, endScale, done) / 2;
    const float c = std::cos(one.turn * radian) * half, s = std::sin(one.turn * radian) * half;
    const Vec2 across{c, s}, up{-s, c}, at = one.position;
    const Color now = shade * mix(Color{}, endColor, done);
    quads_.add(
        {place(at - across - up), place(at + across - up), place(at + across + up), place(at - across + up)},
        picture, all, now, now);
  }
  if (glowing) canvas.setBlend(Blend::Add);
  quads_.draw(canvas, picture);
  if (glowing) canvas.setBlend(Blend::Mix);
}
