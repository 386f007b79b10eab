#pragma once
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"

class Label;

// The player's stamina before and after something that brings it back, an item or an offer of the shop.
//
//   if (co_await UIItemStaminaDialog::OpenRequest(30, Text::SHOP_STAMINA_CONFIRM_LABEL,
//                                                 Text::SHOP_STAMINA_CONFIRM_OVER) != true) co_return;
//   if (co_await netSeqShopDia::Ask(…)) UIItemStaminaDialog::OpenResult();
class UIItemStaminaDialog : public UIModalBase {
 public:
  UIItemStaminaDialog();

  // Whether the player wants it; one who can hold no more is only told so. The first text gets the points,
  // the second those that still count when not all do.
  static Answer<bool> OpenRequest(std::uint32_t points, int confirmText, int overText);
  static Answer<bool> OpenResult();  // over when it has gone

  void OnAwake() override;

 private:
  void OnBack() override { close(false); }

  static Ref<UIItemStaminaDialog> create();
  void showOnly(Ref<Label> text, Ref<SceneObject> panel);
  void close(bool isWanted);

  Get<Label> _label_num_00, _label_num_01, _label_num_02, _label_num_03, _label_num_10, _label_num_11;
  Get<Label> _label_stamina, _label_over, _label_error, _label_ok;
  Get<SceneObject> _stamina_00, _stamina_01;
  Add<class UICommonButton> _btn_dialog_l, _btn_dialog_r, _btn_dialog_close, _btn_dialog_common_close;
  Question<bool> question_;
};
