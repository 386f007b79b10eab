/*
 * Reads one line of a story through a position that moves only forward. The functions that take
 * something skip blanks, look at what comes next, and pass over it only if it fits, so a caller
 * can try one after another. Those that expect something turn a miss into a Mistake.
 */
#include "tools/pack/scripts/StoryLine.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Format.h"
#include "engine/base/Text.h"

namespace pack {

namespace {

// Everything beyond ASCII counts, so that ミナト is a name.
bool isStoryLetter(unsigned char c) { return c >= 128 || c == '_' || std::isalnum(c); }

}  // namespace

// A line with only blanks left gives npos, which min turns into the end, so that substr gets a
// valid place.
std::string_view StoryLine::rest() {
  at_ = std::min(text_.find_first_not_of(" \t\r", at_), text_.size());
  return std::string_view(text_).substr(at_);
}

std::string_view StoryLine::word() {
  const std::string_view text = rest();
  return {text.begin(), std::ranges::find_if_not(text, isStoryLetter)};
}

bool StoryLine::isOver() { return rest().empty() || rest().starts_with('#'); }

bool StoryLine::take(std::string_view wordOrSign) {
  // A word has to match whole, so "or" isn't taken from "order". A sign matches as a prefix, so
  // "<" would also match "<=", and the longer sign has to be tried first.
  if (isStoryLetter(wordOrSign[0]) ? word() != wordOrSign : !rest().starts_with(wordOrSign)) return false;
  at_ += wordOrSign.size();
  return true;
}

// Looks at the very next character without skipping blanks, so it has to be asked before anything
// that calls rest(). Thus Fade(3, 4) has a bracket of its own, while Wait (1 + 2) * 3 has one that
// belongs to the sum.
bool StoryLine::takeBracket() { return text_[at_] == '(' && take("("); }

std::optional<std::string> StoryLine::takeName() {
  const std::string name(word());
  if (name.empty() || std::isdigit(static_cast<unsigned char>(name[0]))) return std::nullopt;
  at_ += name.size();
  return name;
}

std::optional<std::int32_t> StoryLine::takeNumber() {
  const std::string digits(word());
  if (digits.empty() || !std::isdigit(static_cast<unsigned char>(digits[0]))) return std::nullopt;
  const auto value = parseNumber<std::int32_t>(digits);
  if (!value) refuse(digits + " is no integer of 32 bits");
  at_ += digits.size();
  return value;
}

std::optional<std::string> StoryLine::takeText() {
  if (!take("\"")) return std::nullopt;
  const std::size_t from = at_;
  while (at_ < text_.size() && text_[at_] != '"') at_ += text_[at_] == '\\' ? 2 : 1;
  if (at_ >= text_.size()) refuse("the text has no closing quote");
  return unescaped(text_.substr(from, at_++ - from));
}

// The speaker may be empty, but the colon has to touch it. Everything after the colon is speech,
// even a #.
std::optional<StoryLine::Speech> StoryLine::takeSpeech() {
  const std::string speaker(word());
  const std::string_view words = rest().substr(speaker.size());
  if (!words.starts_with(':')) return std::nullopt;
  at_ = text_.size();
  return Speech{speaker, unescaped(trim(words.substr(1)))};
}

std::string StoryLine::unescaped(std::string_view text) const {
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\\') {
      plain += text[i];
      continue;
    }
    const char next = ++i < text.size() ? text[i] : ' ';
    if (next != 'n' && next != '"' && next != '\\') refuse("after \\ comes n, \" or \\");
    plain += next == 'n' ? '\n' : next;
  }
  return plain;
}

void StoryLine::expect(std::string_view wordOrSign) {
  if (!take(wordOrSign)) refuseRest('"' + std::string(wordOrSign) + '"');
}

std::string StoryLine::expectName() {
  if (auto name = takeName()) return *name;
  refuseRest("a name");
}

void StoryLine::expectEnd() {
  if (!isOver()) refuseRest("the end of the line");
}

void StoryLine::refuseRest(const std::string& wanted) {
  refuse(isOver() ? wanted + " is missing" : wanted + " should stand before " + trim(rest()));
}

}  // namespace pack
