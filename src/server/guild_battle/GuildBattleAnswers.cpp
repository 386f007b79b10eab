/*
 * Answers the requests around a guild battle and says whether guilds and players are in one. The
 * first start request of a guild opens a Pairing and shows the opponent; the next one has fixTeams
 * turn that into a GuildBattle, and tellBattle then hands the member a ticket with addresses and
 * keys for joining. Rooms and tickets belong to the hall, which is shared by all battles and
 * reached only through a HeldHall, so pointers to them are used only while it is held.
 */
#include "server/guild_battle/GuildBattleAnswers.h"

#include "engine/data/Cipher.h"
#include "engine/data/Rijndael.h"
#include "protocol/GuildBattle.h"
#include "protocol/Home.h"
#include "server/Site.h"
#include "server/battle/Opponents.h"
#include "server/guild/GuildReplies.h"
#include "server/guild/Townspeople.h"
#include "server/guild_battle/ResultAnswers.h"

namespace server {
namespace {

using namespace eStatusCodeTable;
using BattleStart = GuildBtlStartResultProtocol;

constexpr std::string_view contextFolder = "battle/context/";

// A card can be in one battle only: it is taken when it is played, and nothing asks then whether it is there.
void withholdFieldedCards(const Call& call, std::array<GuildSide, 2>& sides) {
  for (GuildSide& side : sides)
    for (Player& player : side.people)
      if (!isTownsperson(player.player_id) && isFielded(call, player.player_id))
        player.u_party_gvg.spcard_id = 0;
}

// The hall isn't held while the teams are built, as all battles would wait meanwhile.
void fixTeams(const Call& call, std::uint64_t guild_id) {
  // Only the two ids are taken out of the hall, since the pairing itself may be closed once the
  // hall is let go.
  const auto paired = [&] {
    const HeldHall hall(call);
    const Pairing* pairing = roomOfGuild<Pairing>(*hall, guild_id);
    return pairing ? std::optional(pairing->guild_ids) : std::nullopt;
  }();
  if (!paired) return;
  auto sides = teamsOf(call, knownGuild(call, (*paired)[0]), knownGuild(call, (*paired)[1]));
  // This must come before contextOf and recordOf get the sides, or the battle would still offer a
  // card that is in play elsewhere.
  withholdFieldedCards(call, sides);
  const auto battle = contextOf(call, sides);
  GuildBattleRecord record{.sides = {recordOf(call, sides[0]), recordOf(call, sides[1])}};
  FightRules rules(call);

  const HeldHall hall(call);
  // The pairing is looked up again, as the hall was free in between and the earlier pointer can't
  // be relied on.
  if (Pairing* pairing = roomOfGuild<Pairing>(*hall, guild_id)) hall->close(*pairing);
  hall->open<GuildBattle>(std::move(rules), *battle, std::move(record));
}

// Whether anybody of the side is left for whom the battle is open.
bool mayEnter(const Call& call, const GuildBattleRecord::Side& side) {
  // The fighters were fixed earlier, so each is checked against the members of today: one who has
  // left the guild no longer counts.
  Guild* guild = findGuild(call, side.guild.guild_id);
  return guild && std::ranges::any_of(side.fighters, [&](const auto& fighter) {
           const std::uint64_t id = fighter.player.player_id;
           return !isTownsperson(id) && find(guild->members, id);
         });
}

// False when the guild has no battle.
bool tellBattle(const Call& call, std::uint64_t guild_id, BattleStart::BODY& body) {
  const HeldHall hall(call);
  GuildBattle* battle = roomOfGuild<GuildBattle>(*hall, guild_id);
  if (!battle) return false;
  const int team = *battle->teamOf(guild_id);
  // Teams don't change after fixTeams, so a member who joined the guild later has no avatar here
  // and is refused.
  require(battle->fightsFor(team, call.player.player_id), SC_ForbiddenGuildBattle);
  battle->record().sides[1 - team].tellAsOpponent(body);
  body.result_code = BattleStart::ResultCodeOK;

  Hall::Ticket& ticket = hall->issue(*battle, call.player.player_id, "guild");
  body.battle_url = hall->addressOf(ticket);
  body.context_url = call.world.address + std::string(contextFolder) + (ticket.file = World::code(32));
  // The hash is taken over the raw bytes of the struct, while the download carries its JSON. A
  // change to the layout of SBattleContext changes the hash.
  body.context_hash = toHex(
      sha1({reinterpret_cast<const std::uint8_t*>(battle->opening.get()), sizeof(btl::SBattleContext)}));
  body.context_key = World::code(32), body.context_iv = World::code(32);
  // The ticket shares ownership of `opening` and has its own key and iv, so the download needs
  // neither the room nor this answer. Nothing is enciphered until somebody fetches it.
  ticket.download = [context = battle->opening, key = body.context_key, iv = body.context_iv] {
    return toBase64(*encipherRijndael(bytesOf(toJson(*context)), bytesOf(key), bytesOf(iv)));
  };
  return true;
}

}  // namespace

bool isInBattle(const Call& call, std::uint64_t guild_id) {
  return roomOfGuild<GuildBattle>(*HeldHall(call), guild_id);
}

bool hasEnteredBattle(const Call& call, std::uint64_t guild_id) {
  const HeldHall hall(call);
  const GuildBattle* battle = roomOfGuild<GuildBattle>(*hall, guild_id);
  return battle && battle->record().sides[*battle->teamOf(guild_id)].wasEntered();
}

// Goes through the avatars of both teams and not through the player's guild, which may be another
// one by now.
bool isFielded(const Call& call, std::uint64_t player_id) {
  const HeldHall hall(call);
  return std::ranges::any_of(hall->rooms<GuildBattle>(), [&](const GuildBattle* battle) {
    return battle->isRunning() && (battle->fightsFor(0, player_id) || battle->fightsFor(1, player_id));
  });
}

void callOffBattle(const Call& call, std::uint64_t guild_id) {
  const HeldHall hall(call);
  if (Pairing* pairing = roomOfGuild<Pairing>(*hall, guild_id)) hall->close(*pairing);
  GuildBattle* battle = roomOfGuild<GuildBattle>(*hall, guild_id);
  // `start` is set by the first player to enter, so a battle with a start goes on for whoever is
  // in it.
  if (!battle || battle->start()) return;
  if (!mayEnter(call, battle->record().sides[1 - *battle->teamOf(guild_id)])) hall->close(*battle);
}

ANSWER(GuildBtlStart) {
  require(std::cmp_equal(sent.engine_version, gvg::engineVersion), SC_RequiredNewestVersion);
  const Guild& guild = ownGuild(call);
  call.world.battle.tell(call.world.address, sent.master_hash, body.master_hash, body.master_url);
  // A result that the guild hasn't seen comes before a new pairing, but must not hide a battle
  // that is already going on.
  if (const GuildBattleRecord* missed = missedResult(call, guild.guild_id);
      missed && !isInBattle(call, guild.guild_id)) {
    body.result_code = BattleStart::ResultCodeClose;
    return missed->sides[1 - missed->teamOf(guild.guild_id)].tellAsOpponent(body);
  }
  call.retold = Call::Retold::Never;
  // Does nothing on the first request, when there is no pairing yet. tellBattle then finds no
  // battle either, and the rest below makes the pairing.
  fixTeams(call, guild.guild_id);
  if (tellBattle(call, guild.guild_id, body)) return;

  call.retold = Call::Retold::Always;  // once more would already begin the battle
  const Guild& opponent = opponentOf(call, guild);
  body.result_code = BattleStart::ResultCodeDontStart;
  body.mg_gvg_guild = recordOf(call, opponent);
  if (isTownGuild(opponent.guild_id))  // they will fight as equals
    body.mg_gvg_guild->guild_btl_power = powerOf(call, guild);
  body.mg_gvg_guild_player = membersOf(call, opponent);
  // The order decides the teams: fixTeams makes the first id side 0, so the guild that asks is
  // side 1.
  HeldHall(call)->open<Pairing>(std::array{opponent.guild_id, guild.guild_id});
}

// The link stays until the client closes it, which would take a close of ours for a failure.
ANSWER(GuildBtlExit) {
  call.everything = true;  // the card was taken before this request
  const HeldHall hall(call);
  // All battles can be told, because onGone passes over a player who isn't present.
  for (GuildBattle* battle : hall->rooms<GuildBattle>()) battle->onGone(call.player.player_id);
}

ALSO(BaseInterval) {
  using Interval = BaseIntervalResultProtocol;
  body.gvg_status = Interval::GvGStatus_Wait;
  body.next_gvg_date = call.now;
  const Guild* guild = guildOf(call, call.player.player_id);
  if (!guild) return;
  const HeldHall hall(call);
  // The battle is asked about second, so that it outweighs a pairing.
  if (roomOfGuild<Pairing>(*hall, guild->guild_id)) body.gvg_status = Interval::GvGStatus_Ready;
  if (const GuildBattle* battle = roomOfGuild<GuildBattle>(*hall, guild->guild_id)) {
    body.gvg_status = Interval::GvGStatus_Battle;
    // Until somebody has entered, the battle has no start and the date stays now.
    body.next_gvg_date = battle->start().value_or(call.now);
  }
}

SERVES(contextFolder) {
  std::function<std::string()> download;
  visit.enter([&](Call& call) {
    const HeldHall hall(call);
    // The function is copied out while the hall is held and run only afterwards, so enciphering
    // doesn't hold up the battles. An unknown file leaves it empty, and no page is served.
    if (const auto* ticket = hall->ticketWith(&Hall::Ticket::file, visit.rest)) download = ticket->download;
  });
  return download ? std::optional(Page{download(), "text/plain"}) : std::nullopt;
}

}  // namespace server
