#pragma once
#include <span>
#include <string>
#include <string_view>

enum class TextRule { Any, Integer };
std::span<const std::string_view> namesOf(TextRule);

// A text with a cursor and a selection, as somebody types in it. Places are counted in bytes and always lie
// between characters.
class TextEditor {
 public:
  int limit = 0;       // in UTF-16 units; 0: none
  bool lines = false;  // keeps line breaks
  TextRule rule = TextRule::Any;

  const std::string& text() const { return text_; }
  void setText(std::string_view text);  // the cursor stays where it can
  std::size_t cursor() const { return cursor_; }

  std::size_t selectionStart() const { return std::min(cursor_, anchor_); }
  std::size_t selectionEnd() const { return std::max(cursor_, anchor_); }
  bool hasSelection() const { return cursor_ != anchor_; }
  std::string selection() const;

  // Where `select` is set, the selection grows or shrinks with the cursor.
  void place(std::size_t byte, bool select = false);
  void back(bool select = false);
  void forward(bool select = false);
  void lineStart(bool select = false);
  void lineEnd(bool select = false);
  void selectAll();

  // In place of the selection. What the rule forbids or the limit has no room for is left out.
  void insert(std::string_view typed);
  void eraseBack();
  void eraseForward();

 private:
  std::size_t before(std::size_t byte) const;
  std::size_t after(std::size_t byte) const;
  std::string allowed(std::string_view typed, std::size_t place) const;
  void eraseSelection();

  std::string text_;
  std::size_t cursor_ = 0, anchor_ = 0;
};
