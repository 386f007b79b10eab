#pragma once
#include "ui/list/UIListBase.h"

namespace Table {
struct M_SkillBlockRow;
}

// Square icons in a list that scrolls, named button_0, button_1 … The layout UI/icon_window has one, five
// wide.
//
//   Add<UIIconGrid> icons_{this, "list_win/scrollview/grid"};
//   icons_->Show({{.icon = card.icon, .rarity = card.rarity, .tap = [&card] { open(card); }}});
class UIIconGrid : public UIListBase {
 public:
  using Inert = UIIconGrid;

  // What isn't given isn't shown.
  struct Entry {
    std::uint32_t icon = 0;
    const Table::M_SkillBlockRow* block = nullptr;  // its shape, in place of an icon
    std::optional<std::uint32_t> count = {};
    std::optional<int> rarity = {};
    std::string caption = {};
    bool isHide = false;  // a question mark that takes no taps
    std::function<void()> tap = {};
  };

  void Show(std::vector<Entry> entries);     // from the top
  void Refresh(std::vector<Entry> entries);  // where it is

  bool TakesLongTaps = false;  // as taps

  void OnAwake() override;

 private:
  std::vector<Entry> entries_;
};
