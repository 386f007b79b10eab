#pragma once
#include <functional>

#include "engine/task/Task.h"

// Shows, one after the other, the skill blocks and companions that the last reply has awakened.
//
//   co_await UIAutoSynthesisController::Play({.FadeOutAfter = [this] { list->SetActive(false); }});
struct UIAutoSynthesisController {
  struct Options {
    bool withSkillBlocks = true;  // they come before the companions
    bool fadeIn = false;          // off: the screen is left covered
    // When the screen behind the show has gone from sight, and before it would come back.
    std::function<void()> FadeOutAfter, FadeInBefore;
  };

  static bool IsAwake();                // whether there is anything to show
  static Task<> Play(Options options);  // ends at once when there isn't
};
