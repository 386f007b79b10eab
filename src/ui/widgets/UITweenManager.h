#pragma once
#include "engine/motion/TweenKinds.h"
#include "ui/widgets/UITweenQueue.h"

// Plays the tweens of an object by their group number. A part has one, `Add<UITweenManager> tween_{this,
// ""};`, and gives it its tweens in `OnAwake`: `tween_->InitFromObject(object());`
//
// It plays with `playOnce`, or waits: `tween_->Play(Close); co_await tween_->end(Close);`
class UITweenManager : public TweenGroups {
 public:
  using Inert = UITweenManager;
  using Dir = TweenDirection;
  enum class ResetType { None, Previous, After };  // both of the latter: from where the direction begins

  UITweenQueue Queue{*this};
  using TweenGroups::end;

  void InitFromObject(Ref<SceneObject> go, bool isRecursive = true);

  // False when the group has no tweens. Its completions run all the same.
  bool Play(int group, Dir dir, ResetType reset, float waitTime = 0) {
    return play(group, dir, static_cast<Rewind>(reset), waitTime);
  }
  bool Play(int group, Dir dir = Dir::Forward, float waitTime = 0) {
    return Play(group, dir, ResetType::None, waitTime);
  }
  // From its beginning. `done` takes the place of the group's completions and runs at this end only.
  void playOnce(int group, std::function<void()> done = {}, Dir dir = Dir::Forward);

  void Reset(int group) {
    each(group, [](Tween& tween) { tween.reset(); });
  }
  void ForceInitValue(int group) { setFactor(group, 0); }
  void ForceFinishValue(int group) { setFactor(group, 1); }
  // Off: the group stands still, and hasn't ended.
  void SetEnabled(int group, bool on) {
    each(group, [&](Tween& tween) { tween.setEnabled(on); });
  }
  void SetDelay(int group, float seconds) {
    each(group, [&](Tween& tween) { tween.delay = seconds; });
  }

 private:
  friend class Ref<UITweenManager>;
  using Living::end;
  void setFactor(int group, float factor) {
    each(group, [&](Tween& tween) { tween.setFactor(factor); });
  }
};
