#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// When an offer ends, on the layout UI/sale_end.
struct SaleEnd : UIBase {
  Ref<Label> _label_date_year, _label_date_month, _label_date_day, _label_date_hour, _label_date_min;

  const Bindings& GetInitialData() const override {
    static const Bindings all{
        Bind::get("label_date_year", &SaleEnd::_label_date_year).optional(),
        Bind::get("label_date_month", &SaleEnd::_label_date_month),
        Bind::get("label_date_day", &SaleEnd::_label_date_day),
        Bind::get("label_date_hour", &SaleEnd::_label_date_hour),
        Bind::get("label_date_min", &SaleEnd::_label_date_min),
    };
    return all;
  }

  void Show(DateTime end) {
    SetActive(true);
    _label_date_year->setText(end.text("yyyy"));
    _label_date_month->setText(end.text("M"));
    _label_date_day->setText(end.text("d"));
    _label_date_hour->setText(std::to_string(end.parts().hour));
    _label_date_min->setText(end.text("mm"));
  }
};
