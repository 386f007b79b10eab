#include "game/guild_battle/ranking/UIGuildRankingSortDialog.h"

#include "game/guild/UIGuildViewBase.h"

const UIGuildRankingSortDialog::Choice& UIGuildRankingSortDialog::Of(RankingSortKind kind) {
  using Type = EGuildRankngType;
  static constexpr Choice choices[Max] = {
      {Type::eCurrentRanking, "いまの順位"},
      {Type::ePreviousTermRanking, "前回の順位"},
      {Type::eAClassRanking, "Aクラスの順位", 6, Text::GUILD_Button_AClass},
      {Type::eBClassRanking, "Bクラスの順位", 5, Text::GUILD_Button_BClass},
      {Type::eCClassRanking, "Cクラスの順位", 4, Text::GUILD_Button_CClass},
      {Type::eDClassRanking, "Dクラスの順位", 3, Text::GUILD_Button_DClass},
      {Type::eEClassRanking, "Eクラスの順位", 2, Text::GUILD_Button_EClass},
  };
  return choices[kind];
}

UIGuildRankingSortDialog::UIGuildRankingSortDialog() {
  buttonCloseMark.bind(this, "btn_close_anchor/btn_close");
  grid.bind(this, "scroll/scrollview/guild");
  buttons_.bind(grid, "btn_btn03_{0:D2}");
  labels_.bind(grid, "btn_btn03_{0:D2}/label_00");
}

void UIGuildRankingSortDialog::OpenRankingSortDialog(RankingSortCallBack chosen) { open(false, chosen); }
void UIGuildRankingSortDialog::OpenRewardSortDialog(RankingSortCallBack chosen) { open(true, chosen); }

void UIGuildRankingSortDialog::open(bool classesOnly, RankingSortCallBack chosen) {
  const auto dialog = UIGuildViewBase::OpenDialog<UIGuildRankingSortDialog>(Resource::ui_guild_rank_sort);
  if (!dialog) return;
  dialog->buttonCloseMark->SetCallback([dialog] { dialog->Close(); });
  for (int i = 0; i < Max; ++i) {
    const auto kind = static_cast<RankingSortKind>(i);
    const Choice& choice = Of(kind);
    if (classesOnly && choice.gvg_class_id == 0) {
      dialog->buttons_[i]->SetActive(false);
      continue;
    }
    dialog->labels_[i]->setText(classesOnly ? gdTable::GetString(choice.className) : choice.rankingName);
    dialog->buttons_[i]->SetCallback([=] {
      dialog->Close([=] {
        if (chosen) chosen(kind);
      });
    });
  }
  dialog->grid->reposition();
}
