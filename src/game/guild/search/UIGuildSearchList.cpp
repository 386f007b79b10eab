#include "game/guild/search/UIGuildSearchList.h"

#include "game/guild/GuildFacts.h"
#include "game/guild/detail/ShownGuild.h"
#include "ui/view/UICameraHolder.h"

const Bindings& UIGuildSearchList::GetInitialData() const {
  using Self = UIGuildSearchList;
  static const Bindings all{
      Bind::get("label_guildname", &Self::labelGuildName),
      Bind::get("label_num_01", &Self::labelMemberNum),
      Bind::get("label_win_num", &Self::labelWinNum),
      Bind::get("label_lose_num", &Self::labelLoseNum),
      Bind::get("class_ic/class", &Self::iconGuildClass),
      Bind::get("class_ic/waku", &Self::iconGuildClassFrame),
      Bind::get("icon/ic", &Self::iconAvatarPlayer),
      Bind::add("", &Self::buttonPanel),
      Bind::add("btn01_s", &Self::buttonDetail),
      Bind::below("subwin"),
      Bind::get("data_{0:D2}", &Self::guildStatusType),
      Bind::get("data_00/label_num_00", &Self::labelCombatPower),
      Bind::get("data_00/label_num_01", &Self::labelClassRank),
      Bind::get("data_00/label_num_02", &Self::labelGuildPoint),
      Bind::get("data_01/label_06", &Self::labelGuildApprovalSetting),
      Bind::get("data_01/label_07", &Self::labelGuildTimeZone),
      Bind::get("data_01/label_08", &Self::labelGuildPolicy),
  };
  return all;
}

void UIGuildSearchList::InitListButton(const gdGuild& guild, int panel) {
  using namespace GuildFacts;
  labelGuildName->setText(guild.name);
  labelMemberNum->setText(std::to_string(guild.player_num));
  labelWinNum->setText(std::to_string(guild.win_cnt));
  labelLoseNum->setText(std::to_string(guild.lose_cnt));
  labelCombatPower->setText(Capped(guild.guild_btl_power, mostGuildPower));
  labelClassRank->setText(ClassRank(guild));
  labelGuildPoint->setText(Capped(guild.guild_pt, mostPoints));
  const gdGuildDetail shown{guild};
  labelGuildApprovalSetting->setText(shown.GetStringIDGuildApproval(guild.auto_auth_flg));
  labelGuildTimeZone->setText(shown.GetStringIDGuildTimeZone(guild.time_grp));
  labelGuildPolicy->setText(shown.GetStringIDGuildPlayStyle(guild.policy));
  UICameraHolder::Instance()->RequestIcon(iconAvatarPlayer, guild);
  ShowClass(iconGuildClass, iconGuildClassFrame, guild.GetGvgClassID());
  for (int i = 0; i < Panels; ++i) guildStatusType[i]->setActive(i == panel);
  for (const auto& button : {buttonPanel, buttonDetail})
    button->SetCallback([id = guild.guild_id] { ShownGuild::OpenDetail(id); });
}
