/*
 * Finds the object in front at a point and leads each finger from press to release or drag.
 * begin() makes a Hold when a finger lands on something; move() offers the finger to the pressed
 * object and those above it until one claims it; lift() ends it with a drop, or with a release and
 * perhaps a tap. Hovers, the wheel and typed text follow once the fingers are done. Every call to
 * a handler goes through ask(), which looks again whether the listener is still there, so handlers
 * can destroy things in the middle of a walk.
 */
#include "engine/touch/TouchRouter.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchArea.h"
#include "engine/ui/Painter.h"

namespace {

using Listeners = std::vector<Ref<Component>>;

// A list of Refs rather than the object's own, so that a handler can add or remove components
// while the others are being told.
Listeners listenersOf(const SceneObject& object) {
  Listeners all;
  for (auto& component : object.components())
    if (dynamic_cast<TouchListener*>(component.get())) all.emplace_back(component.get());
  return all;
}

// What one component answers; nothing when it is gone, switched off or hidden by now.
template <class Call>
auto ask(const Ref<Component>& listener, Call call) {
  using Answer = std::invoke_result_t<Call, TouchListener&>;
  try {
    if (listener && listener->isActiveAndEnabled()) return call(dynamic_cast<TouchListener&>(*listener));
  } catch (...) {
    // Caught for each listener by itself: the rest still hear of the event, and the finger's state
    // is carried on.
    reportException("touch handler");
  }
  return Answer();
}

template <class Call>
void tell(const Ref<SceneObject>& object, Call call) {
  if (!object) return;
  for (auto& listener : listenersOf(*object)) ask(listener, call);
}

// Unlike ask(), this also listens to components that are switched off.
bool refuses(const SceneObject& object) {
  return std::ranges::any_of(object.components(), [](auto& component) {
    auto* listener = dynamic_cast<TouchListener*>(component.get());
    return listener && listener->refuses();
  });
}

// ---- what lies in front

bool isFadedOut(const SceneObject& object) {
  constexpr float leastAlpha = 1.f / 512;
  // The nearest switched-on widget or panel, from the object upwards, decides alone.
  for (Ref<const SceneObject> at = object; at; at = at->parent()) {
    if (auto widget = at->get<Widget>(); widget && widget->isActiveAndEnabled())
      return widget->finalAlpha() < leastAlpha;
    if (auto panel = at->get<Panel>(); panel && panel->isActiveAndEnabled())
      return panel->finalAlpha() < leastAlpha;
  }
  return false;
}

// An object without a widget of its own lies as high as what it shows.
int depthOf(const SceneObject& object) {
  if (auto widget = object.get<Widget>()) return widget->depth();
  int highest = std::numeric_limits<int>::min();
  for (auto& child : object.children())
    if (child->isActiveInTree() && !child->get<Panel>()) highest = std::max(highest, depthOf(*child));
  return highest;
}

int levelOf(const SceneObject& object) {
  int level = 0;
  for (auto at = object.parent(); at; at = at->parent()) ++level;
  return level;
}

// Of two objects: children lie over their parents, later siblings over earlier ones.
bool comesLater(const SceneObject& one, const SceneObject& other) {
  const SceneObject *a = &one, *b = &other;
  int levelA = levelOf(one), levelB = levelOf(other);
  // The deeper one climbs to the level of the other. If they meet there, one contains the other
  // and the deeper is in front; otherwise both climb until they are siblings, whose order decides.
  for (; levelA > levelB; --levelA) a = a->parent().get();
  for (; levelB > levelA; --levelB) b = b->parent().get();
  if (a == b) return levelOf(one) > levelOf(other);
  while (a->parent() != b->parent()) a = a->parent().get(), b = b->parent().get();
  return a->siblingIndex() > b->siblingIndex();
}

struct Place {
  const SceneObject* object = nullptr;
  // Index in the painter's list, where a higher one lies in front; -1 is below them all.
  std::ptrdiff_t panel = -1;
  int depth = 0;

  bool liesOver(const Place& other) const {
    if (!other.object) return true;
    if (panel != other.panel) return panel > other.panel;
    if (depth != other.depth) return depth > other.depth;
    return comesLater(*object, *other.object);
  }
};

}  // namespace

Ref<SceneObject> TouchRouter::objectAt(Vec2 screenPoint) const {
  const auto cameras = Painter::get().cameras();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    const Camera& seen = **camera;
    // A camera that draws into a target shows nothing on the screen itself. One with nothing to
    // touch at the point leaves it to the camera drawn before it.
    if (seen.target || !seen.pixelViewport().contains(screenPoint)) continue;
    if (auto object = frontMost(seen, screenPoint)) return object;
  }
  return {};
}

Ref<SceneObject> TouchRouter::frontMost(const Camera& camera, Vec2 screenPoint) const {
  const Vec2 point = camera.toWorld(screenPoint).xy();
  const auto panels = Painter::get().panels();
  Place front, open;  // `open`: of those in the same panel that refuse nothing
  for (auto& area : areas_) {
    if (!area || !area->isActiveAndEnabled()) continue;
    const SceneObject& object = *area->object();
    if (!camera.sees(object.layer()) || !area->contains(object.transform().inverse()(point))) continue;
    const Ref<Panel> panel = Painter::get().panelOf(object);
    const auto window = panel->worldWindow();
    if ((window && !window->contains(point)) || isFadedOut(object)) continue;

    const Place place{&object, std::ranges::find(panels, panel) - panels.begin(), depthOf(object)};
    // What was open in a panel further back must not be reached through this one.
    if (place.panel > front.panel) open = {};
    if (place.liesOver(front)) front = place;
    if (place.panel == front.panel && !refuses(object) && place.liesOver(open)) open = place;
  }
  // With a disabled button of depth 2 over one of depth 1, `front` is the disabled one and `open`
  // the other, which gets the touch. Where the disabled one lies alone, `open` is empty and it is
  // returned itself, so it still stops what lies in panels behind.
  return const_cast<SceneObject*>(open.object ? open.object : front.object);
}

Vec2 pointIn(const SceneObject& object, Vec2 screenPoint) {
  const Ref<Camera> camera = Painter::get().cameraOf(object);
  return camera ? object.transform().inverse()(camera->toWorld(screenPoint).xy()) : Vec2{};
}

// ---- fingers

void TouchRouter::dispatch() {
  // Comes first, so that areas gone or switched off since the last frame are forgotten before
  // points are looked up.
  std::erase_if(areas_, [](auto& area) { return !area || !area->stays(); });
  for (const Touch& touch : Input::get().touches()) {
    if (touch.phase == Touch::Phase::Began) begin(touch);
    Hold* hold = holdOf(touch.finger);
    // A finger that pressed nothing has no hold. One that began in this frame hears of `held` or a
    // movement from the next on.
    if (!hold || touch.phase == Touch::Phase::Began) continue;
    if (touch.phase == Touch::Phase::Moved || touch.phase == Touch::Phase::Stationary) {
      move(*hold, touch);
    } else {
      lift(*hold, touch.phase == Touch::Phase::Cancelled);
      std::erase_if(holds_, [&](auto& one) { return one.press.finger == touch.finger; });
    }
  }
  // The presses these were meant for have begun by now; a leftover would spoil the tap of a later
  // press with the same number.
  usedUp_.clear();
  refreshHovers();
  turnWheel();
  // After the fingers, so that text goes to what was pressed in this same frame.
  type();
}

void TouchRouter::begin(const Touch& touch) {
  const Ref<SceneObject> object = objectAt(touch.position);
  const bool refused = object && refuses(*object);
  // A press on nothing or on a disabled button takes the selection away.
  select(refused ? nullptr : object);
  if (!object) return;
  holds_.push_back({{touch.finger, touch.position, touch.position, {}, 0, Clock::get().realTime(), object}});
  // A refused press keeps its hold too, for those above may still want the drag.
  holds_.back().refused = refused;
  holds_.back().press.used = std::ranges::count(usedUp_, touch.finger) > 0;
  const Press& press = holds_.back().press;
  if (!refused) tell(object, [&](TouchListener& listener) { listener.pressed(press); });
}

void TouchRouter::move(Hold& hold, const Touch& touch) {
  Press& press = hold.press;
  press.position = touch.position;
  press.movement = touch.movement;
  press.squaredMoves += touch.movement.lengthSquared();
  if (!hold.claimed) {
    // Asks for what is in front, so the finger also leaves the object when something else comes to
    // cover it.
    press.over = press.object && objectAt(press.position) == press.object;
    if (touch.phase == Touch::Phase::Moved && !hold.kept) offer(hold);
  }
  // Asked anew, because offer() may just have found a claimer, who then gets this very movement as
  // its first.
  if (hold.claimed)
    ask(hold.claimer, [&](TouchListener& listener) { listener.dragged(press); });
  else if (!hold.refused)
    tell(press.object, [&](TouchListener& listener) { listener.held(press); });
}

void TouchRouter::offer(Hold& hold) {
  const Press& press = hold.press;
  for (Ref<SceneObject> at = press.object; at; at = at->parent()) {
    bool pondering = false;
    for (auto& listener : listenersOf(*at)) {
      hold.claimed = ask(listener, [&](TouchListener& one) { return one.claims(press); });
      if (!hold.claimed) {
        pondering |= ask(listener, [&](TouchListener& one) { return one.ponders(press); });
        continue;
      }
      hold.claimer = listener;
      Press last = press;
      // Only the copy is marked: the pressed object hears that it lost the finger, while the
      // claimer goes on with the hold's own press.
      last.lost = true;
      if (!hold.refused) tell(press.object, [&](TouchListener& one) { one.released(last); });
      return;
    }
    // Checked after all listeners of this object, so that another of them can still claim. With
    // the next movement the asking starts again at the pressed object.
    if (pondering) return;
  }
}

void TouchRouter::lift(Hold& hold, bool cancelled) {
  Press& press = hold.press;
  press.movement = {};
  // The pressed object had its release when the finger was claimed. If the claimer is gone, nobody
  // gets the drop.
  if (hold.claimed) return ask(hold.claimer, [&](TouchListener& listener) { listener.dropped(press); });
  if (hold.refused || !press.object) return;
  press.lost = cancelled;
  press.over = objectAt(press.position) == press.object;
  // Settled before `released` is told, whose handlers may destroy, cover or disable the object. A
  // button disabled during the press gives no tap.
  const bool tap = press.over && !press.used && !cancelled && !refuses(*press.object);
  tell(press.object, [&](TouchListener& listener) { listener.released(press); });
  if (tap) tell(press.object, [&](TouchListener& listener) { listener.tapped(press); });
}

TouchRouter::Hold* TouchRouter::holdOf(int finger) {
  const auto at = std::ranges::find_if(holds_, [&](auto& hold) { return hold.press.finger == finger; });
  return at == holds_.end() ? nullptr : &*at;
}

void TouchRouter::useUp(int finger) {
  if (Hold* hold = holdOf(finger))
    hold->press.used = true;
  else
    usedUp_.push_back(finger);
}

void TouchRouter::keep(int finger) {
  useUp(finger);
  if (Hold* hold = holdOf(finger)) hold->kept = true;
}

// ---- the rest

void TouchRouter::refreshHovers() {
  nextHovers_.clear();
  for (const Hold& hold : holds_)
    if (!hold.claimed && !hold.refused && hold.press.over) nextHovers_.push_back(hold.press.object);
  const auto pointer = Input::get().pointer();
  // The mouse counts only while no press is held; otherwise the fingers alone decide.
  if (holds_.empty() && pointer) nextHovers_.push_back(objectAt(*pointer));
  if (hovers_ == nextHovers_) return;
  // From here on `nextHovers_` holds the former ones. Those left are told before those entered.
  hovers_.swap(nextHovers_);
  const auto tellThoseOnlyIn = [](const auto& some, const auto& others, bool on) {
    for (auto& object : some)
      if (std::ranges::find(others, object) == others.end())
        tell(object, [&](TouchListener& listener) { listener.hovered(on); });
  };
  tellThoseOnlyIn(nextHovers_, hovers_, false);
  tellThoseOnlyIn(hovers_, nextHovers_, true);
}

void TouchRouter::turnWheel() {
  const Vec2 steps = Input::get().wheel();
  if (steps == Vec2{}) return;
  // Looked at between objects, not between components, so all listeners of the object that takes
  // the wheel still hear of it.
  wheelTaken_ = false;
  for (Ref<SceneObject> at = objectAt(Input::get().wheelPoint()); at && !wheelTaken_; at = at->parent())
    tell(at, [&](TouchListener& listener) { listener.scrolled(steps); });
}

void TouchRouter::type() {
  // The selection is read for each piece of text, so a handler that selects another object sends
  // the rest there.
  for (const Typing& typing : Input::get().typings())
    tell(selected_, [&](TouchListener& listener) { listener.typed(typing); });
}

void TouchRouter::select(Ref<SceneObject> object) {
  if (object == selected_) return;
  // Stored before anybody is told, so that a handler asking for selected() gets the new one.
  const auto before = std::exchange(selected_, object);
  tell(before, [](TouchListener& listener) { listener.selected(false); });
  tell(object, [](TouchListener& listener) { listener.selected(true); });
}
