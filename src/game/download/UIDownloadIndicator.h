#pragma once
#include "ui/dialog/UIGageFoot.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/UIPager.h"

// Shows how far one of the two large downloads has come, with some pages to read meanwhile.
//
//   const auto indicator = UIDownloadIndicator::Open();
//   const bool arrived = co_await download.run([=](int now, int max) { indicator->SetCount(now, max); });
//   indicator->Close();
//   co_await until([&] { return !indicator; });
class UIDownloadIndicator : public UIModalBase {
 public:
  static Ref<UIDownloadIndicator> Open();
  void SetCount(int now, int max);

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 protected:
  void OnCreate() override;

 private:
  Ref<UIPager> pager_;
  Ref<SceneObject> marks_;
  Ref<UICommonButton> left_, right_;
  Ref<UIGageFoot> foot_;
};
