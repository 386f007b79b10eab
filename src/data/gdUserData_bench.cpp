/*
 * Measures how long it takes to load a whole player and then to ask each chip for its slot and
 * each avatar for its battle power. The reply is built once, with 500 or 5000 chips, and taken in
 * anew in each round, so the cost of replacing held records is part of the time.
 */
#include <benchmark/benchmark.h>

#include "data/Data_test.h"
#include "data/gdUserDataAvatar.h"
#include "entities/gdInchip.h"
#include "protocol/Session.h"
#include "tables/rows/M_SkillBlock.h"

namespace {

// A player with so many chips, most of them in skill blocks that lie on the avatars' memories.
PlayerResultProtocol player(int chips) {
  PlayerResultProtocol reply;
  auto& body = reply.body;
  body.u_avatar.emplace(3);
  body.u_equip.emplace();
  body.u_skill_block.emplace();
  body.u_inchip.emplace();
  for (int i = 1; i <= chips; ++i) {
    body.u_inchip->push_back({.inchip_no = static_cast<std::uint64_t>(i), .btl_power = 1});
    body.u_equip->push_back({.equip_no = static_cast<std::uint64_t>(i), .btl_power = 1});
  }
  // Ten chips to a block: with 500 chips there are 50 blocks, the first with chips 1 to 10, the
  // last with 491 to 500.
  for (int i = 0; i < chips / 10; ++i) {
    bsNetResCommonSkillBlock block;
    block.skillblock_id = static_cast<std::uint16_t>(i + 1);
    for (int slot = 0; slot < 10; ++slot)
      block.*block.slot[slot] = static_cast<std::uint64_t>(10 * i + slot + 1);
    body.u_skill_block->push_back(block);
  }
  for (int i = 0; i < 3; ++i) {
    bsNetResCommonAvatar& avatar = (*body.u_avatar)[i];
    avatar.avatar_no = static_cast<std::uint8_t>(i + 1);
    avatar.am_no_single = 1;
    avatar.equip1 = static_cast<std::uint64_t>(i + 1);
    // Each avatar has all blocks on memory 1, the one that am_no_single chooses, so the work grows
    // with the chips for each of the three.
    for (const auto& block : *body.u_skill_block)
      avatar.u_skillblock_position.push_back({.am_no = 1, .skillblock_id = block.skillblock_id});
  }
  return reply;
}

// Ten times the records may take at most fifteen times as long.
void LoadAndAskForAll(benchmark::State& state) {
  TestData data;
  const PlayerRequestBody sent;
  const PlayerResultProtocol reply = player(static_cast<int>(state.range(0)));
  // The blocks' rows in the master table are made before the clock starts.
  for (const auto& block : *reply.body.u_skill_block) {
    Table::M_SkillBlockRow row{block.skillblock_id};
    row.type = Table::eM_SkillBlockBlockType::eBlockType_Active;
    gdTable::Instance()->SkillBlock.AddParam(row);
  }
  for (auto _ : state) {
    // Handed over as a finished structure, so that reading JSON is not measured.
    PlayerExchange::receiver.received(&sent, reply);
    for (const gdInchip& chip : gdUserData::Inchip().QelInchip)
      benchmark::DoNotOptimize(chip.EquipSlot(gdUserData::Belongings()));
    for (const gdAvatar& avatar : gdUserData::Avatar().Character)
      benchmark::DoNotOptimize(avatar.getAdjusted_battle_power(true));
  }
}
BENCHMARK(LoadAndAskForAll)->Arg(500)->Arg(5000)->Unit(benchmark::kMillisecond);

}  // namespace
