#pragma once
#include "game/battle/hud/buttons/ButtonPartyManager.h"

namespace btl {

// An entry of the skill menu.
class ButtonSkillMenu : public ButtonBase {
 public:
  ButtonSkillMenu();

  Ref<SlidingMenu> menu;
  Ref<ButtonPartyManager> allies;
  void Open(const CSkillInfo& info, int index);

 private:
  void OnAwake() override;
  bool IsUsable() const override;
  void OnUpdate() override;
  void OnShortClick() override;
  void OnLongClick() override;
  const CBattleAvatarInfo& owner() const;

  CSkillInfo skillInfo;
  EBattleCommandID command_{};
  Get<Label> label_turn, label_name, label_aura, label_reason;
  Get<Sprite> sprite;
  Get<SceneObject> buffIcon;
};

// Opens and closes the menu of the operated fighter's skills. It has a lamp for each, which burns while that
// one can be used.
class ButtonSkill : public ButtonBase {
  void OnAwake() override;
  bool IsUsable() const override;
  void OnUpdate() override;
  void OnShortClick() override;
  void Open();

  Ref<SlidingMenu> menu_;
  std::array<Ref<ButtonSkillMenu>, 3> menus;
  std::array<Ref<SceneObject>, 3> lamps;  // from the left, each in its socket
};

}  // namespace btl
