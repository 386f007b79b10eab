/*
 * Keeps an arrow or a hand at its target, and runs a message window that has a lower and an upper
 * side. The arrow is placed by Appear and again in each OnUpdate. The window must be open before
 * it takes a message; isUnder selects the side that is animated, while texts and tap areas are set
 * on both.
 */
#include "game/tutorial/TutorialWidgets.h"

#include "engine/touch/TouchArea.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Label.h"
#include "ui/widgets/UITweenManager.h"

// ---- arrow and hand

UITutorialArrow::UITutorialArrow() {
  tm_.bind(this, "");
  offset_.bind(this, "Sprite");
  beside_.bind(this, "Sprite/beside", ifThere);
}

void UITutorialArrow::OnAwake() {
  tm_->InitFromObject(object());
  Erase();
}

void UITutorialArrow::Appear(Ref<SceneObject> target, int dir, Anim anim, Vec2 localpos) {
  // Indexed by ArrowDir; the range check below keeps other values from reading past the end.
  constexpr float turns[] = {180, 0, 270, 90};
  target_ = target;
  object()->setPosition({});
  beside_->setPosition({});
  offset_->setPosition(localpos);
  if (dir >= AD_UP && dir <= AD_RIGHT) offset_->setTurn(turns[dir]);
  object()->setActive(true);
  // Only one of the two bobbing animations may run, or both would move the same object.
  tm_->SetEnabled(anim == Big ? Small : Big, false);
  tm_->playOnce(anim);
  // Places it at once, after offset and turn are set, because the reach is measured from the
  // turned tip.
  OnUpdate();
}

// A button may still be sliding into its place.
void UITutorialArrow::OnUpdate() {
  if (!target_) return;
  object()->setWorldPosition({target_->worldPosition().xy(), 0});
  if (beside_) beside_->setPosition({0, reachOfTarget()});
}

// From the tip towards the figure, but for a little that the finger lies over it.
float UITutorialArrow::reachOfTarget() const {
  constexpr float touching = 10;
  const auto touch = target_->getInChildren<TouchArea>();
  if (!touch) return 0;
  const Rect area = touch->area();
  const Affine &toWorld = touch->object()->transform(), toTip = offset_->transform().inverse();
  // Starting at 10 keeps the result from going below 0: a farthest corner at 50 gives 40, one at 6
  // gives 0. All four corners are tried, since a turned arrow can have any of them farthest away.
  float reach = touching;
  for (const Vec2 corner : {Vec2(area.x, area.y), Vec2(area.right(), area.y), Vec2(area.x, area.top()),
                            Vec2(area.right(), area.top())})
    reach = std::max(reach, toTip(toWorld(corner)).y);
  return reach - touching;
}

// ---- the window

void UITutorialWindow::OnAwake() {
  under_ = bind("window_under");
  upper_ = bind("window_upper");
  object()->setActive(false);
}

UITutorialWindow::Side UITutorialWindow::bind(const std::string& name) {
  const auto window = object()->find(name), background = window->find("bg_" + name);
  const auto tm = window->add<UITweenManager>();
  tm->InitFromObject(window);
  background->get<UIButtonEx>()->click.subscribe(this, [this] { setUnread(false); });
  return {window, background, window->find("Label_1")->get<Label>(), tm};
}

void UITutorialWindow::OpenWindow(bool under) {
  isUnder = under;
  object()->setActive(true);
  under_.window->setActive(under);
  upper_.window->setActive(!under);
  // A window that is already open gets the end values on its new side, so it appears there with
  // its message and without opening again.
  if (std::exchange(isOpen, true)) {
    side().tm->ForceFinishValue(Open);
    side().tm->ForceFinishValue(isMsgApper ? MsgApper : MsgErase);
    return;
  }
  // Clears the old text and the mark. It needs isOpen to be true already, and the line after it
  // makes the window count as empty.
  ApperMsg("", false);
  isMsgApper = false;
  // A closing still under way would otherwise hide the window at its end.
  moving_.cancel();
  moving_ = run(play(Open));
}

void UITutorialWindow::CloseWindow() {
  if (!isOpen) return;
  EraseMsg();
  isOpen = false;
  moving_.cancel();
  moving_ = run(play(Close));
}

// A closed window shows nothing, so there is nothing to tap either.
void UITutorialWindow::ApperMsg(const std::string& text, bool onMark) {
  if (!isOpen) return;
  // Both sides get the text, so that it is still there after a change of place.
  for (const Side* one : {&under_, &upper_}) one->string->setText(text);
  isMsgApper = true;
  side().tm->playOnce(MsgApper);
  setUnread(onMark);
}

void UITutorialWindow::EraseMsg() {
  // A second call does nothing and leaves the running animation alone.
  if (!std::exchange(isMsgApper, false)) return;
  setUnread(false);
  side().tm->SetEnabled(MsgApper, false);
  moving_ = run(play(MsgErase));
}

void UITutorialWindow::setUnread(bool on) {
  isUnread_ = on;
  for (const Side* one : {&under_, &upper_}) one->background->setActive(on);
}

Task<> UITutorialWindow::play(Anim anim) {
  // Taken once, so that a change of side meanwhile doesn't make it wait for the other side's
  // animation.
  const auto tm = side().tm;
  tm->playOnce(anim);
  co_await tm->end(anim);
  if (anim == Close) object()->setActive(false);
}
