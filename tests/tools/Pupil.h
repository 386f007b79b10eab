#pragma once
#include "tests/tools/Playing.h"

// A player who does as the tutorial says:
//
//   Playing game(InTheFirstTutorial(5));
//   Pupil pupil(game);
//   pupil.comeHome();
//   pupil.followUntil([] { return Pupil::counter() == 11; });
//
// It reads pages and messages to their ends, presses where hand or arrow point, and drags from the one to the
// other. When nobody leads it does what is obvious: it gives the quiz the first answers, keeps the avatar
// that it is offered, attacks, and takes "つぎへ". The test fails when a window covers what is pointed at.
class Pupil {
 public:
  explicit Pupil(Playing& game) : game_(game) { game.settles = false; }

  static int counter();  // of the first tutorial's steps
  void comeHome();       // as after the title: to wherever the tutorial goes on

  // Asked before each frame and each tap.
  void followUntil(const std::function<bool()>& condition, int frames = 20'000);
  bool step();  // one tap, if there is anything to be done

  // Called before it answers the tutorial's window, hand or arrow; with what the window says.
  std::function<void(const std::string& message)> onLed;

 private:
  bool closeDialog();
  bool followTheLesson();
  bool carry();
  bool sendTheLantern();
  bool tapIfReached(std::string_view path);

  Playing& game_;
};
