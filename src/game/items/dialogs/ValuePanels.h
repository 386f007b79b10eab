#pragma once
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// The lines of a dialog that tell what a thing is worth or costs. Each shows itself when it is given a value.
//
//   Add<DispShop> _shopDia{this, "item_by_type"};
//   _shopDia->SetValue(price, rest);
struct DispValue : UIBase {
  Get<Label> _value{this, "label_num_00"};

  void SetValue(std::uint32_t value, std::string_view format = "{0:#,0}") {
    SetActive(true);
    _value->setText(formatText(format, value));
  }
};

struct DispAdd : DispValue {
  void SetValue(std::uint32_t value) { DispValue::SetValue(value, "+{0:#,0}"); }
};

// With a word on what kind of value it is.
struct DispType : DispValue {
  Get<Label> _type{this, "label_00"};

  void SetValue(std::uint32_t value, const std::string& type) {
    DispValue::SetValue(value);
    _type->setText(type);
  }
};

// A price, and how many more may be bought where there is a limit.
struct DispShop : DispValue {
  Get<SceneObject> _restTF{this, "another"};
  Get<Label> _rest{this, "another/label_num_00"};

  void SetValue(std::uint32_t price, std::optional<std::int64_t> rest) {
    DispValue::SetValue(price);
    _restTF->setActive(rest.has_value());
    _rest->setText(formatText("{0:#,0}", rest.value_or(0)));
  }
};
