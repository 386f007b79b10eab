/*
 * Taps the tweaker's buttons on a touch stage and checks that the tween of the tapped group runs
 * in the chosen direction, and that the row goes with the tweaker.
 */
#include "game/developer/TweenTweaker.h"

#include <gtest/gtest.h>

#include "engine/content/Resources.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/TweenKinds.h"
#include "engine/motion/Tweens.h"
#include "engine/touch/TouchStage_test.h"
#include "engine/ui/Label.h"

namespace {

struct TweenTweakerTest : testing::Test, TouchStage {
  Canvas canvas{960, 720};
  Tweens tweens;
  Resources resources{{"content"}};
};

TEST_F(TweenTweakerTest, PlaysTheGroupThatIsTapped) {
  const auto object = SceneObject::create("object");
  // The tween has to exist before the tweaker is added, because the tweaker collects tweens once,
  // when it wakes.
  const auto tween = SceneObject::create("part", object)->add<TweenAlpha>();
  tween->group = 3;
  const auto tweaker = object->add<TweenTweaker>();

  const auto row = world.find("tween_tweaker(Clone)");
  const auto tapOn = [&](const char* button) { tap(row->find(button)->position().xy()); };
  // Two taps lead from "Forward" over "Toggle" to "Reverse".
  tapOn("direction");
  tapOn("direction");
  EXPECT_EQ(row->find("direction/text")->get<Label>()->text(), "Reverse");
  tapOn("group_3");
  tweens.step();
  EXPECT_TRUE(tween->playing());
  EXPECT_FALSE(tween->forward());

  object->remove(tweaker);
  // The removal takes effect with the next frame, which empties the Ref to the row.
  frame();
  EXPECT_FALSE(row);
}

}  // namespace
