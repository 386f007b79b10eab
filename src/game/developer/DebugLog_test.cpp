/*
 * Drives a DebugLog frame by frame and checks the rounded height of its label through the hop and
 * the sinking.
 */
#include "game/developer/DebugLog.h"

#include <gmock/gmock.h>

#include "engine/touch/TouchStage_test.h"

namespace {

struct DebugLogTest : testing::Test, TouchStage {
  Ref<SceneObject> object = SceneObject::create("character");
  // Has to be made before log, whose wake looks it up by name.
  Ref<Label> label = SceneObject::create("label", object)->add<Label>();
  Ref<DebugLog> log = object->add<DebugLog>();

  std::vector<int> heights(int frames, double seconds) {
    std::vector<int> all;
    while (frames-- > 0) {
      frame(seconds);
      all.push_back(static_cast<int>(std::lround(label->object()->position().y)));
    }
    return all;
  }
};

TEST_F(DebugLogTest, HopsInAndSinksAway) {
  // update moves the label before it adds the frame's time, so these six frames show the times 0
  // to 0.125.
  EXPECT_THAT(heights(6, 0.025), testing::ElementsAre(0, 9, 18, 27, 36, 18));
  EXPECT_FALSE(log->isFinish);
  EXPECT_THAT(heights(2, 0.025), testing::ElementsAre(0, 0));
  EXPECT_TRUE(log->isFinish);

  log->startFinish();
  EXPECT_THAT(heights(4, 0.25), testing::ElementsAre(0, 0, -9, -18));
  EXPECT_NEAR(label->color().a, 0.5f, 0.01f);
  // These show 1.0, 1.25 and 1.5 s, and the last of them destroys the object.
  for (int i = 0; i < 3; ++i) frame(0.25);
  EXPECT_FALSE(object);
}

}  // namespace
