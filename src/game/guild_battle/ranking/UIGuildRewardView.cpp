// What guilds earn in each class: by their place at the end of a term, and in each battle.
#include "game/guild/GuildFacts.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild_battle/ranking/UIGuildRankingSortDialog.h"
#include "game/items/RewardDialog.h"
#include "tables/rows/M_GVGClassReward.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UITabs.h"

namespace {

// ---- the rules

using ClassReward = Table::M_GVGClassRewardRow;

// One row of the list. Whether reward holds a value decides the kind and height of the row, so a
// heading must leave it unset.
struct RewardListData {
  std::string message;  // a heading has no reward
  std::optional<ClassReward> reward = {};
};

// Places up to the last that a ranking can show stand for all the rest of the class.
std::string headingOfPlaces(std::uint32_t first, std::uint32_t last) {
  // The test for a single place comes first, so one place at or beyond mostRank still reads as a
  // single place. Both numbers are passed whichever text is chosen.
  const int text = first == last                  ? Text::GUILD_Ranking_RewardPlace
                   : last >= GuildFacts::mostRank ? Text::GUILD_Ranking_RewardRest
                                                  : Text::GUILD_Ranking_RewardPosition;
  return formatText(gdTable::GetString(text), first, last);
}

// The default case is for rank rewards, the one other category that listClassRewards asks for.
// They alone take their heading from a range of places.
std::string headingOver(const ClassReward& reward) {
  using Category = Table::eM_GVGClassRewardRewardType;
  switch (reward.category) {
    case Category::eBattleEntry:
      return gdTable::GetString(Text::GUILD_Ranking_EntryReward);
    case Category::eBattleWin:
      return gdTable::GetString(Text::GUILD_Ranking_WinReward);
    case Category::eInitialPromotion:
      return gdUserDataGuild::GetStringIDRewardInitialPromotion(reward.gvg_class_id);
    default:
      return headingOfPlaces(reward.start_rank, reward.end_rank);
  }
}

// Neighbours that would have the same heading share it.
std::vector<RewardListData> listClassRewards(int gvg_class_id, int tab) {
  using Category = Table::eM_GVGClassRewardRewardType;
  // The first index is the number of the tab, so tab must be 0 or 1. The order within a pair is
  // the order of the sections on the screen.
  constexpr std::uint8_t categoriesOfTab[][2] = {{Category::eInitialPromotion, Category::eRankReward},
                                                 {Category::eBattleEntry, Category::eBattleWin}};
  std::vector<RewardListData> list;
  std::string heading;
  // The category is the outer loop, so the rows come out grouped by category however the table
  // mixes them. Within a category the order of the table is kept.
  for (const std::uint8_t category : categoriesOfTab[tab])
    for (const ClassReward& reward : gdTable::Instance()->GVGClassReward) {
      if (reward.gvg_class_id != gvg_class_id || reward.category != category) continue;
      // exchange stores the new heading and returns the one before, so a heading is added only
      // where it changes. Rewards for places 1, 1 and 2 give heading, reward, reward, heading,
      // reward. A heading that came back after a different one would be listed again.
      if (std::exchange(heading, headingOver(reward)) != headingOver(reward)) list.push_back({heading});
      list.push_back({.reward = reward});
    }
  return list;
}

// ---- what is seen

struct UIGuildRewardList : UIBase {
  Get<Label> labelGuildRewardItemName{this, "label_01"};
  Get<Label> labelGuildRewardItemNum{this, "label_num_01"};
  Get<Picture> iconGuildRewardItem{this, "icon/ic"};
  Add<UICommonButton> buttonPanel{this, ""};

  void InitListButton(const ClassReward& reward) {
    const RewardCategory::Listed look = RewardCategory::GetListed(reward.type, reward.value);
    labelGuildRewardItemName->setText(look.name);
    labelGuildRewardItemNum->setText(std::to_string(reward.num));
    // A special card has a narrower picture, 45 by 60; the others are 60 by 60.
    iconGuildRewardItem->setSize({reward.type == RewardCategory::RC_SpecialCard ? 45.f : 60.f, 60});
    ShowPicture(iconGuildRewardItem, look.icon);
    // The reward is captured as a copy, because rewardList is replaced on a change of tab or class
    // and a reference into it would dangle.
    buttonPanel->SetCallback([reward] { RewardCategory::DialogOpen(reward.type, reward.value, reward.num); });
  }
};

struct UIGuildRewardListTitle : UIBase {
  Get<Label> labelGuildRewardTitle{this, "label_00"};
};

// Two choices decide what is listed, the tab and the class. A change of either ends in
// UpdateRewardList, which reads both and builds the rows anew.
struct UIGuildReward : UIListBase {
  using Picker = UIGuildRankingSortDialog;

  Add<UICommonButton> buttonRankingReward{this, "tab/btn_tab_00"};
  Add<UICommonButton> buttonBattleReward{this, "tab/btn_tab_01"};
  Add<UICommonButton> buttonRankingSortMenu{this, "anchor_btn_top/btn_sort_00"};
  Get<Label> labelRankingSortMenu{this, "anchor_btn_top/btn_sort_00/label_00"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn_bottom/btn00_s_01"};
  UITabs tabs_;
  Picker::RankingSortKind class_ = Picker::EClassRanking;
  // The row callbacks index into this, so it may only change together with a call of InitListData.
  std::vector<RewardListData> rewardList;

  UIGuildReward() { grid.bind(this, "scroll/scrollview/guild"); }

  void OnAwake() override {
    constexpr float headingHeight = 48;
    SetPageGuide(Text::VIEWCOMMENT_GuildReward);
    UIGuildViewBase::LeadsTo(buttonGuildHome, View::UIGuildHomeView);
    buttonRankingSortMenu->SetCallback([this] {
      // A choice in the dialog changes the class alone; the tab stays as it was.
      Picker::OpenRewardSortDialog([this](auto kind) {
        class_ = kind;
        UpdateRewardList();
      });
    });

    // The kinds are numbered in the order of the AddRow calls below: 0 is a reward and 1 a
    // heading. Swapping those calls without changing this would give rows the wrong form.
    KindOf = [this](int index) { return rewardList[index].reward ? 0 : 1; };
    HeightOf = [this](int index) { return rewardList[index].reward ? grid->cellHeight : headingHeight; };
    // The reward can be dereferenced here because KindOf gives kind 0 only to rows that have one.
    AddRow<UIGuildRewardList>(Resource::ui_list_04, "guild_reward_list_{0:D3}", [this](auto& row, int index) {
      row.InitListButton(*rewardList[index].reward);
    });
    AddRow<UIGuildRewardListTitle>(
        Resource::ui_list_05, "guild_reward_title_{0:D3}",
        [this](auto& row, int index) { row.labelGuildRewardTitle->setText(rewardList[index].message); });
    // This is set after the kinds of rows, so they are in place whenever the handler fills the
    // list.
    tabs_.Set({{buttonRankingReward}, {buttonBattleReward}}, [this](int) { UpdateRewardList(); });
  }

  // The rows are replaced before InitListData gets their number; the other way round, a callback
  // could index past the end of the old list.
  void UpdateRewardList() {
    labelRankingSortMenu->setText(gdTable::GetString(Picker::Of(class_).name));
    rewardList = listClassRewards(Picker::Of(class_).gvg_class_id, tabs_.Selected());
    InitListData(static_cast<int>(rewardList.size()));
  }
};
PART(UIGuildReward);

// ---- what happens

class UIGuildRewardView : public UIGuildViewBase {
  // The rewards of all classes are gathered, not just those of the class shown first, since the
  // player can switch class while the view is open. Types other than these three need nothing
  // gathered here.
  void GatherShown(gsDownload::Gather& gather) const override {
    for (const ClassReward& reward : gdTable::Instance()->GVGClassReward) {
      const auto key = static_cast<std::uint16_t>(reward.value);
      if (reward.type == RewardCategory::RC_Character) gather.AddUnit(key);
      if (reward.type == RewardCategory::RC_SpecialCard) gather.AddSpcard(key);
      if (reward.type == RewardCategory::RC_Equip) gather.AddEquip(key);
    }
  }

  void OnGuildStart() override {
    Show<UIGuildReward>(Resource::ui_guild_reward);
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }
};
PART(UIGuildRewardView);

}  // namespace
