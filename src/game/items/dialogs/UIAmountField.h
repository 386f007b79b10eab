#pragma once
#include "ui/UIBase.h"

class Label;
class TextInput;

// Where the player writes how many, beside what they come to. The layout UI/amount_field has one.
//
//   Add<UIAmountField> amount_{this, "buy_sell"};
//   amount_->Set(owned, [price](std::uint32_t count) { return std::uint64_t{price} * count; });
//   sell(amount_->Count());
//
// What is written stays as it is until the return key, but counts as the nearest amount that is possible.
class UIAmountField : public UIBase {
 public:
  using Inert = UIAmountField;
  using PriceOf = std::function<std::uint64_t(std::uint32_t count)>;
  UIAmountField();

  enum Reads { Unsigned, Signed };  // numbers of 32 bits; any other text changes nothing

  void Set(std::uint32_t most, PriceOf priceOf, Reads reads = Unsigned);  // it begins at 1
  std::uint32_t Count() const { return count_; }

  void OnAwake() override;

 private:
  void SetSumPrice();

  Get<TextInput> _input;
  Get<Label> _sumPrice;
  PriceOf priceOf_;
  Reads reads_ = Unsigned;
  std::uint32_t most_ = 1, count_ = 1;
};
