/*
 * Fills the row of one player, which can be filled again for another. InitListButton comes first:
 * it writes the facts of the panels apart from the date, shows the chosen panel and lets both
 * buttons open the card. SetDate then supplies the date panel, and InitGeneralPurposeButton may
 * give the small button another task. The callbacks carry copies, so the row doesn't depend on the
 * player passed in once it is filled.
 */
#include "game/guild/members/UIGuildMemberList.h"

#include "game/guild/GuildFacts.h"
#include "game/guild/UIGuildViewBase.h"
#include "ui/view/UICameraHolder.h"

namespace {
// The name moves up by 17 to make room for marks below it. The vanguard mark stands at -294, or
// 108 further right when a rank mark has that place.
constexpr Vec3 nameAlone{-324, 0}, nameAboveMarks{-324, 17}, firstMark{-294, -20}, markAfterRank{-186, -20};
}

UIGuildMemberList::UIGuildMemberList() {
  labelPlayerName.bind(this, "label_playername");
  iconAvatar.bind(this, "icon/ic");
  buttonPanel.bind(this, "");
  buttonGeneralPurpose.bind(this, "btn01_s");
  labelbuttonName.bind(this, "btn01_s/label_00");
  markerLeader.bind(this, "guildpost_leader");
  markerSubLeader.bind(this, "guildpost_sub");
  markerSelf.bind(this, "guildpost_you");
  markerVanGuard.bind(this, "guildpost_front");
  // The number in the path is the value of Panel, so Date (3) is data_03. Reordering the enum
  // without the objects would show the wrong facts.
  playerStatusType.bind(this, "subwin/data_{0:D2}");
  labelLevel1.bind(this, "subwin/data_00/label_num_00");
  labelCombatPower1.bind(this, "subwin/data_00/label_num_02");
  labelGuildPost.bind(this, "subwin/data_00/label_05");
  labelLastLogin.bind(this, "subwin/data_01/label_num_00");
  labelAffiliationPeriod.bind(this, "subwin/data_01/label_num_01");
  labelLastLoginSignage.bind(this, "subwin/data_01/label_02");
  labelHopePlayer.bind(this, "subwin/data_02/label_03");
  labelDesignationLeader.bind(this, "subwin/data_02/label_02");
  labelRequestYear.bind(this, "subwin/data_03/label_02");
  labelRequestMonth.bind(this, "subwin/data_03/label_03");
  labelRequestDate.bind(this, "subwin/data_03/label_05");
  InviteDate.bind(this, "subwin/data_03/label_a_00");
  JoinDate.bind(this, "subwin/data_03/label_b_00");
  labelLevel2.bind(this, "subwin/data_04/label_num_00");
  labelCombatPower2.bind(this, "subwin/data_04/label_num_02");
  labelGuildName.bind(this, "subwin/data_04/label_05");
}

void UIGuildMemberList::InitListButton(const gdGuildDetail* of, const gdGuildPlayer& player, int panel) {
  using namespace GuildFacts;
  labelPlayerName->setText(player.player_name);
  UICameraHolder::Instance()->RequestIcon(iconAvatar, player);
  markerLeader->setActive(player.leader_role_type == EGuildLeaderRoleType::eLeader);
  markerSubLeader->setActive(player.leader_role_type == EGuildLeaderRoleType::eSubLeader);
  markerSelf->setActive(player.player_id == UIGuildViewBase::ownId());
  markerVanGuard->setActive(of && player.IsGuildVanGuard());
  // Has to follow the setActive calls above, since it reads from the markers which of them are on.
  placeMarks();

  // Level and power stand on two panels, data_00 and data_04, so both copies get the same text.
  for (const auto& label : {labelLevel1, labelLevel2})
    label->setText(Capped(player.avatar_info.lv, mostLevel));
  for (const auto& label : {labelCombatPower1, labelCombatPower2})
    label->setText(Capped(player.avatar_info.btl_power, mostPower));
  // With no guild given, the post is looked up in the user's own guild.
  labelGuildPost->setText(PostName(of ? *of : gdUserData::Guild(), player.role_no));
  labelGuildName->setText(player.name.empty() ? gdTable::GetString(Text::GUILD_NotAffiliation) : player.name);
  showLastLogin(SinceLastLogin(player));
  labelAffiliationPeriod->setText(std::to_string(player.join_days));
  labelHopePlayer->setText(PositionText(player.hope_position));
  labelDesignationLeader->setText(PositionText(player.position));
  for (int i = 0; i < Panels; ++i) playerStatusType[i]->setActive(i == panel);

  // The tap comes after both references may have ended, hence the copies. The optional preserves
  // the difference between a guild and none, and is turned back into a pointer into the lambda's
  // own copy.
  const auto openCard = [player, guild = of ? std::optional(of->Guild) : std::nullopt] {
    UIGuildViewBase::OpenPlayerDetailDialog(guild ? &*guild : nullptr, player);
  };
  buttonPanel->SetCallback(openCard);
  buttonGeneralPurpose->SetCallback(openCard);
}

void UIGuildMemberList::placeMarks() {
  // The mark for the user himself isn't asked about: it moves neither the name nor the vanguard
  // mark.
  const bool hasRank = markerLeader->isActive() || markerSubLeader->isActive();
  markerVanGuard->setPosition(hasRank ? markAfterRank : firstMark);
  labelPlayerName->object()->setPosition(hasRank || markerVanGuard->isActive() ? nameAboveMarks : nameAlone);
}

void UIGuildMemberList::showLastLogin(TimeSpan since) {
  // Takes the largest unit of which at least one has passed; the cast below drops the fraction. 30
  // hours are 1.25 days and read as 1 day, 90 minutes read as 1 hour, and less than an hour is
  // given in minutes, down to 0.
  const auto [count, unit] =
      since.totalDays() >= 1    ? std::pair(since.totalDays(), Text::GUILD_Member_LastLoginDay)
      : since.totalHours() >= 1 ? std::pair(since.totalHours(), Text::GUILD_Member_LastLoginHour)
                                : std::pair(since.totalMinutes(), Text::GUILD_Member_LastLoginMinite);
  labelLastLogin->setText(std::to_string(static_cast<int>(count)));
  labelLastLoginSignage->setText(gdTable::GetString(unit));
}

void UIGuildMemberList::InitGeneralPurposeButton(int caption, UICommonButton::OnTap tap) {
  labelbuttonName->setText(gdTable::GetString(caption));
  // Replaces the tap set by InitListButton, so it must be called after it. buttonPanel still opens
  // the card.
  buttonGeneralPurpose->SetCallback(std::move(tap));
}

void UIGuildMemberList::SetDate(DateTime date, bool isOfInvitation) {
  labelRequestYear->setText(date.text("yyyy"));
  labelRequestMonth->setText(date.text("MM"));
  labelRequestDate->setText(date.text("dd"));
  // Both captions are set on each call, so that a row filled before doesn't keep the other one.
  InviteDate->setActive(isOfInvitation);
  JoinDate->setActive(!isOfInvitation);
}
