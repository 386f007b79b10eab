#pragma once
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// The lines of a dialog that tell what a thing is worth or costs. Each shows itself when it is given a value.
//
//   Bind::add("item_by_type", &UIShopDetailDialog::_shopDia)
//   _shopDia->SetValue(price, rest);
struct DispValue : UIBase {
  Ref<Label> _value;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::get("label_num_00", &DispValue::_value)};
    return all;
  }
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
  Ref<Label> _type;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::below("", DispValue::GetInitialData()),
                              Bind::get("label_00", &DispType::_type)};
    return all;
  }
  void SetValue(std::uint32_t value, const std::string& type) {
    DispValue::SetValue(value);
    _type->setText(type);
  }
};

// A price, and how many more may be bought where there is a limit.
struct DispShop : DispValue {
  Ref<SceneObject> _restTF;
  Ref<Label> _rest;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::below("", DispValue::GetInitialData()),
                              Bind::get("another", &DispShop::_restTF),
                              Bind::get("another/label_num_00", &DispShop::_rest)};
    return all;
  }
  void SetValue(std::uint32_t price, std::optional<std::int64_t> rest) {
    DispValue::SetValue(price);
    _restTF->setActive(rest.has_value());
    _rest->setText(formatText("{0:#,0}", rest.value_or(0)));
  }
};
