/*
 * Shows the cost of a mission beside the player's stamina, which is read again at every update so
 * that recovery is seen while the dialog is open. One button closes it, another goes on to the
 * shop.
 */
#include "game/missions/select/UINormalMissionStaminaDialog2.h"

#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"

namespace {

struct UIStaminaDialog : UIModalBase {
  Add<UICommonButton> _btnClose{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> _btnLeft{this, "btn_dialog_l"};
  Add<UICommonButton> _btnRight{this, "btn_dialog_r"};
  Get<Label> _useCost{this, "cap_header/label_cost_num"};
  Get<Label> _nowCost{this, "cap_header/label_stamina_num_req"};
  Get<Label> _maxCost{this, "cap_header/label_stamina_num_max"};
  Get<Slider> _costGauge{this, "cap_header/s_pt/pt_bar"};

  void OnAwake() override {
    for (const auto& button : {_btnClose, _btnLeft}) button->SetCallback([this] { Close(); });
    _btnRight->SetCallback([this] {
      Close([] {
        // Set before the change of view and taken back if that is refused, lest it act on some
        // later change.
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
    // Divided as floats: 12 of 20 gives 0.6, where whole numbers would give 0.
    _costGauge->setValue(static_cast<float>(now) / static_cast<float>(max));
  }
};

}  // namespace

void UINormalMissionStaminaDialog2::Open(int use_stamina) {
  UIModalBase::Create<UIStaminaDialog>(Resource::ui_normal_mission_staminaerror_dialog)
      ->_useCost->setText(std::to_string(use_stamina));
}
