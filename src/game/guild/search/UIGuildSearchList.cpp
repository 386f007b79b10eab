/*
 * Fills the row of one guild, with the facts of both panels written at once and one panel shown.
 * The row doesn't keep the guild: its two buttons share a tap that carries the id alone, so a row
 * used for another guild needs a full InitListButton.
 */
#include "game/guild/search/UIGuildSearchList.h"

#include "game/guild/GuildFacts.h"
#include "game/guild/detail/ShownGuild.h"
#include "ui/view/UICameraHolder.h"

UIGuildSearchList::UIGuildSearchList() {
  labelGuildName.bind(this, "label_guildname");
  labelMemberNum.bind(this, "label_num_01");
  labelWinNum.bind(this, "label_win_num");
  labelLoseNum.bind(this, "label_lose_num");
  iconGuildClass.bind(this, "class_ic/class");
  iconGuildClassFrame.bind(this, "class_ic/waku");
  iconAvatarPlayer.bind(this, "icon/ic");
  buttonPanel.bind(this, "");
  buttonDetail.bind(this, "btn01_s");
  // Numbered by Panel: data_00 is Strength and data_01 is Style.
  guildStatusType.bind(this, "subwin/data_{0:D2}");
  labelCombatPower.bind(this, "subwin/data_00/label_num_00");
  labelClassRank.bind(this, "subwin/data_00/label_num_01");
  labelGuildPoint.bind(this, "subwin/data_00/label_num_02");
  labelGuildApprovalSetting.bind(this, "subwin/data_01/label_06");
  labelGuildTimeZone.bind(this, "subwin/data_01/label_07");
  labelGuildPolicy.bind(this, "subwin/data_01/label_08");
}

void UIGuildSearchList::InitListButton(const gdGuild& guild, int panel) {
  using namespace GuildFacts;
  labelGuildName->setText(guild.name);
  labelMemberNum->setText(std::to_string(guild.player_num));
  labelWinNum->setText(std::to_string(guild.win_cnt));
  labelLoseNum->setText(std::to_string(guild.lose_cnt));
  labelCombatPower->setText(Capped(guild.guild_btl_power, mostGuildPower));
  labelClassRank->setText(Capped(guild.class_rank, mostRank));
  labelGuildPoint->setText(Capped(guild.guild_pt, mostPoints));
  // The texts come from methods of gdGuildDetail, so the guild is wrapped in one for the length of
  // this call. What they return goes to the labels as it is, without a lookup in gdTable.
  const gdGuildDetail shown{guild};
  labelGuildApprovalSetting->setText(shown.GetStringIDGuildApproval(guild.auto_auth_flg));
  labelGuildTimeZone->setText(shown.GetStringIDGuildTimeZone(guild.time_grp));
  labelGuildPolicy->setText(shown.GetStringIDGuildPlayStyle(guild.policy));
  UICameraHolder::Instance()->RequestIcon(iconAvatarPlayer, guild);
  ShowClass(iconGuildClass, iconGuildClassFrame, guild.GetGvgClassID());
  // Turns the other panel off as well, which matters when the row is filled anew after a switch.
  for (int i = 0; i < Panels; ++i) guildStatusType[i]->setActive(i == panel);
  for (const auto& button : {buttonPanel, buttonDetail})
    button->SetCallback([id = guild.guild_id] { ShownGuild::OpenDetail(id); });
}
