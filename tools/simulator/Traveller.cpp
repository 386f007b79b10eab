/*
 * Plays missions the way a client would, against a server held in the same process. Requests
 * travel as JSON through answer(), which keeps the cookie and the body of each reply for later
 * steps, while change() works on the server's state directly. play() starts a mission through the
 * server, fights it locally from a plan with its own seed, then reports ranks and kills back. The
 * constructor signs in first, because id_ decides which player change() works on.
 */
#include "tools/simulator/Traveller.h"

#include "protocol/Session.h"
#include "rules/Growth.h"
#include "server/account/AccountAnswers.h"
#include "server/battle/Opponents.h"
#include "server/missions/MissionAnswers.h"
#include "tables/ids/Values.h"

namespace simulator {

using Rank = Table::eM_MissionClearRewardResultRank;

// The factor keeps the battle seeds of different travellers apart: seed 1 fights with 100001,
// 100002 and so on, seed 2 from 200001.
Traveller::Traveller(const Campaign& campaign, std::uint32_t seed, DateTime now)
    : campaign_(campaign),
      world_({}, Campaign::fill, server::Content::shipped(), seed),
      now_(now),
      seed_(100'000 * seed) {
  // "A" matches the x-uuid in headers_, which the sign-in below sends. Until that returns, id_ is
  // 0.
  change([](server::Call& call) { settle(call, {"A"}, addPlayer(call, "ナギ", true)); });
  id_ = ask<AuthExchange>({})->player_id;
  change([](server::Call& call) {
    call.player.u_unit.push_back(rules::newUnit(call.tables, Campaign::firstDrawn));
    call.player.u_party.front().unit_id3 = Campaign::firstDrawn;
  });
}

server::Player Traveller::now() {
  server::Player player;
  change([&](server::Call& call) { player = call.player; });
  return player;
}

void Traveller::wait(TimeSpan time) {
  now_ = now_ + time;
  // The dispatcher's clock reads now_, so the time has to move before this request.
  game_.answer({"api/base/date.json", headers_, "{}"});  // a new day may have begun
}

Fighters Traveller::party(const server::Player& player, int spcard_id) {
  Fighters party;
  change([&](server::Call& call) { party = fightersOf(call, player, player.u_party.front(), 1, spcard_id); });
  return party;
}

rules::MissionMap Traveller::map() {
  std::vector<bsNetResCommonMission> missions;
  change([&](server::Call& call) { missions = call.own<server::Missions>().u_mission; });
  // Captured by value, because the map keeps asking after this call has returned. The pointer
  // leads into the closure's own list, and is null for a mission not yet recorded at that
  // difficulty.
  const auto played = [=](std::uint16_t mission_id, std::uint8_t difficulty) {
    const auto at = std::ranges::find_if(missions, [&](const auto& one) {
      return one.mission_id == mission_id && one.difficulty == difficulty;
    });
    return at == missions.end() ? nullptr : &*at;
  };
  return {campaign_.tables(), played, now().u_status.player_rank, now_};
}

MissionStartResultProtocol::BODY Traveller::start(Task task) {
  const auto* bonus = map().campaign(world_.tables.Mission.Item(task.mission_id)->mission_stage_id);
  MissionStartRequestBody request{.mission_id = task.mission_id,
                                  .difficulty = task.difficulty,
                                  .party_id = 1,
                                  .consume_type = task.times};
  if (bonus) request.mission_stage_campaign_id = bonus->mission_stage_campaign_id;
  const auto started = ask<MissionStartExchange>(request);
  if (!started)
    throw std::runtime_error("mission " + std::to_string(task.mission_id) + " can't be started: " + body_);
  return *started;
}

std::optional<MissionResultResultProtocol::BODY> Traveller::play(Task task, Fighters party) {
  const auto waves = start(task).wave_list.value();
  const Plan plan = campaign_.plan(task.mission_id, task.difficulty, std::move(party), ++seed_);
  const Outcome outcome = fight(plan);
  MissionResultRequestBody result{.mission_id = task.mission_id, .difficulty = task.difficulty};
  result.assessment_rank = campaign_.assess(plan, task.difficulty, outcome).rank;
  result.mission_max_dmg = outcome.statistics.at(0)[EAggregateIndex::ePlayerMaxDamage];
  // Server waves and planned waves are matched by position. With two of three waves won, the ranks
  // are C, C, D, and only the first two waves count as kills.
  for (int i = 0; const auto& wave : waves) {
    const bool isWon = i < outcome.wavesWon;
    result.wave_assessment_list.push_back({wave.mission_wave_id, isWon ? Rank::eRankC : Rank::eRankD});
    if (isWon) result.mission_enemy_kill += plan.waves[i].size();
    ++i;
  }
  // A lost battle is reported too, so a refusal throws whether it was won or not.
  const auto paid = ask<MissionResultExchange>(result);
  if (!paid)
    throw std::runtime_error("the result of mission " + std::to_string(task.mission_id) + " is refused");
  return outcome.won ? paid : std::nullopt;
}

int Traveller::answer(const std::string& path, const std::string& sent) {
  server::Reply reply = game_.answer({path, headers_, sent});
  if (!reply.cookie.empty()) headers_["cookie"] = reply.cookie;
  body_ = std::move(reply.body);
  return reply.status;
}

}  // namespace simulator
