/*
 * Works out a formula by recursive descent, straight from the text and without building a tree.
 * sum, product, signedPower and single each bind tighter than the one before, and brackets or a
 * function call lead from single back to sum. They share rest_, the text not read yet, which only
 * ever gets shorter at its front. A Failure can be thrown at any depth, and evaluate turns it into
 * the result.
 */
#include "tools/pack/tables/Formula.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"

namespace {

class Formula {
 public:
  Formula(std::string_view text, const Names& names) : rest_(text), names_(names) {}

  // Anything left over is a mistake: "2 3" is read as 2 and then fails at "3".
  double whole() {
    const double value = sum();
    if (!rest_.empty()) throw Failure{"what is \"" + std::string(rest_) + "\" here?"};
    return value;
  }

 private:
  // Spaces in front are dropped even when the sign isn't there.
  bool take(char sign) {
    skipSpaces();
    if (rest_.empty() || rest_.front() != sign) return false;
    rest_.remove_prefix(1);
    skipSpaces();
    return true;
  }
  void expect(char sign) {
    if (!take(sign)) throw Failure{std::string("a ") + sign + " is missing"};
  }
  void skipSpaces() { rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size())); }

  double sum() {
    double value = product();
    for (;;) {
      if (take('+'))
        value += product();
      else if (take('-'))
        value -= product();
      else
        return value;
    }
  }
  double product() {
    double value = signedPower();
    for (;;) {
      if (take('*'))
        value *= signedPower();
      else if (take('/'))
        value /= signedPower();
      else
        return value;
    }
  }
  // The minus binds looser than the power, and powers group from the right: -2 ^ 2 is -4, 2 ^ 3 ^
  // 2 is 2 ^ 9 = 512, and 2 ^ -1 is 0.5.
  double signedPower() {
    if (take('-')) return -signedPower();
    const double base = single();
    return take('^') ? std::pow(base, signedPower()) : base;
  }
  double single() {
    if (take('(')) {
      const double value = sum();
      expect(')');
      return value;
    }
    std::size_t length = 0;
    while (length < rest_.size() && isWord(rest_[length])) ++length;
    const std::string_view word = rest_.substr(0, length);
    rest_.remove_prefix(length);
    // 0b10110 gives 22. What doesn't parse as bits goes on as a number or a name.
    if (word.starts_with("0b"))
      if (const auto bits = parseNumber<std::int64_t>(word.substr(2), 2)) return static_cast<double>(*bits);
    if (const auto number = parseNumber<double>(word)) return *number;
    if (take('(')) return call(word);
    skipSpaces();
    if (const auto value = names_(word)) return *value;
    if (!word.empty())
      throw Failure{"nobody knows \"" + std::string(word) + "\"; src/tables/ids/ has the names"};
    throw Failure{rest_.empty() ? "a number is missing" : "what is \"" + std::string(rest_) + "\" here?"};
  }
  double call(std::string_view function) {
    const double first = sum();
    if (function == "min" || function == "max") {
      expect(',');
      const double second = sum();
      expect(')');
      return function == "min" ? std::min(first, second) : std::max(first, second);
    }
    expect(')');
    if (function == "floor") return std::floor(first);
    if (function == "round") return std::round(first);
    if (function == "sqrt") return std::sqrt(first);
    throw Failure{"there is no function \"" + std::string(function) + "\""};
  }

  static bool isWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '.'; }

  std::string_view rest_;
  const Names& names_;
};

}  // namespace

Result<double> evaluate(std::string_view formula, const Names& names) try {
  return Formula(formula, names).whole();
} catch (Failure& failure) {
  return std::move(failure);
}
