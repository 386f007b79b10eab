#pragma once
#include "ui/dialog/UIModalBase.h"

// A window whose arrows lead round through a list: it slides out to one side and comes back from the other
// with the next entry.
//
//   left_->SetCallback([this] { run(ChangeData(-1)); });
//   void TurnPage(int dir) override { show(neighbour(ids_, shown_, dir)); }
class UIPagingDialog : public UIModalBase {
 protected:
  virtual void TurnPage(int dir) = 0;  // while it is out of sight

  Task<> ChangeData(int dir);                    // after the slides before it; never once the window closes
  void CloseAtRest(std::function<void()> then);  // nothing happens during a slide

  template <class Id>
  static Id neighbour(const std::vector<Id>& list, Id id, int dir) {
    const auto count = std::ssize(list);
    return list[(std::ranges::find(list, id) - list.begin() + dir + count) % count];
  }

 private:
  Task<> MovePosition(float from, float to);

  bool isMove = false;
};
