// The guilds of a class by their places, below how the player's own guild stands.
#include "game/guild/GuildFacts.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/detail/ShownGuild.h"
#include "game/guild_battle/ranking/UIGuildRankingSortDialog.h"
#include "protocol/Guild.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UICameraHolder.h"

namespace {

// ---- what is seen

struct UIGuildRankingList : UIBase {
  Ref<Label> labelGuildName, labelGuildRankingNum, labelGuildMemberNum, labelGuildPoint,
      labelGuildCombatPower;
  Ref<Picture> iconLeaderAvatar;
  Ref<UICommonButton> buttonPanel, buttonDetail;
  Ref<SceneObject> markerSelf;
  std::array<Ref<SceneObject>, 3> crowns_;

  const Bindings& GetInitialData() const override {
    using Self = UIGuildRankingList;
    static const Bindings all{
        Bind::get("label_01", &Self::labelGuildName),
        Bind::get("label_num_00", &Self::labelGuildRankingNum),
        Bind::get("label_num_01", &Self::labelGuildMemberNum),
        Bind::get("subwin/data_00/label_num_00", &Self::labelGuildPoint),
        Bind::get("label_num_guild_power", &Self::labelGuildCombatPower),
        Bind::get("icon/ic", &Self::iconLeaderAvatar),
        Bind::add("", &Self::buttonPanel),
        Bind::add("btn01_s", &Self::buttonDetail),
        Bind::get("you_guild", &Self::markerSelf),
        Bind::get("crown_{0:D2}", &Self::crowns_),
    };
    return all;
  }

  void InitListButton(const gdGuildRankingInfo& row) {
    using namespace GuildFacts;
    labelGuildName->setText(row.name);
    labelGuildRankingNum->setText(Capped(row.class_rank, mostRank));
    labelGuildMemberNum->setText(std::to_string(row.player_num));
    labelGuildPoint->setText(Capped(row.guild_pt, mostPoints));
    labelGuildCombatPower->setText(Capped(row.guild_btl_power, mostGuildPower));
    UICameraHolder::Instance()->RequestIcon(iconLeaderAvatar, row);
    markerSelf->setActive(gdUserData::Guild().IsThisGuildAffiliation(row.guild_id));
    for (std::uint64_t place = 1; const auto& crown : crowns_) crown->setActive(row.class_rank == place++);
    for (const auto& button : {buttonPanel, buttonDetail})
      button->SetCallback([id = row.guild_id] { ShownGuild::OpenDetail(id); });
  }
};

struct UIGuildRanking : UIListBase {
  Ref<Label> labelClassRank, labelGuildPoint, labelRankingSortMenu;
  Ref<UICommonButton> buttonRankingSortMenu, buttonGuildHome, buttonGuildReward;
  Ref<Sprite> iconGuildClass, iconGuildClassFrame;
  Ref<SceneObject> markerRankUp, markerRankDraw, markerRankDown, objGuildRanking, objTransitionButton;
  std::vector<gdGuildClassRankingInfo> rankingData;

  const Bindings& GetInitialData() const override {
    using Self = UIGuildRanking;
    static const Bindings all{
        Bind::get("scroll/scrollview/guild", &Self::grid),
        Bind::get("anchor_btn_bottom", &Self::objTransitionButton),
        Bind::add("anchor_btn_bottom/btn00_s_01", &Self::buttonGuildHome),
        Bind::add("anchor_btn_bottom/btn00_s_02", &Self::buttonGuildReward),
        Bind::below("anchor_btn_top"),
        Bind::get("", &Self::objGuildRanking),
        Bind::get("subwin/label_num_00", &Self::labelClassRank),
        Bind::get("subwin/label_num_01", &Self::labelGuildPoint),
        Bind::get("subwin/class_ic/class", &Self::iconGuildClass),
        Bind::get("subwin/class_ic/waku", &Self::iconGuildClassFrame),
        Bind::add("btn_sort_00", &Self::buttonRankingSortMenu),
        Bind::get("btn_sort_00/label_00", &Self::labelRankingSortMenu),
        Bind::get("rank_up", &Self::markerRankUp),
        Bind::get("rank_draw", &Self::markerRankDraw),
        Bind::get("rank_down", &Self::markerRankDown),
    };
    return all;
  }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildRanking);
    UIGuildViewBase::LeadsTo(buttonGuildHome, View::UIGuildHomeView);
    UIGuildViewBase::LeadsTo(buttonGuildReward, View::UIGuildRewardView);
    AddRow<UIGuildRankingList>(Resource::ui_list_03, "guild_ranking_list_{0:D3}",
                               [this](auto& row, int index) { row.InitListButton(rankingData[index]); });
  }

  void SetGuildRankingData(const gdGuild& own) {
    using namespace GuildFacts;
    objGuildRanking->setActive(true);
    objTransitionButton->setActive(true);
    labelClassRank->setText(Capped(own.class_rank, mostRank));
    labelGuildPoint->setText(Capped(own.guild_pt, mostPoints));
    ShowClass(iconGuildClass, iconGuildClassFrame, own.GetGvgClassID());
    for (int prediction = 1; const auto& marker : {markerRankUp, markerRankDraw, markerRankDown})
      marker->setActive(own.prediction == prediction++);
  }

  void SetRows(std::vector<gdGuildClassRankingInfo> rows) {
    rankingData = std::move(rows);
    std::ranges::stable_sort(rankingData, {}, &gdGuildClassRankingInfo::class_rank);
    InitListData(static_cast<int>(rankingData.size()));
  }
};
PART(UIGuildRanking);

// ---- what happens

class UIGuildRankingView : public UIGuildViewBase {
  using Picker = UIGuildRankingSortDialog;

  Ref<UIGuildRanking> uiScriptMain;
  Picker::RankingSortKind listed_ = Picker::CurrentRanking;

  bool HasSomethingToShow() const override { return guild().IsGuildAffiliation(); }

  void OnGuildStart() override {
    uiScriptMain = Show<UIGuildRanking>(Resource::ui_guild_ranking);
    uiScriptMain->buttonRankingSortMenu->SetCallback(
        [this] { Picker::OpenRankingSortDialog([this](auto kind) { run(SeqConnectGuildRanking(kind)); }); });
    run(SeqConnectGuildRanking(listed_ = Picker::CurrentRanking));
  }

  // The button names the ranking that is asked for, and in the end the one whose rows are there.
  Task<> SeqConnectGuildRanking(Picker::RankingSortKind kind) {
    uiScriptMain->labelRankingSortMenu->setText(Picker::Of(kind).rankingName);
    const GuildRankingRequestBody request{guild().GuildId(), Picker::Of(kind).ranking_type};
    if (co_await Connect(netSeqGuildRanking::Ask(request), gatherLeaders)) {
      listed_ = kind;
      uiScriptMain->SetGuildRankingData(guild().Guild);
      uiScriptMain->SetRows(guild().Ranking);
      gsSound::PlaySE(SE::SE_UI_OPEN);
    }
    uiScriptMain->labelRankingSortMenu->setText(Picker::Of(listed_).rankingName);
  }

  static void gatherLeaders(gsDownload::Gather& gather) {
    for (const auto& row : guild().Ranking) gsDownload::UtilGatherAddAvatarIcon(gather, &row);
  }
};
PART(UIGuildRankingView);

}  // namespace
