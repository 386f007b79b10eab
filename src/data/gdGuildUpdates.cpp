#include "data/gdHome.h"
#include "data/gdSpCard.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"

// ---- the own guild

void gdUserData::UpdateGuildCreate(const GuildCreateRequestBody& sent,
                                   const GuildCreateResultProtocol& reply) {
  bsNetResCommonGuild guild;
  guild.guild_id = reply.body.guild_id;
  guild.name = sent.name;
  guild.auto_auth_flg = sent.auto_auth_flg != 0;
  guild.time_grp = sent.time_grp;
  guild.policy = sent.policy;
  Guild().SetGuild(guild);
}
void gdUserData::UpdateGuildEdit(const GuildEditRequestBody& sent, const GuildEditResultProtocol& reply) {
  Guild().UpdateEdit(sent, reply.body.mg_gvg_guild_player);
}
void gdUserData::UpdateGuildExit() { Guild().SetNonPosition(); }
void gdUserData::UpdateGuildHome(const GuildHomeResultProtocol& reply) { Guild().SetHome(reply); }

void gdUserData::UpdateGuildAdmin(std::uint64_t guild_id, std::uint64_t target_player_id,
                                  std::uint8_t leader_role_type) {
  if (guild_id == Guild().GuildId()) Guild().Appoint(target_player_id, leader_role_type);
}
void gdUserData::UpdateGuildRole(const GuildRoleRequestBody& sent) {
  for (const auto& role : sent.role_list)
    Guild().EditPlayer(sent.guild_id, role.player_id, [&](gdGuildPlayer& p) { p.role_no = role.role_no; });
}
void gdUserData::UpdateGuildPosition(const GuildPositionRequestBody& sent) {
  for (const auto& place : sent.position_list)
    Guild().EditPlayer(sent.guild_id, place.player_id,
                       [&](gdGuildPlayer& p) { p.position = place.position; });
}
void gdUserData::UpdateGuildHopePosition(std::uint64_t guild_id, std::uint8_t hope_position) {
  Guild().EditPlayer(guild_id, General().PlayerId,
                     [&](gdGuildPlayer& p) { p.hope_position = hope_position; });
}
void gdUserData::UpdateGuildRemove(std::uint64_t guild_id, std::uint64_t target_player_id) {
  if (guild_id == Guild().GuildId()) Guild().RemoveGuildPlayer(target_player_id);
}

// ---- others

void gdUserData::UpdateGuildDetail(std::uint64_t guild_id, const GuildDetailResultProtocol& reply) {
  Guild().AddCachedGuildDetail(guild_id, reply);
}
void gdUserData::UpdateGuildAvatarDetail(std::uint64_t target_player_id,
                                         const GuildAvatarDetailResultProtocol& reply) {
  Guild().AddCachedAvatarDetail(target_player_id, reply);
}

void gdUserData::UpdateGuildSearch(const GuildSearchResultProtocol& reply) {
  Guild().SearchGuild.clear();
  update(Guild().SearchGuild, reply.body.mg_gvg_guild);
  Guild().SearchGuildIds = reply.body.guild_id_list.value_or(std::vector<std::uint64_t>());
}
void gdUserData::UpdateGuildPaging(const GuildPagingResultProtocol& reply) {
  update(Guild().SearchGuild, reply.body.mg_gvg_guild);
}
void gdUserData::UpdateGuildSearchPlayer(const GuildSearchPlayerResultProtocol& reply) {
  Guild().SearchPlayer.clear();
  Guild().SearchPlayerIds.clear();
  if (!reply.body.mg_gvg_guild_player) return;
  update(Guild().SearchPlayer, reply.body.mg_gvg_guild_player);
  Guild().SearchPlayerIds = reply.body.player_id_list.value_or(std::vector<std::uint64_t>());
}
void gdUserData::UpdateGuildPagingPlayer(const GuildPagingPlayerResultProtocol& reply) {
  update(Guild().SearchPlayer, reply.body.mg_gvg_guild_player);
}
void gdUserData::UpdateGuildRanking(const GuildRankingResultProtocol& reply) {
  if (reply.body.ranking_list) Guild().Ranking = *reply.body.ranking_list;
}

// ---- guild battles

void gdUserData::UpdateGuildAvatar(std::uint8_t avatar_no) {
  if (avatar_no) Guild().PartyGvG.avatar_no = avatar_no;
  if (const gdAvatar* avatar = Avatar().GetAvatar(avatar_no)) Guild().UpdateAvatar(*avatar);
}
void gdUserData::UpdateGuildSpcard(std::uint16_t spcard_id, const GuildSpcardResultProtocol& reply) {
  Guild().PartyGvG.spcard_id = spcard_id;
  update(SpCard().SpCards, reply.body.u_spcard);
}

namespace {

void setOpponent(auto& battle, const auto& body) {
  battle.cpu_flag = body.cpu_flag;
  battle.MatchGuild = {body.mg_gvg_guild.value_or(bsNetResCommonGuild())};
  refill(battle.MatchPlayers, body.mg_gvg_guild_player, "player_id");
}

}  // namespace

void gdUserData::UpdateGuildBtlStart(const GuildBtlStartResultProtocol& reply) {
  Guild().BtlStart.result_code = reply.body.result_code;
  setOpponent(Guild().BtlStart, reply.body);
}
void gdUserData::UpdateGuildBtlResult(const GuildBtlResultProtocol& reply) {
  gdGuildBtlResult& result = Guild().BtlResult;
  result.status = reply.body.status;
  result.result_status = reply.body.result_status;
  result.btl_result = reply.body.btl_result;
  setOpponent(result, reply.body);
  Home().IsBoxChangedFlag = true;  // the battle's rewards are there, and this reply has no hash of the box
}
void gdUserData::UpdateGuildBtlExit(const GuildBtlExitResultProtocol& reply) {
  General().UpdateStatus(reply.body.u_status);
  if (reply.body.u_party_gvg) Guild().PartyGvG = {*reply.body.u_party_gvg};
  update(SpCard().SpCards, reply.body.u_spcard);
}
void gdUserData::UpdateGuildBtlLog(const GuildBtlLogResultProtocol& reply) {
  gdUserDataGuild& guild = Guild();
  guild.BtlLogTotalTurn = reply.body.total_turn;
  guild.BtlLogTeam0GuildId = reply.body.team0_guild_id;
  guild.BtlLogTeam1GuildId = reply.body.team1_guild_id;
  if (!reply.body.mg_gvg_btl_log) return;
  for (const auto& turn : *reply.body.mg_gvg_btl_log) guild.BtlLog[turn.turn] = turn.log;
}

// ---- invitations and requests to join

namespace {

void erasePlayer(std::vector<gdGuildInvitation>& list, std::uint64_t player_id) {
  std::erase_if(list, [&](const gdGuildInvitation& i) { return i.player_id == player_id; });
}
void eraseGuild(std::uint64_t guild_id) {
  std::erase_if(gdUserData::Guild().TheInvitation, [&](auto& i) { return i.guild_id == guild_id; });
}

// Players or guilds, each with the date since when it waits. A reply without the list changes nothing.
template <class Waiting, class Record>
void refillWaiting(std::vector<Waiting>& list, const OptionalList<Record>& records) {
  if (!records) return;
  list.clear();
  for (const Record& record : *records) list.push_back({{record}, record.in_date});
}

}  // namespace

void gdUserData::UpdateGuildInvite(std::uint64_t guild_id, std::uint64_t,
                                   const GuildInviteResultProtocol& reply) {
  if (guild_id == Guild().GuildId() && reply.body.status == reply.StatusAccept)
    Guild().AddGuildPlayer(reply.body.mg_gvg_guild_player);
}
void gdUserData::UpdateGuildInviteCancel(std::uint64_t guild_id, std::uint64_t target_player_id) {
  if (guild_id == Guild().GuildId()) erasePlayer(Guild().Invitation, target_player_id);
}
void gdUserData::UpdateGuildInviteAccept(std::uint64_t guild_id) { eraseGuild(guild_id); }
void gdUserData::UpdateGuildInviteDeny(std::uint64_t guild_id) { eraseGuild(guild_id); }

void gdUserData::UpdateGuildInvitelist(const GuildInvitelistResultProtocol& reply) {
  refillWaiting(Guild().Invitation, reply.body.mg_gvg_guild_invitation);
}
void gdUserData::UpdateGuildTheInvitelist(const GuildTheInvitelistResultProtocol& reply) {
  refillWaiting(Guild().TheInvitation, reply.body.u_gvg_guild_the_invitation);
}
void gdUserData::UpdateGuildRequestlist(const GuildRequestlistResultProtocol& reply) {
  refillWaiting(Guild().Request, reply.body.mg_gvg_guild_the_request);
}
void gdUserData::UpdateGuildRequest(std::uint64_t, const GuildRequestResultProtocol& reply) {
  if (reply.body.u_gvg_guild_request) Guild().UserRequest = reply.body.u_gvg_guild_request->guild_id;
}
void gdUserData::UpdateGuildRequestAccept(std::uint64_t guild_id, std::uint64_t target_player_id,
                                          const GuildRequestAcceptResultProtocol& reply) {
  if (guild_id != Guild().GuildId()) return;
  erasePlayer(Guild().Request, target_player_id);
  Guild().AddGuildPlayer(reply.body.mg_gvg_guild_player);
}
void gdUserData::UpdateGuildRequestDeny(std::uint64_t guild_id, std::uint64_t target_player_id) {
  if (guild_id == Guild().GuildId()) erasePlayer(Guild().Request, target_player_id);
}

// ---- the board

void gdUserData::UpdateGuildBBS(const GuildBBSResultProtocol& reply) {
  if (!reply.body.mg_gvg_bbs_log) return;
  Guild().BBSLatestUpdate = reply.body.latest_up_date;
  refill(Guild().BBSLogs, reply.body.mg_gvg_bbs_log, "posting_no");
}

namespace {

void updateBoard(const GuildBBSPostResultProtocol::BODY& body) {
  if (!body.mg_gvg_bbs_log || !body.delete_list) return;
  gdUserData::Guild().BBSLatestUpdate = body.latest_up_date;
  for (const auto& gone : *body.delete_list) gdUserData::Guild().BBSLogs.erase(gone.posting_no);
  add(gdUserData::Guild().BBSLogs, body.mg_gvg_bbs_log, "posting_no");
}

}  // namespace

void gdUserData::UpdateGuildBBSPost(const GuildBBSPostResultProtocol& reply) { updateBoard(reply.body); }
void gdUserData::UpdateGuildBBSDelete(const GuildBBSDeleteResultProtocol& reply) { updateBoard(reply.body); }
