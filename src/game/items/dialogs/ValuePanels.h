#pragma once
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// The lines of a dialog that tell what a thing is worth or costs. Each shows itself when it is given a value.
//
//   Add<DispShop> _shopDia{this, "item_by_type"};
//   _shopDia->SetValue(price, rest);
struct DispValue : UIBase {
  DispValue();
  void SetValue(std::uint32_t value, std::string_view format = "{0:#,0}");

 protected:
  Get<Label> _value;
};

struct DispAdd : DispValue {
  void SetValue(std::uint32_t value) { DispValue::SetValue(value, "+{0:#,0}"); }
};

// With a word on what kind of value it is.
struct DispType : DispValue {
  DispType();
  void SetValue(std::uint32_t value, const std::string& type);

 private:
  Get<Label> _type;
};

// A price, and how many more may be bought where there is a limit.
struct DispShop : DispValue {
  DispShop();
  void SetValue(std::uint32_t price, std::optional<std::int64_t> rest);
  void SetValueString(const std::string& price, std::optional<std::int64_t> rest = {});

 private:
  Get<SceneObject> _restTF;
  Get<Label> _rest;
};
