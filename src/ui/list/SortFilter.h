#pragma once
#include <span>

#include "engine/touch/Toggle.h"
#include "tables/rows/M_Filter.h"
#include "ui/UIBase.h"
#include "ui/list/SortValues.h"

// A group of filter switches in a sort dialog, on the object around their grid.
class SortFilter : public UIBase {
 public:
  using Inert = SortFilter;
  using Rows = std::span<const Table::M_FilterRow* const>;

  struct Button {
    const Table::M_FilterRow* data;
    Ref<Toggle> toggle;
  };

  // Each row takes a switch, as it is set; one that isn't set yet is off. Rows for which there is no switch
  // bring their own, if they can. Says how many rows have one.
  int Init(Rows rows, SortValues& values);
  const std::vector<Button>& GetValues() const { return buttons_; }  // those that are shown

 private:
  std::vector<Button> buttons_;
};
