/*
 * Carries the outcome of guild requests into the guild data behind guild(). The handlers see both
 * what was sent and what came back, and where a reply doesn't repeat the new state they take it
 * from the request. Several of them compare the guild id sent with the own one first, so that an
 * action on another guild leaves the own lists alone. Search results are cleared by a new search
 * but not by the paging replies that follow it. In many places an absent list means no change,
 * while an empty one means that there is nothing.
 */
#include "data/Received.h"
#include "data/gdHome.h"
#include "data/gdSpCard.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserDataLocal.h"
#include "data/gdUserGeneral.h"
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"

namespace {

gdUserDataGuild& guild() { return gdUserData::Guild(); }
bool isOwn(std::uint64_t guild_id) { return guild_id == guild().GuildId(); }

}  // namespace

// ---- the own guild

RECEIVED(GuildCreate, UpdateGuildCreate) {
  // Only the id is taken from the reply; the name and settings are those the player asked for.
  // Fields not set here keep the defaults of the record, and any auto_auth_flg other than 0 is
  // stored as true.
  bsNetResCommonGuild made;
  made.guild_id = reply.body.guild_id;
  made.name = sent.name;
  made.auto_auth_flg = sent.auto_auth_flg != 0;
  made.time_grp = sent.time_grp;
  made.policy = sent.policy;
  guild().SetGuild(made);
}
RECEIVED(GuildEdit, UpdateGuildEdit) { guild().UpdateEdit(sent, reply.body.mg_gvg_guild_player); }
RECEIVED(GuildExit, UpdateGuildExit) { guild().SetNonPosition(); }

// Its screens go on without a guild.
static std::string read(std::string_view text, GuildHomeResultProtocol& reply) {
  const std::string reason = receiving::read(text, reply);
  // On a failure the fields are made present but empty, since an absent one could pass for "no
  // change" and leave the data of a former guild standing. The reason is still returned, so the
  // caller learns of the failure all the same.
  if (!reason.empty()) {
    auto& body = reply.body;
    body.mg_gvg_guild_player.emplace();
    body.mg_gvg_bbs_log.emplace();
    body.u_gvg_notice.emplace();
    body.mg_gvg_notice_guild.emplace();
    body.mg_gvg_guild_role.emplace();
    body.u_gvg_guild_request.emplace();
  }
  return reason;
}
RECEIVED(GuildHome, UpdateGuildHome) {
  guild().SetHome(reply);
  // This has to follow SetHome, so that the notices are tested with the reply already taken in.
  // When both lists are empty, nothing is saved.
  if (!guild().Notice.empty() || !guild().NoticeGuild.empty()) gdUserData::Local().SaveNotices(guild());
  gdUserData::Home().GVGNoticeCount = 0;  // the server tells each notice only once
}

RECEIVED(GuildAdmin, UpdateGuildAdmin) {
  if (isOwn(sent.guild_id)) guild().Appoint(sent.target_player_id, sent.leader_role_type);
}
RECEIVED(GuildRole, UpdateGuildRole) {
  // The values come from the request, one player after another; if a player stands in the list
  // twice, the later entry holds.
  for (const auto& role : sent.role_list)
    guild().EditPlayer(sent.guild_id, role.player_id, [&](gdGuildPlayer& p) { p.role_no = role.role_no; });
}
RECEIVED(GuildPosition, UpdateGuildPosition) {
  for (const auto& place : sent.position_list)
    guild().EditPlayer(sent.guild_id, place.player_id,
                       [&](gdGuildPlayer& p) { p.position = place.position; });
}
RECEIVED(GuildHopePosition, UpdateGuildHopePosition) {
  // The request names no player, because one can only state this wish for oneself; the id is
  // therefore the player's own.
  guild().EditPlayer(sent.guild_id, gdUserData::General().PlayerId,
                     [&](gdGuildPlayer& p) { p.hope_position = sent.hope_position; });
}
RECEIVED(GuildRemove, UpdateGuildRemove) {
  if (isOwn(sent.guild_id)) guild().RemoveGuildPlayer(sent.target_player_id);
}

// ---- others

RECEIVED(GuildDetail, UpdateGuildDetail) { guild().AddCachedGuildDetail(sent.guild_id, reply); }
RECEIVED(GuildAvatarDetail, UpdateGuildAvatarDetail) {
  guild().AddCachedAvatarDetail(sent.target_player_id, reply);
}

RECEIVED(GuildSearch, UpdateGuildSearch) {
  // Without this the hits of the former search would mix with the new ones. The ids are
  // overwritten in either case, and an absent list empties them.
  guild().SearchGuild.clear();
  update(guild().SearchGuild, reply.body.mg_gvg_guild);
  guild().SearchGuildIds = reply.body.guild_id_list.value_or(std::vector<std::uint64_t>());
}
// Adds to the same store without clearing it, and leaves SearchGuildIds as the search set it.
RECEIVED(GuildPaging, UpdateGuildPaging) { update(guild().SearchGuild, reply.body.mg_gvg_guild); }
RECEIVED(GuildSearchPlayer, UpdateGuildSearchPlayer) {
  guild().SearchPlayer.clear();
  guild().SearchPlayerIds.clear();
  // Without a list of players the ids stay empty too, even if the reply has some, so that no id is
  // listed for a search that brought no records.
  if (!reply.body.mg_gvg_guild_player) return;
  update(guild().SearchPlayer, reply.body.mg_gvg_guild_player);
  guild().SearchPlayerIds = reply.body.player_id_list.value_or(std::vector<std::uint64_t>());
}
RECEIVED(GuildPagingPlayer, UpdateGuildPagingPlayer) {
  update(guild().SearchPlayer, reply.body.mg_gvg_guild_player);
}
RECEIVED(GuildRanking, UpdateGuildRanking) {
  if (reply.body.ranking_list) guild().Ranking = *reply.body.ranking_list;
}

// ---- guild battles

RECEIVED(GuildAvatar, UpdateGuildAvatar) {
  // An avatar_no of 0 keeps the one in the battle party. The second step depends on the avatar
  // being found, not on this test.
  if (sent.avatar_no) guild().PartyGvG.avatar_no = sent.avatar_no;
  if (const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(sent.avatar_no)) guild().UpdateAvatar(*avatar);
}
RECEIVED(GuildSpcard, UpdateGuildSpcard) {
  guild().PartyGvG.spcard_id = sent.spcard_id;
  update(gdUserData::SpCard().SpCards, reply.body.u_spcard);
}

namespace {

// A template, because the start and the result of a battle are different types that share these
// fields. A reply without a guild puts a default one in place, so the former opponent's guild
// doesn't linger.
void setOpponent(auto& battle, const auto& body) {
  battle.cpu_flag = body.cpu_flag;
  battle.MatchGuild = {body.mg_gvg_guild.value_or(bsNetResCommonGuild())};
  refill(battle.MatchPlayers, body.mg_gvg_guild_player, "player_id");
}

}  // namespace

RECEIVED(GuildBtlStart, UpdateGuildBtlStart) {
  guild().BtlStart.result_code = reply.body.result_code;
  setOpponent(guild().BtlStart, reply.body);
}
RECEIVED(GuildBtl, UpdateGuildBtlResult) {
  gdGuildBtlResult& result = guild().BtlResult;
  result.status = reply.body.status;
  result.result_status = reply.body.result_status;
  result.btl_result = reply.body.btl_result;
  setOpponent(result, reply.body);
  gdUserData::Home().IsBoxChangedFlag = true;  // the rewards are there, and this reply has no hash of the box
}
RECEIVED(GuildBtlExit, UpdateGuildBtlExit) {
  gdUserData::General().UpdateStatus(reply.body.u_status);
  // A reply without the party keeps the present one.
  if (reply.body.u_party_gvg) guild().PartyGvG = {*reply.body.u_party_gvg};
  update(gdUserData::SpCard().SpCards, reply.body.u_spcard);
}
RECEIVED(GuildBtlLog, UpdateGuildBtlLog) {
  guild().BtlLogTotalTurn = reply.body.total_turn;
  guild().BtlLogTeam0GuildId = reply.body.team0_guild_id;
  guild().BtlLogTeam1GuildId = reply.body.team1_guild_id;
  // The turn count and the team ids above are stored even when no log came.
  if (!reply.body.mg_gvg_btl_log) return;
  // Entries go by their turn number and nothing is cleared here: a turn 3 that is sent again
  // replaces the log of turn 3 and leaves the others.
  for (const auto& turn : *reply.body.mg_gvg_btl_log) guild().BtlLog[turn.turn] = turn.log;
}

// ---- invitations and requests to join

namespace {

// An id that isn't in the list changes nothing.
void erasePlayer(std::vector<gdGuildInvitation>& list, std::uint64_t player_id) {
  std::erase_if(list, [&](const gdGuildInvitation& i) { return i.player_id == player_id; });
}
void eraseGuild(std::uint64_t guild_id) {
  std::erase_if(guild().TheInvitation, [&](auto& i) { return i.guild_id == guild_id; });
}

// Players or guilds, each with the date since when it waits. A reply without the list changes nothing.
template <class Waiting, class Record>
void refillWaiting(std::vector<Waiting>& list, const OptionalList<Record>& records) {
  if (!records) return;
  list.clear();
  // The inner braces build the gdGuildPlayer or gdGuild part, and the second value fills in_date.
  // This relies on in_date being the first member that the waiting types declare themselves.
  for (const Record& record : *records) list.push_back({{record}, record.in_date});
}

}  // namespace

RECEIVED(GuildInvite, UpdateGuildInvite) {
  // An invitation makes a member only if the status says accepted; with any other status the
  // roster stays as it is.
  if (isOwn(sent.guild_id) && reply.body.status == reply.StatusAccept)
    guild().AddGuildPlayer(reply.body.mg_gvg_guild_player);
}
RECEIVED(GuildInviteCancel, UpdateGuildInviteCancel) {
  if (isOwn(sent.guild_id)) erasePlayer(guild().Invitation, sent.target_player_id);
}
// Only the invitation of this guild goes. Those of other guilds stay, and the own guild isn't set
// here.
RECEIVED(GuildInviteAccept, UpdateGuildInviteAccept) { eraseGuild(sent.guild_id); }
RECEIVED(GuildInviteDeny, UpdateGuildInviteDeny) { eraseGuild(sent.guild_id); }

RECEIVED(GuildInvitelist, UpdateGuildInvitelist) {
  refillWaiting(guild().Invitation, reply.body.mg_gvg_guild_invitation);
}
RECEIVED(GuildTheInvitelist, UpdateGuildTheInvitelist) {
  refillWaiting(guild().TheInvitation, reply.body.u_gvg_guild_the_invitation);
}
RECEIVED(GuildRequestlist, UpdateGuildRequestlist) {
  refillWaiting(guild().Request, reply.body.mg_gvg_guild_the_request);
}
RECEIVED(GuildRequest, UpdateGuildRequest) {
  if (reply.body.u_gvg_guild_request) guild().UserRequest = reply.body.u_gvg_guild_request->guild_id;
}
RECEIVED(GuildRequestCancel, UpdateGuildRequestCancel) {}
RECEIVED(GuildRequestAccept, UpdateGuildRequestAccept) {
  if (!isOwn(sent.guild_id)) return;
  // The player moves from the waiting list to the roster; both steps are needed, or the same
  // player would stand in both or in neither.
  erasePlayer(guild().Request, sent.target_player_id);
  guild().AddGuildPlayer(reply.body.mg_gvg_guild_player);
}
RECEIVED(GuildRequestDeny, UpdateGuildRequestDeny) {
  if (isOwn(sent.guild_id)) erasePlayer(guild().Request, sent.target_player_id);
}

// ---- the board

RECEIVED(GuildBBS, UpdateGuildBBS) {
  // Returning before the date is set keeps BBSLatestUpdate in step with the posts that are held.
  if (!reply.body.mg_gvg_bbs_log) return;
  guild().BBSLatestUpdate = reply.body.latest_up_date;
  refill(guild().BBSLogs, reply.body.mg_gvg_bbs_log, "posting_no");
}

static void updateBoard(const GuildBBSPostResultProtocol::BODY& body) {
  // Posting and deleting both answer with a difference to the board, which is applied only when
  // both of its halves are there.
  if (!body.mg_gvg_bbs_log || !body.delete_list) return;
  guild().BBSLatestUpdate = body.latest_up_date;
  // Deletions go first, so a posting_no that stands in both lists is on the board in the end.
  for (const auto& gone : *body.delete_list) guild().BBSLogs.erase(gone.posting_no);
  add(guild().BBSLogs, body.mg_gvg_bbs_log, "posting_no");
}
RECEIVED(GuildBBSPost, UpdateGuildBBSPost) { updateBoard(reply.body); }
RECEIVED(GuildBBSDelete, UpdateGuildBBSDelete) { updateBoard(reply.body); }
