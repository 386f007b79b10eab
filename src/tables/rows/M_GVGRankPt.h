#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Points that count in a guild battle.
struct M_GVGRankPtRow {
  std::int32_t gvg_rank_pt_id = 0;
  std::int8_t dl_flag = 0;
  std::uint8_t gvg_class_id = 0;
  std::uint16_t pt1 = 0, pt2 = 0, pt3 = 0, pt4 = 0, pt5 = 0, pt6 = 0, pt7 = 0, pt8 = 0, pt9 = 0, pt10 = 0,
                pt11 = 0, pt12 = 0, pt13 = 0, pt14 = 0, pt15 = 0, pt16 = 0, pt17 = 0, pt18 = 0, pt19 = 0,
                pt20 = 0, pt21 = 0, pt22 = 0, pt23 = 0, pt24 = 0, pt25 = 0, pt26 = 0;
  std::uint32_t play_btl_pt = 0, time_in_win_pt = 0, time_out_win_pt = 0, diff_btl_pow = 0,
                best_killer_pt = 0, best_attaker_pt = 0, best_healer_pt = 0, best_supporter_pt = 0,
                best_blocker_pt = 0, best_challenger_pt = 0;
  RECORD(M_GVGRankPtRow, gvg_rank_pt_id, dl_flag, gvg_class_id, pt1, pt2, pt3, pt4, pt5, pt6, pt7, pt8, pt9,
         pt10, pt11, pt12, pt13, pt14, pt15, pt16, pt17, pt18, pt19, pt20, pt21, pt22, pt23, pt24, pt25, pt26,
         play_btl_pt, time_in_win_pt, time_out_win_pt, diff_btl_pow, best_killer_pt, best_attaker_pt,
         best_healer_pt, best_supporter_pt, best_blocker_pt, best_challenger_pt)
};

struct M_GVGRankPt : BaseTable<M_GVGRankPtRow> {
  M_GVGRankPt() : BaseTable("5603f638ba71014924b5fbd00f7d1b54", 98) {}
};

}  // namespace Table
