/*
 * Answers the requests by which a player founds, views, edits, staffs and leaves a guild, and adds
 * guild news to two replies of the home screen. An answer finds its guild with ownGuild() or
 * knownGuild(), checks what was sent with require(), and changes the stored Guild in place.
 * Joining and leaving go through moveMember(), and the records in the replies are built by the
 * functions of GuildReplies. Notices gather in the stored GuildMail: BaseInterval counts them and
 * GuildHome hands them out.
 */
#include <set>

#include "protocol/Guild.h"
#include "protocol/Home.h"
#include "protocol/Session.h"
#include "server/guild/GuildBoard.h"
#include "server/guild/GuildRecruiting.h"
#include "server/guild/GuildReplies.h"
#include "server/guild/TownLife.h"
#include "server/guild/Townspeople.h"

// A guild from its founding on, and what its members are in it. GuildRights.cpp has let the player in.
namespace server {
namespace {

using namespace eStatusCodeTable;

// Shared by founding and editing. The ranges and then the name are checked before the first field
// is written, so a refusal leaves the settings as they were.
void takeGuildSettings(const Call& call, Guild& guild, const auto& sent) {
  constexpr std::size_t longestName = 12;
  require(sent.auto_auth_flg <= EGuildAutoAuthFlg::eAuto && sent.time_grp < ETimeGrp::MAX &&
          sent.policy < EGuildPolicy::MAX);
  guild.name = cleanText(call, sent.name, Blank::Refused, longestName, SC_ContainedNgwordGuildName);
  guild.auto_auth_flg = sent.auto_auth_flg;
  guild.time_grp = sent.time_grp;
  guild.policy = sent.policy;
}

// Another one than the player.
Guild::Member& fellowMember(const Call& call, Guild& guild, std::uint64_t player_id) {
  // Membership is asked first: an outsider's id gives "not found", and the player's own id, which
  // is among the members, gives "forbidden".
  Guild::Member* member = find(guild.members, player_id);
  require(member, SC_NotFoundGuildPlayer);
  require(player_id != call.player.player_id, SC_ForbiddenGuildOperation);
  return *member;
}

void requireGuildPosition(std::uint8_t position) {
  require(position == EGuildPosition::eForward || position == EGuildPosition::eRear);
}

}  // namespace

// Catching up comes before the reply is filled, so the guild and the notice count added below are
// up to date.
BEFORE(Player) { catchUp(call); }
BEFORE(BaseInterval) { catchUp(call); }

ALSO(Player) {
  const Guild* guild = guildOf(call, call.player.player_id);
  body.mg_gvg_guild = guild ? recordOf(call, *guild) : bsNetResCommonGuild();
}

ALSO(BaseInterval) {
  const auto& mail = call.store.get<GuildMail>(call.player.player_id);
  body.gvg_notice_count = static_cast<std::uint16_t>(mail.personal.size() + mail.of_guild.size());
}

// The device takes the reply only when none of its members is missing.
ANSWER(GuildHome) {
  const std::uint64_t id = call.player.player_id;
  body.mg_gvg_guild.emplace();
  body.mg_gvg_guild_player.emplace();
  body.mg_gvg_bbs_log.emplace();
  body.mg_gvg_guild_role.emplace();
  if (const Guild* guild = guildOf(call, id)) {
    body.mg_gvg_guild = recordOf(call, *guild);
    body.mg_gvg_guild_player = membersOf(call, *guild);
    body.mg_gvg_bbs_log = boardOf(call, *guild);
    body.mg_gvg_guild_role = guildPosts();
  }
  const Guild* asked = guildAskedBy(call, id);
  // 0 tells the device that no request is waiting.
  body.u_gvg_guild_request = {asked ? asked->guild_id : 0};

  auto& mail = call.store.get<GuildMail>(id);
  // The exchange leaves the stored list empty, so a notice is handed out once and the count in
  // BaseInterval starts again from 0.
  const auto send = [](auto& waiting, auto& to) {
    for (const auto& n : std::exchange(waiting, {})) to.push_back({n.notice_no, n.notice_type, n.name});
  };
  send(mail.personal, body.u_gvg_notice.emplace());
  send(mail.of_guild, body.mg_gvg_notice_guild.emplace());
}

ANSWER(GuildDetail) {
  const Guild& guild = knownGuild(call, sent.guild_id);
  body.mg_gvg_guild = recordOf(call, guild);
  body.mg_gvg_guild_player = membersOf(call, guild);
  body.mg_gvg_guild_role = guildPosts();
}

ANSWER(GuildAvatarDetail) { body = avatarDetailOf(playerOf(call, sent.target_player_id)); }

ANSWER(GuildCreate) {
  body.guild_id = call.store.newId();
  Guild& guild = call.store.get<Guild>(body.guild_id);
  guild.guild_id = body.guild_id;
  guild.in_date = call.now;
  takeGuildSettings(call, guild, sent);
  moveMember(call, call.player.player_id, &guild);
  plan(call, Deed::AskNewGuild, guild.guild_id);
}

// The new auto_auth_flg is in force before the waiting are looked at, and they are tried in the
// order they asked. The loop runs over a copy, as letting someone in changes guild.requests. The
// members are read last, so the reply includes whoever has just come in.
ANSWER(GuildEdit) {
  constexpr std::size_t longestComment = 60;
  Guild& guild = ownGuild(call);
  takeGuildSettings(call, guild, sent);
  guild.comment = cleanText(call, sent.comment, Blank::Allowed, longestComment, SC_ContainedNgwordComment);
  // Who can't come in, since either guild fights or this one is full, goes on waiting.
  if (guild.auto_auth_flg)
    for (const Guild::Waiting& one : std::vector(guild.requests))
      statusOfAttempt([&] { acceptRequest(call, guild, one.player_id); });
  body.mg_gvg_guild_player = membersOf(call, guild);
}

ANSWER(GuildExit) {
  require(!ownGuild(call).isCorps(), SC_ForbiddenGuildOperation);
  moveMember(call, call.player.player_id, nullptr);
}

// Neither the leader nor the player who asks can be removed, so the guild still has members when
// its name is read for the notice.
ANSWER(GuildRemove) {
  Guild& guild = ownGuild(call);
  require(!fellowMember(call, guild, sent.target_player_id).isLeader(), SC_ForbiddenGuildOperation);
  moveMember(call, sent.target_player_id, nullptr);
  notify(call, sent.target_player_id, EGuildPlayerNotice::eExpulsion, guild.name);
}

ANSWER(GuildAdmin) {
  using Rank = EGuildLeaderRoleType;
  require(sent.leader_role_type == Rank::eLeader || sent.leader_role_type == Rank::eSubLeader);
  Guild& guild = ownGuild(call);
  appoint(call, guild, fellowMember(call, guild, sent.target_player_id), sent.leader_role_type);
}

// role_no 0 takes a post away and may occur as often as needed, but a real post only once in a
// list: 3 for two players is refused.
ANSWER(GuildRole) {
  Guild& guild = ownGuild(call);
  std::set<std::uint64_t> given;
  for (const auto& [player_id, role_no] : sent.role_list) {
    require(role_no <= Guild::posts && (role_no == 0 || given.insert(role_no).second));
    Guild::Member* member = find(guild.members, player_id);
    // Someone who has left in the meantime is passed over, and the former holder keeps the post.
    if (!member) continue;
    // A post has one holder. It is cleared before it is given, or the new holder would lose it
    // again. If A has 1 and B has 2, the list A to 2, B to 1 swaps them.
    for (Guild::Member& former : guild.members)
      if (former.role_no == role_no) former.role_no = 0;
    member->role_no = role_no;
  }
}

ANSWER(GuildPosition) {
  Guild& guild = ownGuild(call);
  for (const auto& [player_id, position] : sent.position_list) {
    requireGuildPosition(position);
    if (Guild::Member* member = find(guild.members, player_id)) member->position = position;
  }
  // Counted once after the whole list, so that two members can change places in either order even
  // when the front is full.
  require(guild.inFront() <= Guild::mostInFront, SC_479);
}

ANSWER(GuildHopePosition) {
  requireGuildPosition(sent.hope_position);
  // ownGuild() is the guild this player belongs to, so the member is there to be found.
  find(ownGuild(call).members, call.player.player_id)->hope_position = sent.hope_position;
}

}  // namespace server
