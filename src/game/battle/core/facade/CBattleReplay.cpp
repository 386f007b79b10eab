// A turn's log becomes events, and the shown slot follows it entry by entry.
#include "game/battle/core/facade/CBattle.h"
#include "gvg/CGvG.h"
#include "gvg/Statuses.h"

namespace btl {
namespace {

using enum ELogType;

// For developers: what `eCreateEffect` shows, and why.
std::optional<std::string> debugTextOf(int effect, EEffectCreateTypeReason reason) {
  // This one is checked before the table of statuses and has the same text whatever the reason.
  if (EEffectCreateType{effect} == EEffectCreateType::eFirstDown) return "ファーストダウン！";
  const auto status = std::ranges::find(gvg::statuses(), effect, &gvg::Status::id);
  // A status without a text gives nothing, and `show` then sends no debug line.
  if (status == gvg::statuses().end() || !status->text) return {};
  const std::string name = status->text;
  switch (reason) {
    using enum EEffectCreateTypeReason;
    case eCreate:
      return "＋" + name;
    case eMiss:
      return name + "(失敗)";
    case eRecover:
      return "－" + name + "(回復)";
    case eDamage:
      return "－" + name + "(被ダメージ)";
    case eTurn:
      return "－" + name + "(ターン経過)";
    case eDead:
      return "－" + name + "(戦闘不能)";
    default:
      return name;
  }
}

// Rebuilds the changed command from the entry's numbers. The four statuses share `m_param4`, one
// signed byte each, lowest first: 0x0102FF03 gives 3, -1, 2 and 1.
SBattleCommand changedBy(const SBattleCommandLog& log) {
  const auto status = [&](int byte) { return static_cast<std::int8_t>(log.m_param4 >> 8 * byte); };
  return {.avatar_id = log.m_avatarID,
          .cmd_id = static_cast<EBattleCommandID>(log.m_param1),
          .srt = static_cast<std::int16_t>(log.m_param3),
          .trgTurn = log.m_param2,
          .id = log.m_param0,
          .status0 = status(0),
          .status1 = status(1),
          .status2 = status(2),
          .status3 = status(3)};
}

// Effects without an icon, guards among them, are not announced when they are added.
bool hasIcon(int effect) {
  return CAvatarBuffer::convertEBuffIDtoEStatusIcon_Bad(effect) ||
         CAvatarBuffer::convertEBuffIDtoEStatusIcon_Change(effect);
}

}  // namespace

// `logs_` only points at the engine's entries. The indices given to `executeBattleCommandLog`
// belong to the log generated last, be it this one or that of a continue.
int CBattle::generateBattleCommandLogs() {
  logs_ = CGvG::battleGenerateBattleCommandLog(1).entries();
  return static_cast<int>(logs_.size());
}

int CBattle::generateContinueCommandLog(std::int64_t avatarID) {
  logs_ = CGvG::generateContinueCommandLog(avatarID).entries();
  return static_cast<int>(logs_.size());
}

// Entries are meant to be run in order, each once, since the shown slot is built up step by step.
// An index out of range does nothing.
void CBattle::executeBattleCommandLog(int index) {
  if (index < 0 || index >= std::ssize(logs_)) return;
  // A copy, so that both announcements below tell the same, whatever the engine does with its log
  // in between.
  const SBattleCommandLog log = logs_[index];
  if (log.m_type == eLogType_AvatarAction) {
    show(log);
  } else if (log.m_type == eLogType_PlaySE) {
    enum { Music, Sound, Voice };
    if (log.m_param0 == Music) onPlayBGM(log.m_param1);
    if (log.m_param0 == Sound) onPlaySE(log.m_param1);
    // The delay comes in thousandths of a second: 1500 becomes 1.5.
    if (log.m_param0 == Voice)
      onPlayVoice(log.m_avatarID, log.m_param1, static_cast<float>(log.m_param2) / 1000);
  } else {
    // Listeners hear of the change while slot 1 still has the old state, then again once the
    // engine has applied it.
    announce(log, false);
    CGvG::battleExecuteBattleCommandLog(1, index, 1);
    announce(log, true);
  }
  // Looks one entry ahead: if the turn progresses at index 8, the event comes after entry 7 has
  // been handled. After the last entry there is nothing to look at.
  if (index + 1 < std::ssize(logs_) && logs_[index + 1].m_type == eLogType_TurnProgress) onProgressTurn();
}

void CBattle::show(const SBattleCommandLog& log) {
  using enum EAvatarAction;
  const EAvatarAction action = log.action();
  // The text is put together only if someone listens.
  if (action == eCreateEffect && !onAvatarDebugLog.empty())
    if (const auto text = debugTextOf(log.m_param1, EEffectCreateTypeReason{log.m_param2}))
      onAvatarDebugLog(log.m_avatarID, *text);

  // Targets come as entries of their own before the attack. `m_param1` 0 starts a new list, so
  // three such entries in a row give the following `eAttackBegin` three targets.
  if (action == eAttackTarget) {
    if (log.m_param1 == 0) attackTargets.clear();
    attackTargets.push_back(log.m_targetavatarID);
    return;
  }
  // Any other action in between drops the gathered targets, so they can't end up with the wrong
  // action.
  if (action != eAttackBegin) attackTargets.clear();
  if (action != eAvatarAction_Effect_Status_Add || hasIcon(log.m_param1))
    onAvatarAction({log.m_avatarID,
                    log.m_targetavatarID,
                    action,
                    {log.m_param1, log.m_param2, log.m_param3, log.m_param4, log.m_param5, log.m_param6},
                    attackTargets});
  // `avatars` in the event points at this list, so a listener that needs the targets later must
  // copy them.
  attackTargets.clear();
}

// Called twice per entry, before and after it is applied; `isApplied` picks the matching events.
void CBattle::announce(const SBattleCommandLog& log, bool isApplied) {
  const auto& removed = isApplied ? onCommandUnregisterPost : onCommandUnregisterPre;
  const auto& changed = isApplied ? onCommandChangePost : onCommandChangePre;
  // The same number is read as either reason, and the entry's type decides which one is used.
  const auto whyRemoved = static_cast<ECommandRemoveReason>(log.m_param6);
  const ECommandChangeReason whyChanged{log.m_param6};
  switch (log.m_type) {
    case eLogType_RemoveCommand:
      removed({.avatarID = log.m_avatarID, .nID = log.m_param0}, whyRemoved);
      break;
    case eLogType_RemoveAllCommands: {
      // A copy of the shown stack, so listeners can't disturb the loop. Each command in it is
      // announced singly before the event for all.
      const SCommandStack stack = getBattleContext(1).cmds;
      for (const SBattleCommand& command : std::span(stack.cmds).first(stack.cmdSize))
        removed({.avatarID = command.avatar_id, .nID = command.id}, whyRemoved);
      onRemoveAllCommands();
      break;
    }
    case eLogType_ChangeCommand:
      changed(ICmd::create(*this, changedBy(log)), whyChanged);
      break;
    case eLogType_SwapCommand:
      // Has no counterpart afterwards, so the second call stays silent.
      if (!isApplied) onSwapCommandPre(log.m_param0, log.m_param1, whyChanged);
      break;
    case eLogType_Combo_Add:
      // A combo is told once, after it has been applied, and through two events. The action
      // carries no target and has the combo's number as its first parameter.
      if (!isApplied) break;
      onAvatarEffect(log.m_avatarID, log.m_targetavatarID, EAvatarEffect::eCombo, log.m_param3);
      onAvatarAction({log.m_avatarID, 0, EAvatarAction::eAttackCombo, {log.m_param3}});
      break;
    default:
      break;
  }
}

}  // namespace btl
