#pragma once
#include "ui/list/UIListBase.h"

// A list that gathers anew what it shows each time it is made: when its view begins, after the player has
// sorted it.
class UIListSub : public UIListBase {
 public:
  void FadeIn() {
    SetGuide();
    MakeList();
  }
  void MakeList() { InitListData(MakeIds()); }

 protected:
  virtual void SetGuide() {}  // says what can be done here
  virtual int MakeIds() = 0;  // how many entries there are
};
