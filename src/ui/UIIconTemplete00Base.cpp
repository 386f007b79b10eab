/*
 * Gives icons one shared table of bindings, built at its first use, and writes numbers into labels
 * that lie below a marked child.
 */
#include "ui/UIIconTemplete00Base.h"

#include "engine/ui/Label.h"

const Bindings& UIIconTemplete00Base::GetInitialData() const {
  static const Bindings all{
      Bind::add("", &UIIconTemplete00Base::_btn),
      Bind::get("icon/ic", &UIIconTemplete00Base::_iconTex),
  };
  return all;
}

void UIIconTemplete00Base::number(std::string_view child, std::string_view label, int value) {
  mark(child, true);
  object()->find(child)->find(label)->get<Label>()->setText(std::to_string(value));
}
