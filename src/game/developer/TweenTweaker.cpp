/*
 * Clones a row of buttons onto the 2D camera and lets it play the tween groups of its object.
 * Direction and reset step through their choices, and a group button plays its group with the
 * choices of that moment. The row hangs outside the object, so it has to be destroyed separately.
 */
#include "game/developer/TweenTweaker.h"

#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/scene/World.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Label.h"

namespace {

constexpr int groups = 16;
// Both lists are indexed by the numbers that are cast to TweenDirection and Rewind, so their order
// must match those enums.
constexpr const char* directions[] = {"Forward", "Toggle", "Reverse"};
constexpr const char* resets[] = {"None", "Previous", "After"};

}  // namespace

void TweenTweaker::wake() {
  tweens_ = object()->add<TweenGroups>();
  tweens_->collect(object());
  const Template row = Resources::get().layout("UI/tween_tweaker");
  if (row) row_ = row->clone(World::get().find("_gui2D/_cam2D"));

  onClick("direction", [this] { direction_ = (direction_ + 1) % 3, showChoice(); });
  // Goes round: from the initial 1, "Previous", to 2, "After", then 0, "None".
  onClick("reset", [this] { reset_ = (reset_ + 1) % 3, showChoice(); });
  for (int group = 0; group < groups; ++group)
    onClick("group_" + std::to_string(group), [this, group] {
      tweens_->play(group, static_cast<TweenDirection>(direction_), static_cast<Rewind>(reset_));
    });
  showChoice();
}

void TweenTweaker::onClick(const std::string& button, std::function<void()> action) {
  row_->find(button)->get<UIButtonEx>()->click.subscribe(this, std::move(action));
}

void TweenTweaker::showChoice() {
  row_->find("direction/text")->get<Label>()->setText(directions[direction_]);
  row_->find("reset/text")->get<Label>()->setText(resets[reset_]);
}

PART(TweenTweaker);
