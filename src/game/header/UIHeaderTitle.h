#pragma once
#include "engine/ui/Label.h"
#include "ui/view/UIHeader.h"
#include "ui/widgets/UICommonButton.h"

// The header of all other screens: the page's title and the way back, which is the back key's, too.
class UIHeaderTitle : public UIHeader {
 public:
  UIHeaderTitle();
  std::string Title() const { return labelTitle_->text(); }
  void SetTitle(const std::string& title) override { labelTitle_->setText(title); }

  // The back button. What it does instead of leading back is up to whoever sets it.
  void SetButtonEvent(UICommonButton::OnTap tap) { btnBack_->SetCallback(std::move(tap)); }
  void SetButtonActive(bool active) { btnBack_->SetActive(active); }
  bool IsButtonActive() const { return btnBack_ && btnBack_->object()->isActive(); }
  void SetButtonEnable(bool enable) { btnBack_->setEnabled(enable); }

  static Ref<UIHeaderTitle> GetUIHeaderTitle(Ref<UIViewHolder> holder);  // nothing where there is none

  void OnStart() override;
  void OnDestroy() override {
    if (IsOpen()) closing();
  }

 protected:
  void opened() override;
  void closing() override;

 private:
  void back();

  Get<Label> labelTitle_;
  Add<UICommonButton> btnBack_;
  int nextBack_ = 0;  // the frame from which on a tap counts
};
