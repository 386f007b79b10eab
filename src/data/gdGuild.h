#pragma once
#include "entities/gdRecords.h"
#include "entities/gdValues.h"
#include "protocol/common/GuildRecords.h"
#include "tables/rows/M_GVGClass.h"

using gdAvatarIcon = bsNetResCommonAvatarIcon;
using gdGuildRankingInfo = bsNetResCommonRankingInfo;
using gdGuildClassRankingInfo = bsNetResCommonClassRankingInfo;
struct gdGuildRole : bsNetResCommonGuildRole {};
struct gdGuildBBSLog : bsNetResCommonGuildBBSLog {};

struct gdGuild : bsNetResCommonGuild {
  const Table::M_GVGClassRow* Class() const;
  int GetGvgClassID() const;     // 1 to 6, 0 without a class
  bool IsEclecticCorps() const;  // the corps of those without a guild
  bool IsApprovalSystem() const { return !auto_auth_flg; }
};

// A guild that has invited the player.
struct gdGuildTheInvitation : gdGuild {
  DateTime in_date;
};

// A member of a guild, or a player that was searched for. How its avatar looks stands in `avatar_info`.
struct gdGuildPlayer : bsNetResCommonGuildPlayer {
  bool IsGuildVanGuard() const { return position == EGuildPosition::eForward; }
  bool IsGuildRearGuard() const { return position == EGuildPosition::eRear; }
};

// Somebody who was invited, or who asks to join.
struct gdGuildInvitation : gdGuildPlayer {
  DateTime in_date;
};

// A guild with its members and posts. The members stand by rank, then by how long they have been there.
struct gdGuildDetail {
  gdGuild Guild;
  gdRecords<gdGuildPlayer, &gdGuildPlayer::player_id> Players;
  gdRecords<gdGuildRole, &gdGuildRole::role_no> Roles;

  const gdGuildPlayer* GetPlayer(std::uint64_t player_id) const;
  const gdGuildPlayer* GetLeader() const { return firstOf(EGuildLeaderRoleType::eLeader); }
  const gdGuildPlayer* GetSubLeader() const { return firstOf(EGuildLeaderRoleType::eSubLeader); }
  const gdGuildPlayer* GetPlayerByRoleNo(std::uint64_t role_no) const;
  const gdGuildRole* GetRole(std::uint64_t role_no) const;
  std::vector<std::uint64_t> PlayerIdList() const;
  bool IsGuildMember(std::uint64_t player_id) const { return GetPlayer(player_id); }
  bool IsGuildLeader(std::uint64_t player_id) const { return is(player_id, EGuildLeaderRoleType::eLeader); }
  bool IsGuildSubLeader(std::uint64_t player_id) const {
    return is(player_id, EGuildLeaderRoleType::eSubLeader);
  }
  bool IsEclecticCorps() const { return Guild.IsEclecticCorps(); }

  // How the guild's settings read.
  const std::string& GetStringIDGuildApproval(int auto_auth_flg) const;
  const std::string& GetStringIDGuildPlayStyle(int policy) const;
  static const std::string& GetStringIDGuildTimeZone(int time_grp);

  void Set(const bsNetResCommonGuild& guild, const OptionalList<bsNetResCommonGuildPlayer>& players,
           const OptionalList<bsNetResCommonGuildRole>& roles);

 private:
  const gdGuildPlayer* firstOf(std::uint8_t leader_role_type) const;
  bool is(std::uint64_t player_id, std::uint8_t leader_role_type) const;
};
