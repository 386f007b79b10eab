/*
 * Reads an amount from a text field and shows what it comes to. Each change of the text goes
 * through SetSumPrice, which brings the number into range, keeps it as the count and writes the
 * sum. The return key writes that count back into the field.
 */
#include "game/items/dialogs/UIAmountField.h"

#include <charconv>

#include "engine/base/Format.h"
#include "engine/touch/Input.h"
#include "engine/touch/TextInput.h"

namespace {

template <class Number>
std::optional<std::int64_t> amountIn(const std::string& text) {
  if (text.empty()) return 1;
  Number number = 0;
  const char* end = text.data() + text.size();
  const auto read = std::from_chars(text.data(), end, number);
  // The whole text has to be a number that fits: "12a" is refused like one that is too large.
  return read.ec == std::errc() && read.ptr == end ? std::optional<std::int64_t>(number) : std::nullopt;
}

// A tap marks the whole amount, so that a 4 that is typed doesn't make 41 of the 1 that stands there.
struct AmountMarker : Touchable {
  void pressed(const Press&) override {
    object()->get<TextInput>()->typed({.kind = Typing::Kind::Key, .text = "A", .control = true});
  }
};

}  // namespace

UIAmountField::UIAmountField() {
  _input.bind(this, "input");
  _sumPrice.bind(this, "label_num_02");
}

void UIAmountField::OnAwake() {
  _input->setRule(TextRule::Integer);
  _input->object()->add<AmountMarker>();
  _input->changed.subscribe(this, [this] { SetSumPrice(); });
  _input->submitted.subscribe(this, [this] { _input->setText(std::to_string(count_)); });
}

void UIAmountField::Set(std::uint32_t most, PriceOf priceOf, Reads reads) {
  most_ = most, priceOf_ = std::move(priceOf), reads_ = reads;
  _input->setText("1");
  SetSumPrice();
}

void UIAmountField::SetSumPrice() {
  const std::string& text = _input->text();
  const auto written = reads_ == Signed ? amountIn<std::int32_t>(text) : amountIn<std::uint32_t>(text);
  if (!written || !priceOf_) return;
  // With 99 as the most, 250 counts as 99 and 0 as 1. A -5 counts as 1 when read as Signed; as
  // Unsigned it is no number, and the old count stays.
  count_ = std::min(static_cast<std::uint32_t>(std::max<std::int64_t>(*written, 1)), most_);
  _sumPrice->setText(formatText("{0:#,0}", priceOf_(count_)));
}
