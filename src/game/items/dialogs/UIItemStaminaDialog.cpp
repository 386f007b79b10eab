/*
 * Asks whether stamina should be brought back, or tells that it is full or has been restored.
 * `OnAwake` writes the present figures into both panels, and the two openers pick one text and one
 * panel through `showOnly`. The buttons and the back key all end in `close`, which answers after
 * the window has closed.
 */
#include "game/items/dialogs/UIItemStaminaDialog.h"

#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "rules/Recovery.h"

Answer<bool> UIItemStaminaDialog::OpenRequest(std::uint32_t points, int confirmText, int overText) {
  const auto dialog = create();
  const std::uint32_t now = gdUserData::General().StaminaNow().now;
  // The bound is `rules::mostStamina`, not the `max` that `OnAwake` displays. The panel chosen
  // here has no button for yes, so a full player's answer is false.
  if (now >= rules::mostStamina) {
    dialog->showOnly(dialog->_label_error, dialog->_stamina_01);
  } else {
    // The subtraction can't wrap, since `now` is below the most in this branch. Were the most 100,
    // then 90 now and 30 points would give a gain of 10, the text for too many and a sum of 100.
    // With 10 points the gain is whole, so filling up exactly gets the ordinary text.
    const std::uint32_t gain = std::min(points, rules::mostStamina - now);
    const auto text = gain == points ? dialog->_label_stamina : dialog->_label_over;
    text->setText(formatText(gdTable::GetString(gain == points ? confirmText : overText), gain));
    dialog->_label_num_02->setText(formatText("{0:#,0}", now + gain));
    dialog->showOnly(text, dialog->_stamina_00);
  }
  return dialog->question_.answer();
}

// The figures are read anew by `OnAwake`, so the gain must have reached the user data before this
// opens. The answer is false and means only that the window was closed.
Answer<bool> UIItemStaminaDialog::OpenResult() {
  const auto dialog = create();
  dialog->showOnly(dialog->_label_ok, dialog->_stamina_01);
  return dialog->question_.answer();
}

Ref<UIItemStaminaDialog> UIItemStaminaDialog::create() {
  return Create<UIItemStaminaDialog>(Resource::ui_shop_stamina_dialog);
}

UIItemStaminaDialog::UIItemStaminaDialog() {
  _btn_dialog_l.bind(this, "stamina_00/btn_dialog_l");
  _btn_dialog_r.bind(this, "stamina_00/btn_dialog_r");
  _btn_dialog_close.bind(this, "stamina_01/btn_dialog_close");
  _btn_dialog_common_close.bind(this, "btn_close_anchor/btn_close");
  _label_num_00.bind(this, "stamina_00/label_num_00");
  _label_num_01.bind(this, "stamina_00/label_num_01");
  _label_num_02.bind(this, "stamina_00/label_num_02");
  _label_num_03.bind(this, "stamina_00/label_num_03");
  _label_num_10.bind(this, "stamina_01/label_num_00");
  _label_num_11.bind(this, "stamina_01/label_num_01");
  _label_stamina.bind(this, "label_stamina");
  _label_over.bind(this, "label_over");
  _label_error.bind(this, "label_error");
  _label_ok.bind(this, "label_ok");
  _stamina_00.bind(this, "stamina_00");
  _stamina_01.bind(this, "stamina_01");
}

void UIItemStaminaDialog::OnAwake() {
  _btn_dialog_r->SetCallback([this] { close(true); });
  for (const auto& button : {_btn_dialog_l, _btn_dialog_close, _btn_dialog_common_close})
    button->SetCallback([this] { close(false); });

  const auto stamina = gdUserData::General().StaminaNow();
  for (const auto& label : {_label_num_00, _label_num_10}) label->setText(formatText("{0:#,0}", stamina.now));
  for (const auto& label : {_label_num_01, _label_num_03, _label_num_11})
    label->setText(formatText("{0:#,0}", stamina.max));
}

void UIItemStaminaDialog::showOnly(Ref<Label> text, Ref<SceneObject> panel) {
  // Each label is set on or off, so the result doesn't depend on what was visible before.
  for (const auto& one : {_label_stamina, _label_over, _label_error, _label_ok})
    one->object()->setActive(one == text);
  for (const auto& one : {_stamina_00, _stamina_01}) one->setActive(one == panel);
}

void UIItemStaminaDialog::close(bool isWanted) {
  Close([this, isWanted] { question_.answer(isWanted); });
}
