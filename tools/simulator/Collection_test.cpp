// What there is to collect: enough to fill the lists, a case for each of their branches, and a way to each.
#include <gmock/gmock.h>

#include <set>

#include "rules/Chips.h"
#include "rules/Growth.h"
#include "rules/Recipes.h"
#include "server/ServerContent.h"
#include "server/account/AccountAnswers.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_AwakeGetSkillBlock.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_EffectContent.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Filter.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_MissionTreasure.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SkillBlockShape.h"
#include "tables/rows/M_SkillSet.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitReward.h"
#include "tables/rows/M_UseLimit.h"
#include "tools/simulator/Campaign.h"

namespace {

using namespace testing;
using Kind = Table::eID_ResourceCategory;
using Unit = Table::M_UnitRow;

// The test framework makes a new fixture for each test, so each one fills its own tables and can't
// disturb another. Units that the library excludes aren't among the companions, but they are still
// in tables.Unit.
struct Collection : Test {
  Collection() {
    simulator::Campaign::fill(tables);
    for (const Unit& unit : tables.Unit)
      if (!unit.library_exclusion_flag) companions.push_back(unit);
  }
  auto countOf(auto holds) const { return std::ranges::count_if(companions, holds); }

  gdTable tables;
  std::vector<Unit> companions;
};

// For each kind of filter, the value by which it finds a companion.
std::map<int, int> filterValues(const Unit& unit) {
  using Filter = Table::eM_FilterFilterType;
  const bool supports = unit.btl_type == Table::eM_UnitBattleType::eBT_SupportChara;
  // These values must match the filter column of the rows. A support companion without a first
  // skill set gives 99 as its attribute, whatever its atk_attr says, and 0 for its passive skill.
  // A qel type of Unknown or above is filed under 0.
  return {{Filter::eUnitRare, unit.rarity},
          {Filter::eUnitQelType, unit.qel_type >= Table::eID_QelType::Unknown ? 0 : unit.qel_type},
          {Filter::eUnitAttribute, supports ? 99 : unit.atk_attr},
          {Filter::ePassiveSkill, unit.init_skillset_id != 0}};
}

TEST_F(Collection, EveryCompanionHasItsFiltersAndEveryFilterFindsTwo) {
  EXPECT_GE(companions.size(), 30u);
  std::map<std::pair<int, int>, int> found;
  // Each filter starts at 0, so one that finds nobody stays in the map and fails the last check.
  // The empty unit only serves to tell which four types are looked at.
  for (const auto& row : tables.Filter)
    if (filterValues({}).contains(row.type)) found[{row.type, row.filter}] = 0;
  for (const Unit& unit : companions)
    for (const auto& value : filterValues(unit)) {
      // Has to be asked before the count goes up, because the index below would add the missing
      // filter by itself.
      EXPECT_TRUE(found.contains(value)) << unit.name1 << " passes every filter of type " << value.first;
      ++found[value];
    }
  EXPECT_THAT(found, Each(Pair(_, Ge(2))));
}

// The numbers are exact. A new companion that lacks one of these things changes them, and so does
// giving one to a companion that lacked it.
TEST_F(Collection, SomeCompanionsLackWhatTheOthersHave) {
  EXPECT_EQ(countOf([](const Unit& unit) { return !unit.init_skillset_id; }), 3);
  EXPECT_EQ(countOf([](const Unit& unit) {
              // Joined bit by bit, the ids are 0 only if all five are. So this companion is also
              // one of the three counted above.
              return !(unit.init_skillset_id | unit.aw_skillset_id1 | unit.aw_skillset_id2 |
                       unit.aw_skillset_id3 | unit.aw_skillset_id4);
            }),
            1);
  EXPECT_EQ(countOf([](const Unit& unit) { return !unit.skillblock_id1; }), 1);
  EXPECT_EQ(countOf([](const Unit& unit) { return unit.name2.empty(); }), 2);
}

TEST_F(Collection, EveryCompanionTeachesABlockForTheBoardAndRewardsItsLastAwakening) {
  // Counts the rows of both tables together: 4 blocks and 3 rewards make 7 entries. The last check
  // wants a unit with exactly 7, whoever it is.
  std::map<int, int> entries;  // of each one's item page
  std::set<int> teachers, givers;
  for (const auto& row : tables.AwakeGetSkillBlock) {
    ++entries[row.unit_id];
    // Blocks of the unit type don't count as teaching, but their rows still count as entries.
    if (tables.SkillBlock.Item(row.skillblock_id)->type != Table::eM_SkillBlockBlockType::eBlockType_Unit)
      teachers.insert(row.unit_id);
  }
  for (const auto& row : tables.UnitReward) {
    ++entries[row.unit_id];
    if (row.category == Table::eM_UnitRewardRewardCategory::eAwakeReward) givers.insert(row.unit_id);
  }
  for (const Unit& unit : companions) {
    EXPECT_THAT(teachers, Contains(unit.unit_id));
    EXPECT_THAT(givers, Contains(unit.unit_id));
  }
  EXPECT_THAT(entries, Contains(Pair(_, 7)));
}

TEST_F(Collection, EachAwakeningAddsToWhatItsCompanionHas) {
  for (const Unit& unit : companions) {
    std::map<std::uint32_t, std::int32_t> strongest;  // of each kind only this one counts
    // The order matters: each set is compared with those before it, from the first skill set
    // through the awakenings.
    for (const auto set : {unit.init_skillset_id, unit.aw_skillset_id1, unit.aw_skillset_id2,
                           unit.aw_skillset_id3, unit.aw_skillset_id4})
      for (const auto& line : tables.SkillSet)
        for (const auto id : {line.effect_id1, line.effect_id2, line.effect_id3}) {
          if (!id || line.skillset_id != set) continue;
          const auto& effect = *tables.EffectContent.Item(id);
          // For a kind not seen before, emplace has already stored this very value, so isNew must
          // excuse it from the comparison. After that a value has to be larger than the last: 10
          // and then 15 passes, 15 and then 15 fails, since the second would add nothing.
          const auto [before, isNew] = strongest.emplace(effect.effect_type, effect.param1);
          EXPECT_TRUE(isNew || before->second < effect.param1) << unit.name1 << ", set " << set;
          before->second = effect.param1;
        }
  }
}

TEST_F(Collection, EveryCompanionCardAndGrowthItemIsThereAtTheStartOrGivenByAMission) {
  using Thing = std::pair<int, int>;
  std::set<Thing> given;
  const auto content = server::Content::shipped();
  for (const auto& reward : content.of<server::NewPlayer>().rewards) given.emplace(reward.type, reward.value);
  bool awakensEarly = false;
  // At this point given holds only what a new player starts with. One of these three missions must
  // give a unit from that list, so that the player gets it a second time. Were the mission rewards
  // added first, each unit would find itself and the check would prove nothing.
  for (const auto& row : tables.MissionClearReward)
    awakensEarly |= row.mission_id >= 10011 && row.mission_id <= 10013 && row.type == Kind::eUnit &&
                    given.contains(Thing(row.type, row.value));
  EXPECT_TRUE(awakensEarly);

  for (const auto& row : tables.MissionClearReward) given.emplace(row.type, row.value);
  // Only the treasures of the S group count here, not those of the lower ranks.
  for (const auto& wave : tables.MissionWave)
    for (const auto& row : tables.MissionTreasure)
      if (row.result_reward_grp_id == wave.result_reward_grp_id_s) given.emplace(row.type, row.value);

  for (const Unit& unit : companions)
    EXPECT_TRUE(given.contains(Thing(Kind::eUnit, unit.unit_id))) << unit.name1;
  int cards = 0;
  for (const auto& card : tables.SpCard) {
    ++cards;
    EXPECT_TRUE(given.contains(Thing(Kind::eSpCard, card.spcard_id))) << card.name;
    EXPECT_TRUE(tables.UseLimit.Item(card.use_limit_id)) << card.name;
  }
  EXPECT_GE(cards, 24);
  std::vector<int> growthTypes;
  for (const auto& item : tables.Item) {
    if (item.category != Table::eM_ItemCategory::eCat03) continue;
    EXPECT_TRUE(given.contains(Thing(Kind::eItem, item.item_id))) << item.name;
    growthTypes.push_back(item.growth_type);
  }
  // Compares the whole list, repeats included: two items each of types 0, 1 and 2, and one each of
  // 4 and 5. Another item of the category needs its type added here.
  EXPECT_THAT(growthTypes, UnorderedElementsAre(0, 0, 1, 1, 2, 2, 4, 5));
}

TEST_F(Collection, BlocksAndChipsCanBeWonAndHaveTheirFilters) {
  using Filter = Table::eM_FilterFilterType;
  using Block = Table::eM_SkillBlockBlockType;
  using Pair = std::pair<int, int>;
  std::set<Pair> filters, treasures;
  std::set<int> ranks;
  for (const auto& row : tables.Filter) filters.emplace(row.type, row.filter);
  // Looks from the waves to the treasures, so a treasure group that no wave uses doesn't count as
  // a way to get something.
  for (const auto& wave : tables.MissionWave)
    for (const auto& row : tables.MissionTreasure)
      for (const auto group : {wave.result_reward_grp_id_c, wave.result_reward_grp_id_b,
                               wave.result_reward_grp_id_a, wave.result_reward_grp_id_s}) {
        if (row.result_reward_grp_id != group) continue;
        treasures.emplace(row.type, row.value);
        if (row.type == Kind::eInchip) ranks.insert(row.param_rank);
      }
  // A copy, because the test of awakening below asks for treasures alone, without the rewards and
  // lessons added here.
  std::set<Pair> given = treasures;
  for (const auto& row : tables.MissionClearReward) given.emplace(row.type, row.value);
  for (const auto& row : tables.AwakeGetSkillBlock) given.emplace(Kind::eSkillBlock, row.skillblock_id);

  // A set is sorted and holds each rank once, so this wants the ranks 0 to 5, without a gap and
  // without any other.
  EXPECT_THAT(ranks, ElementsAre(0, 1, 2, 3, 4, 5));
  for (const auto& chip : tables.Inchip) {
    EXPECT_THAT(given, Contains(Pair(Kind::eInchip, chip.inchip_id)));
    EXPECT_THAT(filters, IsSupersetOf({Pair(Filter::eInchipRare, chip.rarity),
                                       Pair(Filter::eInchipType, chip.slot_type)}));
  }
  std::map<int, int> ofType;
  for (const auto& block : tables.SkillBlock) {
    SCOPED_TRACE(block.name);
    const Pair thing(Kind::eSkillBlock, block.skillblock_id);
    const auto& shape = *tables.SkillBlockShape.Item(block.skill_block_shape_id);
    ++ofType[block.type];
    // Works in both directions: a block of the unit type must not be given anywhere, and all
    // others must be. The next line ties the library's flag to the same answer.
    EXPECT_EQ(given.contains(thing), block.type != Block::eBlockType_Unit);
    EXPECT_EQ(given.contains(thing), !block.library_exclusion_flag);
    EXPECT_THAT(
        filters,
        IsSupersetOf({Pair(Filter::eBlockType, block.type), Pair(Filter::eBlockRare, block.rarity),
                      Pair(Filter::eBlockHeight, shape.width), Pair(Filter::eBlockWidth, shape.height)}));
    const auto atFirst = rules::ChipStrip::of(block, 0);
    // Awakening beyond the maximum must change nothing, so 99 has to give the same strip as
    // awake_max.
    EXPECT_EQ(rules::ChipStrip::of(block, block.awake_max), rules::ChipStrip::of(block, 99));
    if (block.type == Block::eBlockType_Active) EXPECT_TRUE(atFirst.slots[0].IsEnable);
    // A block whose strip changes by awakening must be among the treasures. A clear reward or a
    // lesson from a companion isn't enough for it.
    if (atFirst != rules::ChipStrip::of(block, block.awake_max)) EXPECT_THAT(treasures, Contains(thing));
  }
  EXPECT_GE(ofType[Block::eBlockType_Active], 28);
  EXPECT_GE(ofType[Block::eBlockType_Passive], 12);
}

TEST_F(Collection, EveryPieceCanBeHadAndWhatCraftingUsesUpIsATreasure) {
  using Thing = std::pair<int, int>;
  constexpr int treasureIsle = 10053;  // drifts on, so nothing may lie there only
  std::set<int> groups;
  for (const auto& wave : tables.MissionWave)
    if (wave.mission_id != treasureIsle) groups.insert(wave.result_reward_grp_id_s);
  // Only what lies in the S group of a wave outside the treasure isle counts, for plans and items
  // alike.
  std::set<Thing> treasures;
  for (const auto& row : tables.MissionTreasure)
    if (groups.contains(row.result_reward_grp_id)) treasures.emplace(row.type, row.value);

  // Grows during the test: first the treasures and mission rewards are added, then what each plan
  // makes.
  std::set<int> pieces{2, 3, 4, 5, 6, 7};  // a new avatar chooses from these
  for (const auto& [type, value] : treasures)
    if (type == Kind::eEquip) pieces.insert(value);
  for (const auto& row : tables.MissionClearReward)
    if (row.type == Kind::eEquip) pieces.insert(row.value);
  // The order of the plans matters, as the product joins the pieces only after the plan's own
  // materials were checked. If a plan makes piece 20 from piece 3, a plan that uses 20 must come
  // later in the table. A plan can't need its own product either.
  for (const auto& plan : tables.Code) {
    SCOPED_TRACE(plan.name);
    EXPECT_TRUE(treasures.contains(Thing(Kind::eCode, plan.code_id)));
    std::set<int> items;
    for (const auto& [type, id, num] : rules::materialsOf(plan))
      if (type == Table::eM_CodeMateType::Item) {
        // The insertion fails for an item that the plan has already named, so the same item twice
        // in one plan is an error too.
        EXPECT_TRUE(items.insert(id).second && treasures.contains(Thing(Kind::eItem, id))) << id;
      } else if (type == Table::eM_CodeMateType::Equip) {
        EXPECT_TRUE(num == 1 && pieces.contains(id)) << id;  // found, or made from an earlier plan
      }
    if (plan.gene_type == Table::eM_CodeGeneType::Equip) pieces.insert(plan.gene_id);
  }
  // Pieces that the library excludes needn't be available.
  for (const auto& piece : tables.Equip)
    EXPECT_TRUE(piece.library_exclusion_flag || pieces.contains(piece.equip_id)) << piece.name;
  for (const auto& item : tables.Item)
    if (item.category == Table::eM_ItemCategory::eCat10 || item.category == Table::eM_ItemCategory::eCat02)
      EXPECT_TRUE(treasures.contains(Thing(Kind::eItem, item.item_id))) << item.name;
}

TEST_F(Collection, TheMissionThatOpensCraftingGivesAPlanAndItsMaterials) {
  std::map<int, std::map<int, int>> given;  // by kind and id
  for (const auto& row : tables.MissionClearReward)
    if (row.mission_id == 10022 && row.clear_cnt == 1 &&
        row.difficulty == Table::eM_MissionClearRewardMissonDiff::eNormal)
      given[row.type][row.value] += row.num;
  // Stops the test if it fails, since the next line reads the first plan.
  ASSERT_THAT(given[Kind::eCode], SizeIs(1));
  // Amounts from several rows were added up, so two rows of 2 cover a need of 4. A material that
  // isn't given at all reads as 0 and fails in the ordinary way.
  for (const auto& material : rules::materialsOf(*tables.Code.Item(given[Kind::eCode].begin()->first)))
    EXPECT_GE(given[material.isPiece() ? Kind::eEquip : Kind::eItem][material.id], material.num)
        << material.id;
}

TEST_F(Collection, WeaponsStrikeWithTheAttackThatTheyShow) {
  for (const auto& row : tables.Equip) EXPECT_EQ(row.param_effect, 1000u) << row.name;
}

TEST_F(Collection, EachValueOfEquipmentGrowsOnSomePieceAndQelOnlyAtEveryTenthLevel) {
  // The place in the array below where the qel values start. Whoever adds or moves a value there
  // must keep the six qel values last and adjust this number.
  constexpr int firstQel = 9;
  const auto valuesAt = [&](const auto& row, int lv) {
    const auto it = rules::newEquipment(tables, row.equip_id, lv);
    return std::array<std::int64_t, 15>{
        it.charge_mop,       it.inc_hp,          it.inc_mop,         it.inc_pow,         it.inc_tou,
        it.inc_spd,          it.inc_tec,         it.inc_sen,         it.inc_men,         it.inc_qel_enha_lv,
        it.inc_qel_trans_lv, it.inc_qel_emit_lv, it.inc_qel_conj_lv, it.inc_qel_mani_lv, it.inc_qel_spec_lv};
  };
  std::set<int> raised, growing;
  for (const auto& row : tables.Equip)
    for (int lv = 2; lv <= row.lv_max; ++lv) {
      // Compares each level with the one before. A change on reaching level 10 or 20 is allowed
      // for every value, one on reaching level 11 only for those before firstQel.
      const auto before = valuesAt(row, lv - 1), after = valuesAt(row, lv);
      for (int value = 0; value < std::ssize(after); ++value) {
        // Looks at level 1 just once for each piece, as the level before 2. A piece that can't
        // rise above level 1 adds nothing to either set.
        if (lv == 2 && before[value] > 0) raised.insert(value);
        if (after[value] == before[value]) continue;
        growing.insert(value);
        EXPECT_TRUE(value < firstQel || lv % 10 == 0) << row.name << " at level " << lv;
      }
    }
  // Size 15 means every value in the array, so adding one there changes both numbers.
  EXPECT_THAT(raised, SizeIs(15));
  EXPECT_THAT(growing, SizeIs(15));
}

// It goes by attack or defence alone. What a piece has in HP is worth 40 points at most, and so may be lost.
TEST_F(Collection, TheAutomaticSetUpTakesOffNothingThatIsMuchStronger) {
  using Piece = bsNetResCommonEquipment;
  std::map<int, std::vector<Piece>> kinds;
  // Every piece at every level competes with the others of its type, so a worn piece at a low
  // level is covered too.
  for (const auto& row : tables.Equip)
    for (int lv = 1; lv <= row.lv_max; ++lv)
      kinds[row.type].push_back(rules::newEquipment(tables, row.equip_id, lv));
  for (auto& [type, pieces] : kinds) {
    // Only weapons go by attack, and all other types by defence.
    const auto compared = type == Table::eM_EquipEquipType::eWeapon ? &Piece::atk : &Piece::def;
    std::ranges::sort(pieces, {}, compared);
    auto beaten = pieces.begin(), strongest = beaten;
    for (const Piece& taken : pieces) {
      // As the pieces are sorted, beaten only moves forward, past all that have strictly less than
      // the taken one. It stops at the taken piece at the latest and so needs no check for the
      // end. strongest keeps the highest power among those passed.
      for (; (*beaten).*compared < taken.*compared; ++beaten)
        if (beaten->btl_power > strongest->btl_power) strongest = beaten;
      // If a piece of power 130 has less attack than the taken one, a taken power of 95 passes, as
      // 135 is enough, and one of 85 fails with 125.
      EXPECT_GE(taken.btl_power + 40, strongest->btl_power)
          << taken.equip_id << " at level " << taken.lv << " for " << strongest->equip_id << " at level "
          << strongest->lv;
    }
  }
}

}  // namespace
