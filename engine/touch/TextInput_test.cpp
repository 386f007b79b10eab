/*
 * Drives a text field as a person would, by taps, keys, typed text and compositions, and compares
 * what the label shows with what the field holds and reports. type() and press() run a frame after
 * feeding `input`, because the router hands typed text on only when it dispatches. Both events of
 * the field go into the log; takeLog() empties it, so a check covers what came since the last one.
 * The desktop is played by a struct that remembers where text is wanted, and holds nothing once
 * stop() is called.
 */
#include "engine/touch/TextInput.h"

#include "engine/touch/TextService.h"
#include "engine/touch/TouchStage_test.h"
#include "engine/ui/Mesh.h"
#include "engine/ui/Stage_test.h"

namespace {

struct Desk : TextService {
  std::optional<Rect> cursor;  // while text is wanted
  void start(const Rect& at) override { cursor = at; }
  void stop() override { cursor.reset(); }
};

struct Letters : Looks {
  Canvas canvas{960, 720};
  FontPtr letters = std::make_shared<BlockFont>();
  AtlasPtr atlas(std::string_view) override { return {}; }
  TexturePtr texture(std::string_view) override { return {}; }
  FontPtr font(std::string_view) override { return letters; }
};

// A field with letters of 20 x 20 pixels, from 0 on to the right.
struct TextInputTest : testing::Test, Letters, TouchStage {
  Desk desk;
  Ref<SceneObject> object = addBox("field", {}, {100, 0}, {200, 60});
  Ref<Label> label = SceneObject::create("Label", object)->add<Label>();
  Ref<TextInput> field;

  TextInputTest() {
    label->setFontSize(20);
    label->setSize({200, 60});
    label->setAlign(TextAlign::Start);
    label->setVerticalAlign(TextAlign::Start);
    label->setText("name");
    field = object->add<TextInput>();
    field->changed.subscribe(field, [this] { note(field->text()); });
    field->submitted.subscribe(field, [this] { note("submitted"); });
  }
  void type(std::string_view text) {
    input.typeText(text);
    frame();
  }
  void press(std::string_view key, bool shift = false, bool control = false) {
    input.keyDown(key, shift, control);
    frame();
  }
};

TEST_F(TextInputTest, IsWrittenBetweenAPressOnItAndOneElsewhere) {
  EXPECT_EQ(label->text(), "name");
  // Nothing is selected yet, so this reaches no object and must not turn up later.
  type("lost");
  tap({100, 0});
  EXPECT_EQ(label->text(), "");
  type("ab");
  type("あ");
  EXPECT_EQ(label->text(), "abあ");
  ASSERT_TRUE(desk.cursor);
  // The field is 200 wide around x 100, so its left edge is at 0, which is 480 on the screen.
  // Three letters of 20 stand before the cursor.
  EXPECT_EQ(desk.cursor->x, 480 + 60);
  EXPECT_EQ(desk.cursor->height, 20);
  tap({-300, 0});
  EXPECT_FALSE(desk.cursor);
  type("lost");
  EXPECT_EQ(takeLog(), "ab, abあ");
  field->setText("");
  EXPECT_EQ(label->text(), "name");
  EXPECT_EQ(takeLog(), "");
}

TEST_F(TextInputTest, AFingerPlacesTheCursorAndSelects) {
  field->setText("abcd");
  // 42 is nearest to the gap at 2 x 20, behind "b"; y 20 is the middle of the first line, which
  // spans 10 to 30.
  tap({42, 20});
  type("X");
  EXPECT_EQ(field->text(), "abXcd");
  // From gap 0 to x 39, nearest to gap 2: "ab" is selected and the next letter replaces it.
  play("down 1 20, move 38 0, up");
  type("-");
  EXPECT_EQ(field->text(), "-Xcd");
  press("End");
  press("Left", true);
  press("Backspace");
  press("Home");
  press("Delete");
  EXPECT_EQ(field->text(), "Xc");
}

TEST_F(TextInputTest, ACompositionIsShownInPlaceButNoTextYet) {
  field->setText("ab");
  field->edit();
  press("Left");
  takeLog();
  input.compose("かん", 1);
  press("Backspace");  // meant for the input method
  EXPECT_EQ(label->text(), "aかんb");
  // One letter of the text and one of the composition stand before the cursor.
  EXPECT_EQ(desk.cursor->x, 480 + 40);
  EXPECT_EQ(takeLog(), "");
  type("漢");
  EXPECT_EQ(label->text(), "a漢b");
  input.compose("じ", 1);
  frame();
  tap({-300, 0});  // what is written there stays
  EXPECT_EQ(takeLog(), "a漢b, a漢じb");
}

TEST_F(TextInputTest, TheReturnKeySubmitsOrBreaksTheLine) {
  tap({100, 0});
  type("a");
  press("Return");
  type("b");
  press("Up");
  type("-");
  // The cursor is behind the second letter of its line, but the line below has only one, so it
  // lands at that line's end.
  press("Down");
  type("+");
  EXPECT_EQ(takeLog(), "a, a\n, a\nb, a-\nb, a-\nb+");
  field->setReturnKey(ReturnKey::Submit);
  press("Return");
  EXPECT_EQ(takeLog(), "submitted");
  EXPECT_FALSE(field->isEditing());
}

TEST_F(TextInputTest, TheClipboardTakesAndGivesTexts) {
  field->setText("abc");
  field->edit();
  press("A", false, true);
  press("X", false, true);
  press("V", false, true);
  press("V", false, true);
  EXPECT_EQ(field->text(), "abcabc");
  field->setPassword(true);
  EXPECT_EQ(label->text(), "●●●●●●");
  press("A", false, true);
  press("C", false, true);
  // Still what was cut before: a password is not copied, or this would be "abcabc".
  EXPECT_EQ(desk.clipboard(), "abc");
  tap({42, 20});
  type("-");
  EXPECT_EQ(field->text(), "ab-cabc");
}

TEST_F(TextInputTest, HiddenItIsWrittenNoMore) {
  tap({100, 0});
  input.compose("か", 1);
  frame();
  object->setActive(false);
  EXPECT_FALSE(desk.cursor);
  object->setActive(true);
  type("lost");
  // The open composition went with the field and was not reported as text.
  EXPECT_EQ(log, "");
  auto copy = object->clone();
  copy->setPosition({0, 300});
  copy->get<TextInput>()->setText("own");
  EXPECT_EQ(label->text(), "name");
  tap({100, 0});
  object->destroy();
  type("lost");
  EXPECT_FALSE(desk.cursor);
}

}  // namespace
