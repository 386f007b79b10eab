#pragma once
#include <vector>

#include "engine/scene/ComponentKind.h"

class Motion;

// Those that are under way. A manager runs it once a frame.
class MotionList {
 public:
  void run();
  int advanced() const { return advanced_; }  // in the last run

 private:
  friend class Motion;
  std::vector<Ref<Motion>> motions_;  // one that went twice may stand in it twice until the next run
  int runs_ = 0;
  int advanced_ = 0;
};

// Something that moves by itself for a while. It is advanced once a frame from `go` until it rests; one that
// rests costs nothing.
class Motion : public Component {
 protected:
  bool going() const { return going_; }
  void go();
  void rest() { going_ = false; }
  // False: not to be advanced any more, until it goes again or, if it still goes, is shown again.
  virtual bool advance() = 0;
  // Since the last frame; nothing in the frame in which it began to go.
  float timePassed(bool gameTime = false) const;
  virtual MotionList& list() const;  // that of the tweens unless it says otherwise

  void enabled() override;

 private:
  friend class MotionList;
  bool going_ = false;
  int since_ = 0;  // the frame in which it began to go
  int run_ = 0;    // of the list, in which it was last advanced
};
