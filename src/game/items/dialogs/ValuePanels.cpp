/*
 * Writes values and prices into the lines of dialogs, with the derived kinds reusing the base's
 * number label and adding their own.
 */
#include "game/items/dialogs/ValuePanels.h"

#include "engine/base/Format.h"

DispValue::DispValue() { _value.bind(this, "label_num_00"); }

void DispValue::SetValue(std::uint32_t value, std::string_view format) {
  SetActive(true);
  _value->setText(formatText(format, value));
}

DispType::DispType() { _type.bind(this, "label_00"); }

void DispType::SetValue(std::uint32_t value, const std::string& type) {
  DispValue::SetValue(value);
  _type->setText(type);
}

DispShop::DispShop() {
  _restTF.bind(this, "another");
  // Sought below `_restTF`, which must be bound first: the price's label has the same name.
  _rest.bind(_restTF, "label_num_00");
}

void DispShop::SetValue(std::uint32_t price, std::optional<std::int64_t> rest) {
  SetValueString(formatText("{0:#,0}", price), rest);
}

void DispShop::SetValueString(const std::string& price, std::optional<std::int64_t> rest) {
  SetActive(true);
  _value->setText(price);
  // No value hides the limit, whereas a rest of 0 still shows as 0.
  _restTF->setActive(rest.has_value());
  _rest->setText(formatText("{0:#,0}", rest.value_or(0)));
}
