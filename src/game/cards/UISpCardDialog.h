#pragma once
#include <optional>

#include "data/gdSpCard.h"
#include "ui/dialog/UIPagingDialog.h"
#include "ui/widgets/UICommonButton.h"

class Label;
class Picture;

// How often a card may be used; nothing when the tables don't say.
std::optional<int> useLimitOf(const Table::M_SpCardRow& card);

// What a special card is, with the buttons that its opener asks for and arrows to the other cards of a list.
//
//   UISpCardDialog::Open(id, UISpCardDialog::Mode::Use, [this](auto button, std::uint16_t shown) {
//     if (button == UISpCardDialog::BtnIdx::Use) choose(shown);
//   })->SetList(listed, edit->Swap());
class UISpCardDialog : public UIPagingDialog {
 public:
  using Inert = UISpCardDialog;
  UISpCardDialog();

  enum class Mode { Use, Sell, CheckOnly, Guild, All };
  enum class BtnIdx { Use, Sell, Equip, Close };
  // Called once it has gone, with the card that it showed last: 0 when the player doesn't have that one.
  using Callback = std::function<void(BtnIdx button, std::uint16_t spcard_id)>;

  // With as many of each card as the player has. A card that the tables lack opens nothing.
  static Ref<UISpCardDialog> Open(std::uint16_t spcard_id, Mode mode, Callback callback = {});
  // Only to be looked at, with this count for each card; 0 shows none.
  static Ref<UISpCardDialog> Open(const Table::M_SpCardRow& card, std::uint32_t num);
  static Ref<UISpCardDialog> OpenReward(const Table::M_SpCardRow& card, std::uint32_t num);

  // The cards that the arrows lead to. While a party is edited, its swap counts for the player's cards.
  void SetList(std::vector<std::uint16_t> spcard_ids, gdSpCard::Swap swap = {0, 0});
  void Init(Mode mode);  // shows its buttons instead of those before

  void OnAwake() override;

 private:
  void OnBack() override { close(BtnIdx::Close); }

  void SetData(std::uint16_t spcard_id);
  void TurnPage(int dir) override { SetData(neighbour(cardList, shown_, dir)); }
  void close(BtnIdx button);

  Add<UICommonButton> _btnClose, _btnLeft, _btnRight;
  Get<SceneObject> _btn_setTF;
  Get<Picture> _tex;
  Get<Label> _dialogName, _rarity, _name, _haveText00, _count, _turn, _limit, _text;

  std::uint16_t shown_ = 0;
  std::vector<std::uint16_t> cardList;
  std::optional<std::uint32_t> masterModeNum;  // nothing: the player's counts
  gdSpCard::Swap swap_{0, 0};
  Callback callback_;
};
