#pragma once
#include "assets/characters/AvatarLook.h"

class gdUserDataGuild;

// What the result of a guild battle shows:
//
//   const GvGResultInfo shown = GvGResultInfo::Of(gdUserData::Guild(), gdUserData::General().PlayerId);

struct GvGResultGuildMember {
  std::uint32_t Power = 0;
  AvatarLook Icon;
  std::uint64_t PlayerId = 0;
  std::string PlayerName;
  bool IsPrivate = false;
};

struct GvGResultGuildInfo {
  std::uint32_t Score = 0;         // the damage that it has dealt
  std::uint32_t WarPotential = 0;  // the gauge with which it began
  std::string Name;
  std::uint32_t Damage = 0;  // that it has taken
  std::vector<GvGResultGuildMember> Member;
  bool Ally = false;
  bool FirstCmd = false;  // the scores are equal, and it gave the first command
};

struct GvGResultInfo {
  enum ResultModeEnum {
    RME_Normal,
    RME_Aggregate,
    RME_Preparation,
    RME_NoContest
  } ResultMode = RME_Preparation;
  enum GuildResultEnum { GRE_Win, GRE_Lose, GRE_NoContest } GuildResult = GRE_Win;
  GvGResultGuildInfo Ally, Enemy;
  std::uint32_t GuildPoint = 0, GuildCoin = 0, CardTicket = 0;
  bool CpuEnemy = false;
  bool NotHeld = false;  // which the player is told over the preparation form

  static GvGResultInfo Of(const gdUserDataGuild& guild, std::uint64_t player_id);
};
