/*
 * Fills patterns such as "{0,-5:D2}" with numbers and texts. formatText copies what is plain and
 * hands each place to fill, which reads index, width and form and asks the argument for its text.
 * FormatArgument::text chooses by the form: custom handles those made of 0 and #, and decimal
 * supplies rounded digits to both. What can't be read comes back as nothing, and formatText then
 * leaves the brace in the result, so a bad pattern is visible and doesn't throw.
 */
#include "engine/base/Format.h"

#include <algorithm>

#include "engine/base/Text.h"

std::string printNumber(double value, int significant) {
  char room[64];
  // 17 digits tell any two doubles apart, and with sign, point and exponent they still fit the
  // room.
  significant = std::clamp(significant, 1, 17);
  std::string text(
      room, std::to_chars(room, room + sizeof room, value, std::chars_format::general, significant).ptr);
  if (std::isfinite(value)) std::ranges::replace(text, 'e', 'E');
  return text;
}

// The digits before and after the point, and the sign.
struct FormatArgument::Decimal {
  std::string whole, fraction;
  bool negative;

  std::string text() const {
    // What was rounded to zero loses its sign: -0.001 at two places is "0.00".
    const bool zero = (whole + fraction).find_first_not_of('0') == std::string::npos;
    return (negative && !zero ? "-" : "") + whole + (fraction.empty() ? "" : ".") + fraction;
  }
};

// Halves are rounded away from zero, as one does on paper.
FormatArgument::Decimal FormatArgument::decimal(int places) const {
  const std::size_t decimals = static_cast<std::size_t>(places);
  if (auto* whole = std::get_if<Whole>(&value_))
    return {std::to_string(whole->negative ? 0 - whole->value : whole->value), std::string(decimals, '0'),
            whole->negative};

  // The value must be finite, since infinity has no exponent to find below; text() deals with such
  // values before it comes here.
  const Real& real = std::get<Real>(value_);
  char room[64];
  const char* end = std::to_chars(room, room + sizeof room, std::abs(real.value),
                                  std::chars_format::scientific, real.significant - 1)
                        .ptr;
  const char* mark = std::find(static_cast<const char*>(room), end, 'e');
  int exponent = 0;
  // from_chars reads a minus but no plus, so the plus is stepped over.
  std::from_chars(mark + (mark[1] == '+' ? 2 : 1), end, exponent);

  std::string digits = replace({room, mark}, ".", "");
  // One digit has to stand before the point: 0.05 has the exponent -2, so its "5" becomes "005"
  // with the point after the first 0.
  if (exponent < 0) digits.insert(0, static_cast<std::size_t>(-exponent), '0');
  std::size_t point = static_cast<std::size_t>(std::max(exponent, 0)) + 1;
  // Room for one digit more than wanted, the one that decides the rounding.
  digits.resize(std::max(digits.size(), point + decimals + 1), '0');

  bool carry = digits[point + decimals] >= '5';
  digits.resize(point + decimals);
  // The carry runs to the left through the nines. 9.96 at one place starts as "996": the 6 is cut
  // off and carries, "99" turns into "00", and the 1 put in front makes "100" with the point moved
  // to 2, which is 10.0.
  for (std::size_t i = digits.size(); carry && i-- > 0;) {
    carry = digits[i] == '9';
    digits[i] = carry ? '0' : static_cast<char>(digits[i] + 1);
  }
  if (carry) digits.insert(0, 1, '1'), ++point;
  return {digits.substr(0, point), digits.substr(point), std::signbit(real.value)};
}

std::optional<std::string> FormatArgument::custom(std::string_view form) const {
  const std::size_t point = std::min(form.find('.'), form.size());
  const std::string_view places = form.substr(std::min(point + 1, form.size()));
  const std::string whole = replace(form.substr(0, point), ",", "");
  const bool grouped = whole.size() < point;
  // The test for an empty whole part must come first: without a digit place before the point,
  // form[point - 1] could lie before the start. Commas are taken between digit places, not at the
  // edges.
  if (whole.empty() || form[0] == ',' || form[point - 1] == ',') return {};
  if ((whole + std::string(places)).find_first_not_of("0#") != std::string::npos) return {};

  Decimal number = decimal(static_cast<int>(places.size()));
  // Places up to the last 0 are kept, those after it just when they hold something: at "0.0#" 2.50
  // becomes "2.5" and 2.00 becomes "2.0".
  const std::size_t leastPlaces = places.rfind('0') + 1;  // 0 when there is none
  while (number.fraction.size() > leastPlaces && number.fraction.back() == '0') number.fraction.pop_back();

  // Counts from the first 0 to the point: "#,##0" asks for at least one digit, "#" for none, so
  // 0.5 at "#.0" is ".5".
  const std::size_t leastWhole = whole.size() - std::min(whole.find('0'), whole.size());
  number.whole.erase(0, number.whole.find_first_not_of('0'));
  if (number.whole.size() < leastWhole) number.whole.insert(0, leastWhole - number.whole.size(), '0');
  // Goes from the right, so that the positions still to come don't shift: 1234567 gets its commas
  // at 4 and then at 1.
  if (grouped)
    for (std::size_t at = number.whole.size(); at > 3;) number.whole.insert(at -= 3, 1, ',');
  return number.text();
}

std::optional<std::string> FormatArgument::text(std::string_view form) const {
  if (auto* text = std::get_if<std::string_view>(&value_)) return std::string(*text);
  const Whole* whole = std::get_if<Whole>(&value_);
  const Real* real = std::get_if<Real>(&value_);
  if (real && (form.empty() || !std::isfinite(real->value)))
    return printNumber(real->value, real->significant);
  if (form.empty()) return decimal(0).text();
  if (form.find_first_of("0#") == 0) return custom(form);

  // A letter alone leaves this empty, which means two places for F and no filling for D and X. A
  // longer form whose rest isn't a number is refused.
  const auto digits = form.size() == 1 ? std::nullopt : parseNumber<std::uint8_t>(form.substr(1));
  if (form.size() > 1 && !digits) return {};
  const auto padded = [&](std::string text) {
    return text.size() < digits.value_or(0) ? text.insert(0, *digits - text.size(), '0') : text;
  };
  switch (form[0]) {
    case 'D':
    case 'd':
      if (!whole) return {};
      // The zeros are put in before the sign, so -5 at D2 is "-05".
      return (whole->negative ? "-" : "") + padded(decimal(0).whole);
    case 'X':
    case 'x': {
      if (!whole) return {};
      char room[16];
      std::string text(room, std::to_chars(room, room + sizeof room, whole->bits, 16).ptr);
      if (form[0] == 'X')
        std::ranges::transform(text, text.begin(),
                               [](char c) { return c >= 'a' ? static_cast<char>(c - 32) : c; });
      return padded(text);
    }
    case 'F':
    case 'f':
      return decimal(digits.value_or(2)).text();
    default:
      return {};
  }
}

namespace {

// What stands between the braces, such as "0,-5:D2".
std::optional<std::string> fill(std::string_view place, std::span<const FormatArgument> arguments) {
  const std::size_t colon = std::min(place.find(':'), place.size());
  const std::string_view form = place.substr(std::min(colon + 1, place.size()));
  // The form is cut off before the comma is looked for, since "0:#,##0" has a comma in its form
  // but no width.
  place = place.substr(0, colon);
  const std::size_t comma = place.find(',');
  const auto index = parseNumber<std::uint16_t>(place.substr(0, comma));
  const auto width = comma == place.npos ? 0 : parseNumber<std::int16_t>(place.substr(comma + 1));
  if (!index || *index >= arguments.size() || !width) return {};

  auto text = arguments[*index].text(form);
  if (!text) return {};
  const std::size_t length = utf16Length(*text), wanted = static_cast<std::size_t>(std::abs(*width));
  // A positive width puts the spaces in front, a negative one behind: "ab" at -5 gets three after
  // it. A longer text is not cut.
  if (length < wanted) text->insert(*width > 0 ? 0 : text->size(), wanted - length, ' ');
  return text;
}

}  // namespace

std::string formatText(std::string_view pattern, std::span<const FormatArgument> arguments) {
  std::string made;
  while (!pattern.empty()) {
    const std::size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
    made += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.empty()) break;

    const bool doubled = pattern.size() > 1 && pattern[1] == pattern[0];
    const std::size_t end = pattern[0] == '{' && !doubled ? pattern.find('}') : pattern.npos;
    const auto text = end == pattern.npos ? std::nullopt : fill(pattern.substr(1, end - 1), arguments);
    // A brace that opens no readable place is copied alone and the loop goes on right behind it,
    // so the rest of the place follows as plain text. Of a doubled brace one is copied and both
    // are skipped. Filled-in text isn't searched again, so braces in an argument stay as they are.
    made += text ? *text : std::string(1, pattern[0]);
    pattern.remove_prefix(text ? end + 1 : doubled ? 2 : 1);
  }
  return made;
}
