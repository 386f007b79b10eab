#pragma once
#include "engine/content/Bind.h"
#include "engine/draw/Texture.h"
#include "game/battle/core/facade/ICmd.h"

class Picture;
class Sprite;
class UITweenManager;
class Widget;

namespace btl {

class BattleCharacter;
class BattleStackRoof;

// A command on the stack: whose it is, of what kind, at whom it aims and what it will do to them. An empty
// icon holds the place of a turn in which nothing is due.
class UIStackIcon : public Bound {
 public:
  static constexpr int depths = 8;  // that its widgets take

  UIStackIcon();
  ICmd Cmd;

  // A hidden copy of the scene's template, until it has been set up.
  static Ref<UIStackIcon> create(const ICmd& cmd, Ref<SceneObject> parent);
  void Setup(TexturePtr face);
  void SetupEmpty();

  bool IsEmptyIcon() const { return isEmpty_; }
  bool IsNextIcon() const { return isNextIcon; }
  Ref<BattleCharacter> character() const;

  void SetChoiceMark(bool on);
  void UpdateThreat();
  void UpdateStunIcon();
  void RemoveStanIcon();
  void SetIconNext(bool on);
  Ref<BattleStackRoof> SetRoof(bool on);  // the first icon of a turn carries it

  void SetDepth(int lowest);
  void SetTargetScale(float scale);
  void OnTouchIcon();

  void update() override;

 private:
  using Danger = CCommandDisplayInfo::ECommandDangerEffect;

  void showKind();
  bool isLocked() const;

  Get<SceneObject> ally, enemy, nextMark;
  Ref<SceneObject> lockIcon;
  Get<Picture> texture_ally, texture_enemy, texture_type;
  Get<Sprite> sprite_stack, sprite_bg, sprite_type, sprite_choice, sprite_threat;
  Add<UITweenManager> tm;
  Ref<BattleStackRoof> turnRoof;
  std::vector<Ref<Widget>> widgets_;  // that rise and sink with it

  int depth = 0;
  Danger before_dangerEff{};
  bool isEmpty_ = false, isSelfIcon = false, isNextIcon = false;
  float targetScale = 1, scaleTimer = 1;
};

}  // namespace btl
