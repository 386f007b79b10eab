/*
 * Numbers the commands, log entries, reasons, icons and statistics of a battle, and holds the
 * small functions that calculate with these numbers. meaningOf takes a command id apart into its
 * kind, the skill's place and whether the AI gave it; skillCommand goes the other way for a
 * player's skill. An enumerator without a value is one more than the one before it, so an
 * insertion shifts those that follow up to the next explicit value.
 */
#pragma once
#include <cstdint>

// The code lists of the battle engine. docs/battle.md says what a log is made of.
namespace btl {

// An AI command is the player's command plus 8: eSkill2 is 4 and eAI_Skill2 is 12. The value 8
// stays unused, and meaningOf depends on this distance.
enum class EBattleCommandID : std::int16_t {
  eNull = 0,
  eNormalAttack = 1,
  eSpecialCard,
  eSkill1,
  eSkill2,
  eSkill3,
  eSkill4,
  ePositionChange,
  eAI_NormalAttack = 9,
  eAI_SpecialCard,
  eAI_Skill1,
  eAI_Skill2,
  eAI_Skill3,
  eAI_Skill4,
  eAI_PositionChange,
};

// What a command id stands for: `meaningOf(EBattleCommandID::eAI_Skill2)` is {eSkill, 1, true}.
struct CommandMeaning {
  // The default makes an empty CommandMeaning the answer for an id that is no command.
  enum Kind { eUnknown, eAttack, eSkill, eSpecialCard, ePositionChange } kind = eUnknown;
  // It is 0 for the other kinds too, so check the kind before using it.
  int skill = 0;  // its place in `skillCmds`
  bool byAI = false;
};
// For eAI_Skill2, number is 12 and plain is 12 % 8 = 4; 12 > 8 sets byAI, and the skill's place is
// 4 - 3 = 1.
constexpr CommandMeaning meaningOf(EBattleCommandID id) {
  const int number = static_cast<int>(id), plain = number % 8;
  // Without the upper limit, 17 would pass as an attack, since 17 % 8 is 1. The last test catches
  // 8, which lies between the two ranges.
  if (number < 1 || number > 15 || plain == 0) return {};
  const bool byAI = number > 8;
  if (plain == 1) return {CommandMeaning::eAttack, 0, byAI};
  if (plain == 2) return {CommandMeaning::eSpecialCard, 0, byAI};
  if (plain == 7) return {CommandMeaning::ePositionChange, 0, byAI};
  // Only 3 to 6 are left here, which gives the places 0 to 3.
  return {CommandMeaning::eSkill, plain - 3, byAI};
}
// Expects a place from 0 to 3 and doesn't check it: 4 would give 7, which is ePositionChange.
constexpr EBattleCommandID skillCommand(int skill) { return static_cast<EBattleCommandID>(3 + skill); }

// Why a command can't be given: bits of one word.
struct EReasonAddCommand {
  // Each reason is a power of two, so several fit in one value: eDisable with eShortageAura is 16
  // + 256 = 272. Test for one with &, and compare with eSuccess only to learn that there is none.
  static constexpr std::int32_t eSuccess = 0, eInternalError = 2, eInternalError_CommandFull = 4,
                                eNotFoundAvatar = 8, eDisable = 16, eShortageAura = 256, eOverCommand = 512,
                                eTurnOverCommand = 1024, eBadStatus = 2048, eDead = 4096, eShortage = 8192;
};

// The values run from 0 to 5, from 10 to 33 and from 100 to 110. An entry added at the end of a
// group leaves the next group's numbers alone.
enum class ELogType : std::int32_t {
  eLogType_NOP = 0,
  eLogType_Random,
  eLogType_DecrimentDoubleUsageCount,
  eLogType_DecrimentCautionUsageCount,
  eLogType_PlaySE,
  eLogType_RecoverAvatarSkill,
  eLogType_TurnProgress = 10,
  eLogType_BattleWaveFinished,
  eLogType_FirstCommand,
  eLogType_ContinueBegin,
  eLogType_ContinueEnd,
  eLogType_ContinueBattle,
  eLogType_ContinueAvatar,
  eLogType_HP_Aura,
  eLogType_DeadAvatar,
  eLogType_Revive,
  eLogType_TargetPoint,
  eLogType_Combo_Start,
  eLogType_Combo_Add,
  eLogType_Combo_End,
  eLogType_FightingStrength,
  eLogType_TeamCombo_Set,
  eLogType_TeamCombo_Add,
  eLogType_TeamCombo_Reset,
  eLogType_ChangePosition,
  eLogType_ResetChangePosition,
  eLogType_ChangeCommand,
  eLogType_RemoveCommand,
  eLogType_RemoveAllCommands,
  eLogType_SwapCommand,
  eLogType_CreateAvatarEffect = 100,
  eLogType_AvatarEffectEnd,
  eLogType_AvatarEffectCleanUp,
  eLogType_AvatarEffectRemove,
  eLogType_AvatarEffectRemoveAll,
  eLogType_AvatarEffectRemoveAll_Inchip,
  eLogType_AvatarEffectSwap,
  eLogType_AvatarAnime,
  eLogType_AvatarAction,
  eLogType_Agg,
  eLogType_CountDownCountDown,
};

// Grouped like the log types, with explicit starts at 10, 50, 100 and 150. The damage and recovery
// entries take 100 to 109.
enum class EAvatarAction : std::int32_t {
  eNull = 0,
  eActionBegin = 10,
  eActionEnd,
  eTurnBegin,
  eTurnEnd,
  eRevive,
  eDown,
  eSlip_Down,
  eChangePosition,
  eFirstCommand,
  eTeamCombo,
  eHitCount,
  eAttackCombo,
  eCanNotAttack = 50,
  eAttackTarget,
  eAttackBeginFlag,
  eAttackBegin,
  eAttackEnd,
  eEffectBegin,
  eEffectEnd,
  eCreateEffect,
  eMotionTarget,
  eEffectParam,
  eEffect_HPDamage = 100,
  eEffect_HPDamage_Absorption,
  eEffect_HPDamage_Slip,
  eEffect_AuraDamage,
  eEffect_AuraDamage_Absorption,
  eEffect_AuraDamage_Slip,
  eEffect_HPRecover,
  eEffect_HPRecover_Distribute,
  eEffect_AuraRecover,
  eEffect_AuraRecover_Distribute,
  eAvatarAction_Effect_Status_Add = 150,
};

enum class ECommandChangeReason { eNull, eChange, eDelay, eAccel, eStun, eParalysis, eSwap, eShuffle };
enum class ECommandRemoveReason : std::uint32_t { eNull, eNormal, eWaste, eCommand, eDead };
enum class ETargetReason : std::int32_t { eNull, eNormal, eTargeted, eRandom };

// What `eCreateEffect` shows: one of these, or a `Status::Id` (gvg/Statuses.h).
enum class EEffectCreateType {
  eSpotLight = 1,
  eCaution_Avoid,
  eCaution_Counter,
  eBomb,
  eFirstDown,
  eCaution_CoverIn,
  eCaution_CoverOut,
};
// The values jump from 2 to 16, so eDead is 19 and not 6.
enum class EEffectCreateTypeReason { eNull, eCreate, eMiss, eRecover = 16, eDamage, eTurn, eDead };

// The icons of what lasts on a fighter, by their numbers.
enum class EStatusIcon_Bad {
  eDeadlyPoison,
  eCurse,
  eSleep,
  eParalysis,
  eConfusion,
  eCharm,
  eDarkness,
  eHyposthenia,
  eForcedVosk,
  eBurn,
};
// Counts from 0 like EStatusIcon_Bad, so a number alone doesn't name an icon: 0 is eSpotlight here
// and eDeadlyPoison there.
enum class EStatusIcon_Change { eSpotlight, eCaution, eDouble, eBombCountdown, eBomb };

enum class EAGuildAdminRoleID : std::int32_t { eNull, eGuildLeader, eGuildSubhead, eGuildNormal };

enum class EQueryInfo {
  eTurnTime = 1,  // in milliseconds
  eBackGround,
  eMaxWave,
  eBGM,
  eBGM_FromWaveID,
  eMapName,
  ePvPStartWaitTime,  // in milliseconds
};

// The statistics of a battle: `aggregate[EAggregateIndex::ePlayerKills]`.
enum class EAggregateIndex {
  eClearTurn,
  ePartyCritical,
  ePartySkillFinish,
  ePartyDead,
  // The four hit counters and the four damage counters further down have the same order, so one
  // offset serves both: 2 steps from Stone is Paper in either group.
  ePartyTotalHit_Stone,
  ePartyTotalHit_Scissors,
  ePartyTotalHit_Paper,
  ePartyTotalHit_Nothing,
  // These nine follow the order of EStatusIcon_Bad, as does the group that starts at
  // ePartyTotalTurn_GetDeadlyPoison: eParalysis is 3, and 8 + 3 = 11 is ePartyTotalTurn_Paralysis.
  // The tenth icon, eBurn, has no counter in either group.
  ePartyTotalTurn_DeadlyPoison,
  ePartyTotalTurn_Curse,
  ePartyTotalTurn_Sleep,
  ePartyTotalTurn_Paralysis,
  ePartyTotalTurn_Confusion,
  ePartyTotalTurn_Charm,
  ePartyTotalTurn_Darkness,
  ePartyTotalTurn_Hyposthenia,
  ePartyTotalTurn_ForcedVosk,
  ePartyTotalDamage_Stone,
  ePartyTotalDamage_Scissors,
  ePartyTotalDamage_Paper,
  ePartyTotalDamage_Nothing,
  ePartyTotalTurn_GetDeadlyPoison,
  ePartyTotalTurn_GetCurse,
  ePartyTotalTurn_GetSleep,
  ePartyTotalTurn_GetParalysis,
  ePartyTotalTurn_GetConfusion,
  ePartyTotalTurn_GetCharm,
  ePartyTotalTurn_GetDarkness,
  ePartyTotalTurn_GetHyposthenia,
  ePartyTotalTurn_GetForcedVosk,
  ePartyTotalDamage_NormalAttack,
  ePartyTotalDamage_SkillAttack,
  ePartyTotalDamage_Etc,
  ePlayerTotalHit,
  ePlayerEnemyAttackCount,
  ePlayerTotalRecovery,
  ePlayerBuffTurn,
  ePlayerDebuffTurn,
  ePlayerBuffStatusTurn,
  ePlayerSpecialCardCommand,
  ePlayerGotCommand,
  ePlayerCritical,
  ePlayerKills,
  ePlayerDead,
  ePlayerAttackCommand,
  ePartyCommand_Ally,
  ePartyCommand_Enemy,
  ePlayerCommand,
  ePlayerCommand_Forward,
  ePlayerSkillCommand1,
  ePlayerSkillCommand2,
  ePlayerSkillCommand3,
  ePlayerSkillCommand4,
  ePlayerSkillAttackCommand,
  ePlayerSkillRecoverCommand,
  ePlayerSkillSupportCommand,
  ePlayerSkillCommandCommand,
  ePlayerSkillExtraCommand,
  ePlayerOnline_Count,
  ePlayerSkillFinish,
  ePlayerMaxDamage,
  ePlayerChat,
  ePlayerTotalDamage,
  // Set by hand and not counted up: the last figure is 62, so 63 has no name.
  eAggregateIndex_Max = 64,
};
// Moves within a group of neighbouring figures, and doesn't check that the result is still in it.
constexpr EAggregateIndex operator+(EAggregateIndex first, int steps) {
  return static_cast<EAggregateIndex>(static_cast<int>(first) + steps);
}
// These are the same in the records of all members of a team.
constexpr bool isPartyFigure(EAggregateIndex index) {
  using enum EAggregateIndex;
  // The first comparison covers 0 to 32, eClearTurn included. The two command figures, 45 and 46,
  // stand among the players' own and must be named; so must a party figure added after
  // ePartyTotalDamage_Etc.
  return index <= ePartyTotalDamage_Etc || index == ePartyCommand_Ally || index == ePartyCommand_Enemy;
}

}  // namespace btl
