#pragma once
#include "data/gdSpCard.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/cards/UISpCardDialog.h"
#include "ui/list/UIListBase.h"
#include "ui/widgets/UICommonButton_CheckMark.h"

// The player's special cards, of which one or none is chosen; the counts are those after that swap. It stands
// on ui_guild_card_select, and changes nothing by itself.
//
//   picker->OnDecide = [this](std::uint16_t spcard_id) { take(spcard_id); };
//   picker->Init({.saved = party.spcard_id, .tried = party.spcard_id},
//                Text::VIEWCOMMENT_PartySpecialCardSelect);
class UISpCardPicker : public UIListBase {
 public:
  UISpCardPicker();

  std::function<void(std::uint16_t spcard_id)> OnDecide;        // 0: none
  UISpCardDialog::Mode DetailMode = UISpCardDialog::Mode::Use;  // of the dialog that a long tap opens

  void Init(gdSpCard::Swap swap, int guide);
  std::uint16_t Chosen() const { return swap_.tried; }
  bool HasChanged() const { return hasChanged_; }  // also when the first one is chosen again by now

 private:
  void choose(std::uint16_t spcard_id);
  void openDetail(std::uint16_t spcard_id);
  void SetEquipmentCardData();
  void UpdateCardList();

  gdSpCard::Swap swap_{};
  bool hasChanged_ = false;
  std::vector<std::uint16_t> _cardLists;  // they follow the cell that takes the card off
  Get<Label> labelCardName, labelCardNum, labelCardMask;
  Get<Picture> iconCard;
  Get<SceneObject> objIconCardNoSelect;
  Add<UICommonButton_CheckMark> buttonCardSort;
  Add<UICommonButton> buttonEnter;
};
