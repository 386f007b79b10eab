#pragma once
#include "engine/touch/PopupList.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/SortFilter.h"
#include "ui/widgets/UICommonButton.h"

// The dialog in which the player chooses how a list is sorted and what of it is shown. Nothing changes until
// he presses OK.
//
//   static SortValues values;  // of this list
//   UISortDialog::Open(eM_Resource::ui_unit_sort, values,
//                      {{"select_01/sort_00", eUnitRare}, {"select_01/sort_01", eUnitQelType}},
//                      [this] { MakeList(); });
class UISortDialog : public UIModalBase {
 public:
  UISortDialog();

  // The switches of one filter type (eM_FilterFilterType) and the object around them. What one has no room
  // for goes into the next one of its type.
  struct Group {
    std::string path;
    int type;
  };
  static Ref<UISortDialog> Open(std::uint32_t res_id, SortValues& values, std::vector<Group> groups,
                                std::function<void()> changed);

  std::vector<SortFilter::Button> Switches(std::optional<int> type = {}) const;  // of one type, or all

  void OnAwake() override;

 private:
  void show();  // what is chosen
  void ok();

  Add<UICommonButton> btnClose_, btnOk_, btnReset_;
  Get<Toggle> desc_, asc_;
  Get<PopupList> keys_;

  std::vector<Group> groups_;
  SortValues* saved_ = nullptr;
  SortValues chosen_;
  std::function<void()> changed_;
};
