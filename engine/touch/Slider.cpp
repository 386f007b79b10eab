/*
 * Holds a value from 0 to 1 and shows it as the length or fill of the foreground and the place of
 * the thumb. A press or drag goes through follow, which turns the finger's place into a value; set
 * limits and rounds it, redraws, and tells the handlers last. The foreground's full size is
 * measured once, at the first show, because show itself then shortens the widget.
 */
#include "engine/touch/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/touch/TouchRouter.h"
#include "engine/ui/Sprite.h"

std::span<const std::string_view> namesOf(SliderWay) {
  static constexpr std::string_view names[] = {"right", "left", "up", "down"};
  return names;
}

const ComponentKind Slider::kind =
    ComponentKind::of<Slider>("slider", nullptr,
                              {property("value", &Slider::setSilently), property("places", &Slider::places),
                               property("way", &Slider::way), property("foreground", &Slider::foreground),
                               property("thumb", &Slider::thumb)});

void Slider::set(float value, bool tell) {
  // clamp would let NaN through, so anything that isn't finite becomes 0.
  value = std::isfinite(value) ? std::clamp(value, 0.f, 1.f) : 0;
  // With 5 places, 0.4 gives 1.6, rounds to 2 and becomes 2 / 4 = 0.5. A single place would divide
  // by zero and is treated like none.
  if (places > 1) value = std::round(value * static_cast<float>(places - 1)) / static_cast<float>(places - 1);
  // Compared after rounding, so a drag within one step tells nothing.
  if (value == value_) return;
  value_ = value;
  show();
  if (tell) changed(value);
}

bool Slider::claims(const Press& press) {
  const Vec2 gone = press.position - press.start;
  const float side = std::abs(gone.x), up = std::abs(gone.y);
  // Claims a drag that goes more along the slider than across it; an exact diagonal isn't claimed.
  return isUpright() ? up > side : side > up;
}

void Slider::follow(const Press& press) {
  const Ref<Widget> line = foreground.from(*this);
  if (!line || !full_) return;
  // Measured from the corner of the full bar instead of its pivot, and by the full size, not the
  // present one. Results beyond 0 to 1 are left to set.
  const Vec2 along = pointIn(*line->object(), press.position) + line->pivot() * *full_;
  const float part = isUpright() ? along.y / full_->y : along.x / full_->x;
  setValue(isReversed() ? 1 - part : part);
}

void Slider::show() {
  const Ref<Widget> line = foreground.from(*this);
  if (!line) return;
  if (!full_) full_ = line->size();
  const auto sprite = line.as<Sprite>();
  if (sprite && sprite->fill == SpriteFill::Partly) {
    sprite->fillAmount = value_;
  } else {
    // The round ends of a sliced bar need their room as soon as there is anything to show.
    const bool isRound = sprite && sprite->fill == SpriteFill::Sliced && value_ > 0;
    // A sliced bar is at least as long as it is thick: 0.01 of 200 by 10 would be 2 long and
    // becomes 10.
    const float least = isRound ? std::min(full_->x, full_->y) : 0;
    line->setSize(isUpright() ? Vec2{full_->x, std::max(least, full_->y * value_)}
                              : Vec2{std::max(least, full_->x * value_), full_->y});
  }

  const Ref<Widget> knob = thumb.from(*this);
  if (!knob || !knob->object()->parent()) return;
  const float part = isReversed() ? 1 - value_ : value_;
  // Goes from the bar's coordinates to the world and on to those of the thumb's parent. Only the
  // axis along the slider is used; the thumb keeps its place across.
  const Vec2 place = line->object()->transform()((Vec2{part, part} - line->pivot()) * *full_);
  const Vec2 there = knob->object()->parent()->transform().inverse()(place);
  Vec3 position = knob->object()->position();
  (isUpright() ? position.y : position.x) = isUpright() ? there.y : there.x;
  knob->object()->setPosition(position);
}
