/*
 * Finds guilds by id, member, request or invitation, and carries out each change of members.
 * moveMember checks first, then lets leaveGuild and enterGuild do the work, which also look after
 * mail, requests, battles and the leadership. Guilds of the town are made when they are first
 * looked up, so a walk through the touched ones doesn't see the others until allGuilds has fetched
 * them.
 */
#include "server/guild/Guilds.h"

#include <set>

#include "app/StringExtensions.h"
#include "engine/base/Text.h"
#include "server/guild/GuildBoard.h"
#include "server/guild/TownLife.h"
#include "server/guild/Townspeople.h"
#include "server/guild_battle/GuildBattleAnswers.h"
#include "server/guild_battle/ResultAnswers.h"
#include "server/guild_battle/Terms.h"

namespace server {
namespace {

using namespace eStatusCodeTable;
using Rank = EGuildLeaderRoleType;

// Only these can have real players, requests or invitations.
std::vector<Guild*> touchedGuilds(const Call& call) {
  std::vector<Guild*> guilds = call.store.all<Guild>();
  // A guild that ended during this call is blank, with the id 0, and mustn't be found any more.
  std::erase_if(guilds, [](const Guild* guild) { return guild->guild_id == 0; });
  return guilds;
}

// The player has to be a member, as the result of find is used unchecked.
void leaveGuild(const Call& call, Guild& guild, std::uint64_t player_id) {
  const bool led = find(guild.members, player_id)->isLeader();
  remove(guild.members, player_id);
  if (!isTownsperson(player_id)) {
    auto& mail = call.store.get<GuildMail>(player_id);
    mail.left_date = call.now;
    // What was said of that guild would be taken for news of the next.
    mail.of_guild.clear();
    // Lower types stay, so this leans on the order of EGuildPlayerNotice.
    std::erase_if(mail.personal, [](auto& n) { return n.notice_type >= EGuildPlayerNotice::ePromotion; });
  }

  // Asked after the removal, or the leaving player would still count. A guild that players founded
  // ends here with its battle, board and results. One of the town goes on, and its term remembers
  // who left it last for enterGuild.
  if (!hasPlayers(guild)) {
    callOffBattle(call, guild.guild_id);
    if (!isTownGuild(guild.guild_id)) {
      eraseBoard(call, guild);
      eraseResults(call, guild.guild_id);
      return call.store.erase<Guild>(guild.guild_id);
    }
    if (auto* term = call.store.find<GuildTerm>(guild.guild_id)) term->left_by = player_id;
  }
  if (!led || guild.members.empty()) return;
  const auto comesNoMore = [&](std::uint64_t id) {
    const Player* player = findPlayer(call, id);
    return !player || call.now - player->last_login_date >= TimeSpan::days(14);
  };
  // Neither the townspeople nor players who come no more would ever hand it on.
  const auto next = std::ranges::min_element(guild.members, {}, [&](const Guild::Member& member) {
    // Tuples compare from the left, and false is less than true: real players before townspeople,
    // then those who came within 14 days, then officers. Among equals min_element takes the first,
    // who is the longest-standing.
    const bool isOfTheTown = isTownsperson(member.player_id);
    return std::tuple(isOfTheTown, !isOfTheTown && comesNoMore(member.player_id), !member.isOfficer());
  });
  appoint(call, guild, *next, Rank::eLeader);
}

void enterGuild(const Call& call, Guild& guild, std::uint64_t player_id) {
  // The first player of a guild of the town begins a new term there, or goes on with their own.
  auto* term = call.store.find<GuildTerm>(guild.guild_id);
  if (!hasPlayers(guild) && (!term || term->left_by != player_id)) {
    guild.guild_pt = 0;
    if (term) term->battles = 0;
  }
  // Rank and position are worked out before the entry is added. So who enters an empty guild leads
  // it, and who finds five in front goes to the rear.
  guild.members.push_back(
      {.player_id = player_id,
       .leader_role_type = guild.members.empty() ? Rank::eLeader : Rank::eGeneral,
       .position = guild.inFront() < Guild::mostInFront ? EGuildPosition::eForward : EGuildPosition::eRear,
       .in_date = call.now});
  remove(guild.invitations, player_id);
  // Whom the corps takes is still looking for a guild.
  if (!guild.isCorps()) endRequest(call, player_id);
  if (!isTownsperson(player_id) &&
      std::ranges::any_of(guild.members, isTownsperson, &Guild::Member::player_id))
    plan(call, Deed::Greet, guild.guild_id, player_id);
}

}  // namespace

// Points into `members`, so it holds only until that list changes.
const Guild::Member* Guild::leader() const {
  const auto at = std::ranges::find_if(members, &Member::isLeader);
  return at == members.end() ? nullptr : &*at;
}

// For an id of the town this is never null, as makeTownGuild supplies the guild to begin with.
Guild* findGuild(const Call& call, std::uint64_t guild_id) {
  if (!std::ranges::count(townGuildIds(call), guild_id)) return call.store.find<Guild>(guild_id);
  return &call.store.get<Guild>(guild_id, makeTownGuild(call, guild_id));
}

Guild* guildOf(const Call& call, std::uint64_t player_id) {
  // Their first guild may be untouched and so has to be fetched by id. They may also have left it,
  // hence the second look.
  if (Guild* first = isTownsperson(player_id) ? findGuild(call, firstGuildOf(player_id)) : nullptr)
    if (find(first->members, player_id)) return first;
  for (Guild* guild : touchedGuilds(call))
    if (find(guild->members, player_id)) return guild;
  return nullptr;
}

Guild* guildAskedBy(const Call& call, std::uint64_t player_id) {
  for (Guild* guild : touchedGuilds(call))
    if (find(guild->requests, player_id)) return guild;
  return nullptr;
}

bool endRequest(const Call& call, std::uint64_t player_id) {
  Guild* asked = guildAskedBy(call, player_id);
  if (!asked) return false;
  remove(asked->requests, player_id);
  // Uses find rather than get, so members without mail don't get any from this.
  for (const Guild::Member& member : asked->members)
    if (auto* mail = call.store.find<GuildMail>(member.player_id))
      std::erase_if(mail->of_guild, [&](const auto& notice) { return notice.player_id == player_id; });
  return true;
}

std::vector<Guild*> guildsInviting(const Call& call, std::uint64_t player_id) {
  std::vector<Guild*> guilds = touchedGuilds(call);
  std::erase_if(guilds, [&](Guild* guild) { return !find(guild->invitations, player_id); });
  return guilds;
}

Guild& knownGuild(const Call& call, std::uint64_t guild_id) {
  Guild* guild = findGuild(call, guild_id);
  require(guild, SC_NotFoundGuild);
  return *guild;
}

Guild& ownGuild(const Call& call) {
  Guild* guild = guildOf(call, call.player.player_id);
  require(guild, SC_NotFoundOwnGuild);
  return *guild;
}

std::vector<Guild*> allGuilds(const Call& call, std::uint16_t gvg_class_id) {
  // Called only for its effect: it brings the guilds of the town among the touched ones. These can
  // be of other classes, too, so the filter below is still needed.
  for (const std::uint64_t id : townGuildIds(call, gvg_class_id)) findGuild(call, id);
  std::vector<Guild*> guilds = touchedGuilds(call);
  if (gvg_class_id) std::erase_if(guilds, [&](const Guild* g) { return g->gvg_class_id != gvg_class_id; });
  return guilds;
}

std::vector<std::uint64_t> freeTownspeople(const Call& call) {
  std::set<std::uint64_t> taken;
  for (const Guild* guild : touchedGuilds(call))
    for (const Guild::Member& member : guild->members) taken.insert(member.player_id);
  std::vector<std::uint64_t> ids = townspeopleIds(call);
  // Having a first guild is enough to be ruled out, so untouched guilds needn't be fetched for
  // this.
  std::erase_if(ids, [&](std::uint64_t id) { return firstGuildOf(id) || taken.contains(id); });
  return ids;
}

void moveMember(const Call& call, std::uint64_t player_id, Guild* to) {
  Guild* const from = guildOf(call, player_id);
  if (from == to) return;
  // All refusals come before the first change. Leaving comes before entering, so that nobody is in
  // two guilds.
  require(!to || to->hasRoom(), SC_ExceedGuildCapacity);
  for (const Guild* guild : {from, to})
    require(!guild || !hasEnteredBattle(call, guild->guild_id), SC_LimitedGuildOperation);

  if (from) leaveGuild(call, *from, player_id);
  if (to) enterGuild(call, *to, player_id);
}

void appoint(const Call& call, Guild& guild, Guild::Member& member, std::uint8_t leader_role_type) {
  // Clears the rank from whoever holds it, so that only one has it afterwards. Who led and is
  // given another rank leaves the guild without a leader.
  for (Guild::Member& former : guild.members)
    if (former.leader_role_type == leader_role_type) former.leader_role_type = Rank::eGeneral;
  member.leader_role_type = leader_role_type;
  // Nothing was planned for requests that a real leader had yet to answer, so a townsperson who
  // takes over gets them planned now.
  if (member.isLeader() && isTownsperson(member.player_id))
    for (const Guild::Waiting& request : guild.requests)
      plan(call, Deed::AnswerRequest, guild.guild_id, request.player_id);
}

void GuildMail::add(std::vector<Notice>& to, std::uint8_t notice_type, const std::string& name,
                    std::uint64_t player_id) {
  // The list is in order of arrival, so the first of a type is its oldest. After ten invitations,
  // from guilds 0 to 9, those of 7, 8 and 9 are left.
  constexpr int mostOfAKind = 3;
  if (std::ranges::count(to, notice_type, &Notice::notice_type) >= mostOfAKind)
    to.erase(std::ranges::find(to, notice_type, &Notice::notice_type));
  to.push_back({++last_no, notice_type, name, player_id});
}

void notify(const Call& call, std::uint64_t player_id, std::uint8_t notice_type,
            const std::string& guild_name) {
  if (isTownsperson(player_id)) return;
  auto& mail = call.store.get<GuildMail>(player_id);
  mail.add(mail.personal, notice_type, guild_name);
}

std::string cleanText(const Call& call, const std::string& text, Blank blank, std::size_t most, int status) {
  // Blankness, length and words are judged by the cleaned text, as that is what is kept.
  const std::string clean = StringExtensions::SanitizeBBCode(text, true);
  require(blank == Blank::Allowed || !StringExtensions::IsBlank(clean), status);
  require(utf16Length(clean) <= most, status);
  for (const std::string& word : call.content<Limits>().ng_words)
    require(clean.find(word) == clean.npos, status);
  return clean;
}

}  // namespace server
