/*
 * Checks what a slider shows and tells, by setters and by a simulated finger. The fixture gives it
 * a bar 200 long and a thumb, and notes each value told.
 */
#include "engine/touch/Slider.h"

#include <gtest/gtest.h>

#include "engine/touch/TouchStage_test.h"
#include "engine/ui/Sprite.h"

namespace {

struct SliderTest : testing::Test, TouchStage {
  Ref<SceneObject> object = addBox("slider", {}, {-100, 0}, {400, 40});
  Ref<Widget> bar = addBox("Foreground", object, {0, 0}, {200, 10})->get<Widget>();
  Ref<SceneObject> thumb = addBox("Thumb", object, {0, 7}, {20, 20});
  Ref<Slider> slider;

  SliderTest() {
    // The pivot at the left end makes the bar grow to the right. It must be set before the slider
    // is added, and the bar then spans -100 to 100 on the stage.
    bar->setPivot({0, 0.5f});
    slider = object->add<Slider>();
    slider->changed.subscribe(slider, [this](float value) { note(printNumber(value)); });
  }
};

TEST_F(SliderTest, IsAsLongAsItsValue) {
  EXPECT_EQ(bar->width(), 0);
  slider->setValue(0.25f);
  slider->setValue(0.25f);
  EXPECT_EQ(takeLog(), "0.25");
  EXPECT_EQ(bar->size(), (Vec2{50, 10}));
  EXPECT_EQ(thumb->position(), Vec3(50, 7));
  // The copy takes the measured full length along. Measuring the shortened bar again would give 50
  // * 0.25 = 12.5.
  EXPECT_EQ(object->clone()->find("Foreground")->get<Widget>()->width(), 50);

  slider->setSilently(7);
  EXPECT_EQ(slider->value(), 1);
  slider->setValue(std::nanf(""));
  EXPECT_EQ(slider->value(), 0);
  slider->places = 5;
  slider->setValue(0.4f);
  EXPECT_EQ(slider->value(), 0.5f);
}

TEST_F(SliderTest, FillsASprite) {
  auto gauge = SceneObject::create("gauge");
  auto sprite = SceneObject::create("Foreground", gauge)->add<Sprite>();
  sprite->fill = SpriteFill::Partly;
  gauge->add<Slider>()->setValue(0.3f);
  EXPECT_EQ(sprite->fillAmount, 0.3f);
  // A partly filled sprite keeps its size; only the amount changes.
  EXPECT_EQ(sprite->width(), 100);
}

TEST_F(SliderTest, LeavesRoomForRoundEnds) {
  auto gauge = SceneObject::create("gauge");
  auto sprite = SceneObject::create("Foreground", gauge)->add<Sprite>();
  sprite->fill = SpriteFill::Sliced;
  sprite->setSize({200, 10});
  const auto part = gauge->add<Slider>();
  part->setValue(0.01f);
  EXPECT_EQ(sprite->width(), 10);
  // At 0 the room for the ends goes as well, so nothing is left to see.
  part->setValue(0);
  EXPECT_EQ(sprite->width(), 0);
}

TEST_F(SliderTest, FollowsAFinger) {
  tap({0, 0});
  EXPECT_EQ(takeLog(), "");  // a gauge
  object->add<TouchArea>();
  // These points are 100, 150 and 1000 along the bar of 200, the last limited to 1.
  play("down 0 0, move 50 0, move 900 90, up");
  EXPECT_EQ(takeLog(), "0.5, 0.75, 1");
  slider->way = SliderWay::Left;
  // 150 of 200 is 0.75, counted from the other end 0.25.
  tap({50, 0});
  EXPECT_EQ(takeLog(), "0.25");
}

}  // namespace
