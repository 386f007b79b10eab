#include "game/missions/rewards/UISingleResultList.h"

#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/missions/rewards/RankLook.h"
#include "game/missions/rewards/UISingleResultRewardDetailsDialog.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"

namespace {

struct UISingleResultListIcon : UIBase {
  Ref<SceneObject> num_sw_, dovin_sw_, over_;
  Ref<Label> num_, dovin_;
  Ref<Picture> icon_;
  Ref<UICommonButton> btn_;

  const Bindings& GetInitialData() const override {
    using Self = UISingleResultListIcon;
    static const Bindings all{
        Bind::add("", &Self::btn_),
        Bind::get("icon/ic", &Self::icon_),
        Bind::get("num_poss", &Self::num_sw_),
        Bind::get("num_poss/num_poss_value", &Self::num_),
        Bind::get("num_dovinn", &Self::dovin_sw_),
        Bind::get("num_dovinn/num_dovinn_value", &Self::dovin_),
        Bind::get("ic_over", &Self::over_),
    };
    return all;
  }

  void Show(const ResultAwardInfo& reward) {
    const std::uint32_t shown = std::min(reward.Num, 99'999u);
    num_sw_->setActive(reward.Type != reward.AType_Dovin);
    dovin_sw_->setActive(reward.Type == reward.AType_Dovin);
    num_->setText(std::to_string(shown));
    dovin_->setText(formatText("{0:#,0}", shown));
    over_->setActive(shown < reward.Num);
    ShowPicture(icon_, reward.Icon);
    btn_->SetCallback([reward] { openRewardDetails(reward); });
  }
};

// A heading.
struct UISingleResultList36 : UIBase {
  Ref<Label> title_;
  Ref<SceneObject> ofPage_, ofSection_;

  const Bindings& GetInitialData() const override {
    using Self = UISingleResultList36;
    static const Bindings all{Bind::get("clear_rank/label_00", &Self::title_),
                              Bind::get("clear_rank/page", &Self::ofPage_),
                              Bind::get("clear_rank/section", &Self::ofSection_)};
    return all;
  }

  void Show(const std::string& title, bool isFirst) {
    title_->setText(title);
    ofPage_->setActive(isFirst);
    ofSection_->setActive(!isFirst);
  }
};

// Rewards side by side.
struct UISingleResultList37 : UIBase {
  Ref<SceneObject> grid_;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::get("grid", &UISingleResultList37::grid_)};
    return all;
  }

  void Show(const std::vector<ResultAwardInfo>& rewards) {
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

void downloadWhatIsNew() {
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddUserDataEquipment(gather);
  gsDownload::UtilGatherAddUserDataUnit(gather);
  gsDownload::UtilGatherAddUserDataSpCard(gather);
  Tasks::get().run(gsDownload::CheckAndDownload(gather));
}

}  // namespace

const Bindings& UISingleResultList::GetInitialData() const {
  using Self = UISingleResultList;
  static const Bindings all{
      Bind::get("award_list_view/grid", &Self::grid),
      Bind::get("rank_direction/rank_pos", &Self::waku_),
      Bind::get("rank_direction/rank_pos/rank_font", &Self::rank_),
      Bind::get("bg/value", &Self::dovin_),
      Bind::get("area_title/area_value", &Self::area_),
      Bind::add("btn_next/btn00_m", &Self::btn_),
  };
  return all;
}

void UISingleResultList::OnAwake() {
  gsTutorial::InvalidTapInFirstTutorial();
  btn_->SetCallback(
      [this] { IsFinish |= !gsTutorial::IsFirstTutorial(); });  // the tutorial leads on by itself

  constexpr const char* name = "result_list_{0:D3}";
  AddRow<UISingleResultList36>(Resource::ui_list_36, name, [this](auto& row, int line) {
    row.Show(lines_[line].items[0].Title, line == 0);
  });
  AddRow<UISingleResultList37>(Resource::ui_list_37, name,
                               [this](auto& row, int line) { row.Show(lines_[line].items); });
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
  downloadWhatIsNew();
}

PART(UISingleResultList);
