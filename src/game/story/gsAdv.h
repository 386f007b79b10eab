#pragma once
#include <memory>

#include "engine/base/Token.h"
#include "engine/task/Task.h"
#include "game/story/QelQuiz.h"

class StoryEngine;

// Plays one compiled script: a story, the quiz, or a lesson over the running game.
//
//   gsAdv quiz;
//   quiz.Initialize(Resource::dokidoki_quiz_bbq);
//   co_await quiz.Play();
//   if (!quiz.IsFailed()) create(quiz.Result(), quiz.QuizSelected());
//
// The back key does nothing until it is released, which it is at its end at the latest. What the run has
// brought about can still be asked then.
class gsAdv {
 public:
  gsAdv();
  ~gsAdv();

  void Initialize(std::uint32_t resourceId);  // runs the script's start-up function
  void Initialize(const std::string& path);   // by that of its row, without ".bytes"
  void Release();
  Task<> Play();  // a step in each frame until it is done and released

  bool IsDone() const { return !IsFrameProcExecute_; }
  // The script is missing or has stopped with an error. The player has the screen back, uncovered.
  bool IsFailed() const { return isFailed_; }
  int Result() const { return result_; }
  const std::vector<QelQuiz::Answer>& QuizSelected() const { return answers_; }

 private:
  void Update();
  int ScriptOneShotExec(std::uint32_t function);
  bool ScriptUpdateFrameProc();
  void fail();

  std::unique_ptr<StoryEngine> ScriptEngine_;
  std::string name_;
  Token backKey_;
  bool IsFrameProcExecute_ = false, isFailed_ = false;
  int result_ = 0;
  std::vector<QelQuiz::Answer> answers_;
};
