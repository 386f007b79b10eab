/*
 * Turns a count into a gauge, a percentage and a text.
 */
#include "ui/dialog/UIGageFoot.h"

#include "engine/base/Format.h"

UIGageFoot::UIGageFoot() {
  gage_.bind(this, "gage");
  count_.bind(this, "Label_data_download");
  percent_.bind(this, "Label_num_percent");
}

void UIGageFoot::Show(const std::string& count, int now, int max) {
  // 3 of 4 gives 0.25 on the slider and 75 percent. A max of 0 makes `all` 1, so nothing divides
  // by zero.
  const std::int64_t done = std::clamp(now, 0, std::max(max, 0)), all = std::max(max, 1);
  gage_->setValue(1 - static_cast<float>(done) / static_cast<float>(all));  // it shows what is left
  percent_->setText(std::to_string(done * 100 / all));
  count_->setText(formatText(count, done, max));
}
