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
  Get<Label> labelGuildName{this, "label_01"};
  Get<Label> labelGuildRankingNum{this, "label_num_00"};
  Get<Label> labelGuildMemberNum{this, "label_num_01"};
  Get<Label> labelGuildPoint{this, "subwin/data_00/label_num_00"};
  Get<Label> labelGuildCombatPower{this, "label_num_guild_power"};
  Get<Picture> iconLeaderAvatar{this, "icon/ic"};
  // The empty path stands for the row itself, so the whole panel can be tapped.
  Add<UICommonButton> buttonPanel{this, ""};
  Add<UICommonButton> buttonDetail{this, "btn01_s"};
  Get<SceneObject> markerSelf{this, "you_guild"};
  Get<SceneObject, 3> crowns_{this, "crown_{0:D2}"};

  // Fills a row from one guild's entry. Rows may be filled again for another guild, so each
  // marker, crown and callback is set in either state and not just switched on.
  void InitListButton(const gdGuildRankingInfo& row) {
    using namespace GuildFacts;
    labelGuildName->setText(row.name);
    // Place, points and power are cut off at the most that GuildFacts allows for showing; the
    // entry itself keeps its full value.
    labelGuildRankingNum->setText(Capped(row.class_rank, mostRank));
    labelGuildMemberNum->setText(std::to_string(row.player_num));
    labelGuildPoint->setText(Capped(row.guild_pt, mostPoints));
    labelGuildCombatPower->setText(Capped(row.guild_btl_power, mostGuildPower));
    UICameraHolder::Instance()->RequestIcon(iconLeaderAvatar, row);
    markerSelf->setActive(gdUserData::Guild().IsThisGuildAffiliation(row.guild_id));
    // The counter runs along with the crowns: a guild in place 2 shows the second one alone, and
    // from place 4 on there is none.
    for (std::uint64_t place = 1; const auto& crown : crowns_) crown->setActive(row.class_rank == place++);
    // The panel and its small button do the same. The id is copied, because the entry belongs to a
    // list that the next ranking replaces.
    for (const auto& button : {buttonPanel, buttonDetail})
      button->SetCallback([id = row.guild_id] { ShownGuild::OpenDetail(id); });
  }
};

struct UIGuildRanking : UIListBase {
  Get<SceneObject> objTransitionButton{this, "anchor_btn_bottom"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn_bottom/btn00_s_01"};
  Add<UICommonButton> buttonGuildReward{this, "anchor_btn_bottom/btn00_s_02"};
  Get<SceneObject> objGuildRanking{this, "anchor_btn_top"};
  Get<Label> labelClassRank{this, "anchor_btn_top/subwin/label_num_00"};
  Get<Label> labelGuildPoint{this, "anchor_btn_top/subwin/label_num_01"};
  Get<Sprite> iconGuildClass{this, "anchor_btn_top/subwin/class_ic/class"};
  Get<Sprite> iconGuildClassFrame{this, "anchor_btn_top/subwin/class_ic/waku"};
  Add<UICommonButton> buttonRankingSortMenu{this, "anchor_btn_top/btn_sort_00"};
  Get<Label> labelRankingSortMenu{this, "anchor_btn_top/btn_sort_00/label_00"};
  Get<SceneObject> markerRankUp{this, "anchor_btn_top/rank_up"};
  Get<SceneObject> markerRankDraw{this, "anchor_btn_top/rank_draw"};
  Get<SceneObject> markerRankDown{this, "anchor_btn_top/rank_down"};
  // The entries behind the rows, which look them up here by index whenever they are filled.
  std::vector<gdGuildClassRankingInfo> rankingData;

  UIGuildRanking() { grid.bind(this, "scroll/scrollview/guild"); }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildRanking);
    UIGuildViewBase::LeadsTo(buttonGuildHome, View::UIGuildHomeView);
    UIGuildViewBase::LeadsTo(buttonGuildReward, View::UIGuildRewardView);
    // The callback reads rankingData at the time a row is filled, so the entries must be in place
    // before InitListData() is told their number.
    AddRow<UIGuildRankingList>(Resource::ui_list_03, "guild_ranking_list_{0:D3}",
                               [this](auto& row, int index) { row.InitListButton(rankingData[index]); });
  }

  // Shows how the own guild stands, whichever ranking is listed below. The bars at the top and the
  // bottom are switched on here, which the view does once a ranking has arrived.
  void SetGuildRankingData(const gdGuild& own) {
    using namespace GuildFacts;
    objGuildRanking->setActive(true);
    objTransitionButton->setActive(true);
    labelClassRank->setText(Capped(own.class_rank, mostRank));
    labelGuildPoint->setText(Capped(own.guild_pt, mostPoints));
    ShowClass(iconGuildClass, iconGuildClassFrame, own.GetGvgClassID());
    // The order of the markers is that of the prediction's values, from 1 for up to 3 for down.
    // With another value none of them is shown.
    for (int prediction = 1; const auto& marker : {markerRankUp, markerRankDraw, markerRankDown})
      marker->setActive(own.prediction == prediction++);
  }

  // Takes over the rows and starts the list anew with their number; an empty ranking gives an
  // empty list.
  void SetRows(std::vector<gdGuildClassRankingInfo> rows) {
    rankingData = std::move(rows);
    // Guilds that share a place stay in the order in which they came.
    std::ranges::stable_sort(rankingData, {}, &gdGuildClassRankingInfo::class_rank);
    InitListData(static_cast<int>(rankingData.size()));
  }
};
PART(UIGuildRanking);

// ---- what happens

class UIGuildRankingView : public UIGuildViewBase {
  using Picker = UIGuildRankingSortDialog;

  Ref<UIGuildRanking> uiScriptMain;
  // The ranking whose rows are on the screen. It changes only after a successful answer, so the
  // button's text can be put back to it.
  Picker::RankingSortKind listed_ = Picker::CurrentRanking;

  // Without a guild there is no own class and no standing to show.
  bool HasSomethingToShow() const override { return guild().IsGuildAffiliation(); }

  void OnGuildStart() override {
    uiScriptMain = Show<UIGuildRanking>(Resource::ui_guild_ranking);
    // The request starts from the dialog's callback, so it runs when the dialog has gone. Closing
    // it without a choice leaves the list as it is.
    uiScriptMain->buttonRankingSortMenu->SetCallback(
        [this] { Picker::OpenRankingSortDialog([this](auto kind) { run(SeqConnectGuildRanking(kind)); }); });
    // The kind is set back before the request, as the view may be opened again after another
    // ranking was listed. Should this first request fail, the button then names the current
    // ranking.
    run(SeqConnectGuildRanking(listed_ = Picker::CurrentRanking));
  }

  // The button names the ranking that is asked for, and in the end the one whose rows are there.
  Task<> SeqConnectGuildRanking(Picker::RankingSortKind kind) {
    // Set before the wait, so that the player sees the choice at once.
    uiScriptMain->labelRankingSortMenu->setText(Picker::Of(kind).rankingName());
    const GuildRankingRequestBody request{guild().GuildId(), Picker::Of(kind).ranking_type};
    // The leaders' icons are gathered from the answer's rows and fetched as part of the
    // connection, so they are there before the rows ask for them. On a failure the old rows and
    // listed_ stay untouched.
    if (co_await Connect(netSeqGuildRanking::Ask(request), gatherLeaders)) {
      listed_ = kind;
      uiScriptMain->SetGuildRankingData(guild().Guild);
      uiScriptMain->SetRows(guild().Ranking);
      gsSound::PlaySE(SE::SE_UI_OPEN);
    }
    // Runs after success and failure alike. If class E is listed and the request for class A
    // fails, the button reads A during the wait and then E again, which matches the rows.
    uiScriptMain->labelRankingSortMenu->setText(Picker::Of(listed_).rankingName());
  }

  // Reads the store and not the request, so it must run after the answer has been written there.
  static void gatherLeaders(gsDownload::Gather& gather) {
    for (const auto& row : guild().Ranking) gsDownload::UtilGatherAddAvatarIcon(gather, &row);
  }
};
PART(UIGuildRankingView);

}  // namespace
