#pragma once
#include <functional>

#include "app/ClassWide.h"
#include "engine/task/Task.h"

// Plays one compiled script: a story, or a lesson over the running game.
//
//   gsAdv story;
//   story.Initialize(Resource::main_001_bbq);
//   co_await story.Play();
//
// It can't read any yet, so each is done at its first step.
class gsAdv {
 public:
  // A test takes the scripts' place: it is asked at every step whether this one has ended.
  static inline auto& standIn = ClassWide::ofGame<std::function<bool(std::uint32_t resourceId)>>();

  void Initialize(std::uint32_t resourceId) { script_ = resourceId; }
  void Update() { isDone_ = !standIn || standIn(script_); }
  bool IsDone() const { return isDone_; }
  void Release() { *this = {}; }

  // A step in each frame until it is done and released.
  Task<> Play() {
    for (Update(); !IsDone(); Update()) co_await nextFrame();
    Release();
  }

 private:
  std::uint32_t script_ = 0;
  bool isDone_ = false;
};
