#pragma once
#include "engine/scene/Component.h"
#include "game/battle/core/facade/CSkillInfo.h"

namespace btl {

// The windows that explain commands and fighters. None opens yet.
class BattleDialog : public Component {
 public:
  void Init() {}  // the HUD's layout stands
  void OpenAttackDialog(const CSkillInfo&, std::int64_t /*avatarID*/) {}
  void OpenSkillDialog(const CSkillInfo&) {}
  void OpenCardDialog(const CSkillInfo&) {}
  void OpenTeamInfoDialog(ETeamID) {}
  void OpenUnitDetail(std::int64_t /*avatarID*/) {}
  void OpenChangeWindow() {}
  void OpenCloseMenu() {}  // the option menu
  void ClearBeforeDialog() {}
  void CloseInfoDialogs() {}
  void CloseMenu() {}  // the command menus
  void CloseAllWindows() {}
  void OpenChangeDialog() {}
  void UpdateUnitDetail(std::int64_t /*avatarID*/) {}
};

}  // namespace btl
