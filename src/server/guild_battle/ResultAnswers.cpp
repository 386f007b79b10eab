/*
 * Answers what players ask around a guild battle: the avatar and card they bring, the result, the
 * log and the rankings, and the result of an arena match. A running battle is read from its room
 * in the hall, an ended one from the store. The flag told on a fighter links the two, as a player
 * who hasn't seen the last result may get that one while a mate's new battle already runs.
 */
#include "server/guild_battle/ResultAnswers.h"

#include "protocol/Guild.h"
#include "protocol/GuildBattle.h"
#include "protocol/PvP.h"
#include "server/Rewards.h"
#include "server/arena/Arena.h"
#include "server/guild_battle/GuildBattleAnswers.h"
#include "server/guild_battle/GuildRooms.h"
#include "server/guild_battle/Reckoning.h"
#include "server/guild_battle/Terms.h"

namespace server {
namespace {

using namespace eStatusCodeTable;

// Null when the player didn't enter.
GuildBattleRecord::Fighter* enteredBy(GuildBattleRecord& record, std::uint64_t guild_id,
                                      std::uint64_t player_id) {
  for (GuildBattleRecord::Fighter& fighter : record.sides[record.teamOf(guild_id)].fighters)
    if (fighter.player.player_id == player_id && fighter.entered) return &fighter;
  return nullptr;
}

// As far as it has come.
std::optional<GuildBattleRecord> runningRecord(const Call& call, std::uint64_t guild_id) {
  // The record is copied out while the hall is held, so the answers can read it after the hall is
  // let go.
  const HeldHall hall(call);
  const GuildBattle* battle = roomOfGuild<GuildBattle>(*hall, guild_id);
  return battle ? std::optional(battle->record()) : std::nullopt;
}

GuildBattleRecord& latestRecord(const Call& call, std::uint64_t guild_id) {
  GuildBattleRecord* record = call.store.find<GuildBattleRecord>(guild_id);
  require(record, SC_NotFoundBattleResult);
  return *record;
}

void requireNoBattle(const Call& call) {
  const Guild* guild = guildOf(call, call.player.player_id);
  require(!guild || !isInBattle(call, guild->guild_id), SC_LimitedGuildOperation);
}

}  // namespace

const GuildBattleRecord* missedResult(const Call& call, std::uint64_t guild_id) {
  GuildBattleRecord* record = call.store.find<GuildBattleRecord>(guild_id);
  const auto* fighter = record ? enteredBy(*record, guild_id, call.player.player_id) : nullptr;
  return fighter && !fighter->told ? record : nullptr;
}

void eraseResults(const Call& call, std::uint64_t guild_id) {
  call.store.erase<GuildBattleRecord>(guild_id);
  call.store.erase<GuildTerm>(guild_id);
}

// ---- before a battle

ANSWER(GuildAvatar) {
  owned(call.player.u_avatar, sent.avatar_no);
  requireNoBattle(call);
  call.player.u_party_gvg.avatar_no = sent.avatar_no;
}

ANSWER(GuildSpcard) {
  Player& player = call.player;
  // The former card goes back before the new one is taken, so choosing the same card again works
  // even when its pile is at 0. An id of 0 stands for no card.
  if (const std::uint16_t former = std::exchange(player.u_party_gvg.spcard_id, sent.spcard_id))
    addTo(player.u_spcard, former, 1);
  if (sent.spcard_id) spend(owned(player.u_spcard, sent.spcard_id).num, 1);
  // These checks come after the changes, so they rely on a refused request leaving the stored
  // player as it was.
  requireNoBattle(call);
  require(!isFielded(call, player.player_id), SC_LimitedGuildOperation);
}

// ---- after it

ANSWER(GuildBtl) {
  enum : std::uint8_t { Final = 1, Running = 2, Won = 3, Lost = 5 };  // at time-up the last two are one more
  // A mate may begin the next battle while others still look at the last one's end.
  auto running = runningRecord(call, sent.guild_id);
  // The running battle is told to those who entered it, and to others unless they have an ended
  // result still to see.
  if (running &&
      (enteredBy(*running, sent.guild_id, call.player.player_id) || !missedResult(call, sent.guild_id))) {
    body.status = Running;
    return running->sides[1 - running->teamOf(sent.guild_id)].tellAsOpponent(body);
  }
  GuildBattleRecord& record = latestRecord(call, sent.guild_id);
  const int team = record.teamOf(sent.guild_id);
  body.status = Final;
  body.result_status = (record.winner() == team ? Won : Lost) + record.turn_over;
  body.btl_result = resultOf(record, team, call.player.player_id);
  record.sides[1 - team].tellAsOpponent(body);
  // Set for a fighter who entered, not for a mate who merely looks. Asking again still finds the
  // same result.
  if (auto* fighter = enteredBy(record, sent.guild_id, call.player.player_id)) fighter->told = true;
}

ANSWER(GuildBtlLog) {
  constexpr int turnsOfAPage = 10;
  const auto isIn = [&](GuildBattleRecord* record) {
    return record && enteredBy(*record, sent.guild_id, call.player.player_id);
  };
  auto running = runningRecord(call, sent.guild_id);
  // Unlike for the result, it doesn't matter here whether they have been told: whoever entered the
  // last battle and not the running one reads the last log.
  if (running && !isIn(&*running) && isIn(call.store.find<GuildBattleRecord>(sent.guild_id)))
    running.reset();  // they still look at the last one's end
  const GuildBattleRecord& record = running ? *running : latestRecord(call, sent.guild_id);
  body.total_turn = static_cast<std::uint16_t>(record.logs.size());
  body.team0_guild_id = record.sides[0].guild.guild_id, body.team1_guild_id = record.sides[1].guild.guild_id;
  auto& page = body.mg_gvg_btl_log.emplace();
  // Turns 1 to 10 are page 1, and turn 11 gives 10 / 10 + 1 = 2. A page out of range comes back
  // empty.
  for (const btl::CBattleLog& log : record.logs)
    if ((log.turn - 1) / turnsOfAPage + 1 == sent.page)
      page.push_back({static_cast<std::uint16_t>(log.turn), log.log});
}

ANSWER(GuildRanking) {
  using Type = EGuildRankngType;
  const Guild& guild = ownGuild(call);
  require(!guild.isCorps(), SC_NotFoundOwnGuild);
  // Has to come before the class is worked out from the type below.
  require(sent.ranking_type >= Type::eCurrentRanking && sent.ranking_type <= Type::eAClassRanking);
  if (sent.ranking_type == Type::ePreviousTermRanking) {
    body.ranking_list = call.store.get<GuildTerm>(guild.guild_id).previous;
    return require(!body.ranking_list->empty(), SC_ClosedRanking);
  }
  body.ranking_list = standingsOf(call, sent.ranking_type == Type::eCurrentRanking
                                            ? guild.gvg_class_id
                                            : Guild::firstClass + sent.ranking_type - Type::eEClassRanking);
}

ANSWER(PvPResult) {
  // An empty key means giving up a match that still runs, which has to end before its record is
  // looked up.
  if (sent.pairkey.empty()) leaveArena(call);
  const ArenaRecord* match = call.store.find<ArenaRecord>(call.player.player_id);
  require(match && (sent.pairkey.empty() || sent.pairkey == match->pairkey), SC_NotFoundBattleResult);
  // The comparison serves as the index: 1 if the player is on the second side, otherwise 0.
  body.battle_result = match->sides[match->sides[1].player_id == call.player.player_id].outcome;
  call.everything = true;  // the match was counted before this request
}

}  // namespace server
