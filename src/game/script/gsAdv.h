#pragma once
#include <functional>
#include <memory>

#include "app/ClassWide.h"
#include "engine/base/Token.h"
#include "engine/task/Task.h"
#include "game/script/story/QelQuiz.h"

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
  using OnFinish = std::function<void(int result)>;

  // A test takes the scripts' place: it is asked at every step whether this one has ended.
  static inline auto& standIn = ClassWide::ofGame<std::function<bool(std::uint32_t resourceId)>>();

  gsAdv();
  ~gsAdv();

  // These run the script's start-up function. The path is that of its row, without ".bytes".
  void Initialize(std::uint32_t resourceId, OnFinish finish = {});
  void Initialize(const std::string& path, OnFinish finish = {});
  void Update();  // one frame's step
  void Release();
  Task<> Play();  // a step in each frame until it is done and released

  bool IsDone() const { return !IsFrameProcExecute_; }
  // The script is missing or has stopped with an error. The player has the screen back, uncovered.
  bool IsFailed() const { return isFailed_; }
  int Result() const { return result_; }
  const std::vector<QelQuiz::Answer>& QuizSelected() const { return answers_; }

 private:
  void SetupScript(std::uint32_t resourceId, std::string name, OnFinish finish);
  int ScriptOneShotExec(std::uint32_t function);
  bool ScriptUpdateFrameProc();
  void fail();

  std::unique_ptr<StoryEngine> ScriptEngine_;
  std::uint32_t resourceId_ = 0;
  std::string name_;
  OnFinish cbFinish_;
  Token backKey_;
  bool IsFrameProcExecute_ = false, isFailed_ = false;
  int result_ = 0;
  std::vector<QelQuiz::Answer> answers_;
};
