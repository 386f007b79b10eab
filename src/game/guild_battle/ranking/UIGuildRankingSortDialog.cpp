/*
 * Lets the player pick a ranking, or only a class when rewards are to be seen. One fixed table
 * ties each entry to the number sent to the server, its text and its class; both forms of the
 * dialog and the ranking view read it through Of(). The buttons are set up on opening, and a
 * choice is passed on only once the dialog has closed.
 */
#include "game/guild_battle/ranking/UIGuildRankingSortDialog.h"

#include "game/guild/UIGuildViewBase.h"

const UIGuildRankingSortDialog::Choice& UIGuildRankingSortDialog::Of(RankingSortKind kind) {
  using Type = EGuildRankngType;
  // The order must be that of RankingSortKind, as the kind is the index. The first two leave the
  // class at 0, which marks them as no class.
  static constexpr Choice choices[Max] = {
      {Type::eCurrentRanking, Text::GUILD_Ranking_Current},
      {Type::ePreviousTermRanking, Text::GUILD_Ranking_PreviousTerm},
      {Type::eAClassRanking, Text::GUILD_Button_AClass, 6},
      {Type::eBClassRanking, Text::GUILD_Button_BClass, 5},
      {Type::eCClassRanking, Text::GUILD_Button_CClass, 4},
      {Type::eDClassRanking, Text::GUILD_Button_DClass, 3},
      {Type::eEClassRanking, Text::GUILD_Button_EClass, 2},
  };
  return choices[kind];
}

// A class's text is put into the pattern for its ranking; the other two texts are already full
// names.
std::string UIGuildRankingSortDialog::Choice::rankingName() const {
  const std::string& text = gdTable::GetString(name);
  return gvg_class_id ? formatText(gdTable::GetString(Text::GUILD_Ranking_OfClass), text) : text;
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
  // When no dialog was opened, the callback is dropped without being run.
  if (!dialog) return;
  dialog->buttonCloseMark->SetCallback([dialog] { dialog->Close(); });
  for (int i = 0; i < Max; ++i) {
    const auto kind = static_cast<RankingSortKind>(i);
    const Choice& choice = Of(kind);
    // Hidden buttons keep their index, so entry 2 is class A in both forms of the dialog.
    if (classesOnly && choice.gvg_class_id == 0) {
      dialog->buttons_[i]->SetActive(false);
      continue;
    }
    dialog->labels_[i]->setText(classesOnly ? gdTable::GetString(choice.name) : choice.rankingName());
    // Everything is captured by copy, since open() has long returned when a button is tapped. An
    // empty callback is allowed and merely closes the dialog.
    dialog->buttons_[i]->SetCallback([=] {
      dialog->Close([=] {
        if (chosen) chosen(kind);
      });
    });
  }
  // Comes after the loop, so that the remaining buttons close up over the hidden ones.
  dialog->grid->reposition();
}
