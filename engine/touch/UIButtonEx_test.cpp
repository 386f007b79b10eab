/*
 * Checks the button by running whole frames: scripted fingers go through input and router, and the
 * tests then read state, sprite, colours, scale or the log. The fixture puts a second tint on the
 * same object, which colours a label, to show that the button brings it along. Colours take time
 * to change, hence the waits; state and sprite name follow in the frame of the touch.
 */
#include "engine/touch/UIButtonEx.h"

#include <gtest/gtest.h>

#include "engine/touch/ButtonScale.h"
#include "engine/touch/TouchStage_test.h"
#include "engine/ui/Sprite.h"

namespace {

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, grey{0.5f, 0.5f, 0.5f, 1};

// The stage is a base, so its world is there before the members below create objects. Among these,
// object has to come before sprite and label, which use it.
struct ButtonTest : testing::Test, TouchStage {
  Ref<SceneObject> object = SceneObject::create("button");
  Ref<Sprite> sprite = object->add<Sprite>();
  Ref<Picture> label = addBox("Label", object, {}, {10, 10})->get<Picture>();
  Ref<UIButtonEx> button;
  Ref<ButtonTint> tint;

  ButtonTest() {
    sprite->setSpriteName("normal");
    button = object->add<UIButtonEx>();
    button->setColor(ButtonState::Pressed, red);
    button->setColor(ButtonState::Disabled, grey);
    button->setSprite(ButtonState::Pressed, "down");
    tint = object->add<ButtonTint>();
    tint->target = Link<Widget>("Label");
    tint->setColor(ButtonState::Pressed, blue);
  }
};

TEST_F(ButtonTest, LooksAsItIsTouched) {
  sprite->setColor(green);  // by code: its own colour from here on
  play("down 0 0");
  EXPECT_EQ(button->state(), ButtonState::Pressed);
  EXPECT_EQ(sprite->spriteName(), "down");
  EXPECT_NE(sprite->color(), red);  // it takes a moment
  play("wait 0.2");
  EXPECT_EQ(sprite->color(), red);
  EXPECT_EQ(label->color(), blue);

  // Still down but off the button: that looks normal, and coming back looks pressed without a new
  // press.
  play("move 200 0, wait 0.2");
  EXPECT_EQ(button->state(), ButtonState::Normal);
  EXPECT_EQ(sprite->color(), green);
  EXPECT_EQ(sprite->spriteName(), "normal");
  play("move -200 0");
  EXPECT_EQ(button->state(), ButtonState::Pressed);
  // The finger is still over the button, so Hover is what remains.
  button->dropPress();
  EXPECT_EQ(button->state(), ButtonState::Hover);
  play("up, wait 0.2");
  EXPECT_EQ(button->state(), ButtonState::Normal);
  EXPECT_EQ(sprite->color(), green);

  // In screen pixels, not from the middle as in play(): this is the middle of 960 x 720.
  input.pointAt(Vec2{480, 360});
  frame();
  EXPECT_EQ(button->state(), ButtonState::Hover);
  button->setSprite(ButtonState::Normal, "on");
  EXPECT_EQ(sprite->spriteName(), "on") << "which has no look of its own under the mouse";
}

TEST_F(ButtonTest, DisabledLooksSoHoweverItCameAbout) {
  button->setEnabled(false);
  play("wait 0.2");
  EXPECT_EQ(sprite->color(), grey);
  button->setColor(ButtonState::Disabled,
                   button->color(ButtonState::Normal));  // can't be tapped, looks normal
  EXPECT_EQ(sprite->color(), Color{});

  // Switched while its object is inactive, the button has to find the right look when the object
  // comes back.
  object->setActive(false);
  button->setEnabled(true);
  object->setActive(true);
  EXPECT_EQ(button->state(), ButtonState::Normal);
  object->setActive(false);
  button->setEnabled(false);
  object->setActive(true);
  EXPECT_EQ(button->state(), ButtonState::Disabled);
  EXPECT_EQ(object->clone()->get<UIButtonEx>()->state(), ButtonState::Disabled);
}

TEST_F(ButtonTest, SoundsWhenItIsPressed) {
  router.onTapSe = [this](int sound) { note(std::to_string(sound)); };
  button->SoundSEID = 11;
  // One sound for the press; sliding off and lifting add none.
  play("down 0 0, move 200 0, up");
  EXPECT_EQ(takeLog(), "11");
  button->SoundSEID = -1;
  tap({});
  button->SoundSEID = 11;
  button->setEnabled(false);
  tap({});
  EXPECT_EQ(takeLog(), "");
}

TEST_F(ButtonTest, ALongTapMayComeAtOnce) {
  button->LongTapThreshold = 0;
  button->longTap.subscribe(button, [this] { note("long"); });
  button->click.subscribe(button, [this] { note("click"); });
  play("down 0 0");
  // No wait was needed: pressed() itself gives the long tap when the threshold is 0.
  EXPECT_EQ(takeLog(), "long");
  play("up");
  // The long tap has used up the press, so no click follows.
  EXPECT_EQ(takeLog(), "");
}

TEST_F(ButtonTest, GivesWayWhilePressed) {
  auto scale = object->add<ButtonScale>();
  scale->target = Link<Widget>("Label");
  label->object()->setScale(2);
  play("down 0 0, wait 0.2");
  EXPECT_EQ(label->object()->scale(), (Vec2{1.9f, 1.9f}));
  // Copied while pressed, yet the copy's label must have the full scale, not the 1.9 of the
  // moment.
  auto copy = object->clone();
  EXPECT_EQ(copy->find("Label")->scale(), (Vec2{2, 2}));
  // The finger is still down, so removing the component has to give the scale back.
  object->remove(scale);
  EXPECT_EQ(label->object()->scale(), (Vec2{2, 2}));
}

}  // namespace
