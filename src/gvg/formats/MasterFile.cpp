/*
 * Carries the part of the game tables that the rules need through a JSON text. writeMaster copies
 * rows into a File and prints it without checking them; readMaster parses a File and joins its
 * rows by id into a Master. Broken rules are thrown as a Failure by require and returned by
 * readMaster, so the caller gets a whole master or a reason. Skill sets are put together from
 * three tables: effects and targets are gathered first, then the sorted lines take copies of them.
 */
#include "gvg/formats/MasterFile.h"

#include "engine/data/Json.h"
#include "gvg/LoadedMaster.h"
#include "gvg/MissionInfo.h"
#include "gvg/SkillKinds.h"
#include "tables/gdTable.h"
#include "tables/ids/Skills.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_EffectContent.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionAIJudge.h"
#include "tables/rows/M_MissionAISet.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SkillSet.h"
#include "tables/rows/M_SkillTarget.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UseLimit.h"
#include "tables/rows/M_WeaponMotion.h"

namespace gvg {
namespace {

using namespace Table;

// Has just the columns that readMaster uses. One that the text leaves out stays 0.
struct MissionRow {
  int mission_id = 0, mission_stage_id = 0, wave = 0, turn = 0, background = 0, skillset_id = 0;
  RECORD(MissionRow, mission_id, mission_stage_id, wave, turn, background, skillset_id)
};
struct WaveRow {
  int mission_wave_id = 0, bgm = 0;
  RECORD(WaveRow, mission_wave_id, bgm)
};
// Units, weapons and skills share this shape, though writeMaster finds their ranges in different
// places.
struct RangeRow {
  int id = 0, range_type = 0;
  RECORD(RangeRow, id, range_type)
};

// The member names are the keys of the JSON text, so a renamed member no longer finds its rows in
// a text written before.
struct File {
  std::vector<M_SkillSetRow> SkillSet;
  std::vector<M_SkillTargetRow> SkillTarget;
  std::vector<M_EffectContentRow> EffectContent;
  std::vector<M_MissionAIJudgeRow> MissionAIJudge;
  std::vector<M_MissionAISetRow> MissionAISet;
  std::vector<M_UseLimitRow> UseLimit;
  std::vector<MissionRow> Mission;
  std::vector<WaveRow> MissionWave;
  std::vector<RangeRow> Unit, Equip, SkillBlock;
  RECORD(File, SkillSet, SkillTarget, EffectContent, MissionAIJudge, MissionAISet, UseLimit, Mission,
         MissionWave, Unit, Equip, SkillBlock)
};

int number(std::uint32_t value) { return static_cast<int>(value); }

// Names the table and the row in its complaint, as in "SkillSet 1: an effect has no row". Call it
// only from what runs inside readMaster, where the Failure is caught.
void require(bool holds, const char* table, std::uint32_t id, const char* complaint) {
  if (!holds) throw Failure{std::string(table) + " " + std::to_string(id) + ": " + complaint};
}

Master::Effect effectOf(const M_EffectContentRow& row) {
  require(effectKind(number(row.effect_type)).family != EffectKind::Unknown, "EffectContent", row.id,
          "unknown kind");
  // These enums are filled from numbers in the text, so they can hold values at or past MAX.
  require(row.atk_attr < eM_EffectContentEAttribute::MAX &&
              row.atk_calc_type < eM_EffectContentEAttackCalcType::MAX &&
              row.def_calc_type < eM_EffectContentEDefenceCalcType::MAX,
          "EffectContent", row.id, "unknown way to reckon");
  // Both bounds are allowed: 0 and 9,999,999 pass, -5 fails.
  for (const int param : {row.param1, row.param2, row.param3, row.param4})
    require(param >= 0 && param <= 9'999'999, "EffectContent", row.id, "a number is beyond its limits");
  return {number(row.effect_type),
          row.atk_attr,
          row.atk_calc_type,
          row.def_calc_type,
          row.param1,
          row.param2,
          row.param3,
          row.param4};
}

// A line that has its targets, but no effects yet.
Master::Line lineOf(const M_SkillTargetRow& r) {
  require(teamKind(r.tgt_team).side != TeamKind::Unknown, "SkillTarget", r.id, "unknown team");
  Master::Line line{r.tgt_team};
  for (const auto& [kind, value] : {std::pair{r.tgt_type1, r.value1},
                                    {r.tgt_type2, r.value2},
                                    {r.tgt_type3, r.value3},
                                    {r.tgt_type4, r.value4},
                                    {r.tgt_type5, r.value5},
                                    {r.tgt_type6, r.value6},
                                    {r.tgt_type7, r.value7},
                                    {r.tgt_type8, r.value8}}) {
    // Kind 0 marks an unused column and adds no filter, but it is looked up like the others, so
    // filterKind has to know it.
    require(filterKind(kind).family != FilterKind::Unknown, "SkillTarget", r.id, "unknown filter");
    if (kind) line.filters.push_back({kind, number(value)});
  }
  return line;
}

void addSkillSets(File& file, Master& master) {
  std::unordered_map<std::uint32_t, Master::Effect> effects;
  std::unordered_map<std::uint32_t, Master::Line> targets;
  // Rows are checked even if no skill set uses them. Of two rows with the same id the last one
  // wins.
  for (const auto& row : file.EffectContent) effects[row.id] = effectOf(row);
  for (const auto& row : file.SkillTarget) targets[row.id] = lineOf(row);
  // The order of lines in a set comes from here. Lines with equal inv_order stay as the file has
  // them.
  std::ranges::stable_sort(file.SkillSet, {}, &M_SkillSetRow::inv_order);
  for (const auto& r : file.SkillSet) {
    Master::SkillSet& set = master.skillSets.rows[number(r.skillset_id)];
    // The size is tested before the new line goes in, so a set can reach maxLines but not pass it.
    require(r.skillset_id && set.size() < Master::maxLines, "SkillSet", r.id,
            "it has no set, or one with too many lines");
    require(!r.tgt_id || targets.contains(r.tgt_id), "SkillSet", r.id, "its target has no row");
    // The line is a copy, because several lines can share a target and still have their own
    // strikes and effects. A tgt_id of 0 is allowed: unless a row has that id, the lookup makes an
    // empty line for it.
    Master::Line& line = set.emplace_back(targets[r.tgt_id]);
    // A line without a count strikes once: 0 becomes 1, 5 stays 5, and 200 becomes 99.
    line.strikes = number(std::clamp(r.atk_cnt, 1u, 99u));
    for (const auto id : {r.effect_id1, r.effect_id2, r.effect_id3, r.effect_id4, r.effect_id5, r.effect_id6,
                          r.effect_id7, r.effect_id8}) {
      // An id of 0 is an empty column. It is skipped, and the columns after it still count.
      require(!id || effects.contains(id), "SkillSet", r.id, "an effect has no row");
      if (id) line.effects.push_back(effects[id]);
    }
  }
}

void addJudgements(const File& file, Master& master) {
  for (const auto& use : file.MissionAISet) {
    const auto r =
        std::ranges::find(file.MissionAIJudge, use.judge_id, &M_MissionAIJudgeRow::mission_ai_judge_id);
    require(r != file.MissionAIJudge.end() && r->judge_type <= Master::Judgement::AuraAtLeast, "MissionAISet",
            use.mission_ai_set_id, "its judgement has no row, or is of an unknown kind");
    // A group's judgements stay in the order of MissionAISet. The weights must stand in the order
    // of the AI's choices, which are the attack, the three skills and doing nothing, as they are
    // matched by index there.
    master.judgements.rows[use.ai_grp_id].push_back(
        {r->judge_type,
         r->judge_value,
         {r->weight_atk, r->weight_skill1, r->weight_skill2, r->weight_skill3, r->weight_non}});
  }
}

// Keeps the long ones alone, so an id that has no row counts as not long.
std::unordered_set<int> longOnes(const std::vector<RangeRow>& rows) {
  std::unordered_set<int> ids;
  for (const auto& row : rows)
    if (row.range_type == eM_UnitRangeType::eRangeType_Long) ids.insert(row.id);
  return ids;
}

}  // namespace

std::string writeMaster(const gdTable& tables) {
  File file;
  auto take = [](auto& rows, const auto& table) {
    for (const auto& row : table) rows.push_back(row);
  };
  take(file.SkillSet, tables.SkillSet), take(file.SkillTarget, tables.SkillTarget);
  take(file.EffectContent, tables.EffectContent), take(file.MissionAIJudge, tables.MissionAIJudge);
  take(file.MissionAISet, tables.MissionAISet), take(file.UseLimit, tables.UseLimit);
  for (const auto& r : tables.Mission)
    file.Mission.push_back(
        {r.mission_id, r.mission_stage_id, r.wave, r.turn, number(r.background), number(r.skillset_id)});
  for (const auto& r : tables.MissionWave)
    file.MissionWave.push_back({number(r.mission_wave_id), number(r.bgm)});
  for (const auto& r : tables.Unit) file.Unit.push_back({r.unit_id, r.range_type});
  // The range stands in the motion's row and not in that of the weapon or skill. One whose motion
  // has no row is left out, and so isn't long for readMaster.
  auto addRange = [&](std::vector<RangeRow>& rows, int id, int motion_id) {
    if (const auto* motion = tables.WeaponMotion.Item(motion_id)) rows.push_back({id, motion->range_type});
  };
  for (const auto& r : tables.Equip) addRange(file.Equip, r.equip_id, r.weapon_motion_id);
  // For skills, weapon_type serves as the id of the motion.
  for (const auto& r : tables.SkillBlock) addRange(file.SkillBlock, r.skillblock_id, r.weapon_type);
  return toJson(file);
}

// The try spans the whole body, so a throw from any helper ends in the catch below and the
// unfinished master is dropped.
Result<std::shared_ptr<const Master>> readMaster(std::string_view text) try {
  auto file = fromJson<File>(text);
  if (!file) return Failure{file.error()};
  if (file->Mission.empty()) return Failure{"it has no mission"};
  Master master;
  addSkillSets(*file, master);
  addJudgements(*file, master);
  for (const auto& r : file->Mission) {
    require(r.turn >= 0, "Mission", r.mission_id, "its limit is below zero");
    // The stage is asked before the id, so the arena mission would still be of kind Guild if it
    // stood on the guild battle stage.
    const auto kind = r.mission_stage_id == btl::guildBattleStage ? Master::Mission::Guild
                      : r.mission_id == btl::arenaMission         ? Master::Mission::Arena
                                                                  : Master::Mission::Single;
    master.missions.rows[r.mission_id] = {kind, r.turn, r.wave, r.background, r.skillset_id};
  }
  // A wave without music is stored with 0, not left out.
  for (const auto& r : file->MissionWave) master.music.rows[r.mission_wave_id] = r.bgm;
  for (const auto& r : file->UseLimit)
    master.useLimits.rows[r.use_limit_id] = {number(r.category), r.use_limit_num};
  master.longUnits = longOnes(file->Unit);
  master.longWeapons = longOnes(file->Equip);
  master.longSkills = longOnes(file->SkillBlock);
  return std::make_shared<const Master>(std::move(master));
} catch (const Failure& failure) {
  return failure;
}

}  // namespace gvg
