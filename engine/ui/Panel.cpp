/*
 * Keeps the widgets of a panel in drawing order and works out the window that cuts them off.
 * Widgets are only appended and the list marked as unsorted; sorting it, and dropping those that
 * have gone, waits until shown() or layers() is asked for. Changes that affect the order also
 * clear a flag in the Painter, if there is one.
 */
#include "engine/ui/Panel.h"

#include <algorithm>
#include <limits>

#include "engine/ui/Area.h"
#include "engine/ui/Painter.h"

const ComponentKind Panel::kind = ComponentKind::of<Panel>(
    "panel", &Fading::kind,
    {within(-1'000'000, 1'000'000, property("depth", &Panel::setDepth)), property("clips", &Panel::setClips),
     property("clip-size", &Panel::setClipSize), property("clip-center", &Panel::setClipCenter),
     property("clip-offset", &Panel::setClipOffset)});

// Leaves the list of widgets behind: sort() drops whatever doesn't name this panel in its
// shownBy_.
Panel::Panel(const Panel& other)
    : Fading(other),
      depth_(other.depth_),
      clips_(other.clips_),
      clipSize_(other.clipSize_),
      clipCenter_(other.clipCenter_),
      clipOffset_(other.clipOffset_) {}

void Panel::setDepth(int depth) {
  if (depth_ == depth) return;
  depth_ = depth;
  if (Painter::exists()) Painter::get().panelsSorted_ = false;
}

// Size 300 x 200 around 0 0 gives {-150, -100, 300, 200}.
Rect Panel::window() const {
  const Vec2 center = clipCenter_ + clipOffset_;
  return {center.x - clipSize_.x / 2, center.y - clipSize_.y / 2, clipSize_.x, clipSize_.y};
}

std::optional<Rect> Panel::worldWindow() const {
  std::optional<Rect> above;
  if (const Panel* outer = panelAbove().get()) above = outer->worldWindow();
  // A panel that doesn't clip hands on what the ones above it leave, so a window further up still
  // counts.
  if (!clips_ || !object()) return above;
  const Rect own = boundsOf(object()->transform(), window());
  return above ? overlap(own, *above) : own;
}

void Panel::enabled() {
  if (Painter::exists()) Painter::get().enter(*this);
  Fading::enabled();
}

void Panel::disabled() {
  if (Painter::exists()) Painter::get().panelsSorted_ = false;
  Fading::disabled();
}

void Panel::enter(Widget& widget) {
  if (shown_.size() == shown_.capacity() && !sorted_) sort();  // before it grows, those that went make room
  shown_.push_back({widget});
  unsort();
}

void Panel::unsort() {
  sorted_ = false;
  if (Painter::exists()) Painter::get().frontSorted_ = false;
}

std::span<const Panel::Shown> Panel::shown() {
  if (!sorted_) sort();
  return shown_;
}

std::uint32_t Panel::layers() {
  if (!sorted_) sort();
  return layers_;
}

void Panel::sort() {
  sorted_ = true;
  // Must come before the loop below, which follows each reference without asking whether its
  // widget still exists.
  std::erase_if(shown_, [this](const Shown& one) {
    const Widget* widget = one.widget.get();
    return !widget || !widget->isActiveAndEnabled() || widget->shownBy_ != this;
  });
  layers_ = 0;
  for (Shown& one : shown_) {
    const Widget& widget = *one.widget;
    const int layer = widget.object()->layer();
    one.serial = widget.serial();
    one.queue = widget.queue_;
    one.depth = widget.depth_;
    one.z = within(widget.object()->worldZ(), 1e9f);
    one.group = 0;
    // Layer 3 gives 8. Shifting 32 bits by 32 or more is undefined, so such a layer gets no bit.
    one.layer = layer < 32 ? 1u << layer : 0;
    layers_ |= one.layer;
  }
  // z is swapped between the sides: at equal queue and depth, z 5 is drawn before z 2.
  const auto before = [](const Shown& a, const Shown& b) {
    return std::tie(a.queue, a.depth, b.z, a.group, a.serial) <
           std::tie(b.queue, b.depth, a.z, b.group, b.serial);
  };
  // All groups are still 0 here. This brings widgets of one place together for groupByTexture(),
  // and entries of one widget side by side, as std::unique needs them.
  std::sort(shown_.begin(), shown_.end(), before);
  // One that left and came back stands here twice.
  const auto same = [](const Shown& a, const Shown& b) { return a.serial == b.serial; };
  shown_.erase(std::unique(shown_.begin(), shown_.end(), same), shown_.end());
  groupByTexture();
  // Again, now that the groups are known.
  std::sort(shown_.begin(), shown_.end(), before);
}

// Textures come in the order in which widgets of one place first use them, and what has none comes last.
void Panel::groupByTexture() {
  textures_.clear();
  for (std::size_t i = 0; i < shown_.size(); ++i) {
    Shown& one = shown_[i];
    const Shown& last = shown_[i > 0 ? i - 1 : 0];
    // Groups count from 0 again at each new place, as they only matter between widgets of equal
    // queue, depth and z.
    if (one.queue != last.queue || one.depth != last.depth || one.z != last.z) textures_.clear();
    const Texture* texture = one.widget->mainTexture();
    if (!texture) {
      one.group = std::numeric_limits<int>::max();
      continue;
    }
    const auto at = std::find(textures_.begin(), textures_.end(), texture);
    // Textures A, B, A and none get the groups 0, 1, 0 and the maximum, so the second sort yields
    // A, A, B, none.
    one.group = static_cast<int>(at - textures_.begin());
    if (at == textures_.end()) textures_.push_back(texture);
  }
}
