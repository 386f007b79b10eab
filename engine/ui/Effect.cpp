/*
 * Simulates and draws a burst or stream of particles. play() resets the state, then update()
 * advances it by the frame's time in short steps: living particles move, the old ones go, and
 * giveOff() adds new ones through emit() while the effect is emitting. Positions are kept in the
 * object's own space, so particles travel with the object unless trails shifts them back. draw()
 * works out size and colour from the age of a particle, which stays below its life.
 */
#include "engine/ui/Effect.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/ui/Looks.h"
#include "engine/ui/Painter.h"

const ComponentKind Effect::kind =
    ComponentKind::of<Effect>("effect", &Widget::kind,
                              {property("texture", &Effect::setTexturePath),
                               property("play-on-wake", &Effect::playOnWake),
                               property("loop", &Effect::loop),
                               property("duration", &Effect::duration),
                               within(0, 10'000, property("burst", &Effect::burst)),
                               within(0, 10'000, property("rate", &Effect::rate)),
                               property("life", &Effect::life),
                               property("speed", &Effect::speed),
                               property("direction", &Effect::direction),
                               property("spread", &Effect::spread),
                               property("pull", &Effect::pull),
                               property("spin", &Effect::spin),
                               property("start-size", &Effect::startSize),
                               property("end-scale", &Effect::endScale),
                               property("start-color", &Effect::startColor),
                               property("end-color", &Effect::endColor),
                               property("glowing", &Effect::glowing),
                               property("delay", &Effect::delay),
                               property("evenly", &Effect::evenly),
                               property("radius", &Effect::radius),
                               property("drag", &Effect::drag),
                               property("orbit", &Effect::orbit),
                               property("flatten", &Effect::flatten),
                               property("trails", &Effect::trails),
                               property("start-turn", &Effect::startTurn),
                               property("pointing", &Effect::pointing),
                               property("stretch", &Effect::stretch),
                               property("pop", &Effect::pop),
                               property("swift", &Effect::swift),
                               property("hold", &Effect::hold)});

namespace {

constexpr int mostParticles = 2000;
constexpr float longestStep = 0.1f;  // a longer one is taken in pieces, so that each particle has its way
constexpr float radian = 3.14159265f / 180;

float between(Vec2 range) { return mix(range.x, range.y, Random::get().unit()); }

Vec2 turned(Vec2 v, float degrees) {
  const float c = std::cos(degrees * radian), s = std::sin(degrees * radian);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}

// From 0 to 1, a little beyond it on the way.
float overshoot(float time) {
  // Gives 0 at time 0, passes 1 at a third, peaks at about 1.13 shortly after the half and is back
  // at 1 at the end, where min holds it.
  const float left = 1 - std::min(time, 1.f);
  return 1 + left * left * (2 - 3 * left);
}

}  // namespace

Effect::Effect() { setQueue(3000); }

void Effect::enabled() {
  if (playOnWake) play();
  Widget::enabled();
}

// Starts over, even in the middle of a run. Without a delay the burst comes right here; otherwise
// giveOff() makes up for it once the delay is over.
void Effect::play() {
  particles_.clear();
  time_ = owed_ = 0;
  emitting_ = true;
  begun_ = delay <= 0;
  if (begun_) giveBurst();
}

// Only ends the giving off; particles that are already out are left alone.
void Effect::stop() { emitting_ = false; }

void Effect::update() {
  // Has to come before advance(), because emit() spreads new particles along the way_ of this
  // frame.
  if (trails) leaveBehind();
  advance(Clock::get().frameTime());
}

void Effect::leaveBehind() {
  const Affine& place = object()->transform();
  // The old place as seen from the new one. If an unscaled, unturned object goes from x 100 to
  // 110, this is -10, and shifting the particles by it leaves them where they were in the world.
  // The first time there is no old place, hence no way.
  way_ = lastPlace_ ? place.inverse()(*lastPlace_) : Vec2{};
  lastPlace_ = place({});
  for (Particle& one : particles_) one.position += way_;
}

void Effect::advance(float seconds) {
  while (playing() && seconds > 0) {
    // 0.25 seconds become steps of 0.1, 0.1 and 0.05.
    const float step = std::min(seconds, longestStep);
    seconds -= step;
    moveParticles(step);
    // After moving, so new particles start at age 0 where they were put; time_ grows last, as
    // giveOff() reckons from the start of the step.
    if (emitting_) giveOff(step);
    time_ += step;
  }
}

void Effect::moveParticles(float seconds) {
  // Exponential, so that two half steps slow a particle as much as one whole step, whatever the
  // frame rate.
  const float kept = std::exp(-drag * seconds);
  for (Particle& one : particles_) {
    one.age += seconds;
    one.velocity = one.velocity * kept + pull * seconds;
    one.position += one.velocity * seconds;
    // The velocity turns along with the position, otherwise particles would drift off in their old
    // direction while circling.
    if (orbit != 0) {
      one.position = turned(one.position, orbit * seconds);
      one.velocity = turned(one.velocity, orbit * seconds);
    }
    one.turn += one.spin * seconds;
  }
  std::erase_if(particles_, [](const Particle& one) { return one.age >= one.life; });
}

void Effect::giveOff(float seconds) {
  if (time_ + seconds < delay) return;
  // The first step that reaches the delay gives the burst, unless play() has already done so.
  if (!std::exchange(begun_, true)) giveBurst();
  // Kept above 0, since fmod by 0 gives no number.
  const float round = std::max(duration, 0.001f);
  const float since = std::max(time_ - delay, 0.f);
  const float before = loop ? std::fmod(since, round) : since;
  // Fractions are carried over: a rate of 20 at 30 frames a second adds 0.67 a step, so the second
  // step reaches 1.33, emits one and keeps 0.33. Without loop, the last step counts only up to the
  // end of the duration.
  owed_ += rate * std::min(seconds, loop ? seconds : round - before);
  for (; owed_ >= 1; --owed_) emit(between(direction));
  if (before + seconds < round) return;
  if (!loop) return stop();
  // A loop has reached the end of its round, and the next one opens with a burst again.
  giveBurst();
}

void Effect::giveBurst() {
  // Evenly means the middle of equal slices: a burst of 4 over 0 to 360 goes to 45, 135, 225 and
  // 315, so that none coincide at 0 and 360.
  for (int i = 0; i < burst; ++i)
    emit(evenly ? mix(direction.x, direction.y, (static_cast<float>(i) + 0.5f) / static_cast<float>(burst))
                : between(direction));
}

void Effect::emit(float degrees) {
  // At the limit new particles are dropped; those already out stay.
  if (particles_.size() >= mostParticles) return;
  Random& random = Random::get();
  const Vec2 heading = turned({1, 0}, degrees);
  const Vec2 inBox{(random.unit() - 0.5f) * spread.x, (random.unit() - 0.5f) * spread.y};
  // Starts in the spread box, moved out by the radius in the direction of flight. The random part
  // of way_ fills the gap between the object's last two places, so a fast object leaves no clumps.
  // The life stays above 0 because ages are divided by it.
  particles_.push_back({inBox + heading * between(radius) + way_ * random.unit(), heading * between(speed), 0,
                        std::max(between(life), 0.001f), between(startSize),
                        between(startTurn) + (pointing ? degrees : 0), between(spin)});
}

float Effect::sizeOf(const Particle& one) const {
  const float done = one.age / one.life, left = 1 - done;
  // With an endScale of 2, half the life gives 1.5, or 1.875 when swift, which does most of the
  // growing early.
  const float grown = mix(1, endScale, swift ? 1 - left * left * left : done);
  return one.size * grown * (pop > 0 ? overshoot(done / pop) : 1);
}

void Effect::setTexturePath(const std::string& path) {
  setTexture(path.empty() || !Looks::exists() ? nullptr : Looks::get().texture(path));
}

// Wherever its particles may have got to.
Rect Effect::extent() const {
  if (particles_.empty()) return {};
  Vec2 low, high;
  for (const Particle& one : particles_) {
    // Both corners start from the default Vec2 rather than the first particle, so that point is
    // always inside as well.
    low = {std::min(low.x, one.position.x), std::min(low.y, one.position.y)};
    high = {std::max(high.x, one.position.x), std::max(high.y, one.position.y)};
  }
  // A whole size to each side is enough for a turned particle: half its diagonal is 0.71 of the
  // size, and the 1.13 of pop makes that 0.80.
  const float edge =
      std::max(startSize.x, startSize.y) * std::max(1.f, endScale) * std::max({1.f, stretch.x, stretch.y});
  return {low.x - edge, low.y - edge, high.x - low.x + 2 * edge, high.y - low.y + 2 * edge};
}

void Effect::draw(Canvas& canvas, const Affine& place, float alpha) {
  const Texture* picture = texture_ ? texture_.get() : Painter::get().softDot().get();
  const Rect all{0, 0, static_cast<float>(picture->width()), static_cast<float>(picture->height())};
  const Color shade = color().faded(alpha) * startColor;
  quads_.clear();
  for (const Particle& one : particles_) {
    // Half the width as a turned vector; swapping its parts and negating one gives the upright
    // direction, so the quad turns as a whole.
    const Vec2 half = turned({sizeOf(one) / 2, 0}, one.turn);
    const Vec2 across = half * stretch.x, up = Vec2{-half.y, half.x} * stretch.y;
    // Only the place is flattened, not the particle: a circling one follows an ellipse but keeps
    // its shape.
    const Vec2 at{one.position.x, one.position.y * flatten};
    const float done = one.age / one.life;
    // Up to hold the colour stays as it is. With 0.5, a particle at 0.75 of its life is halfway to
    // endColor. A hold of 1 never divides by 0, since done stays below it.
    const Color now = shade * mix(Color{}, endColor, done > hold ? (done - hold) / (1 - hold) : 0);
    quads_.add(
        {place(at - across - up), place(at + across - up), place(at + across + up), place(at - across + up)},
        picture, all, now, now);
  }
  if (glowing) canvas.setBlend(Blend::Add);
  quads_.draw(canvas, picture);
  // Set back, or what is drawn next on this canvas would glow too.
  if (glowing) canvas.setBlend(Blend::Mix);
}
