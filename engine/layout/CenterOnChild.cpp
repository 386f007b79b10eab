/*
 * Picks a child for the scroll view to rest on and has the view glide there. It runs at the start
 * and whenever the view reports a release with its speed; centerOn() can also be called directly.
 */
#include "engine/layout/CenterOnChild.h"

#include "engine/layout/UIScrollViewEx.h"

const ComponentKind CenterOnChild::kind = ComponentKind::of<CenterOnChild>("center-on-child", nullptr, {});

namespace {

constexpr float flickSpeed = 200;  // virtual pixels a second
constexpr float foresight = 0.3f;  // seconds that it would go on at its speed

}  // namespace

void CenterOnChild::start() {
  if (const auto view = object()->getInParents<UIScrollViewEx>())
    view->released.subscribe(this, [this](Vec2 speed) {
      if (isEnabled()) centerAfter(speed);
    });
  centerAfter({});
}

// The way that the content has to go.
Vec2 CenterOnChild::wayTo(UIScrollViewEx& view, const SceneObject& child) const {
  const Vec2 place = view.object()->transform().inverse()(child.worldPosition().xy());
  const Vec2 way = view.window().center() - place;
  return view.along(way);
}

void CenterOnChild::centerAfter(Vec2 speed) {
  const auto view = object()->getInParents<UIScrollViewEx>();
  if (!view) return;
  const bool flicked = speed.length() > flickSpeed;
  const auto nearest = [&](bool onlyAhead) {
    Ref<SceneObject> best;
    float least = 0;
    for (auto& child : object()->children()) {
      if (!child->isActive()) continue;
      const Vec2 way = wayTo(*view, *child);
      if (onlyAhead && way.x * speed.x + way.y * speed.y <= 0) continue;
      // Compares the way to the child with the way that the content would still go. On equal
      // distances the earlier child wins.
      const float distance = (way - speed * foresight).lengthSquared();
      if (best && distance >= least) continue;
      best = *child;
      least = distance;
    }
    return best;
  };
  auto child = nearest(false);
  // With speed -300 the content would go on by -90. Of children at ways 0 and -200 the first is
  // nearer, 90 against 110, but if it was centered already, the flick takes the second, which lies
  // ahead. At the end of the row nothing does, and the old one stays.
  if (flicked && child == centered_)
    if (const auto next = nearest(true)) child = next;
  centerOn(child);
}

void CenterOnChild::centerOn(Ref<SceneObject> child) {
  const auto view = object()->getInParents<UIScrollViewEx>();
  if (!view || !child) return;
  centered_ = child;
  // The glide may end after this component is gone, so the callback holds a reference that it can
  // check.
  view->glideBy(wayTo(*view, *child), [self = Ref<CenterOnChild>(this)] {
    if (self) self->finished();
  });
  chosen(child);
}
