/*
 * Turns the awakenings named in the last reply into records that a screen can show without further
 * lookups. Awakened goes through the list for the wanted type, finds what the player holds and
 * passes both to the matching `recordOf`. That joins the current level with the count from the
 * reply and the master tables, and fills the part of Core that fits the mode.
 */
#include "game/units/awakening/CSynthesisData.h"

#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "entities/gdSkillBlock.h"
#include "game/units/UnitFacts.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_AwakeGetSkillBlock.h"
#include "tables/rows/M_UnitReward.h"
#include "ui/common/RewardCategory.h"

namespace {

// The count is that of this awakening: a reply may bring several of one thing, and the store has the last.
CSynthesisGrowth growthOf(const auto& held, int awake_cnt) {
  const auto& master = *held.Master();
  // With lv_max 50, 5 levels for an awakening and a count of 2 the cap is 50 + 5 * 2 = 60, of
  // which this awakening added 5.
  return {.Lv = held.lv,
          .MaxLv = master.lv_max + master.inc_lv_awake * awake_cnt,
          .AddLv = master.inc_lv_awake,
          .SynthesisCount = awake_cnt,
          .MaxSynthesis = master.awake_max,
          .AddSynthesis = 1};
}

CSynthesisData recordOf(const gdSkillBlock& block, const gdAwakeSkillBlock& awake) {
  CSynthesisSkillData skill{growthOf(block, awake.awake_cnt), block.name};
  for (const auto& slot : block.Inchips(gdUserData::Belongings())) {
    if (slot.isVoid()) continue;
    ++skill.MaxInchip;
    // A slot opens at its own count. At awakening 2, slots that need 0, 1, 2, 2 and 3 give 4 open
    // of 5, with 2 just opened.
    skill.InchipCount += slot.release_awake_cnt <= awake.awake_cnt;
    skill.AddInchip += slot.release_awake_cnt == awake.awake_cnt;
  }
  return {.IconResId = RewardCategory::GetIconResourceId(RewardCategory::RC_Block, block.skillblock_id),
          .SkillBlockId = block.skillblock_id,
          .Core = {.Skill = skill}};
}

std::string characteristicOf(const Table::M_UnitRow& unit, int awake_cnt) {
  // The text is taken when a skill set belongs to this awakening; without one the result is empty,
  // and so is a count outside 1 to 4.
  if (awake_cnt == 1 && unit.aw_skillset_id1) return unit.aw1_skill_description;
  if (awake_cnt == 2 && unit.aw_skillset_id2) return unit.aw2_skill_description;
  if (awake_cnt == 3 && unit.aw_skillset_id3) return unit.aw3_skill_description;
  if (awake_cnt == 4 && unit.aw_skillset_id4) return unit.aw4_skill_description;
  return {};
}

std::string learningOf(const gdAwakeUnit& awake) {
  for (const auto& row : gdTable::Instance()->AwakeGetSkillBlock)
    if (row.unit_id == awake.unit_id && row.awake_cnt == awake.awake_cnt)
      return RewardCategory::GetName(RewardCategory::RC_Block, row.skillblock_id, 0);
  return {};
}

CSynthesisBonusData bonusOf(const Table::M_UnitRow& unit) {
  for (const auto& row : gdTable::Instance()->UnitReward)
    if (row.unit_id == unit.unit_id && row.category == Table::eM_UnitRewardRewardCategory::eAwakeReward)
      return {unit.name1, unit.name2, row.num, RewardCategory::GetIconResourceId(row.type, row.value)};
  // Without a reward row the number and the icon stay 0.
  return {unit.name1, unit.name2};
}

CSynthesisData recordOf(const gdUnit& unit, const gdAwakeUnit& awake) {
  const auto& master = *unit.Master();
  CSynthesisData data{
      .Mode = awake.is_limit ? SynthesisMode::UnitBonus : SynthesisMode::Unit,
      .IconResId = RewardCategory::GetIconResourceId(RewardCategory::RC_Character, unit.unit_id),
      .BigIconResId = illustOf(unit),
      .UnitId = unit.unit_id};
  // At the limit the reward is told in place of the growth, so Unit stays empty and Mode must say
  // so.
  if (awake.is_limit)
    data.Core.Bonus = bonusOf(master);
  else
    data.Core.Unit = {growthOf(unit, awake.awake_cnt), master.name1, master.name2,
                      characteristicOf(master, awake.awake_cnt), learningOf(awake)};
  return data;
}

}  // namespace

std::vector<CSynthesisData> CSynthesisData::Awakened(SynthesisType type) {
  std::vector<CSynthesisData> records;
  const auto add = [&](const auto* held, const auto& awake) {
    // `recordOf` reads through both pointers unchecked, so what isn't held or has no master row is
    // left out here.
    if (held && held->Master()) records.push_back(recordOf(*held, awake));
  };
  if (type == SynthesisType::SkillBlock)
    for (const auto& awake : gdUserData::SkillBlock().AwakeList)
      add(gdUserData::SkillBlock().GetSkillBlock(awake.skillblock_id), awake);
  else
    for (const auto& awake : gdUserData::Unit().AwakeList)
      add(gdUserData::Unit().Character.find(awake.unit_id), awake);
  return records;
}
