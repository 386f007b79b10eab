/*
 * Answers searches for guilds and players, and the requests for further pages. A search puts each
 * candidate through the choices of its form, while paging takes ids from the request and looks
 * them up anew. Both build their records with the same two functions, so a page looks alike either
 * way. Players are filtered by their faces or sketches, and whole ones are looked up just for the
 * page that is shown.
 */
#include <set>

#include "app/StringExtensions.h"
#include "engine/base/Text.h"
#include "protocol/Guild.h"
#include "protocol/GuildInvitation.h"
#include "server/guild/GuildReplies.h"
#include "server/guild/Townspeople.h"
#include "tables/rows/M_GVGClass.h"

// A search tells the ids of all that it finds, and the records of its first page.
namespace server {
namespace {

using FoundIds = std::vector<std::uint64_t>;

// Also the most ids that a paging request may name.
constexpr std::size_t foundOnAPage = 20;

// Where each group of a search form begins, from the first on.
constexpr std::uint32_t guildSizeGroups[] = {1, 5, 9, Guild::mostMembers},
                        playerRankGroups[] = {1, 20, 50, 100, 200};

// Groups count from 1, and 0 takes any value. The index of the first start beyond the value is its
// group: a guild of 7 among the starts 1, 5, 9 and 13 stops at 9, index 2, and so is in group 2.
// The last group has no upper end.
bool isInGroup(const auto& groups, std::uint8_t wanted, std::size_t value) {
  return wanted == 0 || std::ranges::upper_bound(groups, value) - std::begin(groups) == wanted;
}
bool anyOr(auto wanted, auto value) { return wanted == 0 || wanted == value; }
// Nobody minds capitals.
std::string plain(const std::string& name) { return lowerCase(StringExtensions::SanitizeBBCode(name, true)); }
// `part` has to be plain already. The searches convert it once before their loops.
bool hasInName(const std::string& name, const std::string& part) {
  return part.empty() || plain(name).find(part) != std::string::npos;
}

FoundIds firstPageOf(const FoundIds& ids) {
  return {ids.begin(), ids.begin() + std::min(ids.size(), foundOnAPage)};
}

// What is gone since the search is left out.
std::vector<bsNetResCommonGuild> pageOfGuilds(const Call& call, const FoundIds& ids) {
  require(ids.size() <= foundOnAPage);
  std::vector<bsNetResCommonGuild> records;
  for (const std::uint64_t id : ids)
    if (const Guild* guild = findGuild(call, id)) records.push_back(recordOf(call, *guild));
  return records;
}
std::vector<bsNetResCommonGuildPlayer> pageOfPlayers(const Call& call, const FoundIds& ids) {
  require(ids.size() <= foundOnAPage);
  std::vector<bsNetResCommonGuildPlayer> records;
  // Who has no avatar is skipped here as in the search.
  for (const std::uint64_t id : ids)
    if (const Player* player = findPlayer(call, id); player && !player->u_avatar.empty())
      records.push_back(playerRecordOf(call, id));
  return records;
}

}  // namespace

// The players' own guilds come first, then those of the town from the lowest class on.
ANSWER(GuildSearch) {
  // A group may be as high as the number of starts, so 4 is the last one for guild sizes. For
  // `auto_auth_flg` 0 is a real choice, which is why it has eAll and doesn't go through anyOr.
  require(sent.auto_auth_flg < EGuildAutoAuthFlg::MAX && sent.time_grp < ETimeGrp::MAX &&
          sent.policy < EGuildPolicy::MAX && sent.player_num_grp <= std::size(guildSizeGroups));
  if (sent.gvg_class_id) known(call.tables.GVGClass, sent.gvg_class_id);
  const std::string part = plain(sent.name);
  // Emplaced before the loop, so a search without a match still sends a list, an empty one.
  auto& ids = body.guild_id_list.emplace();
  for (const Guild* guild : allGuilds(call, sent.gvg_class_id))
    if (!guild->isCorps() && hasInName(guild->name, part) &&
        (sent.auto_auth_flg == EGuildAutoAuthFlg::eAll || sent.auto_auth_flg == guild->auto_auth_flg) &&
        anyOr(sent.time_grp, guild->time_grp) && anyOr(sent.policy, guild->policy) &&
        isInGroup(guildSizeGroups, sent.player_num_grp, guild->members.size()) &&
        !std::ranges::count(sent.exclude_guild_id_list, guild->guild_id))
      ids.push_back(guild->guild_id);
  body.mg_gvg_guild = pageOfGuilds(call, firstPageOf(ids));
}

ANSWER(GuildPaging) { body.mg_gvg_guild = pageOfGuilds(call, sent.guild_id_list); }

// Real players come first, and those who were here last.
ANSWER(GuildSearchPlayer) {
  require(sent.guild_join <= EGuildAffiliation::eNone && sent.time_grp < ETimeGrp::MAX &&
          sent.player_rank_grp <= std::size(playerRankGroups));
  // Stays empty when the form doesn't ask for it. The corps doesn't count, so its members are
  // found among those without a guild.
  std::set<std::uint64_t> inGuilds;
  if (sent.guild_join != EGuildAffiliation::eNone)
    for (const Guild* guild : allGuilds(call))
      for (const Guild::Member& member : guild->members)
        if (!guild->isCorps()) inGuilds.insert(member.player_id);

  const std::string part = plain(sent.player_name);
  // False sorts before true, and a shorter time since the last login before a longer one. Equal
  // keys are kept side by side.
  std::multimap<std::pair<bool, TimeSpan>, std::uint64_t> found;
  const auto consider = [&](const Player::Face& player) {
    const std::uint64_t id = player.player_id;
    if (anyOr(sent.public_id, player.public_id) && hasInName(player.player_name, part) &&
        (sent.guild_join == EGuildAffiliation::eNone || sent.guild_join == inGuilds.contains(id)) &&
        anyOr(sent.time_grp, player.time_grp) &&
        isInGroup(playerRankGroups, sent.player_rank_grp, player.player_rank) &&
        !std::ranges::count(sent.exclude_player_id_list, id))
      found.emplace(std::pair(isTownsperson(id), call.now - player.last_login_date), id);
  };
  for (const Player::Face& player : call.store.faces<Player>())
    if (player.has_avatar) consider(player);
  for (const std::uint64_t id : townspeopleIds(call)) consider(sketchOf(call, id).face());

  auto& ids = body.player_id_list.emplace();
  for (const auto& [order, id] : found) ids.push_back(id);
  body.mg_gvg_guild_player = pageOfPlayers(call, firstPageOf(ids));
}

ANSWER(GuildPagingPlayer) { body.mg_gvg_guild_player = pageOfPlayers(call, sent.player_id_list); }

}  // namespace server
