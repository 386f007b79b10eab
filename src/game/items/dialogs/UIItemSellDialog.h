#pragma once
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"

class Label;
class Picture;
class UIAmountField;
class UICommonButton;
struct DispValue;

// A sale asks twice: how many, and whether that is right.
//
//   const auto count = co_await UIItemSellDialogA::Open(entry);
//   const auto confirmation = UIItemSellDialogB::Open(entry, *count);
//   if (co_await confirmation->Confirmed()) { …; co_await confirmation->Leave(); }
struct SellItem {
  int title;  // a text
  std::uint32_t Icon;
  std::string Name;
  std::uint32_t Num, Price;
  bool SaleNotFlag;

  std::uint64_t Total(std::uint32_t count) const { return std::uint64_t{Price} * count; }
};

// What both have: a title, the button that sells and those that give up.
class UIItemSellDialogBase : public UIModalBase {
 public:
  UIItemSellDialogBase();

 protected:
  void Init(const SellItem& entry, std::function<void()> sell);

 private:
  Add<UICommonButton> _btnClose, _btn_r_sell, _btn_l_cansel;
  Get<Label> _dialogName;
};

class UIItemSellDialogA : public UIItemSellDialogBase {
 public:
  UIItemSellDialogA();
  static Answer<std::uint32_t> Open(const SellItem& entry);  // nothing when the player gives up

 private:
  Get<Picture> _iconTex;
  Get<Label> _name, _count;
  Add<DispValue> _sell;
  Add<UIAmountField> amount_;
  Question<std::uint32_t> question_;
};

class UIItemSellDialogB : public UIItemSellDialogBase {
 public:
  UIItemSellDialogB();

  static Ref<UIItemSellDialogB> Open(const SellItem& entry, std::uint32_t count);

  // Nothing when the player gives up. After a yes it stays, and heeds neither taps nor the back key.
  Answer<bool> Confirmed() const { return confirmed_.answer(); }
  Answer<bool> Leave();  // over when it has gone

 private:
  void OnBack() override {
    if (!isMove) Close();
  }

  Get<Label> _count, _price;
  Question<bool> confirmed_, left_;
  bool isMove = false;
};
