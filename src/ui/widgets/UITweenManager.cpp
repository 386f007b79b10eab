#include "ui/widgets/UITweenManager.h"

void UITweenManager::InitFromObject(Ref<SceneObject> go, bool isRecursive, bool debug) {
  if (go && !go->isActiveInTree()) Log::warning("tweens of the hidden object \"" + go->name() + "\"");
  forget();
  collect(go, isRecursive);
  if (debug)
    each([](Tween& tween) {
      Log::info("group " + std::to_string(tween.group) + ": " + tween.object()->name());
    });
}

void UITweenManager::playOnce(int group, std::function<void()> done, Dir dir) {
  Queue.ClearCompletion(group);
  if (done)
    Queue.AddCompletion(group, [this, group, done = std::move(done)] {
      Queue.ClearCompletion(group);
      done();
    });
  Play(group, dir, ResetType::Previous);
}

std::vector<Ref<Tween>> UITweenManager::GetTweens(int group) const {
  std::vector<Ref<Tween>> tweens;
  each(group, [&](Tween& tween) { tweens.emplace_back(tween); });
  return tweens;
}
