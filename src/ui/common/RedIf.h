#pragma once
#include "engine/ui/Label.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"

// A number for a label, in the colour that warns when there is too little or too much of something.
//
//   price_->setText(redIf(price > purse, formatText("{0:#,0}", price)));
inline std::string redIf(bool warns, const std::string& text) {
  return warns ? gdTable::GetString(Text::FONT_COLOR_RED) + text : text;
}

// What making and strengthening equipment costs: in plain digits, and in a softer red.
inline void showSmithsPrice(Ref<Label> label, std::uint32_t price, bool isTooDear) {
  label->setText(std::to_string(price));
  label->setColor(isTooDear ? Color{1, 0.33f, 0.33f, 1} : Color{1, 1, 1, 1});
}
