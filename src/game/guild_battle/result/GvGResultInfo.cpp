/*
 * Builds what the result screen shows from the stored guild data. The status decides how much is
 * filled: a battle that wasn't held or has an unknown status gives hardly anything, a running one
 * has no scores, and a finished one has scores, rewards and a verdict. The last two also get names
 * and members.
 */
#include "game/guild_battle/result/GvGResultInfo.h"

#include "data/gdUserDataGuild.h"

namespace {

GvGResultGuildMember resultMemberOf(const gdGuildPlayer& player, bool isPrivate) {
  return {.Power = player.avatar_info.btl_power,
          .Icon = player,
          .PlayerId = player.player_id,
          .PlayerName = player.player_name,
          .IsPrivate = isPrivate};
}

}  // namespace

GvGResultInfo GvGResultInfo::Of(const gdUserDataGuild& guild, std::uint64_t player_id) {
  enum Status { Final = 1, Running = 2 };
  enum Outcome { WasNotHeld = 2, Lost = 5, LostAtTimeUp = 6, NoContest = 7 };
  const gdGuildBtlResult& state = guild.BtlResult;
  // Without a stored result its default stands in, so the code below needs no check.
  const bsNetResCommonBtlResult result = state.btl_result.value_or(bsNetResCommonBtlResult());

  GvGResultInfo info;
  GvGResultGuildInfo &ally = info.Ally, &enemy = info.Enemy;
  info.NotHeld = state.status == Final && state.result_status == WasNotHeld;
  if (info.NotHeld || (state.status != Final && state.status != Running)) return info;

  if (state.status == Running) {
    info.ResultMode = RME_Aggregate;
    ally.WarPotential = enemy.WarPotential = 1;
  } else {
    // What is left plus the damage taken gives the gauge at the start: 7000 left after 2000 taken
    // makes 9000.
    ally.WarPotential = result.gauge + result.target_damage;
    enemy.WarPotential = result.target_gauge + result.damage;
    info.GuildPoint = result.get_guild_pt;
    info.GuildCoin = result.mg_gvg_btl_result_score.rovar_coin;
    info.CardTicket = result.mg_gvg_btl_result_score.card_ticket;
    // A battle without contest keeps both scores at 0, though its points and rewards are filled.
    if (state.result_status == NoContest) {
      info.ResultMode = RME_NoContest, info.GuildResult = GRE_NoContest;
    } else {
      info.ResultMode = RME_Normal;
      // Of the statuses that get here, every other one counts as won.
      info.GuildResult =
          state.result_status == Lost || state.result_status == LostAtTimeUp ? GRE_Lose : GRE_Win;
      ally.Score = enemy.Damage = result.damage;
      enemy.Score = ally.Damage = result.target_damage;
    }
  }

  info.CpuEnemy = state.cpu_flag;
  ally.Ally = true;
  ally.Name = guild.Name(), enemy.Name = state.MatchGuild.name;
  // Scores left at 0 are equal too, so a side is also marked while the battle runs.
  if (ally.Score == enemy.Score) (result.first_cmd_flag ? ally : enemy).FirstCmd = true;
  // Guildmates are hidden only at ePrivate, opponents at anything but ePublic, and the player
  // never from themselves.
  for (const gdGuildPlayer& player : guild.Players)
    ally.Member.push_back(resultMemberOf(
        player, player.player_id != player_id && player.open_range == EAvatarOpenRange::ePrivate));
  for (const gdGuildPlayer& player : state.MatchPlayers)
    enemy.Member.push_back(resultMemberOf(player, player.open_range != EAvatarOpenRange::ePublic));
  return info;
}
