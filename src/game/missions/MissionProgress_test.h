#pragma once
#include "app/bsServerTime.h"
#include "game/missions/tree/MissionTree.h"
#include "server/Call.h"
#include "server/missions/MissionAnswers.h"
#include "tests/tools/PreparedPlayers.h"

// Players on their way through the missions:
//
//   Playing game(clearedUpTo(10022));
//   game.change(cleared(10011, EMissionDifficult::eHard, EMissionClearRank::eRankS));

// With no clears it was played once and lost.
inline Prepare cleared(std::uint16_t mission_id, std::uint8_t difficulty = 1, std::uint32_t rank = 3,
                       std::uint32_t clears = 1) {
  return [=](server::Call& call) {
    auto& all = call.own<server::Missions>().u_mission;
    std::erase_if(all,
                  [&](auto& old) { return old.mission_id == mission_id && old.difficulty == difficulty; });
    all.push_back({.mission_id = mission_id,
                   .difficulty = difficulty,
                   .clear_status = static_cast<std::uint8_t>(clears ? 2 : 1),
                   .play_cnt = std::max(clears, 1u),
                   .clear_cnt = clears,
                   .max_clear_rank = rank});
  };
}

// A newcomer who has won the islands' missions on normal, this one last.
inline Prepare clearedUpTo(std::uint16_t last) {
  return [=](server::Call& call) {
    Newcomer(call);
    for (std::uint16_t id = 10011; id <= last; ++id) cleared(id)(call);
  };
}

// Prepared players have seen all tutorials of the screens; this one has these still to come.
inline Prepare withUnseen(Prepare player, std::vector<int> tutorialIds) {
  return [=](server::Call& call) {
    player(call);
    for (const int id : tutorialIds) call.player.tutorial_scene &= ~(std::uint64_t{1} << id);
  };
}

// In the game's own table; the server knows nothing of it.
inline void endArea(std::uint16_t area_id, TimeSpan fromNow) {
  const_cast<Table::M_MissionAreaRow*>(gdOutGameMissionArea{area_id}.Master())->disp_ed_date =
      *Table::Date::parse((bsServerTime::get().GetDataTimeNow() + fromNow).text());
}
