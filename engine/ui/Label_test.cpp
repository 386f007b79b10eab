/*
 * Checks the text functions by themselves, for line breaks and markup, and then labels on a test
 * stage. The stage tests set up one label and read its measures, which need no drawing, or draw it
 * and look at pixels. Their numbers rest on the stage's font, in which a letter is a filled square
 * as wide and high as the font size.
 */
#include "engine/ui/Label.h"

#include "engine/ui/LineBreak.h"
#include "engine/ui/Stage_test.h"

namespace {

using testing::ElementsAre;

TEST(LineBreak, KeepsTogetherWhatBelongsTogether) {
  const auto pieces = [](std::string_view text) {
    // Cuts off the front piece that can't be broken until nothing is left; an empty piece would
    // make this endless.
    std::vector<std::string_view> all;
    for (; !text.empty(); text.remove_prefix(all.back().size()))
      all.push_back(text.substr(0, unbreakable(text)));
    return all;
  };
  // Opening brackets stay with what follows, closing ones and punctuation with what goes before.
  EXPECT_THAT(pieces("「今日」は、晴れ！"), ElementsAre("「今", "日」", "は、", "晴", "れ！"));
  EXPECT_THAT(pieces("チャット……（ABC 12,000個）"), ElementsAre("チャット……", "（ABC ", "12,000", "個）"));
  // Combining marks stay with their letter, though they are characters of their own.
  EXPECT_THAT(pieces("か\u3099 e\u0301x"), ElementsAre("か\u3099 ", "e\u0301x"));
}

TEST(Markup, ColorsAndSlantedLettersBeginAndEnd) {
  // Colors nest: the first [-] returns to the green, the next ends it, and one too many does
  // nothing. Brackets that are no markup stay in the text.
  const MarkedText text = readMarkup("a[42e842]●[ff000080]b[-]c[-][-]d[i]e[/i][x][12345]f[");
  EXPECT_EQ(text.text, "a●bcde[x][12345]f[");
  const auto lookOf = [&](std::string_view letter) {
    const int byte = static_cast<int>(text.text.find(letter));
    return text.looks[static_cast<std::size_t>(text.lookIndex(byte))];
  };
  EXPECT_FALSE(lookOf("a").colored);
  EXPECT_EQ(lookOf("●").color, Color::bytes(0x42, 0xe8, 0x42));
  EXPECT_EQ(lookOf("b").color, Color::bytes(255, 0, 0, 128));
  EXPECT_EQ(lookOf("c").color, Color::bytes(0x42, 0xe8, 0x42));
  EXPECT_FALSE(lookOf("d").colored);
  EXPECT_TRUE(lookOf("e").slanted);
  EXPECT_FALSE(lookOf("f").slanted);
}

struct Texts : TestStage {
  Ref<Label> label;

  Texts() {
    label = add<Label>("label");
    // Room for three lines of four letters.
    label->setFontSize(10);
    label->setSize({40, 30});
  }
};

TEST_F(Texts, FitTheirLabelOrTheLabelFitsThem) {
  struct Case {
    TextFit fit;
    std::string text;
    int maxLines;
    int lines;
    Vec2 shown, size;  // of the text, of the label
  };
  // The shrinking cases in numbers: eight letters in a width of 40 would need size 5, so they stay
  // at 6 and only six of them, 36 wide, are shown. Five fit at size 8. Fifteen need four lines at
  // 9, which is 36 high and too much, but three at 8.
  for (const Case& c : {
           Case{TextFit::Grow, "あいうえおか", 0, 1, {60, 10}, {60, 10}},
           Case{TextFit::Grow, "あ\nいう\n", 0, 3, {20, 30}, {20, 30}},
           Case{TextFit::GrowHeight, "あいうえ、か", 0, 2, {30, 20}, {40, 20}},
           Case{TextFit::GrowHeight, "abcdefghij", 0, 3, {40, 30}, {40, 30}},
           Case{TextFit::GrowHeight, "あ い う え", 0, 2, {30, 20}, {40, 20}},  // blanks at a line's end take
                                                                                // no room
           Case{TextFit::GrowHeight, "", 0, 1, {0, 10}, {40, 10}},
           Case{TextFit::Cut, "あいうえおかきくけこさしすせそ", 0, 3, {40, 30}, {40, 30}},
           Case{TextFit::Cut, "あいうえおか", 1, 1, {40, 10}, {40, 30}},
           Case{TextFit::Shrink, "あいうえおかきく", 1, 1, {36, 6}, {40, 30}},  // no smaller than can be read
           Case{TextFit::Shrink, "あいうえお", 1, 1, {40, 8}, {40, 30}},
           Case{TextFit::Shrink, "あいうえおかきくけこさしすせそ", 0, 3, {40, 24}, {40, 30}},
       }) {
    label->setSize({40, 30});
    label->setFit(c.fit);
    label->setMaxLines(c.maxLines);
    label->setText(c.text);
    SCOPED_TRACE(c.text);
    EXPECT_EQ(label->size(), c.size);  // at once, before anything is drawn
    EXPECT_EQ(label->lineCount(), c.lines);
    EXPECT_EQ(label->textSize(), c.shown);
  }
}

TEST_F(Texts, GrowAnewInAnotherWidth) {
  label->setFit(TextFit::GrowHeight);
  label->setText("あいうえおか");
  EXPECT_EQ(label->height(), 20);
  label->setWidth(20);
  // Six letters, now two to a line.
  EXPECT_EQ(label->height(), 30);
}

TEST_F(Texts, EndWithNoLineOfOneOrTwoLetters) {
  label->setFit(TextFit::GrowHeight);
  label->setWidth(80);
  label->setText("あいうえおかきくけ");
  // Eight letters and one would fit, but the first line gives up two: 6 and 3.
  EXPECT_EQ(label->textSize(), (Vec2{60, 20}));
}

TEST_F(Texts, BreakBetweenPhrasesWhereThatTakesNoMoreLines) {
  label->setFit(TextFit::GrowHeight);
  label->setWidth(100);
  label->setText("敵を打つ。混乱させることが");  // 5 and 8 letters
  // The width shows where it broke: filling the first line would give 100, the phrase's end gives
  // 80.
  EXPECT_EQ(label->textSize(), (Vec2{80, 20}));
  label->setText("敵を打つ。混乱させることがあるよ");  // 10 and 6, or 5, 10 and 1
  EXPECT_EQ(label->textSize(), (Vec2{100, 20}));
}

TEST_F(Texts, StandWhereTheyAreAligned) {
  label->setText("あ");
  label->setColor(red);
  draw();
  // One letter about the middle reaches from -5 to 5.
  EXPECT_EQ(at(4, 4), "ff0000");
  EXPECT_EQ(at(6, 4), "000000");
  label->setPivot({1, 0});  // the text gathers where the pivot lies
  draw();
  // The label now lies to the left of and above its object, with the letter in the lower right
  // corner, from -10 to 0.
  EXPECT_EQ(at(-9, 1), "ff0000");
  EXPECT_EQ(at(-11, 1), "000000");
  label->setAlign(TextAlign::Start);
  label->setVerticalAlign(TextAlign::Start);
  draw();
  // The upper left corner, although the pivot is still at the lower right.
  EXPECT_EQ(at(-39, 29), "ff0000");
  EXPECT_EQ(at(-29, 29), "000000");
}

TEST_F(Texts, ShowColorsEdgesAndGradients) {
  label->setText("[0000ff]あ[-]い");
  label->setColor(red);
  label->setEffect(TextEffect::Outline);
  label->effectColor = green;
  draw();
  EXPECT_EQ(at(-5, 0), "0000ff");
  EXPECT_EQ(at(5, 0), "ff0000");
  // The letters fill -10 to 10 across and -5 to 5 up; the outline adds 2 on each side.
  EXPECT_EQ(at(-12, 0), "00ff00");
  EXPECT_EQ(at(5, 6), "00ff00");
  label->setEffect(TextEffect::Shadow);
  draw();
  EXPECT_EQ(at(-12, 0), "000000");
  // The shadow lies 2 to the right and 2 down, so it shows there and no longer on the left.
  EXPECT_EQ(at(11, -6), "00ff00");

  label->setMarkup(false);  // a player may write whatever he likes
  label->setText("[-]");
  draw();
  // Three letters, 30 wide, begin at -15: the brackets are shown as text.
  EXPECT_EQ(at(-12, 0), "ff0000");

  label->setText("あ");
  label->setColor({1, 1, 1, 1});
  label->gradient = true;
  label->gradientTop = red;
  label->gradientBottom = blue;
  draw();
  // Compared as text, which works because red has the first two hex digits: much of it near the
  // top, little at the bottom.
  EXPECT_GT(at(0, 4), "b00000");
  EXPECT_LT(at(0, -5), "600000");
}

TEST_F(Texts, AreMadeForTheWindowsPixels) {
  label->setText("あいうえお");
  label->setFit(TextFit::Grow);
  EXPECT_EQ(label->width(), 50);
  camera->viewHeight = 360;  // all is twice as large
  camera->object()->setPosition({216, 162});
  draw();
  // The first draw only notes the new scale; the second lays the text out for it, without touching
  // the label's size.
  draw();  // now that it has come to rest
  EXPECT_EQ(label->width(), 50);
  // 50 by 10 units now cover 100 by 20 pixels, from -50 and up to 10.
  EXPECT_EQ(at(-47, 9), "ffffff");
  EXPECT_EQ(at(-47, 11), "000000");
}

TEST_F(Texts, KnowWhereTheirLettersStand) {
  label->setMarkup(false);
  label->setAlign(TextAlign::Start);
  label->setText("あいうえかき");
  // Each of these letters takes three bytes in UTF-8, so 3 is the second letter, 12 the fifth and
  // 18 the end of the text.
  EXPECT_EQ(label->caret(3).x, -10);
  EXPECT_EQ(label->caret(12).x, -20);  // the fifth begins the second line
  EXPECT_LT(label->caret(12).y, label->caret(3).y);
  EXPECT_EQ(label->caret(18).x, 0);
  // -6 is 4 away from the letter at -10 and 6 from the one at 0; at -4 it is the other way round.
  EXPECT_EQ(label->byteAt({-6, 5}), 3);
  EXPECT_EQ(label->byteAt({-4, 5}), 6);
  // Below and to the right of everything it takes the last line's end.
  EXPECT_EQ(label->byteAt({90, -90}), 18);
}

}  // namespace
