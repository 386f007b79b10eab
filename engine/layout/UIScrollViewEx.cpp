/*
 * Turns drags, wheel steps, bar changes and calls from code into shifts of the content, which all
 * pass through `moveBy`. A drag goes from `claims` through `dragged` to `letGo`, which announces
 * the speed and starts the motion. `advance` then runs `slide`, which coasts and brakes, or
 * `glide`, which covers a fixed way; a slide that stops beyond an end turns into a glide back.
 * `finger_` marks a drag and `gliding_` a glide, and `halt` clears the old motion before a new one
 * starts.
 */
#include "engine/layout/UIScrollViewEx.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/Spring.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Area.h"

std::span<const std::string_view> namesOf(ScrollMovement) {
  static constexpr std::string_view names[] = {"horizontal", "vertical", "free"};
  return names;
}

const ComponentKind UIScrollViewEx::kind =
    ComponentKind::of<UIScrollViewEx>("scroll-view", nullptr,
                                      {property("movement", &UIScrollViewEx::movement),
                                       property("horizontal-bar", &UIScrollViewEx::horizontalBar),
                                       property("vertical-bar", &UIScrollViewEx::verticalBar)});

namespace {

constexpr float dragThreshold = 10;  // virtual pixels
constexpr float wheelSpeed = 300;    // a second, for each step
// Rates of decay: in 0.1 seconds the speed falls to exp(-0.3), 74 percent, between the ends, but
// to exp(-2), 14 percent, beyond them.
constexpr float slowing = 3, slowingBeyondEnd = 20;
constexpr float leastSpeed = 20;
constexpr float springStrength = 12;

// What the widgets on and below an object cover, in the space that `place` leads to.
void cover(std::optional<Rect>& all, const SceneObject& object, const Affine& place) {
  if (!object.isActive()) return;
  if (const auto panel = object.get<Panel>(); panel && panel->clips())
    return include(all, boundsOf(place, panel->window()));
  if (const auto widget = object.get<Widget>(); widget && widget->isEnabled())
    include(all, boundsOf(place, widget->localArea()));
  for (auto& child : object.children())
    cover(all, *child, place * Affine::of(child->position().xy(), child->scale(), child->turn()));
}

// The way from a place beyond its ends back between them. Content that fits stays at the first end.
float wayBetween(float first, float last, float contentFirst, float contentLast) {
  // For a window from 0 to 100, content from 20 to 420 gives -20 and content from -350 to 50 gives
  // 50.
  if (contentLast - contentFirst <= last - first || contentFirst > first) return first - contentFirst;
  return std::max(0.f, last - contentLast);
}

}  // namespace

UIScrollViewEx::UIScrollViewEx(const UIScrollViewEx& other)
    : Motion(other),
      movement(other.movement),
      horizontalBar(other.horizontalBar),
      verticalBar(other.verticalBar) {}

void UIScrollViewEx::wake() {
  const auto area = object()->getOrAdd<TouchArea>();
  if (!area->size)
    area->shape = [self = Ref<UIScrollViewEx>(this)](Vec2 point) {
      return self && self->window().contains(point);
    };
  const auto follow = [this](float) {
    const Vec2 now = dragAmount();
    const auto across = horizontalBar.from(*this), down = verticalBar.from(*this);
    setDragAmount(across ? across->value() : now.x, down ? down->value() : now.y);
  };
  if (const auto bar = horizontalBar.from(*this)) bar->changed.subscribe(this, follow);
  if (const auto bar = verticalBar.from(*this)) bar->changed.subscribe(this, follow);
}

// ---- its place

Vec2 UIScrollViewEx::along(Vec2 way) const {
  if (movement == ScrollMovement::Horizontal) way.y = 0;
  if (movement == ScrollMovement::Vertical) way.x = 0;
  return way;
}

Rect UIScrollViewEx::content() {
  if (wholeContent) return *wholeContent;
  // Measured once a frame. Scrolling doesn't make it stale, as it is kept in the object's own
  // space and the children move along; a change of the children does, hence the resets of
  // `coveredIn_`.
  if (const int frame = Clock::get().frameCount(); coveredIn_ != frame) {
    std::optional<Rect> all;
    for (auto& child : object()->children())
      cover(all, *child, Affine::of(child->position().xy(), child->scale(), child->turn()));
    covered_ = all.value_or(window());
    coveredIn_ = frame;
  }
  return covered_;
}

Vec2 UIScrollViewEx::wayBack() {
  if (endless) return {};
  const Rect view = window(), all = content();
  // Heights grow upwards but the first end is the top, so y goes in negated and comes out negated.
  return along({wayBetween(view.x, view.right(), all.x, all.right()),
                -wayBetween(-view.top(), -view.y, -all.top(), -all.y)});
}

Vec2 UIScrollViewEx::dragAmount() {
  const Rect view = window(), all = content();
  // Without room to scroll the amount is 0. With content 400 high, a window of 100 and 150 gone,
  // it is 150 / 300 = 0.5.
  const auto part = [](float gone, float room) { return room > 0 ? std::clamp(gone / room, 0.f, 1.f) : 0; };
  return {part(view.x - all.x, all.width - view.width),
          part(all.top() - view.top(), all.height - view.height)};
}

void UIScrollViewEx::setDragAmount(float x, float y, bool bars) {
  halt();
  coveredIn_ = -1;
  const Rect view = window(), all = content();
  const Vec2 room{std::max(0.f, all.width - view.width), std::max(0.f, all.height - view.height)};
  if (!endless) moveBy({view.x - all.x - room.x * x, view.top() - all.top() + room.y * y});
  if (bars) updateBars();
}

void UIScrollViewEx::resetPosition() { setDragAmount(0, 0); }

void UIScrollViewEx::updatePosition() {
  coveredIn_ = -1;
  if (!isDragging() && !gliding_) moveBy(wayBack());
  updateBars();
}

void UIScrollViewEx::moveBy(Vec2 way) {
  way = along(way);
  if (way == Vec2{}) return;
  const auto panel = object()->get<Panel>();
  // `way` is in the object's space, the position in its parent's, so the step takes on scale and
  // turn. The clip offset takes `way` as it is, reversed, which keeps the window in its place.
  const Vec2 step = Affine::of({}, object()->scale(), object()->turn())(way);
  object()->setPosition(object()->position() + step);
  if (panel) panel->setClipOffset(panel->clipOffset() - way);
  moved();
}

void UIScrollViewEx::updateBars() {
  const auto across = horizontalBar.from(*this), down = verticalBar.from(*this);
  if (!across && !down) return;
  const Rect view = window(), all = content();
  const Vec2 amount = dragAmount();
  if (across) across->show(amount.x, all.width > 0 ? std::min(1.f, view.width / all.width) : 1);
  if (down) down->show(amount.y, all.height > 0 ? std::min(1.f, view.height / all.height) : 1);
}

// ---- by itself

void UIScrollViewEx::halt() {
  // `done_` is dropped uncalled: a glide that is cut short never reports its end.
  rest();
  gliding_ = false;
  done_ = nullptr;
  speed_ = {};
}

void UIScrollViewEx::glideBy(Vec2 way, std::function<void()> done) {
  halt();
  gliding_ = byCode_ = true;
  left_ = along(way);
  done_ = std::move(done);
  go();
}

bool UIScrollViewEx::advance() {
  const bool goesOn = gliding_ ? glide() : slide();
  updateBars();
  return goesOn;
}

bool UIScrollViewEx::glide() {
  const Vec2 before = left_;
  left_ =
      object()->isActiveInTree() ? Spring::approach(left_, {}, springStrength, timePassed()).xy() : Vec2{};
  moveBy(before - left_);
  if (left_ != Vec2{}) return true;
  // Taken out before `halt` clears it, and called last, as it may start another glide; `going`
  // then keeps this view in the list.
  const std::function<void()> done = std::move(done_);
  halt();
  if (done) done();
  return going();
}

bool UIScrollViewEx::slide() {
  const Vec2 back = wayBack();
  const float time = timePassed();
  speed_ = speed_ * std::exp(-(back == Vec2{} ? slowing : slowingBeyondEnd) * time);
  // `caught` comes last, since it uses up the finger: one that comes down on content about to rest
  // is left alone.
  if (speed_.length() > leastSpeed && object()->isActiveInTree() && !caught()) {
    moveBy(speed_ * time);
    return true;
  }
  halt();
  if (back != Vec2{}) {
    glideBy(back);
    byCode_ = false;
  }
  return going();
}

// A finger that comes down on moving content stops it, and does nothing else.
bool UIScrollViewEx::caught() const {
  if (!TouchRouter::exists()) return false;
  for (const Touch& touch : Input::get().touches())
    if (touch.phase == Touch::Phase::Began && window().contains(pointIn(*object(), touch.position))) {
      TouchRouter::get().useUp(touch.finger);
      return true;
    }
  return false;
}

// ---- fingers

bool UIScrollViewEx::claims(const Press& press) {
  if (isDragging()) return true;  // a second finger does nothing here
  const Vec2 way = pointIn(*object(), press.position) - pointIn(*object(), press.start);
  const Vec2 own = along(way);
  // In a vertical list the way (30, 10) is long enough but mostly sideways, so it is refused; (30,
  // 50) is taken. A free view has no sideways part.
  if (own.length() < dragThreshold || own.length() < (way - own).length()) return false;
  halt();
  finger_ = press.finger;
  return true;
}

void UIScrollViewEx::dragged(const Press& press) {
  if (press.finger != finger_) return;
  // Both points are converted with the object where it is now, since it moves along under the
  // finger.
  Vec2 way = along(pointIn(*object(), press.position) - pointIn(*object(), press.position - press.movement));
  const Vec2 back = wayBack();
  if (way.x * back.x < 0) way.x /= 2;  // it resists being pulled further beyond its ends
  if (way.y * back.y < 0) way.y /= 2;
  if (const float time = Clock::get().realFrameTime(); time > 0) {
    // The weight follows the frame's length: 72 percent of the old speed stay after 1/60 second,
    // 14 percent after 0.1.
    const float old = std::exp(-20 * time);  // only the last moments count
    speed_ = speed_ * old + way / time * (1 - old);
  }
  moveBy(way);
  updateBars();
}

void UIScrollViewEx::dropped(const Press& press) {
  if (press.finger == finger_) letGo();
}

void UIScrollViewEx::letGo() {
  finger_ = -1;
  // A handler of `released` may call `glideBy`, which wins. One that only halts the view clears
  // `speed_`, so the speed is put back from this copy.
  const Vec2 speed = speed_;
  released(speed);
  if (gliding_) return;
  speed_ = speed;
  go();
}

void UIScrollViewEx::scrolled(Vec2 steps) {
  if (isDragging()) return;
  if (movement == ScrollMovement::Horizontal && steps.x == 0) steps.x = steps.y;
  const Vec2 push = along(Vec2{steps.x, -steps.y} * wheelSpeed);
  if (push == Vec2{}) return;
  // Steps add to the speed of a coast, but a glide is broken off and adds nothing.
  const Vec2 speed = gliding_ ? Vec2{} : speed_;
  halt();
  speed_ = speed + push;
  letGo();
  if (TouchRouter::exists()) TouchRouter::get().takeWheel();
}

void UIScrollViewEx::disabled() {
  // Cleared first, so that `letGo` announces no speed and the content doesn't coast on.
  speed_ = {};
  if (isDragging() && object()) letGo();
}
