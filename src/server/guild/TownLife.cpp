#include "server/guild/TownLife.h"

#include "server/Periods.h"
#include "server/guild/GuildBoard.h"
#include "server/guild/GuildRecruiting.h"
#include "server/guild/Townspeople.h"
#include "server/missions/MissionAnswers.h"

namespace server {
namespace {

struct TownManners {
  int answer_seconds = 60;
  std::uint16_t corps_mission_id = 0;  // whoever has cleared it is taken
  std::uint32_t heavy_guild_rank = 0;  // that the guilds with the hardest policy ask for
  std::size_t invitations_from_corps = 0, requests_to_new_guild = 0;
  RECORD(TownManners, answer_seconds, corps_mission_id, heavy_guild_rank, invitations_from_corps,
         requests_to_new_guild)
};

// There is one, with id 0.
struct TownAgenda {
  static constexpr const char* kind = "town agenda";
  std::vector<Deed> deeds;
  RECORD(TownAgenda, deeds)
};

// What was cancelled and begun anew has a minute of its own.
bool stillWaits(std::vector<Guild::Waiting>& list, const Deed& deed) {
  const Guild::Waiting* waiting = find(list, deed.player_id);
  return waiting && waiting->in_date <= deed.cause_date;
}

void answerRequest(const Call& call, Guild& guild, const Deed& deed) {
  if (!stillWaits(guild.requests, deed) || !isTownsperson(guild.leader()->player_id)) return;
  const bool tooNew =
      guild.policy == EGuildPolicy::eHeavy &&
      playerOf(call, deed.player_id).u_status.player_rank < call.content<TownManners>().heavy_guild_rank;
  (guild.hasRoom() && !tooNew ? acceptRequest : denyRequest)(call, guild, deed.player_id);
}

void answerInvitation(const Call& call, Guild& guild, const Deed& deed) {
  if (!stillWaits(guild.invitations, deed)) return;
  if (guild.hasRoom() && !guildOf(call, deed.player_id))
    moveMember(call, deed.player_id, &guild);
  else
    remove(guild.invitations, deed.player_id);
}

// Every other guild, from the lowest class on.
void inviteFromCorps(const Call& call, std::uint64_t player_id) {
  std::size_t left = call.content<TownManners>().invitations_from_corps;
  for (const std::uint64_t id : townGuildIds(call)) {
    if (left == 0) return;
    if (id == corpsId || (id + player_id) % 2) continue;
    Guild& guild = knownGuild(call, id);
    if (find(guild.requests, player_id)) continue;
    if (statusOfAttempt([&] { invite(call, guild, player_id); }) == 0) --left;
  }
}

// Those come who are about as far as the leader.
void askNewGuild(const Call& call, Guild& guild) {
  const std::int64_t rank = playerOf(call, guild.leader()->player_id).u_status.player_rank;
  std::multimap<std::int64_t, std::uint64_t> byDistance;
  for (const std::uint64_t id : freeTownspeople(call))
    byDistance.emplace(std::abs(rank - sketchOf(call, id).u_status.player_rank), id);
  std::size_t left = call.content<TownManners>().requests_to_new_guild;
  for (const auto& [distance, id] : byDistance) {
    if (left == 0) return;
    if (guildAskedBy(call, id) || find(guild.invitations, id)) continue;
    askToJoin(call, id, guild);
    --left;
  }
}

void doDeed(const Call& call, const Deed& deed) {
  Guild* guild = findGuild(call, deed.guild_id);
  if (!guild) return;
  const bool member = find(guild->members, deed.player_id);
  switch (deed.kind) {
    case Deed::AnswerRequest:
      return answerRequest(call, *guild, deed);
    case Deed::AnswerInvitation:
      return answerInvitation(call, *guild, deed);
    case Deed::Greet:
      return member ? greet(call, *guild, deed.player_id) : void();
    case Deed::InviteFromCorps:
      return member ? inviteFromCorps(call, deed.player_id) : void();
    case Deed::AskNewGuild:
      return askNewGuild(call, *guild);
  }
}

void takeIntoCorps(const Call& call) {
  const std::uint64_t id = call.player.player_id;
  if (call.player.u_avatar.empty() || guildOf(call, id)) return;
  const bool cleared = std::ranges::any_of(call.own<Missions>().u_mission, [&](const auto& mission) {
    return mission.mission_id == call.content<TownManners>().corps_mission_id && mission.clear_cnt > 0;
  });
  if (!cleared || !isOver(Period::Daily, call.store.get<GuildMail>(id).left_date, call.now)) return;
  Guild* corps = findGuild(call, corpsId);
  if (!corps || !corps->hasRoom()) return;
  moveMember(call, id, corps);
  plan(call, Deed::InviteFromCorps, corpsId, id);
}

}  // namespace

void plan(const Call& call, Deed::Kind kind, std::uint64_t guild_id, std::uint64_t player_id) {
  call.store.get<TownAgenda>(0).deeds.push_back({kind, guild_id, player_id, call.now});
}

void catchUp(const Call& call) {
  const TimeSpan wait = TimeSpan::seconds(call.content<TownManners>().answer_seconds);
  auto& deeds = call.store.get<TownAgenda>(0).deeds;
  // Each is done at its own time, and may be the cause of more that are due by now.
  for (;;) {
    auto next = std::ranges::min_element(deeds, {}, &Deed::cause_date);
    // What nobody could have caused yet is from a time when the clock was wrong. It has waited long enough.
    if (next == deeds.end() || next->cause_date + wait > call.now)
      next = std::ranges::find_if(deeds, [&](const Deed& d) { return d.cause_date > call.now + wait; });
    if (next == deeds.end()) break;
    Deed deed = *next;
    deeds.erase(next);
    const Call then(call.world, call.store, std::min(deed.cause_date + wait, call.now), 0);
    // While a guild's members can't change, the deed waits another minute.
    if (statusOfAttempt([&] { doDeed(then, deed); }) == eStatusCodeTable::SC_LimitedGuildOperation)
      plan(call, Deed::Kind{deed.kind}, deed.guild_id, deed.player_id);
  }
  statusOfAttempt([&] { takeIntoCorps(call); });
}

}  // namespace server
