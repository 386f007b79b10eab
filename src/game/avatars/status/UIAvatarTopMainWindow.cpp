/*
 * Shows the active avatar of UIAvatarUtility in a window with two tabs, asking for it at each
 * update rather than keeping it. Selecting a tab fills that tab's page, and UpdateInfo fills what
 * lies around the tabs. UpdateChangedSlot does all of it and has to be called after the active
 * slot changes, as nothing here watches for that. An empty slot gives a null avatar, shown as
 * dashes.
 */
#include "game/avatars/status/UIAvatarTopMainWindow.h"

#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/avatars/status/UIAvatarStatus.h"

struct UIAvatarTopStatus : UIStatus_Status {
  Get<Label> _label_atk{this, "left/label_status_num_10"};
  Get<Label> _label_def{this, "left/label_status_num_11"};

  void UpdateInfo() {
    const gdAvatar* avatar = UIAvatarUtility::GetActiveAvatar();
    Show(ValuesOf(avatar));
    const auto show = [&](Ref<Label> label, std::uint32_t sum) {
      label->setText(avatar ? UIAvatarUtility::GetStringAvatarParam99999(sum) : "-");
    };
    // Called for a null avatar too, for which the sum is 0; show then writes a dash instead.
    show(_label_atk, UIAvatarUtility::GetAvatarAtk(avatar));
    show(_label_def, UIAvatarUtility::GetAvatarDef(avatar));
  }
};

struct UIAvatarTopQel : UIBase {
  Add<UIAvatarTopQelHex> _hex{this, "left/hex/pos_hex"};

  void UpdateInfo() {
    const gdAvatar* avatar = UIAvatarUtility::GetActiveAvatar();
    const QelStatus levels = avatar ? avatar->getAdjusted_Qel() : QelStatus();
    // number runs from 4 to 9 and is padded to two digits: Enhance goes to label_status_num_04,
    // Special to 09. Reordering the list would put the levels on the wrong labels.
    for (int number = 4; const int level : {levels.Enhance, levels.Transmute, levels.Emit, levels.Conjure,
                                            levels.Manipulate, levels.Special})
      object()
          ->find(formatText("left/label_status_num_{0:D2}", number++))
          ->get<Label>()
          ->setText(avatar ? std::to_string(level) : "-");
    _hex->UpdateInfoHex(levels);
  }
};

UIAvatarTopMainWindow::UIAvatarTopMainWindow() {
  _wnd_status.bind(this, "tab_status");
  _wnd_qel.bind(this, "tab_qel");
  _buttonStatus.bind(this, "tab/btn_status");
  _buttonQel.bind(this, "tab/btn_qelkeitou");
  _labelLV.bind(this, "label_lv/label_num_00");
  _labelBP.bind(this, "senryoku/label_num_01");
  _sliderEXP.bind(this, "exp");
  _name.bind(this, "bg/label_avater_name");
}

void UIAvatarTopMainWindow::OnAwake() {
  tabs_.Set({{_buttonStatus, _wnd_status->object()}, {_buttonQel, _wnd_qel->object()}},
            [this](int tab) { tab == 0 ? _wnd_status->UpdateInfo() : _wnd_qel->UpdateInfo(); });
}

void UIAvatarTopMainWindow::FadeIn() {
  // Starts on the first tab whichever was open last, and fills everything before the window comes
  // in.
  tabs_.Select(0);
  UpdateChangedSlot();
  ReverseIn();
}

void UIAvatarTopMainWindow::UpdateChangedSlot() {
  UpdateInfo();
  _wnd_status->UpdateInfo();
  _wnd_qel->UpdateInfo();
}

void UIAvatarTopMainWindow::UpdateInfo() {
  const gdAvatar* avatar = UIAvatarUtility::GetActiveAvatar();
  _name->setText(avatar ? avatar->avatar_config.name : "-");
  _labelLV->setText(avatar ? std::to_string(avatar->lv) : "-");
  _labelBP->setText(
      avatar ? UIAvatarUtility::GetStringAvatarParam99999(avatar->getAdjusted_battle_power(true)) : "-");
  _sliderEXP->setValue(avatar ? avatar->ExpPercentage(0) : 0);
}
