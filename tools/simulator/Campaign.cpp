#include "tools/simulator/Campaign.h"

#include <random>

#include "app/Folders.h"
#include "data/CMissionManager.h"
#include "data/gdAvatar.h"
#include "data/gdUnit.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "gvg/formats/MasterFile.h"
#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_Mission.h"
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

template <class T>
T readContent(const char* name) {
  return valueOf(fromJson<T>(readText(Folders::content() / name).value_or("")));
}

const auto& rowOf(const auto& table, int id) {
  if (!table.Item(id)) throw std::runtime_error("there is no row " + std::to_string(id));
  return *table.Item(id);
}

void raise(const gdTable& tables, auto& record, int lv_type, int level) {
  if (const auto* row = rules::levelRow(tables, lv_type, level))
    rules::addExp(tables, record, row->total_exp);
}

}  // namespace

Campaign::Campaign() : tables_(std::make_unique<gdTable>()) {
  auto packed = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  auto before = std::exchange(gdTable::BuiltIn, packed);
  tables_->CreateRegident();
  gdTable::BuiltIn = std::move(before);
  master_ = valueOf(gvg::readMaster(gvg::writeMaster(*tables_)));
}

Campaign::~Campaign() = default;

Fighters Campaign::startingParty(int level, std::vector<int> unit_ids) const {
  const FirstAvatar first = readContent<Avatars>("server/avatars.json").first_avatar;
  const bsNetResCommonUParty party = readContent<Parties>("server.json").u_party.at(0);
  if (unit_ids.empty()) unit_ids = {party.unit_id1, party.unit_id2, party.unit_id3, party.unit_id4};
  std::erase(unit_ids, 0);

  const auto things = std::make_shared<gdBelongings>();
  auto own = [&](std::uint16_t equip_id) {
    gdEquipment piece{rules::newEquipment(*tables_, rowOf(tables_->Equip, equip_id).equip_id)};
    piece.equip_no = equip_id;
    things->Equipment.Equipment.add(piece);
    return piece.equip_no;
  };
  const int curve = rowOf(tables_->AvatarQelType, first.avatar_qel_type_id).lv_type;
  bsNetResCommonAvatar record = rules::newAvatar(*tables_, first.avatar_qel_type_id);
  record.equip1 = own(first.equip_id1), record.equip3 = own(first.equip_id3);
  raise(*tables_, record, curve, level);
  const gdAvatar avatar(record, things);

  std::vector<gdUnit> units;
  for (const int id : unit_ids) {
    const auto& row = rowOf(tables_->Unit, id);
    raise(*tables_, units.emplace_back(rules::newUnit(*tables_, row.unit_id)), row.lv_type, level);
  }
  CMissionManager::Party members{1, "あなた", &avatar, nullptr, {}, party.spcard_id};
  for (const gdUnit& unit : units) members.units.push_back(&unit);
  return valueOf(CMissionManager::createBattleAvatars(*tables_, members, 1));
}

Plan Campaign::plan(int mission_id, int difficulty, Fighters party, std::uint32_t seed) const {
  Plan made{master_, mission_id, seed, std::move(party)};
  std::mt19937 chance(seed);
  for (int number = 1; number <= rowOf(tables_->Mission, mission_id).wave; ++number) {
    std::uint32_t wave_id = 0, weights = 0;
    for (const auto& wave : tables_->MissionWave)
      if (wave.mission_id == mission_id && wave.difficulty == difficulty && wave.wave_num == number &&
          wave.weight && chance() % (weights += wave.weight) < wave.weight)
        wave_id = wave.mission_wave_id;
    made.waves.push_back(
        valueOf(CMissionManager::createMisionEnemyListFromMissionWaveID(*tables_, wave_id, 0)));
  }
  return made;
}

std::vector<Campaign::Trial> Campaign::trials() const {
  std::vector<Trial> all;
  for (const auto& row : tables_->Mission) {
    if (row.play_index) all.push_back({row.mission_id, 1, row.play_index});
    if (row.play_index_hard) all.push_back({row.mission_id, 2, row.play_index_hard});
  }
  return all;
}

}  // namespace simulator
