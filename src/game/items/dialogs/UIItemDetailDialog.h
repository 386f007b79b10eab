#pragma once
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIPagingDialog.h"

class Label;
class Picture;
class UICommonButton;
struct DispAdd;
struct DispShop;
struct DispType;
struct DispValue;
struct gdMShopItem;

// What an item, a recipe or an offer of the shop is, with arrows to the others of a list.
//
//   UIItemDetailDialog::Open(item_id, 12);
//   UIItemRecipeDialog::Open(code_id, 0, allHeld);
//   const auto chosen = co_await UIItemDetailDialog::Open_FromItemList(item_id, listed);
//   if (chosen && chosen->button == UIItemDetailDialog::BtnIdx::Sell) sell(chosen->id);
//
// An id that the tables lack opens nothing.
class UIItemDetailDialog : public UIPagingDialog {
 public:
  UIItemDetailDialog();

  enum class Mode { Use, Sell, CheckOnly, All, Get = 5 };
  enum class Header {
    CountOnly,
    ExpEquip,
    ExpUnit,
    Sell,
    AddEquip,
    AddInchip,
    StaminaHeal,
    BPHeal,
    ShopDia = 9,
    ShopCoin,
    Ticket
  };
  enum class BtnIdx { Use, Sell, Close };
  struct Chosen {
    BtnIdx button;
    std::uint16_t id;  // of what it showed last
  };
  using Ids = std::vector<std::uint16_t>;

  // With as many as the player has, and the buttons of each item's category.
  static Answer<Chosen> Open_FromItemList(std::uint16_t item_id, Ids list);
  // Only to be looked at, with this count for each; 0 shows none.
  static Answer<Chosen> Open(std::uint16_t item_id, std::uint32_t num, Ids list = {});
  static Answer<Chosen> OpenReward(std::uint16_t item_id, std::uint32_t num);
  // Its right button answers `Sell`. The rest shows for an offer with a limit.
  static Answer<Chosen> OpenShop(Header header, const gdMShopItem& offer, std::uint32_t price,
                                 std::int64_t rest);

  struct Page;
  using PageOf = std::function<std::optional<Page>(std::uint16_t id)>;

  void OnAwake() override;

 private:
  friend struct UIItemRecipeDialog;
  static Answer<Chosen> open(int title, PageOf pageOf, std::uint16_t id, Ids list, bool isReward = false);

  void OnBack() override { close(BtnIdx::Close); }
  void TurnPage(int dir) override { SetData(neighbour(itemList, shown_, dir)); }
  void SetData(std::uint16_t id);
  void SetButton(const Page& page);
  void SetHeader(const Page& page);
  void close(BtnIdx button);

  Add<UICommonButton> _btnClose, _btnLeft, _btnRight;
  Get<Picture> _iconTex;
  Get<Label> _dialogName, _description, _nonEffectLabel_name, _nonEffectLabel_count, _name, _count,
      _haveText00, _haveText01;
  Get<SceneObject> _rewardTF, _nonEffectLabelTF, _effectLabelTF, _btn_setTF, _countTF02, _dovinnTF00,
      _dovinnTF01;
  Add<DispType> _exp, _heal;
  Add<DispValue> _sell;
  Add<DispAdd> _addEquip, _addInchip;
  Add<DispShop> _shopDia, _shipCoin;

  PageOf pageOf_;
  Ids itemList;
  std::uint16_t shown_ = 0;
  Question<Chosen> question_;
};

// The same window for recipes.
struct UIItemRecipeDialog {
  using Chosen = UIItemDetailDialog::Chosen;
  using Ids = UIItemDetailDialog::Ids;

  static Answer<Chosen> Open_FromItemList(std::uint16_t code_id, Ids list);  // they can be sold
  static Answer<Chosen> Open(std::uint16_t code_id, std::uint32_t num, Ids list = {});
  static Answer<Chosen> OpenReward(std::uint16_t code_id, std::uint32_t num);
};
