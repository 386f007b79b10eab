/*
 * A modal for a list of awards; Open creates it and fills its list from the vector that it is
 * given.
 */
#pragma once
#include "game/missions/rewards/ResultAwardInfo.h"
#include "ui/dialog/UIModalBase.h"

class UICommonButton;
class UIListBase;

// What the ranks that were reached have paid.
class UISingleResultDialog : public UIModalBase {
 public:
  UISingleResultDialog();

  static Ref<UISingleResultDialog> Open(std::vector<ResultAwardInfo> lines);

 private:
  void OnCreate() override;

  Add<UIListBase> list_;
  Add<UICommonButton> buttonCloseMark, buttonClose;
};
