/*
 * Edits a UTF-8 text by a cursor and an anchor, both byte places, with the selection between them.
 * Moves go through place, which finds the start of a character and takes the anchor along unless
 * it selects; selectAll sets both directly. New text passes allowed for the rule and cutUtf16 for
 * the limit before it gets in, and each edit ends in place, so that cursor and anchor fit the new
 * text.
 */
#include "engine/touch/TextEditor.h"

#include "engine/base/Text.h"

std::span<const std::string_view> namesOf(TextRule) {
  static constexpr std::string_view names[] = {"any", "integer"};
  return names;
}

std::string TextEditor::selection() const {
  return text_.substr(selectionStart(), selectionEnd() - selectionStart());
}

void TextEditor::setText(std::string_view text) {
  if (text == text_) return;
  // Emptied first because allowed looks at text_ for a sign: with "-12" still there, a new "-5"
  // would lose everything.
  text_.clear();
  std::string kept = allowed(text, 0);
  if (limit > 0) kept = cutUtf16(kept, static_cast<std::size_t>(limit));
  text_ = std::move(kept);
  place(cursor_);
}

// ---- the cursor

std::size_t TextEditor::before(std::size_t byte) const {
  // Bytes of the form 10xxxxxx continue a character, so the step goes on to the byte that begins
  // it.
  if (byte > 0) --byte;
  while (byte > 0 && (text_[byte] & 0xC0) == 0x80) --byte;
  return byte;
}

std::size_t TextEditor::after(std::size_t byte) const {
  if (byte < text_.size()) ++byte;
  while (byte < text_.size() && (text_[byte] & 0xC0) == 0x80) ++byte;
  return byte;
}

void TextEditor::place(std::size_t byte, bool select) {
  // before(byte + 1) leaves the start of a character as it is and moves any other byte back to it:
  // 4 in "あい" becomes 3. The end is handled first, so byte + 1 can't overflow.
  cursor_ = byte >= text_.size() ? text_.size() : before(byte + 1);
  if (!select) anchor_ = cursor_;
}

void TextEditor::back(bool select) {
  // Without `select`, a selection collapses to its edge and the cursor goes no further.
  place(hasSelection() && !select ? selectionStart() : before(cursor_), select);
}

void TextEditor::forward(bool select) {
  place(hasSelection() && !select ? selectionEnd() : after(cursor_), select);
}

void TextEditor::lineStart(bool select) {
  // At 0, cursor_ - 1 would wrap round and find the last break of the text. Searching from one
  // before the cursor passes over a break right behind it.
  const std::size_t end = cursor_ == 0 ? std::string::npos : text_.rfind('\n', cursor_ - 1);
  place(end == std::string::npos ? 0 : end + 1, select);
}

void TextEditor::lineEnd(bool select) { place(std::min(text_.find('\n', cursor_), text_.size()), select); }

void TextEditor::selectAll() {
  anchor_ = 0;
  cursor_ = text_.size();
}

// ---- the text

void TextEditor::insert(std::string_view typed) {
  // Goes first, so that the selection's units are free for the new text and the cursor is where it
  // belongs.
  eraseSelection();
  std::string added = allowed(typed, cursor_);
  if (limit > 0) {
    const std::size_t used = utf16Length(text_), whole = static_cast<std::size_t>(limit);
    // The text can be longer than a limit set later; then there is room for nothing, and the
    // subtraction mustn't wrap.
    added = cutUtf16(added, whole > used ? whole - used : 0);
  }
  text_.insert(cursor_, added);
  place(cursor_ + added.size());
}

std::string TextEditor::allowed(std::string_view typed, std::size_t start) const {
  std::string kept;
  while (!typed.empty()) {
    char32_t character = takeCharacter(typed);
    if (character == U'\r') continue;
    if (character == U'\n' && !lines) continue;
    if (character == U'\t') character = U' ';
    if (character < U' ' && character != U'\n') continue;
    if (rule == TextRule::Integer) {
      if (character >= U'０' && character <= U'９')
        character -= U'０' - U'0';  // as Japanese input methods give them
      // A sign passes only as the first character kept, at the very start of the text, and when
      // there is none yet.
      const bool sign = character == U'-' && start == 0 && kept.empty() && !text_.starts_with('-');
      if (!sign && (character < U'0' || character > U'9')) continue;
      if (!sign && start == 0 && text_.starts_with('-')) continue;  // no digit before the sign
    }
    addCharacter(kept, character);
  }
  return kept;
}

void TextEditor::eraseSelection() {
  const std::size_t start = selectionStart();
  text_.erase(start, selectionEnd() - start);
  place(start);
}

void TextEditor::eraseBack() {
  // Selects the character before the cursor, then erases it like any selection; at the start
  // nothing is selected and nothing goes.
  if (!hasSelection()) back(true);
  eraseSelection();
}

void TextEditor::eraseForward() {
  if (!hasSelection()) forward(true);
  eraseSelection();
}
