#include "game/missions/select/UINormalMissionStaminaDialog2.h"

#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"

namespace {

struct UIStaminaDialog : UIModalBase {
  Ref<Label> _useCost, _nowCost, _maxCost;
  Ref<Slider> _costGauge;
  Ref<UICommonButton> _btnClose, _btnLeft, _btnRight;

  const Bindings& GetInitialData() const override {
    using Self = UIStaminaDialog;
    static const Bindings all{
        Bind::add("btn_close_anchor/btn_close", &Self::_btnClose),
        Bind::add("btn_dialog_l", &Self::_btnLeft),
        Bind::add("btn_dialog_r", &Self::_btnRight),
        Bind::below("cap_header"),
        Bind::get("label_cost_num", &Self::_useCost),
        Bind::get("label_stamina_num_req", &Self::_nowCost),
        Bind::get("label_stamina_num_max", &Self::_maxCost),
        Bind::get("s_pt/pt_bar", &Self::_costGauge),
    };
    return all;
  }

  void OnAwake() override {
    for (const auto& button : {_btnClose, _btnLeft}) button->SetCallback([this] { Close(); });
    _btnRight->SetCallback([this] {
      Close([] {
        ViewHolder()->ViewHistoryCrearSkipOnce = true;
        if (!ViewHolder()->ChangeView(View::UIShopTop)) ViewHolder()->ViewHistoryCrearSkipOnce = false;
      });
    });
    DispUpdate();
  }
  void OnUpdate() override { DispUpdate(); }

  void DispUpdate() {
    const std::uint32_t now = gdUserData::General().StaminaNow().now,
                        max = gdUserData::General().StaminaMax();
    _nowCost->setText(std::to_string(now));
    _maxCost->setText(std::to_string(max));
    _costGauge->setValue(static_cast<float>(now) / static_cast<float>(max));
  }
};

}  // namespace

void UINormalMissionStaminaDialog2::Open(int use_stamina) {
  UIModalBase::Create<UIStaminaDialog>(Resource::ui_normal_mission_staminaerror_dialog)
      ->_useCost->setText(std::to_string(use_stamina));
}
