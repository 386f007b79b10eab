#include "ui/common/bsEffectTouchEffect.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/touch/TouchStage_test.h"

namespace {

struct TouchEffect : testing::Test, TouchStage {
  Random random{1};

  // After how many tenths of a second it is gone, having played for three of them already.
  int lasts(float life, float timeScale) {
    const auto object = SceneObject::create("touch");
    const auto effect = SceneObject::create("sparks", object)->add<Effect>();
    effect->duration = 0.1f;
    effect->life = {life, life};
    object->add<bsEffectTouchEffect>();
    for (int i = 0; i < 3; ++i) frame(0.1);
    clock.setTimeScale(timeScale);
    int tenths = 0;
    for (; object && tenths < 20; ++tenths) frame(0.1);
    return tenths;
  }
};

TEST_F(TouchEffect, GoesWhenItHasEnded) { EXPECT_NEAR(lasts(0.8f, 1), 6, 1); }

TEST_F(TouchEffect, GoesAlsoWhileTheGameIsFrozen) { EXPECT_NEAR(lasts(5, 0), 2, 1); }

}  // namespace
