/*
 * Runs effects on a test stage whose clock is moved by hand, and checks whether they still play
 * and which pixels they color. Each test adds an effect, sets its fields and lets frames pass
 * through play(); where the picture matters it calls draw() before it looks at a pixel.
 */
#include "engine/ui/Effect.h"

#include "engine/ui/Stage_test.h"

namespace {

struct Effects : TestStage {
  void play(double seconds) {
    // Frames of a tenth of a second; rounding keeps a product just below a whole number from
    // losing one.
    for (int frames = static_cast<int>(std::lround(seconds * 10)); frames > 0; --frames) {
      time.now += 0.1;
      clock.beginFrame();
      world.runStarts();
      world.runUpdates();
    }
  }
};

TEST_F(Effects, PlayWhenTheyWakeAndEndByThemselves) {
  auto effect = add<Effect>("effect");
  effect->setTexture(white);
  effect->life = {0.5f, 0.5f};
  effect->duration = 1;
  EXPECT_TRUE(effect->playing());
  play(0.6);
  draw();
  EXPECT_EQ(painter.widgetsDrawn(), 1);

  clock.setTimeScale(0);  // frozen with the game, unless somebody moves it on
  play(5);
  EXPECT_NEAR(effect->time(), 0.6, 0.001);
  effect->advance(0.1f);
  EXPECT_NEAR(effect->time(), 0.7, 0.001);
  clock.setTimeScale(1);

  // This ends at 1.4 seconds: the last particles came at about 1 and live for 0.5, so the next 0.2
  // seconds see them out.
  play(0.7);  // it gives off no more, but the last ones still fly
  EXPECT_TRUE(effect->playing());
  play(0.2);
  EXPECT_FALSE(effect->playing());
  draw();
  EXPECT_EQ(painter.widgetsDrawn(), 0);

  effect->object()->setActive(false);
  effect->loop = true;
  effect->object()->setActive(true);  // each time it appears it plays anew
  play(5);
  EXPECT_TRUE(effect->playing());
  effect->stop();
  play(0.6);
  EXPECT_FALSE(effect->playing());
}

TEST_F(Effects, ShowTheirColorWhereTheyFly) {
  auto effect = add<Effect>("effect");
  effect->setTexture(white);
  effect->rate = 0;
  effect->burst = 1;
  effect->direction = {0, 0};
  effect->speed = {20, 20};
  effect->life = {2, 2};
  effect->startSize = {6, 6};
  effect->startColor = red;
  effect->endColor = {1, 1, 1, 1};
  effect->play();
  play(1);
  draw();
  // After one second at 20 pixels a second the square, 6 wide, lies about x = 20.
  EXPECT_EQ(at(20, 0), "ff0000");
  EXPECT_EQ(at(0, 0), "000000");
}

TEST_F(Effects, WaitForTheirDelayAndCanLeaveATrail) {
  auto effect = add<Effect>("effect");
  effect->setTexture(white);
  effect->delay = 0.5f;
  effect->rate = effect->duration = 0;
  effect->burst = 2;
  effect->evenly = effect->trails = true;  // one upward, one downward
  effect->radius = {10, 10};
  effect->speed = {};
  effect->life = {2, 2};
  effect->startSize = {6, 6};
  effect->startColor = red;
  // Keeps the red for the whole life; the default end color would fade it.
  effect->hold = 1;
  effect->play();
  play(0.3);
  draw();
  EXPECT_TRUE(effect->playing());
  EXPECT_EQ(at(0, 10), "000000");

  play(0.4);
  effect->object()->setPosition({20, 0});
  play(0.1);
  draw();
  // Given off at x = 0 before the move, they stay there.
  EXPECT_EQ(at(0, 10), "ff0000");
  EXPECT_EQ(at(0, -10), "ff0000");
  EXPECT_EQ(at(20, 10), "000000");
}

}  // namespace
