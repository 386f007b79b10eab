#pragma once
#include <array>
#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

template <class T>
concept Number = std::floating_point<T> ||
    (std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>);

// The number that the whole text spells, in any locale; nothing for other texts or what T can't hold.
template <Number T>
std::optional<T> parseNumber(std::string_view text, int base = 10) {
  T value{};
  const char* end = text.data() + text.size();
  std::from_chars_result read;
  if constexpr (std::integral<T>)
    read = std::from_chars(text.data(), end, value, base);
  else
    read = std::from_chars(text.data(), end, value);
  if (read.ec != std::errc() || read.ptr != end) return {};
  if constexpr (std::floating_point<T>)
    if (!std::isfinite(value)) return {};
  return value;
}

// The shortest text that reads back as the same number.
template <Number T>
std::string printNumber(T value) {
  char room[32];
  return {room, std::to_chars(room, room + sizeof room, value).ptr};
}
// At most so many significant digits; very large and small numbers with an exponent, as in 1E+20.
std::string printNumber(double value, int significant);

// One value for formatText: a number or a text. It only looks at the text.
class FormatArgument {
 public:
  template <std::convertible_to<std::string_view> T>
  FormatArgument(const T& text) : value_(std::string_view(text)) {}
  template <Number T>
  FormatArgument(T number) {
    if constexpr (std::floating_point<T>)
      value_ = Real{number, std::same_as<T, float> ? 7 : 15};
    else
      value_ =
          Whole{static_cast<std::uint64_t>(number), static_cast<std::make_unsigned_t<T>>(number), number < 0};
  }

  // Nothing when the value can't be written in this form. A text stays as it is in every form.
  std::optional<std::string> text(std::string_view form) const;

 private:
  struct Whole {
    std::uint64_t value, bits;  // the second is cut to the width of its type
    bool negative;
  };
  struct Real {
    double value;
    int significant;  // as many digits as its type surely holds, so that 0.7f * 3 shows as 2.1
  };
  struct Decimal;
  Decimal decimal(int places) const;
  std::optional<std::string> custom(std::string_view form) const;

  std::variant<std::string_view, Whole, Real> value_;
};

// Fills the places of a text that comes from data: "{0}" stands for the first argument, "{0,5}" puts it right
// in five characters, "{0,-5}" left. After a colon follows the form of a number:
//   D3 whole, at least 3 digits   X2 upper-case and x2 lower-case hexadecimal   F2 two decimals
//   or a picture of it: 0 a digit, # a digit if needed, #,0 in groups of thousands, 0.0# the decimals
// "{{" and "}}" give braces. What it can't read, or has no argument for, stays as it is.
std::string formatText(std::string_view pattern, std::span<const FormatArgument> arguments);
template <std::convertible_to<FormatArgument>... Args>
std::string formatText(std::string_view pattern, const Args&... args) {
  const std::array<FormatArgument, sizeof...(Args)> arguments{FormatArgument(args)...};
  return formatText(pattern, std::span<const FormatArgument>(arguments));
}
