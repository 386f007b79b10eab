#pragma once
#include "entities/gdUnit.h"
#include "ui/list/UIListBase.h"
#include "ui/widgets/UICommonButton_CheckMark.h"
#include "ui/widgets/UIIconTemplete00Base.h"

class Label;

// The player's companions as icons, sorted and filtered as he likes. What the list is for is its mode:
//
//   Show<UnitGrid>(Resource::ui_unit_list)->Open({.guide = Text::VIEWCOMMENT_UnitList,
//                                                 .mark = UnitGrid::MarkParties,
//                                                 .tap = [](const gdUnit& unit) { … }});
class UnitGrid : public UIListBase {
 public:
  UnitGrid();

  struct Mode {
    int guide;                                                            // in the string table
    std::function<void(UIIconTemplete00Base& icon, const gdUnit&)> mark;  // beside its level and request
    std::function<void(const gdUnit&)> tap;
    bool isEnhanceEnable = false;  // on the status screen, which a long tap opens
  };
  void Open(Mode mode);

  static Task<> Download();  // the icons
  static void OpenStatus(const gdUnit& unit, bool isEnhanceEnable);
  static void MarkParties(UIIconTemplete00Base& icon, const gdUnit& unit);
  static void MarkPartiesAndGreyAway(UIIconTemplete00Base& icon, const gdUnit& unit);

 private:
  void ReloadList();
  void SetData(UIIconTemplete00Base& icon, const gdUnit& unit);

  Get<Label> _unitCnt;
  Add<UICommonButton_CheckMark> _sortBtn;
  Mode mode_;
  std::vector<gdUnit> dataList;
};
