/*
 * Turns the engine's waiting command into the form the stage uses, and passes the questions asked
 * of it on to the battle.
 */
#include "game/battle/core/facade/ICmd.h"

#include "game/battle/core/facade/CBattle.h"

namespace btl {

ICmd ICmd::create(CBattle& battle, const SBattleCommand& src) {
  // The values follow the order of ICmd's fields, so a change there needs the same change here.
  return {src.avatar_id,
          src.tgt,
          src.cmd_id,
          src.trgTurn,
          src.id,
          src.srt,
          src.status0,
          src.status1,
          src.status2,
          src.status3,
          battle.getAvatarTeam(src.avatar_id)};
}

CSkillInfo ICmd::getSkillInfo(Ref<CBattle> battle) const {
  return battle ? battle->getSkillInfo(avatarID, eCommandID) : CSkillInfo{};
}

CCommandDisplayInfo ICmd::getCommandDisplayInfo(Ref<CBattle> battle, std::int64_t viewer,
                                                std::vector<SSelectedAvatar>& targets) const {
  return battle ? battle->getCommandDisplayInfo(nID, viewer, targets) : CCommandDisplayInfo{};
}

}  // namespace btl
