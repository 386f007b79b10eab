/*
 * Answers the start of an arena match: it checks the request, prepares the player and a computer
 * rival as entrants, and opens a lobby visit whose address it returns. The refusals come before
 * leaveArena, because leaving can settle a match in the same transaction. The price that is
 * checked includes what such a match will cost, as this start ends it.
 */
#include "app/StringExtensions.h"
#include "protocol/PvP.h"
#include "server/arena/Arena.h"
#include "server/battle/Opponents.h"
#include "server/guild/GuildReplies.h"
#include "tables/rows/M_PVP.h"

namespace server {
namespace {

using namespace eStatusCodeTable;

// Makes the fighters for both sides, since the lobby decides later who is red. The party's avatar
// must be among the player's, which PvPStart has checked for the one who sends the request.
Entrant entrantOf(const Call& call, const Player& player, const bsNetResCommonUParty& party,
                  const bsNetResCommonUPvP& counts) {
  Entrant entrant{.fighters = {fightersOf(call, player, party, 0), fightersOf(call, player, party, 1)}};
  const auto& stored = *std::ranges::find(player.u_avatar, party.avatar_no, &bsNetResCommonAvatar::avatar_no);
  const gdAvatar avatar = avatarOf(avatarDetailOf(player, stored, stored.am_no_single));
  const bsNetResCommonAvatarIcon icon = iconOf(&avatar);
  const auto number = [](std::uint32_t count) { return static_cast<std::int32_t>(count); };
  entrant.user = {static_cast<std::int64_t>(player.player_id),
                  StringExtensions::SanitizeBBCode(player.player_name, true),
                  number(counts.win),
                  number(counts.draw),
                  number(counts.win + counts.lose + counts.draw),
                  {icon.body, icon.face, icon.hair, icon.hair_color, icon.eyes_color,
                   static_cast<std::int64_t>(icon.equip_id2), static_cast<std::int64_t>(icon.equip_id3)}};
  return entrant;
}

// The further they have come, the more often they were here.
bsNetResCommonUPvP countsOfTownsperson(const Player& player) {
  // The id seeds the lot, so the same person at the same level has the same counts each time. At
  // level 20 the first two are from 1 to 41 and the last is from 0 to 2; below level 10 the last
  // is 0.
  Lot lot(player.player_id);
  const auto some = [&](std::uint64_t most) { return static_cast<std::uint32_t>(lot.below(most + 1)); };
  const std::uint64_t lv = player.u_avatar.front().lv;
  return {0, 1 + some(2 * lv), 1 + some(2 * lv), some(lv / 10)};
}

// What a match that still runs will cost when this start ends it.
std::uint32_t pointsAtStake(const Call& call) {
  std::uint32_t points = 0;
  const HeldHall hall(call);
  for (const ArenaMatch* match : hall->rooms<ArenaMatch>())
    points +=
        column(call.tables.PVP.Item(match->stakeOf(call.player.player_id)), &Table::M_PVPRow::consume_bp);
  return points;
}

}  // namespace

ANSWER(PvPStart) {
  Player& player = call.player;
  const auto* arena = call.tables.PVP.Item(sent.pvp_id);
  require(arena && isOn(arena->op_date, arena->ed_date, call.now), SC_ClosedPvP);
  require(std::cmp_equal(sent.engine_version, gvg::engineVersion), SC_RequiredNewestVersion);
  const bsNetResCommonUParty& party = owned(player.u_party, sent.party_id);
  // Called for its refusal if the avatar isn't the player's; the result isn't needed here.
  owned(player.u_avatar, party.avatar_no);
  for (const auto slot : party.unit_id)
    require(!(party.*slot) || !isAway(player, party.*slot), SC_ContainedRequestingUnit);
  // With one point left and a match running that costs one, a start that costs one needs two and
  // is refused.
  require(player.u_status.bp + player.u_status.bp_over >= arena->consume_bp + pointsAtStake(call),
          SC_StaminaShortage);

  const bool isFirst = call.own<ArenaCounts>().u_pvp.empty();
  const Player townsperson = rivalOf(call, party, isFirst ? Rival::Beginner : Rival::Equal);
  Entrant rival = entrantOf(call, townsperson, townsperson.u_party.front(), countsOfTownsperson(townsperson));
  FightRules rules(call);

  player.u_active_party.party_id = sent.party_id;  // as the gate has made it on the device
  leaveArena(call);
  // Comes after leaving, which may store the record of the match it has just ended.
  call.store.erase<ArenaRecord>(player.player_id);
  // Looked up after leaving, so that a match lost by it is in the counts the opponent sees.
  const bsNetResCommonUPvP* counts = find(call.own<ArenaCounts>().u_pvp, sent.pvp_id);
  Entrant own = entrantOf(call, player, party, counts ? *counts : bsNetResCommonUPvP());
  call.world.battle.tell(call.world.address, sent.master_hash, body.master_hash, body.master_url);

  call.retold = Call::Retold::Never;
  // leaveArena holds the hall for itself, so this hold begins after it has returned.
  const HeldHall hall(call);
  Room& visit =
      hall->open<LobbyVisit>(std::move(rules), sent.pvp_id, std::move(own), std::move(rival), isFirst);
  body.lobby_url = hall->addressOf(hall->issue(visit, player.player_id, "lobby"));
}

}  // namespace server
