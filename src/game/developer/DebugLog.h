#pragma once
#include "engine/ui/Label.h"

// One character of a text that pops up over the battle for developers: it hops in, and sinks away when it is
// told to.
class DebugLog : public Component {
 public:
  bool isFinish = false;  // it has landed
  void startFinish();

  void wake() override { label_ = object()->find("label")->get<Label>(); }
  void update() override;

 private:
  void hop();
  void sink();

  Ref<Label> label_;
  bool isDestroy_ = false;
  float time_ = 0;  // since it began to hop or to sink
};
