#pragma once
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"

// A number for a label, in the colour that warns when there is too little or too much of something.
//
//   price_->setText(redIf(price > purse, formatText("{0:#,0}", price)));
inline std::string redIf(bool warns, const std::string& text) {
  return warns ? gdTable::GetString(Text::FONT_COLOR_RED) + text : text;
}
