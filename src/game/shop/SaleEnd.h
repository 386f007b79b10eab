#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// When an offer ends, on the layout UI/sale_end.
class SaleEnd : public UIBase {
 public:
  SaleEnd();
  void Show(DateTime end);

 private:
  Get<Label> _label_date_year, _label_date_month, _label_date_day, _label_date_hour, _label_date_min;
};
