/*
 * Turns table rows and player records into the missions, fighters and commands that the battle
 * engine reads. Each fighter starts with the common values of fighter(); unitFighter() lays a
 * unit's row over them for enemies and the player's units alike, while the avatar gets its looks,
 * equipment and board instead. Later steps overwrite or add to what earlier ones set, so their
 * order matters. A helper that misses a row throws a Failure, which the public methods catch and
 * return, so no half-made list gets out.
 */
#include "entities/CMissionManager.h"

#include "entities/gdAvatar.h"
#include "entities/gdUnit.h"
#include "tables/gdTable.h"
#include "tables/rows/M_LvParam.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionEnemy.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_SpCard.h"

namespace btl {
namespace {

using namespace Table;

// The first is the id of the equipment row that stands in for a weapon when the avatar holds none.
// The second is the aiType every fighter starts with; enemies replace it by their own.
constexpr int bareHands = 1, playersAI = 6;

// Throws instead of returning null, so callers must sort out an id of 0 first wherever it means
// "none".
template <class Rows>
const typename Rows::Param& rowOf(const Rows& table, std::int64_t id) {
  if (const auto* row = table.Item(id)) return *row;
  throw Failure{std::string(Rows::Param::record().name) + " " + std::to_string(id) + " is missing"};
}

int number(auto value) { return static_cast<int>(value); }

// The order of the inner values differs from that of BasicStatus. All are plain numbers, so the
// compiler won't notice two that are swapped.
SBasicStatus statusOf(const BasicStatus& s) {
  return {s.HP, s.MOP, {s.Technique, s.Toughness, s.Power, s.Speed, s.Sense, s.Mental}};
}

// One without limits or costs.
SCommandInfo command(int id, int type, int turn, std::uint32_t skillset_id, int target_points,
                     std::string_view name1 = {}, std::string_view name2 = {}) {
  // Here -1 stands for "no limit" and the callers overwrite it where there is one. The skill set
  // takes the first efficacy place; the places after it are left for inchips.
  SCommandInfo info{.cmd_id = id,
                    .cmd_type = type,
                    .turn = turn,
                    .limit_category_id = -1,
                    .usage_count = -1,
                    .remain = -1,
                    .efficacy_id = {number(skillset_id)},
                    .inc_tgt_pts = target_points,
                    .dec_tgt_pts = target_points,
                    .enabled = 1};
  info.name1 = name1, info.name2 = name2;
  // A negative id marks an empty slot, since the default of 0 would pass for a chip.
  info.qel_inchip_id.fill(-1);
  return info;
}

SCommandInfo cardCommand(const gdTable& tables, int spcard_id) {
  SCommandInfo info = command(0, eID_CommandType::eCard, 0, 0, 0);
  // Without a card the command is still there, but has no uses and is disabled.
  info.usage_count = info.remain = info.enabled = 0;
  if (!spcard_id) return info;
  const auto& row = rowOf(tables.SpCard, spcard_id);
  info = command(spcard_id, row.cmd_type, row.turn, row.skillset_id, gdSkillBlock::TargetPoint(row.rarity),
                 row.name, row.name2);
  // A card can be used once in a battle. One with a special function starts out disabled.
  info.limit_category_id = row.use_limit_id, info.usage_count = info.remain = 1;
  info.special_function = row.sp_func, info.enabled = row.sp_func == 0;
  return info;
}

// The turn of the row is divided by 100 as a whole number, so 250 becomes 2.
SCommandInfo skillCommand(const M_SkillBlockRow& row) {
  SCommandInfo info = command(row.skillblock_id, row.cmd_type, row.turn / 100, row.skillset_id,
                              gdSkillBlock::TargetPoint(row.rarity), row.name, row.name_kana);
  info.need_op = number(row.need_mop), info.usage_count = info.remain = row.limit_use_cnt;
  return info;
}

// As its owner has named, grown and filled it.
SCommandInfo skillCommand(const gdTable& tables, const M_SkillBlockRow& row, const gdAvatar& avatar,
                          const gdSkillBlockPosition& block) {
  const gdBelongings& things = avatar.things();
  // Starts from the plain row, then replaces names, turn, cost and uses by those of the placed
  // block. The type, skill set and target points stay those of the row.
  SCommandInfo info = skillCommand(row);
  info.name1 = block.getName(things), info.name2 = block.getNameKana(things);
  info.turn = block.getAdjusted_Turn(things), info.need_op = block.getAdjusted_NeedMop(things);
  info.usage_count = info.remain = block.getUseCount(things);
  info.enabled = gdSkillBlock::IsEnable(avatar, &row);
  // The id is stored for empty slots too, but only a real chip adds an effect. Place 0 belongs to
  // the skill set, so the chip in slot 3 goes to efficacy place 4.
  for (int slot = 0; slot < 10; ++slot)
    if (const int chip = info.qel_inchip_id[slot] = block.getInChipID(slot, things); chip >= 0)
      info.efficacy_id[1 + slot] = number(rowOf(tables.Inchip, chip).effect_id);
  return info;
}

// What all fighters have in common; they begin with full HP and no aura.
SBattleAvatar fighter(std::int64_t id, int team, int level, const BasicStatus& status) {
  SBattleAvatar made{.guild = {EAGuildAdminRoleID::eGuildNormal}, .open_range = 1};
  SBattleParam& p = made.param;
  p.avatar_id = id, p.team_id = team, p.level = level;
  // Only the current values lose their aura; bs_max keeps the full amount.
  p.bs = p.bs_max = statusOf(status), p.bs.op = 0;
  p.addCmdCount = p.isOnline = 1, p.aiType = playersAI;
  // Values for fighters without a weapon row. equip() always replaces equipAdjust2 for the avatar,
  // but dmgCalcType only when it is armed.
  p.equipAdjust2 = 1000, p.dmgCalcType = eM_EquipBasicParamType::ePower;
  return made;
}

// The status comes from the caller, because enemies grow by the level table while the player's
// units bring their own.
SBattleAvatar unitFighter(const gdTable& tables, const M_UnitRow& row, std::int64_t id, int team, int level,
                          const BasicStatus& status, int awakenings) {
  SBattleAvatar made = fighter(id, team, level, status);
  SBattleParam& p = made.param;
  p.config.resset_id = row.unit_id, p.config.name = row.name1;
  p.charge_mop = number(row.charge_mop), p.btl_type = row.btl_type;
  p.equipAttack = number(row.atk), p.equipDefence = number(row.def);
  p.charaType0 = row.attr1, p.charaType1 = row.attr2, p.charaType2 = row.attr3;
  // Higher attributes of the row count as 4.
  p.attackAttr = std::min<int>(row.atk_attr, 4);

  // Places 0 and 5 are those of weapons.
  const std::pair<int, std::uint32_t> passives[] = {{1, row.init_skillset_id},
                                                    {2, row.aw_skillset_id1},
                                                    {3, row.aw_skillset_id2},
                                                    {4, row.aw_skillset_id3},
                                                    {6, row.aw_skillset_id4}};
  // The first passive is always there and each awakening opens one more: two awakenings fill
  // places 1, 2 and 3. Beyond four there is nothing left to open.
  for (const auto& [place, set] : std::span(passives).first(1 + std::min(awakenings, 4)))
    p.equip_efficacy_id[place] = number(set);
  p.attackCmd = command(1, eID_CommandType::eNormalAttack, row.turn, row.skillset_id, p.charge_mop);
  // An id of 0 means no block. Skills are packed without gaps, so a unit with only its first and
  // third block has them at 0 and 1.
  for (const int block : {row.skillblock_id1, row.skillblock_id2, row.skillblock_id3})
    if (block) p.skillCmds[p.skillCmdSize++] = skillCommand(rowOf(tables.SkillBlock, block));
  return made;
}

// The row holds the status at level 1. Each level gained adds the increments of one row, so an
// enemy of level 3 gets those for steps 1 and 2.
BasicStatus enemyStatus(const gdTable& tables, const M_UnitRow& unit, int level, const M_MissionWaveRow& w) {
  BasicStatus status = BasicStatus::of(unit);
  for (int step = 1; step < level; ++step)
    for (const auto& row : tables.LvParam)
      if (row.lv_param_type == unit.lv_param_type && row.lv_lower <= step && step <= row.lv_upper) {
        status += BasicStatus::ofIncrements(row);
        // Only the first row that covers the step counts, even if ranges overlap.
        break;
      }
  // The wave's own additions come last, in the order of BasicStatus's fields, and stop at the ends
  // of the range like any other sum.
  return status += {w.param_hp,  w.param_mop, w.param_power, w.param_tou,
                    w.param_spd, w.param_tec, w.param_sen,   w.param_mem};
}

SBattleAvatar createEnemyUnit(const gdTable& tables, const M_MissionEnemyRow& enemy,
                              const M_MissionWaveRow& wave, std::int64_t id, int team, int turn) {
  const auto& unit = rowOf(tables.Unit, enemy.unit_id);
  // Enemies have no record of awakenings; the 4 gives them all their passives.
  SBattleAvatar made =
      unitFighter(tables, unit, id, team, enemy.lv, enemyStatus(tables, unit, enemy.lv, wave), 4);
  SBattleParam& p = made.param;
  p.charge_mop += wave.param_charge_mop, p.equipAttack += wave.param_atk, p.equipDefence += wave.param_def;
  // These replace the values from fighter(), so they must come after it.
  p.addCmdCount = enemy.cmd_input_num, p.isAutoMode = 1, p.aiType = number(enemy.ai_id);
  // The last value moves the wait on to the slot at which the wave joins: a wait of 500 at turn 3
  // gives 3500. For a wave that is there from the start both waits are equal.
  p.aiParam = {number(enemy.wait_time),
               enemy.cmd_basic_value,
               enemy.cmd_basic_value_skill1,
               enemy.cmd_basic_value_skill2,
               enemy.cmd_basic_value_skill3,
               enemy.cmd_basic_value_non,
               number(enemy.wait_time + 1000 * turn)};
  return made;
}

SBattleAvatar createBattleAvatar_OriginalChara(const gdTable& tables, const gdUnit& unit,
                                               std::uint64_t player_id, int team) {
  const auto& row = rowOf(tables.Unit, unit.unit_id);
  SBattleAvatar made = unitFighter(tables, row, CMissionManager::battleIdOfUnit(unit.unit_id, team), team,
                                   unit.lv, unit.basic_status(), unit.awake_cnt);
  made.param.user_id = static_cast<std::int64_t>(player_id), made.param.btl_pow = number(row.cost);
  // The engine's order of Qel kinds is not that of QelStatus. The avatar's list further down has
  // to keep the same order.
  made.param.qel = {{row.qel_mani_lv, row.qel_emit_lv, row.qel_enha_lv, row.qel_trans_lv, row.qel_conj_lv,
                     row.qel_spec_lv}};
  return made;
}

// Fills places, skill sets, attack and defence from what the avatar wears, then makes the normal
// attack from the weapon or the bare hands.
void equip(const gdTable& tables, const gdAvatar& avatar, SBattleParam& p) {
  const auto main = avatar.equipment(), sub = avatar.sub_equipment(), shown = avatar.appearance_equipment();
  auto kindOf = [](const gdEquipment* piece) { return column(piece, &gdEquipment::equip_id); };
  // An id of 0 is an empty place and gives no skill set, while an unknown id fails the whole
  // answer.
  auto setOf = [&](std::int64_t id) { return id ? number(rowOf(tables.Equip, id).skillset_id) : 0; };
  for (int i = 0; i < gdEquipIndex::MAX; ++i) {
    p.equip_id[i] = kindOf(main[i]), p.sub_equip_id[i] = kindOf(sub[i]), p.app_equip_id[i] = kindOf(shown[i]);
    // Main pieces take the places from 0 and sub pieces those from 5. This runs before the bare
    // hands are put in, so their skill set serves only the normal attack and doesn't appear here.
    p.equip_efficacy_id[i] = setOf(p.equip_id[i]), p.equip_efficacy_id[5 + i] = setOf(p.sub_equip_id[i]);
  }
  p.config.aura_index = number(p.app_equip_id[gdEquipIndex::eAccessory1]);  // the place of the aura
  p.equipAttack = number(avatar.getAtk()), p.equipDefence = number(avatar.getDef());

  // Has to be read before the id of the bare hands is written to the same place, or everybody
  // would count as armed.
  const bool isArmed = p.equip_id[0];
  const auto& weapon = rowOf(tables.Equip, isArmed ? p.equip_id[0] : bareHands);
  p.equip_id[0] = weapon.equip_id, p.equipAdjust2 = number(weapon.param_effect);
  // A weapon decides how damage is worked out and which attribute it has. Bare hands leave both as
  // they were and add their own attack and defence to the avatar's.
  if (isArmed)
    p.dmgCalcType = weapon.ref_param, p.attackAttr = weapon.atk_attr;
  else
    p.equipAttack += number(weapon.atk), p.equipDefence += number(weapon.def);
  p.attackCmd =
      command(weapon.equip_id, eID_CommandType::eNormalAttack, weapon.turn / 100, weapon.skillset_id,
              gdSkillBlock::TargetPoint(weapon.rarity), weapon.name, weapon.description);
}

// Puts the blocks of the board into the fighter in the order of the board, which decides who gets
// the limited places.
void addBoard(const gdTable& tables, const gdAvatar& avatar, const gdAuraMemory& board, SBattleParam& p) {
  int passives = 0;
  for (const gdSkillBlockPosition& placed : board.contents) {
    if (!placed.skillblock_id) continue;
    const auto& row = rowOf(tables.SkillBlock, placed.skillblock_id);
    const bool isActive = row.type == eM_SkillBlockBlockType::eBlockType_Active;
    if (!isActive && row.type != eM_SkillBlockBlockType::eBlockType_Passive) continue;
    // Only the first three active blocks become commands. The first ten passive ones with a skill
    // set take effect, and one without a set uses up no place.
    if (isActive && p.skillCmdSize < 3)
      p.skillCmds[p.skillCmdSize++] = skillCommand(tables, row, avatar, placed);
    if (!isActive && row.skillset_id && passives < 10)
      p.skill_block_efficacy_id[passives++] = number(row.skillset_id);
    // Power doesn't depend on those places: a fourth active block still adds its own, as long as
    // the avatar has the block and may use it.
    if (const gdSkillBlock* block = placed.skillblock(avatar.things());
        block && gdSkillBlock::IsEnable(avatar, &row))
      p.btl_pow += number(block->Power(avatar.things()));
  }
}

SBattleAvatar createBattleAvatar_Avatar(const gdTable& tables, const CMissionManager::Party& party,
                                        int team) {
  const gdAvatar& avatar = *party.avatar;
  SBattleAvatar made =
      fighter(static_cast<std::int64_t>(party.player_id), team, avatar.lv, avatar.getAdjusted());
  made.guild.leader_role_type = EAGuildAdminRoleID::eGuildLeader;
  SBattleParam& p = made.param;
  p.user_id = p.avatar_id, p.btl_type = eM_UnitBattleType::eBT_BattleChara;
  // Must be set before addBoard(), which adds the power of each block to it.
  p.btl_pow = avatar.getAdjusted_battle_power(nullptr),
  p.charge_mop = number(avatar.getAdjusted_charge_mop());
  const AvatarConfig& look = avatar.avatar_config;
  // This assigns the whole config and resets what isn't named. The name, and the aura index that
  // equip() sets, must therefore come afterwards.
  p.config = {.voice = look.voice_set,
              .body = look.body_type,
              .face = look.face_id,
              .hair = look.hair_id,
              .hair_color = look.hair_color_id,
              .eyes_color = look.eyes_color_id};
  p.config.name = party.player_name;
  const QelStatus qel = avatar.getAdjusted_Qel();
  p.qel = {{qel.Manipulate, qel.Emit, qel.Enhance, qel.Transmute, qel.Conjure, qel.Special}};
  p.specialCardCmd = cardCommand(tables, party.spcard_id);
  equip(tables, avatar, p);
  // Without a board the avatar has just its normal attack and, if there is one, its card.
  if (party.board) addBoard(tables, avatar, *party.board, p);
  return made;
}

}  // namespace

Result<SMissionInfo> CMissionManager::createMissionInfo(const gdTable& tables, int mission_id,
                                                        std::span<const std::uint32_t> wave_ids) try {
  const auto& row = rowOf(tables.Mission, mission_id);
  const bool isGuild = row.mission_stage_id == guildBattleStage;
  // Checked before the loop, which reads one id for each wave. A mission of three waves takes
  // three ids and ignores further ones.
  if (!isGuild && wave_ids.size() < row.wave) return Failure{"the mission has more waves than were named"};
  SMissionInfo mission{
      mission_id, isGuild ? EMissionType::eMissionType_GuildBattle : EMissionType::eMissionType_Single,
      row.turn,   0,
      row.wave,   row.name};
  // A guild battle never touches the ids, so its list may be empty; its waves get 0 as their last
  // wave type.
  for (int i = 0; i < row.wave; ++i)
    mission.info.push_back(
        {number(row.background), number(row.skillset_id), row.name,
         SBattleInfo::ELastWaveType{isGuild ? 0 : rowOf(tables.MissionWave, wave_ids[i]).last_wave_type}});
  return mission;
} catch (const Failure& failure) {
  return failure;
}

Result<CMissionManager::Fighters> CMissionManager::createMisionEnemyListFromMissionWaveID(
    const gdTable& tables, std::uint32_t wave_id, int team, int turn) try {
  const auto& wave = rowOf(tables.MissionWave, wave_id);
  Fighters enemies;
  // Ids start at 26 times the wave's id and go up by one for each enemy: the third enemy of wave 2
  // is 99,000,054. Waves keep apart as long as none has more than 26 enemies.
  for (const auto& enemy : tables.MissionEnemy)
    if (enemy.enemy_grp_id == wave.enemy_set_id)
      enemies.push_back(createEnemyUnit(
          tables, enemy, wave, 99'000'000 + std::int64_t{26 * wave_id} + std::ssize(enemies), team, turn));
  // The set is searched for and not looked up by its id, so an unknown one shows only as an empty
  // list.
  if (enemies.empty()) return Failure{"enemy set " + std::to_string(wave.enemy_set_id) + " is missing"};
  return enemies;
} catch (const Failure& failure) {
  return failure;
}

Result<CMissionManager::Fighters> CMissionManager::createBattleAvatars(const gdTable& tables,
                                                                       const Party& party, int team) try {
  // The avatar and units are dereferenced below without another check. The board may be null and
  // is tested where it is used.
  if (!party.avatar || std::ranges::count(party.units, nullptr))
    return Failure{"a member of the party is missing"};
  Fighters fighters{createBattleAvatar_Avatar(tables, party, team)};
  for (const gdUnit* unit : party.units)
    fighters.push_back(createBattleAvatar_OriginalChara(tables, *unit, party.player_id, team));
  return fighters;
} catch (const Failure& failure) {
  return failure;
}

}  // namespace btl
