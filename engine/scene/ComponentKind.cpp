/*
 * Turns the text of layout files into values and checks them on the way. Single numbers go through
 * readNumber and rows of them through readNumbers, which fills a local array, so a target is
 * written only after the whole text has passed. A Property calls these overloads by the type of
 * its setter or field, and within puts a range check in front of one.
 */
#include "engine/scene/ComponentKind.h"

#include <algorithm>

#include "engine/base/Format.h"

namespace {

// As many numbers as there are, with blanks between them; -1 when something else stands there or they don't
// fit.
int readNumbers(std::string_view text, std::span<float> numbers) {
  int count = 0;
  for (;;) {
    // With only blanks left the search gives npos, and remove_prefix may not go past the end; the
    // minimum cuts it to the size.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    if (text.empty()) return count;
    const std::string_view word = text.substr(0, text.find(' '));
    const auto number = parseNumber<float>(word);
    // One number too many is refused before it is written: "1 2 3" for a Vec2 fails at the third,
    // when count is already 2.
    if (!number || count == static_cast<int>(numbers.size())) return -1;
    numbers[static_cast<std::size_t>(count++)] = *number;
    text.remove_prefix(word.size());
  }
}

template <Number T>
bool readNumber(std::string_view text, T& value) {
  const auto number = parseNumber<T>(text);
  if (number) value = *number;
  return number.has_value();
}

}  // namespace

bool parseValue(std::string_view text, bool& value) {
  if (text != "true" && text != "false") return false;
  value = text == "true";
  return true;
}

bool parseValue(std::string_view text, int& value) { return readNumber(text, value); }
bool parseValue(std::string_view text, float& value) { return readNumber(text, value); }

bool parseValue(std::string_view text, std::string& value) {
  value = text;
  return true;
}
bool parseValue(std::string_view text, std::string_view& value) {
  value = text;
  return true;
}

bool parseValue(std::string_view text, Vec2& value) {
  float n[2];
  const int count = readNumbers(text, n);
  // "8" becomes {8, 8}. Blank text counts 0 and is refused below, like -1.
  if (count == 1) n[1] = n[0];
  if (count < 1) return false;
  value = {n[0], n[1]};
  return true;
}

bool parseValue(std::string_view text, Vec3& value) {
  // The zeros fill in for a missing z: "10 20" gives {10, 20, 0}.
  float n[3] = {0, 0, 0};
  if (readNumbers(text, n) < 2) return false;
  value = {n[0], n[1], n[2]};
  return true;
}

bool parseValue(std::string_view text, Rect& value) {
  float n[4];
  if (readNumbers(text, n) != 4) return false;
  value = {n[0], n[1], n[2], n[3]};
  return true;
}

bool parseValue(std::string_view text, Color& value) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  const auto number = parseNumber<std::uint32_t>(text.substr(1), 16);
  if (!number) return false;
  // Six digits get a full alpha: "#ff8800" becomes 0xff8800ff, so the channels are 255, 136, 0 and
  // 255.
  const std::uint32_t all = text.size() == 7 ? *number << 8 | 0xff : *number;
  const auto channel = [&](int shift) { return static_cast<int>(all >> shift & 0xff); };
  value = Color::bytes(channel(24), channel(16), channel(8), channel(0));
  return true;
}

// The enum overload of parseValue casts this index to the enumerator, so the names must stand in
// the order of the values, from 0.
int indexOfName(std::string_view text, std::span<const std::string_view> names) {
  const auto at = std::ranges::find(names, text);
  return at == names.end() ? -1 : static_cast<int>(at - names.begin());
}

Property within(float least, float most, Property property) {
  return {property.name, [=](Component& component, std::string_view text) {
            float value = 0;
            // The text is read twice, here as a float for the range and then by the property in
            // its own type; outside the range the setter is never reached.
            return parseValue(text, value) && least <= value && value <= most &&
                   property.set(component, text);
          }};
}
