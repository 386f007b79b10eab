/*
 * Gathers an object's tweens for playing by group, and gives a group a completion for a single
 * play.
 */
#include "ui/widgets/UITweenManager.h"

void UITweenManager::InitFromObject(Ref<SceneObject> go, bool isRecursive) {
  if (go && !go->isActiveInTree()) Log::warning("tweens of the hidden object \"" + go->name() + "\"");
  forget();
  collect(go, isRecursive);
}

void UITweenManager::playOnce(int group, std::function<void()> done, Dir dir) {
  // Earlier completions are dropped even when `done` is empty.
  Queue.ClearCompletion(group);
  if (done)
    Queue.AddCompletion(group, [this, group, done = std::move(done)] {
      Queue.ClearCompletion(group);
      done();
    });
  Play(group, dir, ResetType::Previous);
}
