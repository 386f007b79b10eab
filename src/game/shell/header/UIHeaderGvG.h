#pragma once
#include "app/bsServerTime.h"
#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "ui/widgets/UICommonButton.h"

// The header's two buttons for the guild battle. They are always hidden: it starts from the guild's home.
class UIHeaderGvG : public UIBase {
 public:
  using Inert = UIHeaderGvG;

  static TimeSpan NextTime() { return gdUserData::Home().NextGvGDate - bsServerTime::get().GetDataTimeNow(); }

  void SetActiveGvGButton(bool) {
    btnGvG_->SetActive(false);
    btnGvG_off_->SetActive(false);
  }
  void SetEnableGvGButton(bool enable) {
    btnGvG_->setEnabled(enable);
    btnGvG_off_->setEnabled(enable);
  }

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  static void OnTapGvG();

  Ref<UICommonButton> btnGvG_, btnGvG_off_;
};
