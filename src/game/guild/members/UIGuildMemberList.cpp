#include "game/guild/members/UIGuildMemberList.h"

#include "game/guild/GuildFacts.h"
#include "game/guild/UIGuildViewBase.h"
#include "ui/view/UICameraHolder.h"

const Bindings& UIGuildMemberList::GetInitialData() const {
  using Self = UIGuildMemberList;
  static const Bindings all{
      Bind::get("label_playername", &Self::labelPlayerName),
      Bind::get("icon/ic", &Self::iconAvatar),
      Bind::add("", &Self::buttonPanel),
      Bind::add("btn01_s", &Self::buttonGeneralPurpose),
      Bind::get("btn01_s/label_00", &Self::labelbuttonName),
      Bind::get("guildpost_leader", &Self::markerLeader),
      Bind::get("guildpost_sub", &Self::markerSubLeader),
      Bind::get("guildpost_you", &Self::markerSelf),
      Bind::get("guildpost_front", &Self::markerVanGuard),
      Bind::below("subwin"),
      Bind::get("data_{0:D2}", &Self::playerStatusType),
      Bind::get("data_00/label_num_00", &Self::labelLevel1),
      Bind::get("data_00/label_num_02", &Self::labelCombatPower1),
      Bind::get("data_00/label_05", &Self::labelGuildPost),
      Bind::get("data_01/label_num_00", &Self::labelLastLogin),
      Bind::get("data_01/label_num_01", &Self::labelAffiliationPeriod),
      Bind::get("data_01/label_02", &Self::labelLastLoginSignage),
      Bind::get("data_02/label_03", &Self::labelHopePlayer),
      Bind::get("data_02/label_02", &Self::labelDesignationLeader),
      Bind::get("data_03/label_02", &Self::labelRequestYear),
      Bind::get("data_03/label_03", &Self::labelRequestMonth),
      Bind::get("data_03/label_05", &Self::labelRequestDate),
      Bind::get("data_03/label_a_00", &Self::InviteDate),
      Bind::get("data_03/label_b_00", &Self::JoinDate),
      Bind::get("data_04/label_num_00", &Self::labelLevel2),
      Bind::get("data_04/label_num_02", &Self::labelCombatPower2),
      Bind::get("data_04/label_05", &Self::labelGuildName),
  };
  return all;
}

void UIGuildMemberList::InitListButton(const gdGuildDetail* of, const gdGuildPlayer& player, int panel) {
  using namespace GuildFacts;
  labelPlayerName->setText(player.player_name);
  UICameraHolder::Instance()->RequestIcon(iconAvatar, player);
  markerLeader->setActive(player.leader_role_type == EGuildLeaderRoleType::eLeader);
  markerSubLeader->setActive(player.leader_role_type == EGuildLeaderRoleType::eSubLeader);
  markerSelf->setActive(player.player_id == UIGuildViewBase::ownId());
  markerVanGuard->setActive(of && player.IsGuildVanGuard());

  for (const auto& label : {labelLevel1, labelLevel2})
    label->setText(Capped(player.avatar_info.lv, mostLevel));
  for (const auto& label : {labelCombatPower1, labelCombatPower2})
    label->setText(Capped(player.avatar_info.btl_power, mostPower));
  labelGuildPost->setText(PostName(of ? *of : gdUserData::Guild(), player.role_no));
  labelGuildName->setText(player.name.empty() ? gdTable::GetString(Text::GUILD_NotAffiliation) : player.name);
  showLastLogin(SinceLastLogin(player));
  labelAffiliationPeriod->setText(std::to_string(player.join_days));
  labelHopePlayer->setText(PositionText(player.hope_position));
  labelDesignationLeader->setText(PositionText(player.position));
  for (int i = 0; i < Panels; ++i) playerStatusType[i]->setActive(i == panel);

  const auto openCard = [player, guild = of ? std::optional(of->Guild) : std::nullopt] {
    UIGuildViewBase::OpenPlayerDetailDialog(guild ? &*guild : nullptr, player);
  };
  buttonPanel->SetCallback(openCard);
  buttonGeneralPurpose->SetCallback(openCard);
}

void UIGuildMemberList::showLastLogin(TimeSpan since) {
  const auto [count, unit] =
      since.totalDays() >= 1    ? std::pair(since.totalDays(), Text::GUILD_Member_LastLoginDay)
      : since.totalHours() >= 1 ? std::pair(since.totalHours(), Text::GUILD_Member_LastLoginHour)
                                : std::pair(since.totalMinutes(), Text::GUILD_Member_LastLoginMinite);
  labelLastLogin->setText(std::to_string(static_cast<int>(count)));
  labelLastLoginSignage->setText(gdTable::GetString(unit));
}

void UIGuildMemberList::InitGeneralPurposeButton(int caption, UICommonButton::OnTap tap) {
  labelbuttonName->setText(gdTable::GetString(caption));
  buttonGeneralPurpose->SetCallback(std::move(tap));
}

void UIGuildMemberList::SetDate(DateTime date, bool isOfInvitation) {
  labelRequestYear->setText(date.text("yyyy"));
  labelRequestMonth->setText(date.text("MM"));
  labelRequestDate->setText(date.text("dd"));
  InviteDate->setActive(isOfInvitation);
  JoinDate->setActive(!isOfInvitation);
}
