#pragma once
#include "game/battle/core/facade/CBattleAvatarInfo.h"
#include "game/battle/hud/Showing.h"
#include "ui/widgets/UICommonButton.h"

namespace btl {

// A button that gives or prepares a command: its paths, the rule for when it can be used, and what a tap and
// a long tap do. While it can't be used it is dark, and its "btn_info", if it has one, still takes the long
// tap.
class ButtonBase : public UIComponentBase {
 public:
  Ref<UICommonButton> btnEx;

  void update() final;

 protected:
  // `looks` is the object that has "light_eff" and "disable_eff".
  void SetStart(const std::string& control, const std::string& looks);
  virtual bool IsUsable() const = 0;  // the first tutorial may still forbid it
  virtual void OnShortClick() = 0;
  virtual void OnLongClick() {}

  bool IsEnabled() const { return btnEx->isEnabled(); }
  void SetLightOn(bool on);
  void SetEnabledDark(bool on) { disable_eff->setActive(on); }
  void ShowRefusal(bool on);
  void ShowReason(Ref<Label> label, const CBattleAvatarInfo& avatar, EBattleCommandID command);

  Ref<UITweenManager> tw;

 private:
  bool IsScriptButtonEnabled() const;

  Ref<UICommonButton> btnInfo;
  Ref<SceneObject> disable_eff;
};

// Why the command can't be given, where that is something that the player is told. Else empty.
std::string_view reasonAgainst(const CBattleAvatarInfo& avatar, EBattleCommandID command);

// It goes to the target, and the HUD on to the next fighter.
void giveCommand(std::int64_t avatarID, EBattleCommandID command);

}  // namespace btl
