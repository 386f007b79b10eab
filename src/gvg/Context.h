#pragma once
#include <span>

#include "engine/data/Record.h"
#include "gvg/Codes.h"
#include "gvg/FixedText.h"

// The whole state of a battle. These bytes are what a suspended battle saves, so no field may move.
//
//   for (const SBattleAvatar& fighter : context.fighters()) show(fighter.param.config.name.view());
//
// A context has 240 kB: pass it by reference.
namespace btl {

constexpr int maxTeamSize = 13, maxFighters = 26, maxCommands = 52, maxEffects = 160, frontRowSize = 5;

struct SAvatarConfig {
  std::int32_t resset_id = 0;  // the id of a unit; 0 for an avatar
  std::int32_t voice = 0, body = 0, pad = 0;
  FixedText<40> name;
  std::int32_t face = 0, hair = 0, body_color = 0, hair_color = 0, eyes_color = 0, aura_index = 0;
  RECORD(SAvatarConfig, resset_id, voice, body, pad, name, face, hair, body_color, hair_color, eyes_color,
         aura_index)
};

struct SBasicStatus {
  enum Index { Technique, Toughness, Power, Speed, Sence, Mental };
  std::int32_t hp = 0, op = 0;
  std::array<std::int32_t, 6> st{};
  RECORD(SBasicStatus, hp, op, st)
};

struct SQelStatus {
  enum Index { Manipulate, Emit, Enhance, Transmute, Conjure, Special };
  std::array<std::int32_t, 6> m_params{};
  RECORD(SQelStatus, m_params)
};

// Something that lasts on a fighter. One that has ended leaves a gap of zeros in the list.
struct SEffect {
  std::int64_t avatar_id = 0;  // who gave it
  std::int32_t m_eEffectID = 0, m_nCreateTurn = 0, m_eAttribute = 0;
  std::int32_t m_eCategory = 0;  // 1: it came with the passives, and nothing takes it away
  std::array<std::int32_t, 4> m_param{};
  RECORD(SEffect, avatar_id, m_eEffectID, m_nCreateTurn, m_eAttribute, m_eCategory, m_param)

  int amount() const { return m_param[0]; }
  int end() const { return m_param[1]; }   // it is over when so many turns have been played; 0: never
  int uses() const { return m_param[2]; }  // 0: as often as it comes to it
  bool innate() const { return m_eCategory == 1; }
};

struct SEffectList {
  std::int32_t m_nSize = 0, pad = 0;
  std::array<SEffect, maxEffects> m_effects{};
  RECORD(SEffectList, m_nSize, pad, m_effects)
};

struct SAggregate {
  std::array<std::int32_t, 64> sample{};
  RECORD(SAggregate, sample)

  std::int32_t operator[](EAggregateIndex index) const { return sample[static_cast<int>(index)]; }
  std::int32_t& operator[](EAggregateIndex index) { return sample[static_cast<int>(index)]; }
};

// A command that a fighter knows.
struct SCommandInfo {
  std::int32_t cmd_id = 0;  // of the weapon, skill block or card
  std::int32_t cmd_type = 0, turn = 0, need_op = 0;
  std::int32_t limit_category_id = 0, usage_count = 0, remain = 0;  // -1: no limit
  FixedText<64> name1, name2;
  std::array<std::int32_t, 10> qel_inchip_id{};
  std::array<std::int32_t, 11> efficacy_id{};  // its own skill set, then those of its chips
  std::int32_t inc_tgt_pts = 0, dec_tgt_pts = 0, special_function = 0, enabled = 0;
  RECORD(SCommandInfo, cmd_id, cmd_type, turn, need_op, limit_category_id, usage_count, remain, name1, name2,
         qel_inchip_id, efficacy_id, inc_tgt_pts, dec_tgt_pts, special_function, enabled)
};

struct SBattleParam {
  std::int64_t avatar_id = 0, user_id = 0;
  std::int32_t btl_pow = 0, charge_mop = 0;
  SAvatarConfig config;
  std::array<std::int64_t, 5> equip_id{}, sub_equip_id{}, app_equip_id{};
  std::int32_t team_id = 0;      // 0 red, 1 blue; in missions the player is blue
  std::int32_t addCmdCount = 0;  // how many of its commands may wait
  std::int32_t position = 0;     // 0 front, 1 rear
  std::int32_t level = 0, combo_count = 0, btl_type = 0;
  // The maxima follow the effects. The six values stay as they were built; client infos have what they are
  // now.
  SBasicStatus bs_max, bs;
  SQelStatus qel;
  std::int32_t isStatusDown = 0, deadTurn = 0, comboStartTurn = 0;
  std::int32_t equipAttack = 0, equipDefence = 0, equipAdjust1 = 0, equipAdjust2 = 0, skillAttack = 0;
  std::int32_t dmgCalcType = 0, charaType0 = 0, charaType1 = 0, charaType2 = 0, attackAttr = 0, tgt_pts = 0;
  SEffectList effects;
  std::array<std::int32_t, 10> equip_efficacy_id{};
  std::array<std::int32_t, 32> skill_block_efficacy_id{};
  SAggregate aggregate;
  std::int32_t inputTurn = 0, isOnline = 0, isAutoMode = 0, aiType = 0;
  std::array<std::int32_t, 8>
      aiParam{};  // 0 its wait, 1 to 5 the weights of its choices, 6 its first wait's end
  SCommandInfo attackCmd, specialCardCmd;
  std::int32_t pad3 = 0, skillCmdSize = 0;
  std::array<SCommandInfo, 4> skillCmds{};
  std::array<std::int32_t, 8> work{};  // the engine's
  RECORD(SBattleParam, avatar_id, user_id, btl_pow, charge_mop, config, equip_id, sub_equip_id, app_equip_id,
         team_id, addCmdCount, position, level, combo_count, btl_type, bs_max, bs, qel, isStatusDown,
         deadTurn, comboStartTurn, equipAttack, equipDefence, equipAdjust1, equipAdjust2, skillAttack,
         dmgCalcType, charaType0, charaType1, charaType2, attackAttr, tgt_pts, effects, equip_efficacy_id,
         skill_block_efficacy_id, aggregate, inputTurn, isOnline, isAutoMode, aiType, aiParam, attackCmd,
         specialCardCmd, pad3, skillCmdSize, skillCmds, work)
};

struct SAvatarStatus {
  std::array<std::int8_t, 128> st{};
  RECORD(SAvatarStatus, st)
};

struct SGuildParam {
  EAGuildAdminRoleID leader_role_type{};
  std::int32_t lv1_efficacy_id = 0, lv2_efficacy_id = 0, lv3_efficacy_id = 0, lv4_efficacy_id = 0,
               lv5_efficacy_id = 0;
  RECORD(SGuildParam, leader_role_type, lv1_efficacy_id, lv2_efficacy_id, lv3_efficacy_id, lv4_efficacy_id,
         lv5_efficacy_id)
};

struct SChangeRequest {
  std::int64_t avatar_id = 0;
  std::int32_t reqTurn = 0, pad = 0;
  RECORD(SChangeRequest, avatar_id, reqTurn, pad)
};

// Those in the rear who have asked for this fighter's place.
struct SChangeRequestList {
  std::int32_t reqSize = 0, pad = 0;
  std::int64_t forwardReq = 0;
  std::array<SChangeRequest, maxTeamSize> reqs{};
  RECORD(SChangeRequestList, reqSize, pad, forwardReq, reqs)
};

struct SBattleAvatar {
  SBattleParam param;
  SAvatarStatus st;
  SGuildParam guild;
  SChangeRequestList chngReq;
  std::int32_t open_range = 0, pad = 0;
  RECORD(SBattleAvatar, param, st, guild, chngReq, open_range, pad)

  std::int64_t id() const { return param.avatar_id; }
  int team() const { return param.team_id; }
  bool isAlive() const { return param.bs.hp > 0; }
  bool isInFront() const { return param.position == 0; }
  bool isSupport() const { return param.btl_type == 2; }
  std::span<const SEffect> effects() const {
    return std::span(param.effects.m_effects).first(param.effects.m_nSize);
  }
};

struct SAvatarList {
  std::int32_t avatarSize = 0, pad = 0;
  std::array<SBattleAvatar, maxFighters> avatars{};
  RECORD(SAvatarList, avatarSize, pad, avatars)
};

struct STeamInfo {
  std::int64_t guild_id = 0;
  FixedText<40> name;
  std::int32_t btl_pow_max = 0, btl_pow = 0;  // the HP of those who fight
  std::array<std::int64_t, 3> cmdAvatarID{};  // who has acted in a row so far
  std::int32_t team_combo = 0, max_team_combo = 0;
  RECORD(STeamInfo, guild_id, name, btl_pow_max, btl_pow, cmdAvatarID, team_combo, max_team_combo)
};

// A command that waits. Whoever gives it fills in `avatar_id`, `tgt` and `cmd_id`.
struct SBattleCommand {
  std::int64_t avatar_id = 0, tgt = 0;
  EBattleCommandID cmd_id{};
  std::int16_t srt = 0;
  std::int32_t trgTurn = 0, id = 0;
  std::int8_t status0 = 0;  // for how many more turns it is stunned
  std::int8_t status1 = 0, status2 = 0, status3 = 0;
  std::int32_t cmd_type = 0, create_turn = 0;
  RECORD(SBattleCommand, avatar_id, tgt, cmd_id, srt, trgTurn, id, status0, status1, status2, status3,
         cmd_type, create_turn)
};

// In the order in which they come due.
struct SCommandStack {
  std::int32_t cmdSize = 0, pad = 0;
  std::array<SBattleCommand, maxCommands> cmds{};
  RECORD(SCommandStack, cmdSize, pad, cmds)
};

struct SBattleResult {
  std::int32_t mres = 0;  // 1: finished
  std::int32_t cont = 0;  // how often it was continued
  std::int16_t isFirstCmd = 0, firstCmdTeam = 0;
  std::int16_t winTeam = 0;  // 2: nobody
  std::int16_t isTurnOver = 0;
  std::array<std::int32_t, 32> work{};  // the engine's
  RECORD(SBattleResult, mres, cont, isFirstCmd, firstCmdTeam, winTeam, isTurnOver, work)
};

struct SErrorInfo {
  std::int32_t result_code = 0, pad = 0;
  FixedText<32> description;
  RECORD(SErrorInfo, result_code, pad, description)
};

struct SBattleContext {
  std::int64_t ver = 0;
  std::int32_t battle = 0;  // the wave, from 0
  std::int32_t turn = 0, rSeed = 0, genUID = 0, mis = 0, rSeedAI = 0;
  std::array<STeamInfo, 2> team{};
  SAvatarList avatars;
  SCommandStack cmds;
  SBattleResult res;
  SErrorInfo errInfo;
  RECORD(SBattleContext, ver, battle, turn, rSeed, genUID, mis, rSeedAI, team, avatars, cmds, res, errInfo)

  // These trust the counts: what comes from outside goes through `gvg::checkContext` first.
  std::span<SBattleAvatar> fighters() { return std::span(avatars.avatars).first(avatars.avatarSize); }
  std::span<const SBattleAvatar> fighters() const { return const_cast<SBattleContext*>(this)->fighters(); }
  std::span<SBattleCommand> commands() { return std::span(cmds.cmds).first(cmds.cmdSize); }
  std::span<const SBattleCommand> commands() const { return const_cast<SBattleContext*>(this)->commands(); }
  // Null when there is none.
  SBattleAvatar* find(std::int64_t avatar_id) {
    for (SBattleAvatar& fighter : fighters())
      if (fighter.id() == avatar_id) return &fighter;
    return nullptr;
  }
  const SBattleAvatar* find(std::int64_t id) const { return const_cast<SBattleContext*>(this)->find(id); }
  bool isFinished() const { return res.mres == 1; }
};

}  // namespace btl
