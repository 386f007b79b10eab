#pragma once
#include "game/missions/rewards/ResultAwardInfo.h"
#include "ui/dialog/UIModalBase.h"

class UICommonButton;
class UIListBase;

// What the ranks that were reached have paid.
class UISingleResultDialog : public UIModalBase {
 public:
  static Ref<UISingleResultDialog> Open(std::vector<ResultAwardInfo> lines);

  const Bindings& GetInitialData() const override;

 private:
  void OnCreate() override;

  Ref<UIListBase> list_;
  Ref<UICommonButton> buttonCloseMark, buttonClose;
};
