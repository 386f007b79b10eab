#pragma once
#include "engine/ui/Panel.h"
#include "ui/UIComponentBase.h"

// What a tutorial's script lays over the screen:
//
//   window->OpenWindow(true);
//   window->ApperMsg("ここをおしてください。", false);
//   hand->Appear(button, UITutorialArrow::AD_DOWN, UITutorialArrow::Big, {});

class Label;
class UITweenManager;

class UITutorialWidget : public UIComponentBase {
 public:
  void SetDepth(int depth) { object()->get<Panel>()->setDepth(depth); }
};

class UITutorialArrow : public UITutorialWidget {
 public:
  UITutorialArrow();

  enum ArrowDir { AD_UP, AD_DOWN, AD_LEFT, AD_RIGHT };
  enum Anim { Small = 1, Big };  // how far it bobs

  // Its tip is so far from the middle of the target, which it follows; without one, from that of the screen.
  // The hand is drawn at the target's edge, so that what it shows can be seen.
  void Appear(Ref<SceneObject> target, int dir, Anim anim, Vec2 localpos);
  void Erase() { object()->setActive(false); }
  Vec3 Tip() const { return offset_->worldPosition(); }

  void OnAwake() override;
  void OnUpdate() override;

 private:
  float reachOfTarget() const;

  Add<UITweenManager> tm_;
  Get<SceneObject> offset_, beside_;
  Ref<SceneObject> target_;
};
using UITutorialHand = UITutorialArrow;  // on another layout

// Shows messages at the lower or the upper edge of the screen.
class UITutorialWindow : public UITutorialWidget {
 public:
  void OpenWindow(bool under);  // one that is open only changes its place
  void CloseWindow();
  void ApperMsg(const std::string& text, bool onMark);  // with the mark it waits for a tap
  void EraseMsg();

  bool IsMoving() const { return !moving_.finished(); }  // it still opens, closes or erases
  bool IsUnread() const { return isUnread_; }
  Ref<SceneObject> InUse() const { return side().window; }

  void OnAwake() override;

 private:
  enum Anim { Open = 1, Close, MsgApper, MsgErase };
  struct Side {
    Ref<SceneObject> window, background;
    Ref<Label> string;
    Ref<UITweenManager> tm;
  };

  Side bind(const std::string& name);
  const Side& side() const { return isUnder ? under_ : upper_; }
  void setUnread(bool on);
  Task<> play(Anim anim);

  Side under_, upper_;
  bool isUnder = true, isOpen = false, isMsgApper = false, isUnread_ = false;
  Running moving_;
};
