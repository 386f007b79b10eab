#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// When an offer ends, on the layout UI/sale_end.
struct SaleEnd : UIBase {
  Get<Label> _label_date_year{this, "label_date_year", ifThere};
  Get<Label> _label_date_month{this, "label_date_month"};
  Get<Label> _label_date_day{this, "label_date_day"};
  Get<Label> _label_date_hour{this, "label_date_hour"};
  Get<Label> _label_date_min{this, "label_date_min"};

  void Show(DateTime end) {
    SetActive(true);
    _label_date_year->setText(end.text("yyyy"));
    _label_date_month->setText(end.text("M"));
    _label_date_day->setText(end.text("d"));
    _label_date_hour->setText(std::to_string(end.parts().hour));
    _label_date_min->setText(end.text("mm"));
  }
};
