#pragma once
#include "app/bs.h"
#include "app/bsApplication.h"

// What the title scene does: the back key asks whether to quit.
class titleMain : public Component {
 public:
  void start() override {
    bs::App->ResetBackKey();
    back_ = bs::App->PushApplicationBack(bsApplication::SelectGameEnd);
  }
  void destroyed() override { back_.drop(); }

 private:
  Token back_;
};
