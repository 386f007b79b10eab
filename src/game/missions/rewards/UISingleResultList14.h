#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/missions/rewards/ResultAwardInfo.h"
#include "ui/UIBase.h"

// The row of every list of rewards; ui_list_14 is 640 wide and wants cells 64 high.
//
//   AddRow<UISingleResultList14>(Resource::ui_list_14, "result_list_{0:D3}",
//                                [this](auto& row, int i) { row.Show(lines[i], row.Grouped); });
class UISingleResultList14 : public UIBase {
 public:
  UISingleResultList14();

  struct Formats {
    const char *count, *dovin;  // an empty one shows no number
  };
  static constexpr Formats Grouped{"{0:#,0}", "{0:#,0}"}, Paid{"{0:0}", "{0:#,0}D"}, NoNumbers{"", ""};

  void Show(const ResultAwardInfo& line, const Formats& formats);

 private:
  Get<SceneObject> title_sw_, item_sw_, win_, x_;
  Get<Label> title_, body_, name_, num_;
  Get<Picture> icon_;
};
