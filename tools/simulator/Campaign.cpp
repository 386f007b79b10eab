/*
 * Turns the game's tables into battles and judges how they ended. The constructor loads the tables
 * and makes the battle rules from the same rows, so both agree on ids. A party from startingParty
 * goes into plan, which draws the enemies of each wave, and assess then gives the outcome of that
 * plan a score and a rank. The other methods search the tables for missions and for companions who
 * may join them. Rows that rowOf doesn't find and failed results are thrown as runtime errors.
 */
#include "tools/simulator/Campaign.h"

#include <bit>
#include <random>
#include <ranges>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "entities/CMissionManager.h"
#include "entities/MissionScore.h"
#include "entities/gdAvatar.h"
#include "entities/gdUnit.h"
#include "gvg/formats/MasterFile.h"
#include "rules/Growth.h"
#include "rules/Missions.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_MissionWave.h"

namespace simulator {
namespace {

// What the server's content says of a new player.
struct Parties {
  std::vector<bsNetResCommonUParty> u_party;
  RECORD(Parties, u_party)
};
struct FirstAvatar {
  std::uint16_t avatar_qel_type_id = 0, equip_id1 = 0, equip_id3 = 0;
  RECORD(FirstAvatar, avatar_qel_type_id, equip_id1, equip_id3)
};
struct Avatars {
  FirstAvatar first_avatar;
  RECORD(Avatars, first_avatar)
};

template <class T>
T valueOf(Result<T> result) {
  if (!result) throw std::runtime_error(result.error());
  return *std::move(result);
}

// A file that can't be read is handed to the parser as empty text, so it's the parser's answer
// that decides whether this throws.
template <class T>
T readContent(const char* name) {
  return valueOf(fromJson<T>(readText(Folders::content() / name).value_or("")));
}

const auto& rowOf(const auto& table, int id) {
  if (!table.Item(id)) throw std::runtime_error("there is no row " + std::to_string(id));
  return *table.Item(id);
}

// Adds the whole experience of the level to what the record already has, so it suits a record that
// is still new. A level without a row leaves the record as it is.
void raise(const gdTable& tables, auto& record, int lv_type, int level) {
  if (const auto* row = rules::levelRow(tables, lv_type, level))
    rules::addExp(tables, record, row->total_exp);
}

}  // namespace

// The party is the first one in the server's content, with its third place given to firstDrawn.
// Empty places hold 0 and are left out, so there may be fewer companions than places.
struct Campaign::NewPlayer {
  FirstAvatar avatar = readContent<Avatars>("server/avatars.json").first_avatar;
  std::vector<int> companions;

  NewPlayer() {
    bsNetResCommonUParty party = readContent<Parties>("server.json").u_party.at(0);
    party.unit_id3 = firstDrawn;
    for (const auto slot : bsNetResCommonUParty::unit_id)
      if (party.*slot) companions.push_back(party.*slot);
  }
};

// The loader is a static member that all tables share. It's swapped only while these are filled,
// and then put back for whoever set it before.
void Campaign::fill(gdTable& tables) {
  auto packed = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  auto before = std::exchange(gdTable::BuiltIn, packed);
  tables.CreateRegident();
  gdTable::BuiltIn = std::move(before);
}

Campaign::Campaign() : first_(std::make_unique<NewPlayer>()), tables_(std::make_unique<gdTable>()) {
  fill(*tables_);
  master_ = valueOf(gvg::readMaster(gvg::writeMaster(*tables_)));
}

// It has to stand here, where NewPlayer and gdTable are complete types, because the unique_ptr
// members can't delete them from the header.
Campaign::~Campaign() = default;

Fighters Campaign::startingParty(int level, std::vector<int> unit_ids) const {
  const FirstAvatar& first = first_->avatar;
  const auto things = std::make_shared<gdBelongings>();
  // Puts a new piece among the belongings with its equip id as its number. The avatar's equip1 and
  // equip3 then name the pieces by that number.
  auto own = [&](std::uint16_t equip_id) {
    auto piece = rules::newEquipment(*tables_, rowOf(tables_->Equip, equip_id).equip_id);
    piece.equip_no = equip_id;
    things->Equipment.Equipment.add(gdEquipment{piece});
    return piece.equip_no;
  };
  const int curve = rowOf(tables_->AvatarQelType, first.avatar_qel_type_id).lv_type;
  bsNetResCommonAvatar avatar = rules::newAvatar(*tables_, first.avatar_qel_type_id);
  avatar.equip1 = own(first.equip_id1), avatar.equip3 = own(first.equip_id3);
  // The level must be reached before gdAvatar is built from the record in the next step.
  raise(*tables_, avatar, curve, level);
  const gdAvatar leader(avatar, things);

  std::vector<gdUnit> companions;
  for (const int id : unit_ids.empty() ? first_->companions : unit_ids) {
    const auto& row = rowOf(tables_->Unit, id);
    bsNetResCommonUnit unit = rules::newUnit(*tables_, row.unit_id);
    raise(*tables_, unit, row.lv_type, level);
    companions.emplace_back(unit);
  }
  CMissionManager::Party members{1, "あなた", &leader};
  // The party holds pointers into the vector, so they are taken only once it's complete. Another
  // emplace_back could move the units and leave the pointers dangling.
  for (const gdUnit& unit : companions) members.units.push_back(&unit);
  return valueOf(CMissionManager::createBattleAvatars(*tables_, members, 1));
}

std::vector<int> Campaign::companionsFor(int mission_id, std::vector<int> unit_ids,
                                         std::uint32_t avatar_btl_power) const {
  if (unit_ids.empty()) {
    unit_ids = first_->companions;
    for (const auto& reward : tables_->MissionClearReward)
      if (reward.type == Table::eID_ResourceCategory::eUnit)
        unit_ids.push_back(static_cast<int>(reward.value));
  }
  const int stage = rowOf(tables_->Mission, mission_id).mission_stage_id;
  // Each choice is a bit mask over the ids, and only masks with four bits count. Of five ids the
  // first tried is 01111, the ids 0 to 3, then 10111, the ids 0, 1, 2 and 4. With fewer than four
  // ids no mask fits and nobody is returned. The shift needs fewer than 32 ids, and each further
  // id doubles the work.
  for (unsigned choice = 0; choice < 1u << unit_ids.size(); ++choice) {
    if (std::popcount(choice) != 4) continue;
    std::vector<int> chosen;
    std::vector<rules::Member> members;
    for (std::size_t i = 0; i < unit_ids.size(); ++i) {
      if (!(choice >> i & 1)) continue;
      const auto& row = rowOf(tables_->Unit, chosen.emplace_back(unit_ids[i]));
      members.push_back({row.unit_id, row.atk_attr, row.rarity, row.btl_type, row.cost});
    }
    bool mayJoin = true;
    // Conditions of other stages count as fulfilled, so a stage without any takes the first four.
    for (const auto& condition : tables_->MissionJoinConditions)
      mayJoin &= condition.mission_stage_id != stage || rules::holds(condition, members, avatar_btl_power);
    if (mayJoin) return chosen;
  }
  return {};
}

Plan Campaign::plan(int mission_id, int difficulty, Fighters party, std::uint32_t seed) const {
  Plan made{master_, mission_id, seed, std::move(party)};
  std::mt19937 chance(seed);
  for (int number = 1; number <= rowOf(tables_->Mission, mission_id).wave; ++number) {
    std::uint32_t wave_id = 0, weights = 0;
    // Draws one row by weight in a single pass. Each row replaces the one before with the chance
    // of its weight in the sum so far. With weights 1 and 3 the first is taken at once, and the
    // second replaces it in 3 of 4 cases. Rows of weight 0 are skipped before the division, which
    // would otherwise be by zero if they came first. The same seed draws the same rows.
    for (const auto& wave : tables_->MissionWave)
      if (wave.mission_id == mission_id && wave.difficulty == difficulty && wave.wave_num == number &&
          wave.weight && chance() % (weights += wave.weight) < wave.weight)
        wave_id = wave.mission_wave_id;
    made.waves.push_back(
        valueOf(CMissionManager::createMisionEnemyListFromMissionWaveID(*tables_, wave_id, 0)));
  }
  return made;
}

Campaign::Assessment Campaign::assess(const Plan& plan, int difficulty, const Outcome& outcome) const {
  if (!outcome.won) return {0, Table::eM_MissionClearRewardResultRank::eRankD};
  const auto& mission = rowOf(tables_->Mission, plan.mission);
  const auto& row = rowOf(tables_->MissionAssessment,
                          difficulty == 2 ? mission.hard_assessment_id : mission.normal_assessment_id);
  std::vector<QelHits> hits;
  // The statistics are read in the order of the party. Place 0 is the avatar, whose type comes
  // from the new player, while the others are looked up as units by their resset_id.
  for (std::size_t i = 0; i < plan.party.size(); ++i)
    hits.push_back({i == 0 ? first_->avatar.avatar_qel_type_id
                           : rowOf(tables_->Unit, plan.party[i].param.config.resset_id).qel_type,
                    outcome.statistics[i][EAggregateIndex::ePlayerTotalHit]});
  const int score = missionScore(row, mission.turn, outcome.statistics[0], hits);
  return {score, clearRank(row, score)};
}

std::vector<Campaign::Trial> Campaign::trials() const {
  std::vector<Trial> all;
  // A level of 0 means no trial on that difficulty. A row with play_index 5 and play_index_hard 0
  // gives one trial, on difficulty 1.
  for (const auto& row : tables_->Mission) {
    if (row.play_index) all.push_back({row.mission_id, 1, row.play_index});
    if (row.play_index_hard) all.push_back({row.mission_id, 2, row.play_index_hard});
  }
  return all;
}

std::vector<std::vector<int>> Campaign::islands() const {
  // The map puts the areas in the order of sort_no, whatever their order in the table. Areas that
  // share a number become one island.
  std::map<int, std::vector<int>> all;
  for (const auto& area : tables_->MissionArea)
    if (area.type == Table::eM_MissionAreaMissionType::eCommon)
      for (const auto* stage : rules::stagesOf(*tables_, area.mission_area_id))
        for (const auto* mission : rules::missionsOf(*tables_, stage->mission_stage_id))
          all[area.sort_no].push_back(mission->mission_id);
  const auto islands = std::views::values(all);
  return {islands.begin(), islands.end()};
}

}  // namespace simulator
