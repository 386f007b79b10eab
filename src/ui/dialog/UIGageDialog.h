#pragma once
#include <optional>

#include "ui/dialog/Answer.h"
#include "ui/dialog/UIGageFoot.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// Shows how far something has come. When it has succeeded the player closes the dialog; when it has failed it
// closes by itself.
//
//   if (co_await UIGageDialog::Open(texts, [&] { return UIGageDialog::Progress{loaded, all}; })) begin();
class UIGageDialog : public UIModalBase {
 public:
  UIGageDialog();

  struct Texts {
    std::string title, status;
    std::string progress;  // with {0} of {1}
    std::string successTitle, successStatus;
  };
  struct Progress {
    int now = 0, max = 1;
    std::optional<bool> isSuccess;  // set when it is over
  };

  // Asks how far it is once a frame. The answer, whether it succeeded, comes when the dialog has gone.
  static Answer<bool> Open(Texts texts, std::function<Progress()> progress);

  void OnAwake() override;
  void OnUpdate() override;

 protected:
  void OnBack() override;

 private:
  void begin();
  void succeed();
  void end(bool isSuccess);

  Add<UICommonButton> ok_;
  Get<Label> title_, status_;
  Get<SceneObject> hint_;
  Add<UIGageFoot> foot_;
  Texts texts_;
  std::function<Progress()> progress_;  // until it is over
  Question<bool> question_;
};
