/*
 * Shows the page of a result whose list mixes headings with rows of rewards side by side.
 * WakeUpSingleResultList stores the lines before it sets their count, as the callbacks from
 * OnAwake read them by index. A tap on a reward opens its details, while the next button just
 * raises IsFinish. Two tasks then run beside the page: one holds back the button for a moment, the
 * other gathers and downloads data.
 */
#include "game/missions/rewards/UISingleResultList.h"

#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/missions/rewards/RankLook.h"
#include "game/missions/rewards/UISingleResultRewardDetailsDialog.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"

namespace {

struct UISingleResultListIcon : UIBase {
  Add<UICommonButton> btn_{this, ""};
  Get<Picture> icon_{this, "icon/ic"};
  Get<SceneObject> num_sw_{this, "num_poss"};
  Get<Label> num_{this, "num_poss/num_poss_value"};
  Get<SceneObject> dovin_sw_{this, "num_dovinn"};
  Get<Label> dovin_{this, "num_dovinn/num_dovinn_value"};
  Get<SceneObject> over_{this, "ic_over"};

  void Show(const ResultAwardInfo& reward) {
    // The number stops at 99,999 and over_ tells that there is more: 120,000 shows 99999 with the
    // mark, while exactly 99,999 shows without it.
    const std::uint32_t shown = std::min(reward.Num, 99'999u);
    num_sw_->setActive(reward.Type != reward.AType_Dovin);
    dovin_sw_->setActive(reward.Type == reward.AType_Dovin);
    num_->setText(std::to_string(shown));
    dovin_->setText(formatText("{0:#,0}", shown));
    over_->setActive(shown < reward.Num);
    ShowPicture(icon_, reward.Icon);
    // The callback takes a copy of the reward, so a later tap doesn't depend on the list that this
    // reference came from.
    btn_->SetCallback([reward] { openRewardDetails(reward); });
  }
};

// A heading.
struct UISingleResultList36 : UIBase {
  Get<Label> title_{this, "clear_rank/label_00"};
  Get<SceneObject> ofPage_{this, "clear_rank/page"};
  Get<SceneObject> ofSection_{this, "clear_rank/section"};

  void Show(const std::string& title, bool isFirst) {
    title_->setText(title);
    ofPage_->setActive(isFirst);
    ofSection_->setActive(!isFirst);
  }
};

// Rewards side by side.
struct UISingleResultList37 : UIBase {
  Get<SceneObject> grid_{this, "grid"};

  void Show(const std::vector<ResultAwardInfo>& rewards) {
    // The cells are the children that the layout already has. With four of them and two rewards,
    // the first two are filled and the others hidden; a line must not hold more rewards than there
    // are children.
    for (int i = 0; i < grid_->childCount(); ++i) {
      grid_->child(i)->setActive(i < std::ssize(rewards));
      if (i < std::ssize(rewards)) grid_->child(i)->getOrAdd<UISingleResultListIcon>()->Show(rewards[i]);
    }
  }
};

// It stands where the first page had its own, and a double tap on that one mustn't skip the rewards.
Task<> showSoon(Ref<UICommonButton> next) {
  next->object()->setActive(false);
  co_await realSeconds(0.4);
  next->object()->setActive(true);
}

Task<> downloadWhatIsNew() {
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddUserDataEquipment(gather);
  gsDownload::UtilGatherAddUserDataUnit(gather);
  gsDownload::UtilGatherAddUserDataSpCard(gather);
  return gsDownload::CheckAndDownload(gather);
}

}  // namespace

UISingleResultList::UISingleResultList() {
  grid.bind(this, "award_list_view/grid");
  waku_.bind(this, "rank_direction/rank_pos");
  rank_.bind(this, "rank_direction/rank_pos/rank_font");
  dovin_.bind(this, "bg/value");
  area_.bind(this, "area_title/area_value");
  btn_.bind(this, "btn_next/btn00_m");
}

void UISingleResultList::OnAwake() {
  gsTutorial::InvalidTapInFirstTutorial();
  // The flag can be raised here but not lowered: a further tap leaves it true.
  btn_->SetCallback(
      [this] { IsFinish |= !gsTutorial::IsFirstTutorial(); });  // the tutorial leads on by itself

  constexpr const char* name = "result_list_{0:D3}";
  AddRow<UISingleResultList36>(Resource::ui_list_36, name, [this](auto& row, int line) {
    row.Show(lines_[line].items[0].Title, line == 0);
  });
  AddRow<UISingleResultList37>(Resource::ui_list_37, name,
                               [this](auto& row, int line) { row.Show(lines_[line].items); });
  // The first item decides what a line is, so no line may be empty. One that begins with
  // AType_Title gives false and a height of 60; the others give true and 110.
  KindOf = [this](int line) { return lines_[line].items[0].Type != ResultAwardInfo::AType_Title; };
  HeightOf = [this](int line) { return KindOf(line) ? 110 : 60; };
}

void UISingleResultList::WakeUpSingleResultList(const std::string& mission, std::uint32_t rank,
                                                std::uint32_t dovin, std::vector<ResultAwardInfo2> lines) {
  gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STResultAward);
  area_->setText(mission);
  rank_->setSpriteName(RankLook::of(rank).letter);
  waku_->setSpriteName(RankLook::of(rank).frame);
  dovin_->setText(formatText("{0:#,0}", dovin));
  lines_ = std::move(lines);
  InitListData(std::ssize(lines_));
  gsSound::PlaySE(SE::SE_UI_OPEN);
  run(showSoon(btn_));
  run(downloadWhatIsNew());
}

PART(UISingleResultList);
