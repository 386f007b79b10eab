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
  UIDownloadIndicator();

  static Ref<UIDownloadIndicator> Open();
  void SetCount(int now, int max);

  void OnAwake() override;

 protected:
  void OnCreate() override;

 private:
  Add<UIPager> pager_;
  Get<SceneObject> marks_;
  Add<UICommonButton> left_, right_;
  Add<UIGageFoot> foot_;
};
