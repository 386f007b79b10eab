#pragma once
#include "game/story/QelQuiz.h"
#include "game/story/UIAdvView.h"
#include "game/tutorial/TutorialCommands.h"

// The machine with all 92 commands, and what those of stories and the quiz keep during one run. gsAdv is the
// way to use it.
class StoryEngine : public TutorialEngine {
 public:
  StoryEngine();

  // The script will never end what it began: the player gets the screen back, uncovered and with its buttons.
  void Recover();

  QelQuiz quiz;
  UIAdvView AdvView;
  Token quizSounds;
  std::uint32_t hQuizVoice = 0;
  // What the waiting command has begun. It is a task of the screen or one of these, and so goes with the run,
  // together with its handlers.
  Running action;
  TaskScope tasks;
};
