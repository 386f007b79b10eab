#pragma once
#include "game/battle/hud/buttons/ButtonBase.h"
#include "game/battle/hud/buttons/SlidingMenu.h"

namespace btl {

// The operated fighter's attack, with its face.
class ButtonAttack : public ButtonBase {
 public:
  ButtonAttack();

 private:
  void OnAwake() override { SetStart("btn_attack", "attack/overlayer"); }
  bool IsUsable() const override;
  void OnUpdate() override;
  void OnShortClick() override;
  void OnLongClick() override;

  Get<Label> turnNumLabel, label_reason;
  Get<Picture> charaTexture;
};

// The party's card. It is the player's avatar who plays it, whoever is operated.
class ButtonCard : public ButtonBase {
 public:
  ButtonCard();

 private:
  void OnAwake() override { SetStart("btn_card", "btn_card/card"); }
  bool IsUsable() const override;
  void OnUpdate() override;
  void OnShortClick() override;
  void OnLongClick() override;

  Get<Label> turnNumLabel;
  Get<SceneObject> labelEmpty, emblem_;
};

// A button in a menu with the face and the attribute of a member of the party.
class MemberButton : public ButtonBase {
 public:
  std::int64_t avatarID = 0;
  Ref<SlidingMenu> menu;

 protected:
  void showMember();
};

// A face in the menu of faces: a tap has that fighter operated.
class ButtonChangeMenu : public MemberButton {
  void OnAwake() override { SetStart("btn_charachange", "charachange/frame_panel"); }
  bool IsUsable() const override;
  void OnUpdate() override { showMember(); }
  void OnShortClick() override;
};

// Steps to the next fighter, and the small button beside it opens the menu of faces. In guild battles it
// opens the window for changing rows.
class ButtonChange : public ButtonBase {
  void OnAwake() override;
  bool IsUsable() const override;
  void OnUpdate() override;
  void OnShortClick() override;
  void Open();

  Ref<UICommonButton> faces_;
  Ref<SlidingMenu> menu_;  // these two only where the layout has faces
  std::array<Ref<ButtonChangeMenu>, 4> buttons;
};

}  // namespace btl
