#pragma once
#include "gvg/Context.h"

// What the engine answers with: the entries of a turn's log, what is shown of a fighter, targets and hints.
namespace btl {

struct SBattleCommandLog {
  std::int64_t m_avatarID = 0, m_targetavatarID = 0;
  ELogType m_type{};
  std::int32_t m_param0 = 0, m_param1 = 0, m_param2 = 0, m_param3 = 0, m_param4 = 0, m_param5 = 0,
               m_param6 = 0;
  RECORD(SBattleCommandLog, m_avatarID, m_targetavatarID, m_type, m_param0, m_param1, m_param2, m_param3,
         m_param4, m_param5, m_param6)

  // What it shows; `eNull` for the entries that change something.
  EAvatarAction action() const {
    return m_type == ELogType::eLogType_AvatarAction ? EAvatarAction{m_param0} : EAvatarAction::eNull;
  }
};

constexpr int maxLogEntries = 512;

struct SBattleCommandLogs {
  std::int32_t m_commandLogSize = 0, padding = 0;
  std::array<SBattleCommandLog, maxLogEntries> m_commandLogs{};

  std::span<const SBattleCommandLog> entries() const {
    return std::span(m_commandLogs).first(m_commandLogSize);
  }
};

struct SBattleClientInfo {
  // `Reason` has the bits of `EReasonAddCommand`; `turn` is the delay and `aura` the cost.
  struct Attack {
    std::int32_t Enable = 0, commandID = 0, Reason = 0, turn = 0, aura = 0, remain = 0, usage_count = 0,
                 commandType = 0;
  };
  struct Card {
    std::int32_t Enable = 0, Reason = 0, commandID = 0, turn = 0, aura = 0, remain = 0, usage_count = 0;
    std::int16_t commandType = 0, pad = 0;
  };
  struct Skill : Attack {
    std::array<std::int32_t, 10> in_chip_id{};
  };
  struct PositionChange {
    std::int32_t Enable = 0, Reason = 0, turn = 0, aura = 0, remain = 0, usage_count = 0;
  };

  std::int64_t avatar_id = 0, user_id = 0;
  std::int32_t open_range = 0, btl_type = 0;
  FixedText<40> name;
  std::int32_t level = 0, btl_power = 0, HP = 0, maxHP = 0, aura = 0, maxAura = 0, autoMode = 0, online = 0;
  std::int32_t attackAttribute = 0, position = 0, charge_mop = 0;
  std::int32_t tec = 0, tou = 0, pow = 0, spd = 0, sen = 0, men = 0, tgt_pts = 0, team_id = 0;
  EAGuildAdminRoleID leader_role_type{};
  Attack attackCommand;
  Card skillCardCommand;
  std::int32_t skillCommandSize = 0;
  std::array<Skill, 3> skillCommand{};
  PositionChange positionChangeCommand;
  // The effects in force, each with the turns that it has left, or -1 when it lasts.
  std::int32_t buffer_size = 0;
  std::array<std::int32_t, maxEffects> buffers{}, param0{};
};
using SBattleClientInfo26 = std::array<SBattleClientInfo, maxFighters>;

struct SSelectedAvatar {
  std::int64_t avatar_id = 0;
  ETargetReason eReason{};  // `eRandom`: one of those among whom chance will choose
  std::int32_t pad = 0;
};

struct SAvatarDisplayInfo {
  std::int64_t avatarID = 0, targetAvatarID = 0;
  std::int32_t isExclamationMark = 0, eThreatAuraEffect = 0;
};

struct SCommandDisplayInfo {
  std::int64_t targetAvatarID = 0;
  std::int32_t nID = 0, isEnemyInclude = 0, isEnemyNegative_Red = 0, isEnemyNegative_Blue = 0,
               isEnemyNegative_Purple = 0, isAllyInclude = 0, isOwner = 0, nTotalDamage = 0;
};

}  // namespace btl
