/*
 * Brings players and guilds together from both sides: a player asks, a guild invites, and
 * whichever comes second makes the player a member at once. Requests and invitations wait in lists
 * on the Guild, and askToJoin(), invite(), acceptRequest() and denyRequest() do the checks, the
 * changes and the notices for them. The answers below call these with ownGuild() or the guild
 * named by the device, then report the outcome. For townspeople a later deed is planned in place
 * of an answer by a device.
 */
#include "server/guild/GuildRecruiting.h"

#include "protocol/GuildInvitation.h"
#include "server/guild/GuildReplies.h"
#include "server/guild/TownLife.h"
#include "server/guild/Townspeople.h"

namespace server {
namespace {

using namespace eStatusCodeTable;

constexpr auto SC_AlreadyMember = SC_498;
// The 20 holds for requests and for invitations separately, each counted per guild; the 10 counts
// one player's invitations from all guilds.
constexpr std::size_t mostWaitingForAGuild = 20, mostInvitationsOfAPlayer = 10;

// The newest first.
std::vector<bsNetResCommonGuildInvitation> waitingRecords(const Call& call,
                                                          const std::vector<Guild::Waiting>& all) {
  std::vector<bsNetResCommonGuildInvitation> records;
  // New ones are added at the end, so reading backwards gives the newest first. Someone who can't
  // be found is left out here but still counts towards the limit.
  for (auto one = all.rbegin(); one != all.rend(); ++one)
    if (findPlayer(call, one->player_id))
      records.push_back({playerRecordOf(call, one->player_id), one->in_date});
  return records;
}

Guild& invitingGuild(const Call& call, std::uint64_t guild_id) {
  Guild& guild = knownGuild(call, guild_id);
  // Accepting and declining both come through here, so neither works without an invitation from
  // this very guild.
  require(find(guild.invitations, call.player.player_id), SC_NotFoundFromInvite);
  return guild;
}

}  // namespace

// The checks run from the guild itself to its room, and only someone who has to wait is held to
// the limit of waiting requests.
bool askToJoin(const Call& call, std::uint64_t player_id, Guild& guild) {
  require(!guild.isCorps(), SC_NotFoundGuild);
  require(!find(guild.members, player_id), SC_AlreadyMember);
  require(!find(guild.requests, player_id), SC_AlreadyRequested);
  require(guild.hasRoom(), SC_ExceedGuildCapacity);
  // An invited player needs no approval, as the guild has already said yes.
  if (guild.auto_auth_flg || find(guild.invitations, player_id)) {
    moveMember(call, player_id, &guild);
    return true;
  }
  require(guild.requests.size() < mostWaitingForAGuild, SC_ExceedRequestCount);

  // A player waits at one guild at a time. The old request ends only after all checks, so a
  // refusal here doesn't cost the player the place held elsewhere.
  endRequest(call, player_id);
  guild.requests.push_back({player_id, call.now});
  const std::string name = playerRecordOf(call, player_id).player_name;
  // Officers who play are told by mail. In a guild led by a townsperson the answer is planned
  // below instead, as no device will send one.
  for (const Guild::Member& member : guild.members)
    if (member.isOfficer() && !isTownsperson(member.player_id)) {
      auto& mail = call.store.get<GuildMail>(member.player_id);
      mail.add(mail.of_guild, EGuildGuildNotice::eJoinRequest, name, player_id);
    }
  if (isTownsperson(guild.leader()->player_id)) plan(call, Deed::AnswerRequest, guild.guild_id, player_id);
  return false;
}

// Mirrors askToJoin(): if the player has already asked, the invitation counts as approval.
void invite(const Call& call, Guild& guild, std::uint64_t player_id) {
  require(!playerOf(call, player_id).u_avatar.empty(), SC_NotFoundGuildPlayer);
  require(!find(guild.members, player_id), SC_AlreadyMember);
  require(!find(guild.invitations, player_id), SC_AlreadyInvited);
  require(guild.hasRoom(), SC_ExceedGuildCapacity);
  // Stands before the two limits, since someone who joins now takes up no invitation. With 10
  // invitations already, a player who has asked still gets in.
  if (find(guild.requests, player_id)) return acceptRequest(call, guild, player_id);
  require(guild.invitations.size() < mostWaitingForAGuild, SC_ExceedInviteCount);
  require(guildsInviting(call, player_id).size() < mostInvitationsOfAPlayer, SC_ExceedTargetInviteCount);

  guild.invitations.push_back({player_id, call.now});
  notify(call, player_id, EGuildPlayerNotice::eInvite, guild.name);
  if (isTownsperson(player_id)) plan(call, Deed::AnswerInvitation, guild.guild_id, player_id);
}

// Room isn't checked here; moveMember() refuses when the guild is full, and then no approval is
// sent.
void acceptRequest(const Call& call, Guild& guild, std::uint64_t player_id) {
  require(find(guild.requests, player_id), SC_NotFoundRequest);
  moveMember(call, player_id, &guild);
  notify(call, player_id, EGuildPlayerNotice::eJoinApproval, guild.name);
}

void denyRequest(const Call& call, Guild& guild, std::uint64_t player_id) {
  // endRequest() is told only the player, so this makes sure that the request it ends is one to
  // this guild.
  require(find(guild.requests, player_id), SC_NotFoundRequest);
  endRequest(call, player_id);
  notify(call, player_id, EGuildPlayerNotice::eJoinDenial, guild.name);
}

// ---- a player who looks for a guild

ANSWER(GuildRequest) {
  using Result = GuildRequestResultProtocol;
  const bool joined = askToJoin(call, call.player.player_id, knownGuild(call, sent.guild_id));
  body.status = joined ? Result::StatusAccept : Result::StatusRequest;
  // 0 once the player is in, as nothing waits any more; otherwise the guild just asked.
  body.u_gvg_guild_request = {joined ? 0 : sent.guild_id};
}

ANSWER(GuildRequestCancel) { require(endRequest(call, call.player.player_id), SC_NotFoundRequest); }

ANSWER(GuildTheInvitelist) {
  auto& list = body.u_gvg_guild_the_invitation.emplace();
  for (Guild* guild : guildsInviting(call, call.player.player_id))
    list.push_back({recordOf(call, *guild), find(guild->invitations, call.player.player_id)->in_date});
  // Newest first; invitations of the same date keep the order in which the guilds were found.
  std::ranges::stable_sort(list, std::greater(), &bsNetResCommonGuildTheInvitation::in_date);
}

ANSWER(GuildInviteAccept) { moveMember(call, call.player.player_id, &invitingGuild(call, sent.guild_id)); }

ANSWER(GuildInviteDeny) { remove(invitingGuild(call, sent.guild_id).invitations, call.player.player_id); }

// ---- a guild that looks for players

ANSWER(GuildInvite) {
  using Result = GuildInviteResultProtocol;
  Guild& guild = ownGuild(call);
  const std::uint64_t id = sent.target_player_id;
  invite(call, guild, id);
  // invite() doesn't say which way it went, so the member list is asked.
  const bool joined = find(guild.members, id);
  body.status = joined ? Result::StatusAccept : Result::StatusInvite;
  // Set even when nobody joined, so the device gets an empty list rather than none.
  body.mg_gvg_guild_player.emplace();
  if (joined) body.mg_gvg_guild_player->push_back(playerRecordOf(call, id));
}

ANSWER(GuildInviteCancel) {
  Guild& guild = ownGuild(call);
  require(find(guild.invitations, sent.target_player_id), SC_NotFoundToInvite);
  remove(guild.invitations, sent.target_player_id);
}

ANSWER(GuildInvitelist) { body.mg_gvg_guild_invitation = waitingRecords(call, ownGuild(call).invitations); }

ANSWER(GuildRequestlist) { body.mg_gvg_guild_the_request = waitingRecords(call, ownGuild(call).requests); }

ANSWER(GuildRequestAccept) {
  acceptRequest(call, ownGuild(call), sent.target_player_id);
  // Built after the acceptance, so the record shows the player as a member, with rank and
  // position.
  body.mg_gvg_guild_player = std::vector{playerRecordOf(call, sent.target_player_id)};
}

ANSWER(GuildRequestDeny) { denyRequest(call, ownGuild(call), sent.target_player_id); }

}  // namespace server
