/*
 * Collects what the device reports between frames and turns it into the state of one frame. The
 * finger calls only add to reports_; beginFrame() drops touches that have ended, marks the others
 * as still and then takes the reports in order. A report that doesn't fit into this frame waits in
 * the queue for the next. Typed text, the wheel and the back key are gathered in the same way and
 * swapped in at once. touches_ and ids_ run side by side, so one must not change without the
 * other.
 */
#include "engine/touch/Input.h"

#include <algorithm>
#include <limits>

#include "engine/base/Clock.h"
#include "engine/ui/Screen.h"

namespace {

using Phase = Touch::Phase;

// Fingers are told apart by id alone, so the device must not use this one.
constexpr std::int64_t mirrorId = std::numeric_limits<std::int64_t>::min();

bool isDown(const Touch& touch) { return touch.phase != Phase::Ended && touch.phase != Phase::Cancelled; }

Vec2 acrossTheCenter(Vec2 point) {
  const Screen& screen = Screen::get();
  return Vec2{screen.width(), screen.height()} - point;
}

}  // namespace

Input::Input() : whenPaused_(paused.subscribe([this] { cancelFingers(); })) {}

bool Input::touchBegan() const {
  return std::ranges::any_of(touches_, [](auto& touch) { return touch.phase == Phase::Began; });
}

bool Input::touchHeld() const { return std::ranges::any_of(touches_, isDown); }

bool Input::keyPressed(std::string_view name) const {
  return std::ranges::any_of(
      typings_, [&](auto& typing) { return typing.kind == Typing::Kind::Key && typing.text == name; });
}

void Input::fingerDown(std::int64_t id, Vec2 screenPoint) {
  report(Report::Down, id, screenPoint);
  // The first finger down leads the mirrored one until it leaves; others that come down meanwhile
  // don't take over.
  if (leader_) return;
  leader_ = {id, screenPoint};
  if (mirrored_) report(Report::Down, mirrorId, acrossTheCenter(screenPoint));
}

void Input::fingerMoved(std::int64_t id, Vec2 screenPoint) {
  report(Report::Moved, id, screenPoint);
  if (!leader_ || leader_->id != id) return;
  leader_->position = screenPoint;
  if (mirrored_) report(Report::Moved, mirrorId, acrossTheCenter(screenPoint));
}

void Input::fingerUp(std::int64_t id, Vec2 screenPoint) {
  report(Report::Up, id, screenPoint);
  if (!leader_ || leader_->id != id) return;
  leader_.reset();
  if (mirrored_) report(Report::Up, mirrorId, acrossTheCenter(screenPoint));
}

void Input::cancelFingers() {
  // Fingers whose coming down was still queued vanish unseen. Their later reports find no id and
  // are dropped in take().
  reports_.clear();
  leader_.reset();
  for (std::int64_t id : ids_) report(Report::Cancelled, id, {});
}

void Input::mirrorFinger(bool on) {
  if (mirrored_ == on) return;
  mirrored_ = on;
  if (leader_) report(on ? Report::Down : Report::Up, mirrorId, acrossTheCenter(leader_->position));
}

void Input::pointAt(std::optional<Vec2> screenPoint) { pointer_ = screenPoint; }

void Input::turnWheel(Vec2 steps, Vec2 screenPoint) {
  nextWheel_ += steps;
  wheelPoint_ = screenPoint;
}

void Input::keyDown(std::string_view name, bool shift, bool control) {
  // The input method may have ended its composition just before the key arrives, so one that ended
  // since the last frame counts too.
  if (name == "Escape") escapeTaken_ = composing_ || composed_;
  nextTypings_.push_back({Typing::Kind::Key, std::string(name), 0, shift, control});
}

void Input::typeText(std::string_view text) {
  composing_ = false;
  nextTypings_.push_back({Typing::Kind::Text, std::string(text)});
}

void Input::compose(std::string_view text, int cursor) {
  // An empty text ends a composition only if there was one.
  composed_ |= composing_ && text.empty();
  composing_ = !text.empty();
  nextTypings_.push_back({Typing::Kind::Composition, std::string(text), cursor});
}

void Input::releaseBack() {
  if (!std::exchange(escapeTaken_, false)) nextBack_ = true;
}

void Input::report(Report::Kind kind, std::int64_t id, Vec2 position) {
  reports_.push_back({kind, id, position});
}

void Input::beginFrame() {
  // Backwards, so that erasing doesn't shift the touches still to be looked at.
  for (std::size_t i = touches_.size(); i-- > 0;) {
    if (isDown(touches_[i])) continue;
    touches_.erase(touches_.begin() + static_cast<std::ptrdiff_t>(i));
    ids_.erase(ids_.begin() + static_cast<std::ptrdiff_t>(i));
  }
  for (Touch& touch : touches_) {
    touch.phase = Phase::Stationary;
    touch.movement = {};
    touch.timePassed = Clock::get().realFrameTime();
  }

  // What one finger has to wait with holds back the rest of its reports, not those of others.
  waiting_.clear();
  for (const Report& report : reports_) {
    // Once a report waits, the later ones of the same finger wait too; otherwise an up could
    // overtake a move.
    const bool held = std::ranges::any_of(waiting_, [&](auto& other) { return other.id == report.id; });
    if (held || !take(report)) waiting_.push_back(report);
  }
  reports_.swap(waiting_);
  if (!multiTouch)
    for (std::size_t i = 1; i < touches_.size(); ++i) touches_[i].phase = Phase::Cancelled;

  typings_.swap(nextTypings_);
  nextTypings_.clear();
  wheel_ = std::exchange(nextWheel_, {});
  backReleased_ = std::exchange(nextBack_, false);
  // Only now, since keyDown() needs it for the whole time between two frames.
  composed_ = false;
}

bool Input::take(const Report& report) {
  if (report.kind == Report::Down) return takeDown(report);
  const auto at = std::ranges::find(ids_, report.id);
  if (at == ids_.end()) return true;  // one that isn't reported, or was cancelled
  Touch& touch = touches_[static_cast<std::size_t>(at - ids_.begin())];
  if (!isDown(touch)) return true;
  switch (report.kind) {
    case Report::Moved:
      // The coming down has to be seen for a frame first. Moves after that add up within one
      // frame.
      if (touch.phase == Phase::Began) return false;
      move(touch, report.position);
      return true;
    case Report::Up:
      if (touch.phase == Phase::Began) return false;
      move(touch, report.position);
      // The finger left from a new place: this frame shows the move, the next one the end.
      if (touch.phase == Phase::Moved) return false;
      touch.phase = Phase::Ended;
      return true;
    default:
      touch.phase = Phase::Cancelled;
      return true;
  }
}

bool Input::takeDown(const Report& report) {
  // Counts as taken, so the finger is forgotten, and its moves are ignored until it comes down
  // anew.
  if (!multiTouch && touchHeld()) return true;
  if (!std::ranges::all_of(touches_, isDown)) return false;  // its number is free in the next frame
  if (std::ranges::find(ids_, report.id) != ids_.end()) return true;
  // Touches are sorted by number, so the first that differs from its index marks a gap: with 0 and
  // 2 present, the new one becomes 1 and goes between them.
  std::size_t number = 0;
  while (number < touches_.size() && touches_[number].finger == static_cast<int>(number)) ++number;
  const auto place = static_cast<std::ptrdiff_t>(number);
  touches_.insert(touches_.begin() + place, {static_cast<int>(number), Phase::Began, report.position});
  ids_.insert(ids_.begin() + place, report.id);
  return true;
}

void Input::move(Touch& touch, Vec2 position) {
  if (position == touch.position) return;
  touch.movement += position - touch.position;
  touch.position = position;
  touch.phase = Phase::Moved;
}
