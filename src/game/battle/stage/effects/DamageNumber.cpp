#include "game/battle/stage/effects/DamageNumber.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"

namespace btl {
namespace {

// The last first. The fifth place takes all that is left.
std::vector<int> placesOf(int value) {
  std::vector<int> places;
  for (; value >= 10 && places.size() < 4; value /= 10) places.push_back(value % 10);
  places.push_back(value);
  return places;
}

// Plays the object's own tweens twice as late and twice as fast. Returns when they would end as written.
float PlayTween(Ref<SceneObject> object) {
  float end = 0;
  for (const auto& component : object->components())
    if (auto* tween = dynamic_cast<Tween*>(component.get())) {
      end = std::max(end, tween->delay + tween->duration);
      tween->delay *= 2;
      tween->duration /= 2;
      tween->gameTime = true;
      tween->restart();
    }
  return end;
}

}  // namespace

Task<> Damage::PlayDamageIE(int damage, float spacing) {
  const auto top = object()->find("top");
  const std::vector<int> places = placesOf(std::max(damage, 0));
  std::vector digits{top->find("num")};
  while (digits.size() < places.size()) {
    const auto next = digits.front()->clone(top);
    next->setPosition(digits.back()->position() - Vec3{spacing, 0});
    digits.push_back(next);
  }
  // Two digits in the leftmost place need the room of two.
  if (places.back() >= 10) digits.back()->setPosition(digits.back()->position() - Vec3{spacing / 2, 0});

  float shown = 0;
  for (std::size_t i = 0; i < digits.size(); ++i) {
    digits[i]->get<Label>()->setText(printNumber(places[i]));
    shown = PlayTween(digits[i]);
    co_await seconds(0.05);
  }
  co_await seconds(shown);
  co_await seconds(PlayTween(top));
  object()->destroy();
}

}  // namespace btl
