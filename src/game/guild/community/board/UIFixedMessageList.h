#pragma once
#include "tables/rows/M_FixedMessage.h"
#include "ui/list/UIListBase.h"

// What can be said with one tap, of which the player chooses one. Each list stands on a grid of its own:
//
//   Add<UIGuildStampList> stamps{this, "scroll/scroll_view/grid_stamp"};
//
//   stamps->OnChoose = [this] { buttonSayChat->setEnabled(true); };
//   stamps->Offer();
//   …
//   say(stamps->messageID);
class UIFixedMessageList : public UIListBase {
 public:
  void Offer();  // from the top, with none chosen
  std::uint16_t messageID = 0;
  std::function<void()> OnChoose;

 protected:
  template <class Button>
  void MakeOf(std::uint8_t message_type, std::uint32_t res_id, std::string name);

 private:
  std::vector<Table::M_FixedMessageRow> messages_;
};

// Rows of 290 x 64.
class UIGuildFixedPhraseList : public UIFixedMessageList {
 public:
  void OnAwake() override;
};

// Cells of 100 x 100.
class UIGuildStampList : public UIFixedMessageList {
 public:
  void OnAwake() override;
};
