/*
 * Fills the play record's tab from the user data. The constructor only ties the members to their
 * objects by path; OnAwake then writes the texts and hands the marks and arrows to the pager.
 * Nearly all labels are filled from one static table that pairs a label's path with the field or
 * function giving its value.
 */
#include "game/menus/UIPlayerStatusPlayData.h"

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "ui/list/ValueRows.h"

namespace {

using Play = bsNetResCommonUPlayMain;

// Lets five labels share one date: 5 March 2017, 09:07 gives 2017, 03, 05, 09 and 07. Case matters
// in the form, MM being the month and mm the minute. Only the pointer is captured, so the form
// must live as long as the table, as a literal does.
auto began(const char* form) {
  return [form](const Play& play) { return play.in_date.text(form); };
}

// Built at the first call and shared from then on. It holds paths and readers but no values, and
// the paths start at the pager's object, which OnAwake passes to Show.
const ValueRows<Play>& rows() {
  static const ValueRows<Play> all{
      {"data1/label_status_num_04_y", began("yyyy")},
      {"data1/label_status_num_04_m", began("MM")},
      {"data1/label_status_num_04_d", began("dd")},
      {"data1/label_status_num_04_h", began("HH")},
      {"data1/label_status_num_04_min", began("mm")},

      {"data2/label_status_num_04", &Play::mission_play},
      {"data2/label_status_num_07", &Play::mission_skill_finish},
      {"data2/label_status_num_08", &Play::mission_max_dmg},
      {"data2/label_status_num_09", &Play::mission_s_comp},
      {"data2/label_status_num_10", &Play::mission_atk},
      {"data2/label_status_num_11", &Play::mission_heal},
      {"data2/label_status_num_12", &Play::mission_support},
      {"data2/label_status_num_13", &Play::mission_cmd},
      {"data2/label_status_num_14", &Play::mission_extra},
      {"data2/label_status_num_16", &Play::mission_clear},

      {"data3/label_status_num_04", &Play::gvg_btl_play},
      {"data3/label_status_num_05", &Play::gvg_rank_1},
      {"data3/label_status_num_06", &Play::gvg_skill_finish},
      {"data3/label_status_num_07", &Play::gvg_max_dmg},
      {"data3/label_status_num_10", &Play::gvg_atk},
      {"data3/label_status_num_11", &Play::gvg_heal},
      {"data3/label_status_num_12", &Play::gvg_support},
      {"data3/label_status_num_13", &Play::gvg_cmd},
      {"data3/label_status_num_14", &Play::gvg_extra},

      {"data4/label_status_num_04", &Play::gvg_best_finisher},
      {"data4/label_status_num_05", &Play::gvg_best_attacker},
      {"data4/label_status_num_06", &Play::gvg_best_healer},
      {"data4/label_status_num_07", &Play::gvg_best_supporter},
      {"data4/label_status_num_08", &Play::gvg_best_blocker},
      {"data4/label_status_num_09", &Play::gvg_best_challenger},
  };
  return all;
}

}  // namespace

UIPlayerStatusPlayData::UIPlayerStatusPlayData() {
  marks_.bind(this, "anchor_pagecount");
  arrow_l_.bind(this, "btn_arrow/btn_arrow_l");
  arrow_r_.bind(this, "btn_arrow/btn_arrow_r");
  pager_.bind(this, "Scroll View/Grid");
  playDay_.bind(this, "Scroll View/Grid/data1/label_status_num_05");
}

void UIPlayerStatusPlayData::OnAwake() {
  rows().Show(pager_->object(), gdUserData::General().PlayMain);
  // The number of logins lies in Login, outside the PlayMain that the rows read, so its label is
  // set separately.
  playDay_->setText(std::to_string(gdUserData::General().Login.cnt));
  pager_->SetMarks({marks_, arrow_l_, arrow_r_});
}
