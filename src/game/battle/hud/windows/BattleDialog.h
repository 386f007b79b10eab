#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "game/battle/core/facade/CSkillInfo.h"
#include "game/battle/core/facade/ICmd.h"

namespace btl {

class BattleWindow;
class UIMenu;

// Opens and closes the battle's windows, and knows the way back from one to another. From a wave's end until
// the battle goes on none opens.
//
//   InGame::Dialog->OpenSkillDialog(InGame::battle()->getSkillInfo(fighter, EBattleCommandID::eSkill1));
class BattleDialog : public Component {
 public:
  enum class BeforeDialog { TeamInfo, UnitDetail };

  void Init();  // once the HUD's layout stands

  // ---- AbilityViews.cpp: one popup at a time explains a command; one of the same kind is filled anew
  void OpenAttackDialog(const CSkillInfo& info, std::int64_t avatarID);
  void OpenSkillDialog(const CSkillInfo& info);
  void OpenCardDialog(const CSkillInfo& info);
  void OpenChangeDialog();
  void CloseInfoDialogs();
  void CloseCardDialog();

  // ---- the fighters, in a file each
  void OpenTeamInfoDialog(ETeamID teamID);  // not over another window or a menu
  void OpenUnitDetail(std::int64_t avatarID);
  void OpenUnitStatusDialog(std::int64_t avatarID);
  void OpenChangeWindow();

  void PushBeforeDialog(BeforeDialog before) { beforeStack.push_back(before); }
  void PopBeforeDialog();  // and opens that one again
  void ClearBeforeDialog() { beforeStack.clear(); }

  void OpenCloseMenu();  // the option menu
  void CloseMenu();      // those of the commands
  void CloseAllWindows();

 private:
  template <class View>
  Ref<View> popup();

  Ref<UIMenu> menu;
  Ref<BattleWindow> abilityView, statusDialog;
  std::int64_t lastAvatarID = 0;
  ETeamID lastTeamID{};
  std::vector<BeforeDialog> beforeStack;
};

}  // namespace btl
