#pragma once
#include "game/draws/DrawRules.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"

class Label;
class UICommonButton;

// Asks before a draw is bought. It neither checks the balance nor sends anything.
//
//   if (co_await UIZinduDialog::Open(offer) != UIZinduDialog::Buy) co_return;
class UIZinduDialog : public UIModalBase {
 public:
  UIZinduDialog();

  enum class BtnIdx { Close, Buy };
  static constexpr BtnIdx Buy = BtnIdx::Buy;

  static Answer<BtnIdx> Open(const DrawRules::Offer& offer);

  void OnAwake() override;

 private:
  void SetData(const DrawRules::Offer& offer);
  void OnBack() override { answer(BtnIdx::Close); }
  void answer(BtnIdx button);

  Add<UICommonButton> _btnClose, _btn_r_buy, _btn_l_cansel;
  Get<Label> _dialogName, _btn_r_label, _name, _count, _useD, _useT, _beforeD, _afterD, _beforeT, _afterT,
      _replaceLabel01, _replaceLabel02, _replaceLabel03, _replaceLabel04;
  Get<SceneObject> _diaTF01, _diaTF02, _ticketTF01, _ticketTF02;
  Question<BtnIdx> question_;
};
