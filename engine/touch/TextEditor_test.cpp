/*
 * Tests the editor alone, without a label or input. Most checks compare one string in which a bar
 * stands at the cursor, so text and cursor are tested together.
 */
#include "engine/touch/TextEditor.h"

#include <gtest/gtest.h>

namespace {

std::string shown(const TextEditor& editor) {
  std::string text = editor.text();
  return text.insert(editor.cursor(), "|");
}

TEST(TextEditor, EditsWholeCharacters) {
  TextEditor editor;
  // These characters take 3, 4 and 1 bytes, so a step of single bytes would split the first two.
  editor.insert("あ𠮷b");
  editor.back();
  editor.back();
  EXPECT_EQ(shown(editor), "あ|𠮷b");
  editor.eraseForward();
  EXPECT_EQ(shown(editor), "あ|b");
  editor.eraseBack();
  // The second call is already at the start and must change nothing.
  editor.eraseBack();
  EXPECT_EQ(shown(editor), "|b");
  editor.place(1);
  editor.eraseForward();
  EXPECT_EQ(shown(editor), "b|");
  editor.setText("あい");
  editor.place(4);  // in the middle of a character
  EXPECT_EQ(shown(editor), "あ|い");
}

TEST(TextEditor, TypingReplacesTheSelection) {
  TextEditor editor;
  editor.insert("one two");
  editor.back(true);
  editor.back(true);
  editor.back(true);
  EXPECT_EQ(editor.selection(), "two");
  editor.insert("3");
  EXPECT_EQ(shown(editor), "one 3|");
  editor.selectAll();
  // Goes to the start of the selection, not one character back from the end.
  editor.back();
  EXPECT_EQ(shown(editor), "|one 3");
  editor.selectAll();
  editor.eraseForward();
  EXPECT_EQ(shown(editor), "|");
}

TEST(TextEditor, LinesBeginAndEnd) {
  TextEditor editor;
  // Without `lines` both the carriage return and the break are dropped.
  editor.insert("a\r\nb");
  EXPECT_EQ(editor.text(), "ab");
  editor.lines = true;
  editor.setText("one\ntwo\nthree");
  // Byte 5 is the "w"; the line runs from 4 to its break at 7.
  editor.place(5);
  editor.lineEnd();
  EXPECT_EQ(shown(editor), "one\ntwo|\nthree");
  // The anchor stays at 7 while the cursor goes to 4, behind the break at 3.
  editor.lineStart(true);
  EXPECT_EQ(editor.selection(), "two");
}

TEST(TextEditor, KeepsToItsLimit) {
  TextEditor editor;
  editor.limit = 4;
  editor.insert("ab");
  editor.place(1);
  editor.insert("𠮷𠮷");  // two units each: one fits
  EXPECT_EQ(shown(editor), "a𠮷|b");
  editor.insert("c");
  EXPECT_EQ(shown(editor), "a𠮷|b");
  editor.selectAll();
  // All four units are free again, since the selection goes before the limit is counted.
  editor.insert("12345");
  EXPECT_EQ(shown(editor), "1234|");
  // One unit each, though three bytes: the limit doesn't count bytes.
  editor.setText("あいうえお");
  EXPECT_EQ(editor.text(), "あいうえ");
}

TEST(TextEditor, IntegersTakeDigitsAndASignInFront) {
  struct Case {
    const char *before, *typed, *after;
  };
  // Each text is typed at place 0. A sign may go before "12", but neither a second sign nor a
  // digit may go before "-12".
  for (const Case& one : {Case{"", "1a2-3", "123"}, Case{"", "-5", "-5"}, Case{"12", "-", "-12"},
                          Case{"-12", "-", "-12"}, Case{"-12", "3", "-12"}, Case{"", "１２", "12"}}) {
    TextEditor editor;
    editor.rule = TextRule::Integer;
    editor.setText(one.before);
    editor.place(0);
    editor.insert(one.typed);
    EXPECT_EQ(editor.text(), one.after) << one.before << " + " << one.typed;
  }
}

}  // namespace
