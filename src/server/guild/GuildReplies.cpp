/*
 * Turns stored players and guilds into the records that devices are shown, and works out power,
 * ranking and outlook on the way. A guild's record draws on most of this: the leader's avatar
 * gives the emblem, the members' power is summed, and rankingOf() places the guild in its class,
 * from which predictionOf() tells whether it would rise or fall. Player records are filled in
 * steps, as far as the player has a guild and a place in it. Names are stripped of markup on
 * copies, so the stored ones stay as they are.
 */
#include "server/guild/GuildReplies.h"

#include "app/StringExtensions.h"
#include "server/guild/Townspeople.h"
#include "server/guild_battle/Terms.h"
#include "tables/rows/M_GVGClass.h"

namespace server {
namespace {

// What players have named themselves must not colour the screens of others.
void withoutMarkup(std::string& text) { text = StringExtensions::SanitizeBBCode(text, true); }

// Skips a number the player doesn't own and one already copied, so an item used in two places is
// listed once.
template <class T>
void copyOwned(const std::vector<T>& from, std::uint64_t no, std::vector<T>& to) {
  const auto at = std::ranges::find(from, no, number<T>);
  if (at != from.end() && !find(to, no)) to.push_back(*at);
}

// Counts by dayOf(), not in spans of 24 hours. A date ahead of the clock gives 0; as an unsigned
// number a negative difference would become huge.
std::uint32_t daysSince(const Call& call, DateTime date) {
  return static_cast<std::uint32_t>(std::max<std::int64_t>(0, dayOf(call.now) - dayOf(date)));
}

}  // namespace

GuildAvatarDetailResultProtocol::BODY avatarDetailOf(const Player& player) {
  using Avatar = bsNetResCommonAvatar;
  require(!player.u_avatar.empty(), eStatusCodeTable::SC_NotFoundGuildPlayer);
  auto chosen = std::ranges::find(player.u_avatar, player.u_party_gvg.avatar_no, &Avatar::avatar_no);
  // The avatar chosen for guild battles may no longer exist; then the one with the lowest number
  // stands in. The check above makes sure there is one.
  if (chosen == player.u_avatar.end())
    chosen = std::ranges::min_element(player.u_avatar, {}, &Avatar::avatar_no);
  return avatarDetailOf(player, *chosen, chosen->am_no_gvg);
}

GuildAvatarDetailResultProtocol::BODY avatarDetailOf(const Player& player, const bsNetResCommonAvatar& chosen,
                                                     std::uint8_t am_no) {
  using Avatar = bsNetResCommonAvatar;
  GuildAvatarDetailResultProtocol::BODY detail;
  Avatar& avatar = detail.u_avatar.emplace().emplace_back(chosen);
  withoutMarkup(avatar.name);
  // Both are set to the same number, so whichever the device reads, it matches the positions kept
  // below.
  avatar.am_no_single = avatar.am_no_gvg = am_no;
  std::erase_if(avatar.u_skillblock_position,
                [&](auto& position) { return position.am_no != avatar.am_no_gvg; });

  // From here each list depends on the one before: positions lead to blocks, and blocks to the
  // chips in their slots. Only positions of the shown am_no are left, so other blocks and their
  // chips stay out.
  auto& pieces = detail.u_equip.emplace();
  for (const auto* set : {&Avatar::equip, &Avatar::sub_equip, &Avatar::etc_equip})
    for (const Avatar::Piece place : *set)
      if (place) copyOwned(player.u_equip, avatar.*place, pieces);
  auto& blocks = detail.u_skill_block.emplace();
  for (const auto& position : avatar.u_skillblock_position)
    copyOwned(player.u_skill_block, position.skillblock_id, blocks);
  auto& chips = detail.u_inchip.emplace();
  for (auto& block : blocks) {
    withoutMarkup(block.name);
    withoutMarkup(block.name_kana);
    for (const auto slot : block.slot) copyOwned(player.u_inchip, block.*slot, chips);
  }
  return detail;
}

std::uint32_t powerOf(const Call& call, const Player& player) {
  return infoOf(call.tables, guildAvatarOf(player)).btl_power;
}

// A member whose record can't be read adds nothing, and the rest still count.
std::uint32_t powerOf(const Call& call, const Guild& guild) {
  std::uint32_t sum = 0;
  for (const Guild::Member& member : guild.members)
    if (const Player* player = findPlayer(call, member.player_id)) sum += powerOf(call, *player);
  return sum;
}

std::vector<Guild*> rankingOf(const Call& call, std::uint16_t gvg_class_id) {
  // Power is asked only between equal points, as all members have to be made for it.
  std::map<const Guild*, std::uint32_t> powers;
  // Sorting asks for the same guild many times, so its power is worked out once and kept for this
  // call.
  const auto power = [&](const Guild* guild) {
    return powers.contains(guild) ? powers[guild] : powers[guild] = powerOf(call, *guild);
  };
  std::vector<Guild*> guilds = allGuilds(call, gvg_class_id);
  // More points first, then more power. Guilds equal in both keep the order of allGuilds().
  std::ranges::stable_sort(guilds, [&](const Guild* a, const Guild* b) {
    const std::uint32_t ofA = pointsOf(call, *a), ofB = pointsOf(call, *b);
    return ofA != ofB ? ofA > ofB : power(a) > power(b);
  });
  return guilds;
}

Prediction predictionOf(const gdTable& tables, std::uint16_t gvg_class_id, std::size_t place,
                        std::size_t guilds) {
  // With 30 guilds and an up_rate of 10, places 1 to 3 rise. With 5 guilds the rate gives 0, so
  // the minimum lets place 1 rise. An up_rate of 0 lets nobody rise, and a class without a row
  // means Stay.
  const auto* row = tables.GVGClass.Item(gvg_class_id);
  // The first rises also when the rate is less than one guild, as others have left the class.
  if (row && row->up_rate && place <= std::max<std::size_t>(1, guilds * row->up_rate / 100))
    return Prediction::Up;
  // With 30 guilds and a down_rate of 20, six go down, places 25 to 30. There is no minimum here:
  // 5 guilds at a rate of 10 give 0, and nobody falls.
  return row && place > guilds - guilds * row->down_rate / 100 ? Prediction::Down : Prediction::Stay;
}

bsNetResCommonAvatarIcon emblemOf(const Call& call, const Guild& guild) {
  // Without a leader who can be read the guild shows an empty emblem, and its record is still
  // made.
  const Player* leader = guild.leader() ? findPlayer(call, guild.leader()->player_id) : nullptr;
  if (!leader) return {};
  const gdAvatar avatar = guildAvatarOf(*leader);
  return iconOf(&avatar);
}

bsNetResCommonGuild recordOf(const Call& call, const Guild& guild) {
  bsNetResCommonGuild record;
  static_cast<bsNetResCommonAvatarIcon&>(record) = emblemOf(call, guild);
  record.guild_id = guild.guild_id, record.gvg_class_id = guild.gvg_class_id;
  record.name = guild.name, record.comment = guild.comment;
  record.auto_auth_flg = guild.auto_auth_flg, record.time_grp = guild.time_grp, record.policy = guild.policy;
  record.win_cnt = guild.win_cnt, record.lose_cnt = guild.lose_cnt, record.draw_cnt = guild.draw_cnt;
  record.guild_pt = pointsOf(call, guild), record.last_btl_date = guild.last_btl_date;
  record.player_num = static_cast<std::uint8_t>(guild.members.size());
  record.formed_days = static_cast<std::uint16_t>(daysSince(call, guild.in_date));
  record.guild_btl_power = powerOf(call, guild);
  // A corps has no place in a class, so rank and prediction keep their defaults.
  if (guild.isCorps()) return record;

  const std::vector<Guild*> ranking = rankingOf(call, guild.gvg_class_id);
  // Places count from 1, so the first in the ranking gets 0 + 1.
  record.class_rank = std::ranges::find(ranking, guild.guild_id, &Guild::guild_id) - ranking.begin() + 1;
  // If the term goes on as so far. Before its first battle nobody can tell.
  if (const auto* term = call.store.find<GuildTerm>(guild.guild_id); term && term->battles) {
    // Points per battle stretched over the whole term: if length were 10, 30 points after 3
    // battles would make 100. The multiplication is done in 64 bits and before the division, so
    // that it neither overflows nor loses the fraction early.
    const std::uint64_t points = std::uint64_t{guild.guild_pt} * GuildTerm::length / term->battles;
    const auto ahead =
        std::ranges::count_if(ranking, [&](auto* other) { return pointsOf(call, *other) > points; });
    // The place is one more than the number of guilds ahead: with four ahead it is the fifth.
    // Equal points don't count as ahead.
    record.prediction =
        static_cast<std::uint8_t>(predictionOf(call.tables, guild.gvg_class_id, ahead + 1, ranking.size()));
  }
  return record;
}

// Without a guild the record ends at the player's own data. With one it gets the name, unless that
// is a corps, and rank, post and position only if the player is among the members.
bsNetResCommonGuildPlayer recordOf(const Call& call, const Player& player, const Guild* guild) {
  bsNetResCommonGuildPlayer record{.player_id = player.player_id,
                                   .player_name = player.player_name,
                                   .public_id = player.public_id,
                                   .open_range = player.u_status.open_range,
                                   .player_rank = player.u_status.player_rank,
                                   .spcard_id = player.u_party_gvg.spcard_id,
                                   .last_login_date = player.last_login_date,
                                   .avatar_info = infoOf(call.tables, guildAvatarOf(player))};
  withoutMarkup(record.player_name);
  if (!guild) return record;
  if (!guild->isCorps()) record.name = guild->name;
  const auto member = std::ranges::find(guild->members, player.player_id, &Guild::Member::player_id);
  if (member == guild->members.end()) return record;
  record.leader_role_type = member->leader_role_type, record.role_no = member->role_no;
  record.position = member->position, record.hope_position = member->hope_position;
  record.join_days = daysSince(call, member->in_date);
  return record;
}

bsNetResCommonGuildPlayer playerRecordOf(const Call& call, std::uint64_t player_id) {
  return recordOf(call, playerOf(call, player_id), guildOf(call, player_id));
}

// One whose record can't be read doesn't keep the others from their guild.
std::vector<bsNetResCommonGuildPlayer> membersOf(const Call& call, const Guild& guild) {
  // In the order of the guild's own list. The result may be shorter than player_num, which counts
  // all members.
  std::vector<bsNetResCommonGuildPlayer> records;
  for (const Guild::Member& member : guild.members)
    if (const Player* player = findPlayer(call, member.player_id))
      records.push_back(recordOf(call, *player, &guild));
  return records;
}

std::vector<bsNetResCommonGuildRole> guildPosts() {
  std::vector<bsNetResCommonGuildRole> posts;
  // Starts at 1, since role_no 0 stands for a member without a post. The list is the same for all
  // guilds.
  for (std::uint64_t no = 1; no <= Guild::posts; ++no) posts.push_back({no, Guild::roleOf(no)});
  return posts;
}

}  // namespace server
