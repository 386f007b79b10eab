#pragma once
#include <span>

#include "engine/data/Result.h"
#include "gvg/Context.h"
#include "gvg/MissionInfo.h"

class gdTable;
struct gdAuraMemory;
struct gdAvatar;
struct gdParty;
struct gdUnit;

// Makes the engine's records of missions and fighters. It reads nothing but its arguments, so the server can
// build anybody's fighters with it. A row or record that is missing fails the whole answer.
//
//   auto party = CMissionManager::createSingleBattleAvatas(gdUserData::Party().GetParty(party_id), 1);
//   auto enemies = CMissionManager::createMisionEnemyListFromMissionWaveID(tables, wave_id, 0);
namespace btl {

struct CMissionManager {
  using Fighters = std::vector<SBattleAvatar>;

  // Somebody's party. The avatar brings its belongings.
  struct Party {
    std::uint64_t player_id = 0;
    std::string player_name;
    const gdAvatar* avatar = nullptr;
    const gdAuraMemory* board = nullptr;  // may be none
    std::vector<const gdUnit*> units;
    int spcard_id = 0;
  };

  // `wave_ids` has the `M_MissionWave` of each wave; a guild battle needs none.
  static Result<SMissionInfo> createMissionInfo(const gdTable& tables, int mission_id,
                                                std::span<const std::uint32_t> wave_ids);

  // `turn` is that of the shown slot when the wave joins a running battle.
  static Result<Fighters> createMisionEnemyListFromMissionWaveID(const gdTable& tables, std::uint32_t wave_id,
                                                                 int team, int turn = 0);

  static std::int64_t battleIdOfUnit(std::uint16_t unit_id, int team) {
    return 90'000'000 + 20 * team + unit_id;
  }

  // The avatar, then the units.
  static Result<Fighters> createBattleAvatars(const gdTable& tables, const Party& party, int team);
  // The same for a party of who plays here, with the board for missions, so only the game has it. Fails
  // without a party.
  static Result<Fighters> createSingleBattleAvatas(const gdParty* party, int team);
};

}  // namespace btl
