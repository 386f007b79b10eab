/*
 * Builds the dialog that tells what a mission is about and lists its rewards. The upper half turns
 * table rows into flat lists of headings and rewards: treasures by rank, rewards for a reached
 * rank, and rewards for a number of clears. The lower half shows them: Open creates the dialog,
 * and its SetData fills the text, the background and the lists, then ties each page to its toggle.
 * The lists are made once at opening and are not refreshed while the dialog stands.
 */
#include "game/missions/select/UINormalMissionDetailDialog.h"

#include <set>

#include "engine/touch/Toggle.h"
#include "engine/ui/Panel.h"
#include "game/Screens.h"
#include "game/missions/rewards/UISingleResultList14.h"
#include "tables/rows/M_MissionTreasure.h"
#include "ui/list/UIListBase.h"

namespace {

using Awards = std::vector<ResultAwardInfo>;
using Rank = EMissionClearRank;

// ---- what is listed

Awards CreateAllAwardData(gdOutGameMissionDifficult target) {
  using Wave = Table::M_MissionWaveRow;
  // Pairs a rank with the wave column that holds its reward group, so one loop serves all four.
  // The order here is the order of the headings.
  constexpr std::pair<int, std::uint32_t Wave::*> groups[] = {{Rank::eRankS, &Wave::result_reward_grp_id_s},
                                                              {Rank::eRankA, &Wave::result_reward_grp_id_a},
                                                              {Rank::eRankB, &Wave::result_reward_grp_id_b},
                                                              {Rank::eRankC, &Wave::result_reward_grp_id_c}};
  const auto waves = target.Waves();
  Awards lines;
  for (const auto& [rank, group] : groups) {
    // The heading is added even if nothing follows it, so this list is never empty.
    lines.push_back(ResultAwardInfo::rankTitle(rank));
    // Made anew for each rank: a treasure is listed once under a heading but may return under the
    // next. If two rows give the same type and value with amounts 1 and 3, the first row in the
    // table wins, and its amount says nothing about the other. The page is shown with NoNumbers.
    std::set<std::pair<int, std::uint32_t>> listed;
    for (const auto& row : gdTable::Instance()->MissionTreasure)
      if (std::ranges::count(waves, row.result_reward_grp_id, group) &&
          listed.emplace(row.type, row.value).second)
        lines.push_back(ResultAwardInfo::reward(row.type, row.value, row.num));
  }
  return lines;
}

// The pointers lead into the table itself, so use them at once and don't keep them: a change to
// the table may leave them dangling.
auto clearRewards(gdOutGameMissionDifficult target, std::uint32_t rank) {
  std::vector<const Table::M_MissionClearRewardRow*> rows;
  for (const auto& row : gdTable::Instance()->MissionClearReward)
    if (row.mission_id == target.id && row.difficulty == target.difficult && row.assessment_rank == rank)
      rows.push_back(&row);
  return rows;
}

Awards CreateScoreRankAwardData(gdOutGameMissionDifficult target) {
  Awards lines;
  for (const auto rank : {Rank::eRankS, Rank::eRankA, Rank::eRankB, Rank::eRankC}) {
    // Relies on the ranks being ordered in the enum: a best rank of A marks A, B and C as
    // received, but not S.
    const bool already = target.MaxClearRank() >= rank;
    lines.push_back(ResultAwardInfo::rankTitle(rank, already));
    for (const auto* row : clearRewards(target, rank))
      lines.push_back(ResultAwardInfo::reward(row->type, row->value, row->num, already));
  }
  return lines;
}

Awards CreateClearCountAwardData(gdOutGameMissionDifficult target) {
  // Rewards for a number of clears sit in the same table under rank N, with the number in
  // clear_cnt.
  auto rows = clearRewards(target, Rank::eRankN);
  // The grouping below needs equal counts side by side; a stable sort also keeps the table's order
  // within a count.
  std::ranges::stable_sort(rows, {}, &Table::M_MissionClearRewardRow::clear_cnt);
  Awards lines;
  for (int heading = -1; const auto* row : rows) {
    const bool already = static_cast<std::uint8_t>(target.ClearCnt()) >= row->clear_cnt;
    // The exchange stores the new count and hands back the old one, so a title appears where the
    // count changes. Counts of 1, 1 and 5 give titles before the first and the third row, and
    // `heading` already holds the new number when the title is formatted.
    if (std::exchange(heading, row->clear_cnt) != row->clear_cnt)
      lines.push_back(ResultAwardInfo::title(
          formatText(gdTable::GetString(Text::MISSION_CLEAR_COUNT), heading), already));
    lines.push_back(ResultAwardInfo::reward(row->type, row->value, row->num, already));
  }
  return lines;
}

// ---- what is seen

struct UIMissionDetailList : UIListBase {
  Get<SceneObject> _nullObj{this, "scroll view/no_list", ifThere};

  UIMissionDetailList() { grid.bind(this, "scroll view/Grid"); }

  void SetData(Awards lines, UISingleResultList14::Formats formats) {
    for (auto& line : lines) line.Title = cmnUtilities::StringCutter(line.Title, 16);
    // The size and the emptiness must be read before `lines` is moved into the row builder below,
    // which then owns them and can fill rows after this method has returned.
    InitListData(std::ssize(lines));
    _nullObj->setActive(lines.empty());
    AddRow<UISingleResultList14>(
        Resource::ui_list_14, "result_list_{0:D3}",
        [lines = std::move(lines), formats](auto& row, int index) { row.Show(lines[index], formats); });
  }
};

struct UIMissionDetail : UIModalBase {
  Get<Label> _title{this, "cap_header/Label_title"};
  Add<UICommonButton> _btnClose{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> _btn_close{this, "close_btn/btn_dialog_c"};
  Get<Toggle> _btnMission{this, "tab_btn/btn_score"};
  Get<Toggle> _btnTreasure{this, "tab_btn/btn_mvp"};
  Get<Toggle> _btnAchivement{this, "tab_btn/btn_ladder"};
  Get<Toggle> _btnClearcnt{this, "tab_btn/btn_clear"};
  Get<SceneObject> _mission{this, "tab_win/mission_missiontext_panel"};
  Get<SceneObject> _place{this, "tab_win/mission_missiontext_panel/scene/place"};
  Get<Label> _missionText{this, "tab_win/mission_missiontext_panel/scroll view/mission_text/label_00"};
  Add<UIMissionDetailList> _treasure{this, "tab_win/mission_treasure_panel"};
  Add<UIMissionDetailList> _achivement{this, "tab_win/mission_achievement_panel"};
  Add<UIMissionDetailList> _clearcnt{this, "tab_win/mission_clearcount_panel"};

  // Needs a target whose Master() exists, since it is used unchecked here; Open sees to that.
  void SetData(gdOutGameMissionDifficult target) {
    _title->setText(target.Master()->name);
    _missionText->setText(target.Master()->description);
    const auto place = cmnUIUtility::CreatePrefab(target.Master()->background, _place);
    place->setLayerOfTree(_place->layer());
    place->getInChildren<Panel>()->setEnabled(false);  // so that it is cut to the dialog's window
    _treasure->SetData(CreateAllAwardData(target), UISingleResultList14::NoNumbers);
    _achivement->SetData(CreateScoreRankAwardData(target), UISingleResultList14::Grouped);
    _clearcnt->SetData(CreateClearCountAwardData(target), UISingleResultList14::Grouped);

    for (const auto& button : {_btnClose, _btn_close}) button->SetCallback([this] { Close(); });
    addTab(_btnMission, _mission);
    addTab(_btnTreasure, _treasure->object());
    addTab(_btnAchivement, _achivement->object());
    addTab(_btnClearcnt, _clearcnt->object());
    _btnClearcnt->object()->setActive(false);
  }

  void addTab(Ref<Toggle> toggle, Ref<SceneObject> page) {
    // The page first takes the state its toggle has in the prefab and then follows that toggle
    // alone. That a single page is seen at a time rests on the toggles switching one another off.
    page->setActive(toggle->value());
    toggle->changed.subscribe(this, [page](bool on) { page->setActive(on); });
  }
};

}  // namespace

void UINormalMissionDetailDialog::Open(gdOutGameMissionDifficult target) {
  // A row on the screen may name a mission that the tables no longer have; the tap then opens
  // nothing.
  if (!target.Master()) return;
  UIModalBase::Create<UIMissionDetail>(Resource::ui_normal_mission_dialog)->SetData(target);
}
