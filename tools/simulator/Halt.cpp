/*
 * Makes good players at chosen points of the campaign and measures how they fare. `halts` has
 * travellers win island after island and keeps a copy of each at every halt. `Halt::play` then
 * changes and prepares these copies in the given way, fights on all cores and returns the means.
 * The stored players stay unspent, so that several ways can be compared from the same start.
 */
#include "tools/simulator/Halt.h"

#include <atomic>
#include <thread>

#include "gvg/SkillKinds.h"
#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "tables/rows/M_EffectContent.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SkillSet.h"
#include "tables/rows/M_Unit.h"

namespace simulator {
namespace {

using server::Player;

// The next island, and the last but one on hard. After the last island they are the second and the third,
// both on hard. Of each the first, third and sixth mission.
std::vector<std::pair<int, int>> missionsAfter(const std::vector<std::vector<int>>& islands,
                                               std::size_t count) {
  // With `count` 2 of five islands, the normal missions come from the third island and the hard
  // ones from the first. Before the end `count` must be at least 2, or `count - 2` has no island.
  std::vector<std::pair<int, int>> all;
  const bool isOver = count == islands.size();
  for (const int number : {0, 2, 5}) {
    all.emplace_back(islands[isOver ? 1 : count][number], isOver ? 2 : 1);
    all.emplace_back(islands[isOver ? 2 : count - 2][number], 2);
  }
  return all;
}

// Adds up the foes' HP by attribute, leaving out `Nothing`, and takes the largest sum. If that is
// attribute 0, the better hand is 2 and the worse is 1. Supports keep their own.
void choose(Plan& plan, bool isBetter) {
  std::array<int, gvg::Nothing + 1> hp{};
  for (const Fighters& wave : plan.waves)
    for (const SBattleAvatar& foe : wave) hp[foe.param.attackAttr] += foe.param.bs.hp;
  const auto most = std::max_element(hp.begin(), hp.begin() + gvg::Nothing) - hp.begin();
  for (SBattleAvatar& fighter : plan.party)
    if (!fighter.isSupport()) fighter.param.attackAttr = static_cast<int>(most + (isBetter ? 2 : 1)) % 3;
}

// It heals its own side, or keeps harm from it.
bool protects(const gdTable& tables, const Table::M_SkillBlockRow& block) {
  using A = gvg::Aspect;
  using K = gvg::EffectKind;
  constexpr auto safety = A::HP | A::MaxHP | A::Healing | A::Toughness | A::Mental | A::Guard;
  for (const auto& line : tables.SkillSet)
    for (const std::uint32_t id : {line.effect_id1, line.effect_id2}) {
      if (line.skillset_id != block.skillset_id || !id) continue;
      const K& kind = gvg::effectKind(tables.EffectContent.Item(id)->effect_type);
      // An effect counts if it's positive, no counter, and either about harm taken or limited to
      // the aspects in `safety`. One that also raises another aspect doesn't count.
      if (kind.sign > 0 && kind.family != K::Counter && (kind.family == K::Taken || !(kind.value & ~safety)))
        return true;
    }
  return false;
}

}  // namespace

void win(const Campaign& campaign, Traveller& traveller, std::uint16_t mission_id) {
  for (int tries = 0; tries < 5; ++tries) {
    traveller.wait(TimeSpan::hours(1));
    // Prepares a copy that only fights. Of all this, just the layout of the blocks is written
    // back, so the traveller's points and materials remain unspent.
    const Player ready = prepared(campaign.tables(), traveller.now());
    traveller.change([&](server::Call& call) {  // the blocks that lie there grow
      call.player.u_avatar.front().u_skillblock_position = ready.u_avatar.front().u_skillblock_position;
    });
    if (traveller.play({mission_id}, traveller.party(ready))) return;
  }
  throw std::runtime_error("nobody wins mission " + std::to_string(mission_id));
}

// `islands` must ascend, as each traveller only goes forward: for {2, 5} they cross two islands,
// are copied, and cross three more. All halts share the journey, so nothing is won twice.
std::vector<Halt> halts(const Campaign& campaign, int players, std::initializer_list<std::size_t> islands) {
  std::vector<Halt> all;
  const auto missions = campaign.islands();
  for (const std::size_t count : islands)
    all.push_back({.islands = count, .missions = missionsAfter(missions, count), .campaign = &campaign});
  for (int seed = 1; seed <= players; ++seed) {
    const auto traveller = std::make_shared<Traveller>(campaign, seed);
    std::size_t crossed = 0;
    for (Halt& halt : all) {
      for (; crossed < halt.islands; ++crossed)
        for (const int mission_id : missions[crossed]) win(campaign, *traveller, mission_id);
      halt.players.push_back(traveller->now());
      if (crossed < 3) halt.players.back().u_inchip.clear();  // they can't be set yet
      // Each traveller takes the place of the one before, so the last one makes the parties for
      // all players.
      halt.host = traveller;
    }
  }
  return all;
}

// Every way meets the same missions and seeds, so differences between two means come from the way
// itself. `before` runs ahead of the preparation and `after` behind it.
Mean Halt::play(const Way& way, int battles) const {
  std::vector<Fighters> parties;
  for (Player player : players) {
    if (way.before) way.before(campaign->tables(), player);
    player = prepared(campaign->tables(), std::move(player), worth);
    if (way.after) way.after(campaign->tables(), player);
    parties.push_back(host->party(player, way.hasCard ? spcard_id : 0));
  }
  std::vector<Mean> each(battles * missions.size());
  std::atomic<std::size_t> next = 0;
  const auto fightOn = [&] {
    // The counter hands each index to one thread only, and each thread writes just the elements it
    // got, so no lock is needed. With six missions, index 14 is mission 2 with seed 2.
    for (std::size_t i; (i = next++) < each.size();) {
      const auto [mission_id, difficulty] = missions[i % missions.size()];
      const auto seed = static_cast<std::uint32_t>(i / missions.size());
      Plan plan = campaign->plan(mission_id, difficulty, parties[seed % parties.size()], seed);
      if (way.hand != Way::Own) choose(plan, way.hand == Way::Better);
      if (way.isByHand) plan.leader = byHand(plan.master, way.aims);
      const Outcome outcome = fight(plan);
      each[i] = {1. * outcome.turns, 1. * outcome.falls,
                 1. * campaign->assess(plan, difficulty, outcome).score};
    }
  };
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i) threads.emplace_back(fightOn);
  // Destroying a `jthread` joins it, so all results are there before they're read.
  threads.clear();
  Mean mean;
  for (const auto& [turns, falls, score] : each)
    mean.turns += turns / each.size(), mean.falls += falls / each.size(), mean.score += score / each.size();
  return mean;
}

void bring(const gdTable& tables, Player& player, std::span<const std::uint16_t> unit_ids) {
  // Has to be read before the units are cleared.
  const int lv = player.u_unit.front().lv;
  player.u_unit.clear();
  for (std::size_t i = 0; i < unit_ids.size(); ++i) {
    player.u_party.front().*bsNetResCommonUParty::unit_id[i] = unit_ids[i];
    auto& unit = player.u_unit.emplace_back(rules::newUnit(tables, unit_ids[i]));
    const int curve = tables.Unit.Item(unit_ids[i])->lv_type;
    // The same level can take different experience on each companion's curve, so the total is
    // looked up one by one.
    rules::addExp(tables, unit, rules::levelRow(tables, curve, lv)->total_exp);
  }
}

// Takes the blocks from what the player owns, so a layout made afterwards can't use them. The
// points go into `inc_pow` alone.
void expose(const gdTable& tables, Player& player) {
  std::erase_if(player.u_skill_block, [&](const auto& block) {
    return protects(tables, *tables.SkillBlock.Item(block.skillblock_id));
  });
  spendPoints(tables, player.u_avatar.front(), {&bsNetResCommonAvatar::inc_pow});
}

}  // namespace simulator
