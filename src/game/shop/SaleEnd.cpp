/*
 * Splits an end time over separate labels and switches the element on with each Show.
 */
#include "game/shop/SaleEnd.h"

SaleEnd::SaleEnd() {
  // A layout may do without the year.
  _label_date_year.bind(this, "label_date_year", ifThere);
  _label_date_month.bind(this, "label_date_month");
  _label_date_day.bind(this, "label_date_day");
  _label_date_hour.bind(this, "label_date_hour");
  _label_date_min.bind(this, "label_date_min");
}

void SaleEnd::Show(DateTime end) {
  SetActive(true);
  _label_date_year->setText(end.text("yyyy"));
  _label_date_month->setText(end.text("M"));
  _label_date_day->setText(end.text("d"));
  // Without a leading zero, unlike the minutes: 9:05 gives "9" and "05".
  _label_date_hour->setText(std::to_string(end.parts().hour));
  _label_date_min->setText(end.text("mm"));
}
