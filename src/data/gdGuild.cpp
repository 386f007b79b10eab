/*
 * Answers questions about a guild from the records the server sent, and picks the texts in which
 * its settings read. A gdGuildDetail is filled through Set, which also sorts the members; the
 * searches by role then walk that list and return the first match, so the order decides who is
 * found. The class row is looked up in its table on each call, and a guild without a row counts as
 * having no class.
 */
#include "data/gdGuild.h"

#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eStringTable.h"

using Ids = Table::eStringTable;

const Table::M_GVGClassRow* gdGuild::Class() const {
  return gdTable::Instance()->GVGClass.Item(gvg_class_id);
}

// One is added so that 0 stays free for a missing row: class_id 0 gives 1, class_id 5 gives 6.
int gdGuild::GetGvgClassID() const {
  const auto* row = Class();
  return row ? row->class_id + 1 : 0;
}

bool gdGuild::IsEclecticCorps() const {
  const auto* row = Class();
  return row && row->class_id == Table::eM_GVGClassType::eClass_0;
}

const gdGuildPlayer* gdGuildDetail::GetPlayer(std::uint64_t player_id) const {
  return lookUp(Players, player_id, "プレイヤーID不正");
}
const gdGuildRole* gdGuildDetail::GetRole(std::uint64_t role_no) const {
  return lookUp(Roles, role_no, "役職No不正");
}

// Should several members hold the role, the one that stands first in the list is returned.
const gdGuildPlayer* gdGuildDetail::GetPlayerByRoleNo(std::uint64_t role_no) const {
  for (const gdGuildPlayer& player : Players)
    if (player.role_no == role_no) return &player;
  return nullptr;
}

const gdGuildPlayer* gdGuildDetail::firstOf(std::uint8_t leader_role_type) const {
  for (const gdGuildPlayer& player : Players)
    if (player.leader_role_type == leader_role_type) return &player;
  return nullptr;
}

bool gdGuildDetail::is(std::uint64_t player_id, std::uint8_t leader_role_type) const {
  const gdGuildPlayer* player = GetPlayer(player_id);
  return player && player->leader_role_type == leader_role_type;
}

std::vector<std::uint64_t> gdGuildDetail::PlayerIdList() const {
  std::vector<std::uint64_t> ids;
  for (const gdGuildPlayer& player : Players) ids.push_back(player.player_id);
  return ids;
}

void gdGuildDetail::Set(const bsNetResCommonGuild& guild,
                        const OptionalList<bsNetResCommonGuildPlayer>& players,
                        const OptionalList<bsNetResCommonGuildRole>& roles) {
  Guild = {guild};
  refill(Players, players, "player_id");
  Players.sort([](const gdGuildPlayer& a, const gdGuildPlayer& b) {
    // The join_days are swapped between the two sides, which makes the second key descending. With
    // equal roles and 30 days for a against 10 for b, 10 < 30 holds and a comes first.
    return std::pair(a.leader_role_type, b.join_days) < std::pair(b.leader_role_type, a.join_days);
  });
  refill(Roles, roles, "role_no");
}

const std::string& gdGuildDetail::GetStringIDGuildApproval(int auto_auth_flg) const {
  // The corps is masked before the setting is looked at, so its value never shows.
  if (IsEclecticCorps()) return gdTable::GetString(Ids::GUILD_Status_Mask);
  switch (auto_auth_flg) {
    case EGuildAutoAuthFlg::eNone:
      return gdTable::GetString(Ids::GUILD_Option_GuildApproval2);
    case EGuildAutoAuthFlg::eAuto:
      return gdTable::GetString(Ids::GUILD_Option_GuildApproval1);
    case EGuildAutoAuthFlg::eAll:
      return gdTable::GetString(Ids::GUILD_Option_Unspecified);
    default:
      return gdTable::GetString(0);
  }
}

const std::string& gdGuildDetail::GetStringIDGuildPlayStyle(int policy) const {
  if (IsEclecticCorps()) return gdTable::GetString(Ids::GUILD_Status_Mask);
  switch (policy) {
    case EGuildPolicy::eNone:
      return gdTable::GetString(Ids::GUILD_Option_Unspecified);
    case EGuildPolicy::eEveryDay:
      return gdTable::GetString(Ids::GUILD_Option_GuildPolicy2);
    case EGuildPolicy::eHeavy:
      return gdTable::GetString(Ids::GUILD_Option_GuildPolicy3);
    default:
      // A policy not listed above reads as GuildPolicy1, whereas an unlisted approval flag gets
      // text 0.
      return gdTable::GetString(Ids::GUILD_Option_GuildPolicy1);
  }
}

// Static, as it needs no guild; it therefore has no mask for the corps.
const std::string& gdGuildDetail::GetStringIDGuildTimeZone(int time_grp) {
  switch (time_grp) {
    case ETimeGrp::eNone:
      return gdTable::GetString(Ids::GUILD_Option_Unspecified);
    case ETimeGrp::eGroup2:
      return gdTable::GetString(Ids::GUILD_Option_GuildTimeZone2);
    case ETimeGrp::eGroup3:
      return gdTable::GetString(Ids::GUILD_Option_GuildTimeZone3);
    default:
      return gdTable::GetString(Ids::GUILD_Option_GuildTimeZone1);
  }
}
