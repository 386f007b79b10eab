/*
 * Tests the group player on a small box: how long completions stay, and where a tween stands right
 * after `Play` for a direction and a reset. The first test lets frames pass so that the ends
 * arrive; the second reads the position at once.
 */
#include "ui/widgets/UITweenManager.h"

#include "engine/layout/LayoutStage_test.h"

namespace {

struct TweenManager : LayoutStage {
  Ref<UITweenManager> tweens = addBox("box", {}, {}, {10, 10})->add<UITweenManager>();
  int ends = 0;

  std::function<void()> count() {
    return [this] { ++ends; };
  }
  int endsAfter(const std::function<void()>& act) {
    ends = 0;
    act();
    frames(5);
    return ends;
  }
};

}  // namespace

TEST_F(TweenManager, CompletionsStayUntilTheyAreClearedButThoseOfOnePlayDont) {
  const auto play = [this] { tweens->Play(1); };
  tweens->Queue.AddCompletion(1, count());
  EXPECT_EQ(endsAfter(play), 1);  // though the group is empty
  EXPECT_EQ(endsAfter(play), 1);
  tweens->Queue.ClearCompletion(1);
  EXPECT_EQ(endsAfter(play), 0);
  EXPECT_EQ(endsAfter([this] { tweens->playOnce(1, count()); }), 1);
  // `playOnce` has removed its own completion, so a plain play counts nothing.
  EXPECT_EQ(endsAfter(play), 0);
}

TEST_F(TweenManager, StartsWhereTheDirectionBegins) {
  const auto tween = tweens->object()->add<TweenPosition>();
  tween->to = {100, 0};
  tweens->InitFromObject(tweens->object());
  const auto startOf = [&](UITweenManager::Dir direction, UITweenManager::ResetType reset) {
    // Half way, x is 50, which tells a start that was kept from either end, 0 or 100.
    tween->setFactor(0.5f);
    tweens->Play(0, direction, reset);
    return tweens->object()->position().x;
  };
  using enum UITweenManager::ResetType;
  EXPECT_EQ(startOf(UITweenManager::Dir::Forward, None), 50);
  EXPECT_EQ(startOf(UITweenManager::Dir::Forward, Previous), 0);
  EXPECT_EQ(startOf(UITweenManager::Dir::Reverse, Previous), 100);
  EXPECT_EQ(startOf(UITweenManager::Dir::Reverse, After), 100);
}
