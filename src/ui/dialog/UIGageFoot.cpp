#include "ui/dialog/UIGageFoot.h"

#include "engine/base/Format.h"

const Bindings& UIGageFoot::GetInitialData() const {
  static const Bindings all{
      Bind::get("gage", &UIGageFoot::gage_),
      Bind::get("Label_data_download", &UIGageFoot::count_),
      Bind::get("Label_num_percent", &UIGageFoot::percent_),
  };
  return all;
}

void UIGageFoot::Show(const std::string& count, int now, int max) {
  const std::int64_t done = std::clamp(now, 0, std::max(max, 0)), all = std::max(max, 1);
  gage_->setValue(1 - static_cast<float>(done) / static_cast<float>(all));  // it shows what is left
  percent_->setText(std::to_string(done * 100 / all));
  count_->setText(formatText(count, done, max));
}
