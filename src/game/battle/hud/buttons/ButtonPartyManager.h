#pragma once
#include "game/battle/core/facade/CSkillInfo.h"
#include "game/battle/hud/buttons/CommandButtons.h"

namespace btl {

class ButtonPartyManager;

// One of the answers to whom a skill is for: a friend, or with the id 0 all of them or whom the rules choose.
class ButtonPartyMenu : public MemberButton {
 public:
  Ref<ButtonPartyManager> manager;
  void Init(std::int64_t member);

 private:
  void OnAwake() override;
  bool IsUsable() const override;
  void OnUpdate() override;
  void OnShortClick() override;

  bool hasArrow_ = false;
};

// Asks whom of the friends a skill is for, with one of three menus, and gives the command.
class ButtonPartyManager : public Component {
 public:
  void Open(const CSkillInfo& skill, EBattleCommandID command);
  bool IsEnableButton(std::int64_t avatarID) const;
  bool Choose(std::int64_t avatarID);  // false for all but the first choice

  void wake() override;

 private:
  Ref<ButtonPartyMenu> addButton(Ref<SceneObject> object);
  Ref<SlidingMenu> addMenu(Ref<SceneObject> object);
  void OnClose();

  std::array<Ref<ButtonPartyMenu>, 5> member_buttons;
  Ref<ButtonPartyMenu> auto_button, all_button;
  std::int64_t source_ = 0;
  EBattleCommandID command_{};
  bool hasChosen_ = false;
};

}  // namespace btl
